// The keyboard, for what no controller does.
#pragma once

namespace title {

void KeyboardReset();
/// Once for each update pass.
void KeyboardUpdate();

/// Whether a key went down in this update pass.
bool KeyWasPressed(char key);

}  // namespace title
