/*
 * Animates and draws a group of lights that belongs to one part of a record. The first update
 * allocates a scale, a rate and a timer for each light; later ones compute the scales, and drawing
 * uses them as opacity. The state lives in the record, so a null array of scales means that the
 * group has not begun, and drawing then does nothing.
 */
#include "title/game/scenery/light_groups.h"

#include <span>

#include "title/engine/core/memory.h"
#include "title/engine/effects/scene_pictures.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"
#include "title/game/scenery/part_kinds.h"

namespace title {
namespace {

const Constant<float> kRate{0x82013CB8, 1 / 30.f};
const Constant<float> kPulseLength{0x82002380, 30};
constexpr int32_t kPulsePause = 60, kPulseEnd = 30;
constexpr int kLayer = 15;

std::span<const StageObjGroupLight> LightsOf(const StageObjPart& part) {
  return {static_cast<const StageObjGroupLight*>(part.entry.data.get()), size_t(part.entry.count)};
}

void Begin(const StageObjPart& part) {
  StageObjRecord& record = part.record;
  const std::span lights = LightsOf(part);
  for (Ptr<f32>* const values : {&record.groupScales, &record.groupRates, &record.groupTimers}) {
    *values = MemNewArray<f32>(lights.size());
  }
  for (size_t i = 0; i < lights.size(); ++i) {
    record.groupScales[i] = 0;
    record.groupRates[i] = kRate;
    record.groupTimers[i] = lights[i].start;
  }
}

void Grow(StageObjRecord& record, size_t i) {
  f32 &scale = record.groupScales[i], &rate = record.groupRates[i], &timer = record.groupTimers[i];
  // The start value is a delay in updates that runs out once. After it the scale climbs by 1/30 to
  // 1, turns, falls to 0 and turns again.
  if (timer > 0) {
    timer = timer - 1;
    scale = 0;
    return;
  }
  scale = scale + rate;
  if (scale > 0 && scale < 1) return;
  // The scale is set exactly to the limit before the rate is reversed, so overshoot doesn't add
  // up.
  scale = scale > 0 ? 1 : 0;
  rate = -rate;
}

float PulseAt(float time) {
  // A pulse repeats after 60 frames: it starts at 1, is 0.5^4 = 0.0625 at frame 15, and stays 0
  // from frame 30 on.
  const int32_t frame = ToInt(time) % kPulsePause;
  if (frame > kPulseEnd) return 0;
  const float part = (kPulseLength - float(frame)) * kRate;
  return part * part * (part * part);
}

}  // namespace

void StageObjPartGroupUpdate(const StageObjPart& part, DisplayObject*) {
  StageObjRecord& record = part.record;
  if (!record.groupScales) return Begin(part);
  const std::span lights = LightsOf(part);
  for (size_t i = 0; i < lights.size(); ++i) {
    // The first light's mode decides for the whole group.
    switch (lights[0].mode) {
      case kGroupGrows:
        Grow(record, i);
        break;
      case kGroupPulses:
        // The timer isn't counted down here: its start value shifts the light's pulse against the
        // part's clock.
        record.groupScales[i] = PulseAt(record.groupTimers[i] + record.partClock);
        break;
      default:
        record.groupScales[i] = 1;
    }
  }
}

void StageObjPartGroupDraw(const StageObjPart& part) {
  if (!part.record.groupScales) return;
  const std::span lights = LightsOf(part);
  MatrixPushLoad(ViewGetViewMatrix());
  MatrixMultiply(part.record.matrix);
  for (size_t i = 0; i < lights.size(); ++i) {
    const StageObjGroupLight& light = lights[i];
    if (light.picture >= groupPictures.size()) continue;
    ObjectManagerUseSlot(groupPictures[light.picture],
                         {.center = MatrixTransformPoint(light.position),
                          .size = light.size,
                          .color = {1, 1, 1, part.record.groupScales[i] * part.level}},
                         kLayer);
  }
  MatrixPop();
}

}  // namespace title
