// The rows of a ranking that its screen shows. Friends come all at once, the others page by page.
#pragma once

#include <utility>

#include "title/engine/console/ranking.h"

namespace title {

class RankingPage {
 public:
  static constexpr int32_t kRows = 10;
  enum View : int32_t { kFriends, kAroundPlayer, kBest };

  /// Reads the first page of a view. Around the player that is the one with his row.
  void Show(View view);
  /// Goes on to the next page, or back to the one before. False when there is none.
  bool Turn(int direction);

  bool IsReading() const { return isReading_; }
  /// False while it goes on. `cursor` moves to the player's row when his page has come.
  bool FinishReading(int32_t* cursor);
  /// Whether reading has brought something.
  bool HasRows() const { return hasRows_ && LiveQueryGetResult(); }

  /// Null when there is none.
  const console::LeaderboardRow* RowAt(int32_t line) const;
  /// Whether the ranking ends before this line.
  bool IsBehindEnd(int32_t line) const { return first_ + line >= Bounds().second; }

 private:
  void Read(int32_t first);
  void FindPlayer(int32_t* cursor);
  /// The first row of the whole ranking and the one behind its last, as first_ counts them.
  std::pair<int32_t, int32_t> Bounds() const;

  View view_ = kFriends;
  int32_t first_ = 0;  ///< on the page: a friend's index, else a rank; 0: that of the page with the player
  bool isReading_ = false, hasRows_ = false;
};

}  // namespace title
