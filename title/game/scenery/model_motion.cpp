/*
 * Keeps an entry for each model whose textures move and advances their offsets at every update. A
 * model is drawn with its entry through a pair of callbacks: one sets offsets and color before the
 * draw, the other puts the defaults and the old color back. Models that follow the player are
 * drawn by the task itself, others when Task12DrawEntryModel is called. Entries have to be
 * activated first; calls for an unknown model, or without a living task, have no effect.
 */
#include "title/game/scenery/model_motion.h"

#include <algorithm>
#include <array>

#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"
#include "title/game/player/player.h"
#include "title/game/scenery/motion_tables.h"

namespace title {
namespace {

constexpr uint32_t kFirstOffsetConstant = 10;  // of vertex programs, one for each texture

struct Entry {
  s32 model;
  Ptr<const ModelMotion> motion;  ///< null: the entry is free
  Vec2 offsets[kMotionTextures];
  Vec4 color;
  Vec4 savedColor;  ///< the global one, while the model is drawn
  Vec3 scale, position;
};
using Entries = std::array<Entry, kModelMotionCount>;

/// Null for a model without an entry.
Entry* Find(int32_t model) {
  if (model == kNoResource || !TaskIsAliveById(TaskId::ModelEntries)) return nullptr;
  Entries& entries = *TaskFindWork<Entries>(TaskId::ModelEntries);
  // The motion is tested too, because a free entry is zeroed and would otherwise match model 0.
  const auto entry =
      std::ranges::find_if(entries, [model](const Entry& entry) { return entry.motion && entry.model == model; });
  return entry == entries.end() ? nullptr : &*entry;
}

/// How fast a texture moves while the player flies like this: `bank` goes from -1 to 1.
Vec2 Velocity(const TextureMotion& motion, float bank, float speed) {
  const Vec2& turned = bank > 0 ? motion.right : motion.left;
  const float part = std::abs(bank);
  // Blends by the bank: at 0.5 it is half straight and half right, at -1 all left.
  return (motion.straight * (1 - part) + turned * part) * (motion.followsSpeed ? speed : 1);
}

void Task12Update(Entries* entries) {
  const bool hasPlayer = TaskIsAliveById(TaskId::Players);
  const float throttle = hasPlayer ? PlayerGetThrottle() : 0, bank = hasPlayer ? PlayerGetBankPitch().bank : 0;
  for (Entry& entry : *entries) {
    if (!entry.motion) continue;
    // With fastest at 3, a throttle of 0.5 gives 2. Below 0 the factor is 1 + throttle, so -0.5
    // gives 0.5. Without players it stays 1.
    const float speed = 1 + throttle * (throttle > 0 ? entry.motion->fastest - 1 : 1);
    for (int i = 0; i < kMotionTextures; ++i) {
      entry.offsets[i] = entry.offsets[i] + Velocity(entry.motion->textures[i], bank, speed) * TimeScaleGet();
    }
  }
}

void SetOffset(int texture, const Vec2& offset) {
  GfxSetProgramParam4f(kGfxVertexProgram, kFirstOffsetConstant + texture, {offset.x, offset.y, 0, 0});
}

void Task12EntryPreDraw(Entry& entry) {
  for (int i = 0; i < kMotionTextures; ++i) SetOffset(i, entry.offsets[i]);
  entry.savedColor = RenderGetGlobalColor();
  RenderApplyColorMul(entry.color);
}
void Task12EntryPostDraw(const Entry& entry) {
  // The constants outlast the draw, so models without an entry would be drawn with shifted
  // textures if they weren't cleared.
  for (int i = 0; i < kMotionTextures; ++i) SetOffset(i, {0, 0});
  GfxSetGlobalColor(entry.savedColor);
}

/// The next model is drawn as the entry says.
void UseEntry(Entry& entry) {
  // The callbacks hold a reference, so the entry must stay in the task's work until the model has
  // been drawn.
  RenderSetPreDrawCallback([&entry] { Task12EntryPreDraw(entry); });
  RenderSetPostDrawCallback([&entry] { Task12EntryPostDraw(entry); });
}

void Task12Draw(Entries* entries) {
  const Vec3 player = GameStateGetPosition();
  for (Entry& entry : *entries) {
    if (!entry.motion || !(entry.motion->flags & kMotionFollowsPlayer)) continue;
    MatrixPushIdentity();
    MatrixTranslate(entry.position);
    // The height is left out: the model follows the player over the ground but doesn't climb with
    // him.
    MatrixTranslate({player.x, 0, player.z});
    MatrixScale(entry.scale);
    MatrixSubmit();
    // The mask holds for later draws as well, so it is set back to the main scene after this
    // model.
    RenderSetPassMask(1 << kSceneSky);
    UseEntry(entry);
    RenderDrawModelByIdAlpha(entry.model, true, 1);
    RenderSetPassMask(1 << kSceneMain);
    MatrixPop();
  }
}

}  // namespace

void Task12Create(uint32_t runMode) {
  TaskRecord* const task =
      TaskCreateById<Entries>(TaskId::ModelEntries, TaskClass::Game, {.update = Task12Update, .draw = Task12Draw});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
}

void Task12ActivateEntry(int32_t model) {
  if (model == kNoResource || !TaskIsAliveById(TaskId::ModelEntries) || Find(model)) return;
  // Takes the first row of the table that is free or already names this model. The row's index is
  // also the index of the entry.
  const auto motion = std::ranges::find_if(modelMotions, [model](const ModelMotion& motion) {
    return motion.model == kNoResource || motion.model == model;
  });
  if (motion == modelMotions.end()) return;
  // Claims a free row for good: releasing the entry leaves the table as it is, so the model finds
  // the same motion when it is activated again.
  motion->model = model;
  (*TaskFindWork<Entries>(TaskId::ModelEntries))[motion - modelMotions.begin()] = {
      .model = model, .motion = motion, .color = {1, 1, 1, 1}, .scale = {1, 1, 1}};
}

void Task12ReleaseEntry(int32_t model) {
  if (Entry* const entry = Find(model)) *entry = {};
}
void Task12ReleaseAllEntries() {
  if (TaskIsAliveById(TaskId::ModelEntries)) *TaskFindWork<Entries>(TaskId::ModelEntries) = {};
}

void Task12SetEntryScale(int32_t model, const Vec3& scale) {
  if (Entry* const entry = Find(model)) entry->scale = scale;
}
void Task12SetEntryAlpha(int32_t model, float alpha) {
  if (Entry* const entry = Find(model)) entry->color.w = alpha;
}
void Task12SetEntryOffset(int32_t model, const Vec3& offset) {
  if (Entry* const entry = Find(model)) entry->position = offset;
}

void Task12DrawEntryModel(int32_t model, float alpha) {
  Entry* const entry = Find(model);
  if (!entry) return;
  // The alpha stays in the entry and is multiplied into the global color just before the draw.
  entry->color.w = alpha;
  UseEntry(*entry);
  RenderDrawModelById(model);
}

}  // namespace title
