// Hears the sounds of a finished bank, as the game plays them.
#pragma once

#include <array>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "runtime/console/file.h"
#include "runtime/console/transfer.h"
#include "title/engine/mixer/sound_archive.h"
#include "title/engine/mixer/sound_library.h"
#include "title/engine/mixer/sound_player.h"

namespace sample {

class Listener {
 public:
  static constexpr uint32_t kRate = 48000;

  // Returns only when both the bank and its archive have loaded, running the held transfers itself
  // in the meantime. The archive lies beside the bank and takes its name: jets.bank goes with
  // jets-streams.archive.
  explicit Listener(const std::filesystem::path& file) {
    console::MountRoot("banks", file.parent_path(), false);
    bank_.LoadFile({.path = ("banks:\\" + file.filename().string()).c_str()});
    while (bank_.PollLoad() == title::SoundFile::State::Loading) console::RunHeldTransfers();
    if (bank_.PollLoad() == title::SoundFile::State::Failed) {
      throw std::runtime_error("no bank of sounds: " + file.string());
    }
    archive_.Open(("banks:\\" + file.stem().string() + "-streams.archive").c_str());
    while (archive_.IsLoading()) archive_.Step();
    bank_.SetArchive(&archive_);
  }

  const title::SoundBank& Bank() const { return bank_; }

  /// Until it ends, or for so many seconds. The bank has the cue.
  std::vector<float> Hear(uint32_t cue, float longest) {
    title::SoundPlayer player(library_);
    player.Select(bank_, cue);
    // Only the first speaker is heard, which matches the single channel given to Render.
    player.SetLevels(std::array<float, title::SoundSettings::kSpeakers>{1});
    player.Start();
    std::vector<float> heard;
    // Checked once per block of 512, so the end can lie a little late: 9 seconds are 432000
    // samples, but 844 blocks give 432128.
    while (player.GetStatus() != title::SoundPlayer::Status::Ended && float(heard.size()) < longest * kRate) {
      std::array<float, 512> left;
      float* channels[] = {left.data()};
      // Asked before rendering, so a block that began while the player was still preparing is left
      // out and the silence before the sound isn't saved.
      const bool isRead = player.GetStatus() != title::SoundPlayer::Status::Preparing;
      context_.Render(channels, left.size());
      console::RunHeldTransfers();  // the disk keeps up
      library_.ReadAhead();
      library_.Step();
      if (isRead) heard.insert(heard.end(), left.begin(), left.end());
    }
    return heard;
  }

 private:
  title::SoundBank bank_;
  title::SoundArchive archive_;
  title::SoundContext context_;
  // Built from context_, which therefore has to be declared before it.
  title::SoundLibrary library_{context_};
};

}  // namespace sample
