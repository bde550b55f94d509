// Keeps the mix within what loudspeakers can play: many loud sounds at once get softer, and don't distort.
#pragma once

#include "runtime/audio/resampler.h"

namespace audio {

class Limiter {
 public:
  void Apply(Block& block);

 private:
  float gain_ = 1;  // at the end of the last block
};

}  // namespace audio
