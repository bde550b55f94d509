/*
 * Creates the objects of bursts and picks the functions that run them. KindOf turns a kind's
 * number into a row of functions: straight from the table here, or, with a game loaded, by the
 * shape of the kind's record. SpawnCreateWithMatrix fills in the object, lets the row's init
 * decide whether it may live, and only then hands over the other functions. ObjectSetParams looks
 * the row up again when an owner moves the object.
 */
#include "title/engine/effects/spawner.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "title/engine/effects/hidden_effects.h"
#include "title/engine/effects/spawn_kinds.h"
#include "title/engine/found/guess.h"
#include "title/engine/found/title_data.h"

namespace title {
namespace {

// Numbers that aren't named here stay null.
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

// A player's game may number its kinds differently. Their records tell how they burst.

enum class Shape { Explosion, Scatter, Model, Twin, MineField };

// Whatever isn't listed counts as an explosion, even null, so FindKind tests for null itself.
Shape ShapeOf(const SpawnKind* kind) {
  if (kind == &kScatterBurst || kind == &kJumpBurst || kind == &kGroundBurst || kind == &kDebrisBurst) {
    return Shape::Scatter;
  }
  if (kind == &kModelBurst) return Shape::Model;
  if (kind == &kTwinBurst) return Shape::Twin;
  return kind == &kMineField ? Shape::MineField : Shape::Explosion;
}

bool IsThrusts(const Thrust* thrusts) {
  return thrusts && IsSensible(thrusts->time) && thrusts->count >= 0 && IsSensible(thrusts->sizes.high);
}
// Each count has to be from 0 to 32 and at least one above 0. Counts of 8, 0, 4, 0, 0 pass; all
// zeros or a single 40 don't, and the record is then taken for an explosion.
bool IsScatter(const SpawnKindParams& params) {
  constexpr int32_t kMost = 32;
  const int32_t counts[] = {params.fanCount, params.sprayCount, params.streakCount, params.ringCount,
                            params.pieceCount};
  return std::ranges::all_of(counts, [](int32_t count) { return count >= 0 && count <= kMost; }) &&
         std::ranges::any_of(counts, [](int32_t count) { return count > 0; }) && params.scale > 0 &&
         IsSensible(params.scale);
}
// The same address can be read as any of the record types, so the result means something only
// after its fields have been checked. Callers test for null first.
template <class Record>
const Record* RecordOf(int32_t kind) {
  return DataAt(Ptr<const Record>::At(spawnKindParams[kind].Address()));
}
// The order matters, as the first match wins: mines go by their number alone, then come the
// records with pointers to thrusts, then those with a model's number, and the loosest test, a few
// small counts, is last.
Shape ShapeOfRecord(int32_t kind) {
  if (kind == kBurstOfOpenMine) return Shape::MineField;
  const auto* const twin = RecordOf<TwinBurstParams>(kind);
  if (twin && IsThrusts(DataAt(twin->smoke)) && IsThrusts(DataAt(twin->sparks))) return Shape::Twin;
  const auto* const model = RecordOf<ModelBurstParams>(kind);
  if (model && model->model > 0xFFFF && IsModelId(model->model)) return Shape::Model;
  const auto* const scatter = RecordOf<SpawnKindParams>(kind);
  return scatter && IsScatter(*scatter) ? Shape::Scatter : Shape::Explosion;
}

/// The kind of kKinds if it fits the record, otherwise one that does.
const SpawnKind* FindKind(int32_t kind) {
  const Shape shape = Guess("the shape of burst", ShapeOfRecord(kind), kind);
  // The table's own row is kept when its shape fits, because several rows share one shape:
  // kBurstOfTurret with a scatter record stays kDebrisBurst instead of becoming the plain
  // kScatterBurst.
  if (kKinds[size_t(kind)] && ShapeOf(kKinds[size_t(kind)]) == shape) return kKinds[size_t(kind)];
  switch (shape) {
    case Shape::Scatter:
      return &kScatterBurst;
    case Shape::Model:
      return &kModelBurst;
    case Shape::Twin:
      return &kTwinBurst;
    default:
      return &kExplosion;
  }
}

/// Explosions without pieces and mines live without one.
bool NeedsRecord(int32_t kind) {
  // A kind with no row of its own counts as needing a record.
  const SpawnKind* const own = kKinds[size_t(kind)];
  return own != &kQuietExplosion && own != &kNearExplosion && own != &kMineField;
}

/// Null when it isn't there.
const SpawnKindParams* ParamsOf(int32_t kind) {
  const auto params = Ptr<const SpawnKindParams>::At(spawnKindParams[kind].Address());
  return AreThere(params, 1) ? params.get() : nullptr;
}

const SpawnKind* KindOf(int32_t kind) {
  // The range is checked first, since everything after it uses the number as an index.
  if (kind < 0 || kind >= kSpawnKinds || (!ParamsOf(kind) && NeedsRecord(kind))) return nullptr;
  if (!IsGameLoaded()) return kKinds[size_t(kind)];
  // Worked out for all kinds at once, on the first call with a game loaded, and kept from then on.
  static const auto kinds = [] {
    std::array<const SpawnKind*, kSpawnKinds> found;
    for (int32_t i = 0; i < kSpawnKinds; ++i) found[size_t(i)] = FindKind(i);
    return found;
  }();
  return kinds[size_t(kind)];
}

}  // namespace

SpawnMeasure SpawnMeasureOf(const SpawnObject& object) {
  constexpr float kStrongestFall = 1000;
  const SpawnKindParams* const params = ParamsOf(object.kind);
  if (!params) return {};
  // A gravity beyond 1000 either way becomes 0, and so does one that isn't a number, since its
  // comparison fails. The scale is passed on as it is.
  return {.scale = params->scale, .gravity = std::abs(params->gravity) <= kStrongestFall ? +params->gravity : 0};
}

DisplayObject* SpawnCreateWithMatrix(BurstKind kind, const SpawnParams& params) {
  const SpawnKind* const functions = KindOf(kind);
  // Hiding debris stops every kind but the open mines.
  if (!functions || (kind != kBurstOfOpenMine && hiddenEffects.debris)) return nullptr;
  auto* const object = ObjectAlloc<SpawnObject>();
  if (!object) return nullptr;
  object->hasMatrix = params.matrix.has_value();
  object->kind = kind;
  object->argument = params.argument;
  object->position = params.position;
  object->direction = params.direction;
  object->matrix = params.matrix.value_or(Matrix::Identity());
  // The other functions aren't set yet, so an object that init turns down goes without its kind's
  // release being called. An init that fails has to clean up after itself.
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
  // Kinds without a move function ignore the call.
  if (const auto moved = KindOf(spawned->kind)->move) moved(spawned, move);
}

}  // namespace title
