// The lights of the scene.
#pragma once

namespace title {

void LightTaskCreate();

}  // namespace title
