#include "title/engine/music/stream_player.h"

#include <chrono>
#include <memory>

#include "title/engine/music/stream.h"

namespace title {
namespace {

constexpr std::chrono::microseconds kTick{16667};

std::unique_ptr<StreamPlayer> titlePlayer;

}  // namespace

StreamPlayer::~StreamPlayer() {
  {
    std::lock_guard lock(sleepMutex_);
    isStopping_ = true;
  }
  wake_.notify_all();
}

void StreamPlayer::Run() {
  thread_.emplace([this] {
    std::unique_lock lock(sleepMutex_);
    while (!isStopping_) {
      lock.unlock();
      Step();
      lock.lock();
      wake_.wait_for(lock, kTick, [this] { return isStopping_; });
    }
  });
}

void StreamPlayer::Step() {
  std::lock_guard lock(mutex_);
  for (Stream* stream : streams_) stream->Step();
  engine_.CommitChanges();
}

StreamPlayer* StreamPlayerGet() { return titlePlayer.get(); }

void StreamPlayerStartUp(audio::IXAudio2& engine, const audio::IXAudio2Voice& speakers) {
  titlePlayer = std::make_unique<StreamPlayer>(engine, speakers);
  titlePlayer->Run();
}

void StreamPlayerShutDown() { titlePlayer.reset(); }

}  // namespace title
