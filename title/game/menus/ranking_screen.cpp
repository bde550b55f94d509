#include "title/game/menus/ranking_screen.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <utility>

#include "title/engine/console/ranking.h"
#include "title/engine/console/signin_monitor.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/widgets/list_screen.h"
#include "title/engine/widgets/sprite_group.h"
#include "title/game/menus/info_screen.h"
#include "title/game/menus/presence.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

enum View : int32_t { kFriends, kAroundPlayer, kBest };
constexpr int32_t kRows = 10;
constexpr uint32_t kRowsAroundPlayer = 2 * kRows - 1;  // whatever his place, his page is among them

constexpr int kListPanel = 21, kWaitPanel = 22;
constexpr int kWaitLayer = 15;
constexpr int kFont = 5, kSmallFont = 4;
constexpr int kHighlight = 2;
constexpr uint32_t kHeading = 0x2032A;

constexpr int32_t kCancel = 4, kBack = 5, kBackOrCard = 31, kGoOn = 35, kGoOnOrCard = 29;
constexpr int32_t kViewNames = 496, kTotal = 499, kEmpty = 500;
constexpr int32_t kAircraft[] = {262, 270, 266};
constexpr int32_t kNotOnline = 770, kWaits = 798, kNothingFound = 799, kNotConnected = 800;

const Constant<float> kRowGap{0x82000F34, 2};
constexpr const char* kHeadingNode = "n_heading";
constexpr const char* kTitleNode = "n_title";
constexpr const char* kColumnNodes[] = {"n_rank", "n_name", "n_aircraft", "n_score"};
constexpr const char* kTotalNode = "n_total";

class RankingScreen : public ListScreen {
  bool StepOpening() override {
    SetHelpFrame(false);
    ListScreen::StepOpening();
    rows = {.last = kRows - 1, .wraps = true};
    columns = {.last = kBest};
    first_ = 0;
    isClosing_ = isReading_ = hasResult_ = false;
    arrows_.Create();
    for (const auto& [panel, kind] : {std::pair(&heading_, kHeadingPanel), std::pair(&list_, kListPanel)}) {
      panel->Init();
      panel->Open(kind);
    }
    wait_.Init();
    wait_.SetLayer(kWaitLayer);
    Read(0);
    ShowArrows();
    return true;
  }

  bool StepRunning() override {
    for (MenuWidget* panel : {&heading_, &list_, &wait_}) panel->Update();
    arrows_.Update();
    SetCaptionText(kNoText);
    if (isClosing_) return heading_.IsClosed() && list_.IsClosed() && wait_.IsClosed() && !LabelsAreOpen();
    if (isReading_ && !FinishReading()) return false;
    if (!LiveRequestIdle()) return false;

    const console::LeaderboardRow* selected = RowAt(rows.cursor);
    if (selected && PadFindButton(kPadY) >= 0) {
      SysUiShowGamerCard(selected->xuid);
      return false;
    }
    HandleInput();
    if (isClosing_) return false;
    SetCaptionText(InfoScreenIsShowingResults() ? (selected ? kGoOnOrCard : kGoOn) : selected ? kBackOrCard : kBack);
    return false;
  }

  bool StepClosing() override {
    RankingClose();
    for (MenuWidget* panel : {&heading_, &list_, &wait_}) panel->Destroy();
    arrows_.Destroy();
    return ListScreen::StepClosing();
  }

  /// `start`: a rank; 0 for the friends, who come all at once, and for the page that holds the player.
  void Read(int32_t start) {
    hasResult_ = isCancelled_ = false;
    first_ = start;
    const bool isAround = columns.cursor == kAroundPlayer && start <= 0;
    isReading_ = columns.cursor == kFriends
                     ? RankingReadFriends()
                     : RankingRead(isAround ? kRowsAroundPlayer : kRows, uint32_t(std::max(start, 0)));
    if (isReading_) wait_.Open(kWaitPanel);
  }

  /// False while it goes on.
  bool FinishReading() {
    if (!isCancelled_) {
      SetCaptionText(kCancel);
      isCancelled_ = PadFindCancel() >= 0;
      if (isCancelled_) RankingClose();
    }
    if (!RankingIsIdle(&hasResult_)) return false;
    if (hasResult_ && columns.cursor == kAroundPlayer && first_ <= 0) FindOwnPage();
    isReading_ = false;
    if (!wait_.Close()) wait_.Destroy();
    return true;
  }

  void FindOwnPage() {
    const RankingResults* results = LiveQueryGetResult();
    hasResult_ = results && results->own >= 0;
    if (!hasResult_) return;
    int32_t top = results->own;
    while (top > 0 && results->rows[size_t(top)].rank % kRows != 1) --top;
    first_ = int32_t(results->rows[size_t(top)].rank);
    rows.cursor = std::min(results->own - top, kRows - 1);
  }

  /// A row of the visible page; null when there is none.
  const console::LeaderboardRow* RowAt(int32_t line) const {
    const RankingResults* results = isReading_ || !hasResult_ ? nullptr : LiveQueryGetResult();
    if (!results) return nullptr;
    auto top = results->rows.begin();
    if (columns.cursor == kFriends) {
      top += std::min<ptrdiff_t>(first_, std::ssize(results->rows));
    } else {
      top = std::ranges::find(results->rows, uint32_t(first_), &console::LeaderboardRow::rank);
    }
    return line < results->rows.end() - top ? &top[line] : nullptr;
  }

  /// The first entry of the whole list and the one behind its last, as first_ counts them.
  std::pair<int32_t, int32_t> ListBounds() const {
    const RankingResults& results = *LiveQueryGetResult();
    if (columns.cursor == kFriends) return {0, int32_t(results.rows.size())};
    return {1, int32_t(std::min<uint32_t>(results.total, INT32_MAX - kRows)) + 1};
  }
  /// Null at the end of the list.
  std::optional<int32_t> NextPage(int direction) const {
    const auto [begin, end] = ListBounds();
    const int32_t next = std::max(first_ + direction * kRows, begin);
    if (next == first_ || next >= end) return {};
    return next;
  }
  void ShowPage(int32_t first) {
    if (columns.cursor == kFriends) {
      first_ = first;
    } else {
      Read(first);
    }
  }

  bool OnRow(int direction) override {
    if (!hasResult_ || !LiveQueryGetResult()) {
      rows.cursor = 0;
      return true;
    }
    const bool hasLeftPage = rows.cursor == (direction > 0 ? 0 : rows.last);
    if (hasLeftPage) {
      const auto next = NextPage(direction);
      if (!next) {
        rows.cursor = direction > 0 ? rows.last : 0;
        return true;
      }
      ShowPage(*next);
    } else if (first_ + rows.cursor >= ListBounds().second) {
      --rows.cursor;
      return true;
    }
    return ListScreen::OnRow(direction);
  }

  bool OnColumn(int direction) override {
    arrows_.SetPressed(direction);
    ShowArrows();
    if (columns.cursor != kAroundPlayer) rows.cursor = 0;
    Read(columns.cursor == kBest ? 1 : 0);
    return ListScreen::OnColumn(direction);
  }
  void ShowArrows() { arrows_.SetArrows(columns.cursor > 0, columns.cursor < columns.last); }

  void OnCancel(int pad) override {
    if (InfoScreenIsShowingResults()) return;
    ListScreen::OnCancel(pad);
    CloseParts();
  }
  void OnDecide(int pad) override {
    if (!InfoScreenIsShowingResults()) return;
    ListScreen::OnDecide(pad);
    CloseParts();
  }
  void CloseParts() {
    CloseLabels();
    for (MenuWidget* panel : {&heading_, &list_, &wait_}) {
      if (!panel->Close()) panel->Destroy();
    }
    arrows_.Clear();
    isClosing_ = true;
  }

  void Draw() override {
    heading_.Draw();
    list_.Draw();
    arrows_.Draw();
    wait_.Draw();
    if (const SpriteNode* place = heading_.FindNode(kHeadingNode); place && heading_.IsOpen()) {
      Draw2D({.image = kHeading, .position = *place, .flags = kDraw2DAnchorTop, .layer = kMenuTextLayer});
    }
    if (list_.IsOpen()) {
      DrawTitle();
      if (!isReading_ && hasResult_) DrawRows();
      if (!isReading_ && !hasResult_) DrawMessage();
    }
    if (wait_.IsOpen()) wait_.Print(kWaits, kWaitLayer + 1);
  }

  void DrawTitle() {
    const SpriteNode* place = list_.FindNode(kTitleNode);
    const char* name = StrGetById(kViewNames + columns.cursor);
    if (!place || !name) return;
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    TextSetMode(kTextCentered);
    TextSetPosition(place->x, place->y);
    TextPrintf("\x02%s", name);
    arrows_.PlaceArrowsForText(SpriteGroup::kIsCentered, kMenuTextLayer, name, place->x, place->y);
  }

  void DrawMessage() const {
    const bool mayConnect = ProfileIsOnlineEnabled(PadGetActiveIndex());
    list_.Print(LiveActiveUserOnline() ? kNothingFound : mayConnect ? kNotConnected : kNotOnline, kMenuTextLayer);
  }

  void DrawRows() {
    const SpriteNode* places[std::size(kColumnNodes)];
    for (size_t i = 0; i < std::size(places); ++i) {
      places[i] = list_.FindNode(kColumnNodes[i]);
      if (!places[i]) return;
    }
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    const float height = TextGetLineHeight() + kRowGap;
    for (int32_t line = 0; line < kRows; ++line) {
      const float y = places[0]->y + height * float(line);
      const auto at = [&](int column) { TextSetPosition(places[column]->x, y); };
      const console::LeaderboardRow* row = RowAt(line);
      if (!row) {
        for (int column = 0; column < int(std::size(places)); ++column) {
          at(column);
          TextPrintById(kEmpty, column == 0 || column == 3 ? "\x03" : "");
        }
        continue;
      }
      if (line == rows.cursor) list_.PlaceHighlight(kMenuTextLayer, kHighlight, y);
      at(0);
      TextPrintf("\x03%u", row->rank);
      at(1);
      TextPrintf("%s", row->name.c_str());
      at(2);
      if (row->column < std::size(kAircraft)) TextPrintById(kAircraft[row->column]);
      at(3);
      TextPrintf("\x03%lld", static_cast<long long>(row->rating));
    }
    if (const SpriteNode* place = list_.FindNode(kTotalNode)) {
      TextSelectFont(kSmallFont);
      TextSetLayer(kMenuTextLayer);
      TextSetPosition(place->x, place->y);
      TextPrintById(kTotal);
      TextPrintf("%u", LiveQueryGetResult()->total);
    }
  }

  int32_t first_ = 0;  ///< on the page: a friend's index, else a rank
  bool isReading_ = false, isCancelled_ = false, hasResult_ = false;
  bool isClosing_ = false;
  MenuWidget heading_, list_, wait_;
  SpriteGroup arrows_;
};

/// Shows the ranking once nothing is saved any more.
class RankingWrapper : public Screen {
  bool StepOpening() override {
    if (!ProfileSaveIdle()) return false;
    wasOpened_ = false;
    LiveUpdatePresence(-1);
    return true;
  }
  bool StepRunning() override {
    if (wasOpened_) return !ranking_.IsRunning();
    wasOpened_ = ranking_.Open();
    return false;
  }
  bool StepClosing() override {
    ranking_.Close();
    return true;
  }

  bool wasOpened_ = false;
  RankingScreen ranking_;
};
RankingWrapper wrapper;

}  // namespace

bool RankingWrapperOpen() { return wrapper.Open(); }
void RankingWrapperClose() { wrapper.Close(); }
bool RankingWrapperIsRunning() { return wrapper.IsRunning(); }

}  // namespace title
