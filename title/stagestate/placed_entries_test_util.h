// For tests: the first stage of the sample game, where nothing comes by itself.
#pragma once

#include "title/stage/entry_steps.h"
#include "title/stagestate/stage_entries.h"
#include "title/tasks/sample_title_test_util.h"

namespace title {

class PlacedEntries : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
    StageTaskGetWork()->command = nullptr;
    StageRemoveAllIfRunning();
    RunFrames(600);
  }

  /// Lets the stage place the object, always with the same id.
  StageWorldEntry* Place(const StagePlacement& placement) {
    placements_[0] = placement;
    placements_[1] = {.flags = kListEnd};
    commands_[0] = {kCommandAbsolute, 0, &placements_[0]};
    commands_[1] = {kCommandAbsolute, INT32_MAX};  // the stage goes on
    commands_[2] = {kListEnd};
    StageTaskWork& work = *StageTaskGetWork();
    work.command = &commands_[0];
    work.commandNumber = 0;
    work.commandProgress = 0;
    id_ = work.stage << 16 | 1 << 8;
    StageObjStateGet(work, id_) = {};
    RunFrames(2);  // what was there before is still counted in the first one
    if (placement.flags & kPlacementTarget) {
      StageObjSetMarkerMode(id_, MarkerMode::On);  // which wakes it
      RunFrame();
    }
    return Find();
  }
  StageWorldEntry* Find() const { return StageWorldFind(id_); }

  int32_t id_ = 0;

 private:
  static inline const Static<StagePlacement[2]> placements_;
  static inline const Static<StageScriptCommand[3]> commands_;
};

}  // namespace title
