/*
 * Builds the animations and the frame that screens are put together from. Part and StillPart wrap
 * content in a group with the labels and the fading for coming and leaving, Glass, Word and Sky
 * give single images, and Screen takes the finished parts.
 */
#include "sample/panels.h"

#include "sample/dusk.h"
#include "sample/logo.h"
#include "sample/pictures.h"

namespace sample {

Animation Part(const std::string& name, float fromX, std::vector<Animation> content, float start) {
  const float comes = start + kComes, stays = start + kStays, gone = start + kGone;
  return {
      .name = name,
      .labels =
          {{"in_s", start}, {"in_e", comes}, {"loop_s", comes}, {"loop_e", stays}, {"out_s", stays}, {"out_e", gone}},
      .group = std::move(content),
      .x = {{start, fromX}, {comes, 0}, {stays, 0}, {gone, -fromX}},
      .opacity = {{start, 0}, {comes, 1}, {stays, 1}, {gone, 0}}};
}

Animation StillPart(const std::string& name, std::vector<Animation> content) {
  // Far behind kGone, where Screen ends, so that playing on doesn't get here; the way to it is the
  // label out_s.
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
  // The height alone sets the scale, and the width follows. The pivot is in pixels of the
  // painting, before scaling.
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
