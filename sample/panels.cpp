#include "sample/panels.h"

#include "sample/dusk.h"
#include "sample/logo.h"
#include "sample/pictures.h"

namespace sample {

Animation Part(const std::string& name, float fromX, std::vector<Animation> content) {
  return {
      .name = name,
      .labels =
          {{"in_s", 0}, {"in_e", kComes}, {"loop_s", kComes}, {"loop_e", kStays}, {"out_s", kStays}, {"out_e", kGone}},
      .group = std::move(content),
      .x = {{0, fromX}, {kComes, 0}, {kStays, 0}, {kGone, -fromX}},
      .opacity = {{0, 0}, {kComes, 1}, {kStays, 1}, {kGone, 0}}};
}

Animation StillPart(const std::string& name, std::vector<Animation> content) {
  constexpr float kLeaves = 9900;
  return {.name = name,
          .labels = {{"out_s", kLeaves}, {"out_e", kLeaves + kComes}},
          .group = std::move(content),
          .opacity = {{0, 1}, {kLeaves, 1}, {kLeaves + kComes, 0}}};
}

Animation Glass(float x, float y, float width, float height) {
  constexpr float kSize = 64;
  return {.images = {kGlassPicture},
          .pivotX = kSize / 2,
          .pivotY = kSize / 2,
          .x = x,
          .y = y,
          .scaleX = width / kSize,
          .scaleY = height / kSize};
}

Animation Word(const char* word, float x, float y, float height) {
  const float scale = height / kPaintedHeight;
  return {.images = {int32_t(WordPicture(word))},
          .pivotX = PaintedWidth(word) / 2,
          .pivotY = kPaintedHeight / 2,
          .x = x,
          .y = y,
          .scaleX = scale,
          .scaleY = scale};
}

Animation Sky() { return {.images = {kSkyPicture}, .scaleX = 2, .scaleY = 2}; }

Layout Screen(std::vector<Animation> parts) {
  return {.width = kScreenWidth, .height = kScreenHeight, .end = kGone, .animations = std::move(parts)};
}

}  // namespace sample
