// The speech bank: what is said over the radio and in menus, and the theme, which the title screen asks for as if it
// were spoken.
#include <cmath>
#include <string>
#include <vector>

#include "sample/messages.h"
#include "sample/recordings.h"
#include "sample/sample.h"
#include "sample/sound_tables.h"
#include "sample/writers/speech_writer.h"

namespace sample {
namespace {

/// In decibels. Pauses hardly count.
float LoudnessOf(const Recording& line) {
  const uint32_t window = line.rate / 50;
  double sum = 0, squares = 0;
  for (uint32_t start = 0; start + window <= line.Frames(); start += window) {
    double power = 0;
    for (uint32_t i = 0; i < window; ++i) power += std::pow(line.channels[0][start + i], 2) / window;
    sum += power;
    squares += power * power;
  }
  return 10 * float(std::log10(squares / sum));
}

/// What lines are brought to. They have to stand out from the fight; menus are quieter.
constexpr float kLoudnessInFight = -6.5f, kLoudnessInMenus = -10;

const Step kSpeech{"speech", [](Folder& game) {
                     std::vector<std::string> lines;
                     const auto addSpoken = [&](int32_t cue, float loudness) {
                       const Recording line = ReadRecording(fmt::format("speech/{:08x}", cue));
                       AddSpokenLine(cue, line.Seconds(), true);
                       lines.push_back(EncodeSpeech(line, int16_t(std::lround(10 * (loudness - LoudnessOf(line))))));
                     };
                     for (const Message& message : kMessages) addSpoken(message.cue, kLoudnessInFight);
                     for (const MenuLine& line : kMenuLines) addSpoken(line.cue, kLoudnessInMenus);
                     const Recording theme = ReadMusic("title");
                     AddSpokenLine(Cue("U01C013"), theme.Seconds(), false);
                     lines.push_back(EncodeSound(theme));
                     game.Write(SpeechBankPath(), MakeSpeechBank(lines));
                   }};

}  // namespace
}  // namespace sample
