// The awards: which the player has, and what he has to do for the others.
#pragma once

#include "title/engine/widgets/picture_grid.h"

namespace title {

class AwardGrid : public PictureGrid {
 public:
  AwardGrid();

  /// Before the first opening of a visit to the awards.
  void BeginVisit();
  int ChosenAward() const;

 private:
  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;
  bool OnColumn(int direction) override;
  void OnDecide(int pad) override;

  void Dismiss() override;

  void DrawAward() const;

  MenuWidget heading_;
  bool hasHadNotice_ = false;
};

}  // namespace title
