/*
 * Draws the chart of the stages and tells the title which animation belongs to which way on it.
 * Everything comes from two lists, the places and the ways between them. A way's index there names
 * its icons and the marker's labels, and the step that fills the title's tables builds the same
 * names again, at index + 1. So a change to the order of the ways, or to a name, has to reach the
 * layout and the tables together. Other screens use the positions of the stages and the small
 * jets.
 */
#include "sample/screens/chart.h"

#include <cmath>
#include <numbers>

#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/screens/layouts.h"
#include "sample/screens/panels.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"
#include "sample/stages/stages.h"
#include "title/game/scores/stage_chart.h"

namespace sample {
namespace {

constexpr Light kNight{0.02f, 0.03f, 0.07f};
// The two branches lie this far above and below the middle, so 64 apart.
constexpr float kY = kChartY, kSpread = 32;

struct Place {
  uint8_t stage;
  float x, y;
  const char* name;
};
// Columns run from 374 to 904, so their middle is 639.
constexpr float kFirstX = 374, kColumn = 106;
// The order is that of the route, not of the stage numbers; the ways, the node names of the record
// map and PlaceOnChart all count by it.
constexpr Place kPlaces[] = {{kArchipelagoStage, kFirstX, kY, "ISLANDS"},
                             {kStormStage, kFirstX + kColumn, kY - kSpread, "STORM"},
                             {kCanyonStage, kFirstX + kColumn, kY + kSpread, "CANYON"},
                             {kMoonlightStage, kFirstX + 2 * kColumn, kY - kSpread, "MOONLIGHT"},
                             {kHarborStage, kFirstX + 2 * kColumn, kY + kSpread, "HARBOR"},
                             {kFleetStage, kFirstX + 3 * kColumn, kY - kSpread, "FLEET"},
                             {kGorgeStage, kFirstX + 3 * kColumn, kY + kSpread, "GORGE"},
                             {kAscentStage, kFirstX + 4 * kColumn, kY - kSpread, "ASCENT"},
                             {kSunsetStage, kFirstX + 4 * kColumn, kY + kSpread, "SUNSET"},
                             {kFortressStage, kFirstX + 5 * kColumn, kY, "FORTRESS"}};
// Lies outside the list, since it is no stage: the first way comes from here, at 308.
constexpr Place kStart{title::kAnyPlace, kFirstX - 66, kY, ""};

struct Way {
  int from, to;  ///< in kPlaces; -1: the start
};
// Either branch leads to both places of the next column. The position is the way's number: 3 is
// from STORM to MOONLIGHT, with the icon "to_3" and the label "go_3_s".
constexpr Way kWays[] = {{-1, 0}, {0, 1}, {0, 2}, {1, 3}, {1, 4}, {2, 3}, {2, 4}, {3, 5}, {3, 6},
                         {4, 5},  {4, 6}, {5, 7}, {5, 8}, {6, 7}, {6, 8}, {7, 9}, {8, 9}};
static_assert(std::size(kPlaces) == kChartStages);
// These return references into the constant lists, so a pointer to the result stays valid.
const Place& From(const Way& way) { return way.from < 0 ? kStart : kPlaces[way.from]; }
const Place& To(const Way& way) { return kPlaces[way.to]; }

int32_t PaintNode(const char* name, const Light& light) {
  return PictureOf(kScoreBank, name, [=]() -> Painting {
    constexpr int kSize = 48;
    return {kSize, kSize, [=](float x, float y) -> Painting::Pixel {
              const float distance = std::hypot(x - kSize / 2, y - kSize / 2);
              // A ring of radius 16 around a small disc. Between them, at distance 10, both are 0,
              // and the night color shows through at 0.7.
              const float ring = Ramp(4.5f, 2.5f, std::abs(distance - 16)), middle = Ramp(9, 7, distance);
              return {Mix(kNight, light, std::max(ring, middle)), std::max(ring, 0.7f * Ramp(18, 16, distance))};
            }};
  });
}

Animation Line(const Place& from, const Place& to) {
  constexpr float kGap = 22;
  // Leaves 22 free at both ends for the nodes. STORM to MOONLIGHT is 106 long, so the line is 62,
  // and an 8 pixel picture is stretched 7.75 times.
  const float x = to.x - from.x, y = to.y - from.y, length = std::hypot(x, y) - 2 * kGap;
  Animation line = PlacePicture(title::kPicturePlain, 8, 8, (from.x + to.x) / 2, (from.y + to.y) / 2);
  line.scaleX = length / 8;
  line.scaleY = 3.f / 8;
  line.rotation = std::atan2(y, x) * 180 / std::numbers::pi_v<float>;
  return line;
}

/// Dim until the jet arrives.
Animation MakeWay(const Way& way, bool hadEvent) {
  const ScreenParts parts(kScoreBank);
  const Place &from = From(way), &to = To(way);
  Animation node = PlacePicture(PaintNode(hadEvent ? "chart event" : "chart node", hadEvent ? kAmber : kCyan), 48, 48,
                                to.x, to.y, 0.8f);
  // Swells only within the part from hit_s to hit_e, and is back at its usual size before that
  // ends.
  node.scaleX = node.scaleY = {{100, 0.8f}, {110, 1.5f}, {139, 0.8f}};
  // Names of the upper branch stand above their nodes, all others below, also those on the middle
  // line.
  const float side = to.y < kY ? -30.f : 30.f;
  std::vector<Animation> content{node, parts.Write(to.name, to.x, to.y + side, 0.2f)};
  if (way.from >= 0) content.push_back(Line(from, to));
  // The number comes from the address, so the way must be an element of the list itself, not a
  // copy.
  Animation icon{.name = "to_" + std::to_string(&way - kWays) + (hadEvent ? "_event" : ""),
                 .labels = {{"loop_s", 0},
                            {"loop_e", 61},
                            {"hit_s", 100},
                            {"hit_e", 141},
                            {"past_s", 200},
                            {"past_e", 261},
                            {"route_s", 200},
                            {"route_e", 261}},
                 .group = content};
  // Where two icons lie over each other, two of 0.3 cover 1 - 0.7 * 0.7 = 0.51, about as much as a
  // single one of 0.5.
  const float dim = way.from > 0 ? 0.3f : 0.5f;  // two ways lead there
  icon.opacity = {{0, dim}, {100, dim}, {110, 1}, {260, 1}};
  return icon;
}

// Way n has its frames from 200 + 200 * n on; it needs 131 of them, and the rest keeps it apart
// from the next.
constexpr float kFirstWay = 200, kWayFrames = 200;

Animation MakeMark() {
  Animation mark{.name = "marker", .labels = {{"wait_s", 0}, {"wait_e", 61}, {"cont_s", 0}, {"cont_e", 61}}};
  Track x{{0, kStart.x}, {60, kStart.x}}, y{{0, kStart.y}, {60, kStart.y}};
  for (const Way& way : kWays) {
    const auto number = &way - kWays;
    const float start = kFirstWay + kWayFrames * float(number);
    const std::string name = std::to_string(number);
    // For way 2, which starts at 600, the flight is 600 to 661 and the rest at its goal 670 to
    // 731.
    mark.labels.push_back({"go_" + name + "_s", start});
    mark.labels.push_back({"go_" + name + "_e", start + 61});
    mark.labels.push_back({"at_" + name + "_s", start + 70});
    mark.labels.push_back({"at_" + name + "_e", start + 131});
    // After 130 the track runs on to where the next way starts, which may be elsewhere, but no
    // label covers those frames.
    for (const auto& [frame, place] : {std::pair{0.f, &From(way)}, {60.f, &To(way)}, {130.f, &To(way)}}) {
      x.keys.push_back({start + frame, place->x});
      y.keys.push_back({start + frame, place->y});
    }
  }
  mark.x = x;
  mark.y = y;
  // The pivot is half of 48, which puts the middle of each picture on the track.
  const auto part = [](std::string name, int32_t picture, float scale) {
    return Animation{
        .name = std::move(name), .images = {picture}, .pivotX = 24, .pivotY = 24, .scaleX = scale, .scaleY = scale};
  };
  for (int i = 0; i < 3; ++i) mark.group.push_back(part("jet_" + std::to_string(i + 1), SmallJet(kScoreBank, i), 1));
  mark.group.push_back(part("marker_ring", PaintNode("chart mark", kAmber), 1.1f));
  mark.group.push_back({.name = "marker_base"});
  return mark;
}

Layout MakeChart() {
  Layout layout{.animations = {MakeMark(), {.name = "icon_none"}, {.name = "icon_free"}}};
  // Each way has two icons, so there are 34, and the tables can choose by name.
  for (const bool hadEvent : {false, true}) {
    for (const Way& way : kWays) layout.animations.push_back(MakeWay(way, hadEvent));
  }
  // Under all others.
  const ScreenParts parts(kScoreBank);
  layout.animations.push_back(
      {.name = "icon_sheet", .group = {parts.Show(Shape::Shade, kScreenWidth / 2, kY, 740, 176)}});

  // For records, and for the choice of a stage.
  constexpr const char* kStages[] = {"n_stage_1",  "n_stage_2a", "n_stage_2b", "n_stage_3a", "n_stage_3b",
                                     "n_stage_4a", "n_stage_4b", "n_stage_5a", "n_stage_5b", "n_stage_6"};
  Animations map;
  for (int stage = 0; stage < kChartStages; ++stage) {
    map.push_back(Node(kStages[stage], kPlaces[stage].x, kPlaces[stage].y));
  }
  map.push_back(Dimmer());
  layout.animations.push_back({.name = "record_map", .end = 60, .group = map});
  layout.animations.push_back(
      {.name = "choice_back", .end = 60, .group = {parts.Show(Shape::Spark, kScreenWidth / 2, kY + 94, 760, 10)}});
  layout.animations.push_back(PointingRing("chart_cursor", 48));
  return layout;
}

const Layouts kChart{{title::kLayoutChart, MakeChart}};

const Step kChartTables{
    "chart", [](Folder&) {
      using namespace title;
      const auto none = AddText("icon_none"), sheet = AddText("icon_sheet");
      // Gives every entry the empty icon first; what follows replaces only 0 to 17.
      for (ChartIcon& icon : chartIcons)
        icon = {.animations = {none, none, none}, .place = kAnyPlace, .before = kAnyPlace};
      // Entry 0 is the sheet and not a way, which is why way n is at n + 1.
      chartIcons[0].animations[0] = chartIcons[0].animations[1] = chartIcons[0].animations[2] = sheet;
      for (const Way& way : kWays) {
        const auto number = &way - kWays;
        const std::string name = "to_" + std::to_string(number), mark = std::to_string(number);
        const auto plain = AddText(name), event = AddText(name + "_event");
        chartIcons[number + 1] = {
            .animations = {plain, event, plain}, .place = To(way).stage, .before = From(way).stage};
        chartMarks[number + 1] = {.travels = {AddText("go_" + mark + "_s"), AddText("go_" + mark + "_e")},
                                  .rests = {AddText("at_" + mark + "_s"), AddText("at_" + mark + "_e")}};
      }
      for (int i = 0; i < 3; ++i) std::ranges::fill(chartAircraftParts[i], AddText("jet_" + std::to_string(i + 1)));
      for (int step = 0; step < int(chartChoiceIcons.size()); ++step) {
        // Numbers of icons, so one more than those of the ways: {4, 5} are ways 3 and 4, to
        // MOONLIGHT and HARBOR. One way is enough for each place. Steps after the last pair repeat
        // it.
        constexpr int kIcons[][2] = {{1, 1}, {2, 3}, {4, 5}, {8, 9}, {12, 13}, {16, 16}};
        std::ranges::copy(kIcons[std::min(step, int(std::size(kIcons)) - 1)], chartChoiceIcons[step]);
      }
    }};

}  // namespace

// Takes the position in the route, from 0 to 9, and doesn't check it.
ChartPoint PlaceOnChart(int stage) { return {kPlaces[stage].x, kPlaces[stage].y}; }

int32_t SmallJet(int bank, int aircraft, float scale, float left) {
  constexpr Light kLights[] = {{4, 4, 4.5f}, {6, 2.4f, 0.3f}, {0.5f, 2.5f, 4.5f}};
  return PictureOf(bank, fmt::format("small jet {} {}", aircraft, scale), [=]() -> Painting {
    constexpr float kSize = 48;
    return {int(left + kSize * scale), int(kSize * scale), [=](float x, float y) -> Painting::Pixel {
              // Undoes the offset and the scale, so that the shape is always described in a square
              // of 48. The nose is at along 38, which is 44 from the left.
              const float along = (x - left) / scale - 6, side = std::abs(y / scale - kSize / 2);
              const float body = std::min(3.5f, (38 - along) * 0.3f) - side;
              const float wings = std::min({(26 - along) * 0.8f - side, along - 6 - side * 0.35f, 17 - side});
              const float tail = std::min({(9 - along) * 1.2f + 2 - side, along - 1, 8 - side});
              // Each part is the smallest of its distances to its edges, and the largest of the
              // parts joins them. Above 0 is inside the jet.
              const float depth = std::max({std::min(body, along), wings, tail});
              // Opaque from the edge inward but lit only from 0.3 on, which leaves a dark rim
              // around the jet.
              return {Mix(kNight, kLights[aircraft], Ramp(0.3f, 1.6f, depth)), Ramp(-2, 0, depth)};
            }};
  });
}

}  // namespace sample
