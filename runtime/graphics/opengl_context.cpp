/*
 * Makes OpenGL 4.5 contexts on hidden SDL windows, serialises drawing where the driver needs it,
 * and owns the names of OpenGL objects. Creating a context also finds out whether the driver draws
 * in software, and DriverLock acts on that. An OpenGlName that dies only puts its name on a shared
 * list, which DeleteAll empties on the thread that has the context.
 */
#include "runtime/graphics/opengl_context.h"

#include <SDL.h>

#include <atomic>
#include <mutex>
#include <string_view>

#include "runtime/app/log.h"

namespace graphics {

namespace {

std::atomic<bool> drawsInSoftware = false;

bool IsSoftware(std::string_view renderer) {
  return renderer.starts_with("llvmpipe") || renderer.starts_with("softpipe");
}

struct Turns {
  std::mutex draws;
  std::mutex isNext;  ///< held by the one who waits: nobody can take another turn before him
};
Turns& GetTurns() {
  static auto& turns = *new Turns;  // threads may still draw while the program ends
  return turns;
}
// How many DriverLocks this thread holds, one inside the other. Only the outermost touches the
// mutex, so Resolve can call Clear while it holds its own.
thread_local int locks = 0;

}  // namespace

// isNeeded_ keeps the answer from this moment, so the destructor matches even if a context made
// meanwhile changes the flag. While A draws, B waits for draws and holds isNext; if A lets go and
// asks again, it stops at isNext until B has its turn.
DriverLock::DriverLock() : isNeeded_(drawsInSoftware) {
  if (!isNeeded_ || locks++ > 0) return;
  std::lock_guard turn(GetTurns().isNext);
  GetTurns().draws.lock();
}
DriverLock::~DriverLock() {
  if (isNeeded_ && --locks == 0) GetTurns().draws.unlock();
}
bool DriverLock::IsNeeded() { return drawsInSoftware; }

// Leaves the caller's window and context current, whether it succeeds or not; the new context has
// to be made current separately.
std::unique_ptr<OpenGlContext> OpenGlContext::Create() {
  if (!SDL_GetCurrentVideoDriver()) SDL_VideoInit("offscreen");
  SDL_Window* const currentWindow = SDL_GL_GetCurrentWindow();
  const SDL_GLContext currentContext = SDL_GL_GetCurrentContext();

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 4);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 5);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, currentContext != nullptr);
  SDL_Window* const window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  const SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
  if (!context) {
    rex::Log("gpu").error("OpenGL 4.5 isn't available: {}", SDL_GetError());
    if (window) SDL_DestroyWindow(window);
  }
  // SDL_GL_CreateContext has made the new context current, so the name is that of its driver.
  if (context) drawsInSoftware = IsSoftware(reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
  // SDL keeps attributes for later contexts, so sharing is switched off again.
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
  SDL_GL_MakeCurrent(currentWindow, currentContext);
  return context ? std::unique_ptr<OpenGlContext>(new OpenGlContext(window, context)) : nullptr;
}

OpenGlContext::~OpenGlContext() {
  SDL_GL_DeleteContext(context_);
  SDL_DestroyWindow(window_);
}

void OpenGlContext::MakeCurrent() { SDL_GL_MakeCurrent(window_, context_); }

void OpenGlContext::LetGo() { SDL_GL_MakeCurrent(nullptr, nullptr); }

void DiscardedNames::Add(GLuint name, Delete destroy) {
  std::lock_guard lock(mutex_);
  names_.emplace_back(name, destroy);
}

// The mutex is held while the functions run, so none of them may call Add; it would wait for
// itself.
void DiscardedNames::DeleteAll() {
  std::lock_guard lock(mutex_);
  for (const auto& [name, destroy] : names_) destroy(name);
  names_.clear();
}

// Serials start at 1, which leaves 0 for an empty OpenGlName. OpenGL may give a deleted name out
// again, but a serial doesn't come back.
OpenGlName::OpenGlName(GLuint name, DiscardedNames::Delete destroy, const Discarded& discarded)
    : name_(name), destroy_(destroy), discarded_(discarded) {
  static uint64_t lastSerial = 0;  // only the thread with the context makes objects
  serial_ = ++lastSerial;
}

OpenGlName OpenGlName::Buffer(const Discarded& discarded) {
  GLuint name;
  glCreateBuffers(1, &name);
  return {name, [](GLuint buffer) { glDeleteBuffers(1, &buffer); }, discarded};
}

OpenGlName OpenGlName::Texture(const Discarded& discarded, GLenum target) {
  GLuint name;
  glCreateTextures(target, 1, &name);
  return {name, [](GLuint texture) { glDeleteTextures(1, &texture); }, discarded};
}

OpenGlName OpenGlName::VertexArray(const Discarded& discarded) {
  GLuint name;
  glCreateVertexArrays(1, &name);
  return {name, [](GLuint array) { glDeleteVertexArrays(1, &array); }, discarded};
}

OpenGlName OpenGlName::Program(const Discarded& discarded) {
  return {glCreateProgram(), [](GLuint program) { glDeleteProgram(program); }, discarded};
}

}  // namespace graphics
