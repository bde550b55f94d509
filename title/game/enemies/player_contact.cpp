// What the player's aircraft touches, and the pairs of entries that a barrier joins.
#include <algorithm>
#include <cmath>

#include "title/engine/world/collision.h"
#include "title/game/actors/actor.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Finds what the player's aircraft touches among the stage's live entries and adds up the damage.
// StageWorldTestPlayer walks the entries and lets TestEntry choose the shape: a beam for a
// barrier, a long body for a second pursuer, a sphere and then the actor's mesh for the rest.
// StageObjLinkPartner fills pairVector, from which the barrier test takes the far end of its beam.
constexpr float kBarrierRadius = 1;
const Constant<float> kBarrierDamage{0x82008C14, 0.1f}, kStrongBarrierDamage{0x820012D8, 0.3f};
const Constant<float> kPursuerDamage{0x82001778, 0.05f};

struct Body {
  Sphere middle;  ///< its radius is the one across the axis
  Vec3 axis;
  float halfLength;

  // Blends half the length along the axis with the radius across it. With halfLength 10 and radius
  // 2 it gives 10 along, 2 across and about 5.2 at 45 degrees. The clamp keeps rounding from
  // putting a negative number under the root. The direction's sign doesn't matter, so one
  // direction serves both bodies.
  float ReachTowards(const Vec3& direction) const {
    const float cosine = std::clamp(Dot(axis, direction), -1.f, 1.f), sine = std::sqrt(1 - cosine * cosine);
    return std::hypot(halfLength * cosine * cosine, middle.radius * sine);
  }
};

bool BodyOverlapTest(const Body& a, const Body& b) {
  const Vec3 way = a.middle.center - b.middle.center;
  const float distance = Length(way);
  if (distance == 0) return false;
  const Vec3 direction = way * (1 / distance);
  return distance < a.ReachTowards(direction) + b.ReachTowards(direction);
}

bool TouchesMesh(const StageWorldEntry& entry, const Sphere& sphere) {
  const int32_t mesh = ActorGetCollisionId(entry.actor);
  // Without a mesh the sphere test that the caller has already passed decides.
  if (!mesh) return true;
  CollideSetGlobalWord(mesh);
  return CollideTestSphere(sphere.center, sphere.radius);
}

/// The damage of what the player touches. Nothing when he doesn't.
std::optional<float> TestEntry(const StageWorldEntry& entry, const Body& player) {
  const Sphere& sphere = player.middle;
  if (entry.kind == kBarrier || entry.kind == kStrongBarrier) {
    const Capsule beam{entry.position, kBarrierRadius, entry.position + entry.pairVector};
    if (!entry.linkId || !(entry.flags & kEntryArmed) || !SphereSegmentOverlap(sphere, beam)) return {};
    return entry.kind == kStrongBarrier ? +kStrongBarrierDamage : +kBarrierDamage;
  }
  if (entry.pursuer.flags & kPursuerSecond) {
    const bool isComing = (entry.pursuer.flags & (kPursuerReady | kPursuerLeaves)) == kPursuerReady;
    // The radius is 0, so this body is a mere line: it reaches hitRadius along its axis and
    // nothing across it.
    const Body body{{entry.position, 0}, -Vec3Normalize(entry.matrix.Column(2)), entry.hitRadius};
    if (!isComing || !BodyOverlapTest(body, player)) return {};
    return float(Task22GetKindWord0(kShotEnemyMissile)) * kPursuerDamage;
  }
  if (!SphereOverlap(sphere, {entry.position, entry.hitRadius}) || !TouchesMesh(entry, sphere)) return {};
  // A touch without damage, unlike an empty result: the caller still marks the entry as touched.
  return 0;
}

}  // namespace

PlayerContact StageWorldTestPlayer(const Sphere& body, const Vec3& axis, float halfLength) {
  PlayerContact contact{};
  StageTaskWork* const work = StageTaskGetWork();
  if (!work) return contact;
  // TouchesMesh needs the actors enabled; the scenery is put back after the loop for later tests.
  CollideEnableByMask(kCollideActors);
  for (StageWorldEntry& entry : work->entries) {
    if ((entry.flags & (kEntryLive | kEntryRemoved)) != kEntryLive || entry.kind == kChannelLight) continue;
    const std::optional<float> damage = TestEntry(entry, {body, axis, halfLength});
    if (!damage) continue;
    // PursuerUpdate reads this flag to end a second pursuer that has rammed the player.
    entry.flags |= kEntryTouched;
    contact.damage += *damage;
    // With several touches the damage adds up, but the last entry gives the position.
    contact.position = entry.position;
  }
  CollideEnableByMask(kCollideScenery);
  return contact;
}

void StageObjLinkPartner(StageTaskWork& work, StageWorldEntry& entry) {
  if (!entry.linkTarget || !StageTableTestFlags(entry.kind, kKindIsHalf)) return;
  StageWorldEntry* partner = nullptr;
  for (StageWorldEntry& other : work.entries) {
    if (other.linkId == entry.linkTarget) partner = &other;
  }
  if (!partner) return;
  // Each position plus its pairVector is the other's place. With x at 10 for the entry and 4 for
  // the partner, the partner gets 6 and the entry -6.
  partner->pairVector = entry.position - partner->position;
  entry.pairVector = partner->position - entry.position;
}

}  // namespace title
