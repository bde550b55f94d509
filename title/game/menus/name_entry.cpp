/*
 * Lets the player spell a name of up to three characters on a turning wheel, as a task that moves
 * through the phases of NameWork. Task49Update loads the banks, plays the intro, reads input until
 * the name is ended or time runs out, waits for the partner, and closes the panels. EndEntry
 * settles the final name and hands it to the player. At the end the task counts its step in the
 * game state and kills itself. Drawing reads the same work area and changes nothing in it.
 */
#include "title/game/menus/name_entry.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstring>
#include <string>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/found/data_check.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/input/game_input.h"
#include "title/engine/input/pad.h"
#include "title/engine/math/color.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/screen_banks.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/text/screen_captions.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/indicator.h"
#include "title/game/display/score_tables.h"
#include "title/game/menus/countdown.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"

namespace title {

const Static<Ptr<const char>[24]> forbiddenNames { 0x82537248 };
const Static<Ptr<const char>[kRecordCount]> rankAnimations { 0x825372A8 };
const Static<u32[kWheelSize]> wheelImages{0x8201F550};

namespace {

const DataCheck kCheck{[] {
  KeepTexts(forbiddenNames);
  KeepTexts(rankAnimations);
}};

constexpr ScreenBanks kBanks{.images = 8, .sprites = 6};
constexpr uint32_t kMusic = Cue("U01C081");
constexpr uint32_t kBackground = 0xFBFBFB;
constexpr uint32_t kPlainGround = 0x6C7684;  // in place of the back panel: letters of any color can be read on it
// Counted from the first update after loading. The marker at 90 and the rank at 100 thus appear
// before the intro ends at 121 and input is taken.
constexpr int32_t kIntroFrames = 121, kRankFrame = 100, kMarkerFrame = 90;
// An odd number, so that there is a middle: five places on either side of the current one.
constexpr int kShownPlaces = 11;
constexpr int32_t kDigitSpacing = 24;
constexpr float kWheelX = 640, kWheelY = 560, kWheelSpacing = 72;
constexpr float kNameSpacing = 72;
// Where the panels have no places for them.
constexpr SpriteNode kNamePlace{{568, 400, 0}, "n_name", {}, 1}, kTimePlace{{1140, 80, 0}, "n_time", {}, 1};
constexpr Vec3 kRankPlace{1000, 300, 0};

const Constant<float> kTimeLimit{0x82001C30, 20};
constexpr float kPanelLayer = 3;
const Constant<float> kFigureLayer{0x82002828, 7};
const Constant<std::array<f32, kShownPlaces>> kWheelAlphas{
    0x8201F638, {0.1f, 0.2f, 0.4f, 0.6f, 0.8f, 1, 0.8f, 0.6f, 0.4f, 0.2f, 0.1f}};
const Constant<const char*> kDefaultName{0x8201F310, "AAA"};
const Constant<const char*> kReplacement{0x8201F314, "***"};
const Constant<const char*> kScoreNode{0x8201F534, "n_own_score"};
const Constant<const char*> kKillsNode{0x8201F4F4, "n_count"};
const Constant<const char*> kCaptionNode{0x8200139C, "n_caption_text"};

// Panels are drawn in this order. kHeading has to follow the others, as it gives the size of
// kPanelAnimations; its own animation is picked in SetUp.
enum Panel { kBack, kWheelPanel, kTimePanel, kScorePanel, kPointer, kNamePanel, kCurtain, kHeading, kPanelCount };
constexpr const char* kPanelAnimations[kHeading] = {"entry_back",    "entry_wheel", "entry_time",   "entry_score",
                                                    "entry_pointer", "entry_name",  "entry_curtain"};
// Most likely the table of records has the same: for one player, and for two.
const Constant<const char*> kHeadings[] = {{0x8201F318, "title_1"}, {0x8201F320, "title_2"}};
constexpr const char* kMarkerAnimations[kNameLength] = {"entry_mark_1", "entry_mark_2", "entry_mark_3"};

/// Shows where the next character goes.
struct Marker {
  Sprite sprite;
  // Remembers the frame before, so that UpdateMarkers opens or closes a sprite just when this
  // changes.
  u8 isCurrent;
};

struct NameWork {
  // The order counts: Task49Update tests the phases from first to last, and UpdateMarkers takes
  // everything up to kEntry as before the end of the entry.
  enum Phase : int32_t { kLoading, kIntro, kEntry, kWaiting, kClosing, kEnd };
  s32 phase;
  s32 frames;
  s32 timeLeft;  ///< frames
  NameWheel wheel;
  // The bytes behind the name have to be zero, because TakeCharacter adds a character without
  // writing an end after it.
  char name[kNameLength + 1];
  u8 isEntered;
  u8 isCurtainClosing;
  Sprite panels[kPanelCount];
  Sprite rank;
  Marker markers[kNameLength];
  Indicator waitingSign;  ///< in place of the wheel, while the partner enters his name

  int Length() const { return std::strlen(name); }
};

void Task49Init(NameWork*) { kBanks.Load(); }

void Task49Destroy(NameWork*) { kBanks.Release(); }

void SetUp(NameWork& work) {
  // Asked again each frame. Until the banks are there the phase stays kLoading, frames stays 0 and
  // nothing is drawn.
  if (kBanks.AreLoading()) return;
  work.phase = NameWork::kIntro;
  work.timeLeft = FrameScale(kTimeLimit);
  work.wheel.Reset();
  const uint32_t layout = IdRemap(kLayoutNameEntry);
  for (int i = 0; i < kHeading; ++i) SpriteAnimOpen(work.panels[i], layout, kPanelAnimations[i], kPanelLayer);
  const char* const heading = kHeadings[ScoreGetTableKind(-1) != kSoloTable];
  // The heading is optional: without its animation in the layout, the panel is simply never
  // opened.
  if (SpriteBankHasAnimations(layout, {&heading, 1})) {
    SpriteAnimOpen(work.panels[kHeading], layout, heading, kPanelLayer);
  }
  SndStreamPlayCode(kMusic);
}

/// -1 for the left, 1 for the right; 0: neither.
int HeldDirection() {
  // Left wins when both are held. The game's own input is asked first, then the pads, where a
  // result below 0 means that none holds the button.
  const uint32_t held = GameInputGetRecord(0).held;
  if (held & kGameButtonLeft) return -1;
  if (held & kGameButtonRight) return 1;
  if (PadFindButtonHeld(kPadLeft) >= 0) return -1;
  return PadFindButtonHeld(kPadRight) >= 0;
}

/// Turns the wheel. Once the name is whole, one can only delete and end.
void Turn(NameWork& work, int direction) {
  if (work.Length() < kNameLength) {
    work.wheel.Turn(direction);
  } else {
    // With three characters entered, a turn jumps straight to delete or end, past the characters
    // that could no longer be taken.
    work.wheel.TurnTo(direction < 0 ? kWheelDelete : kWheelEnd, direction);
  }
}

void TakeCharacter(NameWork& work) {
  const char character = work.wheel.GetCharacter();
  const int length = work.Length();
  if (character == kWheelEnd) {
    work.isEntered = true;
  } else if (character == kWheelDelete) {
    if (length == 0) return;
    work.name[length - 1] = 0;
    SndPlay(kSoundDeleteLetter);
  } else if (length < kNameLength) {
    work.name[length] = character;
    SndPlay(kSoundEnterLetter);
    // After the third character the wheel goes to the end by itself, so that one more press
    // finishes the name.
    if (length + 1 == kNameLength) work.wheel.TurnItselfTo(kWheelEnd);
  }
}

void ReadInput(NameWork& work) {
  // A new turn starts from rest only, so a held direction moves the wheel on place by place.
  if (work.wheel.IsAtRest()) {
    if (const int direction = HeldDirection()) Turn(work, direction);
  }
  const uint32_t pressed = GameInputGetRecord(0).pressed;
  const bool decides = PadFindDecide() >= 0 || pressed & (kGameButtonGun | kGameButtonMissile);
  // Presses don't count while the wheel turns by itself, or a quick one would act on a place the
  // player didn't choose. START below ends the entry even then.
  if (decides && !work.wheel.turnsItself) TakeCharacter(work);
  if (pressed & kGameButtonStart) work.isEntered = true;
}

// Takes a copy, since it strips blanks and underscores before comparing: "B_B" is refused if "BB"
// is on the list. The whole name has to match, and empty entries of the list are skipped.
bool IsForbidden(std::string name) {
  std::erase_if(name, [](char character) { return character == ' ' || character == '_'; });
  return std::ranges::any_of(forbiddenNames, [&](const char* forbidden) { return forbidden && name == forbidden; });
}

void SetName(NameWork& work, const char* name) { std::snprintf(work.name, sizeof work.name, "%s", name); }

void EndEntry(NameWork& work) {
  work.phase = NameWork::kWaiting;
  // An empty name becomes the default before the check, so the default is held against the list
  // too.
  if (work.Length() == 0) SetName(work, kDefaultName);
  const bool isForbidden = IsForbidden(work.name);
  if (isForbidden) SetName(work, kReplacement);
  SndPlay(isForbidden ? kSoundNameForbidden : kSoundNameDone);
  PlayerSetName(-1, work.name);
  // UpdateWaiting asks about this same flag, still in this frame. The name is already stored by
  // then.
  FlowClearTask31Flags(kPartnerEntersName);
  for (const Panel panel : {kWheelPanel, kTimePanel}) SpriteAnimClose(work.panels[panel]);
}

void UpdateEntry(NameWork& work) {
  const int32_t place = work.wheel.place;
  ReadInput(work);
  work.wheel.Update();
  // Compared after the update, so the sound also comes when the wheel turns by itself.
  if (work.wheel.place != place) SndPlay(kSoundCursor);
  CountDown(work.timeLeft);
  // Running out of time ends the entry like the player's own choice, with the characters entered
  // so far.
  if (work.isEntered || work.timeLeft <= 0) EndEntry(work);
}

/// Both names belong into the table. Until the partner has entered his, the player sees his own.
void UpdateWaiting(NameWork& work) {
  if (!FlowTask31AllHave(kPartnerEntersName)) {
    SpriteAnimDestroy(work.waitingSign.sprite);
    SpriteAnimClose(work.panels[kNamePanel]);
    work.phase = NameWork::kClosing;
  } else if (!work.waitingSign.isOn) {
    // Done once, in the first frame of waiting, as the sign is on from then on. Task49Draw then
    // leaves out the wheel.
    SpriteAnimDestroy(work.panels[kPointer]);
    IndicatorInit(work.waitingSign);
    IndicatorSetOn(work.waitingSign, true);
  }
}

void UpdateClosing(NameWork& work) {
  // Two steps share this test: first the name panel has to finish closing, then the curtain.
  if (!SpriteAnimIsFinished(work.panels[work.isCurtainClosing ? kCurtain : kNamePanel])) return;
  if (work.isCurtainClosing) {
    work.phase = NameWork::kEnd;
  } else {
    SpriteAnimClose(work.panels[kCurtain]);
    work.isCurtainClosing = true;
  }
}

void UpdateMarkers(NameWork& work) {
  // -1 marks nothing, and neither does a full name, whose length of 3 matches no marker.
  const int next = work.phase <= NameWork::kEntry && work.frames >= kMarkerFrame ? work.Length() : -1;
  for (int i = 0; i < kNameLength; ++i) {
    Marker& marker = work.markers[i];
    const bool isCurrent = i == next;
    if (isCurrent && !marker.isCurrent) {
      SpriteAnimOpen(marker.sprite, IdRemap(kLayoutNameEntry), kMarkerAnimations[i], kPanelLayer);
    } else if (!isCurrent && marker.isCurrent) {
      // Going on from 0 to 1 lets marker 0 play its closing; deleting, from 1 to 0, or ending the
      // entry removes the marker at once.
      next == i + 1 ? SpriteAnimClose(marker.sprite) : SpriteAnimDestroy(marker.sprite);
    }
    marker.isCurrent = isCurrent;
  }
}

void Task49Update(NameWork* work) {
  if (work->phase == NameWork::kLoading) return SetUp(*work);
  RenderSetClearColorRgb(SpriteAnimIsUnseen(work->panels[kBack]) ? kPlainGround : kBackground);
  ++work->frames;
  if (work->phase == NameWork::kIntro && work->frames == kIntroFrames) work->phase = NameWork::kEntry;
  // These tests are not exclusive: a phase set by one is handled by the next in the same frame, so
  // a player who need not wait goes straight on to closing.
  if (work->phase == NameWork::kEntry) UpdateEntry(*work);
  if (work->phase == NameWork::kWaiting) UpdateWaiting(*work);
  if (work->phase == NameWork::kClosing) UpdateClosing(*work);
  if (work->phase == NameWork::kEnd) {
    GameStateCountIfRequested(kStepNameEntry);
    TaskKillCurrent();
  }

  const int32_t rank = ScoreGetRank(-1);
  // A negative rank has no picture and must not index rankAnimations.
  if (work->frames == kRankFrame && rank >= 0) {
    SpriteAnimOpen(work->rank, kLayoutRanks, rankAnimations[rank], kPanelLayer);
    SpriteAnimSetPosition(work->rank, kRankPlace);
  }
  UpdateMarkers(*work);
  for (SpriteAnim* panel : work->panels) SpriteAnimUpdate(panel);
  for (const Marker& marker : work->markers) SpriteAnimUpdate(marker.sprite);
  SpriteAnimUpdate(work->rank);
  IndicatorUpdate(work->waitingSign);
}

void DrawName(const NameWork& work) {
  const SpriteNode* const place = SpriteAnimFindPlace(work.panels[kNamePanel], kNamePlace);
  if (!place) return;
  Draw2DAttr attr{.position = *place, .flags = kDraw2DAnchorCenter, .layer = kFigureLayer};
  for (const char* character = work.name; *character; ++character) {
    // A character that is not on the wheel leaves a gap of the usual width. From the fallback
    // place the three stand at 568, 640 and 712, centered on 640.
    if (const int place = NameWheelFind(*character); place >= 0) {
      attr.image = wheelImages[place];
      Draw2D(attr);
    }
    attr.position.x += kNameSpacing;
  }
}

void DrawWheel(const NameWheel& wheel) {
  for (int i = 0; i < kShownPlaces; ++i) {
    const int fromMiddle = i - kShownPlaces / 2;
    // Adding kWheelSize keeps the remainder from going negative: at place 2, five to the left
    // gives -3, the third place from the wheel's end.
    const int place = (wheel.place + fromMiddle + kWheelSize) % kWheelSize;
    // The row slides against the turn. With direction 1 and offset 0.5, the middle picture stands
    // at 640 - 36 = 604.
    Draw2D({.image = wheelImages[place],
            .color = WhiteWithAlpha(kWheelAlphas->at(i)),
            .position = {kWheelX + (fromMiddle - wheel.direction * wheel.offset) * kWheelSpacing, kWheelY},
            .flags = kDraw2DAnchorCenter,
            .layer = kFigureLayer});
  }
}

void DrawNumber(const Vec3* place, int32_t number, const char* format) {
  if (!place) return;
  Draw2DAttr attr{.position = *place, .layer = kFigureLayer};
  Draw2DNumber(attr, number, format, kDigitSpacing, scoreDigits);
}

void Task49Draw(NameWork* work) {
  if (work->frames == 0) return;  // the ground is still that of the scene before
  for (SpriteAnim* panel : work->panels) SpriteAnimDraw(panel);
  for (const Marker& marker : work->markers) SpriteAnimDraw(marker.sprite);
  SpriteAnimDraw(work->rank);

  DrawName(*work);
  const SpriteAnim* scores = work->panels[kScorePanel];
  DrawNumber(SpriteAnimFindNodePos(scores, kScoreNode), ScoreGetRankedTens(-1), kScoreFormat);
  DrawNumber(SpriteAnimFindNodePos(scores, kKillsNode), ScoreGetWord120(-1), kNumberFormat);
  // While the partner is awaited, the wheel, the time and the button caption are left out.
  if (work->waitingSign.isOn) return IndicatorDraw(work->waitingSign);

  DrawWheel(work->wheel);
  DrawNumber(SpriteAnimFindPlace(work->panels[kTimePanel], kTimePlace), work->timeLeft / FrameScale(1), kNumberFormat);
  DrawCaption(SpriteAnimFindNodePos(work->panels[kBack], kCaptionNode), kTextButtonsConfirm, kFigureLayer);
}

}  // namespace

void Task49Create() {
  TaskCreateById<NameWork>(TaskId::NameEntry, TaskClass::Game, {Task49Init, Task49Update, Task49Destroy, Task49Draw});
}

}  // namespace title
