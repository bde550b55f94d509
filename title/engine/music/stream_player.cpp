/*
 * A ticker steps the streams one after another under the lock, and a single commit then makes
 * their waiting changes hold at the same moment.
 */
#include "title/engine/music/stream_player.h"

#include <chrono>

#include "title/engine/music/stream.h"

namespace title {

constexpr std::chrono::microseconds kTick{16667};

StreamPlayer::StreamPlayer(audio::IXAudio2& engine, const audio::IXAudio2Voice& speakers)
    : engine_(engine), speakers_(speakers), ticker_(kTick, [this] { Step(); }) {}

void StreamPlayer::Step() {
  std::lock_guard lock(mutex_);
  for (Stream* stream : streams_) stream->Step();
  engine_.CommitChanges();
}

}  // namespace title
