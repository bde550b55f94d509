// What a message box shows: a message, and an answer or two.
#pragma once

#include "title/engine/widgets/menu_widget.h"

namespace title {

struct MessageBox {
  MenuWidget panel;
  const char* text = nullptr;   ///< null: the panel alone
  float width = 0, height = 0;  ///< of the room for the text
  bool hasChoice = false;
  int answer = 0;  ///< the one of two that is marked
};

void MessageBoxDraw(MessageBox& box);

}  // namespace title
