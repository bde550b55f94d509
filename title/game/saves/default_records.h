// The games that a new save starts with.
#pragma once

#include "title/game/scores/record_tables.h"

namespace title {

/// From the title's data; built-in ones if they aren't found there. Without a checksum.
RecordArea DefaultRecords();

}  // namespace title
