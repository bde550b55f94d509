// The closing sequence: those who have made the game, over a last flight.
#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"

namespace sample {
namespace {

constexpr int kCreditsBank = 12;

/// Each line comes, stands for a while and goes.
Layout MakeCredits() {
  const ScreenParts parts(kCreditsBank);
  constexpr float kLine = 750, kFade = 40;
  constexpr const char* kLines[][2] = {{"SKYREND", "A GAME FOR THE SKY"},
                                       {"FLIGHT", "THE ENGINEERS"},
                                       {"LANDS", "THE DRAWING OFFICE"},
                                       {"VOICES", "CONTROL, HERON, SWIFT"},
                                       {"THANKS", "TO ALL WHO FLY"}};
  Layout layout;
  float start = 0;
  for (const auto& [title, text] : kLines) {
    layout.animations.push_back(
        {.start = start,
         .end = start + kLine + 1,
         .group = {parts.Write(title, 640, 160, 0.8f), parts.Show(Shape::Spark, 640, 208, 560, 10),
                   parts.Write(text, 640, 244, 0.34f)},
         .opacity = {{start, 0}, {start + kFade, 1}, {start + kLine - kFade, 1}, {start + kLine, 0}}});
    start += kLine;
  }
  // The title shows the last frame for a second more, when the flight is over.
  constexpr int kSize = 8;
  Animation night = PlacePicture(PictureOf(kCreditsBank, "night",
                                           []() -> Painting {
                                             return {kSize, kSize, [](float, float) -> Painting::Pixel { return {}; }};
                                           }),
                                 kSize, kSize, kMiddleX, kMiddleY);
  night.scaleX = 1.5f * kScreenWidth / kSize;
  night.scaleY = 1.5f * kScreenHeight / kSize;
  night.opacity = {{start - kFade, 0}, {start + kFade, 1}};
  layout.animations.insert(layout.animations.begin(), night);
  layout.end = start + kFade + 10;
  return layout;
}
const Layouts kLayouts{{title::kLayoutCredits, MakeCredits}};

}  // namespace
}  // namespace sample
