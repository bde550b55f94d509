// The file that holds the title's texts in one language.
#pragma once

#include "title/engine/files/loaded_file.h"

namespace title {

/// Big-endian: where each text begins, and a 0 behind the last one.
bool StrTableConvert(LoadedFile& file);

}  // namespace title
