// Effects on the whole picture.
#pragma once

namespace title {

void ScreenFxTaskCreate();

}  // namespace title
