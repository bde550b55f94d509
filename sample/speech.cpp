// The speech bank: what is said over the radio and in menus, and the theme, which the title screen asks for as if it
// were spoken.
#include <string>
#include <vector>

#include "sample/messages.h"
#include "sample/recordings.h"
#include "sample/sample.h"
#include "sample/sound_tables.h"
#include "sample/writers/speech_writer.h"

namespace sample {
namespace {

const Step kSpeech{"speech", [](Folder& game) {
                     std::vector<std::string> lines;
                     const auto add = [&](int32_t cue, const Recording& recording) {
                       AddSpokenLine(cue, recording.Seconds(), recording.channels.size() == 1);
                       lines.push_back(EncodeSound(recording));
                     };
                     const auto addSpoken = [&](int32_t cue) {
                       add(cue, ReadRecording(fmt::format("speech/{:08x}", cue)));
                     };
                     for (const Message& message : kMessages) addSpoken(message.cue);
                     for (const MenuLine& line : kMenuLines) addSpoken(line.cue);
                     add(Cue("U01C013"), ReadMusic("title"));
                     game.Write(SpeechBankPath(), MakeSpeechBank(lines));
                   }};

}  // namespace
}  // namespace sample
