// For tests: a stage that the player flies through, on straight paths. The task system runs already.
#pragma once

#include <vector>

#include "sample/writers/file_writer.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/world/motion.h"
#include "title/game/scenery/set_slot.h"
#include "title/game/scenery/stage_paths.h"

namespace title {

// Loads the lines as motions and makes them the paths of stage 0, in a task work filled by hand.
// The destructor releases the motions only; the test ends the task itself.
class TestPaths {
 public:
  struct Line {
    Vec3 start, end;
  };

  explicit TestPaths(const std::vector<Line>& lines) {
    // The file has to be there before the table is requested.
    files_.Write("data/motions.bin", MakeMotions(lines));
    MotionTableRequestDefault();
    while (MotionTableIsLoading()) FileLoaderTick();

    TaskCreateById<StageObjMgrWork>(TaskId::StageObjects, TaskClass::Game, {});
    set_ = &TaskFindWork<StageObjMgrWork>(TaskId::StageObjects)->slots[kCurrentSet];
    // StageObjPlayerPass answers -1 for a set without this flag.
    set_->flags = kSetUpdates;
    // Static, because stagePaths keeps its address after the constructor.
    static const Static<s32[kMost]> motions;
    for (size_t i = 0; i < lines.size(); ++i) motions[i] = static_cast<int32_t>(i);
    stagePaths[0] = {static_cast<int32_t>(lines.size()), &motions[0]};
    stageKinds[0] = 1;
  }
  ~TestPaths() { MotionTableRelease(); }

  /// The scenery, with the paths, follows what the player has covered.
  void Scroll(const Vec3& travelled) { set_->travelled = {travelled.x, 0, travelled.z}; }

 private:
  // The arrays have this many places, so a test may give at most four lines.
  static constexpr size_t kMost = 4;

  static std::string MakeMotions(const std::vector<Line>& lines) {
    CurveKey keys[kMost][3][2] = {};
    KeyframeCurve channels[kMost][6] = {};
    MotionEntry entries[kMost] = {};
    // One longer than the entries, so a null pointer follows the last of them.
    Ptr<MotionEntry> list[kMost + 1] = {};
    for (size_t i = 0; i < lines.size(); ++i) {
      const auto& [start, end] = lines[i];
      for (int axis = 0; axis < 3; ++axis) {
        // Time runs from 0 to 1 between the keys, so a slope equal to the whole way keeps the
        // curve straight.
        const float way = end[axis] - start[axis];
        keys[i][axis][0] = {0, start[axis], way, way};
        keys[i][axis][1] = {1, end[axis], way, way};
        channels[i][axis] = {2, keys[i][axis]};
      }
      entries[i] = {.lastFrame = 1000, .frameCount = 1000, .start = start, .end = end, .channels = channels[i]};
      list[i] = &entries[i];
    }
    sample::FileWriter file;
    file.Add(list);
    file.Add(entries, lines.size());
    file.Add(channels[0], 6 * lines.size());
    // Three axes with two keys each; the channels are six for another reason, and the last three
    // have no keys.
    file.Add(keys[0][0], 6 * lines.size());
    return file.Finish();
  }

  const GameFiles files_;
  // Belongs to the task, so Scroll needs the task alive.
  StageObjSetSlot* set_;
};

}  // namespace title
