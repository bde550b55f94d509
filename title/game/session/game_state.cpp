#include "title/game/session/game_state.h"

#include <algorithm>

#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/game/session/game_state_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_table.h"

namespace title {

GameStateRecord gameState;
const Static<u8[kStageCount]> stageKinds{0x8201E250};

namespace {

constexpr int32_t kMaxLevel = 6;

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
  pose.hasMoved = false;
  pose.matrix = Matrix::Identity();
  MatrixApplyTranslate(pose.matrix, pose.position);
  MatrixApplyRotateY(pose.matrix, pose.angles.y);
  pose.inverse = MatrixInverse(pose.matrix);
}

}  // namespace

void GameStateReset() {
  const int32_t stage = StageTableGet(0);
  gameState = {.step = kStepNone, .stage = stage, .nextStage = stage, .stageRow = StageTableFind(stage)};
  pose = {.hasMoved = true};
}

FlowStep GameStateGetStep() { return gameState.step; }
void GameStateRequestStep(FlowStep step) {
  if (step != gameState.step) gameState.requestedStep = step;
}
void GameStateCountIfRequested(FlowStep step) {
  if (step == gameState.requestedStep) ++gameState.doneCount;
}

void GameStateSetFlag21() { gameState.isLeft = true; }
bool GameStateTestFlag21() { return gameState.isLeft; }

bool GameStateTestFlag22() { return gameState.isPartners; }
bool GameStateTestFlag23() { return gameState.isForTwo; }
bool GameStateWasJoined() { return gameState.wasJoined; }
bool GameStateCheckTask31Any() { return !gameState.isForTwo || PartnerGetSession().isAlone; }
bool GameStateCheckTask31Gate() {
  return PartnerGetAnnounced() & kPartnerPlays && FlowTask31AllHave(kPartnerCanPlay) &&
         FlowTask31AllHave(kPartnerPlays) && !FlowTask31AllHave(kPartnerMayNotJoin);
}

void GameStateSetFlag30Value() {
  gameState.hasEnding = true;
  FlowSetTask31Flags(kPartnerMayNotJoin);
}
bool GameStateTestFlag30() { return gameState.hasEnding; }

bool GameStateTestMask(uint32_t screens) { return gameState.screens & screens; }

int32_t GameStateGetRoute() { return gameState.route; }
void GameStateSetRoute(int32_t route) { gameState.route = route; }

int32_t GameStateGetStage() { return gameState.stage; }
void GameStateSetStage(int32_t stage) { gameState.stage = gameState.nextStage = stage; }
int32_t GameStateGetStageSecondary() { return gameState.nextStage; }
void GameStateSetStageSecondary(int32_t stage) { gameState.nextStage = stage; }
int32_t GameStateGetStageRow() { return gameState.stageRow; }
void GameStateSetStageRow(int32_t row) { gameState.stageRow = row; }
bool GameStateGetStageByte(int32_t stage) {
  if (stage == kCurrentStage) stage = gameState.stage;
  return stage >= 0 && stage < kStageCount && stageKinds[stage];
}

int32_t GameStateGetLevel() { return gameState.level; }
void GameStateSetLevel(int32_t level) { gameState.level = std::clamp(level, 0, kMaxLevel); }
bool GameStateGetAltMusic() { return gameState.altMusic; }
void GameStateSetAltMusic(bool on) { gameState.altMusic = on; }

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
  const float share = std::clamp(1 - (-position.z - kDriftNear) * kDriftLoss, 0.f, 1.f);
  const Vec3 movement = pose.movement * share;
  const Vec3 drift{movement.x * kDriftAcross, movement.y * kDriftUp, movement.z * kDriftAcross};
  const float speed = Length(drift);
  return speed > kMaxDrift ? drift * (kMaxDrift / speed) : drift;
}

}  // namespace title
