// What pictures of the sample game are painted with: colors as light, soft noise, and pictures that become texels.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

namespace sample {

struct Vector3 {
  float x = 0, y = 0, z = 0;

  Vector3 operator+(const Vector3& b) const { return {x + b.x, y + b.y, z + b.z}; }
  Vector3 operator-(const Vector3& b) const { return {x - b.x, y - b.y, z - b.z}; }
  Vector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
};
/// Red, green and blue light: it adds up, and may be brighter than white.
using Light = Vector3;
constexpr Light kWhite{50, 50, 50};  ///< as bright as the screen can be

inline float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vector3 Normalized(const Vector3& v) { return v * (1 / std::sqrt(Dot(v, v))); }

template <class T>
T Mix(const T& a, const T& b, float part) {
  return a * (1 - part) + b * part;
}
/// The light that a texture has as this part of 255: for pictures that hold numbers.
Light Numbers(const Vector3& numbers);

/// From 0 at `begin` to 1 at `end`, with a soft start and end.
inline float Ramp(float begin, float end, float x) {
  const float part = std::clamp((x - begin) / (end - begin), 0.f, 1.f);
  return part * part * (3 - 2 * part);
}

/// Light that changes along a line, by the places of its shades.
struct Shade {
  float at;
  Light light;
};
Light Gradient(std::span<const Shade> shades, float at);

/// Soft noise from 0 to 1. It repeats every `period` along x, if that isn't 0.
float Noise(float x, float y, int period = 0);
/// The same with ever finer details.
float Clouds(float x, float y, int octaves, int period = 0);

/// The size of the picture that the player sees, in pixels.
constexpr int kScreenWidth = 1280, kScreenHeight = 720;

/// Calls it with each number below `count`, on all cores at once.
void OnAllCores(int count, const std::function<void(int)>& work);

/// A picture in light, with the part of it that covers what is below.
class Painting {
 public:
  struct Pixel {
    Light light;
    float cover = 1;
  };

  /// `paint(x, y)` gives the pixel around a point, from the top left corner on. It is asked for several rows at once.
  template <class Paint>
  Painting(int width, int height, const Paint& paint)
      : width_(width), height_(height), pixels_(size_t(width) * height) {
    OnAllCores(height, [&](int y) {
      for (int x = 0; x < width; ++x) pixels_[size_t(y) * width + x] = paint(x + 0.5f, y + 0.5f);
    });
  }

  int Width() const { return width_; }
  int Height() const { return height_; }

  /// Four bytes for each pixel, the lowest row first, as textures have them.
  std::string Texels() const;

 private:
  int width_, height_;
  std::vector<Pixel> pixels_;
};

}  // namespace sample
