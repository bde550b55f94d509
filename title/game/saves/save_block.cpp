/*
 * Keeps the live save block and carries it to and from the active player's profile. SaveLoad()
 * takes the image in and replaces or mends what cannot be used; later changes to records and
 * statistics only set a mark, on which SaveFlush() stamps and publishes the block. Progress lives
 * in its own module and is fetched from there in SaveLoad() and SaveBlockCommit().
 */
#include "title/game/saves/save_block.h"

#include <algorithm>

#include "runtime/console/clock.h"
#include "title/engine/console/save_content.h"
#include "title/engine/core/system.h"
#include "title/engine/files/checksum.h"
#include "title/engine/sprites/id_remap.h"
#include "title/game/saves/default_records.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

constexpr uint32_t kMagic = 0x58524B53;  // XRKS
constexpr uint32_t kVersion = 1007;

SaveBlock live;
bool hasChanged = false;

uint32_t RecordsChecksum(const SaveBlock& block) {
  return Crc32Compute(block.records.tables, sizeof block.records.tables);
}
uint32_t StatisticsChecksum(const SaveBlock& block) { return Crc32Compute(&block.statistics, sizeof block.statistics); }
uint32_t Checksum(const SaveBlock& block) {
  return Crc32Compute(&block.progress, sizeof block - offsetof(SaveBlock, progress));
}

// The inner checksums come first, because the block's own covers them too.
void Stamp(SaveBlock& block) {
  constexpr uint64_t kSecond = 10'000'000;
  block.records.checksum = RecordsChecksum(block);
  block.statisticsChecksum = StatisticsChecksum(block);
  block.magic = kMagic;
  // The system time counts steps of 100 ns, hence the division.
  block.time = int64_t((console::KeQuerySystemTime() - console::FileTime(0, 0)) / kSecond);
  block.size = uint32_t(sizeof block);
  block.version = kVersion;
  block.checksum = Checksum(block);
}

void Publish() {
  Stamp(live);
  ProfileWriteSaveImage(live);
  hasChanged = false;
}

bool IsEmpty(const SaveBlock& block) {
  const auto* bytes = reinterpret_cast<const uint8_t*>(&block);
  return std::all_of(bytes, bytes + sizeof block, [](uint8_t byte) { return byte == 0; });
}

}  // namespace

SaveBlock SaveBlockCreateDefault() {
  SaveBlock block{};
  block.progress = ProgressReset();
  block.records = DefaultRecords();
  Stamp(block);
  return block;
}

bool SaveBlockVerify(const SaveBlock& block) {
  return block.version == kVersion && block.size == sizeof block && block.checksum == Checksum(block) &&
         ProgressVerify(block.progress) && block.records.checksum == RecordsChecksum(block) &&
         block.statisticsChecksum == StatisticsChecksum(block);
}

bool SaveLoad() {
  live = ProfileReadSaveImage();
  const bool isValid = SaveBlockVerify(live);
  const bool isSound = isValid && std::ranges::all_of(live.records.tables, RecordTableIsSound);
  // An unusable block is put aside before anything overwrites it; a sound or all-zero one needs no
  // copy.
  const bool isSafe = isSound || IsEmpty(live) || SaveContentKeepAside(&live, sizeof live);
  if (!isValid) {
    live = SaveBlockCreateDefault();
    ProfileWriteSaveImage(live);
  }
  for (RecordTable& table : live.records.tables) {
    // A valid block may still hold an unsound table; only that one is emptied.
    if (!RecordTableIsSound(table)) table = {};
  }
  live.progress.variant = SysGetLanguageClass() != 0;
  live.progress.mode = 2;
  live.progress.reserved11 = live.progress.reserved26[0] = 0;
  hasChanged = false;
  ProgressLoad(live.progress);
  // ProgressLoad() has stamped the record after the edits above, so this copy's checksum matches
  // again.
  live.progress = ProgressCopyOut();
  GameRecordSetVariant(live.progress.variant);
  return isSafe;
}

void SaveFlush() {
  if (hasChanged) Publish();
}

void SaveBlockCommit() {
  live.progress = ProgressCopyOut();
  Publish();
}

RecordArea SaveCopyRecordsOut() { return live.records; }
void SaveCopyRecordsIn(const RecordArea& records) {
  live.records = records;
  hasChanged = true;
}

PlayStatistics& SaveChangeStatistics() {
  // Set when the reference is handed out, not when it is written through, so ask anew for each
  // change rather than keep it past a flush.
  hasChanged = true;
  return live.statistics;
}

}  // namespace title
