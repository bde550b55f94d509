// What draws for a device. This class itself takes every call and draws nothing.
#pragma once

#include <array>
#include <cstdint>

#include "runtime/graphics/device.h"

namespace graphics {

struct StreamSource {
  Reference<VertexBuffer> buffer;
  uint32_t offset = 0, stride = 0;
};

template <class State>
using StateWords = std::array<uint32_t, size_t(State::Count)>;

struct Sampler {
  Reference<Texture> texture;
  StateWords<SamplerState> states{};
};

struct ConstantRegister {
  guest::f32 components[4];
};

/// Registers of one kind of shader.
struct ConstantBank {
  std::array<ConstantRegister, kShaderRegisters> registers{};
  bool changed = true;
};

/// Marks of `renderChanged` beside those of the render states.
constexpr uint32_t kViewportChanged = 1u << 30, kScissorChanged = 1u << 31;
constexpr uint32_t RenderMark(RenderState state) { return 1u << int(state); }

/// Everything that is set on a device; at first it draws plainly. The marks tell a back end where to look again.
struct DeviceState {
  DeviceState() {
    render[size_t(RenderState::BlendControl)] = kNoBlending;
    render[size_t(RenderState::ColorWrite)] = kWriteAll;
  }

  StateWords<RenderState> render{};
  Viewport viewport{};
  Rectangle scissor{};
  Reference<Surface> renderTarget, depthStencil;
  std::array<Sampler, kSamplers> samplers;
  std::array<StreamSource, kStreams> streams;
  Reference<IndexBuffer> indices;
  Reference<VertexDeclaration> declaration;
  Reference<Shader> vertexShader, pixelShader;
  ConstantBank constants[2];  ///< by ShaderKind

  uint32_t renderChanged = ~0u;
  bool targetsChanged = true;
  uint32_t samplersChanged = ~0u;

  void MarkAll() {
    renderChanged = samplersChanged = ~0u;
    targetsChanged = true;
    for (ConstantBank& bank : constants) bank.changed = true;
  }
};

struct DrawCall {
  Primitive primitive;
  uint32_t first, count;
  bool indexed = false;
  int32_t baseVertex = 0;
};

/// A picture on its way from the device to the window.
struct Picture {
  std::unique_ptr<HostObject> host;
};

class Backend {
 public:
  virtual ~Backend() = default;
  virtual void Acquire() {}  ///< the calling thread draws from now on
  virtual void Release() {}
  virtual void Draw(DeviceState&, const DrawCall&) {}
  virtual void Clear(DeviceState&, uint32_t /*flags*/, const ClearValues&) {}
  virtual void Resolve(DeviceState&, uint32_t /*flags*/, const std::optional<Rectangle>& /*source*/, Texture&,
                       const TexturePlace&, const ClearValues&) {}
  virtual void CreateOcclusionQueries(std::span<uint32_t> /*queries*/) {}
  /// Copies the front buffer to a picture that isn't shown.
  virtual void FinishFrame(DeviceState&, Texture& /*frontBuffer*/, Picture&) {}
};

/// Null: there is no OpenGL 4.5.
std::unique_ptr<Backend> CreateOpenGlBackend();

}  // namespace graphics
