// Angles in radians, and the directions that they stand for. Angles of a direction are those that turn -z to it: x is
// the pitch, positive upwards, y the yaw.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

inline const Constant<float> kRadiansPerDegree{0x82003370, 0.0174532925f};
inline const Constant<float> kDegreesPerRadian{0x820023A4, 57.2957795f};

/// Like std::atan2, but y = 0 gives -pi when x is below 0.
float MathAtan2(float y, float x);

/// Writes x and y of `angles`. False, and nothing written, for a direction that is as good as zero.
bool VecToAngles(const Vec3& direction, Vec3* angles);
/// 0 to pi; 0 when either vector is as good as zero.
float VecAngleBetween(const Vec3& a, const Vec3& b);

/// The same angle from -pi to pi. One of more than eight turns keeps its sign and ends below one turn.
float AngleNormalize(float angle);
/// The turn from a to b, the short way round.
float AngleDiff(float a, float b);

}  // namespace title
