/*
 * Does nothing when system data is to be loaded or released.
 */
#include <initializer_list>

#include "title/families/render_passes.h"
#include "title/transform/draw2d_system.h"
#include "title/transform/system_load.h"

namespace title {

void SysLoadTaskCreate() {}
void SysSharedDataRelease() {}

}  // namespace title
