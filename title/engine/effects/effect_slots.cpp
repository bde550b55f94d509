/*
 * Hands out the places where effects live, from a fixed array, and once in a frame starts the work
 * that moves particles. EffectSystemInit has to run first: it empties the slots and builds the
 * quad pictures that EffectGetPictures then hands out. An Effect finds its slot by index, and the
 * slot stays taken until EffectSlotFree or the next EffectSystemInit.
 */
#include "title/engine/effects/effect_slots.h"

#include <algorithm>
#include <array>

#include "title/engine/core/pause.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

std::array<EffectSlot, 600> slots;

// Puts all but the vector's memory back to the defaults, isUsed included, so this is also what
// makes a slot free.
void Clear(EffectSlot& slot) {
  Vector<ParticleRecord*> room = std::move(slot.particles);  // it is never given back
  room.clear();
  slot = {.particles = std::move(room)};
}

class ParticleUpdateJob : public WorkerJob {
 public:
  explicit ParticleUpdateJob(int half) : half_(half) {}
  void Run() override { ParticleUpdateAll(half_); }

 private:
  const int half_;
};
ParticleUpdateJob jobs[] = {ParticleUpdateJob(0), ParticleUpdateJob(1)};

uint32_t frame = 0;
float viewRoll = 0;

// Spans from EffectGetPictures point into these, so they hold only until EffectSystemInit fills
// them again.
Vector<QuadPicture> pictures[kEffectKinds];

void PreparePictures(int32_t number) {
  const EffectKindParams& kind = EffectGetKind(number);
  pictures[number].clear();
  for (int32_t i = 0; i < kind.pictures.count; ++i) {
    const int32_t first = kind.pictures[i], second = i < kind.secondPictures.count ? kind.secondPictures[i] : kNoImage;
    pictures[number].push_back(QuadPictureMake(kind.drawFlags, first, second));
  }
}

}  // namespace

EffectSlot& Effect::Slot() const { return slots[slot]; }

std::optional<int32_t> EffectSlotTake(int32_t kind, int32_t objectList) {
  const auto slot = std::ranges::find(slots, false, &EffectSlot::isUsed);
  if (slot == slots.end()) return std::nullopt;
  slot->isUsed = true;
  slot->kind = kind;
  slot->objectList = objectList;
  return slot - slots.begin();
}

void EffectSlotFree(int32_t slot) {
  // The particles go back first, because Clear only forgets the pointers to them.
  std::ranges::for_each(slots[slot].particles, ParticleFree);
  Clear(slots[slot]);
}

void EffectSystemInit() {
  WorkerPoolWaitIdle();  // the last scene may have left them at work
  ParticleFreeAll();
  for (EffectSlot& slot : slots) {
    Clear(slot);
    slot.particles.reserve(kEffectParticles);
  }
  for (int32_t kind = 0; kind < kEffectKinds; ++kind) PreparePictures(kind);
  frame = 0;
}

void EffectFrameUpdate() {
  if (!PauseIsActive()) ++frame;
  viewRoll = ViewGetRotation().z;
  if (!ParticleCount()) return;
  // The queue gets pointers, so the jobs have to outlive this call.
  for (ParticleUpdateJob& job : jobs) WorkerQueuePush(0, &job);
  WorkerPoolKick();
}

std::span<const QuadPicture> EffectGetPictures(int32_t kind) { return pictures[kind]; }
float EffectGetViewRoll() { return viewRoll; }
uint32_t EffectGetFrame() { return frame; }

}  // namespace title
