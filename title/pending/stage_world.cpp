#include "title/stage/stage_placement.h"
#include "title/stage/stage_tables.h"
#include "title/stagestate/stage_task.h"

namespace title {

void StagePlacementLoadStart() {}

const StageKindEntry& StageTableGetEntry(int32_t) {
  static const StageKindEntry entry{.score = 100};
  return entry;
}

void StageTaskCreate(uint32_t) {}

}  // namespace title
