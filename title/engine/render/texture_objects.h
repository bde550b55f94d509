// What the renderer keeps for a texture, for the modules that fill, set and draw it.
#pragma once

#include <array>

#include "title/engine/render/capabilities.h"
#include "title/engine/render/context.h"

namespace title {

struct TextureObject {
  struct Size {
    uint32_t width = 0, height = 0;
  };

  graphics::Reference<graphics::Texture> image;  ///< null until a level is given
  graphics::Reference<graphics::Buffer> buffer;  ///< in whose memory the image lies; null: in its own
  std::array<Size, 13> levels;                   ///< as they were given
  std::array<uint32_t, size_t(graphics::SamplerState::Count)> sampler = DefaultSampler();
  std::array<Vec4, 10> parameters{};  ///< as they were given

  uint32_t& State(graphics::SamplerState state) { return sampler[size_t(state)]; }

 private:
  static constexpr std::array<uint32_t, size_t(graphics::SamplerState::Count)> DefaultSampler() {
    using enum graphics::SamplerState;
    std::array<uint32_t, size_t(Count)> states{};
    states[size_t(MinFilter)] = states[size_t(MagFilter)] = uint32_t(graphics::TextureFilter::Linear);
    states[size_t(MipFilter)] = uint32_t(graphics::MipFilter::None);
    states[size_t(MaxAnisotropy)] = 1;
    return states;
  }
};

/// Null: none is bound, or there is no such target.
TextureObject* FindBoundTexture(uint32_t target);

/// The units that the texture is bound to draw with its image and sampler from now on.
void ShowTexture(const TextureObject& texture);

constexpr bool IsCubeFace(uint32_t target) { return target - kGfxTextureCubeFace0 < 6; }
/// 0 as well for other targets.
constexpr uint32_t CubeFace(uint32_t target) { return IsCubeFace(target) ? target - kGfxTextureCubeFace0 : 0; }

}  // namespace title
