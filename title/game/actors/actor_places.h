// The places on an actor's models where it shows more than these, as lists of the title's data, and how the matrix
// stack gets there.
#pragma once

#include <span>

#include "title/game/actors/actor.h"

namespace title {

/// Parts that the title's data and code name by their numbers.
enum ActorPart : int32_t {
  kPartBounds = 1,  ///< not moved; its model's sphere is that of the whole actor
  kPartAnimated = 2,
  kPartLeftWing = 3,
  kPartRightWing = 4,
  kPartMount = 49,
};

/// How a wing swings.
struct SpinPivot {
  u32 axes;  ///< PartSlotFlag bits
  Vec3 offset;
};
static_assert(sizeof(SpinPivot) == 16);

struct TrailPoint {
  s32 tag;
  Vec3 position;
};
static_assert(sizeof(TrailPoint) == 16);

enum EmitterFlag : int32_t {
  kEmitterExhaust = 0x1,
  kEmitterEffect = 0x2,
  kEmitterOtherEffect = 0x4,
};
struct ActorEmitterPoint {
  s32 flags;  ///< EmitterFlag bits
  Vec3 position;
  Vec3 scale;  ///< of the object there
};
static_assert(sizeof(ActorEmitterPoint) == 28);

enum EffectPointType : int32_t { kPointOnLeftWing = 0, kPointOnRightWing = 1, kPointUnused = 10 };
struct EffectPoint {
  s32 type;
  s32 facing;  ///< not 0: it shines in its direction only
  Vec3 position, direction;
  s32 effectSelect;
  s32 pulse;  ///< 1: it comes and goes
};
static_assert(sizeof(EffectPoint) == 40);

/// What an AimPart shows, and when.
enum AimPartKind : int32_t {
  kPartHit = 0,
  kPartSmoke = 1,
  kPartFire = 2,
  kPartTouchedBody = 3,
  kPartTouchedLeftWing = 4,
  kPartTouchedRightWing = 5,
  kPartTimedFire = 6,
  kPartTimedSmoke = 7,
};
enum AimPartFlag : int32_t { kAimWhereHit = 0x1 };  ///< it starts where the actor is hit, not at `position`
struct AimPart {
  s32 aimFlags;  ///< AimPartFlag
  s32 slotKind;  ///< AimPartKind
  Vec3 position, direction;
};
static_assert(sizeof(AimPart) == 32);

/// What shows a hit of each kind of shot.
struct AttachChoice {
  s32 attachId;  ///< an effect bundle; -1: none
  s32 emitFlag;  ///< not 0: something breaks off and burns
};
static_assert(sizeof(AttachChoice) == 8);

/// All of a kind's lists. Null: it has none.
struct ActorParamBlock {
  Ptr<SpinPivot> spinPivots;  ///< for each effect point that lies on a wing, by its place in the list
  Ptr<TrailPoint> trailPoints;
  Ptr<ActorEmitterPoint> emitterPoints;
  Ptr<EffectPoint> effectPoints;
  Ptr<AimPart> aimParts;            ///< null: what most kinds have
  Ptr<AttachChoice> attachChoices;  ///< the same, for a target of the stage
};
static_assert(sizeof(ActorParamBlock) == 24);

/// The entries of a list, up to the one whose first word is -1, which ends it.
template <class Entry>
std::span<const Entry> ListEntries(const Entry* first, size_t most = SIZE_MAX) {
  size_t count = 0;
  while (first && count < most && reinterpret_cast<const s32&>(first[count]) != -1) ++count;
  return {first, count};
}

/// Where a part lies in the world as the list moves it. Nothing when the list or the model doesn't have it.
std::optional<Matrix> ActorPartMatrix(const Actor& actor, const Matrix& world, const ActorPartSlot* slots,
                                      int32_t part);

// Each changes the top of the matrix stack.

void ActorApplyNode(const ActorModelNode& node);
void ActorApplySlot(const ActorPartSlot& slot);
/// Goes to a wing, kPartLeftWing or kPartRightWing, as it has swung. `directions` tells which way the angle counts for
/// each axis.
void ActorApplyWing(const Actor& actor, const SpinPivot& pivot, int32_t wing, const Vec3& directions);

inline constexpr Vec3 kWingForwards{1, 1, 1}, kWingBackwards{-1, -1, -1};

}  // namespace title
