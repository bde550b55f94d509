// Keeps all streams playing, 60 times a second.
#pragma once

#include <mutex>

#include "runtime/audio/audio.h"
#include "runtime/audio/ticker.h"
#include "title/engine/core/containers.h"

namespace title {

class Stream;

class StreamPlayer {
 public:
  /// `speakers` is the engine's mastering voice.
  StreamPlayer(audio::IXAudio2& engine, const audio::IXAudio2Voice& speakers);
  StreamPlayer(const StreamPlayer&) = delete;

 private:
  friend Stream;

  void Step();

  audio::IXAudio2& engine_;
  const audio::IXAudio2Voice& speakers_;
  std::mutex mutex_;  // of the list and of all streams
  Vector<Stream*> streams_;
  const audio::Ticker ticker_;
};

}  // namespace title
