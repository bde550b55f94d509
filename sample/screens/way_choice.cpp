// The choice between two ways, after a stage that has both behind it.
#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/screens/stage_views.h"

namespace sample {
namespace {

/// After a stage, or after all stages that have nothing of their own.
struct Fork {
  const char* after;
  struct {
    int32_t view;
    const char* name;
  } ways[2];
};
constexpr Fork kForks[] = {{"", {{kStormView, "STORM"}, {kCanyonView, "CANYON"}}},
                           {"_8", {{kMoonlightView, "MOONLIGHT"}, {kHarborView, "HARBOR"}}},
                           {"_9", {{kMoonlightView, "MOONLIGHT"}, {kHarborView, "HARBOR"}}},
                           {"_10", {{kFleetView, "FLEET"}, {kGorgeView, "GORGE"}}},
                           {"_30", {{kFleetView, "FLEET"}, {kGorgeView, "GORGE"}}},
                           {"_15", {{kAscentView, "ASCENT"}, {kSunsetView, "SUNSET"}}},
                           {"_3", {{kAscentView, "ASCENT"}, {kSunsetView, "SUNSET"}}}};

/// The signs of a way light up when it is looked at; those of the other one go out in the end.
Layout MakeChoiceLayout() {
  const ScreenParts parts(kScoreBank);
  constexpr float kSide = 170;  // between the banner of an event that isn't over yet, and the aircraft
  const auto view = [](int32_t picture, float x) {
    return PlacePicture(picture, kViewWidth, kViewHeight, x, 358, 1.25f);
  };
  const auto sign = [](const std::string& name, const Animation& part) {
    Animation way = Panel(name, {part}, 0);
    const std::pair<const char*, float> labels[] = {{"off", 200},       {"on", 300},     {"on_loop", 310},
                                                    {"chosen", 400},    {"dimmed", 500}, {"wait", 600},
                                                    {"wait_loop", 700}, {"dropped", 800}};
    for (const auto& [label, frame] : labels) {
      way.labels.push_back({std::string(label) + "_s", frame});
      way.labels.push_back({std::string(label) + "_e", frame + 61});
    }
    way.opacity = {{0, 0},   {20, 0.5f}, {200, 1}, {210, 0.5f}, {300, 0.5f}, {310, 1},
                   {500, 1}, {530, 0},   {600, 0}, {620, 0.5f}, {800, 0.5f}, {830, 0}};
    return way;
  };
  constexpr float kTitleX = 600, kTitleY = 140;
  Animation timer = Countdown("timer", kTitleX + 290, kTitleY);
  timer.labels = {{"run_s", 240}};  // the choice lasts six seconds
  // The player comes out of a cloud.
  Animation cloud = PlacePicture(title::kPicturePlain, 8, 8, kMiddleX, kMiddleY);
  cloud.scaleX = kScreenWidth / 8.f * 1.1f;
  cloud.scaleY = kScreenHeight / 8.f * 1.1f;
  cloud.opacity = {{0, 1}, {6, 1}, {45, 0}};
  cloud.end = 45;
  Animations animations{timer,
                        Panel("title", {parts.Write("NEXT STAGE", kTitleX, kTitleY, 0.65f),
                                        parts.Write("< > CHOOSE    A / Z CONFIRM", kMiddleX, 552, 0.25f),
                                        parts.Show(Shape::Shade, kMiddleX, 554, 450, 42)}),
                        Panel("title_partner", {parts.Write("YOUR PARTNER CHOOSES", kMiddleX, kTitleY, 0.5f)})};
  for (const auto& [after, ways] : kForks) {
    for (const bool isRight : {false, true}) {
      const auto& [picture, name] = ways[isRight];
      const float x = kMiddleX + (isRight ? kSide : -kSide);
      const std::string end = (isRight ? "_right" : "_left") + std::string(after);
      animations.push_back(sign("way" + end, view(picture, x)));
      animations.push_back(sign("name" + end, parts.Write(name, x, 456, 0.44f)));
    }
  }
  return {.animations = animations};
}

const Layouts kLayouts{{title::kLayoutWayChoice, MakeChoiceLayout}};

}  // namespace
}  // namespace sample
