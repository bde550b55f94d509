// Lights, fog and sky of the stage.
#pragma once

namespace title {

void Task55Create();

}  // namespace title
