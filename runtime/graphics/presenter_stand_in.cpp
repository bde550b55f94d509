// Black until the presenter is built: its definitions take the place of these weak ones, and this file goes.
#include <epoxy/gl.h>

#include "runtime/graphics/presenter.h"

namespace graphics {

[[gnu::weak]] Presenter::Presenter(std::function<void()>) {}
[[gnu::weak]] Presenter::~Presenter() {}
[[gnu::weak]] void Presenter::Draw(int, int) { glClear(GL_COLOR_BUFFER_BIT); }

}  // namespace graphics
