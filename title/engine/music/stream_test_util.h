// For tests of streams without the rest of the title's sound.
#pragma once

#include "title/engine/music/heard_test_util.h"
#include "title/engine/music/stream.h"
#include "title/engine/music/stream_player.h"

namespace title {

/// As the title plays its music.
constexpr StreamLevels::BySpeaker kInFront{0, 0, kSilentLevel, kSilentLevel, kSilentLevel};

class HeardStream : public HeardMusic {
 public:
  explicit HeardStream(uint32_t speakers = 2, int diskTime = 1) : HeardMusic(speakers, diskTime) {
    stream.SetSpeakerLevels(kInFront);
  }

 private:
  struct Engine {
    Engine() {
      audio::XAudio2Create(&engine);
      engine->CreateMasteringVoice(&speakers);
    }
    ~Engine() { engine->Release(); }
    audio::IXAudio2* engine;
    audio::IXAudio2Voice* speakers;
  };

  const Engine engine_;

 public:
  StreamPlayer player{*engine_.engine, *engine_.speakers};
  Stream stream{player};
};

}  // namespace title
