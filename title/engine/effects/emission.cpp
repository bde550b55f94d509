// How effects make new particles, and what becomes of these in each frame.
#include <algorithm>

#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/random.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

// Spreads a random number evenly to both sides: 0 gives -extent, 0.5 gives 0 and 1 gives extent.
float RandomTo(float extent) { return (RandFloat() - 0.5f) * 2 * extent; }

/// As fast, but somewhere in a cone.
Vec3 Scatter(const Vec3& direction, const Vec2& spread) {
  // Without a direction there are no angles to scatter, and particles at rest must stay at rest.
  if (direction == Vec3{}) return direction;
  Vec3 angles{};
  VecToAngles(direction, &angles);
  const float pitch = angles.x + RandomTo(spread.x), yaw = angles.y + RandomTo(spread.y);
  MatrixPushIdentity();
  MatrixRotateY(yaw);
  MatrixRotateX(pitch);
  // Turns a vector along -z that is as long as the direction, so the speed is kept and only the
  // way changes. The push and the pop must stay paired.
  const Vec3 scattered = MatrixTransformVector({0, 0, -Length(direction)});
  MatrixPop();
  return scattered;
}

/// The first two particles stay, then one in so many.
bool IsThinnedOut(const EffectKindParams& kind, int32_t emission) {
  const auto* const smoke = std::get_if<SmokeParams>(&kind.style);
  // `emission` counts from 0. With a thinning of 4 the emissions 0, 1, 5 and 9 are kept. A
  // thinning of 1 or less keeps all.
  return smoke && smoke->thinning > 1 && emission > 1 && (emission - 1) % smoke->thinning != 0;
}

Vec3 DriftOf(const EffectSlot& slot, float step) {
  const Vec3 movement = slot.driftsWithScenery ? GameStateGetAnchor() : Vec3{};
  // Returns before the normalising below, because a zero movement has no way.
  if (movement == Vec3{}) return slot.drift * step;
  const Vec3 way = Vec3Normalize(movement);
  return slot.drift * step + Vec3{-way.x, +movement.y, -way.z} * (ObjectGetManagerFactor() * step);
}

/// Smoke may have more quads than particles.
int32_t MostParticles(const EffectKindParams& kind) { return std::min(kind.limit, kEffectParticles); }

void LeaveTrails(EffectSlot& slot, const EffectKindParams& kind, const SparkParams& style, float step) {
  if (style.segmentLength && !style.trailSpeed) return;  // nobody sees lines that don't move
  constexpr float kTurn = 0.5f;
  // Goes backwards by index because EffectNodeEmit appends to this very list: the new particles
  // land behind i and aren't visited. Stopping at the limit also matters, since a full list would
  // lose its front and shift the sparks still to come.
  for (size_t i = slot.particles.size(); i-- > 0 && std::ssize(slot.particles) < MostParticles(kind);) {
    const ParticleRecord& spark = *slot.particles[i];
    // Particles left behind leave none themselves, or their number would double from frame to
    // frame.
    if (spark.isLeftBehind || spark.life >= kind.lifetime) continue;
    ParticleRecord* const left = EffectNodeEmit(slot, spark.position, {}, {1, 1});
    if (!left) return;
    left->isLeftBehind = true;
    // The update that called this ages the new particle too. With a step of 1 and a spark at 10,
    // the spark ends the frame at 9 and this one at 8, so it goes out first.
    left->life = spark.life - step;
    left->alpha = spark.alpha / 2;
    left->size = spark.size;
    left->height = spark.height;
    if (!style.trailSpeed) continue;
    const float x = RandomTo(kTurn), y = RandomTo(kTurn), z = RandomTo(kTurn);
    left->velocity = Vec3Normalize(spark.velocity + Vec3{x, y, z}) * style.trailSpeed;
  }
}

}  // namespace

void EffectSlotEmit(const Effect& effect) {
  EffectSlot& slot = effect.Slot();
  const EffectKindParams& kind = EffectGetKind(slot.kind);
  WorkerPoolWaitIdle();  // tasks feed effects while the particles of the last pass are moved
  slot.matrix = effect.matrix;
  // New particles come only at whole ages: at 3 but not at 2.5. A stopped effect still takes over
  // the matrix above.
  if (slot.isStopped || std::trunc(slot.age) != slot.age) return;

  Vec3 position = effect.position, velocity = Scatter(effect.direction, kind.spread);
  const ObjectList* const list = ObjectGetList(slot.objectList);
  if (list && !(effect.effectFlags & kEffectUnmoved)) {
    position = list->inverse.TransformPoint(position);
    velocity = list->inverse.TransformVector(velocity);
  }
  slot.intensity = effect.strength;
  // Emissions that are thinned out count as well, otherwise the rhythm would stand still at the
  // first one skipped.
  if (!IsThinnedOut(kind, slot.emissions++)) EffectNodeEmit(slot, position, velocity, effect.pair);
}

ParticleRecord* EffectNodeEmit(EffectSlot& slot, const Vec3& position, const Vec3& velocity, const Vec2& scale) {
  const EffectKindParams& kind = EffectGetKind(slot.kind);
  // Must come before the choice below: with a limit of 0 the list is empty and has no front to
  // take.
  if (kind.limit <= 0) return nullptr;
  ParticleRecord* particle;
  if (std::ssize(slot.particles) < MostParticles(kind)) {
    particle = ParticleAlloc();
    if (!particle) return nullptr;
  } else {
    // At the limit the oldest particle is used again for the new one, so this way needs nothing
    // from the pool. The front is the oldest because new ones go to the back and removal keeps the
    // order.
    particle = slot.particles.front();
    slot.particles.erase(slot.particles.begin());
  }
  const bool isScaled =
      std::holds_alternative<SparkParams>(kind.style) || std::holds_alternative<ShapeParams>(kind.style);
  *particle = {.kind = &kind, .scale = isScaled ? scale : Vec2{1, 1}};
  ParticleSetup(*particle, kind, position, velocity, slot.intensity);
  slot.particles.push_back(particle);
  return particle;
}

void EffectUpdateParticles(const Effect& effect, float step) {
  EffectSlot& slot = effect.Slot();
  const EffectKindParams& kind = EffectGetKind(slot.kind);
  // A young effect feeds itself. This and the trails come before the ageing below, so what they
  // add is aged in the same pass.
  if (slot.age < kind.emissionTime) EffectSlotEmit(effect);
  if (const auto* const sparks = std::get_if<SparkParams>(&kind.style)) LeaveTrails(slot, kind, *sparks, step);

  const auto* const smoke = std::get_if<SmokeParams>(&kind.style);
  // Smoke fades only after its effect has been stopped. At 0 the alpha isn't tested below either,
  // so particles then end by their life alone.
  const float fading = smoke && slot.isStopped ? smoke->fadeRate * step : 0;
  const Vec3 drift = DriftOf(slot, step);
  constexpr ptrdiff_t kAhead = 8;
  const auto begin = slot.particles.begin(), end = slot.particles.end();
  // Runs up to eight particles ahead to fetch them early. A list of eight or fewer starts at its
  // end and fetches none.
  auto next = begin + std::min(kAhead, end - begin);
  const auto age = [&](ParticleRecord* particle) {
    if (next != end) ParticleFetch(*next++);
    particle->alpha -= fading;
    particle->life -= step;
    if (kind.startsOver && !slot.isStopped && particle->life <= 0) particle->life = kind.lifetime;
    if (particle->life <= 0 || (fading && particle->alpha <= 0)) {
      ParticleFree(particle);
      return true;
    }
    if (particle->life < kind.lifetime) particle->position += drift;
    particle->step = step;
    return false;
  };
  // The predicate changes particles and frees the dead ones, which works because it is called once
  // for each. Kept pointers move only to places already passed, so `next` still reads unmoved
  // ones.
  std::erase_if(slot.particles, age);
}

}  // namespace title
