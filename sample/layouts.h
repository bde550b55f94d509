// The layouts of the sample game's sprites, by the title's numbers: the bank, and the place in it.
#pragma once

#include "sample/sample.h"
#include "sample/sprite_writer.h"

namespace sample {

using Layouts = Parts<std::function<Layout()>>;

/// Makes them all, and writes the banks of sprites.
void WriteSprites(Folder& game);

}  // namespace sample
