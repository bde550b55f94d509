#include "title/game/enemies/partner_damage.h"

#include <algorithm>

#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

constexpr int32_t kFramesToReply = 10;

/// Below 0 it is destroyed there.
void ApplyReply(StageTaskWork& work, int32_t id, int32_t reply) {
  StageWorldEntry* const entry = StageWorldFind(id);
  if (!entry || entry->remaining <= 0) return;
  const int32_t damage = reply < 0 ? +entry->remaining : std::min(reply, +entry->remaining);
  entry->remaining -= damage;
  entry->damageTotal += damage;
  if (entry->remaining > 0) return;
  StageObjStateGet(work, id) = {.isGone = true, .damage = -1};
  entry->flags2 |= kEntryEndedByEvent;
}

}  // namespace

void StageMsgSequencer(StageTaskWork& work) {
  auto& queries = work.damageQueries;
  if (!queries.isAsking) {
    if (queries.ids.empty() || FlowGetTask31Answer()) return;
    FlowSetTask31Answer(true);
    queries.isAsking = true;
    queries.framesLeft = 0;
  }
  const int32_t id = queries.ids.front();
  if (queries.framesLeft == 0) {
    FlowTask31PostRequestWord(kAskDamage, id);
    queries.framesLeft = kFramesToReply;
    return;
  }
  const std::optional<int32_t> reply = FlowTask31TakeReplyTagged(kAskDamage, id);
  if (!reply) {
    --queries.framesLeft;
    return;
  }
  ApplyReply(work, id, *reply);
  queries.ids.pop_front();
  queries.isAsking = false;
  FlowSetTask31Answer(false);
}

}  // namespace title
