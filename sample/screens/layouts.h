// The layouts of the sample game's sprites.
#pragma once

#include "sample/sample.h"
#include "sample/writers/sprite_writer.h"
#include "title/engine/sprites/layouts.h"

namespace sample {

using Layouts = Parts<std::function<Layout()>, title::Layout>;

/// Makes them all, and writes the banks of sprites.
void WriteSprites(Folder& game);

}  // namespace sample
