/*
 * One tagged task runs the screen; its work holds the sprites, the aircraft and the countdown to
 * its end. GswtInit asks for the banks, and GswtUpdate waits for them before SetUp opens the scene
 * and the sprites in one go. From then on an update steps voice, aircraft, music sign, boost sign
 * and partner signs, then the sprites, and last the stage choice while there is one. GswtStartExit
 * finds the task by its tag and starts the countdown. The music choice is read at the start and
 * handed back to the game state in GswtDestroy.
 */
#include "title/game/menus/pre_stage_screen.h"

#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/input/pad.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/render/frame.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/screen_banks.h"
#include "title/engine/text/screen_captions.h"
#include "title/engine/text/texts.h"
#include "title/game/menus/aircraft_scene.h"
#include "title/game/menus/pre_stage_aircraft.h"
#include "title/game/player/player.h"
#include "title/game/scores/result_displays.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_select.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("GSWT");

constexpr ScreenBanks kBanks{.images = 6, .sprites = 5};
constexpr int kModelBanks[] = {3, 20, 22, 21};
// The backdrop lies on layer 0 and the other sprites on 3. The caption goes one higher, on 4, to
// stand over its message box.
constexpr float kBehindScene = 0, kLayer = 3;

constexpr float kFieldOfView = 0.7f;

// Indexed by the aircraft choice, as kAircraftNames is, so both tables need the same order.
constexpr uint32_t kVoices[] = {Cue("U01C014"), Cue("U01C015"), Cue("U01C016")};
constexpr uint32_t kMusic = Cue("U01C067");

constexpr float kExitTime = 0.5f;  ///< seconds
constexpr int32_t kFadePriority = 10;
constexpr uint32_t kClear = 0, kWhite = 0xFFFFFFFF;

// Indexes GswtWork::sprites. The order counts, because updating and drawing go through the array
// from front to back, beginning with the backdrop.
enum Element {
  kBackdrop,
  kHeading,
  kFrame,
  kAircraft,
  kColors,
  kMessageBox,
  kFooter,
  kMusicChoice,
  kBoost,
  // In a game for two: which player this is, and what the other one does.
  kNumber,
  kNoPartner,
  kPartnerChooses,
  kElements
};
constexpr const char* kAircraftNames[] = {"aircraft_1", "aircraft_2", "aircraft_3"};
constexpr const char* kColorsNames[] = {"colours_1", "colours_2", "colours_3", "colours_4"};
constexpr const char* kMusicNames[] = {"music_1", "music_2"};
constexpr const char* kNumberNames[] = {"player_1", "player_2"};
constexpr const char* kNoPartnerNames[] = {"absent_1", "absent_2"};
constexpr const char* kChoosesNames[] = {"chooses_1", "chooses_2"};
// For layouts whose parts aren't found.
constexpr SpriteNode kMessagePlace{{1180, 660, 0}, "n_message", {}, 1};
constexpr uint32_t kPlainGround = 0xFF101828;

// Speak goes through these in order and stays at the last, so one task starts its voice and its
// music once.
enum Speech { kBeforeVoice, kVoice, kMusicPlays };

// Has to start as zeros, since GswtInit sets nothing but hasAltMusic: isSetUp must be false,
// speech kBeforeVoice and exitFrames 0.
struct GswtWork {
  bool isSetUp;
  bool isChoosingStage;
  Sprite sprites[kElements];
  PreStageAircraft aircraft;

  int32_t speech;
  int32_t voiceFrames;
  bool hasAltMusic;
  bool isSwitchingMusic;
  bool isBoostLeaving;
  int32_t exitFrames;  ///< left until the task ends; 0: it stays
};

bool AreBanksLoading() { return kBanks.AreLoading() || std::ranges::any_of(kModelBanks, ResourceBankIsLoading); }

/// What waits until the player has chosen a stage.
void HideChoice(GswtWork* work, bool hidden) {
  // These sprites stay open while hidden, so UpdateStageChoice can bring them back without opening
  // them again.
  for (const Element element : {kHeading, kAircraft, kColors}) {
    SpriteAnimSetPartHidden(work->sprites[element], nullptr, hidden);
  }
}

uint32_t ScreenLayout() { return IdRemap(GameStateTestFlag23() ? kLayoutTakeOffForTwo : kLayoutTakeOff); }

/// Follows the partner, who may come, choose and go while the stage is loaded.
void ShowPartner(GswtWork* work) {
  if (!GameStateTestFlag23()) return;
  // The players are 0 and 1, so 1 - 0 gives 1 and 1 - 1 gives 0.
  const int partner = 1 - PlayerGetIndex();
  const bool isThere = FlowTask31AllHave(kPartnerCanPlay) && !FlowTask31AllHave(kPartnerMayNotJoin | kPartnerGameOver);
  // Runs in every update once the screen is set up, so a sign that already stands is left as it
  // is.
  const auto show = [&](Element element, const char* name, bool isShown) {
    Sprite& sprite = work->sprites[element];
    if (!isShown) return SpriteAnimDestroy(sprite);
    if (!sprite) SpriteAnimOpen(sprite, ScreenLayout(), name, kLayer);
  };
  // At most one of the two signs stands. A partner who is there has the second until he has
  // selected, and after that neither is left.
  show(kNoPartner, kNoPartnerNames[partner], !isThere);
  show(kPartnerChooses, kChoosesNames[partner], isThere && !FlowTask31AllHave(kPartnerHasSelected));
}

void ShowSprites(GswtWork* work) {
  const uint32_t layout = ScreenLayout();
  const auto show = [&](Element element, const char* name) {
    SpriteAnimOpen(work->sprites[element], layout, name, kLayer);
  };
  SpriteAnimOpen(work->sprites[kBackdrop], layout, "backdrop", kBehindScene);
  show(kHeading, "heading");
  SpriteAnimCreateWithAnim(work->sprites[kFrame], layout, "frame", kLayer);
  show(kAircraft, kAircraftNames[PlayerGetAircraftChoice()]);
  // Held to 0 to 3 because there are four names: a choice of 6 would show colours_4.
  show(kColors, kColorsNames[std::clamp(PlayerGetVariantChoice(), 0, 3)]);
  show(kFooter, "footer");
  show(kMusicChoice, kMusicNames[work->hasAltMusic]);
  if (GameStateTestFlag23()) show(kNumber, kNumberNames[PlayerGetIndex()]);
  if (work->isChoosingStage) {
    SpriteAnimOpen(work->sprites[kMessageBox], IdRemap(kLayoutStageChoice), "waiting", kLayer);
    HideChoice(work, true);
  } else {
    show(kMessageBox, "message");
  }
}

void SetUp(GswtWork* work) {
  GfxSharedModeBegin();
  AircraftSceneOpen(kFieldOfView);
  // Must be known before ShowSprites, which picks the message box by it and hides the player's
  // choice.
  work->isChoosingStage = ModeScreenGetKind() == kStageSelect;
  ShowSprites(work);
  Task47KindStart(kPreStageElement);
  if (work->isChoosingStage) StageSelectOpen();
  work->isSetUp = true;
  GfxSharedModeEnd();
}

/// First a voice, then music.
void Speak(GswtWork* work) {
  if (work->speech == kBeforeVoice) {
    const uint32_t voice = kVoices[PlayerGetAircraftChoice()];
    SndStreamPlayCode(voice);
    // Counted down once per update, beginning in this very call: a length of 3 brings the music on
    // the third call, a length of 0 or 1 at once.
    work->voiceFrames = SndCueGetLength(voice);
    work->speech = kVoice;
  }
  if (work->speech == kVoice && --work->voiceFrames <= 0) {
    SndStreamPlayCode(kMusic);
    work->speech = kMusicPlays;
  }
}

void UpdateMusicChoice(GswtWork* work) {
  SpriteAnim* sprite = work->sprites[kMusicChoice];
  // The button isn't looked at while a new sign opens, so a press in that time changes nothing.
  if (work->isSwitchingMusic) {
    if (!SpriteAnimIsFinished(sprite)) return;
    SpriteAnimPlaySegment(sprite, kSpriteIdle);
    SpriteAnimSetLoop(sprite, true);
    work->isSwitchingMusic = false;
  } else if (PadFindButton(kPadY) >= 0) {
    SndPlay(kSoundOtherMusic);
    work->hasAltMusic = !work->hasAltMusic;
    // Looping is off for the opening, because the branch above waits for its end. The idle segment
    // turns it on again.
    SpriteAnimSetLoop(sprite, false);
    SpriteAnimSetAnim(sprite, kMusicNames[work->hasAltMusic]);
    SpriteAnimPlaySegment(sprite, kSpriteOpening);
    work->isSwitchingMusic = true;
  }
}

// The sprite and isBoostLeaving together give three states: no sign, a standing sign, a closing
// one. If the engines fire again while it closes, the closing still plays to its end, and the sign
// opens anew one update later.
void UpdateBoost(GswtWork* work) {
  Sprite& sprite = work->sprites[kBoost];
  if (!sprite) {
    if (work->aircraft.IsBoosting()) SpriteAnimOpen(sprite, ScreenLayout(), "boost", kLayer);
  } else if (!work->isBoostLeaving) {
    if (work->aircraft.IsBoosting()) return;
    SpriteAnimClose(sprite);
    work->isBoostLeaving = true;
  } else if (SpriteAnimIsFinished(sprite)) {
    SpriteAnimDestroy(sprite);
    work->isBoostLeaving = false;
  }
}

// Called while isChoosingStage is set. The first call that finds the selection no longer busy
// clears the flag, so the lines that restore the screen run once.
void UpdateStageChoice(GswtWork* work) {
  if (StageSelectBusy()) {
    StageSelectCheckCancel();
    return;
  }
  work->isChoosingStage = false;
  HideChoice(work, false);
  SpriteAnimOpen(work->sprites[kMessageBox], ScreenLayout(), "message", kLayer);
}

void GswtInit(GswtWork* work) {
  kBanks.Load();
  for (const int bank : kModelBanks) ResourceBankAcquire(bank);
  // Read here and not in SetUp, because GswtDestroy writes it back even if the banks have never
  // finished loading.
  work->hasAltMusic = GameStateGetAltMusic();
}

void GswtUpdate(GswtWork* work) {
  // Stands before the wait for the banks, so the screen can also be left while they load.
  if (work->exitFrames > 0 && --work->exitFrames == 0) {
    TaskKillCurrent();
    return;
  }
  if (!work->isSetUp) {
    if (AreBanksLoading()) return;
    SetUp(work);
  }
  Speak(work);
  work->aircraft.Update();
  UpdateMusicChoice(work);
  UpdateBoost(work);
  ShowPartner(work);
  for (SpriteAnim* sprite : work->sprites) SpriteAnimUpdate(sprite);
  if (work->isChoosingStage) UpdateStageChoice(work);
}

// Doesn't ask isSetUp: the task may end before SetUp has run, and the banks taken in GswtInit must
// be given back then too.
void GswtDestroy(GswtWork* work) {
  StageSelectClose();
  work->aircraft.Release();
  Task47KindStop(kPreStageElement);
  kBanks.Release();
  for (const int bank : kModelBanks) ResourceBankUnref(bank);
  AircraftSceneClose();
  GameStateSetAltMusic(work->hasAltMusic);
}

void GswtDraw(GswtWork* work) {
  // Takes the backdrop's layer as long as that can't be seen, so something fills the screen behind
  // the scene.
  if (SpriteAnimIsUnseen(work->sprites[kBackdrop])) Draw2DFullScreen(kPlainGround, kBehindScene);
  for (SpriteAnim* sprite : work->sprites) SpriteAnimDraw(sprite);
  work->aircraft.Draw();
  DrawCaption(SpriteAnimFindPlace(work->sprites[kMessageBox], kMessagePlace),
              work->isChoosingStage ? kTextButtonsStageChoice : kTextButtonsTakeOff, kLayer + 1);
}

}  // namespace

void GswtCreateTask() {
  TaskCreateTagged<GswtWork>(kTag, TaskClass::Course, {GswtInit, GswtUpdate, GswtDestroy, GswtDraw});
}
void GswtStartExit() {
  GswtWork* work = TaskGetWork<GswtWork>(TaskFindByTag(kTag));
  if (!work) return;
  // Another call while the screen is leaving starts countdown and fade afresh. The fade gets one
  // frame more than the countdown: with 30 frames the task ends in the 30th update, and the fade
  // is given 31.
  work->exitFrames = FrameScale(kExitTime);
  ScreenFxFade(kClear, kWhite, work->exitFrames + 1, kFadePriority);
}
bool GswtIsAlive() { return TaskIsAliveByTag(kTag); }

}  // namespace title
