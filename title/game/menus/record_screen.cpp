/*
 * Runs the one record screen, which draws a play's totals on a panel and its stages on a map where
 * the player moves a cursor. Show keeps the record and opens the screen; StepOpening settles which
 * record is drawn, copies its branches and builds the sprites, and StepRunning passes input on
 * until the panel has closed. The cursor is ListScreen's rows and columns: a column is a step of
 * the route, a row one of its branches. The drawing methods look up their figures from these two,
 * and StepClosing lets go of the record.
 */
#include "title/game/menus/record_screen.h"

#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/sprites/sprite_names.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/list_screen.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/menus/info_screen.h"
#include "title/game/scores/result_displays.h"
#include "title/game/scores/result_figures.h"

namespace title {
namespace {

constexpr int kNewPanel = 19, kBestPanel = 20;
constexpr int kPanelLayer = 13, kFigureLayer = 14, kMapLayer = 12;
constexpr uint32_t kDarkness = 0xC0000000;  // where the layout's map isn't known

constexpr int32_t kScoreSpacing = -45, kCountSpacing = -27, kTimeSpacing = 27, kStageSpacing = -23;

class RecordScreen : public ListScreen {
 public:
  // Keeps the pointer, not a copy, so the caller's record must outlive the screen. An open screen
  // refuses another one, which keeps record_ from changing under the drawing; null is settled in
  // StepOpening.
  bool Show(const PlayRecord* record) {
    if (IsOpen()) return false;
    record_ = record;
    return Open();
  }
  // record_ decides, as route_ still holds the old branches after closing. The span looks into
  // route_, so its contents change when the next record is opened.
  std::span<const int32_t> Route() const { return record_ ? std::span(route_) : std::span<const int32_t>(); }

 private:
  bool StepOpening() override {
    SetHelpFrame(false);
    ListScreen::StepOpening();
    // The one screen object is opened again and again, so the cursor of the last time has to go.
    rows = {};
    columns = {.last = RouteStepLast()};
    panel_.Init();
    panel_.SetLayer(kPanelLayer);
    panel_.Open(InfoScreenIsShowingResults() ? kNewPanel : kBestPanel);
    // For the chosen stage. Which layout has the panel is known from here on.
    static const SpriteNames kStageNodes{widgetKinds[kBestPanel].layout,
                                         SpriteNames::NodesInCode,
                                         {"n_view", "n_stage_score", "n_stage_kills", "n_stage_best"},
                                         {0x82002094, 0x820022A0}};

    // Must still be the best from before this play. Had it been replaced already, the scores would
    // be equal and the banner would not open: with 500'000 as best, 500'001 opens it and 500'000
    // doesn't.
    const PlayRecord& best = OptGetBlock308();
    if (!record_) {
      record_ = &best;
    } else if (record_->score > best.score) {
      SpriteAnimOpen(banner_, kLayoutNewBest, "new_best", kFigureLayer);
    }
    // The plus makes a plain number of the branch as the record stores it. route_ needs room for
    // all stages, since transform doesn't check.
    std::ranges::transform(record_->stages, route_.begin(), [](const auto& stage) { return +stage.branch; });
    SpriteAnimCreateWithAnim(map_, kLayoutChart, "record_map", kMapLayer);
    SpriteAnimSetLoop(map_, true);
    SpriteAnimOpen(cursor_, kLayoutChart, "chart_cursor", kFigureLayer);
    Task47KindStart(kPreStageElement);
    return true;
  }

  bool StepRunning() override {
    panel_.Update();
    for (SpriteAnim* sprite : {banner_.get(), map_.get(), cursor_.get()}) SpriteAnimUpdate(sprite);
    // Once closing, no input is read, so a second press can't begin it again.
    if (IsClosing()) return HasClosed({&panel_});
    HandleInput();
    // HandleInput may just have begun the closing, so this is asked anew. Later frames return
    // above and would leave the captions standing.
    SetCaptionText(IsClosing() ? kNoText : InfoScreenIsShowingResults() ? kTextButtonsGoOn : kTextButtonsBack);
    return false;
  }

  bool StepClosing() override {
    panel_.Destroy();
    for (Sprite* const sprite : {&banner_, &map_, &cursor_}) SpriteAnimDestroy(*sprite);
    Task47KindStop(kPreStageElement);
    // From here on Route is empty and Draw skips the figures.
    record_ = nullptr;
    return ListScreen::StepClosing();
  }

  /// Where icons have led to a branch, the player can't look at the other one.
  bool OnRow(int direction) override {
    // On such steps the row stays where EntryRow has put it on the way in.
    return RouteStepGet(columns.cursor).branches != RouteStep::kByIcons && ListScreen::OnRow(direction);
  }

  // columns.cursor is already at the new step here, and EntryRow finds the old one at column -
  // direction. The rows have to fit the new step before the base goes on.
  bool OnColumn(int direction) override {
    const RouteStep::Branches branches = RouteStepGet(columns.cursor).branches;
    if (branches == RouteStep::kOne) {
      rows = {};
    } else {
      rows = {.cursor = EntryRow(direction), .last = 1, .wraps = branches == RouteStep::kByIcons};
    }
    return ListScreen::OnColumn(direction);
  }
  /// The branch that was played. Where none was, the cursor goes straight on, except to and from branches by icons.
  int32_t EntryRow(int direction) const {
    const int32_t column = columns.cursor;
    // There are two rows, so a branch above 1 shares the second: 0 gives row 0, while 1 and 2 give
    // row 1.
    if (route_[column] >= 0) return std::min(route_[column], 1);
    const auto isByIcons = [](int32_t step) { return RouteStepGet(step).branches == RouteStep::kByIcons; };
    return isByIcons(column) || isByIcons(column - direction) ? 0 : rows.cursor;
  }

  // After a play only deciding leaves the screen, from the menu only cancelling. The press that
  // doesn't count returns before ListScreen hears of it, and the caption in StepRunning follows
  // the same condition.
  void OnCancel(int pad) override {
    if (InfoScreenIsShowingResults()) return;
    ListScreen::OnCancel(pad);
    Dismiss();
  }
  void OnDecide(int pad) override {
    if (!InfoScreenIsShowingResults()) return;
    ListScreen::OnDecide(pad);
    Dismiss();
  }
  // Only begins the closing. HasClosed waits for the panel alone, and StepClosing then destroys
  // the sprites.
  void Dismiss() {
    BeginClosing({&panel_});
    for (SpriteAnim* sprite : {banner_.get(), map_.get(), cursor_.get()}) SpriteAnimClear(sprite);
  }

  void Draw() override {
    if (SpriteAnimIsUnseen(map_)) Draw2DFullScreen(kDarkness, kMapLayer);
    panel_.Draw();
    SpriteAnimDraw(banner_);
    SpriteAnimDraw(map_);
    // DrawPlay and DrawStage read through record_ without a test of their own.
    if (panel_.IsOpen() && record_) {
      DrawPlay();
      DrawStage();
    }
    if (SpriteAnimIsActive(map_)) DrawCursor();
  }

  void DrawCursor() {
    // Node names count from 1 and have a letter only where the step has branches: column 2 with
    // row 1 gives n_stage_3b, without branches n_stage_3. If the map has no such node, the cursor
    // keeps its last position.
    const bool hasBranches = RouteStepGet(columns.cursor).branches != RouteStep::kOne;
    const char* const branch = !hasBranches ? "" : rows.cursor ? "b" : "a";
    const std::string stage = fmt::format("n_stage_{}{}", columns.cursor + 1, branch);
    if (const SpriteNode* place = SpriteAnimFindNodePos(map_, stage.c_str())) SpriteAnimSetPosition(cursor_, *place);
    SpriteAnimDraw(cursor_);
  }

  // A node that the panel lacks just leaves its figure out, so the two panels needn't have the
  // same nodes.
  void Number(const char* node, int64_t value, const char* format, int32_t spacing, const Digits& digits) const {
    const SpriteNode* place = panel_.FindNode(node);
    if (!place) return;
    Draw2DAttr attr{.position = *place, .layer = kFigureLayer};
    Draw2DNumber(attr, int32_t(value), format, spacing, digits.data());
  }
  void Picture(const char* node, uint32_t image, uint32_t flags = 0) const {
    const SpriteNode* place = panel_.FindNode(node);
    if (place) Draw2D({.image = image, .position = *place, .flags = flags, .layer = kFigureLayer});
  }

  void DrawPlay() const {
    Number(kScoreNode, record_->score, kScoreFormat, kScoreSpacing, kPictureScoreDigits);
    Number(kKillsNode, record_->kills, kScoreFormat, kCountSpacing, kPictureRecordDigits);
    Number(kChainNode, record_->longestChain, kScoreFormat, kCountSpacing, kPictureRecordDigits);
    const auto [minutes, seconds, hundredths] = SplitPlayTime(record_->frames);
    Number(kMinutesNode, minutes, kTwoDigits, kTimeSpacing, kPictureRecordDigits);
    Number(kSecondsNode, seconds, kTwoDigits, kTimeSpacing, kPictureRecordDigits);
    Number(kHundredthsNode, hundredths, kTwoDigits, kTimeSpacing, kPictureRecordDigits);
    for (uint32_t i = 0; i < std::size(kTimeMarkNodes); ++i) Picture(kTimeMarkNodes[i], kPictureTimeMarks + i);
    for (size_t i = 0; i < std::size(kGradeNodes); ++i) {
      const int32_t grade = record_->grades[i];
      // A grade without a picture, such as a negative one, leaves its place empty.
      if (grade >= 0 && grade < int32_t(std::size(kPictureGrades))) {
        Picture(kGradeNodes[i], kPictureGrades[grade], kDraw2DAnchorCenter);
      }
    }
  }

  // The figures are widened to 64 bits before they are compared with this, so an unsigned
  // 0xFFFFFFFF stays 4294967295 and isn't taken for it.
  static constexpr int64_t kNone = -1;
  void StageValue(const char* node, int64_t value) const {
    if (value == kNone) {
      Picture(node, kPictureNoValue);
    } else {
      Number(node, value, kScoreFormat, kStageSpacing, kPictureStageDigits);
    }
  }

  void DrawStage() const {
    const int32_t column = columns.cursor, row = rows.cursor;
    // The pictures follow the route with one for each branch, so the steps before this one count 1
    // or 2. After a step with one branch and one with two, column 2 with row 1 gives 1 + 1 + 2 =
    // 4.
    size_t view = size_t(row);
    for (int32_t i = 0; i < column; ++i) view += RouteStepGet(i).branches == RouteStep::kOne ? 1 : 2;
    if (view < std::size(kPictureStages)) Picture("n_view", kPictureStages[view], kDraw2DAnchorCenter);

    const PlayRecord::Stage& stage = record_->stages[column];
    // A stage that the play didn't reach has a branch below 0, which no row equals, so it shows no
    // value either.
    const bool wasPlayed = stage.branch == row;
    StageValue("n_stage_score", wasPlayed ? int64_t(stage.score) : kNone);
    StageValue("n_stage_kills", wasPlayed ? int64_t(stage.kills) : kNone);
    if (InfoScreenIsShowingResults()) return;
    // Best scores are kept by cell of the route, so a branch can have one even if this play didn't
    // take it.
    const int32_t cell = RouteCellOf(column, row);
    StageValue("n_stage_best", cell != kNoCell ? int64_t(record_->bestScores[cell]) : kNone);
  }

  const PlayRecord* record_ = nullptr;
  std::array<int32_t, kRouteSteps> route_{};
  MenuWidget panel_;
  Sprite banner_, map_, cursor_;
};

RecordScreen recordScreen;

}  // namespace

bool RecordScreenOpen(const PlayRecord* record) { return recordScreen.Show(record); }
void RecordScreenClose() { recordScreen.Close(); }
bool RecordScreenIsRunning() { return recordScreen.IsRunning(); }
std::span<const int32_t> RecordScreenGetRoute() { return recordScreen.Route(); }

}  // namespace title
