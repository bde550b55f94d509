/*
 * Shows the awards as a grid of pictures, with the name, task and progress of the one under the
 * cursor. BeginVisit puts the cursor on the first award; each opening then sets the ranges of rows
 * and columns but keeps the cursor. The heading is a widget of its own that is opened, updated,
 * closed and destroyed along with the grid. What is drawn comes from the award tables and the
 * player's record, which are read anew in each frame.
 */
#include "title/game/awards/award_grid.h"

#include <algorithm>

#include "title/engine/found/guess.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"
#include "title/game/awards/award_tables.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/saves/options_record.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

constexpr int kPanel = 23;
constexpr int32_t kRows = 5, kColumns = 7;

// Their names are withheld until they are earned.
constexpr int kSecrets[] = {kStagesAward + 2, kGoodStagesAward + 1, kScoreAward + 3, kEventsAward};

constexpr int kFont = 5, kSmallFont = 4;
const Constant<const char*> kFirstCell{0x82001800, "n_award_cell"}, kName{0x820017E8, "n_award_name"},
    kConditionTopLeft{0x820017D4, "n_condition_lt"}, kConditionBottomRight{0x820017C4, "n_condition_rb"},
    kState{0x820017B4, "n_state"};
const Constant<const char*> kSeparator{0x820018C4, " / "};

/// Most likely the numbers before the first cell's name.
const Constant<float> kRowStep{0x820017F8, 68}, kColumnStep{0x820017FC, 76};

// Both steps must lie between 16 and 200 to be believed, else the fixed size of 76 by 68 is used.
// The column step is the width, the row step the height.
Vec2 CellSize() {
  const auto isLikely = [](float step) { return step >= 16 && step <= 200; };
  const bool areSteps = isLikely(kColumnStep) && isLikely(kRowStep);
  return Guess("whether the numbers before the first award's name are steps", areSteps) ? Vec2{+kColumnStep, +kRowStep}
                                                                                        : Vec2{76, 68};
}

/// Awards for what is reached at once have none.
bool HasProgress(int award) { return !(awardCounters[award] & 0x80); }
// The two awards from kWaysAward on have no counter in the record: they go by the stages that are
// unlocked now. For the others the index is limited to the last counter. Ask HasProgress first,
// since a value of 0x80 and up would end at that last counter too.
uint32_t ProgressOf(int award) {
  if (award == kWaysAward || award == kWaysAward + 1) {
    return uint32_t(StageSelectCountUnlocked(ProfileGetStageUnlocks()));
  }
  const OptionsRecord& record = OptGetRecord();
  return record.counters[std::min<size_t>(awardCounters[award], std::size(record.counters) - 1)];
}

// An earned award shows no numbers, even if it has a counter. Otherwise the parts are printed one
// after the other, as in "120 / 200".
void PrintState(int award) {
  if (AwardIsSet(award)) {
    TextPrintById(kTextAwardEarned);
  } else if (!HasProgress(award)) {
    TextPrintById(kTextNothing);
  } else {
    TextPrintf(kNumberFormat, ProgressOf(award));
    TextPrintf(kPlainText, +kSeparator);
    TextPrintf(kNumberFormat, uint32_t(awardThresholds[award]));
  }
}

}  // namespace

AwardGrid::AwardGrid() : PictureGrid(kPanel, kMenuLayer) {}

// Kept apart from StepOpening so that opening the grid again within a visit neither moves the
// cursor nor repeats the notice.
void AwardGrid::BeginVisit() {
  rows.cursor = columns.cursor = 0;
  hasHadNotice_ = false;
}

// Counts row by row: row 2, column 3 is award 2 * 7 + 3 = 17. The last cell is 4 * 7 + 6 = 34, so
// the 35 awards fill the grid exactly.
int AwardGrid::ChosenAward() const { return rows.cursor * kColumns + columns.cursor; }

bool AwardGrid::StepOpening() {
  PictureGrid::StepOpening();
  rows = {.cursor = rows.cursor, .last = kRows - 1, .wraps = true};
  columns = {.cursor = columns.cursor, .last = kColumns - 1, .wraps = true};
  heading_.Init();
  heading_.Open(kHeadingPanel);
  // Called without an award, AwardIsUnseen tells whether there is anything new at all. A player
  // who has seen all his awards isn't told again on later visits.
  if (!hasHadNotice_ && AwardIsUnseen() && AwardAllSet()) {
    ShowNotice(kTextHasAllAwards);
    ProfileSetAwardBit(ConsoleAward::AllAwards);
    hasHadNotice_ = true;
  }
  return true;
}

bool AwardGrid::StepRunning() {
  heading_.Update();
  // The base class comes first in the condition so that it runs in every frame; the grid has ended
  // only when the heading is closed as well.
  const bool hasEnded = PictureGrid::StepRunning() && heading_.IsClosed();
  SetHelpText(kTextAwardGridHelp);
  SetCaptionText(TakesInput() ? kTextButtonsAwards : kNoText);
  return hasEnded;
}

bool AwardGrid::StepClosing() {
  heading_.Destroy();
  return PictureGrid::StepClosing();
}

bool AwardGrid::OnColumn(int direction) {
  if (guest::kRelease == guest::Release::World) GoOnInRow(direction);
  return PictureGrid::OnColumn(direction);
}

// There is nothing to choose here, so deciding leaves the grid.
void AwardGrid::OnDecide(int pad) {
  PictureGrid::OnDecide(pad);
  Dismiss();
}

// StepRunning waits for the heading, so it has to be closed together with the grid. If Close()
// refuses, it is destroyed at once.
void AwardGrid::Dismiss() {
  PictureGrid::Dismiss();
  if (!heading_.Close()) heading_.Destroy();
}

void AwardGrid::Draw() {
  PictureGrid::Draw();
  heading_.Draw();
  DrawMenuHeading(heading_, kPictureAwardsHeading);
  // The cells and texts are placed by nodes of the panel, so they wait until it is open.
  if (!panel_.IsOpen()) return;
  const Cells cells{kFirstCell, CellSize()};
  for (int award = 0; award < kAwardCount; ++award) {
    DrawPicture(AwardIsSet(award) ? uint32_t(awardIcons[award]) : +kPictureLockedAward,
                PlaceOf(cells, award / kColumns, award % kColumns), AwardIsUnseen(award));
  }
  DrawCursor(PlaceOf(cells, rows.cursor, columns.cursor));
  DrawAward();
}

// Each text needs its node in the panel and is left out without it. For a secret award only the
// name is replaced; the task is printed all the same.
void AwardGrid::DrawAward() const {
  const int award = ChosenAward();
  const bool isSecret = std::ranges::count(kSecrets, award) && !AwardIsSet(award);
  if (const SpriteNode* place = panel_.FindNode(kName)) {
    TextSelectFont(kFont);
    TextSetLayer(kMenuTextLayer);
    TextSetPosition(place->x, place->y);
    TextPrintById(isSecret ? +kTextSecretAward : kTextAwardNames + award, kCenteredText);
  }
  const SpriteNode* topLeft = panel_.FindNode(kConditionTopLeft);
  const SpriteNode* bottomRight = panel_.FindNode(kConditionBottomRight);
  // Selected outside of the condition because the state below uses this font and layer too, even
  // if the corners are missing.
  TextSelectFont(kSmallFont);
  TextSetLayer(kMenuTextLayer);
  if (topLeft && bottomRight) {
    TextSetPositionFromRect(ToInt(topLeft->x), ToInt(topLeft->y), ToInt(bottomRight->x), ToInt(bottomRight->y));
    TextPrintById(kTextAwardTask);
    TextPrintById(kTextAwardTasks + award);
  }
  if (const SpriteNode* place = panel_.FindNode(kState)) {
    TextSetPosition(place->x, place->y + TextGetLineHeight());
    PrintState(award);
  }
}

}  // namespace title
