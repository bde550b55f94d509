/*
 * Compares one figure of two players, opens a banner for each or a shared one for a tie, and keeps
 * these and the looping badge updated and drawn for the result display that owns them.
 */
#include "title/game/scores/pair_signs.h"

#include "title/engine/sound/sound.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

const SpriteLabel kDrawn{0x82025FE0, "tie"};

}  // namespace

void PairSigns::Judge(const ResultScores& scores, uint32_t PlayFigures::*points, const BannerNames& names) {
  if (scores.party != ResultParty::Pair) return;
  const uint32_t own = scores.Own().*points, partners = scores.figures[1 - scores.player].*points;
  if (own == partners) {
    banners_[1].Open(kDrawn, kResultFigureLayer);
  } else {
    for (int player = 0; player < 2; ++player) {
      // True for the loser's side. If player 0 is the own one and has more, the test gives true !=
      // true for player 0, who has won, and true != false for player 1, who has lost.
      const bool hasLost = (own > partners) != (player == scores.player);
      banners_[player].Open(names[player][hasLost], kResultFigureLayer);
    }
  }
  // The banners are open by now; on these screens only the sound is left out.
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  SndPlay(own > partners ? kSoundResultWon : own < partners ? kSoundResultLost : kSoundResultDrawn);
}

void PairSigns::ShowBadge(const char* name, float layer) {
  SpriteAnimSetup(badge_, {.flags = kSpriteLoops, .layout = IdRemap(kLayoutResults), .layer = layer});
  SpriteAnimSetAnim(badge_, name);
}

void PairSigns::Close() {
  SpriteAnimDestroy(badge_);
  for (ResultPanel& banner : banners_) banner.Close();
}

void PairSigns::Update() {
  SpriteAnimUpdate(badge_);
  for (ResultPanel& banner : banners_) banner.Update();
}

void PairSigns::Draw() const {
  for (const ResultPanel& banner : banners_) banner.Draw();
  SpriteAnimDraw(badge_);
}

}  // namespace title
