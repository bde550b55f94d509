/*
 * Does the work that bursts share: a first frame that makes effects through Show and ShowWave,
 * then updates that move them with the scenery and feed new particles into them. Drift returns the
 * displacement of this update, which StepPieces takes as an argument. FeedEmitters and StepPieces
 * give out particles only when IsTick sees a new whole number between previousTime and time, so
 * Advance has to run once in each update.
 */
#include "title/engine/effects/burst.h"

#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/effects/attached.h"
#include "title/engine/found/data_check.h"
#include "title/engine/math/rotation.h"
#include "title/engine/screen_effects/exposure.h"
#include "title/engine/world/stage_points.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

const DataCheck kCheck{[] {
  for (const AngleRanges* const ranges : {&fanAngles, &wideFanAngles}) {
    // Entry i holds i + 1 ranges, so a fan of 3 uses entry 2; FanAngles counts on the same rule.
    for (int i = 0; i < int(ranges->size()); ++i) KeepRecords((*ranges)[i], i + 1);
  }
}};

constexpr int kDriftPoint = 4;
constexpr int32_t kWave = 0;

const Constant<float> kFadeRate{0x82013CB8, 0.033333335f};
const Constant<float> kFlashTime{0x8200233C, 70}, kFlashRadius{0x82001FE0, 10};

}  // namespace

BurstFrame::BurstFrame(const Vec3& place) : place_(place) {
  ViewPush(kMainView);
  way_ = DirectionOf(place - ViewGetPosition());
  camera_ = ViewGetCameraMatrix();
  ViewPop();
}

// The count comes from data, so it is held to the size of the array: 12 would give 8.
int Burst::EmitterCount() const { return std::clamp(+Params().fanCount, 0, kEmitters); }
int Burst::PieceCount() const { return std::clamp(+Params().pieceCount, 0, kPieces); }

void Burst::Begin() {
  flags |= kObjectEndsWhenFinished;
  position += SpawnGetDrift(*this);
}
void Burst::Show(BurstEffect part, EffectKind effect, std::vector<EffectParams>& parts) {
  if (!parts.empty()) effects[part] = EffectCreateMulti(effect, kNoObjectList, parts);
  parts.clear();
}
void Burst::ShowWave() { AttachCreateInto(kWave, kNoObjectList, {.position = position}, wave); }

bool Burst::HasFinished() {
  if (!std::ranges::all_of(effects, ObjectTestFlag29)) return false;
  flags |= kObjectFinished;
  return true;
}

Vec3 Burst::Drift() {
  const Vec3 drift = SpawnGetDrift(*this);
  if (time > 0) {
    for (Emitter& emitter : emitters) emitter.position += drift;
  }
  const Vec3 speed = SpawnDriftSpeed(drift);
  for (DisplayObject* const effect : effects) EffectSetDrift(effect, speed);
  for (DisplayObject* const trail : trails) EffectSetDrift(trail, speed);
  AttachSetMotion(wave, speed);
  return drift;
}

void Burst::FeedEmitters() {
  const SpawnKindParams& params = Params();
  // At a time scale of 0.5 this lets every second update through, so the number of particles
  // follows the game's time and not the number of updates.
  if (!IsTick() || time < params.emissionStart || time > params.emissionEnd) return;
  for (int i = 0; i < EmitterCount(); ++i) {
    Emitter& emitter = emitters[i];
    // The jitter is drawn afresh and not stored, while the speed below is: two factors of 0.9
    // leave 0.81 of it.
    const float jitter = RandFloatRange(-params.emitterJitter, params.emitterJitter);
    Matrix turned = Matrix::Identity();
    MatrixApplyRotateY(turned, emitter.angles.y);
    MatrixApplyRotateX(turned, emitter.angles.x + jitter);
    const Vec3 way = turned.TransformVector({0, 0, -1});
    const Range& factors = params.emitterSpeedFactors;
    emitter.speed = RandFloatRange(emitter.speed * factors.low, emitter.speed * factors.high);
    const float size = emitter.speed * params.scale;
    emitter.position += way * (params.emitterStep * size);
    EffectApplyParams(effects[kFan], {.position = emitter.position,
                                      .direction = way * (params.emissionSpeed * params.scale),
                                      .pair = Vec2{size, size}});
  }
}

void Burst::StepPieces(const Vec3& drift, float fadeStart, int secondTrailInterval) {
  const SpawnKindParams& params = Params();
  // Gravity and drag count per second, velocity per frame, hence the two rates.
  const float rate = TimeScaleGet(), seconds = kFrameTime * rate;
  // Full until fadeStart, then down by a thirtieth per frame: 15 frames later it is 0.5, after 30
  // it is 0 and the trails get no more particles.
  const float level = time < fadeStart ? 1 : std::max(1 - kFadeRate * (time - fadeStart), 0.f);
  const bool feeds = IsTick() && level > 0;
  for (int i = 0; i < PieceCount(); ++i) {
    Piece& piece = pieces[i];
    piece.velocity.y -= seconds * params.gravity;
    piece.velocity -= piece.velocity * (params.drag * seconds);
    piece.position += piece.velocity * (params.scale * rate) + drift;
    if (!feeds) continue;
    const EffectParams here{.position = piece.position, .pair = Vec2{params.scale, params.scale}};
    EffectApplyParams(trails[0], here);
    // An interval of 3 feeds the second trail in frames 0, 3 and 6; it must not be 0.
    if (ToInt(time) % secondTrailInterval == 0) EffectApplyParams(trails[1], here);
  }
  EffectSetFloat(effects[kFan], level);
  for (DisplayObject* const trail : trails) EffectSetFloat(trail, level);
}

void Burst::Advance() {
  previousTime = time;
  time += TimeScaleGet();
}

void BurstFlash(const Vec3& place) { ScreenFxAddPoint(place, kFlashTime, kFlashRadius); }

void SpawnReleaseTrailFx6(Burst* burst) {
  for (DisplayObject* const trail : burst->trails) EffectStop(trail, true);
  for (DisplayObject* const effect : burst->effects) EffectStop(effect, true);
  AttachRelease(burst->wave);
}

Vec3 SpawnGetDrift(const SpawnObject& object) {
  const int32_t group = object.argument;
  return group >= 0 && group < kStagePointGroups ? StagePointGetFor(kDriftPoint, group) : StagePointGet(kDriftPoint);
}

// A displacement of 2 at a rate of 0.5 gives a speed of 4, which covers 2 again in that update. A
// rate of 0 would divide by zero.
Vec3 SpawnDriftSpeed(const Vec3& drift) {
  const float rate = TimeScaleGet();
  return rate > 0 ? drift * (1 / rate) : Vec3{};
}

Vec3 DirectionOf(const Vec3& vector) { return vector == Vec3{} ? Vec3{0, 1, 0} : Vec3Normalize(vector); }

// May hold fewer ranges than the kind asks for: a fanCount of 10 gives 8, and a missing list gives
// none, so callers have to go by the size of the span.
std::span<const Range> FanAngles(const AngleRanges& ranges, const SpawnKindParams& params) {
  const int32_t count = std::clamp<int32_t>(params.fanCount, 0, ranges.size());
  return count && ranges[count - 1] ? std::span(ranges[count - 1].get(), count) : std::span<const Range>{};
}

}  // namespace title
