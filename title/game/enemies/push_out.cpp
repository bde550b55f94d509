// Pushes away what comes too close to the player's aircraft.
#include <algorithm>
#include <cmath>

#include "title/engine/world/collision.h"
#include "title/game/actors/actor.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/player/player.h"

namespace title {
namespace {

// Keeps an entry out of a sphere around the player's aircraft. A cheap test of bounding spheres
// comes first, then the entry's mesh is tested, and the entry moves by the depth of the overlap,
// away from the player's centre. The collision mask is switched to actors for the mesh test and
// has to be back on scenery at the end.
const Constant<float> kPlayerSize{0x820250B8, 0.5f};
const Constant<float> kFlat{0x82008960, 0.0001f}, kLift{0x82008C14, 0.1f};

/// Out of the player's sphere, which touches the entry at `hit`.
Vec3 PushOf(const Sphere& player, const Vec3& hit) {
  const Vec3 way = hit - player.center;
  // With a radius of 5 and a hit 3 away the depth is 2; beyond the radius it is 0.
  const float distance = Length(way), depth = std::max(player.radius - distance, 0.f);
  Vec3 direction = distance > 0 ? way * (1 / distance) : Vec3{};
  // A nearly level push gets a small vertical part, downwards when the player's pitch is below 0.
  // With the hit right at the centre this part is the whole direction.
  if (std::abs(direction.y) < kFlat) direction.y = PlayerGetBankPitch().pitch < 0 ? -kLift : +kLift;
  return direction * depth;
}

}  // namespace

void StageWorldEntryPushOut(StageWorldEntry& entry) {
  const int32_t mesh = ActorGetCollisionId(entry.actor);
  const Sphere player{PlayerGetDrawPosition(), PlayerGetRadii().separation * kPlayerSize};
  if (!mesh || !SphereOverlap(player, {entry.position, entry.viewRadius * entry.scale})) return;

  CollideEnableByMask(kCollideActors);
  CollideSetGlobalWord(mesh);
  CollideMeshSetMatrix(mesh, entry.matrix);
  if (CollideTestSphere(player.center, player.radius)) {
    const Vec3 push = PushOf(player, CollideGetLastHitPoint().value_or(Vec3{}));
    entry.position += push;
    entry.push += push;
    // The matrix still holds the old position until it is built again.
    StageWorldEntryBuildMatrix(entry);
    entry.flags |= kEntryTouched;
  }
  CollideEnableByMask(kCollideScenery);
}

}  // namespace title
