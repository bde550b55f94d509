// Takes over where the player is, and how hard he turns.
#include <algorithm>
#include <cmath>

#include "title/engine/core/time_scale.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/player/player.h"

namespace title {
namespace {

// Copies the player's place into the stage's work and derives from his steering how much sideways
// drift remains. A hard turn adds to the weight of its side, and anything less wears it down. The
// factor stays 1 for the first 30 frames of weight and then shrinks to 0 at 90. The weights and
// the latch carry over from call to call, so StageTrackPlayer belongs in the update just once.
const Constant<float> kHardRight{0x820030C0, 0.8f}, kHardLeft{0x820099A8, -0.8f};
const Constant<float> kTurnFrames{0x825361C8, 30};   ///< of a hard turn, until the drift shrinks
const Constant<float> kCloseFrames{0x825361CC, 60};  ///< from then on, until there is none

/// The world as the camera would see it if it looked straight ahead.
void StageBuildViewFrame(StageTaskWork& work) {
  work.viewFrame = Matrix::Identity();
  // Takes over the camera's position but none of its rotation.
  MatrixApplyTranslate(work.viewFrame, -ViewGetPosition());
  work.viewFrameInverse = MatrixInverse(work.viewFrame);
}

void UpdateSideDrift(StageTaskWork& work) {
  auto& drift = work.sideDrift;
  auto& [right, left] = drift.weights;
  // `right` and `left` refer to the stored weights, so the old values have to be copied before the
  // steps below change them.
  const auto [rightBefore, leftBefore] = drift.previousWeights = {right, left};
  const float control = PlayerGetLateralControl(), rate = TimeScaleGet();
  right += control > kHardRight ? rate : -rate;
  left += control < kHardLeft ? rate : -rate;
  // Steering to one side clears the other side's weight at once instead of letting it run down.
  if (control > 0) left = 0;
  if (control < 0) right = 0;
  const float most = kTurnFrames + kCloseFrames;
  right = std::clamp(right, 0.f, most);
  left = std::clamp(left, 0.f, most);

  const float sideways = PlayerGetMove().x, turn = std::abs(left - right);
  const bool isLeftOver = leftBefore > left, isRightOver = rightBefore > right;
  // The weight of a side is falling while the aircraft still moves to that side, or not sideways
  // at all.
  const bool swingsOut = (isLeftOver && sideways <= 0) || (isRightOver && sideways >= 0);
  const bool isHard = turn > kTurnFrames;
  // The latch keeps this branch going after the weight has dropped to 30 or less.
  if (swingsOut && (isHard || drift.isLatched)) {
    drift.factor = drift.timer / kCloseFrames;
    drift.timer -= rate;
    drift.isLatched = true;
    return;
  }
  drift.timer = 0;
  drift.isLatched = isHard;
  drift.factor = 1;
  if (!isHard) return;
  if (isLeftOver || isRightOver) {
    // The turn has ended without swinging out, so the weights start afresh and the factor stays 1.
    left = right = 0;
  } else {
    // A weight of 60 gives 1 - 30 / 60 = 0.5. The clamp at 90 keeps this from falling below 0.
    drift.factor = 1 - (turn - kTurnFrames) / kCloseFrames;
  }
}

}  // namespace

void StageTrackPlayer(StageTaskWork& work) {
  work.progress = PlayerGetProgress();
  work.travel = PlayerGetTravel();
  work.playerPosition = PlayerGetPosition();
  work.playerProjected = ViewProjectPoint(work.playerPosition).point;
  StageBuildViewFrame(work);
  UpdateSideDrift(work);
}

}  // namespace title
