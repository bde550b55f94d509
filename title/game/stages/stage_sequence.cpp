/*
 * Takes a stage from its intro to its end and decides what follows. StageEndStep watches for the
 * end, in a shared game together with the partner, and then calls StageWon, which books the stage
 * and has FindNextStage set either the next row or an ending. The banner and the result run beside
 * this, each with a state of its own. All progress is kept in the StageRecord, so each step can be
 * called again in every update and picks up where it was.
 */
#include "title/game/stages/stage_sequence.h"

#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/found/data_check.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_names.h"
#include "title/engine/sprites/sprite_object.h"
#include "title/engine/world/player_flight.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/option_queries.h"
#include "title/game/events/event_slots.h"
#include "title/game/menus/pause_screen.h"
#include "title/game/player/player.h"
#include "title/game/saves/play_stats.h"
#include "title/game/scores/result_displays.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_select.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

const DataCheck kCheck{[] { KeepTexts(stageBannerParts); }};

constexpr float kSpriteLayer = 3;

constexpr float kIntroTime = 1.5f;  ///< seconds until the player can act

constexpr const char* kBannerParts[] = {"frame", "title"};
const SpriteNames kBannerNames{kLayoutStageName,
                               SpriteNames::InCode,
                               {kBannerParts[0], kBannerParts[1]},
                               {0x8201FCB4, 0x82021348},
                               {stageBannerParts.begin(), stageBannerParts.size()}};
constexpr Stage kCountedStages[] = {kArchipelagoStage, kOtherFinalStage};

// The whole route ends with step 14. These are the steps where the events begin that its last steps depend on.
constexpr int kExtraStageEvent = 12;  ///< opens the stages with kRowIsExtra
constexpr int kEndingEvent = 13;      ///< can be won as late as in the last stage
constexpr int kStageBank = 46;

/// Time to take over what the partner's machine tells at the end, as that an event was won.
constexpr int32_t kFramesUntilWon = 3;

bool WonEvent(const StageRecord& record, int step) { return record.steps.steps[step].flags & kStageStepEventWon; }

/// The event that decides about the ending. On a shorter route it is the last one that the player has come to, as not
/// every stage has one.
int EndingEventStep(const StageRecord& record) {
  const int step = GameStateGetRoute();
  if (step >= kEndingEvent) return kEndingEvent;
  // On a route that ends at step 3 and had its last event at step 2, this gives 2. Without an
  // event it gives 3, so kNoStep never becomes an index.
  return record.eventStep != kNoStep ? record.eventStep : step;
}

// The ending is 0 when the way to the extra stages stayed shut, and at the end of the route 2 if
// the deciding event was won and 1 if not.
void StartEnding(StageRecord& record, int32_t ending) {
  record.phase = StagePhase::Ending;
  record.ending = ending;
  PlayStatsCountD();
  GameStateSetFlag30Value();
  FlowSetTask31Flags(kPartnerEntersName);
}

void EndStage(StageRecord& record) {
  record.hasEndedStage = true;
  // The stage also counts as the other's when both have ended it but the partner's flags were
  // already there.
  record.isStageOthers = !StageTestFlag2() || StagePartnerHas(kPartnerEndedStage | kPartnerShowsResult);
  // StageEndStep calls this when either side has ended the stage, so without the flag here it was
  // the partner, and the stage has to be brought to its end on this side too.
  if (!StageTestFlag2()) StageSetFlag7();
  // What his machine learns with the end stands: it finds the same winner.
  if (GameStateCheckTask31Gate()) ScoreLockStage(kCurrentPlayer);
  PartnerOwnProgress().isOthersStage = record.isStageOthers;
  FlowSetTask31Flags(kPartnerEndedStage | kPartnerShowsResult);
  FlowClearTask31Flags(kPartnerIsInStage);
}

/// One of the two has ended the stage, and one chooses the way.
void ShareResult(StageRecord& record) {
  const bool isShared = GameStateCheckTask31Gate();
  // Alone the player always chooses; in a shared game it is the one who leads in score.
  record.choice.isPlayers = !isShared || ScoreLeaderIndex() == PlayerGetIndex();
  if (!isShared) {
    record.isStageOthers = false;
  } else if (!PartnerGetSession().isLedHere) {
    // Where the session isn't led, the partner's view is taken and turned round, so the stage
    // belongs to exactly one of the two. The leading side keeps what EndStage found.
    record.isStageOthers = !PartnerGetProgress().isOthersStage;
  }
  FlowClearTask31Flags(kPartnerEndedStage);
}

void StartResult(StageRecord& record, const StageTableRow& next) {
  record.nextRow = &next;
  record.result = ResultStep::Begins;
}

void FindNextStage(StageRecord& record) {
  const StageTableRow& next = stageTable[GameStateGetRoute() + 1];
  // A stage picked by the player starts no ending, even if the next row is the one that ends the
  // table.
  if (ModeScreenGetKind() == kStageSelect) return StartResult(record, next);
  // Has to be tested before kRowIsExtra: -1 has all bits set and would pass for an extra stage.
  if (next.key == -1) {
    StartEnding(record, WonEvent(record, EndingEventStep(record)) ? 2 : 1);
    ResourceBankUnref(kStageBank);
  } else if (next.key & kRowIsExtra && !OptIsByte13Eq1() &&
             !WonEvent(record, std::min(GameStateGetRoute(), kExtraStageEvent))) {
    // The event of step 12 still counts at step 13, and on a shorter way it is that of the current
    // step. At step 12 without a win the game ends here; with one, row 13 follows.
    StartEnding(record, 0);
  } else {
    StartResult(record, next);
  }
}

}  // namespace

bool StageIntroStep(StageRecord& record) {
  if (ModeScreenGetKind() == kStageSelect) {
    record.isFlying = true;
    // The game didn't begin at step 0, so the count that StageWon raises has to start from the
    // chosen step.
    record.steps.restart = int8_t(GameStateGetRoute());
    return true;
  }
  if (record.phaseStep == 0) {
    SndPlay(kSoundStageIntro);
    SpriteAnimCreateSimple(record.sprite, kLayoutStageStart, kSpriteLayer);
    record.introFrames = 0;
    record.phaseStep = 1;
  }
  SpriteAnimUpdate(record.sprite);
  // The player can act as soon as the time is over, even if the intro is still playing; the return
  // value waits for the sprite.
  if (record.introFrames++ > FrameScale(kIntroTime)) record.isFlying = true;
  return SpriteAnimIsFinished(record.sprite);
}

void StageEndStep(StageRecord& record) {
  // While the stage is being loaded no end is looked for, but an end that has already been noted
  // goes on.
  if (record.isStageOver || (!record.hasEndedStage && FlowTask31AllHave(kPartnerLoadsStage))) return;
  const bool isShared = GameStateCheckTask31Gate();
  const bool isOver = StageTestFlag2() || (isShared && StagePartnerHas(kPartnerEndedStage));
  if (isOver && !record.hasEndedStage) EndStage(record);
  if (!record.hasEndedStage || (isShared && !StagePartnerHas(kPartnerShowsResult))) return;
  // Counts only once both sides show their result. With 3 frames the counts 0, 1 and 2 return, and
  // the fourth update goes on to StageWon.
  if (isShared && record.framesAgreed++ < kFramesUntilWon) return;
  StageWon(record);
}

void StageWon(StageRecord& record) {
  // A second call changes nothing; otherwise restart and the play statistics would count the stage
  // twice.
  if (record.isStageOver) return;
  record.isStageOver = true;
  record.framesAgreed = 0;
  record.countsTime = false;
  record.steps.steps[GameStateGetRoute()].flags |= kStageStepEnded;
  ++record.steps.restart;
  PlayStatsStageRecordCell({.score = ScoreRoundedTens(kCurrentPlayer),
                            .kills = ScoreGetWord12(kCurrentPlayer),
                            .stageRow = GameStateGetStageRow(),
                            .icons = ScoreGetWord40(kCurrentPlayer),
                            .aircraft = PlayerGetAircraftChoice()});
  FindNextStage(record);
  // Has to come before the test below, since it settles whose stage it was.
  ShareResult(record);
  if (!record.isStageOthers) ScoreBump88(kCurrentPlayer);
}

void StageBannerStep(StageRecord& record) {
  using enum StageRecord::Banner;
  if (record.banner == Open) {
    const int32_t stage = GameStateGetStage();
    SpriteAnimCreateSimple(record.bannerSprite, kLayoutStageName, kSpriteLayer);
    // All parts are hidden first and the wanted ones shown after that; the other way round nothing
    // would be left to see.
    SpriteAnimSetPartHidden(record.bannerSprite, nullptr, true);
    for (const char* part : kBannerParts) SpriteAnimSetPartTreeHidden(record.bannerSprite, part, false);
    if (const char* part = stageBannerParts[stage]) SpriteAnimSetPartTreeHidden(record.bannerSprite, part, false);
    if (!GameStateTestMask(kContinueScreen | kGameOverScreen)) SndPlay(kSoundStageBanner);
    if (std::ranges::count(kCountedStages, stage)) AwardCounterInc1();
    record.banner = Shown;
  }
  if (record.banner == Shown && SpriteAnimIsFinished(record.bannerSprite)) {
    SpriteAnimDestroy(record.bannerSprite);
    record.banner = None;
  }
  SpriteAnimUpdate(record.bannerSprite);
}

void ShowStageName(Ptr<SpriteAnim>& sprite, int32_t stage, const Vec3& place) {
  constexpr Vec3 kMiddle{640, 360, 0};
  constexpr float kSize = 0.5f;
  SpriteAnimSetup(sprite, {.flags = kSpritePaused,
                           .layout = kLayoutStageName,
                           .position = place,
                           .pivot = kMiddle,
                           .scale = {kSize, kSize, 1}});
  // The sprite is paused, so it stands still at this frame, halfway to the end of the segment.
  SpriteAnimSetFrame(sprite, sprite->segmentEnd / 2);
  SpriteAnimSetPartHidden(sprite, nullptr, true);
  // Tested before the table is read, as kNoStage is no index. Everything is hidden by now, so no
  // name shows.
  if (stage == kNoStage) return;  // the way leads nowhere
  if (const char* part = stageBannerParts[stage]) SpriteAnimSetPartTreeHidden(sprite, part, false);
}

void StageKindZeroStep(StageRecord& record) {
  using enum StageRecord::Chart;
  // A retry skips the result and the question, as the player has already answered it.
  if (ModeScreenGetKind() == kStageSelect && record.wantsRetry) record.chart = Done;
  if (record.chart == Open) {
    Task47KindStart(kResultElement);
    record.chart = Shown;
  }
  if (record.chart != Shown || !Task47KindIsDone(kResultElement)) return;
  if (StageIsAlone()) {
    record.isChangingStage = true;
    // The chart stays at Shown, so this is tried again in each update until no slot is active.
    // After that Done keeps the prompt from being opened twice.
    if (Task8AnySlotActive()) return;
    StageEndPromptOpen();
    PadScreenClose();
  }
  record.chart = Done;
}

}  // namespace title
