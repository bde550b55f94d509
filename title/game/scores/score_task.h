// The work area of task 42: what is shown of the current player's scores.
#pragma once

#include "title/engine/sprites/sprite_anim.h"
#include "title/game/scores/score.h"
#include "title/game/session/stats_exchange.h"

namespace title {

constexpr int kMaxIcons = 6;

/// The length of the chain of hits.
struct ChainCounter {
  enum State : int32_t { kHidden, kShown, kLeaving };
  s32 state;
  u32 length;  ///< on display
  Sprite frame, caption, badge;
  Sprite digits[3];  ///< ones, tens and hundreds
};

struct ScoreIcon {
  enum State : int32_t { kHidden, kAppearing, kShown, kLeaving };
  s32 state;
  Sprite sprite;
};

/// Points that were scored somewhere in the world.
struct ScorePopup {
  u8 isActive;
  u8 kind;
  Vec3 position;
  Sprite sprite;
};

struct ScoreWork {
  s32 mark;  ///< a ScoreMark that waits to be applied
  s32 markCount;
  ChainCounter counter;
  ScoreIcon icons[kMaxIcons];
  ScorePopup popups[40];
  StatsExchange exchange;
};

void ScoreChainDisplay(ScoreWork* work);
void ScoreIconRow(ScoreWork* work);
void ScorePopupsUpdate(ScoreWork* work);
void ScoreTaskDraw(ScoreWork* work);

}  // namespace title
