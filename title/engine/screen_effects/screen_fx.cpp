/*
 * Queues requests for effects and runs them for their number of frames. A request waits in
 * `pending` until the task's update merges it into `running`, sorted by level; drawing then goes
 * through `running` twice, once for the effects that change the scene and once for the fades. The
 * programs of all kinds are created when the task starts, and its start also empties both queues,
 * so requests are refused while there is no task.
 */
#include "title/engine/screen_effects/screen_fx.h"

#include <algorithm>
#include <bitset>

#include "runtime/app/log.h"
#include "title/engine/core/containers.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/found/title_data.h"
#include "title/engine/math/color.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/gfx.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_quad.h"

namespace title {
namespace {

constexpr size_t kMaxRequests = 8;
constexpr int kLevels = 8;

bool ScreenFxFadeDraw(const ScreenFxRequest& request) {
  const auto& [from, to, layer] = request.Parameters<FadeParams>();
  // The first drawing has nothing elapsed and the last is one step short of the end: four frames
  // give 0, 1/4, 1/2 and 3/4. Store() keeps `frames` at 1 or more, so this can't divide by zero.
  const float elapsed = float(request.frames - request.framesLeft) / request.frames;
  Draw2DFullScreen(ColorLerp(from, to, elapsed), float(layer));
  // A fade covers the picture but doesn't bring the scene to the screen.
  return false;
}

// `draw` returns whether it brought the scene to the screen. Either function may be null.
struct KindFunctions {
  bool (*draw)(const ScreenFxRequest&) = nullptr;
  void (*update)(const ScreenFxRequest&) = nullptr;
};
KindFunctions FunctionsOf(int32_t kind) {
  switch (kind) {
    case kFxFocus:
      return {ScreenFxDepthBandDraw};
    case kFxTrail:
      return {ScreenFxTrailDraw};
    case kFxGlow:
      return {ScreenFxBlurChainDraw};
    case kFxSoften:
      return {ScreenFxFourTapDraw};
    case kFxLines:
      return {ScreenFxLinesDrawScene, ScreenFxLinesBuildScreen};
    case kFxGrade:
      return {ScreenFxGradeDraw};
    case kFxFade:
      return {ScreenFxFadeDraw};
    case kFxLens:
      return {ScreenFxTrailGradeDraw, ScreenFxLinesBuildPass};
  }
  return {};
}

// Warns once per kind, and only for those that the table says do something. The kind indexes the
// table, so its range must be checked before.
void ReportIfUnknown(int32_t kind) {
  static std::bitset<kScreenFxKindCount> reported;
  const ScreenFxKindEntry& entry = screenFxKinds[kind];
  if (FunctionsOf(kind).draw || !(entry.hasDraw || entry.hasUpdate) || reported[kind]) return;
  reported.set(kind);
  rex::Log("title").warn("Screen effects of kind {} can't be drawn", kind);
}

struct KindPrograms {
  uint32_t fragment[3], vertex;
  bool areWhole;  ///< all programs of the kind compile
};

struct {
  Vector<ScreenFxRequest> running, pending;
  KindPrograms programs[kScreenFxKindCount];
} screenFx;

ScreenFxRequest Store(const ScreenFxDesc& desc) {
  ScreenFxRequest request{desc};
  request.framesLeft = request.frames = std::max(+desc.frames, 1);
  return request;
}

/// While one waits, the effects that are added last for one frame.
bool IsCut(const ScreenFxRequest& request) { return request.kind == kFxCut || request.kind == kFxColorCut; }

int LevelOf(const ScreenFxRequest& request) { return screenFxKinds[request.kind].level; }

/// What is added takes the place of what runs of its kind.
void ScreenFxMerge() {
  auto& [running, pending, programs] = screenFx;
  // Counting down comes before the merge, so a new request keeps all its frames: one for a single
  // frame is drawn until the next update removes it.
  std::erase_if(running, [](ScreenFxRequest& request) { return --request.framesLeft <= 0; });
  // Only what ran before is searched for the same kind; requests that arrive together don't
  // replace each other.
  const size_t olderCount = running.size();
  for (const ScreenFxRequest& request : pending) {
    // What doesn't fit any more is dropped when `pending` is cleared.
    if (running.size() == kMaxRequests) break;
    const auto olderEnd = running.begin() + olderCount;
    const auto older =
        std::find_if(running.begin(), olderEnd, [&](const auto& other) { return other.kind == +request.kind; });
    if (older != olderEnd) {
      *older = request;
    } else {
      running.push_back(request);
    }
  }
  pending.clear();

  // Only levels 0 to 7 run.
  std::erase_if(running, [](const auto& request) { return LevelOf(request) < 0 || LevelOf(request) >= kLevels; });
  // Lower levels are drawn first; the stable sort keeps the order within a level.
  std::ranges::stable_sort(running, {}, LevelOf);
}

void ScreenFxTaskInit(void*) {
  screenFx = {};
  screenFx.running.reserve(kMaxRequests);
  screenFx.pending.reserve(kMaxRequests);
  for (int kind = 0; kind < kScreenFxKindCount; ++kind) {
    const ScreenFxKindEntry& entry = screenFxKinds[kind];
    KindPrograms& programs = screenFx.programs[kind];
    programs.areWhole = true;
    const auto create = [&](Ptr<const char> source, uint32_t target) {
      const uint32_t program = AreThere(source, 1) ? PassProgramCreate(source.get(), target) : 0;
      // A kind without a source simply has no program, which is fine; only a source that yields
      // none makes the kind unusable.
      if (source && !program) programs.areWhole = false;
      return program;
    };
    for (int i = 0; i < 3; ++i) programs.fragment[i] = create(entry.fragmentPrograms[i], kGfxFragmentProgram);
    programs.vertex = create(entry.vertexProgram, kGfxVertexProgram);
  }
}

void ScreenFxTaskUpdate(void*) {
  ScreenFxMerge();
  // The placeholder is added after the merge, so its level isn't checked, and the next merge
  // removes it.
  if (screenFx.running.empty()) screenFx.running.push_back(Store({.kind = kFxNone, .frames = 1}));
  for (const ScreenFxRequest& request : screenFx.running) {
    if (const auto update = FunctionsOf(request.kind).update) update(request);
  }
}

/// Whether all programs that the kind draws with compile. If one didn't, the scene would vanish.
bool HasPrograms(int32_t kind) {
  const auto areWhole = [](ScreenFxKind other) { return screenFx.programs[other].areWhole; };
  return screenFx.programs[kind].areWhole && (kind != kFxFocus || areWhole(kFxSoften)) &&
         (kind != kFxLens || (areWhole(kFxTrail) && areWhole(kFxGrade)));
}

/// Fades lie over the scene with the 2D elements; all others change it.
bool ScreenFxDraw(bool fades) {
  bool isSceneShown = false;
  for (const ScreenFxRequest& request : screenFx.running) {
    const auto draw = FunctionsOf(request.kind).draw;
    // `|=` calls `draw` for each effect, even after one has shown the scene; `||` would skip the
    // later ones.
    if (draw && (request.kind == kFxFade) == fades && HasPrograms(request.kind)) isSceneShown |= draw(request);
  }
  return isSceneShown;
}

void ScreenFxTaskDraw(void*) { ScreenFxDraw(true); }

void ScreenFxTaskDestroy(void*) {
  ScreenFxPackageRelease();
  RenderPassesTeardown();
}

}  // namespace

void ScreenFxTaskCreate() {
  TaskSetCallbacks(TaskCreateById(TaskId::ScreenEffects, 0, TaskClass::ScreenEffects),
                   {ScreenFxTaskInit, ScreenFxTaskUpdate, ScreenFxTaskDestroy, ScreenFxTaskDraw});
}

// The span looks into the list itself, so don't keep it beyond the next update.
std::span<const ScreenFxRequest> ScreenFxRunning() { return screenFx.running; }

PassPrograms ScreenFxPrograms(ScreenFxKind kind, int fragmentProgram, std::span<const PassConstant> constants) {
  const KindPrograms& programs = screenFx.programs[kind];
  return {programs.vertex, programs.fragment[fragmentProgram], constants};
}

PassPrograms ScreenFxFragmentProgram(ScreenFxKind kind, std::span<const PassConstant> constants) {
  return {.fragment = screenFx.programs[kind].fragment[0], .constants = constants};
}

bool ScreenFxAdd(const ScreenFxDesc& desc) {
  if (desc.kind <= kFxNone || desc.kind >= kScreenFxKindCount || !TaskFindById(TaskId::ScreenEffects)) return false;
  ReportIfUnknown(desc.kind);
  ScreenFxRequest request = Store(desc);
  // The order of waiting requests matters. With a glow and then a cut waiting, a new glow replaces
  // the first with all its frames, but a new soften passes the cut and gets one frame.
  for (ScreenFxRequest& other : screenFx.pending) {
    if (IsCut(other)) {
      request.frames = request.framesLeft = 1;
    } else if (other.kind == +desc.kind) {
      other = request;
      return true;
    }
  }
  // Replacing a waiting request works even when eight wait; only another entry is refused.
  if (screenFx.pending.size() == kMaxRequests) return false;
  screenFx.pending.push_back(request);
  return true;
}

void ScreenFxFade(uint32_t from, uint32_t to, int32_t frames, int32_t layer) {
  ScreenFxAdd(ScreenFxOf(kFxFade, FadeParams{from, to, uint32_t(layer)}, frames));
}

void ScreenFxDrawScene() {
  // If no effect brought the scene to the screen, a plain copy does.
  if (TaskFindById(TaskId::ScreenEffects) && !ScreenFxDraw(false)) RenderPassDrawScreenCopy();
}

}  // namespace title
