// How particles live, by the style of their kind.
#pragma once

#include "title/engine/effects/effect_records.h"

namespace title {

/// Moves a particle on by `step` frames, which its life already counts.
void ParticleMove(ParticleRecord& particle, float step);

}  // namespace title
