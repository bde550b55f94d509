// The games that a new save starts with.
#pragma once

#include "title/game/scores/record_tables.h"

namespace title {

/// Those of the title's data; ours where they aren't found. Without their checksum.
RecordArea DefaultRecords();

}  // namespace title
