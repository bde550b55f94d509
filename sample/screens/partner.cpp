// What the screen tells of a partner who plays on another machine.
#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"

namespace sample {
namespace {

/// What has happened to him, beside his aircraft.
Layout MakePartnerNewsLayout(const std::string& player) {
  const ScreenParts parts(kScoreBank);
  constexpr float kX = 1130, kY = 300, kTime = 90;
  Animations news{parts.Write(player + "P", kX - 70, kY, 0.4f)};
  float start = 0;
  // The three words share one place and take turns, at frames 0, 100 and 200. Their names become
  // labels such as `falls_s` and `falls_e`, by which a single word can be played.
  for (const auto& [name, text] : {std::pair{"special", "SPECIAL"}, {"falls", "DOWN"}, {"out", "OUT"}}) {
    Animation word = parts.Write(text, kX, kY + 36, 0.4f);
    word.labels = {{std::string(name) + "_s", start}, {std::string(name) + "_e", start + kTime + 1}};
    // Keys one frame apart switch a word on and off at once instead of fading it. The end label
    // lies on the frame where the word is gone again, 91 after its start.
    word.opacity = {{start - 1, 0}, {start, 1}, {start + kTime, 1}, {start + kTime + 1, 0}};
    news.push_back(word);
    // Must be more than the 91 frames a word takes, or two words would overlap.
    start += 100;
  }
  for (size_t aircraft = 0; aircraft < std::size(title::kPictureAircraft); ++aircraft) {
    for (size_t color = 0; color < std::size(title::kPictureAircraft[0]); ++color) {
      Animation icon = PlacePicture(int32_t(title::kPictureAircraft[aircraft][color]), 40, 40, kX, kY);
      // The number counts aircraft from 1 and the letter counts colours from a: the second colour
      // of the first aircraft is `aircraft_1b`. All icons lie on the same spot, so one is to be
      // picked by its name. A single character holds the number, which limits it to nine aircraft.
      icon.name = std::string("aircraft_") + char('1' + aircraft) + char('a' + color);
      news.push_back(icon);
    }
  }
  // After the loop `start` is 300, which ends the layout behind the last word.
  return {.end = start, .animations = news};
}

/// Which player is which.
Layout MakeNumberLayout() {
  const ScreenParts parts(kScoreBank);
  const auto badge = [&](const char* name, const char* word) -> Animation {
    return {.name = name, .end = 60, .group = {parts.Write(word, 60, 560, 0.4f)}};
  };
  return {.animations = {badge("player_1", "1P"), badge("player_2", "2P")}};
}

/// Whether he plays yet, over the demos.
Layout MakePartnerSigns() {
  const ScreenParts parts(kDemoBank);
  const auto sign = [&](const char* name, const char* words) {
    Animation shown = parts.Write(words, kMiddleX, 565, 0.5f);
    // Starts and ends at 0.4, so that the pulse can be repeated without a jump.
    shown.opacity = {{0, 0.4f}, {45, 1}, {90, 0.4f}};
    return Animation{.name = name, .end = 91, .group = {shown}};
  };
  return {.animations = {sign("state_1", "YOUR PARTNER WAITS"), sign("state_2", "YOUR PARTNER PLAYS"),
                         sign("state_3", "YOUR PARTNER IS HERE")}};
}

// Both players share one function, and just the number before the `P` differs.
const Layouts kLayouts{
    {title::kLayoutNewsOfFirst, [] { return MakePartnerNewsLayout("1"); }},
    {title::kLayoutNewsOfSecond, [] { return MakePartnerNewsLayout("2"); }},
    {title::kLayoutPartnerNumber, MakeNumberLayout},
    {title::kLayoutPartnerPlays, MakePartnerSigns},
};

}  // namespace
}  // namespace sample
