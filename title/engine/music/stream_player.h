// Keeps all streams playing, 60 times a second, on a thread of its own.
#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>

#include "runtime/audio/audio.h"
#include "runtime/guest/thread.h"
#include "title/engine/core/containers.h"

namespace title {

class Stream;

class StreamPlayer {
 public:
  /// `speakers` is the engine's mastering voice.
  StreamPlayer(audio::IXAudio2& engine, const audio::IXAudio2Voice& speakers) : engine_(engine), speakers_(speakers) {}
  ~StreamPlayer();
  StreamPlayer(const StreamPlayer&) = delete;

  /// Starts the thread. Without it the streams go on with Step.
  void Run();
  void Step();

 private:
  friend Stream;

  audio::IXAudio2& engine_;
  const audio::IXAudio2Voice& speakers_;
  mutable std::mutex mutex_;  // of the list and of all streams
  Vector<Stream*> streams_;

  std::mutex sleepMutex_;
  std::condition_variable wake_;
  bool isStopping_ = false;
  std::optional<guest::Thread> thread_;
};

/// The title's own, from the start of the sound to its end; null otherwise.
StreamPlayer* StreamPlayerGet();
void StreamPlayerStartUp(audio::IXAudio2& engine, const audio::IXAudio2Voice& speakers);
void StreamPlayerShutDown();

}  // namespace title
