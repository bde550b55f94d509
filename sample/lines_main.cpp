// Prints all that is spoken, for tools/speak: `CODE VOICE TEXT`.
#include <cstdio>
#include <string>

#include "sample/messages.h"

namespace sample {
namespace {

const char* VoiceOf(int32_t cue) {
  switch (cue >> 8 & 0xFF) {
    case '2':
      return "rms";  // Heron
    case '3':
      return "awb";  // Swift
    default:
      return "slt";  // Control
  }
}

void Print(int32_t cue, std::string text) {
  for (char& letter : text) {
    if (letter == '\n') letter = ' ';
  }
  std::printf("%08x %s %s\n", cue, VoiceOf(cue), text.c_str());
}

/// Voices don't say who they are.
std::string WithoutSpeaker(const std::string& text) { return text.substr(text.find(": ") + 2); }

}  // namespace
}  // namespace sample

int main() {
  using namespace sample;
  for (const Message& message : kMessages) {
    Print(message.cue, message.spoken ? message.spoken : WithoutSpeaker(message.english));
  }
  for (const MenuLine& line : kMenuLines) Print(line.cue, line.english);
}
