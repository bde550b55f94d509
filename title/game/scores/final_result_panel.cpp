// The result of the whole game, beside the chart, while the ending is played. A game with points ends with what it has
// unlocked.
#include <algorithm>
#include <span>

#include "title/engine/found/data_check.h"
#include "title/engine/math/color.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/widgets/picture_grid.h"
#include "title/engine/world/played_scene.h"
#include "title/game/awards/unlocks.h"
#include "title/game/menus/info_screen.h"
#include "title/game/player/player.h"
#include "title/game/saves/profile.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/pair_signs.h"
#include "title/game/scores/record_tables.h"
#include "title/game/scores/result_codes.h"
#include "title/game/scores/result_figures.h"
#include "title/game/scores/stage_chart.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

const DataCheck kCheck{[] { KeepTexts(placeAnimations); }};

// Two rows of five; unlocked items past the tenth aren't drawn.
constexpr int kShownItems = 10, kItemsInRow = 5;

const SpriteLabel kPanel{0x82026494, "final_single"}, kItemsPanel{0x82026480, "award_list"};
// Two players see their figures first, and then what both have together.
const SpriteLabel kPairPanel{0x8202618C, "pair_panel_1"}, kSumPanel{0x82026174, "pair_panel_2"};
const Constant<float> kSumX{0x8201A6A8, 900}, kSumY{0x82024EE0, 320};
constexpr int32_t kSumSpacing = 30;
// A place indexes placeAnimations from 0 to kLastPlace, so the fourth place and the lower ones
// share the last sign.
constexpr int32_t kNoPlace = -1, kLastPlace = 3;

// Counts of frames that are left. The two switches fall on the same frame although they are tested
// differently: a solo panel with points closes below 390, the first panel of a pair at 389 or
// less.
constexpr int32_t kFrames = 770, kFramesOfItems = 390, kFramesOfSum = 389;

class FinalResult : public ResultDisplay {
 public:
  explicit FinalResult(ResultDisplayKind kind);
  bool Update() override;
  void Draw() override;

 private:
  // Also true for ResultParty::Alone, so a player whose partner doesn't play still gets the pair's
  // panels, the sum and the second table of records.
  bool IsPair() const { return scores_.party != ResultParty::Solo; }
  uint32_t Sum() const { return scores_.figures[0].score + scores_.figures[1].score; }
  void FindPlace();
  void ShowPlace();
  void Judge();
  void UpdateSolo();
  void UpdatePair();
  void DrawPair();
  void OpenItems();
  void DrawItems();

  StageChart chart_;
  ResultScores scores_;
  int32_t framesLeft_ = kFrames;
  ResultPanel panel_;
  ResultPanel sumPanel_;  ///< after the first one, in a game for two
  PairSigns signs_;
  int32_t place_ = kNoPlace;
  Sprite placeSign_;
  Sprite items_, newMark_;
  bool hasItems_ = false;
};

// Score attack skips the search. place_ then stays kNoPlace, and ShowPlace neither opens a sign
// nor plays its sound.
FinalResult::FinalResult(ResultDisplayKind kind) : chart_(kind), scores_(Task47FillScores(kind)) {
  if (ModeScreenGetKind() != kScoreAttack) FindPlace();
}

void FinalResult::FindPlace() {
  const uint32_t score = IsPair() ? Sum() : scores_.Own().score;
  const RecordArea records = SaveCopyRecordsOut();
  // IsPair() serves as the index: false takes table 0, true takes table 1.
  const std::span<const RecordEntry> entries = records.tables[IsPair()].entries;
  // Relies on a table that runs from the highest score down: the first entry that isn't above the
  // score marks the place, and an equal one counts. With 900, 700 and 500, a score of 700 finds
  // index 1. An index of 7 is cut to 3, and a score below all entries leaves kNoPlace.
  const auto beaten = std::ranges::find_if(entries, [&](const auto& entry) { return entry.score <= score; });
  if (beaten != entries.end()) place_ = std::min(int32_t(beaten - entries.begin()), kLastPlace);
}

void FinalResult::ShowPlace() {
  if (place_ == kNoPlace) return;
  SpriteAnimOpen(placeSign_, IdRemap(kLayoutResults), placeAnimations[place_], kResultLayer);
  SndPlay(kSoundResultRank);
}

// Called by UpdateSolo alone, so a game for two hands nothing to the info screen here and sets no
// award.
void FinalResult::Judge() {
  const PlayFigures& figures = scores_.Own();
  const int32_t grades[] = {Task47GradeTally16(scores_, figures.kills),
                            Task47GradeTally24(scores_, figures.longestChain),
                            Task47GradeTime(scores_, figures.frames)};
  if (ModeScreenGetKind() == kScoreAttack) {
    ScoreResultsEvaluateCurrent();
    InfoScreenSetValue({.aircraft = PlayerGetAircraftChoice(),
                        .variant = PlayerGetVariantChoice(),
                        .score = figures.score,
                        .kills = figures.kills,
                        .longestChain = figures.longestChain,
                        .frames = figures.frames,
                        .grades = {grades[0], grades[1], grades[2]}});
  }
  // A single 0 among the three grades is enough.
  if (ModeIs7Kind0() && std::ranges::count(grades, 0)) ProfileSetAwardBit(ConsoleAward::BestGrade);
}

// hasItems_ stays set after the panel has been destroyed. Without it UpdateSolo, which comes by on
// each frame once panel_ is closed, would open the items again.
void FinalResult::OpenItems() {
  SpriteAnimSetup(items_, {.layout = IdRemap(kLayoutResults), .layer = kResultLayer});
  SpriteAnimSetAnim(items_, kItemsPanel);
  SpriteAnimSetup(newMark_, {.flags = kSpriteLoops, .layout = kLayoutNewMarks, .layer = kResultLayer});
  SpriteAnimSetAnim(newMark_, kNewMark);
  hasItems_ = true;
}

void FinalResult::UpdateSolo() {
  const bool isForPoints = ModeScreenGetKind() == kScoreAttack;
  if (panel_.IsNew()) panel_.Open(kPanel, kResultLayer);
  // With points the panel leaves at 389 frames, and the items have the rest of the time. Otherwise
  // it stays until the last kResultClosing frames.
  const bool closes = isForPoints ? framesLeft_ < kFramesOfItems : float(framesLeft_) <= kResultClosing;
  if (panel_.IsShown() && closes) {
    panel_.Close();
    SpriteAnimClose(placeSign_);
  }
  if (panel_.Update()) {
    ShowPlace();
    Judge();
  }
  if (panel_.IsClosed()) {
    SpriteAnimDestroy(placeSign_);
    if (isForPoints && !hasItems_) OpenItems();
    if (SpriteAnimIsFinished(items_)) SpriteAnimDestroy(items_);
  }
}

// Runs in two stages: panel_ with the figures of each player and the banners, then sumPanel_,
// which isn't opened before panel_ is closed. The place comes with the sum because FindPlace ranks
// a pair by it.
void FinalResult::UpdatePair() {
  if (panel_.IsNew()) {
    panel_.Open(kPairPanel, kResultLayer);
    signs_.Judge(scores_, &PlayFigures::score, gamePairBanners);
  }
  // Holds on every frame from here to the end, so both Close methods are called again and again
  // and have to bear it.
  if (framesLeft_ <= kFramesOfSum) {
    panel_.Close();
    signs_.Close();
  }
  if (panel_.Update()) signs_.ShowBadge(finalPairBadges[scores_.player], kResultLayer);
  signs_.Update();
  if (!panel_.IsClosed()) return;

  if (sumPanel_.IsNew()) sumPanel_.Open(kSumPanel, kResultLayer);
  if (sumPanel_.IsShown() && float(framesLeft_) <= kResultClosing) {
    sumPanel_.Close();
    SpriteAnimClose(placeSign_);
  }
  if (sumPanel_.Update()) ShowPlace();
  if (sumPanel_.IsClosed()) SpriteAnimDestroy(placeSign_);
}

// Counts first, so the first call works with 769 and the 770th ends the display. It ends sooner if
// Task39GetTarget() gives nothing.
bool FinalResult::Update() {
  --framesLeft_;
  if (IsPair()) {
    UpdatePair();
  } else {
    UpdateSolo();
  }
  for (SpriteAnim* const sprite : {placeSign_.get(), items_.get(), newMark_.get()}) SpriteAnimUpdate(sprite);
  chart_.FollowGame();
  return framesLeft_ > 0 && Task39GetTarget();
}

void FinalResult::DrawItems() {
  const SpriteNode* const node = SpriteAnimFindNodePos(items_, kItemsNode);
  if (!node) return;
  const PlayRecord& record = InfoScreenGetPlayRecord();
  int shown = 0;
  for (int item = 0; item < kItemCount && shown < kShownItems; ++item) {
    if (!UnlockIsSet(record, item)) continue;
    // Places are counted by what is shown, not by item, so locked items leave no gaps. The seventh
    // unlocked one has shown = 6 and stands in column 1 of row 1, both counted from 0.
    const float x = node->x + float(shown % kItemsInRow) * kItemStep,
                y = node->y + float(shown / kItemsInRow) * kItemRowStep;
    Draw2D({.image = kPictureItems[item],
            .color = WhiteWithAlpha(node->alpha),
            .position = {x, y},
            .flags = kDraw2DAnchorCenter,
            .layer = kResultLayer});
    // One sprite serves all new items: it is moved and drawn again for each, with the alpha of the
    // panel's node.
    if (UnlockIsNew(record, item)) {
      SpriteAnimSetPosition(newMark_, {x, y + kNewMarkY, 0});
      SpriteAnimSetAlpha(newMark_, node->alpha);
      SpriteAnimDraw(newMark_);
    }
    ++shown;
  }
}

void FinalResult::DrawPair() {
  signs_.Draw();
  if (panel_.IsShown()) {
    for (int player = 0; player < 2; ++player) {
      // The player's own side has grades in any case, the partner's only if the partner plays too.
      const bool hasGrades = player == scores_.player || scores_.party == ResultParty::Pair;
      DrawGameFigures({pairFigurePlaces.begin(), player, kResultLayer}, scores_, player, hasGrades);
    }
  }
  sumPanel_.Draw();
  if (!sumPanel_.IsShown()) return;
  Draw2DAttr sum{.position = {kSumX, kSumY}, .layer = kResultLayer};
  Draw2DNumber(sum, int32_t(Sum()), kScoreFormat, kSumSpacing, resultDigits.begin());
}

void FinalResult::Draw() {
  // Only the drawing stops on these screens; Update goes on counting frames.
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  chart_.Draw();
  panel_.Draw();
  if (IsPair()) {
    DrawPair();
  } else if (panel_.IsShown()) {
    DrawGameFigures({panel_, kResultLayer}, scores_, scores_.player);
  }
  SpriteAnimDraw(items_);
  DrawItems();
  SpriteAnimDraw(placeSign_);
}

}  // namespace

UniquePtr<ResultDisplay> Task47BindSetE(ResultDisplayKind kind) {
  return UniquePtr<ResultDisplay>(MemNew<FinalResult>(kind));
}

}  // namespace title
