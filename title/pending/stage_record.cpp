/*
 * Describes a stage that has no result: default step flags, no end sequence and a timer at zero.
 */
#include "title/stagestate/stage_record.h"

namespace title {

const StageSteps& StageRecGetStageFlags() {
  static const StageSteps steps{};
  return steps;
}
bool StageRecResultActive() { return false; }
bool StageRecResultHasEndSequence() { return false; }
bool StageRecGetFlag23() { return false; }
float StageRecResultTimer() { return 0; }

}  // namespace title
