// The window, its ImGui layer and its key binds. Everything here belongs to the UI thread unless it says otherwise.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

struct ImGuiIO;
union SDL_Event;

namespace rex::ui {

/// The UI thread's loop and its queue.
class WindowedAppContext {
 public:
  virtual ~WindowedAppContext() = default;
  /// Runs the callback later on the UI thread. From any thread.
  virtual void CallInUIThreadDeferred(std::function<void()> callback) = 0;
  /// Ends the loop after the current turn. From any thread.
  virtual void RequestQuit() = 0;
};

class WindowListener {
 public:
  virtual ~WindowListener() = default;
  virtual void OnClosing() {}
  virtual void OnFocus(bool /*gained*/) {}
};

class WindowInputListener {
 public:
  virtual ~WindowInputListener() = default;
  /// True: the event is used up.
  virtual bool OnEvent(const SDL_Event&) { return false; }
};

class Window {
 public:
  virtual ~Window() = default;
  virtual bool IsOpen() const = 0;
  virtual bool IsFullscreen() const = 0;
  virtual void SetFullscreen(bool on) = 0;
  /// Asks the window to close, as its close button does.
  virtual void RequestClose() = 0;
};

class ImGuiDialog;

class ImGuiDrawer {
 public:
  virtual ~ImGuiDrawer() = default;
  virtual ImGuiIO& GetIO() = 0;
  virtual void AddDialog(ImGuiDialog* dialog) = 0;
  virtual void RemoveDialog(ImGuiDialog* dialog) = 0;
};

/// Something drawn over the title every frame while it exists.
class ImGuiDialog {
 public:
  explicit ImGuiDialog(ImGuiDrawer* drawer);
  virtual ~ImGuiDialog();
  ImGuiDialog(const ImGuiDialog&) = delete;

  /// Ends the dialog after the current frame: the drawer calls OnClose, then deletes it.
  void Close() { closing_ = true; }
  bool IsClosing() const { return closing_; }

  virtual void OnClose() {}
  virtual void OnDraw(ImGuiIO& io) = 0;

 private:
  ImGuiDrawer* drawer_;
  bool closing_ = false;
};

/// Calls back on the UI thread when the key is pressed. The key is a setting with the bind's name.
void RegisterBind(const std::string& name, const std::string& defaultKey, const std::string& description,
                  std::function<void()> callback);

/// A modal message box without an owner. From any thread; works before there is a window.
void ShowError(const std::string& caption, const std::string& text);

}  // namespace rex::ui
