// The graphics device: a state machine that one thread at a time owns. What is set holds for the draws that follow.
//
// Conventions: pixels are counted from the top left corner, whose pixel's center is (0.5, 0.5); clip space has y
// upwards and z from 0 (near) to w. A surface holds a whole picture, so nothing is drawn in tiles; the host shares out
// shader registers and keeps its caches in order by itself.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <thread>

#include "runtime/graphics/resources.h"
#include "runtime/graphics/state.h"

namespace graphics {

enum class DeviceKind : uint32_t {
  Drawing = 1,
  Recording = 2,  ///< takes the same calls and keeps them for Drawing devices
};

struct Rectangle {
  int32_t left, top, right, bottom;  ///< right and bottom lie outside
};

struct Viewport {
  uint32_t x, y, width, height;
  float minimumDepth = 0, maximumDepth = 1;
};

/// Counters of the display, at a steady 60 Hz whatever the monitor does.
struct DisplayCounters {
  uint32_t verticalBlanks;
  uint32_t swaps;  ///< swaps that have been shown
};

struct ClearValues {
  uint32_t color = 0;  ///< 0xAARRGGBB
  float depth = 1;
  uint32_t stencil = 0;
};

/// Where a copied rectangle's top left corner goes.
struct TexturePlace {
  int32_t x = 0, y = 0;
  uint32_t level = 0, face = 0;
};

constexpr unsigned kStreams = 16;
constexpr unsigned kSamplers = 16;

class Backend;
struct DeviceState;

class Device {
 public:
  /// The calling thread owns the new device. Null: this machine's OpenGL can't carry it.
  static std::unique_ptr<Device> Create(DeviceKind kind = DeviceKind::Drawing);
  ~Device();
  Device(const Device&) = delete;

  /// Every other call belongs to the owner. Acquiring waits while another thread owns the device. A recording device
  /// has no owner: whoever owns the one it records for may use it.
  void AcquireOwnership();
  void ReleaseOwnership();

  template <class Value>
  void SetRenderState(RenderState state, Value value) {
    SetRenderWord(state, StateWord(value));
  }
  void SetViewport(const Viewport& viewport);
  void SetScissor(const Rectangle& rectangle);

  void SetTexture(unsigned sampler, Texture* texture);
  Texture* GetTexture(unsigned sampler) const;
  template <class Value>
  void SetSamplerState(unsigned sampler, SamplerState state, Value value) {
    SetSamplerWord(sampler, state, StateWord(value));
  }

  void SetVertexShader(Shader* shader);
  void SetPixelShader(Shader* shader);
  /// Constants are registers of four floats, big-endian as in the title's records.
  void SetConstants(ShaderKind kind, unsigned firstRegister, const void* values, unsigned count);
  /// Room for `count` registers, to be filled before the next call.
  guest::f32* WriteConstants(ShaderKind kind, unsigned firstRegister, unsigned count);

  void SetVertexDeclaration(VertexDeclaration* declaration);
  void SetVertexFormat(uint32_t vertexFormat);  ///< the declaration that these VertexFormat bits stand for
  /// Stride 0: every vertex reads the same bytes.
  void SetStreamSource(unsigned stream, VertexBuffer* buffer, uint32_t offset, uint32_t stride);
  void SetIndices(IndexBuffer* indices);
  void Draw(Primitive primitive, uint32_t firstVertex, uint32_t vertexCount);
  void DrawIndexed(Primitive primitive, int32_t baseVertex, uint32_t firstIndex, uint32_t indexCount);

  void SetRenderTarget(Surface* surface);
  void SetDepthStencil(Surface* surface);
  /// Clears the whole surfaces, whatever the viewport, scissor and write masks are.
  void Clear(uint32_t flags, const ClearValues& values);

  /// Copies a rectangle of the render target or of the depth-stencil surface, or all of it, into a texture.
  void Resolve(uint32_t flags, const std::optional<Rectangle>& source, Texture* texture, const TexturePlace& place = {},
               const ClearValues& clear = {});

  /// Fills in the names of new queries, which count the pixels that are seen of draws.
  void CreateOcclusionQueries(std::span<uint32_t> queries);

  /// Shows the texture from the next vertical blank on. Waits while two swaps are outstanding.
  void Swap(Texture* frontBuffer);
  /// Waits until every swap has been shown.
  void WaitForSwaps();
  /// Called at every vertical blank, on a thread of its own.
  void SetVerticalBlankCallback(std::function<void(const DisplayCounters&)> callback);

  /// Recording devices: End returns what was called since Begin.
  void BeginCommandBuffer();
  CommandBuffer* EndCommandBuffer();
  /// Calls it all again. What the commands don't set is as it is now, and the color channels written now stay the only
  /// ones; afterwards the device's state is as it was before.
  void Run(CommandBuffer* commands);

 private:
  Device(DeviceKind kind, std::unique_ptr<Backend> backend);
  void SetRenderWord(RenderState state, uint32_t value);
  void SetSamplerWord(unsigned sampler, SamplerState state, uint32_t value);
  template <class... Parameters, class... Arguments>
  void Record(void (Device::*call)(Parameters...), const Arguments&... arguments);

  const DeviceKind kind_;
  const std::unique_ptr<Backend> backend_;
  const std::unique_ptr<DeviceState> state_;
  CommandBuffer* recording_ = nullptr;                             ///< null: calls aren't recorded
  bool isRunning_ = false;                                         ///< a command buffer
  std::map<uint32_t, Reference<VertexDeclaration>> declarations_;  ///< by vertex format

  std::mutex mutex_;
  std::condition_variable released_;
  std::thread::id owner_;
};

/// For tests and for benchmarks of what stands above: devices created from now on take every call and draw nothing.
void UseNoRasterizer(bool on = true);

}  // namespace graphics
