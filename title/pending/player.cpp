/*
 * Flies a simple endless course with controller 0 and supplies the pad, input, join and player
 * record calls around it. A task runs StartFlight, UpdateFlight, DrawFlight and EndFlight over one
 * Flight. UpdateFlight first calls Play, which runs the cycle of points, loss and continue. That
 * cycle lives in the shared pilot state, which PlayersStartGame and PlayersEndGame clear and the
 * PlayerGetContinue calls read. Presses go through WasPressed and so are ignored in catch-up
 * passes, while the stick is read on each update.
 */
#include "title/player/player.h"
#include "title/core/credits.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "title/pipeline/render_queue.h"
#include "title/player/controllers.h"
#include "title/player/game_input.h"
#include "title/player/pad.h"
#include "title/player/port_listener.h"
#include "title/stagestate/view.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/task_manager.h"
#include "title/transform/actor.h"
#include "title/transform/matrix_stack.h"

namespace title {

/// A late frame runs several passes, but what is pressed in it counts once.
static bool WasPressed(uint32_t buttons) { return !TaskIsCatchUpPass() && controllers[0].pressed & buttons; }

void PadClear() {}
void PadPoll() { PadPollControllers(); }
bool PadSlotCopyOutput(PadFrame*, int) { return false; }
// Returns index 0 when at least one of the given buttons is held and -1 otherwise, so callers test
// for >= 0 and not for true.
int PadFindButtonHeld(uint32_t buttons) { return controllers[0].held & buttons ? 0 : -1; }
int PadFindCancel() { return PadFindButton(kPadCancel); }
int PadFindDecide() { return PadFindButton(kPadDecide); }

void PortListenerInit() {}
void PortListenerShutdown() {}
void PadPortNotify(int, const void*) {}

bool PortListenerAdd(int, PortListener, void*) { return true; }
bool PortListenerRemove(int, PortListener, void*) { return true; }

void GameInputInit() {}
void GameInputUpdate() {}
// Every call refills and returns the same static record, so a reference kept from an earlier call
// changes with the next one.
const GameInputRecord& GameInputGetPadRecord(int) {
  static GameInputRecord record{};
  record.pressed = WasPressed(kPadStart) ? uint32_t{kGameButtonStart} : 0;
  return record;
}
const GameInputRecord& GameInputGetRecord(int) { return GameInputGetPadRecord(0); }
bool KeyWasPressed(int) { return false; }

void PlayerRecordsInit(int) {}
void PlayerCreateBaseTask() {}
/// START joins. Without a controller the game plays by itself.
bool PlayerAnyActive() {
  const bool joins = !controllers[0].connected || WasPressed(kPadStart);
  // CreditTake comes last so that a credit is asked for only once the player wants to join and the
  // mode flag allows it.
  return joins && FlowGetModeFlag() && CreditTake(CreditUse::StartGame);
}
int PlayerGetIndex() { return 0; }
// A negative index counts as the current player too.
bool PlayerIsCurrent(int player) { return player <= 0; }

namespace {

struct Player {
  ScoreRecord score;
  char name[8];
  int32_t aircraft, variant;
};
Static<Player[2]> players;

// Only 1 picks the second entry. Any other index, such as -1, falls back to the first, so the
// array is never left.
Player& Find(int player) { return players[player == 1]; }

}  // namespace

ScoreRecord& PlayerGetSubRecord(int player) { return Find(player).score; }
const char* PlayerGetName(int player) { return Find(player).name; }
// Copies at most seven characters and fills the rest of those seven with zeros. The eighth byte
// isn't written, so a name of full length relies on it being zero already.
void PlayerSetName(int player, const char* name) { std::strncpy(Find(player).name, name, 7); }
int32_t PlayerGetAircraftChoice(int player) { return Find(player).aircraft; }
void PlayerSetAircraftChoice(int player, int32_t aircraft) { Find(player).aircraft = aircraft; }
int32_t PlayerGetVariantChoice(int player) { return Find(player).variant; }
void PlayerSetVariantChoice(int player, int32_t variant) { Find(player).variant = variant; }

Vec3 PlayerGetPosition() { return {}; }
float PlayerGetThrottle() { return 0; }
bool PlayerIsPlaying(int) { return FlowGetMode() == kFlowPlay; }
bool PlayerIsDown(int) { return GameStateGetStep() == kStepContinue; }
bool PlayerIsSpecialMode() { return false; }
bool PlayerControlsActive() { return false; }
int32_t PlayerGetHudThreshold() { return 0; }
void PlayerGaugeAdd(float) {}
void PlayerAddGaugeBonus(float) {}

int PadFindButton(uint32_t buttons) { return WasPressed(buttons) ? 0 : -1; }
bool GameInputTestButton(int, int) { return false; }

namespace {

/// Earns 500 points with each aircraft, and loses it after a while.
struct {
  // Counts updates in the play step only. A loss doesn't reset it, since Play looks at the
  // remainder.
  int32_t frames;
  int32_t timer;
  // 0 while undecided, 1 to continue, -1 when declined, timed out or without a credit.
  int32_t result;
  int32_t cursor;  ///< 1: doesn't continue
  // While set, Play leaves the continue step alone: the timer stands still and no step is
  // requested.
  bool isHeld;
} pilot;

void DecideToContinue() {
  if (PadFindButton(kPadLeft) >= 0) pilot.cursor = 0;
  if (PadFindButton(kPadRight) >= 0) pilot.cursor = 1;
  const bool hasDecided = !controllers[0].connected || PadFindButton(kPadDecide | kPadStart) >= 0;
  // Starting at 600, the first 599 undecided updates return here. The next one brings the timer to
  // 0 and falls through with hasDecided false, which gives -1.
  if (!hasDecided && --pilot.timer > 0) return;
  pilot.result = hasDecided && pilot.cursor == 0 && CreditTake(CreditUse::Continue) ? 1 : -1;
}

void Play() {
  // With a controller the aircraft is lost at frames 360, 720 and so on, without one at 120, 240
  // and so on.
  const int32_t lifetime = controllers[0].connected ? 360 : 120;
  if (GameStateGetStep() == kStepPlay && ++pilot.frames % lifetime == 0) {
    ScoreAddPoints(0, 500);
    pilot.result = pilot.cursor = 0;
    pilot.timer = 600;
    GameStateRequestStep(OptModeIsTwo(CreditUse::Continue) ? kStepContinue : kStepGameOver);
  } else if (GameStateGetStep() == kStepContinue && !pilot.isHeld) {
    // A decision is acted on in the update after it was made, because this branch only sets the
    // result.
    if (pilot.result == 0) {
      DecideToContinue();
    } else {
      GameStateRequestStep(pilot.result > 0 ? kStepPlay : kStepGameOver);
    }
  }
}

constexpr uint32_t kSea = 0, kSky = 1, kRock = 3;

struct Flight {
  Ptr<Actor> actor;
  f32 distance;
  Vec2 position;
  Matrix matrix;
};

void StartFlight(Flight* flight) {
  ViewSetClipRange(1, 12'000);
  // Maps choices 0, 1 and 2 to actor kinds 1, 3 and 2. The choice isn't checked, so it must lie in
  // that range.
  constexpr int32_t kActorKinds[] = {1, 3, 2};
  *flight = {.actor =
                 ActorCreate(kActorKinds[PlayerGetAircraftChoice()], PlayerGetVariantChoice(), 0, kActorForPlayer, -1)};
}
void EndFlight(Flight* flight) { ActorDestroy(flight->actor); }

/// Low over the sea, between rocks.
void DrawFlight(Flight* flight) {
  const auto draw = [](uint32_t model, const Vec3& position) {
    // The transform must be submitted before the model is drawn, and the pop keeps one model's
    // offset from reaching the next.
    MatrixPushIdentity();
    MatrixTranslate(position);
    MatrixSubmit();
    RenderDrawModelById(model);
    MatrixPop();
  };
  constexpr float kHeight = 30, kSpacing = 400, kSight = 4000;
  draw(kSky, {0, -kHeight, 0});
  draw(kSea, {0, -kHeight, 0});
  // Rocks repeat every 800 units. At distance 0 the left ones stand 400, 1200, 2000, 2800 and 3600
  // ahead. At 798 the nearest two are at -398 and 402, and one update later, at 804, the first is
  // at 396, so the wrap doesn't show as a jump.
  for (float ahead = kSpacing - std::fmod(flight->distance, 2 * kSpacing); ahead < kSight; ahead += 2 * kSpacing) {
    draw(kRock, {-180, -kHeight, -ahead});
    draw(kRock, {220, -kHeight, -ahead - kSpacing});
  }
  MatrixPushLoad(flight->matrix);
  MatrixSubmit();
  ActorDraw(flight->actor, 0);
  MatrixPop();
}

void UpdateFlight(Flight* flight) {
  Play();
  const ControllerState& pad = controllers[0];
  constexpr float kFullStick = 32'768;
  const Vec2 stick{pad.leftX / kFullStick, pad.leftY / kFullStick};
  // Half a stick, 16384, gives 0.5 and moves the aircraft 0.075 sideways per update, with a roll
  // of -0.25. The clamp keeps it within 8 units of the centre.
  flight->position.x = std::clamp(flight->position.x + stick.x * 0.15f, -8.f, 8.f);
  flight->position.y = std::clamp(flight->position.y + stick.y * 0.1f, -4.f, 4.f);
  flight->distance += 6;
  MatrixPushIdentity();
  MatrixTranslate({flight->position.x, flight->position.y - 2, -24});
  MatrixRotateZ(-0.5f * stick.x);
  // Stored so that DrawFlight shows the actor with the same matrix that ActorUpdate receives.
  flight->matrix = MatrixStore();
  ActorUpdate(flight->actor, {.paramFlags = kActorShown, .worldMatrix = flight->matrix});
  MatrixPop();
}

}  // namespace

void PlayersStartGame() {
  // Clears the frame count as well, so a new game starts with a full lifetime.
  pilot = {};
  ScoreRecordReset(0);
}
void PlayersEndGame() { pilot = {}; }
void PlayerCreateTasks(uint32_t) {
  TaskCreateTagged<Flight>(TaskTag("PLCT"), TaskClass::Game, {StartFlight, UpdateFlight, EndFlight, DrawFlight});
}
int PlayerGetContinueResult() { return pilot.result; }
int PlayerGetContinueCursor() { return pilot.cursor; }
int32_t PlayerGetContinueTimer() { return pilot.timer; }
void PlayersSetContinueHold(bool on) { pilot.isHeld = on; }

}  // namespace title
