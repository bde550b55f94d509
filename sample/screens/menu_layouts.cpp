// What menus and loading have in common.
#include <cmath>
#include <numbers>

#include "sample/pictures.h"
#include "sample/screens/fonts.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"

namespace sample {
namespace {

/// Dots in a circle light up one after the other.
Layout MakeIndicator() {
  // Eight dots of six frames each make a round of 48 frames. The tracks, the animation and the
  // layout all end at this product, so changing either number keeps them in step.
  constexpr int kDots = 8, kStep = 6;  // frames
  constexpr float kX = 1190, kY = 626, kRadius = 22, kDim = 0.25f;
  Animation circle{.name = "indicator", .end = kDots * kStep};
  // Dots run clockwise from the top: sine moves x to the right, and the cosine is subtracted
  // because y grows downwards. Dot 2 has an angle of 90 degrees and so lies right of the middle.
  for (int dot = 0; dot < kDots; ++dot) {
    const float angle = float(dot) * 2 * std::numbers::pi_v<float> / kDots;
    // Each dot's opacity is the same at frame 0 and at frame 48, so the round repeats without a
    // jump. Dot 4 lights up at frame 24: it starts at 0.25 + 0.75 * 24 / 48 = 0.625, sinks to 0.25
    // by frame 23, jumps to 1 and is back at 0.625 at the end.
    const float lit = float(dot * kStep);
    // Before it lights up it goes on fading from the last time.
    const float left = kDim + (1 - kDim) * lit / (kDots * kStep);
    // Dot 0 needs a track of its own. With `lit` at 0, the general one would put a key at frame
    // -1, behind the key at frame 0.
    circle.group.push_back({.images = {kPanelPicture},
                            .pivotX = 32,
                            .pivotY = 32,
                            .x = kX + kRadius * std::sin(angle),
                            .y = kY - kRadius * std::cos(angle),
                            .rotation = angle * 180 / std::numbers::pi_v<float>,
                            .scaleX = 0.16f,
                            .scaleY = 0.16f,
                            .opacity = dot == 0 ? Track{{0, 1}, {kDots * kStep, kDim}}
                                                : Track{{0, left}, {lit - 1, kDim}, {lit, 1}, {kDots * kStep, left}}});
  }
  return {.width = kScreenWidth, .height = kScreenHeight, .end = kDots * kStep, .animations = {circle}};
}

/// What lies behind the chosen row of a menu, around its place.
Layout MakeHighlight() {
  const ScreenParts parts(kScoreBank);
  Animations animations;
  // The position in this table becomes the number in the name, `highlight_0` to `highlight_3`, so
  // inserting a look in the middle renumbers those after it.
  constexpr struct {
    float width, line;  ///< the line lies under the text
  } kLooks[] = {{460, 34}, {560, 29}, {660, 34}, {560, 29}};
  for (const auto& [width, line] : kLooks) {
    // The glow is centred halfway between the origin and the line, and is 54 high, so it reaches
    // behind the text as well as down to the line.
    Animation glow = parts.Show(Shape::Spark, 0, line / 2, width, 54);
    glow.opacity = 0.3f;
    animations.push_back({.name = "highlight_" + std::to_string(animations.size()),
                          .group = {parts.Show(Shape::Spark, 0, line, width, 6), glow}});
  }
  return {.animations = animations};
}

/// The arrows beside a value that can be changed.
Layout MakeArrows() {
  const auto arrow = [](char character) {
    return PlacePicture(CharacterPicture(kScoreBank, character), kCharacterWidth, kCharacterHeight, 0, 13, 0.8f);
  };
  const auto nudged = [&](const char* name, Track x) -> Animation {
    return {.name = name, .group = {arrow('>')}, .x = std::move(x)};
  };
  // Three ranges share one track: dim at 0.3 until frame 2, pulsing between 1 and 0.7 from frame
  // 10 to 70, then doubling in size while fading out from 80 to 95. The end labels of the last two
  // stand one frame after their last key.
  const auto switched = [&](const char* name, char character) -> Animation {
    return {.name = name,
            .labels = {{"off_s", 0}, {"off_e", 2}, {"on_s", 10}, {"on_e", 71}, {"flash_s", 80}, {"flash_e", 96}},
            .group = {arrow(character)},
            .scaleX = {{80, 1}, {95, 2}},
            .scaleY = {{80, 1}, {95, 2}},
            .opacity = {{2, 0.3f}, {10, 1}, {40, 0.7f}, {70, 1}, {80, 1}, {95, 0}}};
  };
  // `arrow_idle` begins and ends at 6, so it can be repeated smoothly. `arrow_press` comes to rest
  // at 6 too, where the idle movement starts.
  return {.animations = {nudged("arrow_idle", {{0, 6}, {30, 10}, {60, 6}}), nudged("arrow_press", {{0, 18}, {12, 6}}),
                         switched("arrow_left", '<'), switched("arrow_right", '>')}};
}

const Layouts kLayouts{{title::kLayoutHighlight, MakeHighlight},
                       {title::kLayoutArrows, MakeArrows},
                       {title::kLayoutLoadingSign, MakeIndicator}};

}  // namespace
}  // namespace sample
