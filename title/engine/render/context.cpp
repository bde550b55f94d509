/*
 * Owns the drawing device and settles which thread may call it and where calls go. Outside shared
 * mode `device` stays set; in shared mode the outermost section of a thread takes ownership and
 * sets it, and its end clears it again. The target is remembered apart from `device`, so a
 * recording goes on when the next call comes from another thread.
 */
#include "title/engine/render/context.h"

#include <stdexcept>

#include "title/engine/render/frame.h"

namespace title {

graphics::Device* device = nullptr;
AttribState attribState;
uint32_t activeTextureUnit = 0;
ChangedConstants changedConstants;

std::atomic<bool> DeviceSection::sharedMode_ = false;

namespace {

auto& drawingDevice = *new std::unique_ptr<graphics::Device>;  // it draws until the program ends
graphics::Device* currentDevice = nullptr;                     // what `device` is for the owner
thread_local int openSections = 0;

void TakeDevice() {
  drawingDevice->AcquireOwnership();
  device = currentDevice;
}

void GiveDeviceBack() {
  device = nullptr;
  drawingDevice->ReleaseOwnership();
}

}  // namespace

void DeviceInit() {
  drawingDevice.reset();
  drawingDevice = graphics::Device::Create();
  if (!drawingDevice) throw std::runtime_error("the graphics driver doesn't offer OpenGL 4.5");
  DirectCalls(nullptr);
}

void DirectCalls(graphics::Device* recorder) { device = currentDevice = recorder ? recorder : drawingDevice.get(); }

void DeviceSection::Enter() {
  if (openSections++ == 0) TakeDevice();
}

void DeviceSection::Leave() {
  // When shared mode ended inside the section, the thread keeps the device.
  if (--openSections == 0 && sharedMode_) GiveDeviceBack();
}

void GfxSharedModeBegin() {
  if (DeviceSection::sharedMode_) return;
  DeviceSection::sharedMode_ = true;
  GiveDeviceBack();
}

void GfxSharedModeEnd() {
  if (!DeviceSection::sharedMode_) return;
  // With a section open, this thread has the device already.
  if (openSections == 0) TakeDevice();
  DeviceSection::sharedMode_ = false;
}

bool GfxIsSharedMode() { return DeviceSection::sharedMode_; }

}  // namespace title
