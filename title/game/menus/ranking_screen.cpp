/*
 * RankingWrapper waits until saving is done and then runs RankingScreen, a list with the views as
 * columns and the ten lines of a page as rows. RankingPage holds the data. After a page is asked
 * for, StepRunning polls it and takes no input but cancel until it has come. Input then moves the
 * cursors, and OnRow and OnColumn turn that into another page or view. Drawing goes by the state
 * of the page: rows, a message, or the waiting panel.
 */
#include "title/game/menus/ranking_screen.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>

#include "title/engine/console/signin_monitor.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/list_screen.h"
#include "title/engine/widgets/sprite_group.h"
#include "title/game/menus/info_screen.h"
#include "title/game/menus/presence.h"
#include "title/game/menus/ranking_page.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

constexpr int kListPanel = 21, kWaitPanel = 22;
constexpr int kWaitLayer = 15;
constexpr int kFont = 5, kSmallFont = 4;
constexpr int kHighlight = 2;

// Indexed by the column value of a ranking row, which DrawRows checks against the size first.
constexpr Text kAircraft[] = {kTextFirstAircraft, kTextSecondAircraft, kTextThirdAircraft};

const Constant<float> kRowGap{0x82000F34, 2};
constexpr SpriteNode kTitlePlace{{640, 199, 0}, "n_title", {}, 1};  // where the panel has none
enum Column { kRankColumn, kNameColumn, kAircraftColumn, kScoreColumn, kColumnCount };
constexpr const char* kColumnNodes[kColumnCount] = {"n_rank", "n_name", "n_aircraft", "n_score"};
constexpr const char* kTotalNode = "n_total";

class RankingScreen : public ListScreen {
  bool StepOpening() override {
    SetHelpFrame(false);
    ListScreen::StepOpening();
    rows = {.last = RankingPage::kRows - 1, .wraps = true};
    // The column cursor is used as a RankingPage::View and as an offset to the title text, so the
    // three have to keep the same order.
    columns = {.last = RankingPage::kBest};
    arrows_.Create(false);
    for (const auto& [panel, kind] : {std::pair(&heading_, kHeadingPanel), std::pair(&list_, kListPanel)}) {
      panel->Init();
      panel->Open(kind);
    }
    wait_.Init();
    wait_.SetLayer(kWaitLayer);
    page_ = {};
    // When results are being shown, reading waits for the X button; otherwise the first view is
    // read at once.
    isAsked_ = !InfoScreenIsShowingResults();
    if (isAsked_) ShowView();
    return true;
  }

  bool StepRunning() override {
    for (MenuWidget* panel : {&heading_, &list_, &wait_}) panel->Update();
    arrows_.Update();
    SetCaptionText(kNoText);
    // While closing, the panels are still updated above, but input and reading are left alone
    // until they have closed.
    if (IsClosing()) return HasClosed({&heading_, &list_, &wait_});
    // Ends the step here while a page is on its way, so the cursors can't move under it.
    if (page_.IsReading() && !FinishReading()) return false;
    if (!LiveRequestIdle()) return false;

    // Taken before the input is handled. Afterwards it is tested for null and no longer followed,
    // since the input may have started another read.
    const console::LeaderboardRow* selected = page_.RowAt(rows.cursor);
    if (selected && PadFindButton(kPadY) >= 0) {
      SysUiShowGamerCard(selected->xuid);
      return false;
    }
    if (!isAsked_ && PadFindButton(kPadX) >= 0) {
      isAsked_ = true;
      ShowView();
    }
    HandleInput();
    // The input may have begun the closing, and then the caption stays empty.
    if (IsClosing()) return false;
    SetCaptionText(InfoScreenIsShowingResults() ? (selected ? kTextButtonsGoOnOrCard : kTextButtonsDone)
                   : selected                   ? kTextButtonsBackOrCard
                                                : kTextButtonsBack);
    return false;
  }

  bool StepClosing() override {
    RankingClose();
    for (MenuWidget* panel : {&heading_, &list_, &wait_}) panel->Destroy();
    arrows_.Destroy();
    return ListScreen::StepClosing();
  }

  void ShowView() {
    // An arrow shows on a side where a view is left: among the friends just the right one, around
    // the player both.
    arrows_.SetArrows(columns.cursor > 0, columns.cursor < columns.last);
    page_.Show(RankingPage::View(columns.cursor));
    AwaitPage();
  }

  void AwaitPage() {
    isCancelled_ = false;
    // Turning a page of friends reads nothing, and a read may also not be accepted. In both cases
    // there is nothing to wait for, and the panel stays away.
    if (page_.IsReading()) wait_.Open(kWaitPanel);
  }
  /// False while it goes on.
  bool FinishReading() {
    // Cancel is taken once per page. After it the step goes on polling until the read has ended,
    // so a cancelled page leaves by the same way as a finished one.
    if (!isCancelled_) {
      SetCaptionText(kTextButtonsCancel);
      isCancelled_ = PadFindCancel() >= 0;
      if (isCancelled_) RankingClose();
    }
    // May move the row cursor to the player's line when the view around him has come.
    if (!page_.FinishReading(&rows.cursor)) return false;
    if (!wait_.Close()) wait_.Destroy();
    return true;
  }

  /// A cursor that has come round leads to another page.
  bool OnRow(int direction) override {
    // HandleInput has already moved the cursor. Going down it comes round to 0, going up to 9, and
    // these are the signs that the page was left.
    const int32_t entry = direction > 0 ? 0 : rows.last;
    if (!page_.HasRows()) {
      rows.cursor = 0;
      return true;
    }
    if (rows.cursor == entry) {
      if (!page_.Turn(direction)) {
        // No further page: 9 - 0 puts the cursor back on the last line, and 9 - 9 on the first.
        rows.cursor = rows.last - entry;  // where it was
        return true;
      }
      // The cursor stays where it came round to, so a turn down begins on the first line of the
      // new page and a turn up on its last.
      AwaitPage();
    } else if (page_.IsBehindEnd(rows.cursor)) {
      --rows.cursor;
      return true;
    }
    return ListScreen::OnRow(direction);
  }

  bool OnColumn(int direction) override {
    if (!isAsked_) {
      // Nothing has been asked for yet, so the title stays on the first view and no read starts.
      columns.cursor = 0;
      return true;
    }
    arrows_.SetPressed(direction);
    // Around the player the cursor is set by FinishReading; the other views begin on their first
    // line.
    if (columns.cursor != RankingPage::kAroundPlayer) rows.cursor = 0;
    ShowView();
    return ListScreen::OnColumn(direction);
  }

  void OnCancel(int pad) override {
    // Results are left with the decide button, the plain ranking with cancel. The two handlers
    // therefore test opposite cases.
    if (InfoScreenIsShowingResults()) return;
    ListScreen::OnCancel(pad);
    Dismiss();
  }
  void OnDecide(int pad) override {
    if (!InfoScreenIsShowingResults()) return;
    ListScreen::OnDecide(pad);
    Dismiss();
  }
  void Dismiss() {
    // Begins the closing; StepRunning then reports the end once the three panels have closed.
    BeginClosing({&heading_, &list_, &wait_});
    arrows_.Clear();
  }

  void Draw() override {
    heading_.Draw();
    list_.Draw();
    arrows_.Draw();
    wait_.Draw();
    DrawMenuHeading(heading_, kPictureRankingHeading);
    if (list_.IsOpen()) {
      DrawTitle();
      if (page_.HasRows()) {
        DrawRows();
        // Needs the result that HasRows has just confirmed, because DrawTotal reads its total
        // directly.
        DrawTotal();
      } else if (!page_.IsReading()) {
        DrawMessage();
      }
    }
    if (wait_.IsOpen()) wait_.Print(kTextReadsRanking, kWaitLayer + 1);
  }

  void DrawTitle() {
    const SpriteNode* const place = list_.FindPlace(kTitlePlace);
    const char* name = StrGetById(kTextRankingOfFriends + columns.cursor);
    if (!place || !name) return;
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    TextSetPosition(place->x, place->y);
    TextPrintf(kCenteredText, name);
    arrows_.PlaceArrowsForText(SpriteGroup::kIsCentered, kMenuTextLayer, name, place->x, place->y);
  }

  void DrawMessage() const {
    const bool mayConnect = ProfileIsOnlineEnabled(PadGetActiveIndex());
    // The first reason that holds is shown. An empty ranking is reported just for a player who is
    // online, since otherwise the connection explains the lack of rows.
    const Text text = !isAsked_                ? kTextOffersRanking
                      : LiveActiveUserOnline() ? kTextRankingIsEmpty
                      : mayConnect             ? kTextRankingIsOutOfReach
                                               : kTextNotOnline;
    // The fixed rectangle below serves when the panel hasn't printed the text itself.
    if (list_.Print(text, kMenuTextLayer)) return;
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    TextSetPositionFromRect(290, 366, 990, 486);
    TextPrintById(text);
  }

  void DrawRows() {
    std::array<const SpriteNode*, kColumnCount> places;
    std::ranges::transform(kColumnNodes, places.begin(), [this](const char* node) { return list_.FindNode(node); });
    // One absent column node stops the whole table, because the cells below use all four places.
    if (std::ranges::count(places, nullptr)) return;
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    const float height = TextGetLineHeight() + kRowGap;
    for (int32_t line = 0; line < RankingPage::kRows; ++line) {
      const float y = places[kRankColumn]->y + height * float(line);
      const auto at = [&](int column) { TextSetPosition(places[column]->x, y); };
      if (const console::LeaderboardRow* row = page_.RowAt(line)) {
        if (line == rows.cursor) list_.PlaceHighlight(kMenuTextLayer, kHighlight, y);
        at(kRankColumn);
        TextPrintf("\x03%u", row->rank);
        at(kNameColumn);
        TextPrintf("%s", row->name.c_str());
        at(kAircraftColumn);
        // An unknown aircraft number leaves the cell empty instead of reading past the names.
        if (row->column < std::size(kAircraft)) TextPrintById(kAircraft[row->column]);
        at(kScoreColumn);
        TextPrintf("\x03%lld", static_cast<long long>(row->rating));
      } else {
        // Lines without a row are filled as well, so a short page still shows ten; the two number
        // columns are aligned to the right.
        for (int column = 0; column < kColumnCount; ++column) {
          at(column);
          const bool isNumber = column == kRankColumn || column == kScoreColumn;
          TextPrintById(kTextNoRankedPlayer, isNumber ? kRightText : kPlainText);
        }
      }
    }
  }

  void DrawTotal() const {
    const SpriteNode* place = list_.FindNode(kTotalNode);
    if (!place) return;
    TextSelectFont(kSmallFont);
    TextSetLayer(kMenuTextLayer);
    TextSetPosition(place->x, place->y);
    TextPrintById(kTextRankedPlayers);
    TextPrintf("%u", LiveQueryGetResult()->total);
  }

  RankingPage page_;
  bool isAsked_ = false;      ///< after a game, nothing is read before the player wants it
  bool isCancelled_ = false;  ///< the page that is read
  MenuWidget heading_, list_, wait_;
  SpriteGroup arrows_;
};

/// Shows the ranking once nothing is saved any more.
class RankingWrapper : public Screen {
  bool StepOpening() override {
    if (!ProfileSaveIdle()) return false;
    // The wrapper object outlives its openings, so the flag of the last one has to be cleared.
    wasOpened_ = false;
    LiveUpdatePresence(-1);
    return true;
  }
  bool StepRunning() override {
    // Opening is tried again in each step until it succeeds. From then on the wrapper ends when
    // the ranking has stopped running.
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
