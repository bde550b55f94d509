/*
 * Runs the credits as one task: it loads the banks, starts the stage with its scene and music,
 * lays the end sprite over it and kills itself when that is done or somebody cancels. The phase in
 * SequenceWork leads from one update to the next. The banks taken in SequenceTaskInit are given
 * back in SequenceTaskDestroy, so both must go through the same list.
 */
#include "title/game/cutscenes/sequence_task.h"

#include <algorithm>

#include "title/engine/animation/model_manager.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/input/pad.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/screen_banks.h"
#include "title/engine/widgets/indicator.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/saves/profile.h"
#include "title/game/scenery/model_motion.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("RCPO");
constexpr ScreenBanks kBanks{.images = 12, .sprites = 10};

constexpr int32_t kMusic = 21, kOtherMusic = 20, kMusicFade = 210;

constexpr uint32_t kBlack = 0xFF000000, kWhite = 0xFFFFFFFF;
constexpr int32_t kEndFrames = 60, kFadeFrames = 10;
const Constant<float> kEndLayer{0x82001400, 3};
const Constant<float> kEndStart{0x82001BA8, 100};         ///< frame of the scene
const Constant<float> kMusicFadeStart{0x82001BAC, 3600};  ///< frame of the sprite

struct SequenceWork {
  enum Phase : uint32_t { kLoads, kStarts, kPlays, kEnds, kEnded };
  Big<Phase> phase;
  s32 framesLeft;
  u8 musicFades;
  alignas(4) Sprite end;
  Indicator indicator;
};
// Another field, or a larger one, changes the size and stops the build here.
static_assert(sizeof(SequenceWork) == 24);

void SequenceTaskInit(SequenceWork* work) {
  IndicatorInit(work->indicator);
  IndicatorSetOn(work->indicator, true);
  // Switched on before the first bank is asked for, and left on until kStarts.
  ResourceBankSetLoadAtOnce(true);
  kBanks.Load();
  ScenePrepare(kCreditsScene);
  for (const int bank : kCreditsBanks) ResourceBankAcquire(bank);
}

void SequenceTaskDestroy(SequenceWork*) {
  // The children go first, before the banks that they may draw from are released.
  TaskKillChildren();
  for (const int bank : kCreditsBanks) ResourceBankUnref(bank);
  // kStarts does this too, but the task may end before it gets there.
  ResourceBankSetLoadAtOnce(false);
  kBanks.Release();
  ScreenFxFade(kWhite, kWhite, kFadeFrames, 1);
  SndStopAll();
}

// The stage is set before the tasks are made, and the scene starts last, when Task39Create has
// run.
void StartScenery() {
  GameStateSetStage(kCreditsStage);
  ModelManagerCreateTask(0);
  VertexBufferTaskCreate(0);
  ObjectManagerCreateTask(0);
  Task39Create(0);
  StageObjMgrCreate(0);
  Task39Start(kCreditsScene);
}

/// True when the last picture has been shown.
bool ShowEnd(SequenceWork& work) {
  if (!SpriteAnimIsActive(work.end)) {
    // The sprite waits for frame 100 of the scene; when no scene is played any more, it starts at
    // once.
    if (!Task39HasTarget() || Task39GetFloat16() >= kEndStart) {
      SpriteAnimCreateSimple(work.end, kLayoutCredits, kEndLayer);
    }
    return false;
  }
  if (SpriteAnimIsFinished(work.end)) return true;
  // The frame stays beyond 3600 in the updates that follow, so musicFades sees to it that the
  // music is stopped just once.
  if (!work.musicFades && SpriteAnimGetFrame(work.end) >= kMusicFadeStart) {
    work.musicFades = true;
    SndMusicStop(kMusicFade);
  }
  return false;
}

void SequenceTaskUpdate(SequenceWork* work) {
  SpriteAnimUpdate(work->end);
  IndicatorUpdate(work->indicator);
  switch (work->phase) {
    case SequenceWork::kLoads:
      // Looked at again in each update; nothing starts until the screen banks and all scene banks
      // are there.
      if (kBanks.AreLoading() || std::ranges::any_of(kCreditsBanks, ResourceBankIsLoading)) break;
      StartScenery();
      work->phase = SequenceWork::kStarts;
      break;
    case SequenceWork::kStarts:
      ResourceBankSetLoadAtOnce(false);
      IndicatorSetOn(work->indicator, false);
      // A negative result means that nobody holds the button; holding it brings the other music.
      SndMusicPlay(PadFindButtonHeld(kPadY) < 0 ? kMusic : kOtherMusic);
      work->phase = SequenceWork::kPlays;
      break;
    case SequenceWork::kPlays:
      Task12ActivateEntry(kCreditsSky);
      if (PadFindCancel() >= 0) {
        // Cancelling gives no award and skips the wait and the black fade; the next update kills
        // the task through the default case.
        work->phase = SequenceWork::kEnded;
      } else if (ShowEnd(*work)) {
        work->framesLeft = kEndFrames;
        ProfileSetAwardBit(ConsoleAward::Credits);
        Task39RequestStop();
        work->phase = SequenceWork::kEnds;
      }
      break;
    case SequenceWork::kEnds:
      // From 60 on, 59 updates break off here, and the 60th brings the fade and kills the task at
      // once by falling through.
      if (--work->framesLeft > 0) break;
      ScreenFxFade(kBlack, kBlack, kFadeFrames, 2);
      work->phase = SequenceWork::kEnded;
      [[fallthrough]];
    default:
      TaskKillCurrent();
  }
}

void SequenceTaskDraw(SequenceWork* work) {
  SpriteAnimDraw(work->end);
  IndicatorDraw(work->indicator);
}

}  // namespace

void SequenceTaskCreate() {
  // The credits go on while the game is paused.
  TaskSetRunsInPause(
      TaskCreateTagged<SequenceWork>(kTag, TaskClass::Game,
                                     {SequenceTaskInit, SequenceTaskUpdate, SequenceTaskDestroy, SequenceTaskDraw}),
      true);
}
bool SequenceTaskIsAlive() { return TaskIsAliveByTag(kTag); }

}  // namespace title
