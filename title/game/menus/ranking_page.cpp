/*
 * Keeps which view and which page are shown, starts the reads for them and finds the rows in the
 * shared query result. Show or Turn begins a read, FinishReading is polled until it ends, and
 * RowAt then gives the lines. Friends are turned within the one result already read.
 */
#include "title/game/menus/ranking_page.h"

#include <algorithm>

namespace title {
namespace {

// 19 rows, nine on either side of him: at rank 23 they are 14 to 32, which contain his page, 21 to
// 30.
constexpr uint32_t kRowsAroundPlayer = 2 * RankingPage::kRows - 1;  // whatever his place, his page is among them

}  // namespace

void RankingPage::Show(View view) {
  view_ = view;
  Read(view == kBest ? 1 : 0);
}

void RankingPage::Read(int32_t first) {
  hasRows_ = false;
  first_ = first;
  if (view_ == kFriends) {
    // A read that isn't accepted leaves isReading_ and hasRows_ both false, so the page counts as
    // empty and not as waiting.
    isReading_ = RankingReadFriends();
  } else {
    isReading_ = RankingRead(first ? kRows : kRowsAroundPlayer, uint32_t(first));
  }
}

bool RankingPage::FinishReading(int32_t* cursor) {
  if (!RankingIsIdle(&hasRows_)) return false;
  if (hasRows_ && view_ == kAroundPlayer && first_ == 0) FindPlayer(cursor);
  isReading_ = false;
  return true;
}

void RankingPage::FindPlayer(int32_t* cursor) {
  const RankingResults* results = LiveQueryGetResult();
  // Without a row of his own there is no page to show, even if the read itself has succeeded.
  hasRows_ = results && results->own >= 0;
  if (!hasRows_) return;
  // Walks up to the row that begins his page, with rank 1, 11, 21 and so on. If the rows start at
  // rank 14 and his is 23, own is 9, top ends at 7 with rank 21, and the cursor goes to 2. Should
  // no such rank turn up, the page begins with the first row read.
  int32_t top = results->own;
  while (top > 0 && results->rows[size_t(top)].rank % kRows != 1) --top;
  first_ = int32_t(results->rows[size_t(top)].rank);
  *cursor = std::min(results->own - top, kRows - 1);
}

const console::LeaderboardRow* RankingPage::RowAt(int32_t line) const {
  const RankingResults* results = isReading_ || !hasRows_ ? nullptr : LiveQueryGetResult();
  if (!results) return nullptr;
  // The rows around the player may begin before his page, so its first row is looked up by rank.
  // If that rank isn't there, top is the end and each line gives null.
  const auto top = view_ == kFriends
                       ? results->rows.begin() + std::min<ptrdiff_t>(first_, std::ssize(results->rows))
                       : std::ranges::find(results->rows, uint32_t(first_), &console::LeaderboardRow::rank);
  return line < results->rows.end() - top ? &top[line] : nullptr;
}

std::pair<int32_t, int32_t> RankingPage::Bounds() const {
  // Needs a result, so callers ask HasRows first.
  const RankingResults& results = *LiveQueryGetResult();
  if (view_ == kFriends) return {0, int32_t(results.rows.size())};
  // Ranks count from 1: 35 players give 1 and 36. The cap leaves room for Turn to add a page
  // without overflowing.
  return {1, int32_t(std::min<uint32_t>(results.total, INT32_MAX - kRows)) + 1};
}

bool RankingPage::Turn(int direction) {
  const auto [begin, end] = Bounds();
  // Going back is held at the first row, so a page that begins at 5 turns to 1, and one at 1 stays
  // and gives false.
  const int32_t next = std::max(first_ + direction * kRows, begin);
  if (next == first_ || next >= end) return false;
  if (view_ == kFriends) {
    first_ = next;
  } else {
    Read(next);
  }
  return true;
}

}  // namespace title
