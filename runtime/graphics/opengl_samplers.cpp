/*
 * Gives the texture units the textures and sampler objects that a draw's shaders read. Bind() goes
 * through the bits of the sampler mask, brings each texture up to date and calls OpenGL only where
 * the texture or the sampler's states are new to the unit. Find() keeps one sampler object for
 * each combination of states, looked up after the user's filter setting has been applied, so that
 * states which become equal share an object.
 */
#include "runtime/graphics/opengl_samplers.h"

#include <bit>

#include "runtime/app/cvar.h"
#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/opengl_texture.h"

namespace graphics {

namespace {

const rex::cvar::Setting<int32_t> anisotropicOverride{
    "anisotropic_override", "GPU", "Texture filtering: -1 as the game wants, 0 off, 2 to 5 for 2x, 4x, 8x and 16x", -1};

/// What the setting makes of the title's filters. Textures without smooth levels keep theirs.
void ApplyOverride(StateWords<SamplerState>& states) {
  const int32_t wanted = anisotropicOverride;
  uint32_t& filter = states[size_t(SamplerState::MinFilter)];
  // -1, 1 and whatever is out of range leave the title's choice alone, but for the software
  // drivers below.
  if (wanted < 0 || wanted == 1 || wanted > 5) {
    // Drivers that draw in software look at every texel in sight: where a texture shrinks to nothing, for hours.
    const bool isTooMuch = DriverLock::IsNeeded() && filter == StateWord(TextureFilter::Anisotropic);
    if (isTooMuch) filter = StateWord(TextureFilter::Linear);
    return;
  }
  // The levels are named by size: MaxMipLevel is the number of the largest one and MinMipLevel
  // that of the smallest, so the second is greater when there are several.
  const bool hasLevels = states[size_t(SamplerState::MinMipLevel)] > states[size_t(SamplerState::MaxMipLevel)] &&
                         states[size_t(SamplerState::MipFilter)] != StateWord(MipFilter::None);
  if (!hasLevels || filter == StateWord(TextureFilter::Point)) return;
  filter = StateWord(wanted ? TextureFilter::Anisotropic : TextureFilter::Linear);
  // 2 gives 1 << 1, which is 2x, and 5 gives 1 << 4, which is 16x. For 0 the shift is held at 0,
  // which makes 1: no anisotropy.
  states[size_t(SamplerState::MaxAnisotropy)] = 1u << std::max(wanted - 1, 0);
}

GLint AddressName(uint32_t mode) {
  switch (AddressMode(mode)) {
    case AddressMode::Repeat:
      return GL_REPEAT;
    case AddressMode::Mirror:
      return GL_MIRRORED_REPEAT;
    case AddressMode::MirrorOnce:
    // OpenGL has no mode that mirrors once and then shows the border, so the edge is repeated
    // instead.
    case AddressMode::MirrorOnceToBorder:
      return GL_MIRROR_CLAMP_TO_EDGE;
    case AddressMode::ClampToBorder:
      return GL_CLAMP_TO_BORDER;
    default:
      return GL_CLAMP_TO_EDGE;
  }
}

GLint MinFilterName(bool linear, uint32_t mipFilter) {
  // In OpenGL's names the first filter works within a level and the second between levels.
  switch (MipFilter(mipFilter)) {
    case MipFilter::Point:
      return linear ? GL_LINEAR_MIPMAP_NEAREST : GL_NEAREST_MIPMAP_NEAREST;
    case MipFilter::Linear:
      return linear ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_LINEAR;
    default:
      return linear ? GL_LINEAR : GL_NEAREST;
  }
}

GLuint MakeSampler(const StateWords<SamplerState>& states) {
  const auto word = [&](SamplerState state) { return states[size_t(state)]; };
  GLuint sampler;
  glCreateSamplers(1, &sampler);
  glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, AddressName(word(SamplerState::AddressU)));
  glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, AddressName(word(SamplerState::AddressV)));
  glSamplerParameteri(sampler, GL_TEXTURE_WRAP_R, AddressName(word(SamplerState::AddressW)));
  // There are two borders only: zero is transparent black, any other color becomes opaque white.
  const float border = word(SamplerState::BorderColor) ? 1 : 0;
  const float borderColor[] = {border, border, border, border};
  glSamplerParameterfv(sampler, GL_TEXTURE_BORDER_COLOR, borderColor);

  const uint32_t first = word(SamplerState::MaxMipLevel), last = word(SamplerState::MinMipLevel);
  const uint32_t minFilter = word(SamplerState::MinFilter);
  // With a single level OpenGL would take the magnification filter for everything.
  const uint32_t mipFilter = last > 0 ? word(SamplerState::MipFilter) : StateWord(MipFilter::None);
  glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER,
                      MinFilterName(minFilter != StateWord(TextureFilter::Point), mipFilter));
  glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER,
                      word(SamplerState::MagFilter) == StateWord(TextureFilter::Point) ? GL_NEAREST : GL_LINEAR);
  if (mipFilter != StateWord(MipFilter::None)) {
    glSamplerParameterf(sampler, GL_TEXTURE_MIN_LOD, float(first));
    // If the levels come in the wrong order, such as first 3 and last 1, the range becomes 3 to 3
    // instead of having its end before its start.
    glSamplerParameterf(sampler, GL_TEXTURE_MAX_LOD, float(std::max(first, last)));
  }
  // The word holds the bits of a float, so it is reinterpreted, not converted: 0x3F800000 is a
  // bias of 1.
  glSamplerParameterf(sampler, GL_TEXTURE_LOD_BIAS, std::bit_cast<float>(word(SamplerState::LodBias)));
  if (minFilter == StateWord(TextureFilter::Anisotropic)) {
    // OpenGL refuses values below 1.
    glSamplerParameterf(sampler, GL_TEXTURE_MAX_ANISOTROPY_EXT, float(std::max(word(SamplerState::MaxAnisotropy), 1u)));
  }
  return sampler;
}

}  // namespace

// The states are taken by value because the override changes them; the title's own stay as they
// are.
GLuint OpenGlSamplers::Find(StateWords<SamplerState> states) {
  ApplyOverride(states);
  // A new entry starts as 0, which is no sampler's name, and so shows that the object has yet to
  // be made.
  GLuint& sampler = samplers_[states];
  if (!sampler) sampler = MakeSampler(states);
  return sampler;
}

void OpenGlSamplers::Bind(DeviceState& state, uint32_t samplers) {
  // Each step clears the lowest bit that is set: 0b1010 visits unit 1, then unit 3.
  for (; samplers; samplers &= samplers - 1) {
    const int unit = std::countr_zero(samplers);
    const Sampler& sampler = state.samplers[unit];
    static const OpenGlName kNone;
    // Update() has to come before the serial is looked at, since writing texels can replace the
    // OpenGL texture.
    const OpenGlName& texture = sampler.texture ? OpenGlTexture::Update(*sampler.texture, discarded_).Name() : kNone;
    if (shown_[unit] != texture.Serial()) {
      shown_[unit] = texture.Serial();
      glBindTextureUnit(unit, texture);
    }
    // Samplers outside the mask keep their changed bit until a program reads them.
    if (state.samplersChanged >> unit & 1) {
      state.samplersChanged &= ~(1u << unit);
      glBindSampler(unit, Find(sampler.states));
    }
  }
}

}  // namespace graphics
