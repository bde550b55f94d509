// Pictures that show what the renderer can do. Each is made twice: drawn by the renderer, and computed without it.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "title/engine/render/gfx.h"

namespace gallery {

using title::Vec2, title::Vec3, title::Vec4;

constexpr int kWidth = 1280, kHeight = 720;

struct Scene {
  const char* name;
  void (*draw)();                  ///< on black, in pixels from the top left corner
  Vec4 (*look)(float x, float y);  ///< the color at a place
  title::GfxFramebufferOption samples = title::kGfxFourSamples;
};
std::span<const Scene> Scenes();

struct Picture {
  using Pixel = std::array<uint8_t, 4>;  // red, green, blue, alpha

  Pixel& At(int x, int y) { return pixels[y * kWidth + x]; }

  std::vector<Pixel> pixels = std::vector<Pixel>(kWidth * kHeight);
};

Picture Draw(const Scene& scene);

/// From 0 to 1, as the renderer stores them.
Picture::Pixel ToPixel(const Vec4& color);

}  // namespace gallery
