// What draws for a device. This class itself takes every call and draws nothing.
#pragma once

#include <array>
#include <cstdint>

#include "runtime/graphics/device.h"

namespace graphics {

/// Keeps a resource alive.
template <class T>
class Reference {
 public:
  Reference() = default;
  Reference(T* resource) : resource_(resource) {
    if (resource_) resource_->AddReference();
  }
  Reference(const Reference& other) : Reference(other.resource_) {}
  Reference& operator=(Reference other) {
    std::swap(resource_, other.resource_);
    return *this;
  }
  ~Reference() {
    if (resource_) resource_->Release();
  }
  operator T*() const { return resource_; }
  T* operator->() const { return resource_; }

 private:
  T* resource_ = nullptr;
};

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

/// Registers of one kind of shader.
struct ConstantBank {
  alignas(32) guest::f32 registers[kShaderRegisters][4]{};
  bool changed = true;
};

/// Everything that is set on a device. The marks tell a back end where to look again.
struct DeviceState {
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

  bool renderChanged = true;  ///< render states, viewport, scissor
  bool targetsChanged = true;
  uint32_t samplersChanged = ~0u;

  void MarkAll() {
    renderChanged = targetsChanged = true;
    samplersChanged = ~0u;
    for (ConstantBank& bank : constants) bank.changed = true;
  }
};

struct DrawCall {
  Primitive primitive;
  uint32_t first, count;
  bool indexed = false;
  int32_t baseVertex = 0;
};

struct Picture;

class Backend {
 public:
  virtual ~Backend() = default;
  virtual void Acquire() {}  ///< the calling thread draws from now on
  virtual void Release() {}
  virtual void Draw(DeviceState&, const DrawCall&) {}
  virtual void Clear(DeviceState&, uint32_t /*flags*/, const ClearValues&) {}
  virtual void Resolve(DeviceState&, uint32_t /*flags*/, const Rectangle* /*source*/, const Device::ResolveDestination&,
                       const ClearValues&) {}
  virtual void CopyToPicture(Texture&, Picture&) {}
  virtual void Begin(PixelCounter&) {}
  virtual void End(PixelCounter&) {}
};

/// Null: there is no OpenGL 4.5.
std::unique_ptr<Backend> CreateOpenGlBackend();

}  // namespace graphics
