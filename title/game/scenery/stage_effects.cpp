/*
 * Asks for the screen effects of the current environment in each update, and submits a flare in
 * the direction of its light or view. Both steps read the environment anew, so a change shows at
 * the next update.
 */
#include "title/game/scenery/stage_effects.h"

#include "title/engine/effects/flares.h"
#include "title/engine/found/data_check.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/world/player_flight.h"
#include "title/game/scenery/set_slot.h"

namespace title {
namespace {

const Constant<float> kSunDistance{0x82026708, 8000};

const DataCheck kCheck{[] {
  for (StageScreenFx& effects : stageScreenFx) KeepCounted(effects.count, effects.requests);
}};

}  // namespace

void StageObjScreenFxStep(StageObjMgrWork& work) {
  int32_t environment = 0;
  Task55StateGetBlock(&environment);
  // An environment without a row in the table leaves `screenFx` as it was and adds nothing.
  if (environment < 0 || environment >= int32_t(stageScreenFx.size())) return;
  work.screenFx = &stageScreenFx[environment];
  for (int32_t i = 0; i < work.screenFx->count; ++i) {
    // A copy, so that the size set below doesn't get into the table.
    ScreenFxDesc request = work.screenFx->requests[i];
    if (request.kind == kFxLens) {  // grows as long as the special mode lasts
      if (!PlayerIsSpecialMode()) {
        // Outside the special mode the phase returns to 0, so the next lens starts from size 0.
        work.screenFxPhase = 0;
        continue;
      }
      request.Parameters<LensParams>().size = work.screenFxPhase;
      work.screenFxPhase = work.screenFxPhase + 1;
    }
    ScreenFxAdd(request);
  }
}

void StageObjLightViewStep() {
  const Environment& environment = Task55StateGetBlock();
  if (!environment.hasLightView) return;
  const Vec3 direction = environment.viewsAlongSun ? LightGetParams(0).direction : environment.viewDirection;
  // A zero vector has no direction and can't be normalized.
  if (direction == Vec3{}) return;
  const auto& [size, intensity] = environment.lightViewParams;
  FlareSubmit(0, {.position = Vec3Normalize(direction) * kSunDistance, .intensity = intensity, .size = size});
}

}  // namespace title
