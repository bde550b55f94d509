/*
 * Lets the player set the bonus options, each only as far as his awards allow. Opening copies the
 * options record into values_ and works out the limit of each row; moving along a row changes
 * values_ alone, and closing writes them back to the record. The column cursor is a working copy
 * of the current row's value, so the two have to be kept equal whenever either changes.
 */
#include "title/game/awards/bonus_options.h"

#include <algorithm>

#include "title/engine/input/pad.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/value_rows.h"
#include "title/game/awards/awards.h"
#include "title/game/saves/options_record.h"

namespace title {
namespace {

/// The texts of a row's values follow its name, and their help follows that of the first.
struct {
  // The field last is the greatest value once all awards of the row are earned: row 0 has the
  // values 0 to 4.
  int32_t last, name, help;
} constexpr kRows[kBonusOptionCount] = {
    {4, kTextCredits, kTextCreditsHelp},
    {3, kTextAircraft, kTextAircraftHelp},
    {3, kTextMarker, kTextMarkerHelp},
    {2, kTextMissileSupply, kTextMissileSupplyHelp},
    {1, kTextMissileFire, kTextMissileFireHelp},
    {2, kTextGunPower, kTextGunPowerHelp},
    {1, kTextGunFire, kTextGunFireHelp},
    {3, kTextSpecialModeGauge, kTextSpecialModeGaugeHelp},
    {3, kTextShield, kTextShieldHelp},
    {4, kTextEnemies, kTextEnemiesHelp},
    {4, kTextView, kTextViewHelp},
    {2, kTextSpeed, kTextSpeedHelp},
    {2, kTextChains, kTextChainsHelp},
    {1, kTextLastStages, kTextLastStagesHelp},
};
/// The help of values that make the game harder.
constexpr int32_t kWarnings[] = {kTextAircraftHelp + 3, kTextMarkerHelp + 2,           kTextMissileSupplyHelp + 1,
                                 kTextGunPowerHelp + 2, kTextSpecialModeGaugeHelp + 2, kTextShieldHelp + 2};
constexpr uint32_t kWarningColor = 0xFFFF7607;

constexpr int kPanel = 24;
constexpr int kFont = 4, kHighlight = 1;
constexpr uint32_t kDarkness = 0xC0000000;
const Constant<float> kDarknessLayer{0x8200179C, 14};

}  // namespace

bool BonusOptions::StepOpening() {
  ListScreen::StepOpening();
  // Only the cursor survives from the last visit or from the caller, who may have chosen a row.
  rows = {.cursor = rows.cursor, .last = kBonusOptionCount - 1};
  const OptionsRecord& record = OptGetRecord();
  for (int row = 0; row < kBonusOptionCount; ++row) {
    int32_t& last = lastValues_[row] = kRows[row].last;
    // Starts at the award for the greatest value and takes one value away for each award not
    // earned, until one is found that is. If a row with last 4 has only its lowest award, three
    // steps leave 1. Value 0 needs no award.
    for (int award = int(bonusAwards[row]); last > 0 && !AwardIsSet(award); --award) --last;
    // A stored value beyond the limit is lowered, and closing then stores the lower one and counts
    // it as a change.
    values_[row] = std::min<int32_t>(record.options[row], last);
  }
  arrows_.Create();
  ShowRow();
  for (const auto& [panel, kind] : {std::pair(&heading_, kHeadingPanel), std::pair(&panel_, kPanel)}) {
    panel->Init();
    panel->Open(kind);
  }
  hasChanged_ = false;
  return true;
}

bool BonusOptions::StepRunning() {
  heading_.Update();
  panel_.Update();
  arrows_.Update();
  // While the question is open the list takes no input, and its answer is looked at only
  // afterwards.
  if (question_.IsOpen()) return false;
  if (question_.GetResult() == LabeledScreen::kYes) {
    std::ranges::copy(bonusDefaults, values_.begin());
    // The defaults replace the current row's value too, so the column cursor has to follow.
    columns.cursor = values_[rows.cursor];
    ShowArrows();
    question_.Show(nullptr);
    return false;
  }
  // OnDecide begins the closing. From then on input is ignored until both panels have closed.
  if (IsClosing()) return HasClosed({&heading_, &panel_});
  if (PadFindButton(kPadY) >= 0) {
    question_.Ask(StrGetById(kTextWantsBonusDefaults), LabeledScreen::kNo);
    question_.Open();
  } else {
    HandleInput();
  }
  // Help texts are numbered by value: value 3 of the aircraft row gives kTextAircraftHelp + 3,
  // which is among the warnings.
  const int32_t help = kRows[rows.cursor].help + columns.cursor;
  SetHelpText(help, std::ranges::count(kWarnings, help) ? kWarningColor : kMenuTextColor);
  SetCaptionText(kTextButtonsBonusOptions);
  return false;
}

bool BonusOptions::StepClosing() {
  // Starting from the current record keeps its other fields, such as the awards.
  OptionsRecord record = OptGetRecord();
  for (int row = 0; row < kBonusOptionCount; ++row) {
    hasChanged_ |= record.options[row] != values_[row];
    record.options[row] = uint8_t(values_[row]);
  }
  OptSetRecord(record);
  heading_.Destroy();
  panel_.Destroy();
  arrows_.Destroy();
  question_.Close();
  return ListScreen::StepClosing();
}

void BonusOptions::ShowRow() {
  columns = {.cursor = values_[rows.cursor], .last = lastValues_[rows.cursor]};
  ShowArrows();
}

bool BonusOptions::OnRow(int direction) {
  // The row cursor has already moved here, so the new row's value and limit are loaded.
  ShowRow();
  return ListScreen::OnRow(direction);
}

bool BonusOptions::OnColumn(int direction) {
  values_[rows.cursor] = columns.cursor;
  ShowArrows();
  arrows_.SetPressed(direction);
  return ListScreen::OnColumn(direction);
}

void BonusOptions::OnDecide(int pad) {
  ListScreen::OnDecide(pad);
  BeginClosing({&heading_, &panel_});
  arrows_.Clear();
}

void BonusOptions::Draw() {
  heading_.Draw();
  panel_.Draw();
  arrows_.Draw();
  if (question_.IsRunning()) Draw2DFullScreen(kDarkness, kDarknessLayer);
  DrawMenuHeading(heading_, kPictureAwardsHeading);
  ValueRows list(panel_, kFont);
  for (int32_t row = 0; list.AreShown() && row < kBonusOptionCount; ++row) {
    list.Begin(float(row));
    TextPrintById(kRows[row].name);
    // Value texts start right after the name, so value 2 is at name + 3. The flag tells whether
    // the value is the default.
    list.PrintValue(kRows[row].name + 1 + values_[row], values_[row] == int32_t(bonusDefaults[row]));
    if (row == rows.cursor) list.Mark(kHighlight, arrows_);
  }
}

}  // namespace title
