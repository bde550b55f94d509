// The program's window: shows the title's picture with the ImGui layer over it.
#pragma once

#include <functional>
#include <string>

struct SDL_Window;
union SDL_Event;

namespace graphics {
class Presenter;
}

namespace rex::ui {

class ImGuiDrawer;

class Window {
 public:
  /// Makes the calling thread the UI thread, and the window's OpenGL context its own. A size that doesn't fit the
  /// screen is changed. Throws std::runtime_error when the machine can't show it.
  Window(const std::string& caption, int width, int height, bool fullscreen, ImGuiDrawer& drawer);
  ~Window();
  Window(const Window&) = delete;

  bool IsOpen() const { return open_; }
  bool IsFullscreen() const;
  void SetFullscreen(bool on);
  /// Asks the window to close, as its close button does.
  void RequestClose();

  /// Waits a moment for events. The listener and the ImGui layer get them all, key binds those that aren't typed text.
  void HandleEvents(const std::function<void(const SDL_Event&)>& listener);
  /// Shows the title's last picture, or black where nothing draws the title, and the dialogs over it.
  void Paint(graphics::Presenter* title);

 private:
  void HandleEvent(const SDL_Event& event);

  ImGuiDrawer& drawer_;
  SDL_Window* window_;
  void* context_;
  bool open_ = true;
};

}  // namespace rex::ui
