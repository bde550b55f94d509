// The result of a stage, when it is over.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/stage_place.h"
#include "title/game/awards/awards.h"
#include "title/game/menus/info_screen.h"
#include "title/game/scores/result_figures.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

class StageResult : public ResultDisplay {
 public:
  StageResult();
  bool Update() override;
  void Draw() override;

 private:
  void Report();

  PlayFigures figures_ = Task47FillScores();
  int32_t delay_, framesLeft_;
  ResultPanel panel_;
};

const Constant<float> kStageDelay{0x8200238C, 1.5f}, kStageTime{0x82001400, 3};  // seconds
const Constant<float> kFew{0x820012D8, 0.3f}, kHalf{0x820250B8, 0.5f};           // parts of the targets
const SpriteLabel kStagePanel{0x82025FD0, "stage_result"};

StageResult::StageResult() : delay_(FrameScale(kStageDelay)), framesLeft_(delay_ + FrameScale(kStageTime)) {
  const float wanted = GameStateGetStageByte() ? kFew : kHalf;
  const float part = figures_.stageTargets ? float(figures_.stageKills) / float(figures_.stageTargets) : 0;
  if (part >= wanted) {
    ScoreSetEntryMark(kMarkAddIcons, 1);
  } else if (GameStateGetLevel() >= 6) {
    ScoreSetEntryMark(kMarkTakeIcons, 1);
  }
}

void StageResult::Report() {
  constexpr uint32_t kGoodPercent = 70;
  if (!GameStateTestMask(kContinueScreen | kGameOverScreen))
    SndPlay(GameStateTestFlag30() ? kSoundLastResult : kSoundResult);
  if (ModeScreenGetKind() == kScoreAttack) {
    InfoScreenSetPairEntry(GameStateGetRoute(), StageRecGetBranch(), figures_.stageScore, figures_.stageKills);
  }
  if (figures_.percent >= kGoodPercent) AwardCounterInc6();
}

bool StageResult::Update() {
  framesLeft_ = std::max(framesLeft_ - 1, 0);
  delay_ = std::max(delay_ - 1, 0);
  if (delay_ == 0) {
    if (panel_.IsNew()) {
      panel_.Open(kStagePanel, kResultFigureLayer);
      Report();
    }
    if (float(framesLeft_) <= kResultClosing) panel_.Close();
    panel_.Update();
  }
  return framesLeft_ > 0;
}

void StageResult::Draw() {
  const FigurePlace kScore{{0x820022A8, "n_score"}, {0x820260E0, 478}, {0x820260DC, 290}},
      kKills{{0x820260C4, "n_stage_count"}, {0x82025540, 322}, {0x820260D8, 340}},
      kLabel{{0x820260B4, "n_label"}, {0x82025590, 38}, {0x820260C0, 330}},
      kTargets{{0x820260A0, "n_stage_total"}, {0x82009918, 400}, {0x820260D8, 340}},
      kSlash{{0x8202608C, "n_slash"}, {0x8202609C, 346}, {0x820260D8, 340}},
      kPercent{{0x82026070, "n_percent"}, {0x82026088, 490}, {0x820260D8, 340}},
      kBracket{{0x8202605C, "n_bracket"}, {0x8202606C, 434}, {0x820260D8, 340}},
      kPercentSign{{0x82026048, "n_percent_sign"}, {0x82026058, 512}, {0x820260D8, 340}};
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  panel_.Draw();
  if (!panel_.IsShown()) return;
  const FigurePainter painter(panel_, kResultFigureLayer);
  const u32 *const large = resultDigits.begin(), *const small = smallResultDigits.begin();
  painter.Number(kScore, figures_.stageScore, kScoreFormat, kWideSpacing, large);
  painter.Number(kKills, figures_.stageKills, kTwoDigits, kNarrowSpacing, small);
  painter.Picture(kLabel, 0x200DE);
  painter.Number(kTargets, figures_.stageTargets, kTwoDigits, kNarrowSpacing, small);
  painter.Picture(kSlash, 0x200DB);
  painter.Number(kPercent, figures_.percent, kCountFormat, kNarrowSpacing, small);
  painter.Picture(kBracket, 0x200DD);
  painter.Picture(kPercentSign, 0x200DC);
}

}  // namespace

UniquePtr<ResultDisplay> Task47BindSetC(ResultDisplayKind) { return UniquePtr<ResultDisplay>(MemNew<StageResult>()); }

}  // namespace title
