// For tests of streams without the rest of the title's sound.
#pragma once

#include "title/engine/music/heard_test_util.h"
#include "title/engine/music/stream.h"
#include "title/engine/music/stream_player.h"

namespace title {

class HeardStream : public HeardMusic {
 public:
  using HeardMusic::HeardMusic;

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
