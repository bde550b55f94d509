// For tests that hear the title: its sound from SoundStartUp to its end, with music from 0 to 22.
#pragma once

#include "title/engine/music/heard_test_util.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sound/sound_tables.h"

namespace title {

class HeardTitle : public HeardMusic {
 public:
  static constexpr float kTone = 0.25f;  ///< of which all music consists

  explicit HeardTitle(int diskTime = 1) : HeardMusic(2, diskTime) {
    files.Write("music/tone.wav", MakeWaveOf(2, 20, int16_t(32768 * kTone)));
    SoundTablesGet() = {};
    for (String& file : SoundTablesGet().musicFiles) file = "music/tone.wav";
    SoundStartUp();
    for (const auto set : {SndSetEffectsVolume, SndSetMusicMasterVolume, SndSetCodedStreamVolume}) set(1);
  }
  ~HeardTitle() {
    SndQueueShutdown();
    SoundShutDown();
    SoundTablesGet() = tables_;
  }

 private:
  const SoundTables tables_ = SoundTablesGet();  ///< of the title, for later tests
};

}  // namespace title
