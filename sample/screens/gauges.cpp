// The moving parts of the player's display: the aim marker, the gauge, the throttle, and the shield.
#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/tables.h"

namespace sample {
namespace {

using Labels = std::vector<Animation::Label>;

constexpr Light kNight{0.02f, 0.03f, 0.07f};
constexpr float kBarHeight = 8;

/// A bar whose left end stays where it is when it becomes longer.
Animation Bar(const std::string& name, const Light& light, float cover, float x, float y, float width, float height) {
  // Stretches a picture of 16 by 16 to the wanted size. For a width of 300 the scale is 18.75.
  constexpr int kSize = 16;
  const int32_t picture = PictureOf(kScoreBank, name, [=]() -> Painting {
    // The light depends on the height alone, from 0.6 of it at the top to 1.4 at the bottom, so
    // stretching the bar sideways shows no distortion.
    return {kSize, kSize, [=](float, float top) -> Painting::Pixel {
              return {light * (0.6f + 0.8f * top / kSize), cover};
            }};
  });
  // The pivot is set halfway down only, so the bar grows evenly up and down from y but in one
  // direction from x.
  return {.images = {picture}, .pivotY = kSize / 2, .x = x, .y = y, .scaleX = width / kSize, .scaleY = height / kSize};
}

constexpr int kMarker = 128;
/// Four arcs, and a point in the middle.
Painting PaintMarker(float radius, const Light& light) {
  return {kMarker, kMarker, [=](float left, float top) -> Painting::Pixel {
            const float x = left - kMarker / 2, y = top - kMarker / 2, distance = std::hypot(x, y);
            // A ring 1.7 thick on each side of the radius, with gaps around both axes. For a
            // radius of 40 each gap reaches 12 pixels to either side of its axis, which leaves the
            // four arcs.
            const float arcs =
                std::min(1.7f - std::abs(distance - radius), std::min(std::abs(x), std::abs(y)) - 0.3f * radius);
            return Rimmed(light, std::max(arcs, 2.4f - distance));
          }};
}

// Holds the states of the aim marker as separate animations around the same middle. The names are
// a contract: kAimNames lists six of them again.
Layout MakeAimLayout() {
  const int32_t narrow = PictureOf(kScoreBank, "aim narrow", [] { return PaintMarker(26, kCyan); });
  const int32_t wide = PictureOf(kScoreBank, "aim wide", [] { return PaintMarker(40, kAmber); });
  // Sets name and length for each state, so that the states differ only in picture and movement.
  const auto marker = [](const std::string& name, int32_t picture, float end) {
    Animation animation = PlacePicture(picture, kMarker, kMarker, kMarker / 2, kMarker / 2);
    animation.name = name;
    animation.end = end;
    return animation;
  };
  Animation idle = marker("sight", narrow, 60), opens = marker("sight_in", wide, 16),
            open = marker("sight_wide", wide, 121), closes = marker("sight_out", wide, 31);
  // Grows the ring of radius 40 from 24, near the narrow marker's 26, to 52. It ends at the scale
  // that the next state keeps, so there is no jump between them.
  opens.scaleX = opens.scaleY = {{0, 0.6f}, {15, 1.3f}};
  open.scaleX = open.scaleY = 1.3f;
  // A full turn in 120 frames ends where it began, so a repeat shows no seam.
  open.rotation = {{0, 0, 3}, {120, 360, 3}};
  closes.scaleX = closes.scaleY = {{0, 0.6f}, {30, 1.3f}};
  const ScreenParts parts(kScoreBank);
  // For "1" this makes sight_p1: the narrow marker with 1P written 40 pixels below its middle.
  const auto numbered = [&](const std::string& number) -> Animation {
    return {.name = "sight_p" + number,
            .end = 60,
            .group = {marker("", narrow, 60), parts.Write(number + "P", kMarker / 2, kMarker / 2 + 40, 0.25f)}};
  };
  // On targets that the special mode is for.
  const Animation special{.name = "special",
                          .end = 60,
                          .group = {parts.Show(Shape::Spark, kMarker / 2, kMarker / 2, 16, 8),
                                    parts.Show(Shape::Spark, kMarker / 2, kMarker / 2 - 6, 32, 8)}};
  return {.width = kMarker,
          .height = kMarker,
          .end = 60,
          .animations = {idle, numbered("1"), numbered("2"), opens, open, closes, special}};
}

// Shared by the gauge's bars, so that they lie exactly on each other.
constexpr float kGaugeX = 790, kGaugeY = 668, kGaugeWidth = 300;

Layout MakeGaugeLayout() {
  const ScreenParts parts(kScoreBank);
  const auto bar = [](const std::string& name, const Light& light, float cover) {
    return Animation{
        .name = name, .end = 61, .group = {Bar(name, light, cover, kGaugeX, kGaugeY, kGaugeWidth, kBarHeight)}};
  };
  Animation full = bar("gauge_full", kAmber, 0.95f);
  // Opacity is the same at frames 0 and 60, so the pulse can repeat smoothly.
  full.opacity = {{0, 1}, {30, 0.65f}, {60, 1}};
  Animation prompt{.name = "gauge_prompt", .end = 241, .group = {parts.Write("SPECIAL", 1000, 632, 0.32f)}};
  // Start and end frames of the prompt's sections. The ends at 71, 131, 211 and 241 lie one frame
  // past a key of the opacity below, so moving a section means moving its keys too.
  const std::pair<const char*, std::pair<float, float>> segments[] = {{"fill", {0, 41}},    {"full", {50, 71}},
                                                                      {"ready", {70, 131}}, {"start", {140, 151}},
                                                                      {"run", {150, 211}},  {"close", {220, 241}}};
  for (const auto& [name, frames] : segments) {
    // Each section becomes two labels, such as ready_s at 70 and ready_e at 131.
    prompt.labels.push_back({std::string(name) + "_s", frames.first});
    prompt.labels.push_back({std::string(name) + "_e", frames.second});
  }
  prompt.opacity = {{0, 0.6f}, {50, 0.6f},  {60, 1},  {70, 1},  {100, 0.5f}, {130, 1},
                    {150, 1},  {180, 0.8f}, {210, 1}, {220, 1}, {240, 0.6f}};
  return {.animations = {bar("gauge_bar", kCyan, 0.9f), full, bar("gauge_frame", kNight, 0.7f), prompt,
                         Panel("gauge_special_on", {parts.Show(Shape::Spark, 940, 690, 340, 12)})}};
}

Layout MakeThrottleLayout() {
  const ScreenParts parts(kScoreBank);
  constexpr float kX = 790, kY = 690, kWidth = 300;
  const auto throttle = [&](const std::string& name, const Light& light) {
    Animation bar = Bar(name, light, 0.9f, kX, kY, kWidth, 4);
    bar.name = name;
    bar.end = 101;
    // Takes the place of the fixed scale from Bar. At frame 100 the width is 18.75 * 16 = 300, at
    // frame 0 it is nothing, and the height stays 0.1875 * 16 = 3 pixels.
    bar.scaleX = {{0, 0, kWidth / 1600}, {100, kWidth / 16, kWidth / 1600}};
    return bar;
  };
  return {.animations = {throttle("throttle", {10, 11, 12}), throttle("throttle_special", kAmber),
                         Panel("boost", {parts.Write("BOOST", 850, 632, 0.32f)}),
                         Panel("throttle_special_on", {parts.Show(Shape::Spark, 940, 700, 340, 10)})}};
}

Layout MakeMeterLayout() {
  Animation bar = Bar("shield", kCyan, 0.9f, 62, 680, 240, 6);
  // At frame 100 the bar is 15 * 16 = 240 wide, just like its frame, and 2.4 high within the
  // frame's 6. A change of the width has to be made here as well as in both calls of Bar.
  bar.scaleX = {{0, 0, 0.15f}, {100, 15, 0.15f}};
  return {.end = 101, .animations = {bar, Bar("shield frame", kNight, 0.7f, 62, 680, 240, 6)}};
}

/// It flashes faster the less there is left.
Layout MakeWarningLayout() {
  Animation word = ScreenParts(kScoreBank).Write("DANGER", 170, 556, 0.42f);
  // Three sections on one timeline, with unused frames between them. Each end lies one frame past
  // the section's last key.
  word.labels = {{"slow_s", 0}, {"slow_e", 61}, {"quick_s", 100}, {"quick_e", 131}, {"wild_s", 200}, {"wild_e", 213}};
  // Every section goes from 1 to 0.1 and back, in 60, 30 and 12 frames. As each starts and ends at
  // 1, it can be repeated without a jump.
  word.opacity = {{0, 1}, {30, 0.1f}, {60, 1}, {100, 1}, {115, 0.1f}, {130, 1}, {200, 1}, {206, 0.1f}, {212, 1}};
  return {.end = 213, .animations = {word}};
}

/// A line of light along an edge of the screen.
Layout MakeLampLayout(float y) {
  Animation lamp = ScreenParts(kScoreBank).Show(Shape::Spark, 640, y, 1300, 14);
  // The sections for in, loop and out overlap by a frame at 20 and 80, where the lamp is at full
  // light, so one leads smoothly into the next.
  lamp.labels = {{"off_s", 200}, {"off_e", 211}, {"in_s", 0},   {"in_e", 21},
                 {"loop_s", 20}, {"loop_e", 81}, {"out_s", 80}, {"out_e", 101}};
  lamp.opacity = {{0, 0}, {20, 1}, {50, 0.6f}, {80, 1}, {100, 0}};
  return {.end = 211, .animations = {lamp}};
}

const Step kAimNames{
    "names of the aim", [](Folder&) {
      // These names must stay equal to those in MakeAimLayout, where each is the name of an
      // animation; rename them in both places.
      AddNamesInCode(0x820222B8, {"sight", "sight_p2", "sight_p1", "sight_in", "sight_wide", "sight_out"});
    }};

// The two lamps share one maker and differ only in their height on the screen, 716 for the shield
// and 4 for the throttle.
const Layouts kLayouts{
    {title::kLayoutAim, MakeAimLayout},
    {title::kLayoutGauge, MakeGaugeLayout},
    {title::kLayoutShieldLight, [] { return MakeLampLayout(716); }},
    {title::kLayoutShield, MakeMeterLayout},
    {title::kLayoutShieldWarning, MakeWarningLayout},
    {title::kLayoutThrottle, MakeThrottleLayout},
    {title::kLayoutThrottleLight, [] { return MakeLampLayout(4); }},
};

}  // namespace
}  // namespace sample
