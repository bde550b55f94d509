// The endings of the game. Each has two scenes, which differ with the player's aircraft.
#include "title/engine/core/frame_timing.h"
#include "title/engine/models/model_lists.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/world/played_scene.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/player/player.h"
#include "title/game/saves/profile.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/scenery/stage_sets.h"
#include "title/game/scores/result_displays.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_sequence.h"

namespace title {
namespace {

constexpr float kSpriteLayer = 3;
constexpr float kDelay = 1, kMusicFade = 4;  // seconds
constexpr float kLongScene = 600;            // frames
// Indexed by the player's aircraft choice, which must be 0 to 2.
constexpr ConsoleAward kAwards[] = {ConsoleAward::FirstAircraft, ConsoleAward::SecondAircraft,
                                    ConsoleAward::ThirdAircraft};
constexpr int32_t kEndingMusic = 9;

/// The first ending has music of its own, unless the player has chosen the other music.
bool ChangesMusic(const StageRecord& record) { return record.ending == 0 && !GameStateGetAltMusic(); }

int32_t SceneOf(const StageRecord& record, int scene) {
  return EndingScene(record.ending, scene, PlayerGetAircraftChoice());
}

/// The scenery of the stage makes room only when the scenes begin.
void ReadAhead(const StageRecord& record) {
  // Both scenes are prepared before the delay begins, so that loading can go on behind the sprite
  // and the chart.
  for (const int scene : {0, 1}) ScenePrepare(SceneOf(record, scene));
  if (record.ending) ResourceBankReadAhead(kEndingBank);
}

/// Ends the scenery of the stage, unless the scenes begin there. Models that they need stay.
void LeaveStage(StageRecord& record) {
  for (const int scene : {0, 1}) {
    const int32_t scenery = SceneGetScenery(SceneOf(record, scene));
    // Such a scene takes place in the scenery that is already there, so it has no banks of its own
    // to hold.
    if (scenery == kStagesScenery) continue;
    for (const int32_t bank : stageObjSets[scenery].banks) {
      if (!ResourceBankInUse(bank)) continue;
      // The extra reference is taken before StageObjStopSet below, so that a bank which the stage
      // and a scene share outlasts the stage. Destroy in stage_progress.cpp gives back what
      // endingBanks lists; a bank that both scenes use is acquired and listed twice, which keeps
      // the count even.
      ResourceBankAcquire(bank);
      record.endingBanks.push_back(bank);
    }
  }
  // Only the first scene decides. If it plays in the stage's scenery, that has to stay.
  if (SceneGetScenery(SceneOf(record, 0)) != kStagesScenery) StageObjStopSet();
}

// The steps. Each returns whether it is done; then the next one follows at once.

bool Begin(StageRecord& record) {
  record.endingDelay = FrameScale(kDelay);
  ReadAhead(record);
  return true;
}

bool Wait(StageRecord& record) {
  // Compares before it counts down: a delay of 60 returns false for 59 calls and goes on in the
  // 60th.
  if (record.endingDelay-- > 1) return false;
  SndPlay(kSoundStageEnding);
  SpriteAnimCreateSimple(record.sprite, kLayoutStageClear, kSpriteLayer);
  return true;
}

bool ShowSprite(StageRecord& record) {
  SpriteAnimUpdate(record.sprite);
  if (!SpriteAnimIsFinished(record.sprite)) return false;
  SpriteAnimDestroy(record.sprite);
  if (ChangesMusic(record)) SndMusicCrossfade(kNoMusic, {.fadeOut = 420, .fadeOutDelay = 120});
  // The chart is run elsewhere; ShowResult waits until it is marked as Done.
  record.chart = StageRecord::Chart::Open;
  return true;
}

bool ShowResult(StageRecord& record) {
  if (record.chart != StageRecord::Chart::Done) return false;
  record.hasEnded = true;
  GameStateCountIfRequested(kStepEnding);
  // Comes before the ending's bank is loaded, so the stage has made room by then.
  LeaveStage(record);
  if (ModeIs7Kind0()) ProfileSetAwardBit(kAwards[PlayerGetAircraftChoice()]);
  if (record.ending) {
    RenderSetListBuildFlag(true);
    // Listed only if the load succeeds, since Destroy unrefs whatever is in the list.
    if (ResourceBankLoadNow(kEndingBank)) record.endingBanks.push_back(kEndingBank);
    RenderSetListBuildFlag(false);
  }
  Task39Start(SceneOf(record, 0));
  if (ChangesMusic(record)) SndMusicCrossfade(kEndingMusic, {.fadeOut = 15});
  Task47KindStart(kEndingElement);
  return true;
}

bool PlayFirstScene(StageRecord& record) {
  // Two conditions must be met: the first scene is over, and the game has left kStepEnding.
  if (Task39GetTarget() || GameStateGetStep() == kStepEnding) return false;
  Task47KindStop(kEndingElement);
  Task39Start(SceneOf(record, 1));
  GameStateCountIfRequested(kStepStageEnd);
  SpriteAnimCreateSimple(record.sprite, kLayoutWayHome, kSpriteLayer);
  record.isMusicFading = false;
  return true;
}

bool PlaySecondScene(StageRecord& record) {
  const int32_t fade = FrameScale(kMusicFade);
  const float length = Task39GetFloat24();
  // Fades the music out so that it ends with the scene. If the fade takes 240 frames and the scene
  // 900, it starts at frame 660. Scenes of up to 600 frames keep their music. The flag makes sure
  // that the stop is requested once, not in each remaining frame.
  if (!record.isMusicFading && length > kLongScene && Task39GetFloat16() >= length - fade) {
    SndMusicStop(fade);
    record.isMusicFading = true;
  }
  SpriteAnimUpdate(record.sprite);
  if (Task39GetTarget()) return false;
  SpriteAnimDestroy(record.sprite);
  return true;
}

// Indexed by phaseStep, so the order here is the order of play.
constexpr bool (*kSteps[])(StageRecord&) = {Begin, Wait, ShowSprite, ShowResult, PlayFirstScene, PlaySecondScene};

}  // namespace

// Steps that are done at once run in the same call: Begin leads straight into Wait. After the last
// one phaseStep is 6, and further calls do nothing.
void EndingStep(StageRecord& record) {
  while (record.phaseStep < std::ssize(kSteps) && kSteps[record.phaseStep](record)) ++record.phaseStep;
}

}  // namespace title
