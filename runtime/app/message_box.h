// Messages that end the program or need an answer before it goes on.
#pragma once

#include <string>

namespace rex::ui {

/// A modal box without an owner, and the text on the standard error stream. From any thread; works before there is a
/// window. Only the text where there is no display or the setting `message_boxes` is off.
void ShowError(const std::string& caption, const std::string& text);

}  // namespace rex::ui
