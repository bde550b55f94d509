// Which of the player's shots hit an enemy, and what damage they do.
#include "title/engine/world/collision.h"
#include "title/game/actors/actor.h"
#include "title/game/enemies/entry_damage.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Finds the first of the player's shots that hits an entry, marks both, and returns the damage for
// the caller to subtract. StageObjTestShots walks the shots and asks IsMeantFor, then FindHit,
// before TakeHit records the hit, so one call takes at most one hit. The collision mask is on
// actors during the walk and goes back to scenery after it.
const Constant<float> kReach{0x8200238C, 1.5f};  ///< shots hit from farther away than anything else

/// Shots that follow a target pass through all others, except for what carries that target.
bool IsMeantFor(const Task22Record& shot, const StageWorldEntry& entry) {
  if (shot.target == kNoTarget || shot.target == entry.id) return true;
  const StageWorldEntry* const target = StageWorldFind(shot.target);
  // A shot that follows a flare may also hit the entry that the flare is linked to.
  return target && target->kind == kFlare && target->linkTarget == entry.id;
}

/// Where the shot has hit. Nothing when it hasn't.
std::optional<Vec3> FindHit(Task22Record& shot, const StageWorldEntry& entry) {
  const Vec3 place = shot.target == entry.id ? StageObjGetAimPoint(entry.id).value_or(entry.position) : entry.position;
  const int32_t mesh = ActorGetCollisionId(entry.actor);
  // The mesh comes first because it gives the exact point. Failing that, a sphere counts: a hit
  // radius of 4 reaches 6.
  if (mesh && Task22RecSegmentHit(shot, mesh)) return CollideGetLastHitPoint().value_or(place);
  if (Task22HitTest(shot, {place, entry.hitRadius * kReach})) return place;
  return {};
}

int32_t TakeHit(StageWorldEntry& entry, Task22Record& shot, const Vec3& place) {
  // A flare takes no damage and gets no hit recorded; the shot is told to go on.
  if (entry.kind == kFlare) {
    Task22RecordSetFlags(shot, kHitAndGoesOn);
    return 0;
  }
  Task22RecordSetFlags(shot, kHitEntry);
  entry.flags |= kEntryHit;
  entry.pursuer.flags &= ~kPursuerPlacedAgain;
  entry.lastShot = &shot;
  entry.lastShotKind = shot.kind;
  entry.lastHitPoint = place;
  if (shot.kind == kShotGun || shot.kind == kShotGunFlownThrough) StagePlaySound(kSoundTargetHit);
  // Against a minor entry a missile does the gun's damage instead of its own.
  const bool isWeakened = entry.flags & kEntryMinor && Task22GetKindWord52(shot.kind) & kShotIsMissile;
  return isWeakened ? Task22GetKindWord0(kShotGun) : +shot.damage;
}

}  // namespace

int32_t StageObjTestShots(StageWorldEntry& entry) {
  // Compares both bits at once: the entry must have an actor and must not be untargetable.
  if ((entry.flags & (kEntryHasActor | kEntryUntargetable)) != kEntryHasActor) return 0;
  int32_t damage = 0;
  CollideEnableByMask(kCollideActors);
  for (Task22Record* shot = Task22FindRootByMask(kPlayerShot); shot; shot = Task22FindChildByMask(*shot, kPlayerShot)) {
    if (entry.kind == kFlare && Task22GetKindWord52(shot->kind) & kShotIsBullet) continue;
    if (!IsMeantFor(*shot, entry)) continue;
    const std::optional<Vec3> place = FindHit(*shot, entry);
    if (!place) continue;
    damage = TakeHit(entry, *shot, *place);
    if (shot->target == entry.id) {
      // The missile has arrived, so its lock is given back. Both numbers fall together, which
      // leaves the count of free locks as it was.
      --entry.lockLimit;
      --entry.lockCount;
    }
    break;
  }
  CollideEnableByMask(kCollideScenery);
  return damage;
}

// Finds a shot that has this entry as its target and still has some `targetSnap`; null when there
// is none.
Task22Record* EntryFindFollower(const StageWorldEntry& entry) {
  Task22Record* shot = Task22FindRootByMask(kPlayerShot);
  while (shot && !(shot->target == entry.id && shot->targetSnap > 0)) shot = Task22FindChildByMask(*shot, kPlayerShot);
  return shot;
}

}  // namespace title
