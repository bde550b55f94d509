/*
 * Runs the choice of aircraft and colors as a task. Two values lead through it: state says what
 * the player may do, panelState what the main panel's animation is doing. When the panel has
 * settled for the first time, choosing begins and the model comes in; a decision or the end of the
 * time makes the choice, and the confirm animation must finish before the task ends.
 * SelectScreenDestroy hands the choice to the player. The model gets the entry and variant anew
 * with each update and follows at its own pace.
 */
#include "title/game/menus/select_screen.h"

#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/found/data_check.h"
#include "title/engine/input/game_input.h"
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/text/screen_captions.h"
#include "title/engine/text/texts.h"
#include "title/game/menus/aircraft_scene.h"
#include "title/game/menus/countdown.h"
#include "title/game/menus/select_model.h"
#include "title/game/menus/select_tables.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"

namespace title {

const Static<s32[kSelectVariants]> selectVariants{0x820278D8};
const Static<Ptr<const char>[kSelectVariants]> variantParts { 0x8255984C };
const Static<MainPanelSegments[kSelectEntries]> mainPanelSegments{0x820278E8};
const Static<SidePanelSegments[kSelectEntries]> sidePanelSegments{0x82027960};

namespace {

const DataCheck kCheck{[] {
  KeepTexts(variantParts);
  KeepTexts(mainPanelSegments);
  KeepTexts(sidePanelSegments);
}};

constexpr int32_t kMusic = 11;
constexpr uint32_t kVoice = Cue("U01C080");

const Constant<float> kTimeLimit{0x82001C30, 20};  // seconds
const Constant<float> kFieldOfView{0x820279C0, 0.698131701f};
const Constant<float> kPanelLayer{0x82001400, 3};
const Constant<float> kCaptionLayer{0x82001784, 4};
const Constant<const char*> kCaptionNode{0x8200139C, "n_caption_text"};

enum Panel { kMainPanel, kCaptionPanel, kSidePanel, kCurtain, kPanels };
const Constant<const char*> kPanelNames[kPanels] = {
    {0x820279D0, "select"}, {0x820279E8, "select_caption"}, {0x820279D8, "side_panel"}, {0x8201E5F8, "curtain"}};

// SelectScreenInit doesn't set state, panelState, variant or way, so it counts on memory that
// starts as zeros. kOpening and kMoves must therefore stay the first of their enums.
struct SelectWork {
  enum State : int32_t { kOpening, kChoosing, kChosen };
  /// What the main panel does. The others follow it.
  enum PanelState : int32_t { kMoves, kWaits, kConfirms, kIsDone };

  State state;
  PanelState panelState;
  bool sidePanelMoves;
  s32 timeLeft;  ///< frames
  int32_t entry, variant;
  int32_t way;  ///< of the two in which the panels can move: towards the middle, that of the entry left
  Sprite panels[kPanels];
  SelectModel model;
};

void SelectScreenInit(SelectWork* work) {
  work->entry = 1;
  // The limit is in seconds, while CountDown takes from a number of frames.
  work->timeLeft = FrameScale(kTimeLimit);
  for (int i = 0; i < kPanels; ++i) {
    const uint32_t layout = i == kMainPanel ? +kLayoutSelect : IdRemap(kLayoutSelectPanels);
    SpriteAnimCreateWithAnim(work->panels[i], layout, kPanelNames[i], i == kMainPanel ? 0 : +kPanelLayer);
  }
  SpriteAnimPlaySegment(work->panels[kMainPanel], kSpriteOpening);
  SpriteAnimPlaySegment(work->panels[kSidePanel], kSpriteOpening);
  // Lets UpdatePanels start the side panel's settled loop once the opening has played.
  work->sidePanelMoves = true;

  SndMusicPlayIfNew(kMusic);
  SndStreamPlayCode(kVoice);
  AircraftSceneOpen(kFieldOfView);
}

void SelectScreenDestroy(SelectWork* work) {
  const int32_t aircraft = selectEntries[work->entry].aircraft;
  // An entry with any aircraft but 0 and 2 counts as aircraft 1; one with 7, for example, gives 1.
  PlayerSetAircraftChoice(-1, aircraft == 0 || aircraft == 2 ? aircraft : 1);
  PlayerSetVariantChoice(-1, selectVariants[work->variant]);
  work->model.Release();
  AircraftSceneClose();
}

/// -1, 0 or 1.
int AskedDirection() {
  const uint32_t held = GameInputGetRecord(0).held;
  const bool left = PadFindButton(kPadLeft) >= 0 || held & kGameButtonLeft;
  const bool right = PadFindButton(kPadRight) >= 0 || held & kGameButtonRight;
  // The bools count as 0 and 1, so left and right together cancel out to 0.
  return right - left;
}

// Runs only while the main panel waits, and leaves that state itself. A direction that is held
// thus moves on by one entry each time the panel has settled; at either end the clamp gives the
// same entry, and nothing happens.
void ChangeEntry(SelectWork& work) {
  const int32_t entry = std::clamp(work.entry + AskedDirection(), 0, kSelectEntries - 1);
  if (entry == work.entry) return;
  work.entry = entry;
  work.panelState = SelectWork::kMoves;
  work.sidePanelMoves = true;
  work.model.Change();
  // The settled segment loops. The change has to play once, or UpdatePanels might never see it
  // finish.
  SpriteAnimSetLoop(work.panels[kSidePanel], false);
  SpriteAnimPlaySegment(work.panels[kMainPanel], mainPanelSegments[entry].change[work.way]);
  SpriteAnimPlaySegment(work.panels[kSidePanel], sidePanelSegments[entry].change[work.way]);
  SndPlay(kSoundSelectNext);
}

void ChangeVariant(SelectWork& work) {
  if (PadFindButton(kPadY) < 0) return;
  // After the last variant comes the first again.
  work.variant = (work.variant + 1) % kSelectVariants;
  SndPlay(kSoundSelectVariant);
}

// Also runs while the panel moves, so a choice can be made early; UpdatePanels holds the
// confirmation back until the panel waits. Cancel goes before decide if both are pressed, and the
// clock stands still in that frame.
void Choose(SelectWork& work) {
  if (PadFindCancel() >= 0) {
    SndPlayWhilePaused(kSoundCancel);
    GameStateSetFlag21();
  } else if (PadFindDecide() >= 0) {
    // An empty clock is the same as time that has run out, so both take the way below.
    work.timeLeft = 0;
  } else {
    CountDown(work.timeLeft);
  }
  if (work.timeLeft <= 0) work.state = SelectWork::kChosen;
}

void Confirm(SelectWork& work) {
  work.panelState = SelectWork::kConfirms;
  work.model.TakeOff();
  SpriteAnimSetLoop(work.panels[kSidePanel], false);
  SpriteAnimPlaySegment(work.panels[kMainPanel], mainPanelSegments[work.entry].confirm);
  SpriteAnimPlaySegment(work.panels[kSidePanel], sidePanelSegments[work.entry].confirm);
  SpriteAnimPlaySegment(work.panels[kCaptionPanel], kSpriteClosing);
  SpriteAnimPlaySegment(work.panels[kCurtain], kSpriteClosing);
  SndPlay(kSoundSelected);
}

// Takes at most one step of panelState in a frame. hasMoved concerns the main panel alone and was
// found before this frame's input; the side panel is asked for itself, as its segments may end at
// another time.
void UpdatePanels(SelectWork& work, bool hasMoved) {
  if (work.panelState == SelectWork::kMoves && hasMoved) {
    SpriteAnimPlaySegment(work.panels[kMainPanel], mainPanelSegments[work.entry].settle[work.way]);
    work.panelState = SelectWork::kWaits;
    // Only the first settling gets here with kOpening, so the model enters once. Later changes go
    // through ChangeEntry, which sends it away and lets the next one in.
    if (work.state == SelectWork::kOpening) {
      work.state = SelectWork::kChoosing;
      work.model.Enter();
    }
  } else if (work.panelState == SelectWork::kWaits && work.state == SelectWork::kChosen) {
    Confirm(work);
  } else if (work.panelState == SelectWork::kConfirms && hasMoved) {
    work.panelState = SelectWork::kIsDone;
  }
  if (work.sidePanelMoves && SpriteAnimIsFinished(work.panels[kSidePanel])) {
    SpriteAnimSetLoop(work.panels[kSidePanel], true);
    SpriteAnimPlaySegment(work.panels[kSidePanel], sidePanelSegments[work.entry].settle);
    work.sidePanelMoves = false;
  }
  for (int i = 0; i < kSelectVariants; ++i) {
    SpriteAnimSetPartTreeHidden(work.panels[kMainPanel], variantParts[i], i != work.variant);
  }
  for (SpriteAnim* panel : work.panels) SpriteAnimUpdate(panel);
}

void SelectScreenUpdate(SelectWork* work) {
  // A change that begins now hasn't moved the panel yet.
  const bool hasMoved = work->panelState != SelectWork::kWaits && SpriteAnimIsFinished(work->panels[kMainPanel]);
  if (work->state == SelectWork::kChoosing) {
    // Outer entries set the way, and the middle one keeps it. From 0 to 1 the main panel plays
    // change[1] and then settle[1] of entry 1, from 2 to 1 change[0] and settle[0].
    if (work->entry != 1) work->way = work->entry == 0;
    if (work->panelState == SelectWork::kWaits) {
      ChangeEntry(*work);
      ChangeVariant(*work);
    }
    Choose(*work);
  }
  // Comes after the input, so a choice made while the panel waits is confirmed in the same frame.
  UpdatePanels(*work, hasMoved);
  work->model.Update(work->entry, work->variant);
  if (work->panelState != SelectWork::kIsDone) return;
  GameStateCountIfRequested(kStepSelect);
  TaskKillCurrent();
}

void SelectScreenDraw(SelectWork* work) {
  for (SpriteAnim* panel : work->panels) SpriteAnimDraw(panel);
  work->model.Draw();
  // Once chosen, no buttons are read any more, so their caption goes.
  if (work->state != SelectWork::kChosen) {
    DrawCaption(SpriteAnimFindNodePos(work->panels[kCaptionPanel], kCaptionNode), kTextButtonsSelect, kCaptionLayer);
  }
}

}  // namespace

void SelectScreenCreate() {
  TaskCreateTagged<SelectWork>(TaskTag("MSEL"), TaskClass::Game,
                               {SelectScreenInit, SelectScreenUpdate, SelectScreenDestroy, SelectScreenDraw});
}

}  // namespace title
