// The stage that is shown, and the player's way through it: scenery, lights and effects go by them.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"
#include "title/engine/math/vector.h"

namespace title {

constexpr int32_t kStageCount = 38;
constexpr int32_t kCurrentStage = -1;
/// 1 for a stage that the player flies through; the others pass by him.
extern const Static<u8[kStageCount]> stageKinds;
/// 0 to 37.
int32_t GameStateGetStage();
/// The next stage is the same until GameStateSetStageSecondary names another.
void GameStateSetStage(int32_t stage);
int32_t GameStateGetStageSecondary();
void GameStateSetStageSecondary(int32_t stage);
/// Whether the player flies through the stage. False for a number that no stage has.
bool GameStateGetStageByte(int32_t stage = kCurrentStage);

/// The way that the player covers in a frame.
Vec3 GameStateGetAnchor();
void GameStateSetAnchor(const Vec3& movement);

/// Where the player is, and how the world is turned there: angles hold from the next update pass on.
Vec3 GameStateGetPosition();
void GameStateSetPosition(const Vec3& position);
Vec3 GameStateGetPoseAngles();
void GameStateSetAngles(const Vec3& angles);
/// Places what moves along with the player. It follows his heading only.
const Matrix& GameStatePoseMatrix();
const Matrix& GameStateInverseMatrix();
/// Once for each update pass.
void GameStateUpdatePose();

/// How something that breaks at `position` drifts: along with the player, the less the farther ahead it is.
Vec3 GameStateSpawnPosition(const Vec3& position);

/// Starts anew, in this stage.
void StagePlaceReset(int32_t stage);

}  // namespace title
