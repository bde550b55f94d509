#include "runtime/audio/mastering_voice.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <string_view>
#include <thread>

#include "runtime/app/cvar.h"
#include "runtime/app/log.h"

namespace audio {
namespace {

const rex::cvar::Setting<int32_t> maximumQueuedFrames{
    "audio_maxqframes", "Audio", "How many blocks of 256 samples may be mixed ahead of the loudspeakers", 8};

constexpr std::chrono::nanoseconds kBlockTime{std::nano::den * kBlockFrames / kSampleRate};
// Somewhat faster than the device plays: the queue fills again after a delay, and the voices are never asked for many
// blocks at once, whatever the device takes at a time.
constexpr std::chrono::milliseconds kShortestBlockTime{4};

}  // namespace

MasteringVoice::MasteringVoice(Mixer& mixer, std::unique_ptr<MasteringVoice>& owner) : mixer_(mixer), owner_(owner) {
  OpenDevice();
  thread_ = std::make_unique<guest::Thread>([this] {
    SDL_SetThreadPriority(SDL_THREAD_PRIORITY_TIME_CRITICAL);
    device_ ? MixForDevice() : MixByClock();
    SDL_TLSCleanup();  // SDL does this only for its own threads
  });
}

MasteringVoice::~MasteringVoice() {
  stopping_ = true;
  thread_.reset();
  if (device_) SDL_CloseAudioDevice(device_);
  if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void MasteringVoice::OpenDevice() {
  SDL_InitSubSystem(SDL_INIT_AUDIO);
  const char* driver = SDL_GetCurrentAudioDriver();
  if (driver && std::string_view(driver) == "dummy") return;  // its clock is coarser than ours

  SDL_AudioSpec device{};
  SDL_GetDefaultAudioInfo(nullptr, &device, false);
  if (device.channels >= 6) channels_ = 6;

  SDL_AudioSpec wanted{};
  wanted.freq = kSampleRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = static_cast<Uint8>(channels_);
  wanted.samples = kBlockFrames;
  wanted.userdata = this;
  wanted.callback = [](void* voice, Uint8* stream, int bytes) {
    static_cast<MasteringVoice*>(voice)->Play(reinterpret_cast<float*>(stream), bytes / sizeof(float));
  };
  queue_.resize(std::clamp<int32_t>(maximumQueuedFrames, 1, 64) * kBlockFrames * channels_);
  queued_ = queue_.size();  // it starts full of silence
  device_ = SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0);
  if (device_) {
    SDL_PauseAudioDevice(device_, false);
  } else {
    rex::Log("audio").warn("There will be no sound: {}", SDL_GetError());
  }
}

void MasteringVoice::MixForDevice() {
  const size_t blockSamples = kBlockFrames * channels_;
  while (!stopping_) {
    if (queued_ - played_ + blockSamples <= queue_.size()) QueueBlock();
    std::this_thread::sleep_for(kShortestBlockTime);
  }
}

void MasteringVoice::MixByClock() {
  for (auto next = std::chrono::steady_clock::now(); !stopping_; next += kBlockTime) {
    std::this_thread::sleep_until(next);
    mixer_.Mix(block_);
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
