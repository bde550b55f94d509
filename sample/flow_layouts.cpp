// The screens between the title and the end of a game.
#include <iterator>
#include <utility>

#include "sample/dusk.h"
#include "sample/layouts.h"
#include "sample/panels.h"
#include "sample/pictures.h"

namespace sample {
namespace {

constexpr float kMiddleX = kScreenWidth / 2, kMiddleY = kScreenHeight / 2;
constexpr float kHeadingY = 70, kFooterY = 672;
constexpr const char* kAircraft[] = {"SWALLOW", "HERON", "MANTA"};
constexpr int kFirstAircraft = 1;  // that the hangar shows

/// A square in one of the colors that an aircraft can have.
Animation ColorMark(int number, float x, float y) {
  Animation mark = Glass(x, y, 44, 44);
  mark.rotation = 45;
  // From 0.55 for number 1 to 1 for number 4, the highest number that stays within full opacity.
  mark.opacity = 0.4f + 0.15f * float(number);
  return mark;
}

/// One name after the other, each with segments of its own.
Animation MakeAircraftNames() {
  Animation panel{.name = "side_panel"};
  for (int i = 0; i < int(std::size(kAircraft)); ++i) {
    // Each name starts kGone frames after the one before, so that their segments don't overlap.
    Animation name = Part("", 200, {Word(kAircraft[i], 1040, 560, 90)}, kGone * float(i));
    // The labels move from the name to the panel, where they need distinct names: "in_s" of the
    // third aircraft becomes "in_s2". The exchange leaves the name without any, so none exists
    // twice.
    for (const Animation::Label& label : std::exchange(name.labels, {})) {
      panel.labels.push_back({SelectLabel(label.name, i), label.frame});
      // This one's labels are also there without a number, for when the panel is asked for plain
      // names.
      if (i == kFirstAircraft) panel.labels.push_back(label);
    }
    panel.group.push_back(name);
  }
  return panel;
}

// Three layouts whose places in the list matter: the second is empty and is there so that the
// third keeps its index.
std::vector<Layout> MakeSelectLayouts() {
  Animation select = Part("select", 0, {Word("HANGAR", 250, kHeadingY, 110), Sky()});
  for (int i = 1; i <= 4; ++i) {
    Animation variant = ColorMark(i, 860, 560);
    variant.name = "variant_" + std::to_string(i);
    // Put before the heading and the sky, because the backdrop stands last in a group. Number 4
    // ends up first.
    select.group.insert(select.group.begin(), variant);
  }
  const Animation caption =
      StillPart("select_caption", {Point("n_caption_text", 420, kFooterY - 24), Glass(kMiddleX, kFooterY, 1400, 70)});
  return {Screen({select}), {}, Screen({caption, MakeAircraftNames(), StillPart("curtain", {})})};
}

std::vector<Layout> MakePreStageLayouts() {
  std::vector<Animation> parts = {
      Part("backdrop", 0, {Sky()}),
      Part("heading", -200, {Word("READY", 240, kHeadingY, 110)}),
      StillPart("frame", {Glass(kMiddleX, kFooterY, 1400, 70)}),
      Part("message", 200, {Point("n_message", 320, kFooterY - 24)}),
      Part("footer", 0, {Glass(kMiddleX, kScreenHeight, 1400, 12)}),
      Part("boost", 300, {Word("GREAT", 1060, 560, 80)}),
  };
  // Counts from 1 in the names, unlike SelectLabel: "aircraft_1" is kAircraft[0]. The 3 is written
  // out, so a longer kAircraft needs a change here too.
  for (int i = 0; i < 3; ++i) {
    parts.push_back(Part("aircraft_" + std::to_string(i + 1), -300, {Word(kAircraft[i], 270, 560, 90)}));
  }
  for (int i = 1; i <= 4; ++i) parts.push_back(Part("colours_" + std::to_string(i), -300, {ColorMark(i, 90, 480)}));
  for (int i = 1; i <= 2; ++i) {
    // The marks lie at 1140 and 1200, both within the glass of 200 around 1170.
    const Animation mark = Glass(1080 + 60 * float(i), 70, 40, 40);
    parts.push_back(Part("music_" + std::to_string(i), 100, {mark, Glass(1170, 70, 200, 60)}));
  }
  const Layout waiting = Screen({Part("waiting", 0, {Point("n_message", 320, kFooterY - 24)})});
  return {waiting, Screen(parts)};
}

Layout MakeNameEntryPanels() {
  std::vector<Animation> parts = {
      Part("entry_back", 0, {Point("n_caption_text", 420, kFooterY - 20), Sky()}),
      Part("entry_wheel", 0, {Glass(kMiddleX, 560, 1400, 100)}),
      Part("entry_solo", -200, {Word("NAME", 220, kHeadingY, 110)}),
      Part("entry_pair", -200, {Word("NAME", 220, kHeadingY, 110)}),
      Part("entry_time", 200, {Point("n_time", 1180, kHeadingY), Glass(1160, kHeadingY, 160, 70)}),
      Part("entry_score", -200,
           {Point("n_own_score", 400, 200), Point("n_count", 1000, 200), Glass(kMiddleX, 200, 900, 80)}),
      Part("entry_pointer", 0, {Glass(kMiddleX, 560, 70, 90)}),
      Part("entry_name", 0, {Point("n_name", kMiddleX - 72, 380), Glass(kMiddleX, 380, 300, 110)}),
      Part("entry_curtain", 0, {Glass(kMiddleX, kScreenHeight, 1400, 12)}),
  };
  for (int i = 1; i <= 3; ++i) {
    // The three marks are 72 apart, at -72, 0 and 72 from the middle. The first has the same x as
    // n_name, so this spacing has to match that of the letters.
    parts.push_back(Part("entry_mark_" + std::to_string(i), 0, {Glass(kMiddleX + 72 * float(i - 2), 428, 56, 12)}));
  }
  return Screen(parts);
}

std::vector<Layout> MakeNameEntryLayouts() {
  std::vector<Animation> ranks;
  // All twenty ranks show the same word and differ only by name.
  for (int i = 1; i <= 20; ++i) ranks.push_back(Part("rank_" + std::to_string(i), 0, {Word("GREAT", 1060, 380, 90)}));
  return {MakeNameEntryPanels(), Screen(ranks)};
}

Layout MakeContinuePanels() {
  // Sizes of the words: the answer that is selected is larger than the other.
  constexpr float kChosen = 100, kOther = 55;
  constexpr float kChoiceY = 420, kFiguresY = 250, kDigit = 24;
  // Builds one state of the question. A size of 0 takes a word away, as with YES in the two locked
  // states.
  const auto choice = [](const std::string& name, float yes, float no) {
    return Part(name, 0, {Word("YES", kMiddleX - 160, kChoiceY, yes), Word("NO", kMiddleX + 160, kChoiceY, no)});
  };
  std::vector<Animation> parts = {
      Part("heading", 0,
           {Point("n_score", 470, kFiguresY), Point("n_score_tens", 470 - kDigit, kFiguresY),
            Point("n_kills", 860, kFiguresY), Point("n_kills_tens", 860 - kDigit, kFiguresY),
            Point("n_caption", 560, kFooterY - 24), Glass(kMiddleX, kFiguresY + 20, 760, 64),
            Glass(kMiddleX, kChoiceY, 760, 130)}),
      choice("yes", kChosen, kOther),
      choice("yes_continue", kChosen, kOther),
      choice("no", kOther, kChosen),
      choice("locked_yes", 0, kOther),
      choice("locked_no", 0, kChosen),
  };
  for (const char* name : {"backdrop", "backdrop_continue"}) {
    parts.push_back(Part(name, 0, {Glass(kMiddleX, kMiddleY, 1500, 800)}));
  }
  for (const char* name : {"question", "question_continue", "no_credits"}) {
    parts.push_back(Part(name, 0, {Glass(kMiddleX, kChoiceY + 70, 760, 8)}));
  }
  for (const char* name : {"credits_none", "credits", "credits_continue"}) {
    parts.push_back(Part(name, 0, {Glass(kMiddleX, kFooterY, 1400, 70)}));
  }
  Animation countdown = Word("9", kMiddleX, 570, 120);
  // Appends 8 to 0 after the 9 that Word has put there, ten pictures in all. The length of 1 is
  // given because a single char has no terminating zero.
  for (char digit = '8'; digit >= '0'; --digit) countdown.images.push_back(int32_t(WordPicture({&digit, 1})));
  countdown.name = "countdown";
  // One picture every 60 frames, so the ten take 600.
  countdown.imageSpeed = 1 / 60.f;
  parts.push_back(countdown);
  parts.push_back(StillPart("dial", {Glass(kMiddleX, 570, 130, 130)}));
  return Screen(parts);
}

/// A banner that flies past once.
Layout MakeBanner(const char* word) {
  // The word fades in over 30 frames and out from 200 to 240, where the layout ends. The shade
  // stays, so the screen is still dark at the end.
  constexpr float kLast = 240;
  Animation banner = Word(word, kMiddleX, kMiddleY, 200);
  banner.opacity = {{0, 0}, {30, 1}, {kLast - 40, 1}, {kLast, 0}};
  Animation shade = Glass(kMiddleX, kMiddleY, 1500, 800);
  shade.opacity = {{0, 0}, {30, 1}};
  return {.width = kScreenWidth, .height = kScreenHeight, .end = kLast, .animations = {banner, shade}};
}

}  // namespace

// Makes the names that MakeAircraftNames gives its labels; a label for one aircraft has to be
// asked for through this, with numbers from 0.
std::string SelectLabel(const std::string& label, int aircraft) { return label + std::to_string(aircraft); }

std::map<int, std::vector<Layout>> MakeFlowLayouts() {
  return {{4, MakeSelectLayouts()}, {5, MakePreStageLayouts()}, {6, MakeNameEntryLayouts()}};
}

std::map<int, Layout> MakeGameLayouts() {
  // The same heading serves both parts, each of which gets its own copy.
  const Animation heading = Word("CONTINUE", kMiddleX, 140, 150);
  return {{0x00, Screen({Part("continue", 0, {heading}), Part("continue_yes", 0, {heading})})},
          {0x0A, MakeContinuePanels()},
          {0x0B, MakeBanner("THE END")},
          {0x0D, MakeBanner("GAME OVER")}};
}

}  // namespace sample
