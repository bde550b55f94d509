// What the modules of the renderer share: the device, the state that several of them read, and their start.
//
// One thread at a time calls the renderer. In shared mode that may be another one from call to call.
#pragma once

#include <vector>

#include "runtime/graphics/device.h"
#include "title/render/attrib_state.h"
#include "title/render/frame_memory.h"

namespace title {

constexpr uint32_t kScreenWidth = 1280, kScreenHeight = 720;

/// Takes every device call: the device, or while a command list is recorded the one that records. Null in shared mode
/// outside a DeviceSection.
extern graphics::Device* device;

/// Opened by each operation that calls the device. In shared mode the calling thread owns the device while its
/// outermost section is open; else this is one test.
class DeviceSection {
 public:
  DeviceSection() : taken_(sharedMode_) {
    if (taken_) Take();
  }
  ~DeviceSection() {
    if (taken_) GiveBack();
  }
  DeviceSection(const DeviceSection&) = delete;

 private:
  friend void GfxSharedModeBegin();
  friend void GfxSharedModeEnd();
  friend bool GfxIsSharedMode();

  static void Take();
  static void GiveBack();

  static bool sharedMode_;
  const bool taken_;
};

extern AttribState attribState;
extern uint32_t activeTextureUnit;

/// Sixteen floats as shaders read them: four registers, the translation in the last.
struct MatrixStack {
  std::vector<Matrix> matrices;  ///< the last one is the top
  size_t capacity;
  bool changed = true;  ///< the top isn't in the shaders' constants yet
};

struct MatrixStacks {
  MatrixStack modelView, projection;
  std::array<MatrixStack, kTextureUnits> texture;
  std::array<MatrixStack, 8> program;
};
extern MatrixStacks matrixStacks;

/// What else the shaders' constants don't show yet. Setters raise the flags, the next draw clears them.
struct ChangedConstants {
  bool materials, fog;
  std::array<bool, 8> lights;
};
extern ChangedConstants changedConstants;

/// The declarations for vertices whose elements lie in a stream each: position in 0, normal in 2, colour in 3, tangent
/// in 6, the texture coordinates from 8 on. Colours are four floats or four bytes.
extern graphics::VertexDeclaration* streamDeclarations[2][9];  // [colours are bytes][texture coordinates]

/// Called once, in this order, when there is a device.
void GfxMatrixStacksInit();
void AttribStateInit();
void GfxClientArraysInit();
void GfxImmediateInit();
void GfxFramebufferInit();
void GfxCommandListsInit();

}  // namespace title
