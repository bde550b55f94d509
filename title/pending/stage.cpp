#include "title/stage/stage_placement.h"
#include "title/stage/stage_tables.h"

namespace title {

void StagePlacementLoadStart() {}

const StageKindEntry& StageTableGetEntry(int32_t) {
  static const StageKindEntry entry{.score = 100};
  return entry;
}

}  // namespace title
