/*
 * Gives the record of a shot its glow, its smoke and its random tip offset when it starts, and
 * lets go of them when it ends. The init functions combine AttachGlow and AttachEffect as a kind
 * needs them. Smoke ties two lifetimes together: the record is marked as lingering, and the effect
 * is given Task22RecEffectEnded to call with that record.
 */
#include "title/core/random.h"
#include "title/effects/effect.h"
#include "title/gametasks/shot_kinds.h"
#include "title/models/model_objects.h"
#include "title/sound/sound.h"
#include "title/tasks/environment.h"
#include "title/transform/matrix_stack.h"

namespace title {
namespace {

constexpr float kTipOffsetScale = 4;
constexpr uint32_t kFirstPlayerGlow = 0x02250000, kSecondPlayerGlow = 0x02260000, kDimmedPart = 3;
constexpr int32_t kSmoke = 1, kSmokeInStage = 2;

bool IsPlayers(const Task22Record& record) { return (record.classes & kPlayerShot) != 0; }

void AttachGlow(Task22Record& record) {
  const ShotModelEntry& entry = ShotModelOf(record);
  uint32_t model = entry.glowModel, part = entry.glowPart;
  if (record.flags & kShotGlowsByPlayer && IsPlayers(record)) {
    model = record.classes & kFirstPlayerShot ? kFirstPlayerGlow : kSecondPlayerGlow;
    // For the first player this gives 0x02250000 | 3 = 0x02250003.
    part = model | kDimmedPart;
  }
  record.glow = ObjectCreateTypedA(model, part, {.scale = {1, 1, 1}, .level = Task55StateGetBlock().tone.fixedLevel});
}

/// The place of the tail, in the world with the stage, else in the shot's frame.
Vec3 TailOf(const Task22Record& record, bool isInWorld) {
  const ShotModelEntry& model = ShotModelOf(record);
  if (isInWorld) {
    MatrixPushLoad(record.frameMatrix);
  } else {
    MatrixPushIdentity();
  }
  MatrixTranslate(record.localPosition);
  MatrixRotateAngles(record.angles);
  // Comes after the rotation, so the offset runs along the shot's own z axis: scale 2 and
  // tipLength 3 move it by 6. Either branch above pushes once, which the one pop balances.
  MatrixTranslate({0, 0, model.scale.z * model.tipLength});
  const Vec3 tail = MatrixGetTranslation();
  MatrixPop();
  return tail;
}

/// The record stays until the effect has run out.
void AttachEffect(Task22Record& record) {
  const bool isInWorld = ShotFrame{+record.frame} == ShotFrame::Stage;
  EffectParams params{.position = TailOf(record, isInWorld)};
  if (IsPlayers(record)) params.flags = kEffectFixedStep;
  ObjectListSetup(1, record.frameMatrix);
  if (!isInWorld) {
    params.matrix = record.frameMatrix;
    if (IsPlayers(record)) params.direction = Vec3{0, 0, 1};
  }
  // Enemy shots get kSmoke even in the stage's frame.
  record.effect = EffectCreate(isInWorld && IsPlayers(record) ? kSmokeInStage : kSmoke, -1, params);
  // Must return before kShotLingers is set, since without an effect there is nothing to report its
  // end.
  if (!record.effect) return;
  record.state |= kShotLingers;
  EffectSetWords(record.effect, Task22RecEffectEnded, &record);
}

}  // namespace

void Task22KindInitFlyer(Task22Record& record) {
  Task22RecPlace(record);
  // The effect needs the record's position, angles and frame matrix, so these have to be set
  // before AttachEffect.
  AttachGlow(record);
  AttachEffect(record);
}
void Task22KindInitPlacedDeploy(Task22Record& record) {
  Task22RecPlace(record);
  AttachGlow(record);
}
void Task22KindInitDeploy(Task22Record& record) { AttachGlow(record); }
// Between -4 and 4; a random 0.5 gives 2.
void Task22KindInitTipOffset(Task22Record& record) { record.tipOffset = RandFloatRange(-1, 1) * kTipOffsetScale; }

void Task22KindDestroyEffect(Task22Record& record) {
  EffectStop(record.effect, false);
  ObjectRelease(record.glow);
  ObjectRelease(record.marker);
}
void Task22KindDestroyLoop(Task22Record& record) {
  ObjectRelease(record.glow);
  ObjectRelease(record.marker);
  SndRelease(record.loopSound);
}

}  // namespace title
