#include "title/engine/mixer/sound_settings.h"

#include <cmath>

namespace title {

void Parameter::Add(float value) { offset = std::fma(gain, value, offset); }

void Parameter::Merge(const Parameter& next) {
  Add(next.offset);
  gain *= next.gain;
}

}  // namespace title
