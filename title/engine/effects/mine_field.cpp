// The field of an open mine: a glow within a ring, where light flickers and sparks jump. Its owner may carry it along,
// lets it fade, and ends it.
#include <algorithm>
#include <optional>

#include "title/engine/core/time_scale.h"
#include "title/engine/effects/burst.h"
#include "title/engine/screen_effects/exposure.h"

namespace title {
namespace {

enum Part { kSparks, kCore, kGlow, kRing, kParts };
constexpr EffectKind kEffects[kParts] = {kEffectMineSparks, kEffectMineCore, kEffectMineGlow, kEffectMineRing};

constexpr float kPlace = 1.5f;  ///< away from the camera
constexpr Range kSizes{0.8f, 1.2f}, kAside{-10, 10}, kAbove{-7, 7};
constexpr float kFlashTime = 70, kFlashRadius = 10;  // frames, metres
constexpr float kFadeRate = 0.033f, kQuickFadeRate = 0.1f;
constexpr float kLastTime = 240, kFlicker = 0.5f;

struct MineField : SpawnObject {
  Ptr<DisplayObject> parts[kParts];
  f32 time, previousTime;
  f32 level;
  SpawnFade fade;

  std::optional<Matrix> Carrier() const { return hasMatrix ? std::optional(matrix) : std::nullopt; }
  float Size() const { return SpawnMeasureOf(*this).scale; }
};

bool BurstKindInit(MineField* field) {
  field->level = 1;
  const Vec3 place = BurstFrame(field->position).Behind(kPlace);
  const float size = field->Size();
  EffectParams params{.position = place, .matrix = field->Carrier(), .pair = Vec2{size, size}};
  const auto show = [&](Part part) { field->parts[part] = EffectCreate(kEffects[part], kNoObjectList, params); };
  show(kGlow);
  show(kRing);
  // Glow and ring are made at `place`; core and sparks start without a position and get theirs
  // from FeedCore and FeedSparks.
  params.position.reset();
  show(kCore);
  const float sparkSize = size * RandomIn(kSizes);
  params.pair = Vec2{sparkSize, sparkSize};
  show(kSparks);
  // For a carried field `place` is relative to the carrier, so the flash needs it transformed
  // first.
  ScreenFxAddPoint(field->hasMatrix ? field->matrix.TransformPoint(place) : place, kFlashTime, kFlashRadius);
  return true;
}

void FeedCore(MineField& field, int32_t frame) {
  DisplayObject* const core = field.parts[kCore];
  // The core is placed anew at frames 0, 6, 15, 21, 30 and so on. In between it merely flickers:
  // about half of those frames, by chance, have half the strength, so a level of 0.8 gives 0.8 or
  // 0.4.
  if (frame % 15 == 0 || frame % 15 == 6) {
    const float size = field.Size();
    EffectApplyParams(core, {.position = field.position, .strength = field.level, .pair = Vec2{size, size}});
  } else if (core) {
    const float flicker = RandFloat() < kFlicker ? kFlicker : 1;
    EffectApplyParams(core, {.strength = field.level * flicker, .flags = kEffectHolds});
  }
}

void FeedSparks(MineField& field, int32_t frame) {
  // The gaps are uneven, and the row starts over after 32 frames: 24, 29, 32, 38.
  constexpr int32_t kFrames[] = {0, 6, 12, 18, 24, 29};
  if (std::ranges::find(kFrames, frame % 32) == std::end(kFrames)) return;
  const float x = RandomIn(kAside), y = RandomIn(kAbove), size = field.Size() * RandomIn(kSizes);
  EffectApplyParams(field.parts[kSparks],
                    {.position = field.position + Vec3{x, y, 0}, .strength = field.level, .pair = Vec2{size, size}});
}

void BurstKindUpdate(MineField* field) {
  if (std::ranges::all_of(field->parts, ObjectTestFlag29)) return;
  // A carried field gets its movement from the matrix, so its position stays. A free one adds the
  // drift to its position, where later cores and sparks are placed.
  if (field->hasMatrix) {
    for (DisplayObject* const part : field->parts) {
      EffectApplyParams(part, {.matrix = field->matrix, .flags = kEffectHolds});
    }
  } else {
    const Vec3 drift = SpawnGetDrift(*field);
    if (field->time > 0) field->position += drift;
    for (DisplayObject* const part : field->parts) EffectSetDrift(part, SpawnDriftSpeed(drift));
  }
  if (field->fade != SpawnFade::Stays) {
    const float rate = field->fade == SpawnFade::Slowly ? kFadeRate : kQuickFadeRate;
    // The rate counts by update, whatever the time scale: slowly, a level of 1 reaches 0 in the
    // 31st update. It falls before the feeding below, which uses the new level.
    field->level = std::max(field->level - rate, 0.f);
    for (DisplayObject* const part : field->parts) EffectSetFloat(part, field->level);
  }
  const int32_t frame = ToInt(field->time);
  // At a time scale of 0.5 two updates can share a whole frame, and the second must not feed the
  // effects again. From 240 on nothing new is fed, but moving and fading go on.
  if (frame != ToInt(field->previousTime) && field->time < kLastTime) {
    FeedCore(*field, frame);
    FeedSparks(*field, frame);
  }
  field->previousTime = field->time;
  field->time += TimeScaleGet();
}

void SpawnReleaseSlots4(MineField* field) {
  for (Ptr<DisplayObject>& part : field->parts) ObjectRelease(part);
}

// What the move leaves out stays as it was. hasMatrix isn't touched, so a move can't turn a
// drifting field into a carried one.
void MineFieldMove(MineField* field, const SpawnMove& move) {
  field->position = move.position.value_or(field->position);
  field->direction = move.direction.value_or(field->direction);
  field->matrix = move.matrix.value_or(field->matrix);
  field->fade = move.fade.value_or(field->fade);
}

}  // namespace

const SpawnKind kMineField{BurstKindInit, BurstKindUpdate, nullptr, SpawnReleaseSlots4, MineFieldMove};

}  // namespace title
