// The speech bank: what is said over the radio and in menus, and the theme, which the title screen asks for as if it
// were spoken.
#include <string>
#include <vector>

#include "sample/recordings.h"
#include "sample/sample.h"
#include "sample/sound_tables.h"
#include "sample/speech_writer.h"

namespace sample {
namespace {

const Step kSpeech{"speech", [](Folder& game) {
                     std::vector<std::string> lines;
                     const auto add = [&](const char* code, const Recording& recording) {
                       AddSpokenLine(code, static_cast<float>(recording.Frames()) / recording.rate,
                                     recording.channels.size() == 1);
                       lines.push_back(EncodeSound(recording));
                     };
                     add("U01C013", ReadRecording("music/title/title"));
                     game.Write(SpeechBankPath(), MakeSpeechBank(lines));
                   }};

}  // namespace
}  // namespace sample
