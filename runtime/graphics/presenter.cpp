/*
 * Shows the title's front buffer in the window. Draw() blackens the window, then borrows the shown
 * picture from the display, waits for the fence of its drawing and blits it to its place. It
 * leaves a fence of its own in the picture, which tells when the window's copy is done. The
 * constructor registers the listener for swaps and the destructor takes it away.
 */
#include "runtime/graphics/presenter.h"

#include <SDL_video.h>

#include <algorithm>

#include "runtime/app/cvar.h"
#include "runtime/graphics/display.h"
#include "runtime/graphics/opengl_backend.h"

namespace graphics {

namespace {

const rex::cvar::Setting<bool> vsync{"vsync", "GPU", "Wait for the monitor refresh; off can tear", true};
const rex::cvar::Setting<bool> letterbox{"present_letterbox", "GPU", "Keep 16:9, with black bars on other windows",
                                         true};

/// The largest part of the window with the picture's shape, in its middle.
Rectangle FitPicture(int width, int height, const OpenGlPicture& picture) {
  if (!letterbox) return {0, 0, width, height};
  // The tighter direction decides: a picture of 32 by 18 in a window of 64 by 64 gets the smaller
  // of 2 and 3.56, so it covers 64 by 36 with 14 rows free on either side.
  const float scale = std::min(float(width) / float(picture.width), float(height) / float(picture.height));
  const int fittedWidth = int(float(picture.width) * scale + 0.5f);
  const int fittedHeight = int(float(picture.height) * scale + 0.5f);
  const int left = (width - fittedWidth) / 2, top = (height - fittedHeight) / 2;
  return {left, top, left + fittedWidth, top + fittedHeight};
}

}  // namespace

Presenter::Presenter(std::function<void()> swapped) {
  PrepareOpenGlContext();
  // Framebuffers aren't shared between contexts, so this one is good only in the context that is
  // current here.
  glCreateFramebuffers(1, &framebuffer_);
  Display::Get().SetSwapListener(std::move(swapped));
}

Presenter::~Presenter() {
  Display::Get().SetSwapListener({});
  glDeleteFramebuffers(1, &framebuffer_);
}

void Presenter::Draw(int width, int height) {
  // `waits_` is empty at first and so differs from either value: the first call always sets the
  // interval.
  if (const bool wait = vsync; std::exchange(waits_, wait) != wait) SDL_GL_SetSwapInterval(wait);
  // A scissor left on by other drawing would cut off both the clear and the blit.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  Display::Get().UseShownPicture([&](Picture* shown) {
    if (!shown || !shown->host) return;
    auto& picture = static_cast<OpenGlPicture&>(*shown->host);
    AwaitFence(picture.drawn);
    glNamedFramebufferTexture(framebuffer_, GL_COLOR_ATTACHMENT0, picture.texture, 0);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_);
    const Rectangle place = FitPicture(width, height, picture);
    // The window's rows are counted from the bottom.
    glBlitFramebuffer(0, 0, picture.width, picture.height, place.left, height - place.top, place.right,
                      height - place.bottom, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    if (picture.shown) glDeleteSync(picture.shown);
    picture.shown = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    // Another context can wait for the fence in vain as long as the commands before it haven't
    // been flushed.
    glFlush();
  });
}

}  // namespace graphics
