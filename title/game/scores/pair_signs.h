// What results show in a game for two besides the figures: a badge at the player's own ones, and who has won.
#pragma once

#include "title/game/scores/result_figures.h"

namespace title {

using PairNames = Static<Ptr<const char>[2]>;  ///< one for each player

// The result of a stage. An empty panel stands for a partner who doesn't play.
inline const PairNames stagePairPanels{0x82537D78}, emptyStagePairPanels{0x82537D80}, stagePairBadges{0x82537D88};
/// Where its figures stand.
inline const Static<f32[8][2]> stagePairPlaces{0x820260E8};
// The result of the game so far, and of the whole game.
inline const PairNames emptyGamePairPanels{0x82537D90}, gamePairBadges{0x82537D98}, finalPairBadges{0x82537DA0};

/// What says that a player has won, and that he has lost.
using BannerNames = Static<Ptr<const char>[2][2]>;
inline const BannerNames stagePairBanners{0x82537D48}, gamePairBanners{0x82537D58};

class PairSigns {
 public:
  /// Whoever has more has won. A pair of equals shares one banner. Nobody wins while the partner doesn't play.
  void Judge(const ResultScores& scores, uint32_t PlayFigures::*points, const BannerNames& names);
  void ShowBadge(const char* name, float layer);
  /// The badge goes at once.
  void Close();
  void Update();
  void Draw() const;

 private:
  Sprite badge_;
  ResultPanel banners_[2];
};

}  // namespace title
