#include "title/stagestate/stage_record.h"

namespace title {

const StageSteps& StageRecGetStageFlags() {
  static const StageSteps steps{};
  return steps;
}
bool StageRecResultActive() { return false; }

}  // namespace title
