/*
 * Ties particles to display objects: creation takes a slot, puts an Effect object in front of it
 * and makes the first particles. The Effect keeps the parameters that new particles start from,
 * while the slot keeps the particles, the age and settings such as the drift. Applying parameters
 * can feed more particles; the update moves them on and marks the effect as finished once none is
 * left.
 */
#include "title/engine/effects/effect.h"

#include "title/engine/core/pause.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/effect_slots.h"
#include "title/engine/effects/hidden_effects.h"
#include "title/engine/effects/particle_styles.h"

namespace title {
namespace {

/// What is left out stays as it was.
void TakeParams(Effect& effect, const EffectParams& params) {
  effect.position = params.position.value_or(effect.position);
  effect.direction = params.direction.value_or(effect.direction);
  effect.strength = params.strength.value_or(effect.strength);
  effect.matrix = params.matrix.value_or(effect.matrix);
  effect.pair = params.pair.value_or(effect.pair);
  // Replaced, not merged: parameters without kEffectHidden show a hidden effect again.
  effect.effectFlags = params.flags;
}

/// New particles, as its owner wants them.
void Feed(const Effect& effect, bool isNew) {
  const EffectKindParams& kind = EffectGetKind(effect.Slot().kind);
  // Holding works for gated kinds alone, and those of them with startsAnyway still get particles
  // at creation.
  const bool holds = effect.effectFlags & kEffectHolds && kind.isGated && !(isNew && kind.startsAnyway);
  if (!holds) EffectSlotEmit(effect);
}

/// Stops at every whole number, because that is when new particles are made.
float NextAge(float age, float step) {
  // From 2.7 a step of 0.5 would lead to 3.2, so the age becomes 3 and goes on from there in the
  // next update. A step of 0 changes nothing.
  const float next = age + step, whole = std::trunc(age);
  return std::trunc(next) == whole ? next : whole + 1;
}

/// Frames that pass for it in each update. Without any it stays as it is, and whoever feeds it does so in vain.
float StepOf(const Effect& effect) { return effect.effectFlags & kEffectFixedStep ? 1 : TimeScaleGet(); }

void EffectObjectUpdate(Effect* effect) {
  EffectSlot& slot = effect->Slot();
  if (!slot.emissions && !slot.isStopped) return;  // it hasn't begun
  const float step = StepOf(*effect);
  if (step > 0) EffectUpdateParticles(*effect, step);
  slot.age = NextAge(slot.age, step);
  if (!slot.particles.empty() || effect->flags & kObjectFinished) return;
  effect->flags |= kObjectFinished;
  if (!slot.ended) return;
  effect->flags |= kObjectEndsWhenFinished;  // whoever is told forgets it
  slot.ended(slot.argument);
}

/// Whether the player sees it whatever he has left out: flames of engines, lights, open mines, distant clouds.
bool IsAlwaysSeen(int32_t kind) {
  // Goes by number, not by the order in the enum: 10 to 14, 18 to 26 and 73 to 76. A new kind with
  // a number in these ranges is seen as well.
  return (kind >= kEffectExhaust && kind <= kEffectDistantClouds) ||
         (kind >= kEffectRedLightInView && kind <= kEffectWhiteNightLight) ||
         (kind >= kEffectMineSparks && kind <= kEffectMineGlow);
}

void EffectObjectDraw(const Effect* effect) {
  const EffectSlot& slot = effect->Slot();
  if (effect->effectFlags & kEffectHidden || slot.particles.empty()) return;
  if (hiddenEffects.all && !IsAlwaysSeen(slot.kind)) return;
  EffectDrawSlot(slot);
}

void EffectObjectRelease(Effect* effect) { EffectSlotFree(effect->slot); }

}  // namespace

DisplayObject* EffectCreate(EffectKind kind, int32_t objectList, const EffectParams& params) {
  if (kind < 0 || kind >= kEffectKinds || objectList < kNoObjectList || objectList >= kObjectListCount) return nullptr;
  if (PauseIsActive()) return nullptr;
  const std::optional<int32_t> slot = EffectSlotTake(kind, objectList);
  if (!slot) return nullptr;
  auto* const effect = ObjectAlloc<Effect>();
  if (!effect) {
    // No object exists yet whose release would give the slot back.
    EffectSlotFree(*slot);
    return nullptr;
  }
  effect->slot = *slot;
  // Defaults come before TakeParams, which keeps what is left out, and the slot before Feed, which
  // reads the kind through it.
  effect->strength = 1;
  effect->matrix = Matrix::Identity();
  effect->pair = {1, 1};
  TakeParams(*effect, params);
  effect->update = EffectObjectUpdate;
  effect->draw = EffectObjectDraw;
  effect->release = EffectObjectRelease;
  Feed(*effect, true);
  return effect;
}

DisplayObject* EffectCreateMulti(EffectKind kind, int32_t objectList, std::span<const EffectParams> params) {
  if (params.empty()) return nullptr;
  auto* const effect = static_cast<Effect*>(EffectCreate(kind, objectList, params.front()));
  if (!effect) return nullptr;
  for (const EffectParams& next : params.subspan(1)) {
    // What is left out comes from the parameters before, not from the defaults: a strength in the
    // first holds until another gives its own.
    TakeParams(*effect, next);
    Feed(*effect, true);
  }
  return effect;
}

bool EffectApplyParams(DisplayObject* object, const EffectParams& params) {
  auto* const effect = ObjectAs<Effect>(object);
  if (!effect || PauseIsActive()) return false;
  TakeParams(*effect, params);
  EffectSlot& slot = effect->Slot();
  // The slot has its own matrix and intensity, which TakeParams doesn't reach. They are taken over
  // even when time stands still and no particles are made.
  slot.matrix = effect->matrix;
  if (params.strength) slot.intensity = *params.strength;
  if (StepOf(*effect) > 0) Feed(*effect, false);
  return true;
}

bool EffectApplyParamsMulti(DisplayObject* effect, std::span<const EffectParams> params) {
  bool areApplied = true;
  for (const EffectParams& next : params) areApplied &= EffectApplyParams(effect, next);
  return areApplied;
}

void EffectStop(DisplayObject* object, bool atOnce) {
  auto* const effect = ObjectAs<Effect>(object);
  if (!effect) return;
  if (atOnce) {
    Ptr<DisplayObject> handle = effect;
    return ObjectRelease(handle);
  }
  // Lets the update get past its first test, so that an effect which never made particles ends,
  // too.
  effect->Slot().isStopped = true;
  effect->flags |= kObjectEndsWhenFinished;
  if (!effect->Slot().particles.empty()) effect->flags &= ~kObjectFinished;  // it had ended once, and was fed again
}

void EffectRunFrame(DisplayObject* object) {
  auto* const effect = ObjectAs<Effect>(object);
  if (!effect) return;
  // The particles are moved right here, so no worker may still be busy with them.
  WorkerPoolWaitIdle();
  EffectObjectUpdate(effect);
  for (ParticleRecord* const particle : effect->Slot().particles) {
    // Takes the step that is still due and sets it to 0, so that the particle isn't moved by it
    // twice.
    if (const float step = std::exchange(particle->step, 0.f)) ParticleMove(*particle, step);
  }
}

bool EffectSetDrift(DisplayObject* object, const Vec3& drift) {
  const auto* const effect = ObjectAs<Effect>(object);
  if (effect) effect->Slot().drift = drift;
  return effect;
}
bool EffectSetWorldMotion(DisplayObject* object, bool drifts) {
  const auto* const effect = ObjectAs<Effect>(object);
  if (effect) effect->Slot().driftsWithScenery = drifts;
  return effect;
}
void EffectSetFloat(DisplayObject* object, float strength) {
  if (const auto* const effect = ObjectAs<Effect>(object)) effect->Slot().intensity = strength;
}
void EffectSetWords(DisplayObject* object, Fn<void(void*)> ended, void* argument) {
  const auto* const effect = ObjectAs<Effect>(object);
  if (!effect) return;
  // The update hands the argument back as it is, so what it points to must last until then.
  effect->Slot().ended = ended;
  effect->Slot().argument = argument;
}

}  // namespace title
