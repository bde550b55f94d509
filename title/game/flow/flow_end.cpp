// The steps between play and the end of the game.
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/screen_banks.h"
#include "title/game/awards/awards.h"
#include "title/game/flow/flow_steps.h"
#include "title/game/menus/continue_screen.h"
#include "title/game/menus/game_over_banner.h"
#include "title/game/menus/name_entry.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/scores/record_board.h"
#include "title/game/scores/record_tables.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

// Functions for the steps that close a game, bound to their steps by the tables at the end. They
// keep no state of their own: progress is read from gameState.phase and gameState.doneCount, and
// what the partner needs to know goes out as flags. Entering a step starts its menu task, its
// music or a load, and updates poll until the step may go on. Name entry leads to the ranking, the
// ranking and the wait lead to the game over, and that leads to the exit.
constexpr ScreenBanks kBoardBanks{.images = 8, .sprites = 6};
constexpr int32_t kNameEntryMusic = 10, kOtherNameEntryMusic = 17;
constexpr float kMusicFade = 1;  ///< seconds
constexpr float kWait = 3;       ///< seconds
constexpr uint32_t kMenuClearColor = 0xFBFBFB;

void EnterContinue() {
  gameState.screens |= kContinueScreen;
  GsctCreateTask();
}
void LeaveContinue() {
  GsctKillTask();
  gameState.screens &= ~kContinueScreen;
}

void EnterGameOver() {
  gameState.screens |= kGameOverScreen;
  FlowClearTask31Flags(kPartnerPlays | kPartnerEntersName);
  FlowSetTask31Flags(kPartnerGameOver);
  SndMusicStop(FrameScale(kMusicFade));
  SndStopVoices();
  SndSetEffectFlag(true);
  AwardCounterInc0();
  GsgoCreateTask();
}
void UpdateGameOver() {
  // With flag 23 set and the status byte still zero, the step stays even if doneCount is already
  // above zero. The test is made anew in each pass.
  const bool isChangingStage = StageRecGetFlag23() && !StageObjGetStatusByte();
  if (!isChangingStage) GoOnWhenDone<kStepExit>();
}
void LeaveGameOver() {
  TaskKillChildren();  // with the flight behind the banner
  RenderSetClearColorRgb(kMenuClearColor);
}

void EnterNameEntry() {
  SndMusicPlay(gameState.altMusic ? kOtherNameEntryMusic : kNameEntryMusic);
  Task49Create();
}

void UpdateRanking() {
  enum { kLoading, kShowing };
  // Relies on phase being 0 when the step begins. Moving it to kShowing makes sure that the record
  // is inserted and the table created once, not in each pass.
  if (gameState.phase == kLoading && !kBoardBanks.AreLoading()) {
    RecordTableInsert();
    Task50Create(GameStateTestFlag23());
    gameState.phase = kShowing;
  }
  GoOnWhenDone<kStepGameOver>();
}
void LeaveRanking() {
  SndMusicStop(0);
  kBoardBanks.Release();
}

void UpdateWait() {
  // Phase is a plain frame counter here, not a state. If FrameScale counts 60 frames to the
  // second, the step lasts 180 passes.
  if (++gameState.phase >= FrameScale(kWait)) GameStateRequestStep(kStepGameOver);
}

}  // namespace

// Without an update of its own this step keeps the empty default and requests no next step, so the
// change has to come from elsewhere.
const FlowStepCalls kContinueStep{
    .step = kStepContinue, .name = "continue?", .enter = EnterContinue, .leave = LeaveContinue};
const FlowStepCalls kGameOverStep{kStepGameOver, "game over", EnterGameOver, UpdateGameOver, LeaveGameOver};
const FlowStepCalls kNameEntryStep{kStepNameEntry, "name entry", EnterNameEntry, GoOnWhenDone<kStepRanking>};
const FlowStepCalls kRankingStep{kStepRanking, "table of records", [] { kBoardBanks.Load(); }, UpdateRanking,
                                 LeaveRanking};
const FlowStepCalls kWaitStep{.step = kStepWait, .name = "wait", .update = UpdateWait};

}  // namespace title
