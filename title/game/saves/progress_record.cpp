/*
 * Holds the one live copy of the progress record: ProgressLoad() forces a record's mode and first
 * player into range as it takes it over, and the getters read from that copy.
 */
#include "title/game/saves/progress_record.h"

#include <algorithm>

#include "title/engine/files/checksum.h"

namespace title {
namespace {

constexpr uint32_t kVersion = 1001;
constexpr uint8_t kLastMode = 2;

ProgressRecord live;

// Leaves out the checksum field itself. It has to be taken last, once the other fields are set.
uint32_t Checksum(const ProgressRecord& record) {
  return Crc32Compute(&record.version, sizeof record - sizeof record.checksum);
}

}  // namespace

ProgressRecord ProgressReset() {
  ProgressRecord record{.version = kVersion, .hasDemoSound = 1, .mode = kLastMode, .hasVibration = 1};
  record.checksum = Checksum(record);
  return record;
}

bool ProgressVerify(const ProgressRecord& record) {
  return record.version == kVersion && record.checksum == Checksum(record);
}

void ProgressResetLive() { live = ProgressReset(); }

void ProgressLoad(const ProgressRecord& record) {
  live = record;
  // Bytes from 0x80 up count as negative and become 0, the others stop at 2: 0xFF gives 0, 5 gives
  // 2.
  live.mode = live.mode >= 0x80 ? 0 : std::min(live.mode, kLastMode);
  live.firstPlayer = live.firstPlayer == 1;
  live.checksum = Checksum(live);
}

ProgressRecord ProgressCopyOut() { return live; }

ProgressSettings ProgressCopyWords() { return {.hasVibration = live.hasVibration != 0}; }
bool ProgressGetFlag24() { return live.skipsPressStart; }
int32_t ProgressGetByte25() { return live.firstPlayer; }
bool ProgressGetFlagE() { return live.hasDemoSound; }

}  // namespace title
