// Explosions of up to three animated fireballs, one after the other, with pieces that fly away.
#include <array>
#include <numbers>

#include "title/engine/animation/model_queries.h"
#include "title/engine/animation/models.h"
#include "title/engine/animation/shown_model.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/effects/attached.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/spawn_kinds.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/screen_effects/exposure.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr int32_t kWave = 0;
const Constant<std::array<u32, 3>> kPieceModels{0x82013CA4, {0x150030, 0x150031, 0x150032}};

const Constant<float> kOffsetScale{0x82008C14, 0.1f}, kPieceTurn{0x82008C14, 0.1f};
const Constant<float> kPieceSpeed{0x82001994, 5}, kAsideSpeed{0x820250B8, 0.5f};

// Small explosions before the camera.
const Constant<float> kNearX{0x82001774, 0.25f}, kNearY{0x82000F80, 0.16f}, kNearScale{0x82008C0C, 0.4f};
const Constant<float> kNearRate{0x82013CB0, 2.5f}, kNearDrift{0x820019CC, 0.9f};

// State shared by the four kinds of explosion at the end. Fireballs wait for their delay and then
// play once. Pieces and the wave are filled only by ThrowPieces, which two of the kinds call.
// `direction`, from the base, serves two kinds as a store for a place or a distance.
struct Explosion : SpawnObject {
  struct Fireball {
    u32 model;  ///< its key
    s32 delay;  ///< frames until it starts
    Vec3 offset;
  } fireballs[3];
  struct Piece {
    Ptr<DisplayObject> trail;
    Vec3 position, velocity, angles;
  } pieces[3];
  Ptr<DisplayObject> wave;
};

void Play(const Explosion::Fireball& fireball) {
  ModelSetEnabled(fireball.model, kWholeModel, true);
  ModelPlayById(fireball.model, 0, 1);
}

/// The second fireball follows soon; in one of five explosions there is a third.
void ChooseOffsets(Explosion& explosion) {
  // The signs of x and y are drawn separately, so an offset lies on one of four diagonals. 15
  // steps are 1.5 to the side and 1.5 up or down.
  const auto aside = [](int steps) {
    const float x = steps * RandSign() * kOffsetScale, y = steps * RandSign() * kOffsetScale;
    return Vec3{x, y, 0};
  };
  // One random number decides everything but the signs. The second fireball comes after 5 to 14
  // frames, and the later it comes, the farther out it lies.
  const int random = RandInt(), choice = random % 10;
  auto& [first, second, third] = explosion.fireballs;
  second.delay = choice + 5;
  second.offset = aside(choice + 15);
  // Only 8 and 9 get here, where random % 5 is 3 or 4. For 8 the second fireball starts after 13
  // frames and the third after 16, for 9 after 14 and 18.
  if (choice > 7) {
    third.delay = second.delay + random % 5;
    third.offset = aside(random % 5 + 20);
  }
  // The offsets were chosen as seen by the camera, so they are turned with the matrix of the base
  // view. That view has to be pushed first and popped afterwards.
  ViewPush(ViewGetBaseIndex());
  for (Explosion::Fireball* const fireball : {&second, &third}) {
    fireball->offset = ViewGetCameraMatrix().TransformVector(fireball->offset);
    fireball->offset.z = 0;
  }
  ViewPop();
}

void ThrowPieces(Explosion& explosion, bool drifts) {
  for (Explosion::Piece& piece : explosion.pieces) {
    const float z = RandFloat() - 0.5f, y = RandFloat() - 0.5f, x = RandFloat() - 0.5f;
    // Three zeros can't be normalised, so such a piece flies straight up.
    const Vec3 way = x || y || z ? Vec3Normalize({x, y, z}) : Vec3{0, 1, 0};
    piece = {.trail = EffectCreate(kEffectPieceTrail, kNoObjectList,
                                   {.position = explosion.position, .flags = kEffectFixedStep}),
             .position = explosion.position,
             .velocity = {way.x * kPieceSpeed * kAsideSpeed, way.y * kPieceSpeed, way.z * kPieceSpeed * kAsideSpeed}};
    if (drifts) EffectSetWorldMotion(piece.trail, true);
  }
  AttachCreateInto(kWave, kNoObjectList, {.position = explosion.position}, explosion.wave);
  if (drifts) AttachSetDrift(explosion.wave, true);
}

void SpawnReleaseCluster(Explosion* explosion) {
  for (const Explosion::Fireball& fireball : explosion->fireballs) ModelRemove(fireball.model);
  // The trails aren't stopped at once, so their last particles burn out after the explosion itself
  // has gone.
  for (const Explosion::Piece& piece : explosion->pieces) EffectStop(piece.trail, false);
  AttachRelease(explosion->wave);
}

// The common start of all four kinds. If a model can't be made, it takes back what it has and
// returns false, so callers must return before they throw pieces.
bool SpawnInitCluster(Explosion* explosion) {
  for (Explosion::Fireball& fireball : explosion->fireballs) {
    fireball.model = ModelCreate(kModelFireball);
    if (fireball.model) continue;
    SpawnReleaseCluster(explosion);
    return false;
  }
  explosion->flags |= kObjectEndsWhenFinished;
  explosion->updateGroup = kUpdatedBeforeObjects;
  // Has to come before the loop below, which places the models by these offsets.
  ChooseOffsets(*explosion);
  for (const Explosion::Fireball& fireball : explosion->fireballs) {
    ModelSetPartTransform(fireball.model, kWholeModel, {.translation = explosion->position + fireball.offset});
    // All stay hidden until Play shows them: the first right below, the others when StepFireball
    // has counted down their delay.
    ModelSetEnabled(fireball.model, kWholeModel, false);
  }
  Play(explosion->fireballs[0]);
  ExposureAddModel(explosion->fireballs[0].model);
  return true;
}

/// Whether it still burns, or will.
bool StepFireball(Explosion::Fireball& fireball, const ModelPartMove& place) {
  ModelSetPartTransform(fireball.model, kWholeModel, place);
  if (fireball.delay > 0) {
    // A delay of 5 starts the fireball in the fifth update. Waiting counts as burning, so the
    // explosion doesn't finish in a gap between two fireballs.
    if (--fireball.delay == 0) Play(fireball);
    return true;
  }
  return ModelIsPlaying(fireball.model);
}
/// `place` tells where each fireball is now.
template <class Place>
void StepFireballs(Explosion& explosion, const Place& place) {
  bool burns = false;
  // The |= doesn't cut the loop short: each fireball has to be placed and counted down, even when
  // an earlier one burns.
  for (Explosion::Fireball& fireball : explosion.fireballs) burns |= StepFireball(fireball, place(fireball));
  // Being finished ends the explosion only where kObjectEndsWhenFinished is still set, which the
  // carried kind clears.
  if (!burns) explosion.flags |= kObjectFinished;
}
void StepFireballs(Explosion& explosion) {
  StepFireballs(explosion, [&](const Explosion::Fireball& fireball) -> ModelPartMove {
    return {.translation = explosion.position + fireball.offset};
  });
}

void StepPieces(Explosion& explosion, const Vec3& drift, uint32_t flags) {
  // Gravity is turned into a loss of speed for each frame, as velocities here are distances per
  // frame.
  const float fall = SpawnMeasureOf(explosion).gravity * kFrameTime;
  for (Explosion::Piece& piece : explosion.pieces) {
    piece.velocity.y -= fall;
    piece.position += piece.velocity + drift;
    EffectApplyParams(piece.trail, {.position = piece.position, .flags = flags});
    for (int axis = 0; axis < 3; ++axis) {
      piece.angles[axis] += kPieceTurn;
      // One subtraction is enough, as an angle grows by just 0.1 a frame: 6.2 becomes 6.3 and then
      // about 0.02.
      if (piece.angles[axis] >= 2 * std::numbers::pi_v<float>) piece.angles[axis] -= 2 * std::numbers::pi_v<float>;
    }
  }
}

void SpawnDrawClusterPieces(const Explosion* explosion) {
  for (size_t i = 0; i < std::size(explosion->pieces); ++i) {
    MatrixPushLoad(MatrixPlace(explosion->pieces[i].position, explosion->pieces[i].angles));
    MatrixSubmit();
    RenderDrawModelById(kPieceModels->at(i));
    MatrixPop();
  }
}

void SetPosition(Explosion* explosion, const SpawnMove& move) {
  explosion->position = move.position.value_or(explosion->position);
}

// It stays behind while the player flies on.

bool SpawnInitCluster0(Explosion* explosion) {
  if (!SpawnInitCluster(explosion)) return false;
  ThrowPieces(*explosion, true);
  return true;
}

void SpawnUpdateClusterDrift(Explosion* explosion) {
  const Vec3 way = GameStateGetAnchor();
  // Only the way of the player's movement counts, not its length. A zero movement is kept as it
  // is, for it can't be normalised.
  const Vec3 drift = way == Vec3{} ? way : Vec3Normalize(way) * -ObjectGetManagerFactor();
  StepFireballs(*explosion, [&](const Explosion::Fireball& fireball) -> ModelPartMove {
    // The drift adds up in the model's own transform, which still holds the place of the last
    // frame. The explosion's position stays where it was and serves only when there is no
    // transform.
    const ModelTransform* const place = ModelGetPartTransform(fireball.model, kWholeModel);
    return {.translation = (place ? place->translation : explosion->position) + drift};
  });
  StepPieces(*explosion, drift, kEffectFixedStep);
}

// Its owner carries it, and ends it. `direction` is where it was in the last frame.

bool SpawnInitCluster1(Explosion* explosion) {
  explosion->direction = explosion->position;
  if (!SpawnInitCluster(explosion)) return false;
  ThrowPieces(*explosion, false);
  // Must follow SpawnInitCluster, which sets this flag. Without it the explosion stays after its
  // last fireball until the owner ends it.
  explosion->flags &= ~kObjectEndsWhenFinished;
  return true;
}

void SpawnUpdateClusterFollow(Explosion* explosion) {
  StepFireballs(*explosion);
  const Vec3 movement = explosion->position - explosion->direction;
  StepPieces(*explosion, movement, 0);
  // Moves the particles that the trails have already left, so that they keep up with the carried
  // explosion and not just the pieces do.
  for (const Explosion::Piece& piece : explosion->pieces) EffectSetDrift(piece.trail, movement);
  // Comes last, since the movement above is measured from the old place.
  explosion->direction = explosion->position;
}

// Without pieces.

void SpawnUpdateClusterScroll(Explosion* explosion) {
  const float size = quietExplosionSize;
  // Offsets shrink or grow with the fireballs, so the cluster keeps its shape at each size.
  StepFireballs(*explosion, [&](const Explosion::Fireball& fireball) -> ModelPartMove {
    return {.translation = explosion->position + fireball.offset * size, .scale = Vec3{size, size, size}};
  });
  // Moves after the fireballs were placed, so this shift shows from the next frame on.
  explosion->position -= GameStateGetAnchor();
}

// It goes along with the player. `direction` is how far it has fallen back.

bool SpawnInitCluster3(Explosion* explosion) {
  explosion->direction = {};
  if (!SpawnInitCluster(explosion)) return false;
  // Whole frames: delays of 13 and 16 become 6 and 8, and a delay of 0 stays 0.
  for (Explosion::Fireball& fireball : explosion->fireballs) fireball.delay = fireball.delay / 2;
  return true;
}

void SpawnUpdateClusterAnchored(Explosion* explosion) {
  Vec3 place = explosion->direction + GameStateGetPosition();
  StepFireballs(*explosion, [&](const Explosion::Fireball& fireball) -> ModelPartMove {
    // `place` is carried from one fireball to the next, so each offset starts from the fireball
    // before it and not from the middle. This relies on StepFireballs asking in order.
    place += {fireball.offset.x * kNearX, fireball.offset.y * kNearY, 0};
    return {.translation = place, .scale = Vec3{kNearScale, kNearScale, kNearScale}};
  });
  // Set in each frame and after the step, so that a fireball which has just started gets this rate
  // too.
  for (const Explosion::Fireball& fireball : explosion->fireballs) ModelSetSpeed(fireball.model, kNearRate);
  const Vec3 way = GameStateGetAnchor();
  if (way == Vec3{}) return;
  // Falls back by 0.9 a frame whatever the player's speed, so by 9 after ten frames.
  explosion->direction -= Vec3Normalize(way) * kNearDrift;
}

}  // namespace

const SpawnKind kExplosion{SpawnInitCluster0, SpawnUpdateClusterDrift, SpawnDrawClusterPieces, SpawnReleaseCluster,
                           SetPosition};
const SpawnKind kCarriedExplosion{SpawnInitCluster1, SpawnUpdateClusterFollow, SpawnDrawClusterPieces,
                                  SpawnReleaseCluster, SetPosition};
// Its start throws no pieces, so it has nothing to draw of its own: the fireballs are models.
const SpawnKind kQuietExplosion{SpawnInitCluster, SpawnUpdateClusterScroll, nullptr, SpawnReleaseCluster, SetPosition};
// Has no SetPosition, because its place is taken from the player's position in each update.
const SpawnKind kNearExplosion{SpawnInitCluster3, SpawnUpdateClusterAnchored, nullptr, SpawnReleaseCluster};

}  // namespace title
