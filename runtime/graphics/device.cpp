/*
 * Keeps what is set on a device in a DeviceState and hands it to the back end with each draw,
 * clear and resolve. Setters store the value, and many raise a mark that tells the back end where
 * to look again. While a command buffer is open, calls are also recorded as closures, and Run
 * plays these back through the same methods on the device that it is called on. A mutex and an
 * owner's thread id pass a drawing device from thread to thread.
 */
#include "runtime/graphics/device.h"

#include <cassert>
#include <cstring>

#include "runtime/graphics/backend.h"
#include "runtime/graphics/display.h"

namespace graphics {

namespace {

bool noRasterizer = false;

/// An argument as recorded calls hold it.
template <class T>
T Keep(const T& value) {
  return value;
}
// Resources are kept by Reference, so that a recorded call still has them after its caller has let
// go.
template <std::derived_from<Resource> T>
Reference<T> Keep(T* resource) {
  return resource;
}

}  // namespace

void UseNoRasterizer(bool on) { noRasterizer = on; }

std::unique_ptr<Device> Device::Create(DeviceKind kind) {
  const bool draws = kind == DeviceKind::Drawing && !noRasterizer;
  // Null can come only from CreateOpenGlBackend. The plain Backend needs no OpenGL, which is why
  // recording devices work without it.
  std::unique_ptr<Backend> backend = draws ? CreateOpenGlBackend() : std::make_unique<Backend>();
  return backend ? std::unique_ptr<Device>(new Device(kind, std::move(backend))) : nullptr;
}

Device::Device(DeviceKind kind, std::unique_ptr<Backend> backend)
    : kind_(kind), backend_(std::move(backend)), state_(std::make_unique<DeviceState>()) {
  AcquireOwnership();
  if (kind_ == DeviceKind::Drawing) Display::Get().TurnOn();
}

Device::~Device() {
  if (kind_ == DeviceKind::Drawing) Display::Get().TurnOff();
}

// The member pointer fixes the parameter types; at replay the kept values turn back into them, a
// Reference into its raw pointer for example.
template <class... Parameters, class... Arguments>
void Device::Record(void (Device::*call)(Parameters...), const Arguments&... arguments) {
  if (!recording_) return;
  recording_->calls.push_back([call, ... kept = Keep(arguments)](Device& device) { (device.*call)(kept...); });
}

void Device::AcquireOwnership() {
  if (kind_ == DeviceKind::Recording) return;
  std::unique_lock lock(mutex_);
  const std::thread::id caller = std::this_thread::get_id();
  // The owner passes without waiting. Acquisitions aren't counted, so a single release frees the
  // device however often it was acquired.
  released_.wait(lock, [&] { return owner_ == std::thread::id() || owner_ == caller; });
  owner_ = caller;
  backend_->Acquire();
}

void Device::ReleaseOwnership() {
  if (kind_ == DeviceKind::Recording) return;
  std::lock_guard lock(mutex_);
  // The back end lets go before the owner is cleared, both under the lock, so the next thread's
  // Acquire can't come before this Release.
  backend_->Release();
  owner_ = {};
  released_.notify_one();
}

void Device::SetRenderWord(RenderState state, uint32_t value) {
  Record(&Device::SetRenderWord, state, value);
  // A buffer that asks for kWriteAll, run on a device that writes only blue, still writes only
  // blue.
  if (isRunning_ && state == RenderState::ColorWrite) return;
  uint32_t& word = state_->render[size_t(state)];
  // Recording is done by now, so even a value that the recorder already has reaches the device
  // that runs the buffer.
  if (word == value) return;
  word = value;
  state_->renderChanged |= RenderMark(state);
}

void Device::SetViewport(const Viewport& viewport) {
  Record(&Device::SetViewport, viewport);
  state_->viewport = viewport;
  state_->renderChanged |= kViewportChanged;
}

void Device::SetScissor(const Rectangle& rectangle) {
  Record(&Device::SetScissor, rectangle);
  state_->scissor = rectangle;
  state_->renderChanged |= kScissorChanged;
}

void Device::SetTexture(unsigned sampler, Texture* texture) {
  Record(&Device::SetTexture, sampler, texture);
  state_->samplers[sampler].texture = texture;
  state_->samplersChanged |= 1u << sampler;
}

Texture* Device::GetTexture(unsigned sampler) const { return state_->samplers[sampler].texture; }

void Device::SetSamplerWord(unsigned sampler, SamplerState state, uint32_t value) {
  Record(&Device::SetSamplerWord, sampler, state, value);
  state_->samplers[sampler].states[size_t(state)] = value;
  state_->samplersChanged |= 1u << sampler;
}

void Device::SetVertexShader(Shader* shader) {
  Record(&Device::SetVertexShader, shader);
  state_->vertexShader = shader;
}

void Device::SetPixelShader(Shader* shader) {
  Record(&Device::SetPixelShader, shader);
  state_->pixelShader = shader;
}

void Device::SetConstants(ShaderKind kind, unsigned firstRegister, const void* values, unsigned count) {
  // WriteConstants does the recording, so there is no Record here.
  std::memcpy(WriteConstants(kind, firstRegister, count), values, count * sizeof(ConstantRegister));
}

// Returns the bank itself or, while recording, an array that the recorded closure shares. The
// closure reads the array only at replay, so what the caller fills in after the return is part of
// the recording. The recorder's own bank stays as it is.
guest::f32* Device::WriteConstants(ShaderKind kind, unsigned firstRegister, unsigned count) {
  assert(firstRegister + count <= kShaderRegisters);
  if (recording_) {
    const std::shared_ptr<ConstantRegister[]> values(new ConstantRegister[count]);
    recording_->calls.push_back([=](Device& device) { device.SetConstants(kind, firstRegister, values.get(), count); });
    return values[0].components;
  }
  ConstantBank& bank = state_->constants[int(kind)];
  bank.changed = true;
  return bank.registers[firstRegister].components;
}

void Device::SetVertexDeclaration(VertexDeclaration* declaration) {
  Record(&Device::SetVertexDeclaration, declaration);
  state_->declaration = declaration;
}

void Device::SetVertexFormat(uint32_t vertexFormat) {
  Reference<VertexDeclaration>& declaration = declarations_[vertexFormat];
  // Made at the first use of these bits, then kept as long as the device. Only the declaration is
  // recorded, so a replay doesn't look up the bits.
  if (!declaration) declaration = Adopt(VertexDeclaration::Create(vertexFormat));
  SetVertexDeclaration(declaration);
}

void Device::SetStreamSource(unsigned stream, VertexBuffer* buffer, uint32_t offset, uint32_t stride) {
  Record(&Device::SetStreamSource, stream, buffer, offset, stride);
  StreamSource& source = state_->streams[stream];
  if (source.buffer != buffer) source.buffer = buffer;
  source.offset = offset;
  source.stride = stride;
}

void Device::SetIndices(IndexBuffer* indices) {
  Record(&Device::SetIndices, indices);
  state_->indices = indices;
}

void Device::Draw(Primitive primitive, uint32_t firstVertex, uint32_t vertexCount) {
  Record(&Device::Draw, primitive, firstVertex, vertexCount);
  // On a recording device this reaches the plain Backend and draws nothing.
  backend_->Draw(*state_, {primitive, firstVertex, vertexCount});
}

void Device::DrawIndexed(Primitive primitive, int32_t baseVertex, uint32_t firstIndex, uint32_t indexCount) {
  Record(&Device::DrawIndexed, primitive, baseVertex, firstIndex, indexCount);
  backend_->Draw(*state_, {primitive, firstIndex, indexCount, true, baseVertex});
}

void Device::SetRenderTarget(Surface* surface) {
  Record(&Device::SetRenderTarget, surface);
  state_->renderTarget = surface;
  state_->targetsChanged = true;
}

void Device::SetDepthStencil(Surface* surface) {
  Record(&Device::SetDepthStencil, surface);
  state_->depthStencil = surface;
  state_->targetsChanged = true;
}

void Device::Clear(uint32_t flags, const ClearValues& values) {
  Record(&Device::Clear, flags, values);
  backend_->Clear(*state_, flags, values);
}

void Device::Resolve(uint32_t flags, const std::optional<Rectangle>& source, Texture* texture,
                     const TexturePlace& place, const ClearValues& clear) {
  Record(&Device::Resolve, flags, source, texture, place, clear);
  backend_->Resolve(*state_, flags, source, *texture, place, clear);
}

void Device::CreateOcclusionQueries(std::span<uint32_t> queries) { backend_->CreateOcclusionQueries(queries); }

// Isn't recorded. The display lends a picture, the back end copies the front buffer into it, and
// the display gets it back only when it is finished.
void Device::Swap(Texture* frontBuffer) {
  Picture& picture = Display::Get().NextPicture();
  backend_->FinishFrame(*state_, *frontBuffer, picture);
  Display::Get().Swap(picture);
}

void Device::WaitForSwaps() { Display::Get().WaitForSwaps(); }

void Device::SetVerticalBlankCallback(std::function<void(const DisplayCounters&)> callback) {
  Display::Get().SetVerticalBlankCallback(std::move(callback));
}

void Device::BeginCommandBuffer() { recording_ = new CommandBuffer; }

// The caller takes over the buffer's reference and has to adopt it. The null left behind ends the
// recording.
CommandBuffer* Device::EndCommandBuffer() { return std::exchange(recording_, nullptr); }

void Device::Run(CommandBuffer* commands) {
  // A full copy, whose References keep the bound resources alive while the commands bind others.
  const DeviceState before = *state_;
  isRunning_ = true;
  for (const auto& call : commands->calls) call(*this);
  isRunning_ = false;
  *state_ = before;
  // The restored marks date from before the commands, but the back end has followed the commands'
  // state since, so it must look at everything again.
  state_->MarkAll();
}

}  // namespace graphics
