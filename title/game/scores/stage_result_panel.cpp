// The result of a stage, when it is over.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/world/stage_place.h"
#include "title/game/awards/awards.h"
#include "title/game/menus/info_screen.h"
#include "title/game/scores/pair_signs.h"
#include "title/game/scores/result_figures.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

// Decides about the icon when it is made, then waits, opens its panels, counts down and closes
// them. Update does all of this by the two counters and returns false when the time is up; Draw
// only shows the present state.
class StageResult : public ResultDisplay {
 public:
  explicit StageResult(ResultDisplayKind kind);
  bool Update() override;
  void Draw() override;

 private:
  bool IsPair() const { return scores_.party != ResultParty::Solo; }
  bool ShowsFigures(int player) const;
  void OpenPanels();
  void Report();
  void DrawFigures(int player);

  ResultScores scores_;
  // Both count down together, and framesLeft_ includes the delay: 4.5 seconds at first, 3 of them
  // left when the panels open. delay_ must stay declared first, since framesLeft_ is initialized
  // from it.
  int32_t delay_, framesLeft_;
  ResultPanel panels_[2];  ///< of both players; in a game for one only his own is open
  PairSigns signs_;
};

const Constant<float> kStageDelay{0x8200238C, 1.5f}, kStageTime{0x82001400, 3};                  // seconds
const Constant<float> kFew{0x820012D8, 0.3f}, kHalf{0x820250B8, 0.5f}, kMost{0x820030C0, 0.8f};  // of the targets
const SpriteLabel kStagePanel{0x82025FD0, "stage_result"};

StageResult::StageResult(ResultDisplayKind kind)
    : scores_(Task47FillScores(kind)), delay_(FrameScale(kStageDelay)), framesLeft_(delay_ + FrameScale(kStageTime)) {
  // IsPair is also true with a partner who doesn't play, so the higher share is asked for then
  // too, though only a playing partner's kills are added below.
  const float wanted = GameStateGetStageByte() ? (IsPair() ? kHalf : kFew) : (IsPair() ? kMost : kHalf);
  const PlayFigures& own = scores_.Own();
  uint32_t kills = own.stageKills;
  if (scores_.party == ResultParty::Pair) kills += scores_.figures[1 - scores_.player].stageKills;
  // The kills of both are held against his own targets alone: 10 and 8 of 24 make 0.75, enough for
  // a share of 0.5 but not of 0.8. A stage without targets gives 0 and earns nothing.
  const float part = own.stageTargets ? float(kills) / float(own.stageTargets) : 0;
  if (part >= wanted) {
    ScoreSetEntryMark(kMarkAddIcons, 1);
  } else if (GameStateGetLevel() >= 6) {
    // Too few hits cost an icon only when the row is full; below six nothing changes.
    ScoreSetEntryMark(kMarkTakeIcons, 1);
  }
}

/// A partner who doesn't play has figures only at the end of the game.
bool StageResult::ShowsFigures(int player) const {
  return player == scores_.player || scores_.party == ResultParty::Pair || GameStateTestFlag30();
}

void StageResult::OpenPanels() {
  // The other panel stays unopened in a game for one, though Update and Draw still go over both.
  if (!IsPair()) return panels_[scores_.player].Open(kStagePanel, kResultFigureLayer);
  for (int player = 0; player < 2; ++player) {
    const auto& names = ShowsFigures(player) ? stagePairPanels : emptyStagePairPanels;
    // A partner without figures gets an empty panel, so the layout for two stays the same.
    panels_[player].Open(names[player], kResultFigureLayer);
  }
  signs_.Judge(scores_, &PlayFigures::stageScore, stagePairBanners);
}

void StageResult::Report() {
  constexpr uint32_t kGoodPercent = 70;
  // The panel isn't drawn over these screens, so it makes no sound there either.
  if (!GameStateTestMask(kContinueScreen | kGameOverScreen))
    SndPlay(GameStateTestFlag30() ? kSoundLastResult : kSoundResult);
  // The score attack entry and the award counter are for games without a partner.
  if (IsPair()) return;
  const PlayFigures& figures = scores_.Own();
  if (ModeScreenGetKind() == kScoreAttack) {
    InfoScreenSetPairEntry(GameStateGetRoute(), StageRecGetBranch(), figures.stageScore, figures.stageKills);
  }
  if (figures.percent >= kGoodPercent) AwardCounterInc6();
}

// Returning true keeps the display alive, even while nothing is visible during the delay.
bool StageResult::Update() {
  framesLeft_ = std::max(framesLeft_ - 1, 0);
  delay_ = std::max(delay_ - 1, 0);
  if (delay_ > 0) return true;
  ResultPanel& own = panels_[scores_.player];
  // True in the first update after the delay only, because opening ends it; so the sound, the
  // entry and the award come once.
  if (own.IsNew()) {
    OpenPanels();
    Report();
  }
  // Closing starts before the end, so that the panels have kResultClosing frames left to go.
  if (float(framesLeft_) <= kResultClosing) {
    for (ResultPanel& panel : panels_) panel.Close();
    signs_.Close();
  }
  panels_[1 - scores_.player].Update();
  // The badge waits for what his own panel's update returns, so that panel is updated after the
  // partner's and before the signs.
  if (own.Update() && IsPair()) signs_.ShowBadge(stagePairBadges[scores_.player], kResultFigureLayer);
  signs_.Update();
  return framesLeft_ > 0;
}

const FigurePlace kScore{kScoreNode, {0x820260E0, 478}, {0x820260DC, 290}},
    kKills{{0x820260C4, "n_stage_count"}, {0x82025540, 322}, {0x820260D8, 340}},
    kLabel{{0x820260B4, "n_label"}, {0x82025590, 38}, {0x820260C0, 330}},
    kTargets{{0x820260A0, "n_stage_total"}, {0x82009918, 400}, {0x820260D8, 340}},
    kSlash{{0x8202608C, "n_slash"}, {0x8202609C, 346}, {0x820260D8, 340}},
    kPercent{{0x82026070, "n_percent"}, {0x82026088, 490}, {0x820260D8, 340}},
    kBracket{{0x8202605C, "n_bracket"}, {0x8202606C, 434}, {0x820260D8, 340}},
    kPercentSign{{0x82026048, "n_percent_sign"}, {0x82026058, 512}, {0x820260D8, 340}};

void StageResult::Draw() {
  // Only the drawing stops: Update still counts, so the time can run out while another screen
  // covers the result.
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  for (int player = 0; player < 2; ++player) {
    panels_[player].Draw();
    // An empty panel is drawn without numbers.
    if (panels_[player].IsShown() && ShowsFigures(player)) DrawFigures(player);
  }
  signs_.Draw();
}

void StageResult::DrawFigures(int player) {
  const PlayFigures& figures = scores_.figures[player];
  // For two players the places come from a table by player number; alone they come from the open
  // panel.
  FigurePainter painter = IsPair() ? FigurePainter(stagePairPlaces.begin(), player, kResultFigureLayer)
                                   : FigurePainter(panels_[player], kResultFigureLayer);
  const u32 *const large = resultDigits.begin(), *const small = smallResultDigits.begin();
  painter.Number(kScore, figures.stageScore, kScoreFormat, kWideSpacing, large);
  painter.Number(kKills, figures.stageKills, kTwoDigits, kNarrowSpacing, small);
  painter.Picture(kLabel, kPictureTargets);
  painter.Number(kTargets, figures.stageTargets, kTwoDigits, kNarrowSpacing, small);
  painter.Picture(kSlash, kPictureTargetsOf);
  painter.Number(kPercent, figures.percent, kNumberFormat, kNarrowSpacing, small);
  painter.Picture(kBracket, kPicturePercentLine);
  painter.Picture(kPercentSign, kPicturePercentSign);
}

}  // namespace

UniquePtr<ResultDisplay> Task47BindSetC(ResultDisplayKind kind) {
  return UniquePtr<ResultDisplay>(MemNew<StageResult>(kind));
}

}  // namespace title
