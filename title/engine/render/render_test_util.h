// For tests that draw for real and look at the picture.
#pragma once

#include <gmock/gmock.h>

#include <numeric>

#include "title/engine/render/context.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/vertex_streams.h"

namespace title {

/// Black at first.
class RenderTest : public testing::Test {
 protected:
  void SetUp() override {
    InitVideoDevice();
    GfxInitBuiltinPrograms();
    GfxClearColor(0, 0, 0, 1);
    GfxClear(kGfxColor);
  }
  /// The next device finds no objects and no arrays.
  ~RenderTest() override {
    GfxEndList();
    GfxBindFramebuffer(0);
    GfxActiveTexture(kGfxTexture0);
    GfxClientActiveTexture(kGfxTexture0);
    for (uint32_t slot = 0; slot < kVertexSlots; ++slot) GfxDisableVertexAttribArray(slot);
    std::vector<u32> ids(5000);
    std::iota(ids.begin(), ids.end(), 1);
    GfxDeleteTextures(int(ids.size()), ids.data());
    GfxDeleteBuffers(int(ids.size()), ids.data());
    GfxDeleteFramebuffers(int(ids.size()), ids.data());
  }

  /// Over all that is drawn to, unless a matrix or a program moves it. With texture coordinates from 0 to 1.
  static void DrawQuad(const Vec4& color) {
    GfxBegin(kGfxQuads);
    GfxColor4f(color.x, color.y, color.z, color.w);
    for (const Vec2& corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
      GfxTexCoord2fv(corner);
      GfxVertex3f(2 * corner.x - 1, 1 - 2 * corner.y, 0);
    }
    GfxEnd();
  }

  /// 0xAARRGGBB, of what is drawn to.
  uint32_t Pixel(int x = 0, int y = 0) { return Pixels(x, y, 1, 1)[0]; }
  /// Row by row.
  std::vector<uint32_t> Pixels(int x, int y, int width, int height) {
    const DeviceSection section;
    device->Resolve(graphics::kResolveTarget0, {}, picture_);
    const graphics::Texture::Level level = picture_->Lock(0);
    std::vector<uint32_t> pixels;
    for (int row = y; row < y + height; ++row) {
      const u32* const first = static_cast<const u32*>(level.texels) + row * level.pitch / 4 + x;
      pixels.insert(pixels.end(), first, first + width);
    }
    picture_->Unlock(0, 0, false);
    return pixels;
  }

 private:
  const graphics::Reference<graphics::Texture> picture_ = graphics::Adopt(
      graphics::Texture::Create({.width = kScreenWidth, .height = kScreenHeight, .format = {0x18280186}}));
};

constexpr uint32_t kBlack = 0xFF000000, kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF;

}  // namespace title
