// Water that something stirs up. Its owner may carry it along, lets it fade, and ends it.
#include <algorithm>
#include <optional>

#include "title/engine/core/time_scale.h"
#include "title/engine/effects/burst.h"
#include "title/engine/screen_effects/exposure.h"

namespace title {
namespace {

// Indexes both kEffects and Splash::parts, so the order here has to match the list of effects.
enum Part { kColumn, kDrops, kMist, kFoam, kParts };
constexpr EffectKind kEffects[kParts] = {kEffectWaterColumn, kEffectWaterDrops, kEffectWaterMist, kEffectWaterFoam};

constexpr float kPlace = 1.5f;  ///< away from the camera
constexpr Range kSizes{0.8f, 1.2f}, kAside{-10, 10}, kAbove{-2, 2};
constexpr float kFlashTime = 70, kFlashRadius = 10;  // frames, metres
constexpr float kFadeRate = 0.033f, kQuickFadeRate = 0.1f;
constexpr float kLastTime = 240, kFlicker = 0.5f;

// Init sets only the level and the parts. The times start out equal, so the first update doesn't
// stir anything yet.
struct Splash : SpawnObject {
  Ptr<DisplayObject> parts[kParts];
  f32 time, previousTime;
  f32 level;
  SpawnFade fade;

  std::optional<Matrix> Carrier() const { return hasMatrix ? std::optional(matrix) : std::nullopt; }
  float Size() const { return SpawnMeasureOf(*this).scale; }
};

// Mist and foam are placed a little behind the splash. The position is then cleared, so drops and
// column start without one and get it from the stirring later. show reads params at the time of
// each call, which makes the order of these lines matter.
bool BurstKindInit(Splash* splash) {
  splash->level = 1;
  const Vec3 place = BurstFrame(splash->position).Behind(kPlace);
  const float size = splash->Size();
  EffectParams params{.position = place, .matrix = splash->Carrier(), .pair = Vec2{size, size}};
  const auto show = [&](Part part) { splash->parts[part] = EffectCreate(kEffects[part], kNoObjectList, params); };
  show(kMist);
  show(kFoam);
  params.position.reset();
  show(kDrops);
  const float columnSize = size * RandomIn(kSizes);
  params.pair = Vec2{columnSize, columnSize};
  show(kColumn);
  // With a carrier the place is relative to it, and has to be transformed for the screen effect.
  ScreenFxAddPoint(splash->hasMatrix ? splash->matrix.TransformPoint(place) : place, kFlashTime, kFlashRadius);
  return true;
}

void StirDrops(Splash& splash, int32_t frame) {
  DisplayObject* const drops = splash.parts[kDrops];
  // True for frames 15, 21, 30, 36 and so on, when the drops get their place and size anew. In
  // between, their strength is halved about every other time.
  if (frame % 15 == 0 || frame % 15 == 6) {
    const float size = splash.Size();
    EffectApplyParams(drops, {.position = splash.position, .strength = splash.level, .pair = Vec2{size, size}});
  } else if (drops) {
    const float flicker = RandFloat() < kFlicker ? kFlicker : 1;
    EffectApplyParams(drops, {.strength = splash.level * flicker, .flags = kEffectHolds});
  }
}

void StirColumn(Splash& splash, int32_t frame) {
  // Within each 32 frames the column moves to a new random spot at these six, up to 10 to the side
  // and 2 up or down.
  constexpr int32_t kFrames[] = {0, 6, 12, 18, 24, 29};
  if (std::ranges::find(kFrames, frame % 32) == std::end(kFrames)) return;
  const float x = RandomIn(kAside), y = RandomIn(kAbove), size = splash.Size() * RandomIn(kSizes);
  EffectApplyParams(splash.parts[kColumn],
                    {.position = splash.position + Vec3{x, y, 0}, .strength = splash.level, .pair = Vec2{size, size}});
}

void BurstKindUpdate(Splash* splash) {
  // Parts that are gone count as finished. From then on nothing moves or fades, and the splash
  // waits for its owner to release it.
  if (std::ranges::all_of(splash->parts, [](DisplayObject* part) { return ObjectTestFlag29(part); })) return;
  // A carried splash passes its matrix on to the parts and doesn't drift. A free one moves its own
  // position, which the stirring uses, and gives the parts a matching speed.
  if (splash->hasMatrix) {
    for (DisplayObject* const part : splash->parts) {
      EffectApplyParams(part, {.matrix = splash->matrix, .flags = kEffectHolds});
    }
  } else {
    const Vec3 drift = SpawnGetDrift(*splash);
    if (splash->time > 0) splash->position += drift;
    for (DisplayObject* const part : splash->parts) EffectSetDrift(part, SpawnDriftSpeed(drift));
  }
  if (splash->fade != SpawnFade::Stays) {
    // Taken off once per update, whatever the time scale: a level of 1 is gone after 31 updates
    // when slow and about 10 when quick.
    const float rate = splash->fade == SpawnFade::Slowly ? kFadeRate : kQuickFadeRate;
    splash->level = std::max(splash->level - rate, 0.f);
    for (DisplayObject* const part : splash->parts) EffectSetFloat(part, splash->level);
  }
  const int32_t frame = ToInt(splash->time);
  // Stirs at most once for a whole frame. At a time scale of 0.5 two updates share one, and
  // without this test both would stir. After 240 frames it stops, while moving and fading go on.
  if (frame != ToInt(splash->previousTime) && splash->time < kLastTime) {
    StirDrops(*splash, frame);
    StirColumn(*splash, frame);
  }
  splash->previousTime = splash->time;
  splash->time += TimeScaleGet();
}

void SpawnReleaseSlots4(Splash* splash) {
  for (Ptr<DisplayObject>& part : splash->parts) ObjectRelease(part);
}

// Only stores the values; the next update passes them on to the parts.
void SplashMove(Splash* splash, const SpawnMove& move) {
  splash->position = move.position.value_or(splash->position);
  splash->direction = move.direction.value_or(splash->direction);
  splash->matrix = move.matrix.value_or(splash->matrix);
  splash->fade = move.fade.value_or(splash->fade);
}

}  // namespace

// There is no draw function, as the splash shows itself only through its parts.
const SpawnKind kSplash{BurstKindInit, BurstKindUpdate, nullptr, SpawnReleaseSlots4, SplashMove};

}  // namespace title
