#include "title/engine/effects/effect_bundle.h"

#include <algorithm>
#include <array>
#include <numbers>
#include <vector>

#include "title/engine/effects/effect.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

struct Range {
  float low, high;
};

struct BundleKind {
  EffectKind ahead = kNoEffect;  ///< just in front of the place
  EffectKind beside = kNoEffect;
  Vec3 besideOffset{};
  // Particles that fly straight on, each at a speed of its own.
  EffectKind stream = kNoEffect;
  std::vector<Range> streamSpeeds{};
  // Particles that fly apart.
  EffectKind spread = kNoEffect;
  int32_t spreadCount = 0;
  float spreadAngle = 0;  ///< radians from one side to the other
  float spreadReach = 0;  ///< how far from the place they start
  float spreadSpeed = 0;
  float size = 1;
};

// How much kBundleGrows adds to the size.
constexpr float kGrowsFrom = 60, kGrowsTo = 600, kGrowth = 6;

BundleKind GunHit(EffectKind flash, EffectKind pieces, float size, int32_t count = 3) {
  return {.ahead = flash,
          .spread = pieces,
          .spreadCount = count,
          .spreadAngle = 2,
          .spreadReach = 0.3f,
          .spreadSpeed = 0.8f,
          .size = size};
}
BundleKind MissileHit(EffectKind cloud, EffectKind pieces, float size = 1.6f) {
  return {.ahead = kEffectSmallBlastFire,
          .beside = cloud,
          .besideOffset = {0, 2, 0},
          .stream = pieces,
          .streamSpeeds = {{0.5f, 0.8f}, {0.8f, 1.2f}, {1.2f, 1.6f}},
          .spread = pieces,
          .spreadCount = 12,
          .spreadAngle = 2.4f,
          .spreadReach = 1,
          .spreadSpeed = 1.6f,
          .size = size};
}

const std::array<BundleKind, 16> kKinds = [] {
  std::array<BundleKind, 16> kinds;
  // The player has to see past those on his own aircraft.
  kinds[kBundleOnHull] = GunHit(kEffectHitFlash, kEffectHitSparks, 0.5f);
  kinds[kBundleMissileOnHull] = MissileHit(kNoEffect, kEffectHitSparks, 0.35f);
  kinds[kBundleScrape] = GunHit(kEffectHitFlash, kEffectHitSparks, 0.4f);
  kinds[kBundlePlasma] = GunHit(kEffectHitPlasmaFlash, kEffectHitPlasma, 0.6f);

  kinds[kBundleOnWater] = {.ahead = kEffectWaterDrops, .beside = kEffectWaterFoam, .size = 0.6f};
  kinds[kBundleMissileOnWater] = {.ahead = kEffectWaterColumn, .beside = kEffectWaterFoam, .size = 1.2f};
  kinds[kBundleOnRock] = GunHit(kEffectHitDust, kEffectHitChips, 1, 9);
  kinds[kBundleOnEarth] = GunHit(kEffectHitDust, kEffectHitDust, 0.8f);
  kinds[kBundleMissileOnEarth] = MissileHit(kEffectHitDust, kEffectHitDust);
  kinds[kBundleOnIce] = GunHit(kEffectHitFrost, kEffectHitIceChips, 0.8f, 6);
  kinds[kBundleMissileOnIce] = MissileHit(kEffectHitFrost, kEffectHitIceChips);
  kinds[kBundleOnMetal] = GunHit(kEffectHitFlash, kEffectHitSparks, 0.9f, 8);
  kinds[kBundleMissileOnMetal] = MissileHit(kEffectHitSmoke, kEffectHitSparks);
  return kinds;
}();

struct EffectBundle : DisplayObject {
  static constexpr ObjectType kType = kObjectEffectBundle;

  const BundleKind& Kind() const { return kKinds[kind]; }

  s32 kind;
  u32 bundleFlags;  ///< EffectBundleFlag bits
  bool hasMatrix;
  Vec3 position, direction;
  Matrix matrix;
  Ptr<DisplayObject> stream, beside, ahead, spread, spreadSparks;
  Ptr<Ptr<DisplayObject>> handle;  ///< the owner's

  auto Effects() { return std::array{&stream, &beside, &ahead, &spread, &spreadSparks}; }
};

float SizeOf(const EffectBundle& bundle, const Vec3& place) {
  const float size = bundle.Kind().size;
  if (!(bundle.bundleFlags & kBundleGrows)) return size;
  const float distance = Length(ViewGetPosition() - place);
  return size * (1 + kGrowth * std::clamp((distance - kGrowsFrom) / (kGrowsTo - kGrowsFrom), 0.f, 1.f));
}

std::vector<EffectParams> MakeSpread(const EffectBundle& bundle) {
  const BundleKind& kind = bundle.Kind();
  const Vec3 place = bundle.matrix.TransformPoint(bundle.position);
  Vec3 angles{};
  VecToAngles(bundle.matrix.TransformVector(bundle.direction), &angles);
  const float size = SizeOf(bundle, place);
  std::vector<EffectParams> all;
  for (int i = 0; i < kind.spreadCount; ++i) {
    const float tilt = (RandFloat() - 0.5f) * kind.spreadAngle, roll = RandFloat() * 2 * std::numbers::pi_v<float>;
    Matrix turned = Matrix::Identity();
    MatrixApplyRotateY(turned, angles.y);
    MatrixApplyRotateX(turned, angles.x);
    MatrixApplyRotateZ(turned, roll);
    MatrixApplyRotateX(turned, tilt);
    const Vec3 way = turned.TransformVector({0, 0, -1});
    const float reach = kind.spreadReach * RandFloat();
    all.push_back({.position = place + way * reach,
                   .direction = way * (kind.spreadSpeed * RandFloatRange(0.5f, 1) * size),
                   .pair = Vec2{size, size}});
  }
  return all;
}

void EffectBundleSetup(EffectBundle& bundle) {
  const BundleKind& kind = bundle.Kind();
  const float length = Length(bundle.direction);
  const Vec3 way = length > 0 ? bundle.direction * (1 / length) : Vec3{};
  EffectParams params{
      .position = bundle.position, .direction = way, .matrix = bundle.matrix, .pair = Vec2{kind.size, kind.size}};
  if (kind.stream != kNoEffect) {
    std::vector<EffectParams> all;
    for (const auto& [low, high] : kind.streamSpeeds) {
      all.push_back(params);
      all.back().direction = way * (kind.size * RandFloatRange(low, high));
    }
    bundle.stream = EffectCreateMulti(kind.stream, kNoObjectList, all);
  }
  if (kind.ahead != kNoEffect) {
    constexpr float kSpeed = 0.1f;
    params.position = bundle.position + way;
    params.direction = way * kSpeed;
    bundle.ahead = EffectCreate(kind.ahead, kNoObjectList, params);
  }
  if (kind.beside != kNoEffect) {
    params.position = *params.position + kind.besideOffset;
    bundle.beside = EffectCreate(kind.beside, kNoObjectList, params);
  }
  if (kind.spread != kNoEffect) {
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
  const EffectParams params{.matrix = bundle.matrix, .flags = holds ? +kEffectHolds : 0u};
  for (DisplayObject* const effect : {+bundle.stream.get(), +bundle.beside.get(), +bundle.ahead.get()}) {
    EffectApplyParams(effect, params);
  }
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
  if (bundle->handle && !(bundle->flags & kObjectReleased)) *bundle->handle = nullptr;
}

EffectBundle* Create(int32_t kind, const EffectBundleParams& params) {
  if (kind < 0 || kind >= std::ssize(kKinds)) return nullptr;
  auto* const bundle = ObjectAlloc<EffectBundle>();
  if (!bundle) return nullptr;
  bundle->flags |= kObjectEndsWhenFinished;
  bundle->kind = kind;
  bundle->matrix = Matrix::Identity();
  ObjectSetParams(bundle, params);
  EffectBundleSetup(*bundle);
  bundle->update = EffectBundleUpdate;
  bundle->release = EffectBundleDestroy;
  return bundle;
}

}  // namespace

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
  bundle->hasMatrix |= params.matrix.has_value();
  bundle->bundleFlags = params.flags;
}

}  // namespace title
