#include "title/screens/screen_manager.h"

namespace title {

void ScreenManagerStep() {}
void ScreenManagerUpdateAll() {}
void ScreenManagerDrawAll() {}
void ScreenCloseAll() {}
bool ScreenAnyClosing() { return false; }
void ScreenManagerReset() {}

}  // namespace title
