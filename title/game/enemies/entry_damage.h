// What the shots of the players do to an entry.
#pragma once

#include <cstdint>

namespace title {

struct StageWorldEntry;
struct Task22Record;

/// The damage of the shot that hits it in this update, of which there is one at most. 0: none does.
int32_t StageObjTestShots(StageWorldEntry& entry);
/// A shot that still follows it. Null: there is none.
Task22Record* EntryFindFollower(const StageWorldEntry& entry);

}  // namespace title
