// The renderer as the title calls it.
#pragma once

#include "title/render/command_lists.h"
#include "title/render/frame.h"
#include "title/render/framebuffers.h"
#include "title/render/programs.h"
#include "title/render/view_transforms.h"

namespace title {

void GfxClearColor(float red, float green, float blue, float alpha);

}  // namespace title
