/*
 * Sets the global brightness of the picture for each frame, as an eye would adapt to it.
 * ExposureMeasureDraw stores the luminance of the picture, and the task's update moves the level
 * towards the scene's target with it, then multiplies by short-lived factors from glare and
 * flashes. All of it shares the `exposure` state, which starts afresh when the task is
 * initialized; measurements and flashes are dropped while the task isn't alive.
 */
#include "title/engine/screen_effects/exposure.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/render/global_color.h"
#include "title/engine/screen_effects/flash.h"
#include "title/engine/screen_effects/luminance.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

/// The eye before a glaring light: dazzled at first, then it gets used to it.
class Glare {
 public:
  float Update(const GlareParams& params, float angle);

 private:
  float strength_ = 0;
  float time_ = 0, step_ = 0;  ///< since when it glares, in frames; runs back when the light gets stronger at once
};

struct {
  float level = 1;
  float luminance = 0;  ///< of the picture, as it was measured last
  Glare glare;
  FlashingModels models;
  FlashingPoints points;
} exposure;

const Constant<float> kSlowRise{0x82001778, 0.05f}, kRecovery{0x8201E120, -0.2f};

// Counts in frames, so it is to be called once for each.
float Glare::Update(const GlareParams& params, float angle) {
  if (!params.isOn) {
    *this = {};
    return 1;
  }
  const float degrees = angle * kDegreesPerRadian;
  // 1 up to innerAngle, 0 from outerAngle on. With 10 and 30 degrees, an angle of 15 gives 0.75,
  // and a glareLevel of 3 then makes dazzled 1 + 0.75 x 2 = 2.5.
  const float strength = 1 - Saturate((degrees - params.innerAngle) / (params.outerAngle - params.innerAngle));
  const float rise = strength - std::exchange(strength_, strength);
  const float dazzled = 1 + strength * (params.glareLevel - 1), adapted = 1 + strength * (params.adaptedLevel - 1);
  if (dazzled <= 1) {
    time_ = step_ = 0;
  } else if (rise < kSlowRise) {
    step_ = 1;
  } else if (step_ > 0) {
    // A sudden rise takes back a fifth of the time: 50 frames become 40. If the rise goes on, the
    // same step of -10 is kept; once it slows, time runs forward again.
    step_ = time_ * kRecovery;
  }
  time_ += step_;
  if (time_ < 0) time_ = step_ = 0;
  // At time 0 the power is 1 and the result is all dazzled; params.time sets the pace towards
  // adapted.
  return std::lerp(dazzled, adapted, Saturate(1 - float(std::pow(+kApproachBase, -time_ / params.time * kFrameTime))));
}

/// How much is left of the light while something blinds the eye.
float MomentaryFactor(const SceneTone& tone) {
  ViewPush(kMainView);
  const float angle = VecAngleBetween(-ViewGetCameraMatrix().Column(2), LightGetParams(0).direction);
  const float glare = exposure.glare.Update(tone.glare, angle);
  const float model = exposure.models.Update(tone.modelFlash), point = exposure.points.Update(tone.pointFlash);
  ViewPop();
  // Brightening factors don't pile up: 1.5, 1.2 and 1 give 1.5, not 1.8. Darkening ones do: 0.5,
  // 0.8 and 1 give 0.4.
  return std::min(point * model * glare, std::max({glare, model, point}));
}

const Constant<float> kLeastForAdaptation{0x820019CC, 0.9f};
const Constant<float> kGreatestFall{0x8201E130, -0.05f}, kGreatestRise{0x8201A0E0, 0.03f};

/// Brings the level a step closer to where the picture has the luminance that it should have.
void Adapt(const SceneTone& tone) {
  const float missing = exposure.level * (tone.targetLuminance / exposure.luminance) - exposure.level;
  // Squared with its sign kept, so small errors are corrected gently. At level 1 and target 0.5, a
  // luminance of 0.625 misses -0.2 and steps -0.04; one of 0.4 would step 0.0625 and is held to
  // 0.03. Before the first measurement the luminance is 0, and the infinite step is held to 0.03
  // as well.
  const float step = std::abs(missing) * missing;
  exposure.level += step < kGreatestRise ? std::max(step, +kGreatestFall) : +kGreatestRise;
  exposure.level = std::min(std::max(exposure.level, +tone.lowestLevel), +tone.highestLevel);
}

float UpdateBrightness(const SceneTone& tone) {
  // Returns before the factors are updated, so glare and flashes stand still in this mode.
  if (PlayerIsSpecialMode()) return exposure.level = tone.specialModeLevel;
  const float factor = MomentaryFactor(tone);
  if (!tone.isAdaptive) return exposure.level = tone.fixedLevel * factor;
  // A short darkening to 0.9 or less holds the level, which would otherwise rise against it.
  if (factor > kLeastForAdaptation) Adapt(tone);
  // The factor stays out of the stored level here, unlike in the fixed case above.
  return exposure.level * factor;
}

void ExposureInit(void*) { exposure = {}; }
void ExposureUpdate(void*) {
  const float brightness = UpdateBrightness(Task55StateGetBlock().tone);
  GfxSetGlobalColor({brightness, brightness, brightness, 1});
}

}  // namespace

void ExposureTaskCreate() {
  TaskRecord* task = TaskCreateById(TaskId::Exposure, 0, TaskClass::Game);
  TaskSetCallbacks(task, {.init = ExposureInit, .update = ExposureUpdate});
  TaskSetRunsInPause(task, true);
}

void ExposureMeasureDraw() {
  const SceneTone& tone = Task55StateGetBlock().tone;
  if (TaskIsAliveById(TaskId::Exposure) && tone.isAdaptive) exposure.luminance = ExposureMeasure(tone.measureWeight);
}

void ScreenFxAddPoint(const Vec3& position, float frames, float radius) {
  if (frames != 0 && TaskIsAliveById(TaskId::Exposure)) exposure.points.Add({position, radius}, frames * kFrameTime);
}
void ExposureAddModel(uint32_t model) {
  if (model && TaskIsAliveById(TaskId::Exposure)) exposure.models.Add(model);
}

}  // namespace title
