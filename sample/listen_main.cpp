// Saves each effect of the sample game as it is heard: `save_effects GAME FOLDER`.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <memory>
#include <string>

#include "runtime/guest/memory.h"
#include "runtime/guest/release.h"
#include "runtime/guest/thread.h"
#include "sample/listener.h"

const guest::Release guest::kRelease = guest::Release::Original;

namespace {

void WriteWave(const std::filesystem::path& path, const std::vector<float>& samples) {
  // Two fields of 16 bits share a word, the first one in the low half: kMono is format 1 with 1
  // channel, kBits is 2 bytes per sample with 16 bits. This relies on a machine that stores the
  // low byte first.
  constexpr uint32_t kRate = sample::Listener::kRate, kFormatBytes = 16, kMono = 1 << 16 | 1, kBits = 16 << 16 | 2;
  const auto size = static_cast<uint32_t>(samples.size() * 2);
  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  const auto write = [&file](const auto& value, size_t bytes) {
    file.write(reinterpret_cast<const char*>(&value), static_cast<std::streamsize>(bytes));
  };
  write("RIFF", 4);
  // Counts all that follows this field: 36 more bytes of header, then the samples. One second has
  // 96000 bytes of samples, so it gives 96036.
  write(size + 36, 4);
  write("WAVEfmt ", 8);
  for (const uint32_t word : {kFormatBytes, kMono, kRate, kRate * 2, kBits}) write(word, 4);
  write("data", 4);
  write(size, 4);
  for (const float sample : samples) {
    // Without the clamp, a sample beyond 1 would not fit into 16 bits. 0.5 becomes 16384.
    write(static_cast<int16_t>(std::lround(std::clamp(sample, -1.f, 1.f) * 32767)), 2);
  }
}

void SaveEffects(const std::filesystem::path& game, const std::filesystem::path& folder) {
  constexpr uint32_t kCues = 0x1000;
  constexpr float kLongest = 9;  // seconds; those that repeat have no end
  // Deletes all that the folder held before, so it must be one for these files alone. WriteWave
  // creates it again.
  std::filesystem::remove_all(folder);
  for (const char* name : {"streams/jets.bank", "streams/game.bank"}) {
    const auto listener = std::make_unique<sample::Listener>(game / name);
    for (uint32_t number = 0; number < kCues; ++number) {
      const title::SoundBank::Cue* cue = listener->Bank().FindCue(number);
      if (cue) WriteWave(folder / (std::string(cue->name) + ".wav"), listener->Hear(number, kLongest));
    }
  }
  std::printf("All effects are in %s\n", folder.c_str());
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) {
    std::fprintf(stderr, "usage: %s GAME FOLDER\n", argv[0]);
    return 2;
  }
  guest::ReportFaults();
  // Join waits for the work to end, so the captured arguments outlive it.
  guest::Thread([&] { SaveEffects(argv[1], argv[2]); }).Join();
  return 0;
}
