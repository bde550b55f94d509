#include "title/engine/effects/effect_bundle.h"

#include <algorithm>
#include <array>
#include <numbers>
#include <vector>

#include "title/engine/effects/effect_table.h"
#include "title/engine/found/found_table.h"
#include "title/engine/found/guess.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

// Angles here are in radians across the whole cone: 2 tilts a piece by up to 1 to either side.
ImpactKind GunHit(EffectKind flash, EffectKind pieces, float size, int32_t count = 3) {
  return {.ahead = flash,
          .spread = pieces,
          .spreadCount = count,
          .spreadAngle = 2,
          .spreadReach = 0.3f,
          .spreadSpeed = 0.8f,
          .size = size};
}
// The three speeds of the stream go the same way and are multiplied by the size: at 1.6 the first
// lies between 0.8 and 1.28, the last between 1.92 and 2.56.
ImpactKind MissileHit(EffectKind cloud, EffectKind pieces, float size = 1.6f) {
  return {.stream = pieces,
          .streamCount = 3,
          .streamSpeeds = {{0.5f, 0.8f}, {0.8f, 1.2f}, {1.2f, 1.6f}},
          .beside = cloud,
          .ahead = kEffectSmallBlastFire,
          .spread = pieces,
          .spreadCount = 12,
          .spreadAngle = 2.4f,
          .spreadReach = 1,
          .spreadSpeed = 1.6f,
          .besideOffset = {0, 2, 0},
          .size = size};
}

constexpr int kKinds = 16;
using Kinds = std::array<ImpactKind, kKinds>;

const Kinds kStandIns = [] {
  Kinds kinds;
  // The player has to see past those on his own aircraft.
  kinds[kBundleOnHull] = GunHit(kEffectHitFlash, kEffectHitSparks, 0.5f);
  kinds[kBundleMissileOnHull] = MissileHit(kNoEffect, kEffectHitSparks, 0.35f);
  kinds[kBundleScrape] = GunHit(kEffectHitFlash, kEffectHitSparks, 0.4f);
  kinds[kBundlePlasma] = GunHit(kEffectHitPlasmaFlash, kEffectHitPlasma, 0.6f);

  kinds[kBundleOnWater] = {.beside = kEffectWaterFoam, .ahead = kEffectWaterDrops, .size = 0.6f};
  kinds[kBundleMissileOnWater] = {.beside = kEffectWaterFoam, .ahead = kEffectWaterColumn, .size = 1.2f};
  kinds[kBundleOnRock] = GunHit(kEffectHitDust, kEffectHitChips, 1, 9);
  kinds[kBundleOnEarth] = GunHit(kEffectHitDust, kEffectHitDust, 0.8f);
  kinds[kBundleMissileOnEarth] = MissileHit(kEffectHitDust, kEffectHitDust);
  kinds[kBundleOnIce] = GunHit(kEffectHitFrost, kEffectHitIceChips, 0.8f, 6);
  kinds[kBundleMissileOnIce] = MissileHit(kEffectHitFrost, kEffectHitIceChips);
  kinds[kBundleOnMetal] = GunHit(kEffectHitFlash, kEffectHitSparks, 0.9f, 8);
  kinds[kBundleMissileOnMetal] = MissileHit(kEffectHitSmoke, kEffectHitSparks);
  return kinds;
}();

bool IsKind(const Ptr<const ImpactKind>& row) {
  const ImpactKind* const kind = EffectRecordAt(row);
  const auto isEffect = [](int32_t effect) { return effect >= kNoEffect && effect < kEffectKinds; };
  if (!kind || !isEffect(kind->stream) || !isEffect(kind->beside) || !isEffect(kind->ahead) ||
      !isEffect(kind->spread)) {
    return false;
  }
  // The setup reads that many of streamSpeeds, so a higher count would run past their end.
  if (kind->stream > 0 && (kind->streamCount < 1 || kind->streamCount > std::ssize(kind->streamSpeeds))) return false;
  constexpr int kMostSpread = 48;
  if (kind->spread >= 0 && (kind->spreadCount < 0 || kind->spreadCount > kMostSpread)) return false;
  // Treats the fields from spreadAngle to growth as one array of floats. They have to stay next to
  // each other, with nothing of another type between them.
  const std::span numbers(&kind->spreadAngle, &kind->growth + 1);
  return kind->size != 0 && std::ranges::all_of(numbers, [](float number) { return IsSensible(number); });
}
const FoundTable<Ptr<const ImpactKind>> kTable{
    {.name = "impacts", .rows = kKinds, .fits = IsKind, .near = kEffectTables}};

Kinds ReadKinds() {
  Kinds kinds;
  const auto rows = kTable.Rows();
  for (size_t i = 0; i < rows.size(); ++i) {
    if (IsKind(rows[i])) kinds[i] = *rows[i];
  }
  // The angles are in degrees or in half turns. Only their size tells.
  constexpr float kHalfTurn = std::numbers::pi_v<float>;
  const float widest = std::ranges::max(kinds, {}, &ImpactKind::spreadAngle).spreadAngle;
  const bool areDegrees = Guess("whether impacts spread by degrees", widest > 2 * kHalfTurn);
  for (ImpactKind& kind : kinds) kind.spreadAngle *= areDegrees ? kHalfTurn / 180 : kHalfTurn;
  return kinds;
}
const ImpactKind& KindOf(int32_t kind) {
  if (!IsGameLoaded()) return kStandIns[size_t(kind)];
  static const Kinds kinds = ReadKinds();
  return kinds[size_t(kind)];
}

// With an owner, position and direction are in his space and the matrix places them. Without one
// the matrix stays the identity, so they are in the world's.
struct EffectBundle : DisplayObject {
  static constexpr ObjectType kType = kObjectEffectBundle;

  const ImpactKind& Kind() const { return KindOf(kind); }

  s32 kind;
  u32 bundleFlags;  ///< EffectBundleFlag bits
  bool hasMatrix;
  Vec3 position, direction;
  Matrix matrix;
  Ptr<DisplayObject> stream, beside, ahead, spread, spreadSparks;
  // This place has to outlast the bundle, which may write null there at its end.
  Ptr<Ptr<DisplayObject>> handle;  ///< the owner's

  auto Effects() { return std::array{&stream, &beside, &ahead, &spread, &spreadSparks}; }
};

float SizeOf(const EffectBundle& bundle, const Vec3& place) {
  const float size = bundle.Kind().size;
  if (!(bundle.bundleFlags & kBundleGrows)) return size;
  const float distance = Length(ViewGetPosition() - place);
  const float from = bundle.Kind().growsFrom, to = bundle.Kind().growsTo;
  // With size 2, growth 3 and a range from 100 to 500, a distance of 300 gives half the growth: 2
  // * (1 + 1.5) = 5. Where both ends are equal, one of the first two cases applies, so nothing is
  // divided by 0.
  const float part = distance >= to ? 1 : distance <= from ? 0 : (distance - from) / (to - from);
  return size * (1 + bundle.Kind().growth * part);
}

// Scatters pieces at random in a cone around the direction. They are in world space and carry no
// matrix, so the effects fed with them keep their identity matrix and nothing is placed twice.
std::vector<EffectParams> MakeSpread(const EffectBundle& bundle) {
  const ImpactKind& kind = bundle.Kind();
  const Vec3 place = bundle.matrix.TransformPoint(bundle.position);
  Vec3 angles{};
  Vec3 middle = bundle.matrix.TransformVector(bundle.direction);
  middle.x *= kind.spreadWay[0];
  middle.y *= kind.spreadWay[1];
  VecToAngles(middle, &angles);
  const float size = SizeOf(bundle, place);
  std::vector<EffectParams> all;
  for (int i = 0; i < kind.spreadCount; ++i) {
    // The tilt alone would spread the pieces in a plane; the roll around the middle makes it a
    // cone.
    const float tilt = (RandFloat() - 0.5f) * kind.spreadAngle, roll = RandFloat() * 2 * std::numbers::pi_v<float>;
    Matrix turned = Matrix::Identity();
    MatrixApplyRotateY(turned, angles.y);
    MatrixApplyRotateX(turned, angles.x);
    MatrixApplyRotateZ(turned, roll);
    MatrixApplyRotateX(turned, tilt);
    const Vec3 way = turned.TransformVector({0, 0, -1});
    const float reach = kind.spreadReach * RandFloat();
    // The reach isn't multiplied by the size, but the speed is: 1.6 at size 1.6 gives 1.28 to
    // 2.56.
    all.push_back({.position = place + way * reach,
                   .direction = way * (kind.spreadSpeed * RandFloatRange(0.5f, 1) * size),
                   .pair = Vec2{size, size}});
  }
  return all;
}

void EffectBundleSetup(EffectBundle& bundle) {
  const ImpactKind& kind = bundle.Kind();
  const float length = Length(bundle.direction);
  const Vec3 way = length > 0 ? bundle.direction * (1 / length) : Vec3{};
  EffectParams params{
      .position = bundle.position, .direction = way, .matrix = bundle.matrix, .pair = Vec2{kind.size, kind.size}};
  if (kind.stream > 0) {
    std::vector<EffectParams> all;
    for (const auto& [low, high] : std::span(kind.streamSpeeds).first(size_t(+kind.streamCount))) {
      all.push_back(params);
      all.back().direction = way * (kind.size * RandFloatRange(low, high));
    }
    bundle.stream = EffectCreateMulti(kind.stream, kNoObjectList, all);
  }
  if (kind.ahead != kNoEffect) {
    constexpr float kSpeed = 0.1f;
    // Where there is an effect ahead, the one beside starts from this place, too, so the order
    // matters: from the origin, with a way of {0, 0, -1} and an offset of {0, 2, 0}, it burns at
    // {0, 2, -1}.
    params.position = bundle.position + way;
    params.direction = way * kSpeed;
    bundle.ahead = EffectCreate(kind.ahead, kNoObjectList, params);
  }
  if (kind.beside != kNoEffect) {
    params.position = *params.position + kind.besideOffset;
    bundle.beside = EffectCreate(kind.beside, kNoObjectList, params);
  }
  if (kind.spread != kNoEffect) {
    // Made once for both, so that the sparks fly with the pieces.
    const std::vector<EffectParams> all = MakeSpread(bundle);
    bundle.spread = EffectCreateMulti(kind.spread, kNoObjectList, all);
    bundle.spreadSparks = EffectCreateMulti(kEffectSpreadSparks, kNoObjectList, all);
  }
}

/// Where a bundle without an owner drifts in a frame.
Vec3 Drift() {
  const Vec3 way = GameStateGetAnchor();
  return {-way.x, 0, -way.z};
}

bool IsBehindCamera(const EffectBundle& bundle) {
  return ViewGetViewMatrix().TransformPoint(bundle.matrix.TransformPoint(bundle.position)).z >= 0;
}

void FollowOwner(EffectBundle& bundle) {
  const bool holds = bundle.bundleFlags & kBundleHolds;
  // Position and direction are left out, so the effects keep theirs and the new matrix places
  // them.
  const EffectParams params{.matrix = bundle.matrix, .flags = holds ? +kEffectHolds : 0u};
  for (DisplayObject* const effect : {+bundle.stream.get(), +bundle.beside.get(), +bundle.ahead.get()}) {
    EffectApplyParams(effect, params);
  }
  // The spread holds by not being fed at all. Otherwise it is scattered anew, because its places
  // are in the world and don't follow the matrix.
  if (holds || (!bundle.spread && !bundle.spreadSparks)) return;
  const std::vector<EffectParams> all = MakeSpread(bundle);
  EffectApplyParamsMulti(bundle.spread, all);
  EffectApplyParamsMulti(bundle.spreadSparks, all);
}

void EffectBundleUpdate(EffectBundle* bundle) {
  const auto effects = bundle->Effects();
  const Vec3 drift = bundle->hasMatrix ? Vec3{} : Drift();
  bundle->position += drift;
  if (std::ranges::all_of(effects, [](auto* effect) { return ObjectTestFlag29(*effect); }) || IsBehindCamera(*bundle)) {
    bundle->flags |= kObjectFinished;
    return;
  }
  for (auto* const effect : effects) EffectSetDrift(*effect, drift);
  if (bundle->hasMatrix) FollowOwner(*bundle);
}

void EffectBundleDestroy(EffectBundle* bundle) {
  for (auto* const effect : bundle->Effects()) EffectStop(*effect, true);
  // An owner who releases the bundle himself finds his handle untouched here; null is for one that
  // ends by itself.
  if (bundle->handle && !(bundle->flags & kObjectReleased)) *bundle->handle = nullptr;
}

EffectBundle* Create(int32_t kind, const EffectBundleParams& params) {
  if (kind < 0 || kind >= kKinds) return nullptr;
  auto* const bundle = ObjectAlloc<EffectBundle>();
  if (!bundle) return nullptr;
  bundle->flags |= kObjectEndsWhenFinished;
  bundle->kind = kind;
  // Has to come before ObjectSetParams, which keeps what is left out, and that before the setup,
  // which reads the result.
  bundle->matrix = Matrix::Identity();
  ObjectSetParams(bundle, params);
  EffectBundleSetup(*bundle);
  bundle->update = EffectBundleUpdate;
  bundle->release = EffectBundleDestroy;
  return bundle;
}

}  // namespace

std::span<const ImpactKind> ImpactStandIns() { return kStandIns; }

DisplayObject* EffectBundleCreate(int32_t kind, const EffectBundleParams& params) { return Create(kind, params); }
void EffectBundleCreateInto(int32_t kind, const EffectBundleParams& params, Ptr<DisplayObject>& handle) {
  EffectBundle* const bundle = Create(kind, params);
  if (!bundle) return;
  bundle->handle = &handle;
  handle = bundle;
}

void ObjectSetParams(DisplayObject* object, const EffectBundleParams& params) {
  auto* const bundle = ObjectAs<EffectBundle>(object);
  if (!bundle) return;
  bundle->position = params.position.value_or(bundle->position);
  bundle->direction = params.direction.value_or(bundle->direction);
  bundle->matrix = params.matrix.value_or(bundle->matrix);
  // Once a bundle has had a matrix it never drifts again: a later call without one keeps the last
  // matrix.
  bundle->hasMatrix |= params.matrix.has_value();
  bundle->bundleFlags = params.flags;
}

}  // namespace title
