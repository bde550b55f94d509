// What the title saves beside the players' profiles.
#pragma once

#include "title/tasks/record_tables.h"

namespace title {

/// Takes over what was saved.
void SaveLoad();
/// Saves what has changed. Once a frame.
void SaveFlush();

RecordArea SaveCopyRecordsOut();
/// Part of the next save.
void SaveCopyRecordsIn(const RecordArea& records);
/// Saves now.
void SaveBlockCommit();

}  // namespace title
