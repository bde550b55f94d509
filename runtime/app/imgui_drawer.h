// The ImGui layer: draws the dialogs that exist over the title. It needs no window: a test gives the IO its display
// size and its keys.
#pragma once

#include <atomic>
#include <vector>

struct ImGuiContext;
struct ImGuiIO;

namespace rex::ui {

class ImGuiDialog;

class ImGuiDrawer {
 public:
  ImGuiDrawer();
  ~ImGuiDrawer();  ///< deletes the dialogs that are left
  ImGuiDrawer(const ImGuiDrawer&) = delete;

  ImGuiIO& GetIO() { return io_; }
  /// Whether the mouse is over a dialog. From any thread.
  bool WantsMouse() const { return wantsMouse_; }
  /// Makes one frame of ImGui; its draw data is for the window to show. The pointer hides while the mouse rests.
  void Draw();

 private:
  friend class ImGuiDialog;

  template <class Visit>
  void ForEachDialog(Visit visit);

  ImGuiContext* const context_;
  ImGuiIO& io_;
  std::vector<ImGuiDialog*> dialogs_;
  std::atomic<bool> wantsMouse_ = false;
  float pointerTime_ = 0;  ///< seconds that the mouse pointer is still shown
};

/// Something drawn over the title every frame while it exists. Made with `new`: who made it may delete it, or Close it.
class ImGuiDialog {
 public:
  explicit ImGuiDialog(ImGuiDrawer* drawer);
  virtual ~ImGuiDialog();
  ImGuiDialog(const ImGuiDialog&) = delete;

  /// Ends the dialog after the current frame: the drawer calls OnClose, then deletes it.
  void Close() { closing_ = true; }

 protected:
  /// Of the dialogs that take the keys only those of the highest rank are shown. 0: it takes none, and is always shown.
  virtual int KeyRank() const { return 0; }
  virtual void OnClose() {}
  virtual void OnDraw(ImGuiIO& io) = 0;

 private:
  friend class ImGuiDrawer;

  ImGuiDrawer* const drawer_;
  bool closing_ = false;
};

}  // namespace rex::ui
