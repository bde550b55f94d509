#include "title/game/awards/bonus_options.h"

#include <algorithm>

#include "title/engine/input/pad.h"
#include "title/engine/math/color.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/game/awards/awards.h"
#include "title/game/saves/options_record.h"

namespace title {
namespace {

/// The texts of a row's values follow its name, and their help follows that of the first.
struct {
  int32_t last, name, help;
} constexpr kRows[kBonusOptionCount] = {
    {4, 336, 166}, {3, 342, 171}, {3, 347, 175}, {2, 352, 179}, {1, 356, 182}, {2, 359, 184}, {1, 363, 187},
    {3, 366, 189}, {3, 371, 193}, {4, 376, 197}, {4, 382, 202}, {2, 388, 207}, {2, 392, 210}, {1, 396, 213},
};
/// These values make the game harder.
constexpr int32_t kWarnings[] = {174, 177, 180, 186, 191, 195};
constexpr uint32_t kWarningColor = 0xFFFF7607, kDefaultColor = 0x66FF00;
constexpr int32_t kButtons = 9, kRestoresDefaults = 778;

constexpr int kPanel = 24;
constexpr uint32_t kHeading = 0x20328;
constexpr int kFont = 4, kHighlight = 1;
constexpr uint32_t kDarkness = 0xC0000000;
const Constant<float> kRowGap{0x82000F34, 2}, kDarknessLayer{0x8200179C, 14};
const Constant<const char*> kNames{0x8200137C, "n_text_lt"}, kValues{0x820013B0, "n_text_rb"};

}  // namespace

bool BonusOptions::StepOpening() {
  ListScreen::StepOpening();
  rows = {.cursor = rows.cursor, .last = kBonusOptionCount - 1};
  const OptionsRecord& record = OptGetRecord();
  for (int row = 0; row < kBonusOptionCount; ++row) {
    int32_t& last = lastValues_[row] = kRows[row].last;
    for (int award = int(bonusAwards[row]); last > 0 && !AwardIsSet(award); --award) --last;
    values_[row] = std::min<int32_t>(record.options[row], last);
  }
  arrows_.Create();
  ShowRow();
  for (const auto& [panel, kind] : {std::pair(&heading_, kHeadingPanel), std::pair(&panel_, kPanel)}) {
    panel->Init();
    panel->Open(kind);
  }
  hasChanged_ = isClosing_ = false;
  return true;
}

bool BonusOptions::StepRunning() {
  heading_.Update();
  panel_.Update();
  arrows_.Update();
  if (question_.IsOpen()) return false;
  if (question_.GetResult() == LabeledScreen::kYes) {
    std::ranges::copy(bonusDefaults, values_.begin());
    columns.cursor = values_[rows.cursor];
    ShowArrows();
    question_.Show(nullptr);
    return false;
  }
  if (isClosing_) return !LabelsAreOpen() && heading_.IsClosed() && panel_.IsClosed();
  if (PadFindButton(kPadY) >= 0) {
    question_.Ask(StrGetById(kRestoresDefaults), LabeledScreen::kNo);
    question_.Open();
  } else {
    HandleInput();
  }
  const int32_t help = kRows[rows.cursor].help + columns.cursor;
  SetHelpText(help, std::ranges::count(kWarnings, help) ? kWarningColor : kMenuTextColor);
  SetCaptionText(kButtons);
  return false;
}

bool BonusOptions::StepClosing() {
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
  CloseLabels();
  for (MenuWidget* panel : {&heading_, &panel_}) {
    if (!panel->Close()) panel->Destroy();
  }
  arrows_.Clear();
  isClosing_ = true;
}

void BonusOptions::Draw() {
  heading_.Draw();
  panel_.Draw();
  arrows_.Draw();
  if (question_.IsRunning()) Draw2DFullScreen(kDarkness, kDarknessLayer);
  DrawMenuHeading(heading_, kHeading);
  const SpriteNode* names = panel_.FindNode(kNames);
  const SpriteNode* values = panel_.FindNode(kValues);
  if (!panel_.IsOpen() || !names || !values) return;
  TextSelectFont(kFont);
  TextSetLayer(kMenuTextLayer);
  const float height = TextGetLineHeight() + kRowGap;
  const uint32_t color = WhiteWithAlpha(names->alpha);
  for (int32_t row = 0; row < kBonusOptionCount; ++row) {
    const float y = names->y + height * float(row);
    TextSetColor(color);
    TextSetPosition(names->x, y);
    TextPrintById(kRows[row].name);

    const int32_t value = kRows[row].name + 1 + values_[row];
    if (values_[row] == int32_t(bonusDefaults[row])) TextSetColor((color & 0xFF000000) | kDefaultColor);
    TextSetPosition(values->x, y);
    TextPrintById(value, "\x03");
    if (row != rows.cursor) continue;
    panel_.PlaceHighlight(kMenuTextLayer, kHighlight, y);
    arrows_.PlaceArrowsForText(SpriteGroup::kEndsThere, kMenuTextLayer, StrGetById(value), values->x, y);
  }
}

}  // namespace title
