// What the modules of the renderer share: the device, the state that several of them read, and their start.
//
// One thread at a time calls the renderer. In shared mode that may be another one from call to call.
#pragma once

#include <atomic>
#include <vector>

#include "runtime/graphics/device.h"
#include "title/engine/render/attrib_state.h"
#include "title/engine/render/frame_memory.h"

namespace title {

constexpr uint32_t kScreenWidth = 1280, kScreenHeight = 720;

/// Takes every device call: the device, or while a command list is recorded the one that records. Null in shared mode
/// outside a DeviceSection.
extern graphics::Device* device;

/// Opened by each operation that calls the device. In shared mode the calling thread owns the device while its
/// outermost section is open; else this is one test.
class DeviceSection {
 public:
  DeviceSection() : shared_(sharedMode_) {
    if (shared_) Enter();
  }
  ~DeviceSection() {
    if (shared_) Leave();
  }
  DeviceSection(const DeviceSection&) = delete;

 private:
  friend void GfxSharedModeBegin();
  friend void GfxSharedModeEnd();
  friend bool GfxIsSharedMode();

  static void Enter();
  static void Leave();

  static std::atomic<bool> sharedMode_;
  const bool shared_;
};

/// The calling thread owns the device, outside shared mode.
void DeviceInit();
/// Calls go to this recording device instead, until this is called with null.
void DirectCalls(graphics::Device* recorder);

extern AttribState attribState;
extern uint32_t activeTextureUnit;

/// Sixteen floats as shaders read them: four registers, the translation in the last.
struct MatrixStack {
  const Matrix& Top() const { return matrices.back(); }

  std::vector<Matrix> matrices;
  size_t capacity;
  bool changed = true;  ///< the top isn't in the programs' constants yet
};

struct MatrixStacks {
  MatrixStack modelView, projection;
  std::array<MatrixStack, kTextureUnits> texture;
  std::array<MatrixStack, 8> program;
};
extern MatrixStacks matrixStacks;

/// What else the programs' constants don't show yet. Setters raise the flags, the next draw clears them.
struct ChangedConstants {
  bool materials, fog;
  std::array<bool, 8> lights;
};
extern ChangedConstants changedConstants;

/// Null: there is no such texture.
graphics::Texture* FindTexture(uint32_t id);

/// From now on, draws go to the screen's picture. It has no depth.
void TargetBackBuffer();
uint32_t BoundFramebuffer();

/// Called once, in this order, when there is a device.
void GfxMatrixStacksInit();
void AttribStateInit();
void GfxImmediateInit();
void GfxCommandListsInit();

}  // namespace title
