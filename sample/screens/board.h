// The table of records.
#pragma once

#include "sample/writers/sprite_writer.h"

namespace sample {

/// The number of a row, from where its plate says on.
Animation MakeBoardPlace(int place);

}  // namespace sample
