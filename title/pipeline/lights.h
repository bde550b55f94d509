// The lights of the scene.
#pragma once

namespace title {

void LightTaskCreate();

/// Lights all that is drawn from now on.
void LightSelect(int light);
void LightSelectPush();
void LightSelectPop();

}  // namespace title
