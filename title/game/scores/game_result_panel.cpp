// The result of the game so far, beside the chart, while a scene is played.
#include "title/engine/core/frame_timing.h"
#include "title/engine/world/played_scene.h"
#include "title/game/scores/result_figures.h"
#include "title/game/scores/stage_chart.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

const SpriteLabel kPanel{0x82026128, "total_single"};
const Constant<float> kTime{0x82026530, 17}, kPanelTime{0x82001FE0, 10};  // seconds; the panel's are the last ones

class GameResult : public ResultDisplay {
 public:
  explicit GameResult(ResultDisplayKind kind) : kind_(kind), chart_(kind) {}
  bool Update() override;
  void Draw() override;

 private:
  ResultDisplayKind kind_;
  StageChart chart_;
  PlayFigures figures_ = Task47FillScores();
  int32_t framesLeft_ = FrameScale(kTime);
  ResultPanel panel_;
};

bool GameResult::Update() {
  --framesLeft_;
  if (framesLeft_ <= FrameScale(kPanelTime)) {
    if (panel_.IsNew()) panel_.Open(kPanel, kResultLayer);
    if (float(framesLeft_) <= kResultClosing) panel_.Close();
    panel_.Update();
  }
  chart_.FollowGame();
  return framesLeft_ > 0 && Task39GetTarget();
}

void GameResult::Draw() {
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  panel_.Draw();
  if (panel_.IsShown()) DrawGameFigures(panel_, kind_, figures_, kResultFigureLayer);
  chart_.Draw();
}

}  // namespace

UniquePtr<ResultDisplay> Task47BindSetD(ResultDisplayKind kind) {
  return UniquePtr<ResultDisplay>(MemNew<GameResult>(kind));
}

}  // namespace title
