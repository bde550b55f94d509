#include "title/engine/effects/spawner.h"

#include <array>

#include "title/engine/effects/hidden_effects.h"
#include "title/engine/effects/spawn_kinds.h"

namespace title {
namespace {

constexpr int32_t kSplashKind = 18;

const std::array<const SpawnKind*, kSpawnKinds> kKinds = [] {
  std::array<const SpawnKind*, kSpawnKinds> kinds{};
  kinds[1] = &kCarriedExplosion;
  kinds[3] = kinds[7] = &kQuietExplosion;
  kinds[4] = &kNearExplosion;
  kinds[5] = &kScatterBurst;
  kinds[6] = &kModelBurst;
  kinds[8] = kinds[9] = &kJumpBurst;
  kinds[10] = &kGroundBurst;
  kinds[11] = &kTwinBurst;
  kinds[15] = kinds[17] = &kDebrisBurst;
  kinds[16] = &kExplosion;
  kinds[kSplashKind] = &kSplash;
  return kinds;
}();

const SpawnKind* KindOf(int32_t kind) { return kind >= 0 && kind < kSpawnKinds ? kKinds[kind] : nullptr; }

}  // namespace

DisplayObject* SpawnCreateWithMatrix(int32_t kind, const SpawnParams& params) {
  const SpawnKind* const functions = KindOf(kind);
  if (!functions || !spawnKindParams[kind] || (kind != kSplashKind && hiddenEffects.debris)) return nullptr;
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
