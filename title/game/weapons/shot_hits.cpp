// What a shot hits, and what it leaves behind there: sparks, dust, water, and a sound.
#include <algorithm>

#include "title/engine/effects/effect_bundle.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/collision_file.h"
#include "title/engine/world/stage_points.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

/// What a shot leaves on a surface. Missiles have one sound for all.
struct Impact {
  // Compared as bits, so a hit surface may carry other bits as well.
  uint32_t surface;  ///< a Surface; 0: any other
  EffectBundleKind bundle, missileBundle;
  Sound sound;
};
// The first row that matches wins: a surface with the bits of both earth and metal counts as
// earth. The row with 0 matches everything and must stay last.
constexpr Impact kImpacts[] = {{kSurfaceEarth, kBundleOnEarth, kBundleMissileOnEarth, kSoundImpactGround},
                               {kSurfaceMetal, kBundleOnMetal, kBundleMissileOnMetal, kSoundImpactMetal},
                               {kSurfaceWater, kBundleOnWater, kBundleMissileOnWater, kSoundImpactWater},
                               {kSurfaceHull, kBundleOnHull, kBundleMissileOnHull, kSoundImpactGround},
                               {kSurfaceRock, kBundleOnRock, kBundleOnRock, kSoundImpactRock},
                               {kSurfaceIce, kBundleOnIce, kBundleMissileOnIce, kSoundImpactIce},
                               {0, kBundleOnHull, kBundleOnHull, kNoSound}};

/// Shots that stay hit once only.
bool MayHit(const Task22Record& record, ShotFlag what) {
  // The shot needs the asked flag and must not be held. Mines and shots that stay are out once
  // hits has any bit; others may hit again.
  if (!(record.flags & what) || record.state & kShotIsHeld) return false;
  return !record.hits || !(ShotKindOf(record).flags & (kShotIsMine | kShotStays));
}

// The foremost point: its size ahead of the middle, along its direction.
Vec3 FrontOf(const Task22Record& record) { return record.worldPosition + record.worldDirection * record.size; }

}  // namespace

bool Task22RecCollide(Task22Record& record) {
  if (!MayHit(record, kShotMeetsScenery)) return false;
  const Vec3 front = FrontOf(record);
  // Tests the whole way of this update, from the front back to where it started, so that a fast
  // shot can't skip a thin wall.
  const std::optional<Vec3> hit = CollideTestSegment(front, record.worldStart);
  // Without a hit the point is the front, while the normal and the surface keep their former
  // values.
  record.hitPoint = hit.value_or(front);
  if (!hit) return false;
  // The normal and the attribute belong to the last hit, so they have to be fetched before another
  // test runs.
  record.hitNormal = CollideGetLastHitNormal().value_or(Vec3{});
  record.hitSurface = uint32_t(CollideGetLastHitAttr());
  return true;
}

void Task22RecImpact(const Task22Record& record) {
  // The last row fits any surface, so there is always a row to take.
  const Impact& impact = *std::ranges::find_if(
      kImpacts, [&](const Impact& one) { return !one.surface || (record.hitSurface & one.surface) != 0; });
  const bool isMissile = (record.classes & kMissileShot) != 0;
  if (isMissile) SpawnCreate(kBurstSmall, record.hitPoint, record.hitPoint);
  EffectBundleCreate(isMissile ? impact.missileBundle : impact.bundle,
                     {.position = record.hitPoint, .direction = record.hitNormal});
  SndPlay(isMissile ? kSoundImpactOfMissile : impact.sound);
}

// MayHit reads hits, so a mine that is marked here can't hit a second time.
void Task22RecordSetFlags(Task22Record& record, uint32_t hits) {
  record.hitsNow |= hits;
  record.hits |= hits;
}

bool Task22HitTest(Task22Record& record, const Sphere& sphere) {
  if (!MayHit(record, kShotCanHit)) return false;
  const float reach = sphere.radius + record.size;
  const Vec3 way = record.velocity + StagePointGet(1);
  // If the reach is longer than the way, one test at the end of the way is enough; otherwise the
  // sphere is swept from the start. With radius 3 and size 1 the reach is 4: a way of 3 takes the
  // short test (16 > 9), a way of 5 the sweep (16 < 25).
  if (reach * reach > LengthSquared(way)) return SphereOverlap(sphere, {record.worldPosition, record.size});
  return SphereSegmentOverlap(sphere, {record.worldPosition, record.size, record.worldStart});
}

// The same segment as for the scenery, but only yes or no comes back and the record stays as it
// is. The mesh goes into a global word before the test, which itself takes just the two points.
bool Task22RecSegmentHit(Task22Record& record, int32_t mesh) {
  if (!MayHit(record, kShotCanHit)) return false;
  CollideSetGlobalWord(mesh);
  return CollideTestSegmentAny(FrontOf(record), record.worldStart);
}

}  // namespace title
