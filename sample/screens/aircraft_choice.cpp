// The screens on which the player chooses an aircraft, and waits for the first stage.
#include <algorithm>
#include <array>
#include <utility>

#include "sample/machines/players.h"
#include "sample/screens/layouts.h"
#include "sample/screens/lettering.h"
#include "sample/screens/screen_parts.h"
#include "title/game/menus/select_tables.h"
#include "title/game/player/flight_params.h"

namespace sample {
namespace {

/// Stays when it is played as a whole, and then closes at once.
Animation Staying(Animation panel) {
  // The panel must have a label "loop_e", as the search result is dereferenced directly. With the
  // end moved there, the closing frames lie behind it.
  panel.end = std::ranges::find(panel.labels, "loop_e", &Animation::Label::name)->frame;
  return panel;
}

/// The aircraft sets off when this panel has opened.
Animation AtOnce(Animation panel) {
  // Only the label moves, not the keys of the tracks: the opening segment now ends at frame 2.
  for (Animation::Label& label : panel.labels) {
    if (label.name == "in_e") label.frame = 2;
  }
  panel.opacity = {{0, 1}, {80, 1}, {95, 0}};
  return panel;
}

Layout MakeSelectLayout() {
  const ScreenParts parts(5);
  Animations select{parts.Write("SELECT", 280, 100)};
  // Empty nodes whose names start with the prefix that kSelect passes to AddNames for
  // variantParts, so change both together. They count from 1, not 0.
  for (int i = 1; i <= 4; ++i) select.push_back(Node("variant_" + std::to_string(i), 0, 0));
  // Lights on the ground, where the aircraft comes to stand.
  constexpr float kX = 470, kY = 520;
  // Each smaller light also lies higher, which gives depth: a size of 0.72 puts it at y = 520 -
  // 130 * 0.28 = 483.6 with a width of 705.6.
  for (const float size : {1.f, 0.72f, 0.44f}) {
    select.push_back(Faint(parts.Show(Shape::Spark, kX, kY - 130 * (1 - size), 980 * size, 14 * size), 0.7f));
  }
  select.push_back(Faint(parts.Show(Shape::Spark, kX, kY - 30, 1100, 190), 0.16f));
  select.push_back(parts.Backdrop());
  return {.animations = {AtOnce(Panel("select", select, 0))}};
}

/// What each aircraft is good at, as bars that end where the best one's ends. A card shows for its part of the frames.
Animation MakeAircraftCards() {
  using title::AircraftTraits;
  const ScreenParts parts(5);
  constexpr float kX = 1000, kY = 235, kRow = 60, kLength = 220;
  // Rows 0, 1 and 2 must keep the order of the words AGILITY, SPEED and CLIMB below, or a bar
  // stands under the wrong word.
  const auto trait = [](int aircraft, int row) -> float {
    const AircraftTraits& traits = kPlayerAircraft[aircraft].traits;
    return row == 0 ? traits.response : row == 1 ? traits.topSpeed : traits.climb;
  };
  // Show places a shape by its middle, so half the length is added to keep the left ends in line
  // at kX.
  const auto bar = [&](float y, float length) { return parts.Show(Shape::Bar, kX + length / 2, y, length, 12); };
  const auto line = [&](std::string_view word, float y, float size) { return parts.WriteFrom(word, kX, y, size); };

  // This empty panel lends its labels. Its own movement and fading are replaced by constants,
  // because the cards bring tracks of their own and would otherwise move and fade twice.
  Animation cards = Panel("side_panel", {}, 0);
  cards.x = 0;
  cards.opacity = 1;
  // Moves the labels out and leaves the list empty, so that the loop can fill it with a shifted
  // set for each aircraft.
  const std::vector<Animation::Label> segments = std::exchange(cards.labels, {});
  for (int i = 0; i < title::kSelectEntries; ++i) {
    const float start = 100.f * i;
    Animation card = Panel("", {line(kPlayerAircraft[i].name, kY, 0.45f)}, 40);
    for (int row = 0; row < 3; ++row) {
      const float y = kY + 52 + kRow * row;
      float best = 0, least = 1000;
      for (int other = 0; other < title::kSelectEntries; ++other) {
        best = std::max(best, trait(other, row));
        least = std::min(least, trait(other, row));
      }
      // The worst aircraft still gets 0.3 of the length, the best all of it. With traits 2, 4 and
      // 6 the middle one gets 0.3 + 0.7 * 2 / 4 = 0.65, a bar of 143. The aircraft must not all be
      // equal in a row, since the range is the divisor.
      const float part = 0.3f + 0.7f * (trait(i, row) - least) / (best - least);
      card.group.push_back(line(std::array{"AGILITY", "SPEED", "CLIMB"}[row], y, 0.25f));
      card.group.push_back(bar(y + 24, part * kLength));
      card.group.push_back(Faint(bar(y + 24, kLength), 0.2f));
    }
    card.labels.clear();
    // Moves the card's opening and closing to its own hundred frames; card 2 starts at frame 200.
    for (Track* track : {&card.x, &card.opacity}) {
      for (Track::Key& key : track->keys) key.frame += start;
    }
    // Keeps the card hidden until the frame before its start, such as 99 for card 1. It goes in
    // after the shift, as start already contains the offset, and at the front to keep the keys in
    // order of frame.
    card.opacity.keys.insert(card.opacity.keys.begin(), {start - 1, 0});
    for (const auto& [name, frame] : segments) {
      // Gives names such as "in_s2" at 200 plus the frame of "in_s"; kSelect builds the same names
      // for sidePanelSegments.
      cards.labels.push_back({name + std::to_string(i), start + frame});
      if (i == 1) cards.labels.push_back({name, start + frame});  // the first one that is looked at
    }
    cards.group.push_back(card);
  }
  return cards;
}

Layout MakeSelectPanelLayout() {
  const ScreenParts parts(5);
  return {.animations = {
              Staying(Panel("select_caption",
                            {Node("n_caption_text", 936, 614), parts.Show(Shape::Shade, kMiddleX, 630, 900, 80)})),
              MakeAircraftCards(), Staying(Panel("curtain", {parts.Show(Shape::Spark, kMiddleX, 170, 1400, 12)}))}};
}

/// Each of two players has a side of the screen.
Animations MakePairSigns() {
  const ScreenParts parts(6);
  Animations signs;
  // Names count players from 1, the loop from 0: player 1 stands at 320, player 2 at 960. The
  // signs "absent" and "chooses" share one spot and would overlap if shown together.
  for (int player = 0; player < 2; ++player) {
    const float x = player ? 960 : 320;
    const std::string number = std::to_string(player + 1);
    signs.push_back(Panel("player_" + number, {parts.Write("PLAYER " + number, x, 190, 0.5f)}, 0));
    signs.push_back(Panel("absent_" + number, {Faint(parts.Write("NO PARTNER YET", x, 360, 0.4f), 0.6f)}, 0));
    signs.push_back(Panel("chooses_" + number, {parts.Write("CHOOSES", x, 360, 0.5f)}, 0));
  }
  return signs;
}

Layout MakePreStageLayout() {
  const ScreenParts parts(6);
  Animations animations{
      Panel("backdrop",
            {parts.Show(Shape::Shade, kMiddleX, 50, 1700, 180), parts.Show(Shape::Shade, kMiddleX, 729, 1700, 120),
             parts.Backdrop()},
            0),
      Panel("heading", {parts.Write("READY", 240, 70)}),
      {.name = "frame", .group = {parts.Show(Shape::Spark, kMiddleX, 140, 1400, 10)}},
      Panel("message", {Node("n_message", 876, 584), parts.Show(Shape::Shade, kMiddleX, 600, 900, 80)}),
      Panel("footer", {parts.Show(Shape::Spark, kMiddleX, 664, 1400, 10)}, 0),
      Panel("music_1", {parts.Write("MUSIC 1", 1080, 74, 0.5f)}, 0),
      Panel("music_2", {parts.Write("MUSIC 2", 1080, 74, 0.5f)}, 0),
      Panel("boost", {parts.Write("BOOST", kMiddleX, 500, 0.8f)}),
  };
  for (int i = 1; i <= 4; ++i) {
    if (i <= 3) {
      animations.push_back(
          Panel("aircraft_" + std::to_string(i), {parts.Write(kPlayerAircraft[i - 1].name, 660, 74, 0.5f)}));
    }
    animations.push_back(Panel("colours_" + std::to_string(i), {}));
  }
  return {.animations = animations};
}

Layout MakePairPreStageLayout() {
  Layout layout = MakePreStageLayout();
  for (const Animation& sign : MakePairSigns()) layout.animations.push_back(sign);
  return layout;
}

const Layouts kLayouts{{title::kLayoutSelect, MakeSelectLayout},
                       {title::kLayoutSelectPanels, MakeSelectPanelLayout},
                       {title::kLayoutTakeOff, MakePreStageLayout},
                       {title::kLayoutTakeOffForTwo, MakePairPreStageLayout}};

// The aircraft come in from the left, and leave to the right.
constexpr title::Vec3 kFarLeft{-14, 2, -24}, kInPlace{-1.4f, -0.7f, -14}, kFarRight{14, 2, -24}, kAhead{0, 6, -90};

const Step kSelect{"select screen", [](Folder&) {
                     using namespace title;
                     for (int i = 0; i < kSelectEntries; ++i) {
                       selectEntries[i] = {.aircraft = i,
                                           .actorKind = kPlayerAircraft[i].actorKind,
                                           .start = kFarLeft,
                                           .place = kInPlace,
                                           .exit = kFarRight,
                                           .takeOff = kAhead,
                                           .angles = {6, 145, -4}};
                       // Turns "in" and "2" into "in_s2" and "in_e2"; without a number the names
                       // stay plain, like "loop_s".
                       const auto segment = [](const std::string& name,
                                               const std::string& number = {}) -> SegmentNames {
                         return {AddText(name + "_s" + number), AddText(name + "_e" + number)};
                       };
                       const SegmentNames idle = segment("loop");
                       const SegmentNames change{AddText("in_s"), idle.start};  // as long as aircraft come and go
                       mainPanelSegments[i] = {{change, change}, {idle, idle}, segment("out")};
                       const std::string number = std::to_string(i);
                       const SegmentNames name = segment("in", number);
                       // Unlike the main panel, whose segments are the same for all aircraft, the
                       // side panel has a stretch of frames for each, so the number goes into the
                       // names.
                       sidePanelSegments[i] = {{name, name}, segment("loop", number), segment("out", number)};
                     }
                     for (int i = 0; i < kSelectVariants; ++i) selectVariants[i] = i;
                     AddNames(variantParts, "variant_");
                   }};

}  // namespace
}  // namespace sample
