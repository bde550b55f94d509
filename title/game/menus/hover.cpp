/*
 * Step advances four phases and stores their sines as offsets, which Place adds to a model's
 * position and angles.
 */
#include "title/game/menus/hover.h"

#include <cmath>
#include <numbers>

#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"

namespace title {

void Hover::Step(const Sways& sways) {
  constexpr float kTurn = 2 * std::numbers::pi_v<float>;
  for (size_t i = 0; i < sways.size(); ++i) {
    const float step = kTurn / (4 * sways[i].period);
    // With a period of 60, a step is 1.5 degrees: one half of the turn takes 120 frames, the
    // other, at double speed, 60. The period must not be 0.
    phases_[i] += std::cos(phases_[i] + step) > 0 ? step : 2 * step;  // faster through half of the turn
    phases_[i] = std::fmod(phases_[i], kTurn);
    offsets_[i] = sways[i].amplitude * std::sin(phases_[i]);
  }
}

Matrix Hover::Place(const Vec3& position, const Vec3& angles) const {
  const auto& [across, up, pitch, roll] = offsets_;
  Matrix matrix = Matrix::Identity();
  MatrixApplyTranslate(matrix, position);
  MatrixApplyRotateX(matrix, angles.x + pitch);
  MatrixApplyRotateY(matrix, angles.y);
  MatrixApplyRotateZ(matrix, angles.z + roll);
  MatrixApplyTranslate(matrix, {across, up, 0});
  return matrix;
}

}  // namespace title
