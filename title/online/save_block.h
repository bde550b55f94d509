// What the title saves beside the players' profiles.
#pragma once

#include "title/tasks/record_tables.h"

namespace title {

RecordArea SaveCopyRecordsOut();
/// Part of the next save.
void SaveCopyRecordsIn(const RecordArea& records);
/// Saves now.
void SaveBlockCommit();

}  // namespace title
