// OpenGL contexts, and the names of their objects. Names may be let go on any thread: the one that has the context
// deletes them.
#pragma once

#include <epoxy/gl.h>

#include <memory>
#include <mutex>
#include <utility>
#include <vector>

struct SDL_Window;

namespace graphics {

/// A context without a visible window. It shares its objects with the context that is current when it is made.
class OpenGlContext {
 public:
  static std::unique_ptr<OpenGlContext> Create();  ///< null: there is no OpenGL 4.5
  ~OpenGlContext();
  OpenGlContext(const OpenGlContext&) = delete;

  void MakeCurrent();
  void LetGo();  ///< another thread may take it

 private:
  OpenGlContext(SDL_Window* window, void* context) : window_(window), context_(context) {}

  SDL_Window* const window_;
  void* const context_;
};

/// Held by whoever draws. When a window is shown, drivers that draw in software look through what all contexts that
/// share objects are drawing with, even while another thread changes it; with these one thread at a time may draw.
/// Whoever waits gets the next turn. With other drivers it does nothing.
class DriverLock {
 public:
  DriverLock();
  ~DriverLock();
  DriverLock(const DriverLock&) = delete;
  static bool IsNeeded();  ///< known from the first OpenGlContext on

 private:
  const bool isNeeded_;
};

class DiscardedNames {
 public:
  using Delete = void (*)(GLuint name);
  void Add(GLuint name, Delete destroy);
  void DeleteAll();

 private:
  std::mutex mutex_;
  std::vector<std::pair<GLuint, Delete>> names_;
};

/// An OpenGL object, deleted with its owner.
class OpenGlName {
 public:
  using Discarded = std::shared_ptr<DiscardedNames>;
  static OpenGlName Buffer(const Discarded& discarded);
  static OpenGlName Texture(const Discarded& discarded, GLenum target);
  static OpenGlName VertexArray(const Discarded& discarded);
  static OpenGlName Program(const Discarded& discarded);

  OpenGlName() = default;
  OpenGlName(OpenGlName&& other) noexcept { *this = std::move(other); }
  OpenGlName& operator=(OpenGlName&& other) noexcept {
    std::swap(name_, other.name_);
    std::swap(destroy_, other.destroy_);
    std::swap(discarded_, other.discarded_);
    std::swap(serial_, other.serial_);
    return *this;
  }
  ~OpenGlName() {
    if (name_) discarded_->Add(name_, destroy_);
  }
  operator GLuint() const { return name_; }
  /// Tells objects apart that had the same name one after the other; 0: there is none.
  uint64_t Serial() const { return serial_; }

 private:
  OpenGlName(GLuint name, DiscardedNames::Delete destroy, const Discarded& discarded);

  GLuint name_ = 0;
  DiscardedNames::Delete destroy_ = nullptr;
  Discarded discarded_;
  uint64_t serial_ = 0;
};

}  // namespace graphics
