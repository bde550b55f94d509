// Exchanges the records of games for two with another machine, byte by byte. Whoever connects the machines takes this
// one's message after each frame, and hands over the other one's. Some may get lost.
#pragma once

#include <cstdint>

namespace title {

void RecordSyncCreate();
/// Tells the other machine that there is a new record.
void RecordSyncAnnounce();

// For the console's network.
uint32_t RecordSyncTellMessage();  ///< 0: none. The next one follows with the next update.
void RecordSyncTakeMessage(uint32_t message);

}  // namespace title
