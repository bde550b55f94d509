/*
 * Makes the noise and gradients that pictures are painted with, and turns finished paintings into
 * texture bytes. Light stays unlimited until Texels sends it through ToScreen; Numbers goes the
 * other way, so that a number comes out as it was given. Noise is a hash of the place and keeps no
 * state, so rows painted on many threads in any order give the same picture.
 */
#include "sample/painting.h"

#include <atomic>
#include <thread>

namespace sample {
namespace {

uint32_t Hash(uint32_t x, uint32_t y) {
  uint32_t hash = x * 0x9E3779B1u ^ (y + 0x7F4A7C15u) * 0x85EBCA77u;
  hash = (hash ^ hash >> 15) * 0xC2B2AE3Du;
  return hash ^ hash >> 13;
}

// A float holds 24 bits exactly, so the result stays below 1.
float Random(int x, int y) { return float(Hash(uint32_t(x), uint32_t(y)) >> 8) / 0x1000000; }

/// Light as the screen shows it: bright light loses its color slowly instead of being cut.
float ToScreen(float light) {
  const float mapped =
      std::clamp(light * (2.51f * light + 0.03f) / (light * (2.43f * light + 0.59f) + 0.14f), 0.f, 1.f);
  return mapped <= 0.0031308f ? 12.92f * mapped : 1.055f * std::pow(mapped, 1 / 2.4f) - 0.055f;
}

/// The light that ToScreen makes this of.
float FromScreen(float shown) {
  const float mapped = shown <= 0.04045f ? shown / 12.92f : std::pow((shown + 0.055f) / 1.055f, 2.4f);
  // ToScreen's curve solved for light, as a * light² + b * light + c = 0. For 1 this gives about
  // 7.2.
  const float a = 2.51f - 2.43f * mapped, b = 0.03f - 0.59f * mapped, c = -0.14f * mapped;
  return (std::sqrt(b * b - 4 * a * c) - b) / (2 * a);
}

}  // namespace

Light Numbers(const Vector3& numbers) { return {FromScreen(numbers.x), FromScreen(numbers.y), FromScreen(numbers.z)}; }

Light Gradient(std::span<const Shade> shades, float at) {
  // The shades have to be sorted, and there must be one at least. Two at the same place make a
  // hard edge without a division by 0.
  const auto next = std::ranges::upper_bound(shades, at, {}, &Shade::at);
  if (next == shades.begin()) return shades.front().light;
  if (next == shades.end()) return shades.back().light;
  return Mix(next[-1].light, next->light, (at - next[-1].at) / (next->at - next[-1].at));
}

float Noise(float x, float y, int period) {
  const float left = std::floor(x), top = std::floor(y);
  const int column = int(left), row = int(top);
  const auto at = [&](int dx, int dy) {
    // The remainder of a negative number is negative, hence the second one: column -1 with period
    // 4 becomes 3.
    const int wrapped = period ? ((column + dx) % period + period) % period : column + dx;
    return Random(wrapped, row + dy);
  };
  const float u = Ramp(0, 1, x - left), v = Ramp(0, 1, y - top);
  return Mix(Mix(at(0, 0), at(1, 0), u), Mix(at(0, 1), at(1, 1), u), v);
}

float Clouds(float x, float y, int octaves, int period) {
  float sum = 0, weight = 0.5f, total = 0;
  for (int i = 0; i < octaves; ++i) {
    sum += weight * Noise(x, y + 17.3f * float(i), period);
    total += weight;
    x *= 2;
    y *= 2;
    // Grows with x, so that all octaves repeat at the same place.
    period *= 2;
    weight *= 0.5f;
  }
  return sum / total;
}

void OnAllCores(int count, const std::function<void(int)>& work) {
  std::atomic<int> next = 0;
  // The threads are joined when this goes, before `next` does, so all work is done on return.
  std::vector<std::jthread> threads(std::max(std::thread::hardware_concurrency(), 1u));
  for (std::jthread& thread : threads) {
    thread = std::jthread([&] {
      for (int number; (number = next++) < count;) work(number);
    });
  }
}

std::string Painting::Texels() const {
  std::string texels(4 * pixels_.size(), '\0');
  OnAllCores(height_, [&](int y) {
    char* texel = &texels[4 * size_t(width_) * size_t(height_ - 1 - y)];
    for (int x = 0; x < width_; ++x) {
      const auto& [light, cover] = pixels_[y * width_ + x];
      const float grain = Random(x, y) - 0.5f;  // hides the steps of soft gradients
      for (float part : {ToScreen(light.x), ToScreen(light.y), ToScreen(light.z)}) {
        *texel++ = char(std::lround(std::clamp(part * 255 + grain, 0.f, 255.f)));
      }
      *texel++ = char(std::lround(std::clamp(cover, 0.f, 1.f) * 255));
    }
  });
  return texels;
}

}  // namespace sample
