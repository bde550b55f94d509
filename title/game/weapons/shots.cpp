/*
 * Keeps the shots of one stage in a fixed pool within a task's work and takes them from firing to
 * removal. A spawn fills a free record, links it in front of the older ones and lets the hook of
 * its kind finish it. Each frame the task updates the pool slot by slot: what was hit since the
 * last update is judged first, then the shot moves, and new hits are noted for the next update. A
 * removed shot leaves the list at once, but its slot may stay taken until its effect reports its
 * end.
 */
#include "title/game/weapons/shots.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/display_object.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/game/awards/option_queries.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/player/player.h"
#include "title/game/saves/options_record.h"
#include "title/game/saves/profile.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

constexpr int kShotCount = 512;
constexpr int kShotLight = 2;

// In the special mode.
constexpr float kPlayerTimeScale = 0.8f, kEnemyTimeScale = 0.4f;

constexpr int32_t kStrongDamage = 3, kWeakDamage = 2;
constexpr float kStrongReach = 1.5f;

// Depths from which on the second and the third model are shown.
constexpr float kFar = 120, kFarthest = 200;

/// What a difficulty makes of them.
struct EnemyLevel {
  // missileSpeed is for missiles alone, drift becomes the driftGain that steering uses, and damage
  // scales each enemy shot.
  f32 missileSpeed, drift, damage;
};
// The middle row changes nothing. Players' shots aren't scaled by this table at all.
constexpr EnemyLevel kLevels[] = {{0.85f, 1, 0.7f}, {0.9f, 1, 0.85f}, {1, 1, 1}, {1.1f, 1, 1.2f}, {1.2f, 1, 1.4f}};

// Records stay where they are in the array, so pointers to them hold until the slot is used again.
// The list from newest, and count with it, leaves out held records, though these still take up
// slots.
struct Task22Work {
  Task22Record records[kShotCount];
  Ptr<Task22Record> newest;
  s32 count;
  f32 playerTimeScale, enemyTimeScale;
  EnemyLevel level;
};
Task22Work* FindWork() { return TaskFindWork<Task22Work>(TaskId::Shots); }

// One common bit is enough: kPlayerShot matches the shots of either player.
bool Is(const Task22Record& record, uint32_t classes) { return (record.classes & classes) != 0; }
bool IsBeam(const Task22Record& record) { return (record.flags & kShotIsBeam) != 0; }

// It begins.

/// Shots that move with the stage are faster by the speed of who fires them.
void SetSpeed(Task22Record& record, const ShotKindEntry& kind) {
  record.speed = kind.speed;
  record.topSpeed = kind.topSpeed;
  record.reach = kind.reach;
  // Shots in other frames keep the plain values of their kind.
  if (ShotFrame{+record.frame} != ShotFrame::Stage) return;

  float own = 0;
  if (Is(record, kPlayerShot)) {
    own = PlayerGetSpeeds().fast;
    // Reach grows with the speed so that the flight lasts as long as before: 600 at a top speed of
    // 10 takes 60 frames, and with 5 more it becomes 900 at 15, again 60.
    if (kind.topSpeed > 0) record.reach += kind.reach / kind.topSpeed * own;
  } else if (!Is(record, kEnemyShot)) {
    record.speed = record.topSpeed = record.reach = 0;
  } else if (record.direction.z < 0) {
    // The direction is still the one in the world here, as Create turns it into the frame later.
    // Reach isn't stretched for enemies, so a faster shot uses it up sooner.
    own = Length(StageObjGetAnchorDefault(record.source).value_or(Vec3{}));
  }
  record.speed += own;
  record.topSpeed += own;
}

// Must follow SetSpeed, so that the longer reach also covers what the player's own speed has
// added. Damage is a whole number, and halving drops the rest: 5 becomes 2.
void ApplyOptions(Task22Record& record) {
  if (record.kind != kShotGun && record.kind != kShotGunFlownThrough) return;
  if (OptIsByte5Eq1()) {
    record.damage *= kStrongDamage;
    record.reach *= kStrongReach;
  } else if (OptIsByte5Eq2()) {
    record.damage /= kWeakDamage;
  }
}

void ApplyLevel(Task22Record& record, const EnemyLevel& level) {
  if (!Is(record, kEnemyShot)) return;
  // topSpeed and reach stay as they are. In the stage's frame the speed scaled here already
  // contains that of the source.
  if (Is(record, kMissileShot)) record.speed *= level.missileSpeed;
  record.damage = ToInt(float(record.damage) * level.damage);
  record.driftGain = level.drift;
}

/// Somewhere between its direction and any other.
Vec3 Scattered(const Vec3& direction, float scatter) {
  const float x = RandFloatRange(-1, 1), y = RandFloatRange(-1, 1), z = RandFloatRange(-1, 1);
  // The random part is brought to length 1 as well, so scatter alone sets its weight: 0.25 mixes
  // three parts of the direction with one part of chance.
  return Vec3Normalize(direction * (1 - scatter) + Vec3Normalize({x, y, z}) * scatter);
}

void SetDirection(Task22Record& record, const Vec3& direction) {
  record.localDirection = direction;
  record.angles = {};
  VecToAngles(direction, &record.angles);
}

void EnterFrame(Task22Record& record) {
  Task22RecInitFrame(record);
  if (ShotFrame{+record.frame} == ShotFrame::World) return;
  // The inverse can be used only after Task22RecInitFrame, since Create has cleared the record. A
  // shot in the world skips this, as its local values are the world's already.
  record.localPosition = record.previousPosition = record.frameInverse.TransformPoint(record.position);
  SetDirection(record, record.frameInverse.TransformVector(record.localDirection));
}

void Link(Task22Work& work, Task22Record& record) {
  // next leads to older shots, previous to newer ones. The new record's own previous is null
  // because Create has cleared it.
  record.next = work.newest;
  if (record.next) record.next->previous = &record;
  work.newest = &record;
  ++work.count;
}

/// A beam ends where it first meets something.
void CutBeam(Task22Record& record) {
  // Needs the world position and direction, so Task22RecUpdateWorld has to come first.
  const Vec3 start = record.worldPosition, end = start + record.worldDirection * (record.size + record.reach);
  const std::optional<Vec3> hit = CollideTestSegment(end, start);
  record.hitPoint = hit.value_or(end);
  if (!hit) return;
  record.reach = Length(*hit - start);
  // Keeps HasEnded from ending the beam by its reach before MeetScenery has reported the hit.
  record.meetsScenery = true;
}

Task22Record* Create(Task22Work& work, const Task22SpawnParams& params) {
  // Held records still have kShotInUse, so a slot whose effect is left over isn't given away.
  auto* const free = std::ranges::find_if(work.records, [](const auto& one) { return !(one.state & kShotInUse); });
  if (free == std::end(work.records)) return nullptr;
  Task22Record& record = *free;
  // Clears what the last shot in this slot left behind, such as links, hits and sounds. The
  // parameters must come after it, and before ShotKindOf, which goes by the record.
  record = {};
  static_cast<Task22SpawnParams&>(record) = params;
  record.state = kShotInUse | kShotIsNew;

  const ShotKindEntry& kind = ShotKindOf(record);
  record.damage = kind.damage;
  record.strength = kind.strength;
  record.size = kind.size;
  record.acceleration = kind.acceleration;
  SetSpeed(record, kind);
  ApplyOptions(record);
  ApplyLevel(record, work.level);

  record.localPosition = record.previousPosition = record.previousWorldPosition = record.position;
  const float scatter = record.scatter;
  SetDirection(record, scatter > kMathEpsilon ? Scattered(record.direction, scatter) : record.direction);
  // Taken before EnterFrame turns the direction into the frame. Steering compares its sign with
  // the way to the target to tell whether the shot still has it ahead.
  record.startDirectionZ = record.localDirection.z;
  record.accelerationVector = record.localDirection * record.acceleration;
  record.velocity = record.localDirection * record.speed;
  EnterFrame(record);
  Task22RecUpdateWorld(record);
  Link(work, record);
  if (IsBeam(record) && record.flags & kShotMeetsScenery) CutBeam(record);
  return &record;
}

// It ends.

void Unlink(Task22Work& work, Task22Record& record) {
  // The record's own links aren't cleared, so its next still leads to the older shot until the
  // slot is filled again.
  if (record.previous) record.previous->next = record.next;
  if (record.next) record.next->previous = record.previous;
  if (work.newest == &record) work.newest = record.next;
  --work.count;
}

void Free(Task22Record& record) {
  record.state &= ~(kShotInUse | kShotLingers | kShotEnds | kShotIsHeld);
  SndRelease(record.sound);
}

/// False when the record stays for its effect.
bool Remove(Task22Work& work, Task22Record& record) {
  // A held record has been unlinked before; doing so again would lower the count twice.
  if (record.state & kShotIsHeld) return false;
  // Runs before kShotLingers is read: if the effect ends within the hook, the record is freed
  // below and not held.
  if (const auto remove = ShotKindOf(record).remove) remove(record);
  Unlink(work, record);
  // FlyOn clears the target when a shot gives it up, so the counter isn't stepped twice for one
  // shot.
  const bool hasMissed = record.target != kNoTarget && !(record.hitsNow & kHitEntry) && Is(record, kPlayerShot);
  if (hasMissed) StageObjStepCounter(record.target, false);
  if (record.state & kShotLingers) {
    record.state |= kShotIsHeld;
    return false;
  }
  Free(record);
  return true;
}

// It flies.

float StepOf(const Task22Work& work, const Task22Record& record) {
  if (!PlayerIsSpecialMode()) return 1;
  // An enemy shot counts 0.4 frames per update in the special mode, so a lifetime of 60 lasts
  // about 150 updates.
  return Is(record, kPlayerShot) ? work.playerTimeScale : Is(record, kEnemyShot) ? work.enemyTimeScale : f32{1};
}

bool IsWornOut(const Task22Record& record) {
  // A lifetime of 0 means no limit, which is why it is tested before the age.
  return (record.lifetime > kMathEpsilon && record.age >= record.lifetime) || record.strength <= 0;
}

bool HasEnded(const Task22Record& record, const ShotKindEntry& kind) {
  // A hit with kHitAndGoesOn doesn't end the shot, whatever else it has hit in that update.
  const bool hasHit = record.hitsNow && !(record.hitsNow & kHitAndGoesOn) && !(kind.flags & (kShotIsMine | kShotStays));
  return hasHit || (record.travelled >= record.reach && !record.meetsScenery) || record.state & kShotEnds;
}

/// Which of its models is seen; -1 when it isn't in front of the camera.
int32_t DetailLevel(const Task22Record& record) {
  // The camera looks along negative z, so what lies in front has a positive depth. With all three
  // models, 100 gives 0, 150 gives 1 and 250 gives 2.
  const float depth = -ViewTransformPoint(record.worldPosition).z;
  if (!(depth > 0)) return -1;
  const auto& models = ShotModelOf(record).models;
  if (models[1] == kNoResource || depth < kFar) return 0;
  if (depth < kFarthest) return 1;
  return models[2] == kNoResource ? 0 : 2;
}

/// The next update sees what it has hit.
void MeetScenery(Task22Record& record) {
  if (!IsBeam(record)) {
    record.meetsScenery = Task22RecCollide(record);
  } else if (record.meetsScenery) {
    // The spot that CutBeam found moves with the stage while the beam is still on its way there.
    record.hitPoint += StagePointGet(ShotStagePoint(record));
    if (record.travelled < record.reach) return;
  }
  if (record.meetsScenery) Task22RecordSetFlags(record, kHitScenery);
}

void Update(Task22Work& work, Task22Record& record) {
  if (!(record.state & kShotInUse)) return;
  // The mark lasts through the whole first update and goes at the start of the second.
  if (record.updateCount > 0) record.state &= ~kShotIsNew;
  // Both have to be kept before the frame and the kind's hook move the shot, or its way in this
  // update would be lost.
  record.previousWorldPosition = record.worldPosition;
  record.previousPosition = record.localPosition;
  Task22RecUpdateFrame(record);
  record.step = StepOf(work, record);

  const ShotKindEntry& kind = ShotKindOf(record);
  if (record.hitsNow & kHitScenery && !IsBeam(record)) Task22RecImpact(record);
  // When Remove returns false the record is held for its effect, and the rest of the update still
  // runs for it.
  if (IsWornOut(record) && Remove(work, record)) return;
  if (kind.update) {
    kind.update(record);
    record.detailLevel = DetailLevel(record);
    // Enemy shots that are no longer in front of the camera are given up; those of players fly on.
    if (record.detailLevel < 0 && Is(record, kEnemyShot) && Remove(work, record)) return;
  }
  if (HasEnded(record, kind) && Remove(work, record)) return;

  // All checks above have read the hits by now. Whatever is set from here until the next update
  // counts for that one.
  record.hitsNow = 0;
  MeetScenery(record);
  if (record.sound && ProfileSoundSettingOff()) {
    SndSetPanFromPosition(record.sound, ViewTransformPoint(record.worldPosition));
  }
  // Age follows the slowed time, updateCount the real number of updates.
  record.age += record.step;
  ++record.updateCount;
}

// The task.

void Task22Init(Task22Work* work) {
  *work = {};
  // The cleared work would hold 0 here and stop all shots in the special mode.
  work->playerTimeScale = kPlayerTimeScale;
  work->enemyTimeScale = kEnemyTimeScale;
  // Read just once, so a changed level counts from the next start of the task. The remainder keeps
  // the index within the five rows: 5 would give row 0.
  work->level = kLevels[size_t(OptGetPlayLevel()) % std::size(kLevels)];
}

void Task22Update(Task22Work* work) {
  Matrix pose = Matrix::Identity();
  MatrixApplyTranslate(pose, GameStateGetPosition());
  MatrixApplyRotateY(pose, GameStateGetPoseAngles().y);
  ObjectListSetup(1, pose);
  // Goes by slot, not by age: a shot fired during this loop is updated in the same frame if its
  // slot comes later, otherwise in the next.
  for (Task22Record& record : work->records) Update(*work, record);
}

void Task22Draw(Task22Work* work) {
  MatrixPush();
  for (Task22Record& record : work->records) {
    const auto draw = ShotKindOf(record).draw;
    if (!(record.state & kShotInUse) || record.state & kShotIsHeld || !draw) continue;
    LightSelectPushSet(kShotLight);
    draw(record);
    LightSelectPop();
  }
  MatrixPop();
}

void Task22Destroy(Task22Work* work) {
  // Goes through the slots and not the list, which lacks the held records.
  for (Task22Record& record : work->records) {
    SndRelease(record.sound);
    SndRelease(record.loopSound);
  }
}

// Starts with the given record itself, so a search for the next one has to pass its next.
Task22Record* FirstOf(Task22Record* record, uint32_t classes) {
  while (record && !Is(*record, classes)) record = record->next;
  return record;
}

float ScaleOf(f32 Task22Work::*scale) {
  const Task22Work* const work = FindWork();
  // 1 without the task, so that callers can multiply by it unchecked.
  return work ? work->*scale : f32{1};
}

}  // namespace

void Task22Create(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById<Task22Work>(TaskId::Shots, TaskClass::Stage,
                                                      {Task22Init, Task22Update, Task22Destroy, Task22Draw});
  TaskSetRunFlags(task, runMode);
}

Task22Record* Task22Spawn(const Task22SpawnParams& params) {
  Task22Work* const work = FindWork();
  Task22Record* const record = work ? Create(*work, params) : nullptr;
  if (!record) return nullptr;
  // Comes last, when the record is linked and has its place in the world.
  if (const auto create = ShotKindOf(*record).create) create(*record);
  return record;
}

Task22Record* Task22FindRootByMask(uint32_t classes) {
  const Task22Work* const work = FindWork();
  return work ? FirstOf(work->newest, classes) : nullptr;
}
Task22Record* Task22FindChildByMask(const Task22Record& record, uint32_t classes) {
  return FirstOf(record.next, classes);
}

void Task22RemoveAll() {
  Task22Work* const work = FindWork();
  if (!work) return;
  for (Task22Record& record : work->records) {
    // Held ones pass through Remove unchanged. Shots whose effects linger become held here, so
    // their slots aren't free yet when this returns.
    if (record.state & kShotInUse) Remove(*work, record);
  }
}

void Task22RecEffectEnded(Task22Record* record) {
  Task22Work* const work = FindWork();
  // Compares the address before anything is read through it, as the effect may outlast the work
  // that its shot belonged to.
  const bool exists = work && record >= std::begin(work->records) && record < std::end(work->records);
  if (!exists || !(record->state & kShotLingers)) return;
  record->effect = nullptr;
  record->state &= ~kShotLingers;
  // A shot that still flies merely loses its effect. For a held one this was the last reason to
  // keep the slot.
  if (record->state & kShotIsHeld) Free(*record);
}

float Task22SetGetPlayerTimeScale() { return ScaleOf(&Task22Work::playerTimeScale); }
float Task22SetGetFloat() { return ScaleOf(&Task22Work::enemyTimeScale); }
float Task22SetGetDamageScale() {
  const Task22Work* const work = FindWork();
  return work ? work->level.damage : f32{1};
}

}  // namespace title
