// The camera behind the player's aircraft. Presets say how it follows.
#pragma once

#include <cstdint>

namespace title {

void ParamTaskCreate(uint32_t runMode);

/// Takes the parameters of preset a, of preset b, or a mixture: `t` is 0 for a and 1 for b.
void ParamTaskBlend(int32_t a, int32_t b, float t);
/// Places the camera afresh instead of letting it follow.
void ParamTaskRequestSnap();
/// Whether it rolls with the aircraft.
bool ParamTaskIsRollLinked();

/// Up to Right: mostly to that side. Pulse: the field of view swings instead.
enum class CameraShake : int32_t { Random, Up, Down, Left, Right, Pulse };
void ParamTaskStartShake(CameraShake kind);

}  // namespace title
