// For tests that draw for real and look at the picture.
#pragma once

#include <gmock/gmock.h>

#include <cstring>

#include "title/render/context.h"
#include "title/render/gfx.h"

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

  /// Over all that is drawn to, unless a matrix or a program moves it. With texture coordinates from 0 to 1.
  void DrawQuad(const Vec4& color) {
    const Vec3 corners[] = {{-1, 1, 0}, {-1, -1, 0}, {1, -1, 0}, {1, 1, 0}};
    const Vec4 colors[] = {color, color, color, color};
    const Vec2 coordinates[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    GfxPrepareDraw();
    const DeviceSection section;
    device->SetVertexDeclaration(streamDeclarations[0][1]);
    SetStream(0, corners);
    SetStream(2, corners);
    SetStream(3, colors);
    SetStream(6, corners);
    SetStream(8, coordinates);
    device->Draw(graphics::Primitive::Quads, 0, 4);
  }

  /// 0xAARRGGBB, of what is drawn to.
  uint32_t Pixel(int x = 0, int y = 0) {
    const DeviceSection section;
    device->Resolve(graphics::kResolveTarget0, {}, picture_);
    const graphics::Texture::Level level = picture_->Lock(0);
    const uint32_t pixel = static_cast<const u32*>(level.texels)[y * level.pitch / 4 + x];
    picture_->Unlock(0, 0, false);
    return pixel;
  }

 private:
  template <class Element>
  void SetStream(unsigned stream, const Element (&elements)[4]) {
    const VertexBlock block = GfxRingAllocVertices(sizeof elements);
    std::memcpy(block.data, elements, sizeof elements);
    block.buffer->Flush(block.offset, sizeof elements);
    device->SetStreamSource(stream, block.buffer, block.offset, sizeof(Element));
  }

  const graphics::Reference<graphics::Texture> picture_ = graphics::Adopt(
      graphics::Texture::Create({.width = kScreenWidth, .height = kScreenHeight, .format = {0x18280186}}));
};

constexpr uint32_t kBlack = 0xFF000000, kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF;

}  // namespace title
