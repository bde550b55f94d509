#include "title/gametasks/shot_kinds.h"

namespace title {

void Task22RecPlace(Task22Record&) {}
void Task22KindSteerFlyer(Task22Record& record) { Task22RecMoveStraight(record); }
void Task22KindSteerDeploy(Task22Record& record) { Task22RecMoveStraight(record); }
void Task22KindDeploy(Task22Record& record) { Task22RecMoveStraight(record); }

}  // namespace title
