// What the loudest moment of music costs: all four of the title's channels play.
#include <unistd.h>

#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <string>

#include "bench/ratio.h"
#include "runtime/audio/listener.h"
#include "runtime/console/file.h"
#include "sample/writers/sound_writer.h"
#include "title/engine/music/stream.h"
#include "title/engine/music/stream_player.h"

namespace {

constexpr int kSeconds = 5;

/// A root of its own, so that no other benchmark loses its files.
class MusicFile {
 public:
  MusicFile() {
    constexpr uint32_t kFrames = 320000;
    // The loop spans the whole recording, so the streams have sound for as long as they are
    // listened to.
    sample::Recording recording{.channels = {2, std::vector<float>(kFrames)},
                                .loop = sample::Recording::Loop{0, kFrames}};
    for (std::vector<float>& channel : recording.channels) {
      // Two sines of at most 1 each, divided by 4, stay within 0.5 and don't clip.
      for (uint32_t i = 0; i < kFrames; ++i) channel[i] = float(std::sin(i * 0.05) + std::sin(i * 0.41)) / 4;
    }
    std::filesystem::create_directories(folder_);
    // The stream is a temporary and closes with this statement, so the file is complete before its
    // folder is mounted.
    std::ofstream(folder_ / "music.adx", std::ios::binary) << sample::EncodeSound(recording);
    console::MountRoot("music", folder_, false);
  }
  ~MusicFile() { std::filesystem::remove_all(folder_); }

 private:
  // The process number keeps benchmarks that run at the same time out of each other's folder,
  // which the destructor deletes.
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("music_bench." + std::to_string(getpid()));
};

void PlayMusic() {
  static const MusicFile file;
  audio::Listener listener;
  audio::IXAudio2* engine;
  audio::IXAudio2Voice* speakers;
  audio::XAudio2Create(&engine);
  engine->CreateMasteringVoice(&speakers);
  {
    // The inner block ends the streams first and then the player, both before the engine they play
    // on is released.
    title::StreamPlayer player(*engine, *speakers);
    std::array<title::Stream, 4> streams{title::Stream(player), title::Stream(player), title::Stream(player),
                                         title::Stream(player)};
    for (title::Stream& stream : streams) stream.Play("music:\\music.adx");
    // Each round listens to about a second, counted in blocks of 256 samples.
    for (int i = 0; i < kSeconds; ++i) listener.Listen(audio::kSampleRate / 256);
  }
  engine->Release();
}

void WorkForOnePercent() {
  // 300 frames with 1 % of each make 0.05 s of work, which is 1 % of the five seconds that
  // PlayMusic listens.
  for (int i = 0; i < 60 * kSeconds; ++i) bench::PartOfAFrame(0.01)();
}

const bench::Ratio kFourStreams{"Four streams, to 1 % of a core", 1, PlayMusic, WorkForOnePercent, bench::Workers::All};

}  // namespace
