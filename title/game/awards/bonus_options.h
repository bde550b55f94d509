// The options that awards unlock: they make games easier, harder or simply different.
#pragma once

#include <array>

#include "title/engine/widgets/labeled_screen.h"
#include "title/engine/widgets/list_screen.h"
#include "title/engine/widgets/sprite_group.h"
#include "title/game/awards/award_tables.h"

namespace title {

/// It opens at the row of its cursor.
class BonusOptions : public ListScreen {
 public:
  /// Whether the player has changed one since the last opening.
  bool HasChanged() const { return hasChanged_; }

 private:
  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;
  bool OnRow(int direction) override;
  bool OnColumn(int direction) override;
  void OnDecide(int pad) override;

  void ShowRow();
  void ShowArrows() { arrows_.SetArrows(columns.cursor > 0, columns.cursor < columns.last); }

  std::array<int32_t, kBonusOptionCount> values_{}, lastValues_{};
  bool hasChanged_ = false;
  MenuWidget heading_, panel_;
  SpriteGroup arrows_;
  LabeledScreen question_;
};

}  // namespace title
