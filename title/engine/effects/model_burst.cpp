// Bursts around a model that plays its animation.
#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/burst.h"
#include "title/engine/math/matrix.h"

namespace title {
namespace {

// Other names for slots that Burst already has. The model takes the slot of kFan, so a burst can't
// hold both.
constexpr BurstEffect kModel = kFan, kFire = kSpray, kFlash = kFront;
constexpr int32_t kLayer = 21;

bool SpawnInitModelEffects(Burst* burst) {
  burst->flags |= kObjectEndsWhenFinished;
  const auto& params = SpawnParamsOf<ModelBurstParams>(*burst);
  // params.scale enlarges model, fire and flash alike, while modelScale and the two sizes set
  // their proportions: a modelScale of 1.5 and a scale of 2 give the model 3.
  const Matrix place = MatrixPlace(burst->position, {}, params.modelScale * params.scale);
  burst->effects[kModel] = ObjectCreateModelValue(params.model, place, kModelObjectDrifts, burst->argument, kLayer);
  const auto show = [&](BurstEffect part, EffectKind effect, const Vec2& size) {
    burst->effects[part] =
        EffectCreate(effect, kNoObjectList, {.position = burst->position, .pair = size * params.scale});
  };
  show(kFire, kEffectLargeBlastFire, params.fireSize);
  show(kFlash, kEffectBlastFlash, params.flashSize);
  burst->ShowWave();
  BurstFlash(burst->position);
  return true;
}

void SpawnUpdateStagePointFx(Burst* burst) {
  if (!burst->HasFinished()) burst->Drift();
}

// The model's slot is released here, before the burst goes on to SpawnReleaseTrailFx6.
void SpawnReleaseSlotFx1Fx3(Burst* burst) {
  ObjectRelease(burst->effects[kModel]);
  SpawnReleaseTrailFx6(burst);
}

}  // namespace

const SpawnKind kModelBurst{SpawnInitModelEffects, SpawnUpdateStagePointFx, nullptr, SpawnReleaseSlotFx1Fx3};

}  // namespace title
