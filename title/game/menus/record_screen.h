// Shows what a play has come to, and its way through the stages.
#pragma once

#include <cstdint>
#include <span>

namespace title {

struct PlayRecord;

/// Without a record: the best play of the player.
bool RecordScreenOpen(const PlayRecord* record = nullptr);
void RecordScreenClose();
bool RecordScreenIsRunning();
/// The branch that the play took at each step of the route; below 0: it ended before. Empty without a record.
std::span<const int32_t> RecordScreenGetRoute();

}  // namespace title
