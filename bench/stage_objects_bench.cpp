/*
 * Measures one update and one draw of a full grid of stage objects. The constructor fills in a
 * set, makes it the current stage and then creates the manager's task, whose records it changes
 * afterwards. This happens once, on the first run, and each run then flies one frame.
 */
#include "bench/ratio.h"
#include "bench/scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/set_slot.h"
#include "title/game/scenery/stage_objects.h"

namespace {

using namespace title;

constexpr int kModels = 9;

/// Every cell has a model, and all are seen.
class Scenery {
 public:
  Scenery() {
    constexpr int32_t kSet = 4;
    stageObjSetParams[kSet] = {.cellWidth = 2,
                               .cellDepth = 2,
                               .columns = kGridSize,
                               .rows = kGridSize,
                               .activeColumns = kGridSize,
                               .activeRows = kGridSize,
                               .playerColumn = kGridSize / 2,
                               .playerRow = -20,
                               .speed = 1,
                               .fades = {{.near = -70, .isOn = true}}};
    stageObjSets[kSet] = {.parameters = kSet, .banks = {kNoBank, kNoBank, kNoBank}};
    // The set is complete and chosen before the manager is created, so that the manager starts
    // with it.
    GameStateSetStage(kSet);
    StageObjMgrCreate(0);
    auto* const work = TaskFindWork<StageObjMgrWork>(TaskId::StageObjects);
    // Spreads all nine models over the grid: column 4 in row 5 gets 20 % 9 = 2. Column 0 and row 0
    // get model 0 throughout.
    ForEachRecord(work->slots[kCurrentSet], kGridSize, kGridSize,
                  [](StageObjRecord& record, int32_t column, int32_t row) { record.model = (column * row) % kModels; });
    GameStateSetAnchor({0, 0, -0.1f});
  }

  void Fly() {
    TaskRunFrame();
    GfxMatrixMode(kGfxModelView);
    scene_.Draw(TaskDrawFrame);
  }

 private:
  // As a member it is built before the constructor's body runs, so the models are there before the
  // stage refers to them.
  bench::Scene scene_{kModels};
};

const bench::Ratio kUpdateAndDraw{"625 stage objects updated and drawn, to 10 % of a frame", 1,
                                  [] {
                                    static Scenery scenery;
                                    scenery.Fly();
                                  },
                                  bench::PartOfAFrame(0.1)};

}  // namespace
