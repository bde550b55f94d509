// The games that a new save starts with.
#pragma once

#include "title/game/scores/record_tables.h"

namespace title {

/// Without their checksum.
RecordArea DefaultRecords();

}  // namespace title
