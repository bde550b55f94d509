/*
 * Answers which gallery items are unlocked or new from two masks of the play record, where bit n
 * stands for item n.
 */
#include "title/game/awards/unlocks.h"

namespace title {
namespace {

/// Two numbers have no item.
constexpr uint32_t kItems = ~(1u << 9 | 1u << 26);
bool IsItem(int item) { return item >= 0 && item < kItemCount; }

}  // namespace

bool UnlockIsSet(const PlayRecord& record, int item) { return IsItem(item) && record.items & kItems & 1u << item; }

bool UnlockIsNew(const PlayRecord& record, int item) {
  // Without a certain item, any difference between the masks counts as new.
  if (!IsItem(item)) return record.items != record.seenItems;
  return UnlockIsSet(record, item) && !(record.seenItems & 1u << item);
}

bool UnlockAllSet(const PlayRecord& record) { return (record.items & kItems) == kItems; }

}  // namespace title
