/*
 * Keeps the title's textures by id and tracks where they are bound. A bind is recorded twice: for
 * its target, which FindBoundTexture reads, and for the active unit, which is what the device
 * shows. Targets are shared by all units, so a bind on one unit replaces the target's texture
 * while other units keep theirs.
 */
#include "title/render/textures.h"

#include "title/render/object_table.h"
#include "title/render/texture_objects.h"

namespace title {
namespace {

constexpr uint32_t kTextures = 1200;

ObjectTable<TextureObject, kTextures> textures;
// The order is the one FindBinding uses.
std::array<TextureObject*, 4> targetTextures;  // planes, volumes, cubes, single pictures
std::array<TextureObject*, kTextureUnits> unitTextures;

/// Null: there is no such target.
TextureObject** FindBinding(uint32_t target) {
  switch (target) {
    case kGfxTexture2D:
    case kGfxTexture1D:
      return &targetTextures[0];
    case kGfxTexture3D:
      return &targetTextures[1];
    case kGfxTextureCube:
      return &targetTextures[2];
    case kGfxTextureSingle:
      return &targetTextures[3];
    default:
      return IsCubeFace(target) ? &targetTextures[2] : nullptr;
  }
}

void ShowOnUnit(uint32_t unit, const TextureObject& texture) {
  device->SetTexture(unit, texture.image);
  for (size_t state = 0; state < texture.sampler.size(); ++state) {
    device->SetSamplerState(unit, graphics::SamplerState(state), texture.sampler[state]);
  }
}

// The texture must not be null, or empty units would match as well.
void Unbind(TextureObject* texture) {
  std::replace(targetTextures.begin(), targetTextures.end(), texture, static_cast<TextureObject*>(nullptr));
  for (uint32_t unit = 0; unit < kTextureUnits; ++unit) {
    if (unitTextures[unit] != texture) continue;
    unitTextures[unit] = nullptr;
    device->SetTexture(unit, nullptr);
  }
}

}  // namespace

void GfxGenTextures(int count, u32* ids) { textures.Generate(count, ids); }

void GfxDeleteTextures(int count, const u32* ids) {
  const DeviceSection section;
  for (int i = 0; i < count; ++i) {
    // Both tables hold plain pointers, so they have to be cleared before the object is removed.
    if (TextureObject* texture = textures.Find(ids[i])) Unbind(texture);
    textures.Remove(ids[i]);
  }
}

bool GfxIsTexture(uint32_t id) { return textures.Find(id); }

void GfxBindTexture(uint32_t target, uint32_t id) {
  TextureObject** const binding = FindBinding(target);
  // An unknown target or an id above 1200 changes nothing. An id within the range for which no
  // texture is found clears the binding instead.
  if (!binding || id > kTextures) return;
  const DeviceSection section;
  TextureObject* const texture = textures.Find(id);
  *binding = unitTextures[activeTextureUnit] = texture;
  if (!texture) return device->SetTexture(activeTextureUnit, nullptr);
  if (texture->buffer && texture->image) {
    for (uint32_t face = 0; face < texture->image->Description().Faces(); ++face) texture->image->Unlock(0, face);
  }
  ShowOnUnit(activeTextureUnit, *texture);
}

void GfxActiveTexture(uint32_t unit) {
  // Numbers below kGfxTexture0 wrap and are refused too; the unit then stays as it was.
  if (unit - kGfxTexture0 < kTextureUnits) activeTextureUnit = unit - kGfxTexture0;
}

graphics::Texture* FindTexture(uint32_t id) {
  const TextureObject* const texture = textures.Find(id);
  return texture ? texture->image : nullptr;
}

TextureObject* FindBoundTexture(uint32_t target) {
  TextureObject** const binding = FindBinding(target);
  return binding ? *binding : nullptr;
}

// Sets the image and sampler states again wherever the texture is bound, which may be on several
// units, so that changes to it take effect without a new bind.
void ShowTexture(const TextureObject& texture) {
  for (uint32_t unit = 0; unit < kTextureUnits; ++unit) {
    if (unitTextures[unit] == &texture) ShowOnUnit(unit, texture);
  }
}

}  // namespace title
