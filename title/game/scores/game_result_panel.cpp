// The result of the game so far, beside the chart, while a scene is played.
#include "title/engine/core/frame_timing.h"
#include "title/engine/world/played_scene.h"
#include "title/game/scores/pair_signs.h"
#include "title/game/scores/result_figures.h"
#include "title/game/scores/stage_chart.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

const SpriteLabel kPanel{0x82026128, "total_single"}, kOwnPanel{0x8202613C, "total_own"};
const Constant<float> kTime{0x82026530, 17}, kPanelTime{0x82001FE0, 10};  // seconds; the panel's are the last ones

class GameResult : public ResultDisplay {
 public:
  explicit GameResult(ResultDisplayKind kind) : chart_(kind), scores_(Task47FillScores(kind)) {}
  bool Update() override;
  void Draw() override;

 private:
  bool IsPair() const { return scores_.party != ResultParty::Solo; }
  void OpenPanels();
  void UpdatePanels();

  StageChart chart_;
  ResultScores scores_;
  int32_t framesLeft_ = FrameScale(kTime);
  ResultPanel panel_;
  ResultPanel emptyPanel_;  ///< of a partner who doesn't play
  PairSigns signs_;
};

// The banners are judged here, once, because UpdatePanels calls this only while panel_ is new.
void GameResult::OpenPanels() {
  panel_.Open(IsPair() ? kOwnPanel : kPanel, kResultLayer);
  if (scores_.party == ResultParty::Alone) {
    // 1 - player is the partner's index: player 0 opens the empty panel at index 1.
    emptyPanel_.Open(emptyGamePairPanels[1 - scores_.player], kResultFigureLayer);
  }
  signs_.Judge(scores_, &PlayFigures::score, gamePairBanners);
}

void GameResult::UpdatePanels() {
  if (panel_.IsNew()) OpenPanels();
  // Closing comes before the updates below, so the panels take it up in the same frame. It is
  // repeated on each frame that is left.
  if (float(framesLeft_) <= kResultClosing) {
    panel_.Close();
    emptyPanel_.Close();
    signs_.Close();
  }
  // The badge waits until panel_.Update() returns true, and a solo game gets none.
  if (panel_.Update() && IsPair()) signs_.ShowBadge(gamePairBadges[scores_.player], kResultLayer);
  emptyPanel_.Update();
  signs_.Update();
}

bool GameResult::Update() {
  --framesLeft_;
  // The chart stands alone for the first 7 of the 17 seconds; the panels join it for the last 10.
  if (framesLeft_ <= FrameScale(kPanelTime)) UpdatePanels();
  chart_.FollowGame();
  return framesLeft_ > 0 && Task39GetTarget();
}

void GameResult::Draw() {
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  panel_.Draw();
  emptyPanel_.Draw();
  if (panel_.IsShown()) {
    const int player = scores_.player;
    // In a game for two the figures stand at fixed places picked by the player's index; a solo
    // game takes them from the panel.
    DrawGameFigures(IsPair() ? FigurePainter(pairFigurePlaces.begin(), player, kResultFigureLayer)
                             : FigurePainter(panel_, kResultFigureLayer),
                    scores_, player);
  }
  signs_.Draw();
  chart_.Draw();
}

}  // namespace

UniquePtr<ResultDisplay> Task47BindSetD(ResultDisplayKind kind) {
  return UniquePtr<ResultDisplay>(MemNew<GameResult>(kind));
}

}  // namespace title
