// What the title saves beside the players' settings: scores, statistics and progress. The first player's profile
// carries an image of it.
#pragma once

#include "title/game/saves/play_stats.h"
#include "title/game/saves/progress_record.h"
#include "title/game/scores/record_tables.h"

namespace title {

struct SaveBlock {
  u32 magic;
  u32 reserved4;
  s64 time;  ///< of the last change, in seconds since 1970
  u32 size, version;
  u32 checksum;  ///< of what follows
  u32 reserved28;
  ProgressRecord progress;
  u32 statisticsChecksum;
  PlayStatistics statistics;
  RecordArea records;
  u8 reserved9872[6512];
};
static_assert(sizeof(SaveBlock) == 0x4000);

SaveBlock SaveBlockCreateDefault();
/// Whether a block is whole, and one of this version.
bool SaveBlockVerify(const SaveBlock& block);

/// Takes over what the profile carries. False when some of it is of no use, and nothing is left of it but the save.
bool SaveLoad();
/// Brings the profile's image up to date. Once a frame.
void SaveFlush();

RecordArea SaveCopyRecordsOut();
/// Part of the next save.
void SaveCopyRecordsIn(const RecordArea& records);
/// Brings the progress and the profile's image up to date at once.
void SaveBlockCommit();

/// To be changed by whoever counts; part of the next save.
PlayStatistics& SaveChangeStatistics();

}  // namespace title
