// Exchanges the records of games for two with another machine, a byte in each frame. Whoever connects the machines
// takes this one's message after each frame, and hands over the other one's.
#pragma once

#include <cstdint>

namespace title {

void RecordSyncCreate();
/// Tells the other machine that there is a new record.
void RecordSyncAnnounce();

uint32_t RecordSyncGetMessage();  ///< 0: none in this frame
void RecordSyncTakeMessage(uint32_t message);

}  // namespace title
