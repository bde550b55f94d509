/*
 * Flies through the stages of the sample game, once for each choice at the forks, and watches the
 * scenery of the current slot. In each frame Look takes a picture of the cells, and Compare holds
 * it against that of the frame before. CountGaps sends rays through the screen in every tenth
 * frame and expects ground wherever they land near enough. The earlier picture is dropped when the
 * set changes or isn't there, so only frames of the same set are compared.
 */
#include <cmath>
#include <map>

#include "title/engine/world/played_scene.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/scenery/record_passes.h"
#include "title/game/scenery/set_slot.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

/// Looks at the scenery in every frame, while the sample game's stages are flown through.
class SceneryTest : public SampleTitle {
 protected:
  struct Cell {
    int32_t model;
    Vec3 place;
    bool isSeen;
  };
  using Cells = std::map<std::pair<int32_t, int32_t>, Cell>;  ///< by their places in the whole way

  static Cells Look(StageObjSetSlot& slot) {
    constexpr float kHardlySeen = 0.02f;
    Cells cells;
    // Brings isVisible up to date with the view as it is now. This writes to the slot's records,
    // so the slot can't be const.
    StageObjCullRecords(slot);
    ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&](StageObjRecord& record, int32_t column, int32_t row) {
      const float level = slot.fades[0].isOn ? +record.rowFades[0] : 1;
      // Always the near variant: the change from far to near as rows approach is intended and must
      // not count as a different model.
      const int32_t model = record.variants ? record.variants->near : record.model;
      const Vec3 place = record.matrix.Translation();
      const bool isBehind = place.z > slot.cellDepth;  // wide cells count as visible there, too
      const bool isSeen = model != kNoModel && record.isVisible && level > kHardlySeen && !isBehind;
      // The slot's own column and row are added so that a cell keeps its key while the grid moves
      // on: record row 5 at slot row 10 and record row 4 at slot row 11 are both 15.
      cells[{column + slot.column, row + slot.row}] = {model, place, isSeen};
    });
    return cells;
  }

  /// All cells move together, and change only where nobody sees it.
  static void Compare(const Cells& before, const Cells& now) {
    constexpr float kFastest = 12;
    // The step of the first cell found in both frames. All others must match it to within 0.01.
    std::optional<Vec3> way;
    for (const auto& [place, cell] : now) {
      const auto found = before.find(place);
      if (found == before.end()) {
        ASSERT_FALSE(cell.isSeen) << "appears in sight";
        continue;
      }
      // A cell may get another model as long as it isn't seen.
      ASSERT_TRUE(!cell.isSeen || cell.model == found->second.model);
      const Vec3 step = cell.place - found->second.place;
      if (!way) way = step;
      ASSERT_LT(Length(step - *way), 0.01f);
    }
    // Without a single cell in common, nothing would have been compared.
    ASSERT_TRUE(way);
    ASSERT_LT(Length(*way), kFastest) << "jumps";
    // The other direction: the loop above can't notice cells that are gone.
    for (const auto& [place, cell] : before) ASSERT_TRUE(!cell.isSeen || now.contains(place)) << "vanishes";
  }

  /// Counts those of many points of the screen where the ground is missing before it has faded.
  static int CountGaps(const StageObjSetSlot& slot) {
    const Matrix& first = slot.records[0][0].matrix;
    const Vec3 camera = ViewGetPosition(), corner = first.Translation();
    int gaps = 0;
    // 21 steps each way make 441 points.
    for (float x = -620; x <= 620; x += 62) {
      for (float y = -340; y <= 340; y += 34) {
        const Vec3 ray = Vec3Normalize(ViewUnprojectPoint({x, y, -1000}) - camera);
        // Where the ray meets the level of the ground: from a height of 100 with ray.y at -0.5 it
        // is 200 away.
        const float distance = (corner.y - camera.y) / ray.y;
        // Written as a negation so that a result that isn't a number is left out as well, like
        // rays that go upwards. Past the near distance the ground may already be fading.
        if (!(distance > 0) || distance > std::abs(slot.fades[0].near)) continue;
        const Vec3 way = camera + ray * distance - corner;
        // Rounded to the nearest, as a record's place is the middle of its cell: 1.4 widths to the
        // side is still column 1.
        const long column = std::lround(Dot(way, first.Column(0)) / slot.cellWidth);
        const long row = std::lround(-Dot(way, first.Column(2)) / slot.cellDepth);
        const bool isInGrid = column >= 0 && column < slot.activeColumns && row >= 0 && row < slot.activeRows;
        // The test of the grid comes first and keeps the indices in range.
        gaps += !isInGrid || slot.records[column][row].model == kNoModel;
      }
    }
    return gaps;
  }
};

/// By the way that the player takes at each fork, 0 or 1.
class SceneryOfWay : public SceneryTest, public testing::WithParamInterface<int> {};

TEST_P(SceneryOfWay, HasNoGapsAndNeverChangesInSight) {
  // Comes to 54000 frames, so that a flight that gets stuck still ends.
  constexpr int kStages = 5, kLongest = 3 * 60 * 60 * kStages;
  ASSERT_TRUE(ReachFlight());
  const StageObjMgrWork& work = *TaskFindWork<StageObjMgrWork>(TaskId::StageObjects);
  auto& slot = const_cast<StageObjSetSlot&>(work.slots[kCurrentSet]);
  Cells before;
  int32_t set = slot.number;
  float cover = 0;
  int frames = 0;
  for (; GameStateGetRoute() < kStages && frames < kLongest; ++frames) {
    // Refilled in each frame, so that hits don't end the flight before all stages are seen.
    PlayerCurrent().shield = +PlayerCurrent().shieldMax;
    // Held only while a choice is open, and only for the second way; otherwise the key is
    // released.
    Hold(SDL_SCANCODE_RIGHT, GetParam() && stageRecord.choice.isOpen);
    const bool wasThere = slot.flags & kSetRunning;
    RunFrame();
    const bool isThere = slot.flags & kSetRunning;
    SCOPED_TRACE(testing::Message() << "stage " << GameStateGetStage() << ", frame " << frames);
    if (isThere != wasThere || (isThere && slot.number != set)) {
      // The clouds may be full in the frame before the change or in that of the change itself,
      // hence the greater of both.
      ASSERT_EQ(std::max(cover, +work.cover), 1) << "changes without clouds";
      before.clear();
      set = slot.number;
    }
    cover = work.cover;
    // With such a target StageObjCullRecords leaves the records alone, so what is seen can't be
    // told. The comparison starts afresh afterwards.
    if (!isThere || Task39HasTarget()) {
      before.clear();
      continue;
    }
    Cells now = Look(slot);
    if (!before.empty()) {
      // A failed assertion inside Compare only leaves Compare; this passes the failure on and ends
      // the test.
      ASSERT_NO_FATAL_FAILURE(Compare(before, now));
    }
    if (frames % 10 == 0) {
      ASSERT_EQ(CountGaps(slot), 0);
    }
    before = std::move(now);
  }
  // Tells whether the loop ended because all stages were flown or because the frames ran out.
  EXPECT_EQ(GameStateGetRoute(), kStages);
}
INSTANTIATE_TEST_SUITE_P(Ways, SceneryOfWay, testing::Values(0, 1));

}  // namespace
}  // namespace title
