/*
 * Checks that a picture which a device clears, resolves and swaps on a guest thread reaches an
 * offscreen window drawn on the test's own thread. The window is read before the swap, after it
 * with black bars, and once more stretched. One mutex and condition variable carry both messages:
 * that the swap has happened, and that the title's thread may end.
 */
#include "runtime/graphics/presenter.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <array>
#include <condition_variable>
#include <mutex>

#include "runtime/app/cvar.h"
#include "runtime/graphics/device.h"
#include "runtime/guest/thread.h"

namespace graphics {
namespace {

using Color = std::array<uint8_t, 4>;
constexpr Color kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255}, kBlack{0, 0, 0, 255};

// Rows are counted from the bottom, as glReadPixels does.
Color WindowPixel(int x, int y) {
  Color color;
  glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, color.data());
  return color;
}

TEST(Presenter, ShowsWhatAnotherThreadSwapped) {
  SDL_VideoInit("offscreen");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 4);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 5);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_Window* const window = SDL_CreateWindow("", 0, 0, 64, 64, SDL_WINDOW_OPENGL);
  const SDL_GLContext context = SDL_GL_CreateContext(window);
  ASSERT_TRUE(context);

  std::mutex mutex;
  std::condition_variable swap;
  int swaps = 0;
  Presenter presenter([&] {
    std::lock_guard lock(mutex);
    ++swaps;
    swap.notify_all();
  });
  presenter.Draw(64, 64);
  EXPECT_EQ(WindowPixel(32, 32), kBlack);

  // The picture has the shape of the title's: red, and blue in its top half.
  bool done = false;
  const guest::Thread title([&] {
    const auto device = Device::Create();
    const auto surface = Adopt(Surface::Create(32, 18, {0x18280186}));
    const auto front = Adopt(Texture::Create({.width = 32, .height = 18, .format = {0x28280106}}));
    device->SetRenderTarget(surface);
    // Clear colors have alpha in the top byte, then red, green and blue: this one is blue and
    // fills the whole picture.
    device->Clear(kClearTargets, {0xFF0000FF});
    device->Resolve(kResolveTarget0, {}, front);
    device->Clear(kClearTargets, {0xFFFF0000});
    // Red then replaces rows 9 to 17, the lower half, and blue is left in the upper one.
    device->Resolve(kResolveTarget0, Rectangle{0, 0, 32, 9}, front, {.y = 9});
    device->Swap(front);
    std::unique_lock lock(mutex);
    // Keeps the device and the front buffer alive while the other thread draws and reads the
    // window.
    swap.wait(lock, [&] { return done; });
  });
  {
    std::unique_lock lock(mutex);
    swap.wait(lock, [&] { return swaps == 1; });
  }

  presenter.Draw(64, 64);
  // The picture takes up rows 14 to 49: red to row 31, blue from row 32 on. Rows 1 and 62 lie in
  // the bars.
  EXPECT_EQ(WindowPixel(32, 62), kBlack);
  EXPECT_EQ(WindowPixel(32, 45), kBlue);
  EXPECT_EQ(WindowPixel(32, 18), kRed);
  EXPECT_EQ(WindowPixel(32, 1), kBlack);
  rex::cvar::SetFlagByName("present_letterbox", "false");
  presenter.Draw(64, 64);
  // Stretched, each half fills 32 rows, so the same two rows now show the picture.
  EXPECT_EQ(WindowPixel(32, 62), kBlue);
  EXPECT_EQ(WindowPixel(32, 1), kRed);
  EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));

  // Declared after `title`, the lock is released before the thread object is destroyed, so the
  // thread can wake up and finish.
  std::lock_guard lock(mutex);
  done = true;
  swap.notify_all();
}

}  // namespace
}  // namespace graphics
