/*
 * Keeps the entries of two players' stages in step. What is hit or destroyed here is posted to
 * lists that StageHitsTell hands out, and StageHitsTake sorts the partner's lists by stamp into
 * queued hits and entries marked as gone. Apart from that, StageMsgSequencer asks for the damage
 * of one entry at a time and applies the reply. Without a running stage, nothing is told or taken.
 */
#include "title/game/enemies/partner_damage.h"

#include <algorithm>

#include "title/game/enemies/stage_entries.h"
#include "title/game/session/game_record.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

constexpr int32_t kFramesToReply = 10;
/// A salvo brings down many at once. Those of the frame before stay in the list, in case its message is lost.
constexpr int32_t kMostInFrame = EntryHits().size() / 2;
// Limits what the partner's machine can fill memory with.
constexpr size_t kMostHits = 64, kMostStates = 0x4000;

void Post(EntryHits& hits, int32_t entry, int32_t damage) {
  const uint32_t now = GameRecordGetFrames();
  // More than half a list in one frame is dropped, which leaves the older half in place.
  if (std::ranges::count(hits, now, &EntryHit::stamp) >= kMostInFrame) return;
  std::shift_right(hits.begin(), hits.end(), 1);
  hits.front() = {entry, damage, now};
}

/// Below 0 it is destroyed there.
void ApplyReply(StageTaskWork& work, int32_t id, int32_t reply) {
  StageWorldEntry* const entry = StageWorldFind(id);
  if (!entry || entry->remaining <= 0) return;
  // With 30 remaining, a reply of 10 leaves 20, while 50 or -1 both take just the 30, so
  // damageTotal never counts more than there was.
  const int32_t damage = reply < 0 ? +entry->remaining : std::min(reply, +entry->remaining);
  entry->remaining -= damage;
  entry->damageTotal += damage;
  if (entry->remaining > 0) return;
  StageObjStateGet(work, id) = {.isGone = true, .damage = -1};
  entry->flags2 |= kEntryEndedByEvent;
}

}  // namespace

void StageEventPost(const StageWorldEntry& entry, int32_t damage) {
  if (!StageObjIsGone(entry)) Post(StageTaskGetWork()->told.hits, entry.id, damage);
}
void StageKillPost(const StageWorldEntry& entry) { Post(StageTaskGetWork()->told.kills, entry.id, 0); }

PartnerHits StageHitsTell() {
  const StageTaskWork* const work = StageTaskGetWork();
  return work ? work->told : PartnerHits{};
}

void StageHitsTake(const PartnerHits& partners, uint32_t since) {
  StageTaskWork* const work = StageTaskGetWork();
  if (!work) return;
  // The signed difference survives the counter's wrap: a stamp of 2 is 4 after 0xFFFFFFFE. An
  // equal stamp counts as new.
  const auto isNew = [since](const EntryHit& hit) { return int32_t(hit.stamp - since) >= 0; };
  for (const EntryHit& hit : partners.hits) {
    if (isNew(hit) && work->partnersHits.size() < kMostHits) work->partnersHits.push_back(hit);
  }
  for (const EntryHit& kill : partners.kills) {
    if (isNew(kill) && work->states.size() < kMostStates) StageObjMarkGone({&kill.entry, 1});
  }
}

// Takes one step per call. The answer flag is held from the first request until the reply is
// applied, and `ids` keeps its front entry as long.
void StageMsgSequencer(StageTaskWork& work) {
  auto& queries = work.damageQueries;
  if (!queries.isAsking) {
    if (queries.ids.empty() || FlowGetTask31Answer()) return;
    FlowSetTask31Answer(true);
    queries.isAsking = true;
    queries.framesLeft = 0;
  }
  const int32_t id = queries.ids.front();
  // Without a reply, the next ten calls count this down to 0 and the one after asks again.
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
