#include "runtime/app/message_box.h"

#include <SDL_keyboard.h>
#include <SDL_messagebox.h>

#include <cstdio>

#include "runtime/app/cvar.h"

namespace rex::ui {

static cvar::Setting<bool> messageBoxes{"message_boxes", "Window", "Show errors in a box", true};

/// The box is as wide as its longest line.
static std::string Wrap(std::string text) {
  constexpr size_t kColumns = 80;
  size_t line = 0, space = 0;
  for (size_t at = 0; at < text.size(); ++at) {
    if (text[at] == ' ') space = at;
    if (text[at] == '\n') line = at + 1;
    if (at - line < kColumns || space <= line) continue;
    text[space] = '\n';
    line = space + 1;
  }
  return text;
}

void ShowError(const std::string& caption, const std::string& text) {
  std::fprintf(stderr, "%s\n", text.c_str());
  if (!messageBoxes) return;
  SDL_Window* const game = SDL_GetKeyboardFocus();  // else the box may open behind it while it fills the screen
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, caption.c_str(), Wrap(text).c_str(), game);
}

}  // namespace rex::ui
