/*
 * Holds the current and the next stage, and one pose: the player's movement, position and angles
 * with the matrices made of them. A new position or heading only marks the matrices as out of
 * date, and the first getter that needs one rebuilds both. Angles take two steps:
 * GameStateSetAngles lays them aside until GameStateUpdatePose takes them over.
 */
#include "title/engine/world/stage_place.h"

#include <algorithm>

#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"

namespace title {

const Static<u8[kStageCount]> stageKinds{0x8201E250};

namespace {

int32_t currentStage = 0, nextStage = 0;

/// Debris keeps this much of the player's movement; it's lost from `kDriftNear` metres ahead on, and gone 2000 metres
/// farther.
constexpr float kDriftAcross = 0.5f, kDriftUp = 0.25f;
constexpr float kDriftNear = 500;
constexpr float kDriftLoss = 1 / 2000.f;
constexpr float kMaxDrift = 3;

struct {
  Vec3 movement;
  Vec3 position;
  Vec3 angles, nextAngles;
  Matrix matrix, inverse;
  bool hasMoved;  ///< the matrices are out of date
} pose;

void UpdateMatrices() {
  if (!pose.hasMoved) return;
  // One flag serves both matrices, so they have to be rebuilt together.
  pose.hasMoved = false;
  pose.matrix = Matrix::Identity();
  MatrixApplyTranslate(pose.matrix, pose.position);
  MatrixApplyRotateY(pose.matrix, pose.angles.y);
  pose.inverse = MatrixInverse(pose.matrix);
}

}  // namespace

void StagePlaceReset(int32_t stage) {
  GameStateSetStage(stage);
  // Clears movement, position and both sets of angles. The matrices aren't built here, so the flag
  // has them made at first use.
  pose = {.hasMoved = true};
}

int32_t GameStateGetStage() { return currentStage; }
// A next stage named earlier is lost here, so it has to be named after this call.
void GameStateSetStage(int32_t stage) { currentStage = nextStage = stage; }
int32_t GameStateGetStageSecondary() { return nextStage; }
void GameStateSetStageSecondary(int32_t stage) { nextStage = stage; }
bool GameStateGetStageByte(int32_t stage) {
  if (stage == kCurrentStage) stage = currentStage;
  // The range is tested before the table is read, so 38 or -2 gives false.
  return stage >= 0 && stage < kStageCount && stageKinds[stage];
}

Vec3 GameStateGetAnchor() { return pose.movement; }
void GameStateSetAnchor(const Vec3& movement) { pose.movement = movement; }

Vec3 GameStateGetPosition() { return pose.position; }
void GameStateSetPosition(const Vec3& position) {
  pose.position = position;
  pose.hasMoved = true;
}
Vec3 GameStateGetPoseAngles() { return pose.angles; }
void GameStateSetAngles(const Vec3& angles) { pose.nextAngles = angles; }
void GameStateUpdatePose() {
  pose.angles = pose.nextAngles;
  pose.hasMoved = true;
}
const Matrix& GameStatePoseMatrix() {
  UpdateMatrices();
  return pose.matrix;
}
const Matrix& GameStateInverseMatrix() {
  UpdateMatrices();
  return pose.inverse;
}

Vec3 GameStateSpawnPosition(const Vec3& position) {
  // Ahead is -z: at z = -1500 the share is 1 - 1000 / 2000 = 0.5. The clamp holds it at 1 nearer
  // than 500 metres and at 0 beyond 2500.
  const float share = std::clamp(1 - (-position.z - kDriftNear) * kDriftLoss, 0.f, 1.f);
  const Vec3 movement = pose.movement * share;
  const Vec3 drift{movement.x * kDriftAcross, movement.y * kDriftUp, movement.z * kDriftAcross};
  const float speed = Length(drift);
  // Shortens the drift without turning it, so (0, 0, 6) becomes (0, 0, 3). A speed of 0 never
  // reaches the division.
  return speed > kMaxDrift ? drift * (kMaxDrift / speed) : drift;
}

}  // namespace title
