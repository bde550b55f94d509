/*
 * Sets and tells the parameters of the texture that is bound to a target. The setters end in
 * GfxTexParameterv, which translates a value into sampler states, keeps them in the TextureObject,
 * passes them to the active unit of the device, and stores the value itself for the getters.
 * Values that can't be translated change nothing. GfxTexEnv differs: it sets the active unit and
 * leaves the texture as it is.
 */
#include "title/engine/render/texture_parameters.h"

#include <optional>

#include "title/engine/math/color.h"
#include "title/engine/render/render_state.h"
#include "title/engine/render/texture_objects.h"

namespace title {

using graphics::AddressMode;
using graphics::MipFilter;
using graphics::SamplerState;
using graphics::TextureFilter;

namespace {

/// Null: it can't be set.
Vec4* FindParameter(TextureObject& texture, uint32_t parameter) {
  // The position in this list is the index in TextureObject::parameters: kGfxTextureMinFilter is
  // third, so its value is in parameters[2]. The assertion keeps both at the same length.
  constexpr uint32_t kParameters[] = {
      kGfxTextureBorderColor, kGfxTextureMagFilter, kGfxTextureMinFilter, kGfxTextureWrapS,         kGfxTextureWrapT,
      kGfxTextureWrapR,       kGfxTextureBaseLevel, kGfxTextureMaxLevel,  kGfxTextureMaxAnisotropy, kGfxTextureLodBias};
  static_assert(std::size(kParameters) == std::tuple_size_v<decltype(texture.parameters)>);
  const auto found = std::find(std::begin(kParameters), std::end(kParameters), parameter);
  return found == std::end(kParameters) ? nullptr : &texture.parameters[found - kParameters];
}

// Some values share a mode, so the mode doesn't tell which was asked for; the getters answer from
// the stored value instead.
std::optional<AddressMode> FindAddressMode(uint32_t wrap) {
  switch (wrap) {
    case kGfxRepeat:
      return AddressMode::Repeat;
    case kGfxMirroredRepeat:
    case kGfxMirrorClampToEdge:
      return AddressMode::Mirror;
    case kGfxClamp:
    case kGfxClampToEdge:
      return AddressMode::Clamp;
    case kGfxMirrorClamp:
      return AddressMode::MirrorOnce;
    case kGfxClampToBorder:
      return AddressMode::ClampToBorder;
    case kGfxMirrorClampToBorder:
      return AddressMode::MirrorOnceToBorder;
    default:
      return {};
  }
}

struct Filters {
  TextureFilter texels;
  MipFilter levels;
};

// Splits a filter into how texels are blended within a level and how levels are chosen or blended:
// kGfxLinearMipmapNearest is Linear within a level and Point between levels. None means that no
// other levels are used.
std::optional<Filters> FindFilters(uint32_t filter) {
  switch (filter) {
    case kGfxNearest:
      return Filters{TextureFilter::Point, MipFilter::None};
    case kGfxLinear:
      return Filters{TextureFilter::Linear, MipFilter::None};
    case kGfxNearestMipmapNearest:
      return Filters{TextureFilter::Point, MipFilter::Point};
    case kGfxLinearMipmapNearest:
      return Filters{TextureFilter::Linear, MipFilter::Point};
    case kGfxNearestMipmapLinear:
      return Filters{TextureFilter::Point, MipFilter::Linear};
    case kGfxLinearMipmapLinear:
      return Filters{TextureFilter::Linear, MipFilter::Linear};
    default:
      return {};
  }
}

/// False: the value is none for this parameter.
bool SetParameter(TextureObject& texture, uint32_t parameter, const Vec4& value) {
  // Keeps the state with the texture, so that it can be applied when the texture is shown again,
  // and sets it on the active unit right away. The caller must hold a DeviceSection.
  const auto set = [&texture](SamplerState state, auto word) {
    texture.State(state) = graphics::StateWord(word);
    device->SetSamplerState(activeTextureUnit, state, word);
  };
  // An unknown mode leaves the state alone and returns false, so that the value isn't stored
  // either.
  const auto setWrap = [&](SamplerState state) {
    const std::optional<AddressMode> mode = FindAddressMode(ToInt(value.x));
    if (mode) set(state, *mode);
    return mode.has_value();
  };
  switch (parameter) {
    case kGfxTextureWrapS:
      return setWrap(SamplerState::AddressU);
    case kGfxTextureWrapT:
      return setWrap(SamplerState::AddressV);
    case kGfxTextureWrapR:
      return setWrap(SamplerState::AddressW);
    case kGfxTextureMagFilter:
    case kGfxTextureMinFilter: {
      const std::optional<Filters> filters = FindFilters(ToInt(value.x));
      if (!filters) return false;
      // Magnifying uses no smaller levels, so the part of the filter that is about levels is
      // dropped here.
      if (parameter == kGfxTextureMagFilter) {
        set(SamplerState::MagFilter, filters->texels);
      } else {
        // Read from the texture's own states, where it is 1 until it is set. Order matters: these
        // filters replace the Anisotropic that kGfxTextureMaxAnisotropy sets, which is why
        // TexPackage::Upload sets the anisotropy last.
        const bool isAnisotropic = texture.State(SamplerState::MaxAnisotropy) > 1;
        set(SamplerState::MinFilter, filters->texels);
        set(SamplerState::MipFilter, isAnisotropic ? MipFilter::Point : filters->levels);
      }
      return true;
    }
    case kGfxTextureMaxAnisotropy:
      // Written as a negation so that NaN is refused too. A value of 1 or less leaves the filters
      // and the former anisotropy in place.
      if (!(value.x > 1)) return false;
      set(SamplerState::MaxAnisotropy, ToInt(value.x));
      set(SamplerState::MinFilter, TextureFilter::Anisotropic);
      set(SamplerState::MagFilter, TextureFilter::Anisotropic);
      return true;
    // The sampler learns just whether the color is other than 0; the full color remains in the
    // stored value.
    case kGfxTextureBorderColor:
      set(SamplerState::BorderColor, ColorFromFloat4(value) != 0);
      return true;
    // The names cross over: the device's "max" level is the most detailed one, which has the
    // lowest number. A base level of 0 and a max level of 9 become MaxMipLevel 0 and MinMipLevel
    // 9.
    case kGfxTextureBaseLevel:
      set(SamplerState::MaxMipLevel, ToInt(value.x));
      return true;
    // The stored value also decides how many levels an image gets when its first level is given,
    // so it has to be set before that.
    case kGfxTextureMaxLevel:
      set(SamplerState::MinMipLevel, ToInt(value.x));
      return true;
    case kGfxTextureLodBias:
      set(SamplerState::LodBias, value.x);
      return true;
    default:
      return false;
  }
}

}  // namespace

// The constants for wraps and filters are small enough for a float to hold them exactly, so ToInt
// gets them back unchanged.
void GfxTexParameter(uint32_t target, uint32_t parameter, int32_t value) {
  GfxTexParameterf(target, parameter, float(value));
}

// All four components get the value: most parameters read x, while a border color takes it for
// every channel.
void GfxTexParameterf(uint32_t target, uint32_t parameter, float value) {
  GfxTexParameterv(target, parameter, {value, value, value, value});
}

void GfxTexParameterv(uint32_t target, uint32_t parameter, const Vec4& value) {
  TextureObject* const texture = FindBoundTexture(target);
  if (!texture) return;
  const DeviceSection section;
  // FindParameter can't return null here, since each parameter that SetParameter accepts is in its
  // list. A new case there needs an entry in that list as well.
  if (SetParameter(*texture, parameter, value)) *FindParameter(*texture, parameter) = value;
}

void GfxGetTexLevelParameter(uint32_t target, uint32_t level, uint32_t parameter, int32_t* value) {
  TextureObject* const texture = FindBoundTexture(target);
  // `value` is left as it was on this return, and also for an unknown parameter, so callers should
  // set it beforehand.
  if (!texture || level >= texture->levels.size()) return;
  constexpr int32_t kCompareToTexture = 0x884E;
  switch (parameter) {
    // A level that was not given has a size of 0 and is reported as 1.
    case kGfxTextureWidth:
      *value = std::max(texture->levels[level].width, 1u);
      break;
    case kGfxTextureHeight:
      *value = std::max(texture->levels[level].height, 1u);
      break;
    case kGfxTextureCompareMode:
      *value = kCompareToTexture;
      break;
    case kGfxTextureCompareFunction:
      *value = 0;
      break;
    default:
      // These belong to the whole texture, so the level plays no part beyond the check above. A
      // vector is cut to its x.
      if (const Vec4* given = FindParameter(*texture, parameter)) *value = ToInt(given->x);
  }
}

// Gives all four components, as a border color needs. Sizes aren't among the stored parameters, so
// asking for them leaves `value` alone.
void GfxGetTexLevelParameter(uint32_t target, uint32_t, uint32_t parameter, Vec4* value) {
  TextureObject* const texture = FindBoundTexture(target);
  const Vec4* const given = texture ? FindParameter(*texture, parameter) : nullptr;
  if (given) *value = *given;
}

void GfxTexEnv(uint32_t target, uint32_t parameter, float value) {
  if (target == kGfxTextureFilterControl && parameter == kGfxTextureLodBias) {
    const DeviceSection section;
    // This goes to the unit alone. The texture keeps its own bias, which is also what the getters
    // go on telling.
    device->SetSamplerState(activeTextureUnit, SamplerState::LodBias, value);
  } else if (target == kGfxPointSpriteControl && parameter == kGfxCoordReplace) {
    GfxSetCoordReplaceState(activeTextureUnit, value != 0);
  }
}

}  // namespace title
