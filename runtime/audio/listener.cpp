/*
 * Drives tickers and mixer on the thread that calls Listen: in each block the due ticks come
 * first, then the mix, then the clock moves on.
 */
#include "runtime/audio/listener.h"

#include <cstddef>

#include "runtime/audio/mixer.h"
#include "runtime/audio/ticker.h"

namespace audio {
namespace {

Listener* current = nullptr;

}  // namespace

Listener::Listener(uint32_t channels) : channels_(channels) { current = this; }
Listener::~Listener() { current = nullptr; }
Listener* Listener::Current() { return current; }

void Listener::Add(Ticker& ticker) {
  // The first tick comes a whole period from now, not at once.
  ticker.next_ = time_ + ticker.period_;
  tickers_.push_back(&ticker);
}
void Listener::Remove(Ticker& ticker) { std::erase(tickers_, &ticker); }

Listener::Sound Listener::Listen(uint32_t blocks) {
  Sound sound;
  Block block{};
  while (blocks-- > 0) {
    // Counted by index, since a ticker added during a tick may move the vector's elements.
    for (size_t i = 0; i < tickers_.size(); ++i) {  // one may start another
      Ticker& ticker = *tickers_[i];
      // A period shorter than a block can tick several times here.
      for (; ticker.next_ <= time_; ticker.next_ += ticker.period_) ticker.tick_();
    }
    if (mixer_) mixer_->Mix(block);
    for (uint32_t channel = 0; channel < channels_; ++channel) {
      sound[channel].insert(sound[channel].end(), block[channel].begin(), block[channel].end());
    }
    time_ += kBlockTime;
  }
  return sound;
}

}  // namespace audio
