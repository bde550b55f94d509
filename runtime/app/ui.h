// The window, its ImGui layer and its key binds. Everything here belongs to the UI thread unless it says otherwise.
#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

struct ImGuiContext;
struct ImGuiIO;
struct SDL_Window;

namespace rex::ui {

/// The UI thread's queue and the wish to end its loop.
class WindowedAppContext {
 public:
  /// Runs the callback later on the UI thread. From any thread.
  void CallInUIThreadDeferred(std::function<void()> callback);
  /// Ends the loop after the current turn. From any thread.
  void RequestQuit();

  void RunDeferredCalls();
  bool QuitRequested() const { return quitRequested_; }

 private:
  std::mutex mutex_;
  std::vector<std::function<void()>> deferred_;
  std::atomic<bool> quitRequested_ = false;
};

class ImGuiDialog;

/// The ImGui layer: draws the dialogs that exist. It needs no window: a test gives the IO its display size and keys.
class ImGuiDrawer {
 public:
  ImGuiDrawer();
  ~ImGuiDrawer();  ///< deletes the dialogs that are left
  ImGuiDrawer(const ImGuiDrawer&) = delete;

  ImGuiIO& GetIO();
  bool HasDialogs() const { return !dialogs_.empty(); }
  /// One frame of ImGui, without showing it.
  void Draw();

 private:
  friend class ImGuiDialog;

  ImGuiContext* context_;
  std::vector<ImGuiDialog*> dialogs_;
};

/// Something drawn over the title every frame while it exists. Made with `new`: Close deletes it.
class ImGuiDialog {
 public:
  explicit ImGuiDialog(ImGuiDrawer* drawer);
  virtual ~ImGuiDialog();
  ImGuiDialog(const ImGuiDialog&) = delete;

  /// Ends the dialog after the current frame: the drawer calls OnClose, then deletes it.
  void Close() { closing_ = true; }

 protected:
  virtual void OnClose() {}
  virtual void OnDraw(ImGuiIO& io) = 0;

 private:
  friend class ImGuiDrawer;

  ImGuiDrawer* drawer_;
  bool closing_ = false;
};

class Window {
 public:
  Window(const std::string& caption, int width, int height, bool fullscreen);
  ~Window();
  Window(const Window&) = delete;

  bool IsOpen() const { return open_; }
  bool IsFullscreen() const;
  void SetFullscreen(bool on);
  /// Asks the window to close, as its close button does.
  void RequestClose();

 private:
  SDL_Window* window_;
  bool open_ = true;
};

/// Calls back on the UI thread when the key is pressed. The key is a setting with the bind's name.
void RegisterBind(const std::string& name, const std::string& defaultKey, const std::string& description,
                  std::function<void()> callback);

/// A modal message box without an owner, and the text on the standard error stream. From any thread; works before there
/// is a window. Without a display, or with the setting `message_boxes` off, only the text.
void ShowError(const std::string& caption, const std::string& text);

}  // namespace rex::ui
