// Missiles and mines that fly straight on.
#include "title/gametasks/shot_kinds.h"

namespace title {

void Task22RecPlace(Task22Record&) {}
void Task22KindSteerFlyer(Task22Record& record) {
  Task22KindMoveStraight(record);
  // Tested after the move, so a held shot still passes through that but gets neither glow nor
  // effect.
  if (record.state & kShotIsHeld) return;
  Task22RecUpdateGlow(record);
  Task22RecUpdateEffect(record);
}
// Updates the glow even of a held shot, and no effect.
void Task22KindSteerDeploy(Task22Record& record) {
  Task22KindMoveStraight(record);
  Task22RecUpdateGlow(record);
}
void Task22KindDeploy(Task22Record& record) { Task22KindSteerDeploy(record); }

}  // namespace title
