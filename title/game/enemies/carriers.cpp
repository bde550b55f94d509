// Entries that carry others, and let them go one batch after another. Once released these burn, and fall behind.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/effect_bundle.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_points.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/stages/stage_placement.h"

namespace title {
namespace {

// In degrees kFanStep is 45 and kTilt is 15.
const Constant<float> kFanStep{0x82008BFC, 0.785398163f}, kOtherSide{0x820012DC, -1}, kTilt{0x82014A94, 0.261799388f};
constexpr float kLaunchSpeed = 0.5f, kFallBackSpeed = 0.3f;  // metres in a frame
const Constant<float> kAirDrag{0x8201A190, 0.995f}, kGravity{0x8201A18C, 9.8f};
const Constant<float> kProbeHeight{0x82001C30, 20};
const Constant<float> kTrailRise{0x82008C14, 0.1f};
const Constant<float> kFlicker{0x820250B8, 0.5f};

/// How the stage moves an entry in this frame.
Vec3 DriftOf(const StageWorldEntry& entry) {
  // Entries relative to the stage go against the player's move, but their height is left alone.
  if (!(entry.flags & kEntryStageRelative)) return StagePointGet(0);
  const Vec3 move = PlayerGetMove();
  return {-move.x, 0, -move.z};
}

Vec3 Direction(const Vec3& vector) {
  const float length = Length(vector);
  // A zero vector stays zero, which avoids dividing by its length.
  return length > 0 ? vector * (1 / length) : Vec3{};
}

/// Upwards and backwards, and by turns to the right and to the left.
Vec3 CarriedReleaseSpeed(const StageWorldEntry& carrier, int32_t index) {
  // Two neighbours share an angle and the odd one gets it negated: indexes 0 and 1 give 45 and -45
  // degrees, 2 and 3 give 90 and -90.
  float angle = AngleNormalize(float(index / 2 + 1) * kFanStep);
  if (index % 2) angle *= kOtherSide;
  Matrix frame = carrier.matrix;
  // The tilt has to come before the turn, as both change the same frame and the result depends on
  // their order. The carrier's own matrix isn't touched, because frame is a copy.
  MatrixApplyRotateX(frame, kTilt);
  MatrixApplyRotateZ(frame, angle);
  return Direction(frame.Column(1)) * kLaunchSpeed + Direction(carrier.matrix.Column(2)) * kFallBackSpeed;
}

// Fixes the state at the moment of release. The null trail makes CarriedTrailUpdate create a new
// one on its first call, and the sizes set here are what it shrinks or grows from.
void CarriedReleaseSnapshot(StageWorldEntry& entry) {
  entry.trail = nullptr;
  entry.quadColor = {1, 1, 1, 1};
  for (int i = 0; i < 2; ++i) {
    entry.quadSize[i] = {releaseQuads[i].size, releaseQuads[i].size};
    entry.quadAngle[i] = 0;
  }
  entry.releaseMatrix = entry.matrix;
  entry.releaseInverse = MatrixInverse(entry.matrix);
}

// The first call creates the trail; later calls move the same one along with the entry.
void CarriedTrailUpdate(StageWorldEntry& entry) {
  const EffectParams params{.position = entry.position, .direction = Vec3{0, kTrailRise, 0}};
  if (entry.trail) {
    EffectSetDrift(entry.trail, entry.flags & kEntryStageRelative ? Vec3{} : StagePointGet(0));
    EffectApplyParams(entry.trail, params);
  } else {
    entry.trail = EffectCreate(kEffectCarriedTrail, kNoObjectList, params);
  }
  entry.quadColor.w = RandFloat() < kFlicker ? +kFlicker : 1;
  for (int i = 0; i < 2; ++i) {
    const ReleaseQuad& quad = releaseQuads[i];
    Vec2& size = entry.quadSize[i];
    // Sizes stop at 0, and Fall relies on this to see that both quads have burnt out.
    size = {std::max(size.x + quad.sizeStep, 0.f), std::max(size.y + quad.sizeStep, 0.f)};
    entry.quadAngle[i] = entry.quadAngle[i] + quad.angleStep;
  }
  // Passes on how much of the first quad is left: from a starting size of 10, a size of 5 gives
  // 0.5. A starting size of 0 is skipped, as it can't be a divisor.
  if (releaseQuads[0].size > 0) EffectSetFloat(entry.trail, entry.quadSize[0].x / releaseQuads[0].size);
}

void EntryCopyPlacement(StageWorldEntry& to, const StageWorldEntry& from) {
  to.position = from.position;
  to.velocity = from.velocity;
  to.angles = from.angles;
  to.matrix = from.matrix;
  to.projected = from.projected;
  to.projectedScale = from.projectedScale;
  to.offset = from.offset;
  // Takes over this one flag, set or clear, and keeps the other flags of the carried entry.
  to.flags = (to.flags & ~kEntryStageRelative) | (from.flags & kEntryStageRelative);
  to.pitch = to.yaw = from.yaw;
}

// Hands the entry over from Follow to Fall, and frees the carrier for its next one. Follow has
// just copied the carrier's place and matrix, so the entry starts exactly there.
void Release(StageWorldEntry& entry, StageWorldEntry& carrier) {
  const bool flies = carrier.flags & kEntryMoves && !(carrier.flags & kEntryPathHeld);
  // Fall adds the drift itself in each frame, so it is taken out of the carrier's velocity here
  // and doesn't count twice. A carrier that isn't moving along its path passes on no speed.
  const Vec3 carried = flies ? carrier.velocity - DriftOf(carrier) : Vec3{};
  entry.childMode = kChildReleased;
  entry.ChildPosition() = entry.position;
  entry.ChildVelocity() = carried + CarriedReleaseSpeed(carrier, entry.childIndex);
  CarriedReleaseSnapshot(entry);

  const CarryParams* const carry = carrier.kindEntry->carry;
  // Must be tested before childCount goes down: the count is still full just for the first
  // release, so the sound plays once.
  if (carry && carrier.childCount == carry->count) StagePlaySound(kSoundCarrierOpens);
  // With the link cleared, EntryLinkCarried may choose the next batch. childIndex tells it how
  // many have gone.
  carrier.linkedChild = nullptr;
  ++carrier.childIndex;
  --carrier.childCount;
}

void Follow(StageWorldEntry& entry, StageWorldEntry& carrier) {
  EntryCopyPlacement(entry, carrier);
  if (entry.childMode == kChildWaits) {
    // The timer is lowered before it is tested, so 0 releases in this call and 3 in the fourth.
    if (--entry.childTimer < 0) Release(entry, carrier);
  } else if (!(entry.flags & kEntryMinor)) {  // the first one, which its carrier has linked
    const CarryParams* const carry = carrier.kindEntry->carry;
    // The first one gets its delay here, while later ones get theirs in EntryLinkCarried. Those
    // that still have kEntryMinor and don't wait just go along with the carrier.
    entry.childTimer = carry ? FrameScale(carry->delay) : 0;
    entry.childMode = kChildWaits;
  }
}

/// False when it has burnt out, or come down.
bool Fall(StageWorldEntry& entry) {
  // Both are references, so the changes below stay in the entry for the next frame.
  Vec3 &speed = entry.ChildVelocity(), &place = entry.ChildPosition();
  speed *= kAirDrag;
  // Turns the gravity into a change per frame: with a step of 60 it is 9.8 / 3600, about 0.0027.
  speed.y = speed.y - kGravity / (FrameGetStep() * FrameGetStep());
  place += speed * entry.timeStep + DriftOf(entry);
  entry.position = place;
  CarriedTrailUpdate(entry);
  // The probe starts 20 above the entry, so ground it has already sunk a little way into is still
  // found.
  if (CollideGroundHeight(place + Vec3{0, kProbeHeight, 0}) > place.y) {
    EffectBundleCreate(kBundleOnHull, {.position = place, .direction = Vec3{0, 1, 0}});
    return false;
  }
  return entry.quadSize[0].x > 0 || entry.quadSize[1].x > 0;
}

}  // namespace

// Chooses which flares leave the carrier next. While any are left the carrier has kEntryMinor, and
// so the census doesn't count it as aimable.
void EntryLinkCarried(StageWorldEntry& carrier) {
  if (carrier.kind == kFlare) return;
  if (carrier.childCount <= 0) {
    // Limited to placements that carry, because StageObjActivate also sets kEntryMinor for a
    // reason of its own.
    if (carrier.placement->flags & kPlacementCarries) carrier.flags &= ~kEntryMinor;
    return;
  }
  carrier.flags |= kEntryMinor;
  const CarryParams* const carry = carrier.kindEntry->carry;
  // A linked flare hasn't left yet, so no more are chosen until Release clears the link.
  if (carrier.linkedChild || !carry) return;

  // The first one goes alone; the rest of its batch follows at once.
  const int32_t released = carrier.childIndex;
  const bool isFirst = released == 0, isBatchOpen = released < carry->batch;
  // With a batch of 3: at 0 released one is linked, at 1 two more without delay, and at 3 the next
  // three after the delay.
  int32_t left = isFirst ? 1 : isBatchOpen ? carry->batch - released : +carry->batch;
  for (StageWorldEntry& entry : StageTaskGetWork()->entries) {
    // Flares that wait or have been released are passed over, so none is started twice.
    if (entry.kind != kFlare || entry.linkTarget != carrier.id || entry.childMode != kChildFollows) continue;
    carrier.linkedChild = &entry;
    if (isFirst) {
      entry.flags &= ~kEntryMinor;
    } else {
      entry.childTimer = isBatchOpen ? 0 : FrameScale(carry->delay);
      entry.childMode = kChildWaits;
    }
    EntryCopyPlacement(entry, carrier);
    if (--left <= 0) break;
  }
}

bool StageChildMover(StageWorldEntry& entry) {
  // Asked first because a released flare falls by itself and no longer needs its carrier. One
  // still carried returns false once the carrier can't be found.
  if (entry.childMode == kChildReleased) return Fall(entry);
  StageWorldEntry* const carrier = StageWorldFind(entry.linkTarget);
  if (!carrier) return false;
  Follow(entry, *carrier);
  return true;
}

}  // namespace title
