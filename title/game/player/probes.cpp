// Keeps the aircraft's moves out of all that can be touched.
#include <cmath>

#include "title/engine/world/collision.h"
#include "title/game/player/player_steps.h"

namespace title {
namespace {

constexpr int32_t kSlimAircraft = 2;  ///< an actor kind
constexpr float kSlimReduction = 0.5f;

// Ends the search where two surfaces push the place to and fro; the last accepted place then
// stands, even if it still touches something.
constexpr int kMostPasses = 11;

/// How near the guide lies sideways when the aircraft also climbs or sinks towards it.
constexpr float kGuideWindow = 60;

/// One move on its way out of what it touches.
class Probe {
 public:
  Probe(PlayerRecord& player, const Vec3& start, const Vec3& move, const Vec3* guide)
      : player_(player), start_(start), wanted_(start + move), place_(wanted_), guide_(guide) {}

  // Repeats the pass until one finds nothing. The guide steers in the first pass alone, and the
  // later ones push the place out of whatever that steering led into.
  void Run() {
    for (int pass = 0; pass < kMostPasses && Pass(); ++pass) guide_ = nullptr;
    if (!contact_) return;
    player_.contactPoint = *contact_;
    player_.contactOffset = *contact_ - wanted_;
    player_.flags |= kPlayerFaceContact;
  }
  const Vec3& Place() const { return place_; }

 private:
  /// Whether it touched something.
  bool Pass() {
    const float height = player_.flight.separationHeight;
    const float radius = player_.flight.separationRadius - (player_.actorKind == kSlimAircraft ? kSlimReduction : 0);
    bool isTouched = false;
    // IsLevel reads the last hit, so it has to follow its collision query directly. The tests
    // below start from the place that this one may have moved.
    if (const auto free = CollideSpherePush(place_, radius); free && IsLevel(height)) {
      Accept(*free);
      isTouched = true;
    }
    // Catches a wall that the move jumped over: from z -12 to -42 the sphere at the end is clear
    // of a wall at -20, but the segment back to the start hits it, and a radius of 4 along the
    // normal gives -16.
    if (const auto hit = CollideTestSegment(place_, start_); hit && IsLevel(height)) {
      Accept(*hit + CollideGetLastHitNormal().value_or(Vec3{}) * radius);
      isTouched = true;
    }
    if (const auto free = CollideCirclePush(place_, height)) {
      Accept(*free);
      isTouched = true;
    }
    return isTouched;
  }

  bool IsLevel(float height) const {
    const std::optional<Vec3> hit = CollideGetLastHitPoint();
    return hit && std::abs(hit->y - place_.y) <= height;
  }

  void Accept(Vec3 free) {
    if (guide_) SteerToGuide(free);
    place_ = free;
    player_.flags |= kPlayerCollided;
    player_.surfaceNormal = CollideGetLastHitNormal().value_or(Vec3{});
    player_.contactSurface = CollideGetLastHitAttr();
    if (!contact_) contact_ = CollideGetLastHitPoint();
  }

  // With the guide 20 to the left and a cruise speed of 5, the place goes 5 to the left. As 20 is
  // less than the window, it also climbs or sinks by 5 times climbGain; equal heights count as a
  // climb.
  void SteerToGuide(Vec3& free) const {
    const float speed = player_.flight.cruiseSpeed, aside = guide_->x - player_.position.x;
    free.x += aside < 0 ? -speed : speed;
    if (std::abs(aside) >= kGuideWindow) return;
    free.y += (guide_->y < place_.y ? -speed : speed) * player_.flight.climbGain;
  }

  PlayerRecord& player_;
  const Vec3 start_, wanted_;
  Vec3 place_;
  const Vec3* guide_;
  std::optional<Vec3> contact_;  ///< the first one
};

}  // namespace

// Clear kPlayerCollided before the call: it is set here but not cleared, and the result is read
// from it. Without a touch, move stays as it was.
bool PlayerCollideMove(PlayerRecord& player, const Vec3& start, Vec3& move, const Vec3* guide, float damping) {
  Probe probe(player, start, move, guide);
  probe.Run();
  if (!(player.flags & kPlayerCollided)) return false;
  const Vec3 bent = (probe.Place() - start) * damping;
  player.collisionCorrection = bent - move;
  move = bent;
  return true;
}

}  // namespace title
