// The screens around the stages.
#include "sample/board.h"
#include "sample/chart.h"
#include "sample/dusk.h"
#include "sample/fonts.h"
#include "sample/layouts.h"
#include "sample/logo.h"
#include "sample/pictures.h"
#include "sample/players.h"
#include "sample/screen_parts.h"
#include "title/player/flight_params.h"
#include "title/tasks/record_tables.h"
#include "title/tasks/score_task.h"
#include "title/tasks/select_tables.h"

namespace sample {
namespace {

// Works on its own copy, so the caller can show the same word bright elsewhere. A single value
// takes the place of the whole opacity track, including any fades it had.
Animation Faint(Animation animation, float opacity = 0.35f) {
  animation.opacity = opacity;
  return animation;
}

/// Stays when it is played as a whole, and then closes at once.
Animation Staying(Animation panel) {
  // Cuts the panel off where its loop ends, so that its closing part lies behind the end and is
  // not played. The panel must have a label named loop_e, since the result of the search is used
  // unchecked.
  panel.end = std::ranges::find(panel.labels, "loop_e", &Animation::Label::name)->frame;
  return panel;
}

Animation Digit(char digit, float x, float y, float scale) {
  return PlacePicture(CharacterPicture(kScoreBank, digit), 34, 40, x, y, scale);
}

/// Turns once in a second.
Animation Turning(Animation ring) {
  // The third number is the slope: 600 degrees in 100 frames are 6 for each frame. With that slope
  // at both keys the ring turns evenly, and 60 frames make a full turn.
  ring.rotation = {{0, 0, 6}, {100, 600, 6}};
  return ring;
}

/// Darkens the game, but not the chart of the stages.
Animation ContinueVeil() {
  // The veil has only soft edges, so it is painted at an eighth of the size and enlarged. The
  // painter multiplies its coordinates by the scale to think in screen positions.
  constexpr int kScale = 8;
  const int32_t picture = PictureOf(kScoreBank, "veil", []() -> Painting {
    return {kScreenWidth / kScale, kScreenHeight / kScale, [](float x, float y) -> Painting::Pixel {
              // The distance from a line that leans by a fifth of the height, so the sides of the
              // gap are slanted.
              const float side = std::abs(x * kScale - kMiddleX + (y * kScale - kChartY) * 0.2f);
              // Below zero inside the gap and above it outside. In the middle of the chart it is
              // -88, the larger of -322 and -88. The ramp runs from 16 inside the edge to 24
              // outside it, which gives a soft border.
              const float outside = std::max(side - 322, std::abs(y * kScale - kChartY) - 88);
              return {{0.03f, 0.012f, 0.04f}, 0.88f * Ramp(-16, 24, outside)};
            }};
  });
  // The extra two hundredths push the edges of the picture slightly over those of the screen, so
  // no bright rim is left.
  return PlacePicture(picture, kScreenWidth / kScale, kScreenHeight / kScale, kMiddleX, kMiddleY, kScale * 1.02f);
}

Layout MakeContinueLayout() {
  const ScreenParts parts(kScoreBank);
  const Animation dark = ContinueVeil();
  // Each word comes from a function because it is needed several times, bright when chosen and
  // faint when not.
  const auto yes = [&](float x) { return parts.Write("YES", x, 440); };
  const auto no = [&](float x) { return parts.Write("NO", x, 440); };
  const auto chosen = [&](float x) { return parts.Show(Shape::Spark, x, 500, 320, 24); };
  constexpr float kYes = 480, kNo = 800;
  // This digit only lends its size and place, as its images are replaced below. Ten images at a
  // sixtieth of an image for each frame last 60 frames each, which fills the 600 exactly.
  Animation countdown = Digit('0', kMiddleX, 570, 2);
  countdown.name = "countdown";
  countdown.end = 600;
  countdown.imageSpeed = 1 / 60.f;
  countdown.images.clear();
  // The images start at 9 and go down to 0, so playing forwards counts down.
  for (char digit = '9'; digit >= '0'; --digit) countdown.images.push_back(CharacterPicture(kScoreBank, digit));
  return {.animations = {
              Panel("backdrop", {dark}, 0),
              Panel("backdrop_continue", {dark}, 0),
              Panel("heading", {parts.Write("SCORE", 590, 92, 0.32f), parts.Write("HITS", 894, 92, 0.32f),
                                Node("n_caption", 480, 80), Node("n_score", 800, 74), Node("n_score_tens", 776, 74),
                                Node("n_kills", 1000, 74), Node("n_kills_tens", 976, 74),
                                parts.Show(Shape::Shade, kMiddleX, 92, 940, 84)}),
              Panel("yes", {yes(kYes), Faint(no(kNo)), chosen(kYes)}, 0),
              Panel("no", {Faint(yes(kYes)), no(kNo), chosen(kNo)}, 0),
              Panel("yes_continue", {yes(kYes), chosen(kYes)}),
              Panel("locked_yes", {Faint(yes(kYes)), Faint(no(kNo))}, 0),
              Panel("locked_no", {Faint(yes(kYes)), no(kNo)}, 0),
              Panel("credits", {parts.Show(Shape::Spark, kMiddleX, 398, 700, 20)}),
              Panel("credits_continue", {parts.Show(Shape::Spark, kMiddleX, 398, 700, 20)}),
              Panel("credits_none", {}),
              Panel("question", {}),
              Panel("question_continue", {}),
              Panel("no_credits", {parts.Write("NO", 470, 398, 0.5f), parts.Write("CREDITS", 720, 398, 0.5f)}),
              Panel("dial", {Turning(parts.Show(Shape::Ring, kMiddleX, 570, 120, 120))}, 0),
              countdown,
          }};
}

/// Two words that meet in the middle, for sprites that play the whole layout.
Layout MakeFarewellLayout(std::string_view left, std::string_view right) {
  const ScreenParts parts(kScoreBank);
  Animation first = parts.Write(left, 0, kMiddleY, 1.6f), second = parts.Write(right, 0, kMiddleY, 1.6f);
  // The words rush in from beyond the edges until frame 45, and then creep 20 closer until 200.
  // The places of both add up to 1280 at these later keys, so they mirror each other around 640. A
  // change to one needs the opposite change to the other.
  first.x = {{10, -500}, {45, 365}, {200, 385}};
  second.x = {{10, kScreenWidth + 500}, {45, 915}, {200, 895}};
  Animation flash = parts.Show(Shape::Spark, kMiddleX, kMiddleY + 100, 1400, 40),
            dark = parts.Show(Shape::Shade, kMiddleX, kMiddleY, 1700, 860);
  // Flashes up within six frames and peaks at 46, right after the words have arrived at 45.
  flash.opacity = {{40, 0}, {46, 1}, {120, 0.5f}};
  dark.opacity = {{0, 0}, {40, 1}};
  return {.end = 240, .animations = {first, second, flash, dark}};
}

/// How many hits came in a row.
Layout MakeChainLayout() {
  const ScreenParts parts(kScoreBank);
  constexpr float kX = 1110, kY = 170;
  Animations animations{Panel("chain_frame", {parts.Show(Shape::Shade, kX, kY, 210, 90)}),
                        Panel("chain_hits", {parts.Write("HITS", kX, kY + 62, 0.4f)}),
                        Panel("chain_good", {parts.Write("GOOD", kX, kY + 62, 0.5f)}),
                        Panel("chain_great", {parts.Write("GREAT", kX, kY + 62, 0.6f)}),
                        Panel("chain_badge", {parts.Show(Shape::Spark, kX, kY + 100, 260, 20)})};
  // All digits lie in the same place, to be shown one at a time. The character is appended as it
  // is, which gives chain_0 to chain_9, the names that the step for the scores writes into its
  // table.
  for (char digit = '0'; digit <= '9'; ++digit) {
    animations.push_back(Panel(std::string("chain_") + digit, {Digit(digit, kX, kY, 1.5f)}, 0));
  }
  return {.animations = animations};
}

/// What the player has collected, in a row over the chain.
Layout MakeIconLayout() {
  const ScreenParts parts(kScoreBank);
  Animations icons;
  // Counts names from 1, as the table of icon names does. The icons are 36 wide and 40 apart,
  // which leaves a gap of 4.
  for (int i = 0; i < title::kMaxIcons; ++i) {
    icons.push_back(Panel("icon_" + std::to_string(i + 1), {parts.Show(Shape::Ring, 1010 + 40.f * i, 90, 36, 36)}, 0));
  }
  return {.animations = icons};
}

/// The choice between two ways. The signs of a way light up when it is looked at; those of the other one go out in the
/// end.
Layout MakeChoiceLayout() {
  const ScreenParts parts(kScoreBank);
  constexpr float kSide = 320;
  constexpr int32_t kStorm = 0x202A2, kCanyon = 0x202A3;  // pictures that the records show too
  const auto view = [](int32_t picture, float x) { return PlacePicture(picture, 220, 104, x, 372, 1.7f); };
  // Makes one sign with all its states on a single track of frames. Both the pictures and the
  // names of the ways use it, so they light up together.
  const auto sign = [](const std::string& name, const Animation& part) {
    Animation way = Panel(name, {part}, 0);
    const std::pair<const char*, float> labels[] = {
        {"off", 200}, {"on", 300}, {"on_loop", 310}, {"chosen", 400}, {"dimmed", 500}};
    for (const auto& [label, frame] : labels) {
      // Each state gets 61 frames between its two labels. The states on and on_loop begin at 300
      // and 310 and overlap: the first includes the brightening, the second only the steady light
      // after it.
      way.labels.push_back({std::string(label) + "_s", frame});
      way.labels.push_back({std::string(label) + "_e", frame + 61});
    }
    // The keys belong to the labels above: off falls to half from 200, on rises to full from 300,
    // chosen stays bright from 400, and dimmed goes out between 500 and 530. Moving a label means
    // moving its keys.
    way.opacity = {{0, 0}, {20, 0.5f}, {200, 1}, {210, 0.5f}, {300, 0.5f}, {310, 1}, {500, 1}, {530, 0}};
    return way;
  };
  Animation timer = Digit('9', kMiddleX, 236, 2);
  // Runs like the countdown of the other screen, ten digits for 60 frames each, but starts from a
  // label of its own.
  timer.name = "timer";
  timer.labels = {{"run_s", 0}};
  timer.end = 600;
  timer.imageSpeed = 1 / 60.f;
  timer.images.clear();
  for (char digit = '9'; digit >= '0'; --digit) timer.images.push_back(CharacterPicture(kScoreBank, digit));

  Animations animations{sign("way_left", view(kStorm, kMiddleX - kSide)),
                        sign("way_right", view(kCanyon, kMiddleX + kSide)), timer,
                        Panel("title", {parts.Write("NEXT STAGE", kMiddleX, 160, 0.8f)})};
  // The three names for each side differ only by their endings and show the same word.
  for (const char* const stage : {"", "_8", "_15"}) {
    animations.push_back(sign(std::string("name_left") + stage, parts.Write("STORM", kMiddleX - kSide, 506, 0.7f)));
    animations.push_back(sign(std::string("name_right") + stage, parts.Write("CANYON", kMiddleX + kSide, 506, 0.7f)));
  }
  return {.animations = animations};
}

/// Bars above each other, the lowest one the shortest.
Animations MakeArrow() {
  const ScreenParts parts(kScoreBank);
  Animations bars;
  // The bars are 10, 22, 34 and 46 wide from the bottom up, so the arrow points down. They are 8
  // high but only 5 apart, and overlap into one shape.
  for (int i = 0; i < 4; ++i) bars.push_back(parts.Show(Shape::Spark, kMiddleX, kMiddleY - 5.f * i, 10 + 12.f * i, 8));
  return bars;
}
// The word stands 24 above the middle, which leaves the place of the arrow free below it.
Animation MakeMark(const std::string& name, const std::string& word) {
  return {.name = name, .end = 60, .group = {ScreenParts(kScoreBank).Write(word, kMiddleX, kMiddleY - 24, 0.3f)}};
}

/// The question whether the player continues, and the marks of pursuers.
Layout MakeBannerLayout() {
  const ScreenParts parts(kScoreBank);
  const Animation banner = parts.Write("CONTINUE", kMiddleX, 346, 0.85f);
  // Twice the middle in both directions puts the middle of the layout exactly on the arrow, the
  // point that a mark has to show.
  return {.width = int32_t(2 * kMiddleX),
          .height = int32_t(2 * kMiddleY),
          .animations = {Panel("continue", {banner}), Panel("continue_yes", {banner}), MakeMark("ally_a", "FOE"),
                         MakeMark("ally_b", "FOES"), Panel("target", MakeArrow(), 0)}};
}

/// Where a partner flies.
Layout MakePartnerMarkLayout() {
  Animations animations;
  for (const std::string player : {"1", "2"}) {
    animations.push_back(MakeMark("mark_" + player, player + "P"));
    animations.push_back({.name = "arrow_" + player, .end = 60, .group = MakeArrow()});
  }
  // The same size as that of the other marks, since the arrow and the words are drawn around the
  // same middle.
  return {.width = int32_t(2 * kMiddleX), .height = int32_t(2 * kMiddleY), .animations = animations};
}

/// What has happened to him, and his aircraft.
Layout MakePartnerNewsLayout(const std::string& player) {
  const ScreenParts parts(kScoreBank);
  constexpr float kX = 1130, kY = 190, kTime = 90;
  Animations news{parts.Write(player + "P", kX - 70, kY, 0.4f)};
  // Each word has 100 frames to itself: the first is seen from 0 to 90, the next from 100 to 190,
  // the last from 200 to 290. After the loop this is 300, which becomes the end of the layout.
  float start = 0;
  for (const auto& [name, text] : {std::pair{"special", "SPECIAL"}, {"falls", "DOWN"}, {"out", "OUT"}}) {
    Animation word = parts.Write(text, kX, kY + 36, 0.4f);
    word.labels = {{std::string(name) + "_s", start}, {std::string(name) + "_e", start + kTime + 1}};
    // The keys one frame before and one after make the word appear and vanish at once instead of
    // fading.
    word.opacity = {{start - 1, 0}, {start, 1}, {start + kTime, 1}, {start + kTime + 1, 0}};
    news.push_back(word);
    start += 100;
  }
  constexpr int32_t kFirstIcon = 0x20261, kColors = 4;
  // Pictures lie in a row, four colours for each aircraft. Number 6 becomes aircraft_2c: 6 / 4 is
  // 1, the second aircraft, and the remainder 2 is the third colour. All of them share one place.
  for (int32_t i = 0; i < 3 * kColors; ++i) {
    Animation icon = PlacePicture(kFirstIcon + i, 40, 40, kX, kY);
    icon.name = std::string("aircraft_") + char('1' + i / kColors) + char('a' + i % kColors);
    news.push_back(icon);
  }
  return {.end = start, .animations = news};
}

Layout MakeNumberLayout() {
  const ScreenParts parts(kScoreBank);
  const auto badge = [&](const char* name, const char* word) -> Animation {
    return {.name = name, .end = 60, .group = {parts.Write(word, 60, 560, 0.4f)}};
  };
  return {.animations = {badge("player_1", "1P"), badge("player_2", "2P")}};
}

Layout MakeSelectLayout() {
  const ScreenParts parts(5);
  Animations select{parts.Write("SELECT", 280, 100)};
  // Named places without a picture, counted from 1 like the names in the table of variant parts.
  for (int i = 1; i <= 4; ++i) select.push_back(Node("variant_" + std::to_string(i), 0, 0));
  select.push_back(parts.Backdrop());
  return {.animations = {Panel("select", select, 0)}};
}

/// What each aircraft is good at, as bars that end where the best one's ends. A card shows for its part of the frames.
Animation MakeAircraftCards() {
  using title::AircraftTraits;
  const ScreenParts parts(5);
  constexpr float kX = 1000, kY = 235, kRow = 60, kLength = 220;
  // The rows must keep the order of the words AGILITY, SPEED and CLIMB below, as nothing else ties
  // the two together.
  const auto trait = [](int aircraft, int row) {
    const AircraftTraits& traits = title::AircraftTraitsOf(aircraft);
    return row == 0 ? traits.response : row == 1 ? traits.topSpeed : traits.climb;
  };
  // Parts are placed by their middle, so half of the length is added to make all bars start at the
  // same left edge. The words below do the same with half their width.
  const auto bar = [&](float y, float length) { return parts.Show(Shape::Bar, kX + length / 2, y, length, 12); };
  const auto line = [&](std::string_view word, float y, float size) {
    return parts.Write(word, kX + size * WordWidth(word) / 2, y, size);
  };

  Animation cards = Panel("side_panel", {}, 0);
  // The outer panel must stay still and fully visible, because each card inside moves and fades by
  // itself.
  cards.x = 0;
  cards.opacity = 1;
  // Takes the labels out and leaves an empty list, which the loop fills again with a set for each
  // aircraft.
  const std::vector<Animation::Label> segments = std::exchange(cards.labels, {});
  for (int i = 0; i < title::kSelectEntries; ++i) {
    // Each card gets 100 frames of the common track: the first from 0, the second from 100.
    const float start = 100.f * i;
    Animation card = Panel("", {line(kPlayerAircraft[i].name, kY, 0.45f)}, 40);
    for (int row = 0; row < 3; ++row) {
      const float y = kY + 52 + kRow * row;
      float best = 0, least = 1000;
      for (int other = 0; other < title::kSelectEntries; ++other) {
        best = std::max(best, trait(other, row));
        least = std::min(least, trait(other, row));
      }
      // The weakest aircraft still gets three tenths of a bar, and the best a full one. Values of
      // 2, 3 and 4 give 0.3, 0.65 and 1. The range is the divisor, so the aircraft must not all be
      // equal in a trait.
      const float part = 0.3f + 0.7f * (trait(i, row) - least) / (best - least);
      card.group.push_back(line(std::array{"AGILITY", "SPEED", "CLIMB"}[row], y, 0.25f));
      card.group.push_back(bar(y + 24, part * kLength));
      // A faint bar of full length shows where the best one ends.
      card.group.push_back(Faint(bar(y + 24, kLength), 0.2f));
    }
    card.labels.clear();
    for (Track* track : {&card.x, &card.opacity}) {
      // Moves the card's own motion and fades into its stretch of frames, as all cards run on the
      // track of the outer panel.
      for (Track::Key& key : track->keys) key.frame += start;
    }
    // Keeps the card hidden until its turn. It is added after the shift, since it has its final
    // frame already, and at the front, to keep the keys in order of time.
    card.opacity.keys.insert(card.opacity.keys.begin(), {start - 1, 0});
    for (const auto& [name, frame] : segments) {
      // Gives names such as in_s2, which the select step enters for the side panel.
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
                            {Node("n_caption_text", 1030, 612), parts.Show(Shape::Shade, kMiddleX, 630, 900, 80)})),
              MakeAircraftCards(), Staying(Panel("curtain", {parts.Show(Shape::Spark, kMiddleX, 170, 1400, 12)}))}};
}

Layout MakePreStageLayout() {
  const ScreenParts parts(6);
  Animations animations{
      Panel("backdrop",
            {parts.Show(Shape::Shade, kMiddleX, 50, 1700, 180), parts.Show(Shape::Shade, kMiddleX, 720, 1700, 120),
             parts.Backdrop()},
            0),
      Panel("heading", {parts.Write("READY", 240, 70)}),
      {.name = "frame", .group = {parts.Show(Shape::Spark, kMiddleX, 140, 1400, 10)}},
      Panel("message", {Node("n_message", 1030, 582), parts.Show(Shape::Shade, kMiddleX, 600, 900, 80)}),
      Panel("footer", {parts.Show(Shape::Spark, kMiddleX, 655, 1400, 10)}, 0),
      Panel("music_1", {parts.Write("MUSIC 1", 1080, 74, 0.5f)}, 0),
      Panel("music_2", {parts.Write("MUSIC 2", 1080, 74, 0.5f)}, 0),
      Panel("boost", {parts.Write("BOOST", kMiddleX, 500, 0.8f)}),
  };
  for (int i = 1; i <= 4; ++i) {
    // There are four colours but only three aircraft, whose names count from 0 in their table. The
    // panels for the colours are empty and exist only to be found by name.
    if (i <= 3) {
      animations.push_back(
          Panel("aircraft_" + std::to_string(i), {parts.Write(kPlayerAircraft[i - 1].name, 660, 74, 0.5f)}));
    }
    animations.push_back(Panel("colours_" + std::to_string(i), {}));
  }
  return {.animations = animations};
}

Layout MakeNameEntryLayout() {
  const ScreenParts parts(kNameEntryBank);
  // Three letters 72 apart stand at 568, 640 and 712, so the second one is in the middle of the
  // screen. The node for the name and the marks below both start from here, and stay aligned.
  constexpr float kLetterX = 568, kLetterSpacing = 72;
  const auto heading = [&](const char* name) { return Panel(name, {parts.Write("YOUR NAME", kMiddleX, 100, 1.2f)}); };
  Animations animations{
      Panel("entry_back", {Node("n_caption_text", 1030, 650), parts.Backdrop()}, 0),
      Panel("entry_wheel", {parts.Show(Shape::Shade, kMiddleX, 560, 960, 100)}),
      heading("entry_solo"),
      heading("entry_pair"),
      Panel("entry_time", {Node("n_time", 1140, 80), parts.Show(Shape::Ring, 1155, 100, 130, 130)}),
      Panel("entry_score",
            {parts.Write("SCORE", 172, 290, 0.32f), parts.Write("HITS", 162, 350, 0.32f), Node("n_own_score", 250, 270),
             Node("n_count", 250, 330), parts.Show(Shape::Shade, 272, 320, 400, 160)}),
      Panel("entry_pointer", {parts.Show(Shape::Spark, kMiddleX, 606, 160, 30)}),
      Panel("entry_name", {Node("n_name", kLetterX, 400), parts.Show(Shape::Shade, kMiddleX, 400, 340, 130)}),
      Panel("entry_curtain", {parts.Show(Shape::Spark, kMiddleX, 190, 1400, 12)}, 0),
  };
  for (int i = 0; i < 3; ++i) {
    animations.push_back(Panel("entry_mark_" + std::to_string(i + 1),
                               {parts.Show(Shape::Spark, kLetterX + kLetterSpacing * i, 445, 90, 20)}, 0));
  }
  return {.animations = animations};
}

Layout MakeRankLayout() {
  Animations ranks;
  for (int rank = 1; rank <= title::kRecordCount; ++rank) {
    Animations digits;
    for (const char digit : std::to_string(rank)) {
      // The count of digits so far gives the place of the next one: for rank 10, the 1 stands at
      // 1000 and the 0 at 1050.
      const float x = 1000 + 50.f * digits.size();
      digits.push_back(
          PlacePicture(CharacterPicture(kNameEntryBank, digit), kCharacterWidth, kCharacterHeight, x, 300, 2));
    }
    ranks.push_back(Panel("rank_" + std::to_string(rank), digits));
    // The place on the board goes into the same layout, so each rank adds two animations.
    ranks.push_back(MakeBoardPlace(rank));
  }
  return {.animations = ranks};
}

// Ties each layout number to the function that makes it. Those that need words or a player are
// wrapped, so that every entry can be called without arguments.
const Layouts kLayouts{
    {0x20000, MakeBannerLayout},
    {0x20001, MakeChoiceLayout},
    {0x2000A, MakeContinueLayout},
    {0x2000B, [] { return MakeFarewellLayout("THE", "END"); }},
    {0x2000D, [] { return MakeFarewellLayout("GAME", "OVER"); }},
    {0x2001B, MakePartnerMarkLayout},
    {0x2001D, [] { return MakePartnerNewsLayout("1"); }},
    {0x2001E, [] { return MakePartnerNewsLayout("2"); }},
    {0x20028, MakeChainLayout},
    {0x20029, MakeNumberLayout},
    {0x2002B, MakeIconLayout},
    {0x40000, MakeSelectLayout},
    {0x40002, MakeSelectPanelLayout},
    {0x50001, MakePreStageLayout},
    {0x60000, MakeNameEntryLayout},
    {0x60001, MakeRankLayout},
};

}  // namespace
}  // namespace sample
