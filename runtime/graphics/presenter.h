// The way of the title's picture to the window: the device draws and swaps on the title's thread, the UI thread shows
// the front buffer swapped last and draws its menus over it.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

namespace graphics {

class Presenter {
 public:
  /// On the UI thread, with the window's context current and before the title starts: makes the device's context, which
  /// shares its objects with the window's. `swapped` is called from the device's thread after each swap.
  explicit Presenter(std::function<void()> swapped);
  ~Presenter();
  Presenter(const Presenter&) = delete;

  /// Fills the current framebuffer of this size with the last front buffer, letterboxed as the settings say; black
  /// while there is none.
  void Draw(int width, int height);

 private:
  uint32_t framebuffer_ = 0;
  std::optional<bool> waits_;  ///< for the monitor; unknown before the first picture
};

}  // namespace graphics
