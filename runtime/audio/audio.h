// The console's audio engine: source voices play buffers of samples into the mastering voice, which is the
// loudspeakers. Calls may come from any thread; two threads that use the same voice take turns.
#pragma once

#include <cstdint>

namespace audio {

/// A failure is negative.
enum Result : int32_t {
  kOk = 0,
  kNotReady = static_cast<int32_t>(0x80070015),  ///< there is no mastering voice
  kInvalidArgument = static_cast<int32_t>(0x80070057),
  kNoResources = static_cast<int32_t>(0x800705AA),  ///< too many voices, or buffers of one voice
};

inline constexpr uint32_t kSampleRate = 48000;  ///< of the mastering voice
/// Front left, front right, center, low frequency, back left, back right.
inline constexpr uint32_t kMaximumChannels = 6;
inline constexpr uint32_t kMaximumVoices = 64;
inline constexpr uint32_t kMaximumQueuedBuffers = 64;

enum class SampleType { Pcm16, Float32 };

struct WaveFormat {
  SampleType type;
  uint32_t channels;
  uint32_t samplesPerSecond;
};

struct Buffer {
  const void* data;  ///< big-endian samples, frame by frame; they stay in place until the buffer has left the queue
  uint32_t bytes;
  bool endOfStream = false;
  void* context = nullptr;  ///< for OnBufferEnd
};

struct VoiceState {
  uint32_t buffersQueued;  ///< with the one that plays
  uint64_t samplesPlayed;  ///< frames at the buffers' rate, since the voice was created
};

struct VoiceDetails {
  uint32_t inputChannels;
  uint32_t inputSampleRate;
};

/// Whether a change takes effect at once, or together with others at the engine's next CommitChanges.
enum class Apply { Now, OnCommit };

/// Calls come from the engine's mixing thread. They may submit buffers and read states, and must not stop, flush or
/// destroy a voice.
class VoiceCallback {
 public:
  virtual void OnBufferEnd(void* /*context*/) {}  ///< not for buffers that a flush removed
  virtual void OnStreamEnd() {}                   ///< after OnBufferEnd of the stream's last buffer

 protected:
  ~VoiceCallback() = default;
};

class IXAudio2Voice {
 public:
  virtual VoiceDetails GetVoiceDetails() const = 0;
  /// The voice is gone, and none of its buffers is read any more, when this returns.
  virtual void DestroyVoice() = 0;

 protected:
  ~IXAudio2Voice() = default;
};

class IXAudio2SourceVoice : public IXAudio2Voice {
 public:
  virtual void Start(Apply apply = Apply::Now) = 0;
  /// The queue and the position stay. Stopped at once, the voice reads no buffer any more when this returns.
  virtual void Stop(Apply apply = Apply::Now) = 0;

  /// Nothing was queued when this fails.
  virtual Result SubmitSourceBuffer(const Buffer& buffer) = 0;
  /// Empties the queue.
  virtual void FlushSourceBuffers() = 0;
  virtual VoiceState GetState() const = 0;

  /// Speed and pitch; bounded by the ratio that the voice was created for.
  virtual void SetFrequencyRatio(float ratio, Apply apply = Apply::Now) = 0;
  virtual void SetVolume(float amplitude) = 0;
  /// `levels[destination * sourceChannels + source]`. A new voice plays each channel on the speaker of the same number.
  virtual Result SetOutputMatrix(uint32_t sourceChannels, uint32_t destinationChannels, const float* levels) = 0;

 protected:
  ~IXAudio2SourceVoice() = default;
};

class IXAudio2 {
 public:
  /// Opens the loudspeakers: two or six channels, as the device has. Without a device the voices play unheard.
  virtual Result CreateMasteringVoice(IXAudio2Voice** voice) = 0;
  virtual Result CreateSourceVoice(IXAudio2SourceVoice** voice, const WaveFormat& format, float maximumFrequencyRatio,
                                   VoiceCallback* callback = nullptr) = 0;
  /// What was set with Apply::OnCommit takes effect, on all voices in the same sample.
  virtual void CommitChanges() = 0;
  /// Ends the engine and the voices it still has.
  virtual void Release() = 0;

 protected:
  ~IXAudio2() = default;
};

Result XAudio2Create(IXAudio2** engine);

}  // namespace audio
