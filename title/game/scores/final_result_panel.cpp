// The result of the whole game, beside the chart, while the ending is played. A game with points ends with what it has
// unlocked.
#include <algorithm>
#include <span>

#include "title/engine/math/color.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/world/played_scene.h"
#include "title/game/awards/unlocks.h"
#include "title/game/menus/info_screen.h"
#include "title/game/player/player.h"
#include "title/game/saves/profile.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/record_tables.h"
#include "title/game/scores/result_codes.h"
#include "title/game/scores/result_figures.h"
#include "title/game/scores/stage_chart.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr int kShownItems = 10, kItemsInRow = 5;
const SpriteLabel kItemsNode{0x82002340, "n_award_list"};
const Constant<float> kItemStep{0x8200233C, 70}, kItemRowStep{0x82026534, 78}, kMarkY{0x82001C30, 20};
constexpr uint32_t kMarkLayout = 0x20016;
const SpriteLabel kMark{0x820018A0, "new_award"};

const SpriteLabel kPanel{0x82026494, "final_single"}, kItemsPanel{0x82026480, "award_list"};
constexpr int32_t kNoPlace = -1, kLastPlace = 3;

constexpr int32_t kFrames = 770, kFramesOfItems = 390;
constexpr int kBestGradeAward = 10;

class FinalResult : public ResultDisplay {
 public:
  explicit FinalResult(ResultDisplayKind kind);
  bool Update() override;
  void Draw() override;

 private:
  void ShowPlace();
  void Judge();
  void OpenItems();
  void DrawItems();

  ResultDisplayKind kind_;
  StageChart chart_;
  PlayFigures figures_ = Task47FillScores();
  int32_t framesLeft_ = kFrames;
  ResultPanel panel_;
  int32_t place_ = kNoPlace;
  Sprite placeSign_;
  Sprite items_, newMark_;
  bool hasItems_ = false;
};

FinalResult::FinalResult(ResultDisplayKind kind) : kind_(kind), chart_(kind) {
  if (ModeScreenGetKind() == kScoreAttack) return;
  const RecordArea records = SaveCopyRecordsOut();
  const std::span<const RecordEntry> entries = records.tables[0].entries;
  const auto beaten = std::ranges::find_if(entries, [&](const auto& entry) { return entry.score <= figures_.score; });
  if (beaten != entries.end()) place_ = std::min(int32_t(beaten - entries.begin()), kLastPlace);
}

void FinalResult::ShowPlace() {
  if (place_ == kNoPlace) return;
  SpriteAnimOpen(placeSign_, IdRemap(kResultLayout), placeAnimations[place_], kResultLayer);
  SndPlay(kSoundResultRank);
}

void FinalResult::Judge() {
  const int32_t grades[] = {Task47GradeTally16(kind_, figures_.kills), Task47GradeTally24(kind_, figures_.longestChain),
                            Task47GradeTime(kind_, figures_.frames)};
  if (ModeScreenGetKind() == kScoreAttack) {
    ScoreResultsEvaluateCurrent();
    InfoScreenSetValue({.aircraft = PlayerGetAircraftChoice(),
                        .variant = PlayerGetVariantChoice(),
                        .score = figures_.score,
                        .kills = figures_.kills,
                        .longestChain = figures_.longestChain,
                        .frames = figures_.frames,
                        .grades = {grades[0], grades[1], grades[2]}});
  }
  if (ModeIs7Kind0() && std::ranges::count(grades, 0)) ProfileSetAwardBit(kBestGradeAward);
}

void FinalResult::OpenItems() {
  SpriteAnimSetup(items_, {.layout = IdRemap(kResultLayout), .layer = kResultLayer});
  SpriteAnimSetAnim(items_, kItemsPanel);
  SpriteAnimSetup(newMark_, {.flags = kSpriteLoops, .layout = kMarkLayout, .layer = kResultLayer});
  SpriteAnimSetAnim(newMark_, kMark);
  hasItems_ = true;
}

bool FinalResult::Update() {
  --framesLeft_;
  const bool isForPoints = ModeScreenGetKind() == kScoreAttack;
  if (panel_.IsNew()) panel_.Open(kPanel, kResultLayer);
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
    const float x = node->x + float(shown % kItemsInRow) * kItemStep,
                y = node->y + float(shown / kItemsInRow) * kItemRowStep;
    Draw2D({.image = kItemPictures[item],
            .color = WhiteWithAlpha(node->alpha),
            .position = {x, y},
            .flags = kDraw2DAnchorCenter,
            .layer = +kResultLayer});
    if (UnlockIsNew(record, item)) {
      SpriteAnimSetPosition(newMark_, {x, y + kMarkY, 0});
      SpriteAnimSetAlpha(newMark_, node->alpha);
      SpriteAnimDraw(newMark_);
    }
    ++shown;
  }
}

void FinalResult::Draw() {
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  chart_.Draw();
  panel_.Draw();
  if (panel_.IsShown()) DrawGameFigures(panel_, kind_, figures_, kResultLayer);
  SpriteAnimDraw(items_);
  DrawItems();
  SpriteAnimDraw(placeSign_);
}

}  // namespace

UniquePtr<ResultDisplay> Task47BindSetE(ResultDisplayKind kind) {
  return UniquePtr<ResultDisplay>(MemNew<FinalResult>(kind));
}

}  // namespace title
