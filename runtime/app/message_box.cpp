#include "runtime/app/message_box.h"

#include <SDL_messagebox.h>

#include <cstdio>

#include "runtime/app/cvar.h"

namespace rex::ui {

static cvar::Setting<bool> messageBoxes{"message_boxes", "Window", "Show errors in a box", true};

void ShowError(const std::string& caption, const std::string& text) {
  std::fprintf(stderr, "%s\n", text.c_str());
  if (messageBoxes) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, caption.c_str(), text.c_str(), nullptr);
}

}  // namespace rex::ui
