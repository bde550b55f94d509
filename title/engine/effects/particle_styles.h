// How particles live, by the style of their kind.
#pragma once

#include "title/engine/effects/effect_records.h"

namespace title {

/// By `step` frames; its life already counts them.
void ParticleMove(ParticleRecord& particle, float step);

}  // namespace title
