#include "runtime/audio/mastering_voice.h"

#include <SDL.h>

#include <algorithm>
#include <string_view>
#include <utility>

#include "runtime/app/cvar.h"
#include "runtime/app/log.h"
#include "runtime/audio/listener.h"

namespace audio {
namespace {

const rex::cvar::Setting<int32_t> maximumQueuedFrames{
    "audio_maxqframes", "Audio", "How many blocks of 256 samples may be mixed ahead of the loudspeakers", 8};

// Somewhat faster than the device plays: the queue fills again after a delay, and the voices are never asked for many
// blocks at once, whatever the device takes at a time.
constexpr std::chrono::milliseconds kShortestBlockTime{4};

/// A device that takes nothing for so long stands still, as when another user has the screen. Until it goes on, time
/// passes without it: otherwise all sounds of that time would be heard at once.
constexpr std::chrono::milliseconds kPatience{500};

/// The search for a device takes a hundredth of a second.
constexpr std::chrono::milliseconds kWatchInterval{500};

/// What is chosen where nobody listens. Its clock is coarser than ours.
bool IsDummy() {
  const char* driver = SDL_GetCurrentAudioDriver();
  return driver && std::string_view(driver) == "dummy";
}

}  // namespace

MasteringVoice::MasteringVoice(Mixer& mixer, std::unique_ptr<MasteringVoice>& owner) : mixer_(mixer), owner_(owner) {
  if (Listener* listener = Listener::Current()) {
    channels_ = listener->channels_;
    listener->mixer_ = &mixer_;
    return;
  }
  SDL_AudioInit(nullptr);
  SDL_AudioSpec device{};
  SDL_GetDefaultAudioInfo(nullptr, &device, false);
  // For good: a device that comes later gets as many, and makes its own of them.
  if (device.channels >= 6) channels_ = 6;
  queue_.resize(std::clamp<int32_t>(maximumQueuedFrames, 1, 64) * kBlockFrames * channels_);
  OpenDevice();
  mixing_.emplace(kShortestBlockTime, [this] { Mix(); });
  if (!IsDummy()) watching_.emplace(kWatchInterval, [this] { WatchDevice(); });
}

MasteringVoice::~MasteringVoice() {
  if (Listener* listener = Listener::Current()) {
    listener->mixer_ = nullptr;
    return;
  }
  watching_.reset();
  mixing_.reset();
  CloseDevice();
  SDL_AudioQuit();
}

void MasteringVoice::OpenDevice() {
  if (IsDummy()) return;
  SDL_AudioSpec wanted{};
  wanted.freq = kSampleRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = static_cast<Uint8>(channels_);
  wanted.samples = kBlockFrames;
  wanted.userdata = this;
  wanted.callback = [](void* voice, Uint8* stream, int bytes) {
    static_cast<MasteringVoice*>(voice)->Play(reinterpret_cast<float*>(stream), bytes / sizeof(float));
  };
  const bool isThere = SDL_GetNumAudioDevices(false) != 0;
  const SDL_AudioDeviceID device = isThere ? SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0) : 0;
  if (!device) {
    if (!std::exchange(isMissed_, true)) {
      rex::Log("audio").warn("There is no sound for now: {}", isThere ? SDL_GetError() : "no device");
    }
    return;
  }
  if (std::exchange(isMissed_, false)) rex::Log("audio").info("There is sound again");
  {
    const std::scoped_lock lock(deviceMutex_);
    std::ranges::fill(queue_, 0.f);  // it starts full of silence
    queued_ = played_ + queue_.size();
    nextBlock_ = std::chrono::steady_clock::now() + kPatience;
    device_ = device;
  }
  SDL_PauseAudioDevice(device, false);
}

void MasteringVoice::CloseDevice() {
  SDL_AudioDeviceID device;
  {
    const std::scoped_lock lock(deviceMutex_);
    device = std::exchange(device_, 0);
    nextBlock_ = std::chrono::steady_clock::now();
  }
  if (device) SDL_CloseAudioDevice(device);
}

void MasteringVoice::WatchDevice() {
  if (device_ && SDL_GetAudioDeviceStatus(device_) != SDL_AUDIO_STOPPED) return;
  CloseDevice();
  SDL_AudioInit(nullptr);  // afresh: a sound server that has begun again isn't found otherwise
  OpenDevice();
}

void MasteringVoice::Mix() {
  const std::scoped_lock lock(deviceMutex_);
  const auto now = std::chrono::steady_clock::now();
  if (device_ && queued_ - played_ + kBlockFrames * channels_ <= queue_.size()) {
    QueueBlock();
    nextBlock_ = now + kPatience;
  } else if (now >= nextBlock_) {
    mixer_.Mix(block_);
    nextBlock_ += kBlockTime;
  }
}

void MasteringVoice::QueueBlock() {
  mixer_.Mix(block_);
  uint64_t end = queued_;
  for (size_t frame = 0; frame < kBlockFrames; ++frame) {
    for (uint32_t channel = 0; channel < channels_; ++channel) queue_[end++ % queue_.size()] = block_[channel][frame];
  }
  queued_ = end;
}

void MasteringVoice::Play(float* samples, size_t count) {
  const uint64_t begin = played_;
  const size_t ready = std::min<uint64_t>(count, queued_ - begin);
  for (size_t i = 0; i < ready; ++i) samples[i] = queue_[(begin + i) % queue_.size()];
  std::fill(samples + ready, samples + count, 0.f);
  played_ = begin + ready;
}

}  // namespace audio
