// An echo that repeats itself.
#pragma once

#include <span>

#include "title/engine/mixer/delay_line.h"

namespace title {

class Echo {
 public:
  // Either begins anew, from silence. At first there is no echo: this game's sounds ask for none.
  void SetTime(float milliseconds);
  void SetFeedback(float gain);  ///< from one repetition to the next

  uint32_t Frames() const { return frames_; }  ///< until the first echo

  /// Puts the echoes in the place of what they answer.
  void Render(std::span<float> samples);

 private:
  DelayLine line_;
  uint32_t frames_ = 0;
  float feedback_ = 0;
};

}  // namespace title
