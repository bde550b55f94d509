// The effects that all sounds share. An echo answers in the same room as everything else, so it goes through the
// reverb.
#pragma once

#include "title/engine/mixer/echo.h"
#include "title/engine/mixer/mixer.h"
#include "title/engine/mixer/reverb.h"

namespace title {

class Effects final : public SampleEffect {
 public:
  // To be changed under the lock of the sound context. This game leaves them as they are.
  Echo& GetEcho() { return echo_; }
  Reverb& GetReverb() { return reverb_; }

  void Render(const SampleBlock& sends, SampleBlock& block) override;

 private:
  /// Longer than the reverb holds anything back: nothing comes any more after so much silence.
  static constexpr uint32_t kReverbFrames = 48000;

  Echo echo_;
  Reverb reverb_;
  uint32_t quietFrames_ = 1 << 30;
};

}  // namespace title
