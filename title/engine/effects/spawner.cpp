#include "title/engine/effects/spawner.h"

#include <array>

#include "title/engine/effects/hidden_effects.h"
#include "title/engine/effects/spawn_kinds.h"

namespace title {
namespace {

const std::array<const SpawnKind*, kSpawnKinds> kKinds = [] {
  std::array<const SpawnKind*, kSpawnKinds> kinds{};
  kinds[kBurstCarried] = &kCarriedExplosion;
  kinds[kBurstOfHit] = kinds[kBurstSmall] = &kQuietExplosion;
  kinds[kBurstNearCamera] = &kNearExplosion;
  kinds[kBurstInAir] = &kScatterBurst;
  kinds[kBurstOfCore] = &kModelBurst;
  kinds[kBurstOfBeamShip] = kinds[kBurstOnGround] = &kJumpBurst;
  kinds[kBurstOfBeamShipOnWater] = &kGroundBurst;
  kinds[kBurstOnWater] = &kTwinBurst;
  kinds[kBurstOfTurret] = kinds[kBurstOfPlayer] = &kDebrisBurst;
  kinds[kBurstOfLeader] = &kExplosion;
  kinds[kBurstOfOpenMine] = &kMineField;
  return kinds;
}();

const SpawnKind* KindOf(int32_t kind) { return kind >= 0 && kind < kSpawnKinds ? kKinds[kind] : nullptr; }

}  // namespace

DisplayObject* SpawnCreateWithMatrix(BurstKind kind, const SpawnParams& params) {
  const SpawnKind* const functions = KindOf(kind);
  if (!functions || !spawnKindParams[kind] || (kind != kBurstOfOpenMine && hiddenEffects.debris)) return nullptr;
  auto* const object = ObjectAlloc<SpawnObject>();
  if (!object) return nullptr;
  object->hasMatrix = params.matrix.has_value();
  object->kind = kind;
  object->argument = params.argument;
  object->position = params.position;
  object->direction = params.direction;
  object->matrix = params.matrix.value_or(Matrix::Identity());
  if (!functions->init(object)) {
    ObjectMarkFree(object);
    return nullptr;
  }
  object->update = functions->update;
  object->draw = functions->draw;
  object->release = functions->release;
  return object;
}

void ObjectSetParams(DisplayObject* object, const SpawnMove& move) {
  auto* const spawned = ObjectAs<SpawnObject>(object);
  if (!spawned) return;
  if (const auto moved = KindOf(spawned->kind)->move) moved(spawned, move);
}

}  // namespace title
