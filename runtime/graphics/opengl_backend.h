// The device over OpenGL 4.5.
#pragma once

#include "runtime/graphics/backend.h"
#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/opengl_geometry.h"
#include "runtime/graphics/opengl_programs.h"
#include "runtime/graphics/opengl_samplers.h"
#include "runtime/graphics/opengl_stream.h"

namespace graphics {

/// A picture on its way to the window. Each side waits for the other's fence before it touches the image.
struct OpenGlPicture : HostObject {
  OpenGlName texture;
  GLint width = 0, height = 0;
  GLsync drawn = nullptr, shown = nullptr;
};

/// Makes OpenGL wait for the fence, not the thread.
void AwaitFence(GLsync& fence);

/// Makes the context for the next device, which shares its objects with the one that is current.
void PrepareOpenGlContext();

class OpenGlBackend final : public Backend {
 public:
  /// The context is current.
  explicit OpenGlBackend(std::unique_ptr<OpenGlContext> context);

  void Acquire() override {
    const DriverLock lock;
    context_->MakeCurrent();
  }
  void Release() override {
    const DriverLock lock;
    context_->LetGo();
  }
  void Draw(DeviceState& state, const DrawCall& call) override;
  void Clear(DeviceState& state, uint32_t flags, const ClearValues& values) override;
  void Resolve(DeviceState& state, uint32_t flags, const std::optional<Rectangle>& source, Texture& texture,
               const TexturePlace& place, const ClearValues& clear) override;
  void CreateOcclusionQueries(std::span<uint32_t> queries) override {
    const DriverLock lock;
    glCreateQueries(GL_SAMPLES_PASSED, GLsizei(queries.size()), queries.data());
  }
  void FinishFrame(DeviceState& state, Texture& frontBuffer, Picture& picture) override;

 private:
  void ApplyTargets(DeviceState& state);
  void ApplyRenderStates(DeviceState& state);
  void ApplyBlending(const DeviceState& state);
  /// Lets clears and copies reach every pixel. The next draw puts the masks back.
  void LiftMasks(DeviceState& state);
  /// When it returns, at most two frames are still being drawn.
  void AwaitOldFrames();

  const std::unique_ptr<OpenGlContext> context_;
  const OpenGlName::Discarded discarded_;
  const uint32_t scale_;  // pixels of ours for each of the title's, each way
  StreamBuffer stream_;
  OpenGlGeometry geometry_;
  OpenGlPrograms programs_;
  OpenGlSamplers samplers_;
  GLuint targets_, copyFrom_, copyTo_, copyDepthTo_;  // framebuffers
  std::array<GLsync, 2> frames_{};                    // ends of the last two
  bool lacksDeclaration_ = false;                     // and the log says so
};

}  // namespace graphics
