#include "runtime/app/window.h"

#include <SDL.h>
#include <backends/imgui_impl_opengl3.h>
#include <backends/imgui_impl_sdl.h>
#include <epoxy/gl.h>
#include <imgui.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>

#include "runtime/app/imgui_drawer.h"
#include "runtime/app/key_binds.h"
#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/presenter.h"

namespace rex::ui {

namespace {

// Menus move at least this often; a new picture of the title ends the wait.
constexpr int kTurnMilliseconds = 33;

/// Dialogs look at the keys once in each turn, and would miss one that is pressed and released in the same. Repetitions
/// of a held key may come faster than turns do.
bool EndsTurn(const SDL_Event& event) {
  return (event.type == SDL_KEYDOWN && !event.key.repeat) || event.type == SDL_KEYUP;
}

/// A window of this size fits the screen, and a menu fits the window.
SDL_Point FitScreen(int width, int height) {
  SDL_Rect screen{0, 0, width, height};
  SDL_GetDisplayBounds(0, &screen);
  return {std::clamp(width, 320, std::max(320, screen.w)), std::clamp(height, 180, std::max(180, screen.h))};
}

template <class T>
T Check(T result, const char* what) {
  if (!result) throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
  return result;
}

}  // namespace

Window::Window(const std::string& caption, int width, int height, bool fullscreen, ImGuiDrawer& drawer)
    : drawer_(drawer) {
  Check(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "There is no display");
  // SDL falls back on a driver that shows nothing; that is for those who ask for it.
  const bool isHidden = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
  if (isHidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) throw std::runtime_error("There is no display.");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 4);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 5);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                         (fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  const SDL_Point size = FitScreen(width, height);
  window_ =
      Check(SDL_CreateWindow(caption.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y, flags),
            "The window can't be opened");
  context_ = Check(SDL_GL_CreateContext(window_), "OpenGL 4.5 is needed, which a newer graphics driver may have");
  ImGui_ImplSDL2_InitForOpenGL(window_, context_);
  ImGui_ImplOpenGL3_Init("#version 450");
}

Window::~Window() {
  ImGui_ImplOpenGL3_Shutdown();
  ImGui_ImplSDL2_Shutdown();
  SDL_GL_DeleteContext(context_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::IsFullscreen() const { return SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN; }

void Window::SetFullscreen(bool on) { SDL_SetWindowFullscreen(window_, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0); }

void Window::RequestClose() {
  SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_CLOSE}};
  SDL_PushEvent(&event);
}

void Window::HandleEvents(const std::function<void(const SDL_Event&)>& listener) {
  SDL_Event event;
  if (!SDL_WaitEventTimeout(&event, kTurnMilliseconds)) return;
  do {
    listener(event);  // first: the key that closes a menu still belongs to the menu
    HandleEvent(event);
  } while (!EndsTurn(event) && SDL_PollEvent(&event));
}

void Window::HandleEvent(const SDL_Event& event) {
  ImGui_ImplSDL2_ProcessEvent(&event);
  if (event.type == SDL_QUIT) open_ = false;
  if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_CLOSE) open_ = false;
  const bool isBind = event.type == SDL_KEYDOWN && !event.key.repeat && !drawer_.GetIO().WantTextInput;
  if (isBind) RunBinds(event.key.keysym.scancode);
}

void Window::Paint(graphics::Presenter* title) {
  const graphics::DriverLock lock;
  int width, height;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  if (title) {
    title->Draw(width, height);
  } else {
    glClear(GL_COLOR_BUFFER_BIT);
  }

  ImGui_ImplOpenGL3_NewFrame();
  ImGui_ImplSDL2_NewFrame();
  drawer_.Draw();
  ImGui_ImplOpenGL3_RenderDrawData(ImGui::GetDrawData());
  SDL_GL_SwapWindow(window_);
}

}  // namespace rex::ui
