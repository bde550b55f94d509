/*
 * Keeps the table of textures and tracks which one each target and each unit has. Binding stores
 * one pointer in both places and shows the texture on the active unit; later calls find it through
 * its target, and ShowTexture passes changes on to the units that hold it. The pointers lead into
 * the table, so a texture has to leave the bindings before it is removed.
 */
#include "title/engine/render/textures.h"

#include <algorithm>
#include <utility>

#include "title/engine/render/object_table.h"
#include "title/engine/render/texture_objects.h"

namespace title {
namespace {

constexpr uint32_t kTextures = 1200;

ObjectTable<TextureObject, kTextures> textures;

// Targets say which texture calls work on, units which ones are drawn with. They drift apart:
// after binding A on unit 0 and B on unit 1 to the same target, the target has B alone, while the
// units still have both.
struct TextureBindings {
  std::array<TextureObject*, 4> targets;  ///< planes, volumes, cubes, single pictures
  std::array<TextureObject*, kTextureUnits> units;
};
TextureBindings bindings, bindingsBeforeRecording;

/// Null: there is no such target.
TextureObject** FindBinding(uint32_t target) {
  switch (target) {
    case kGfxTexture2D:
    case kGfxTexture1D:
      return &bindings.targets[0];
    case kGfxTexture3D:
      return &bindings.targets[1];
    case kGfxTextureCube:
      return &bindings.targets[2];
    case kGfxTextureSingle:
      return &bindings.targets[3];
    default:
      return IsCubeFace(target) ? &bindings.targets[2] : nullptr;
  }
}

// Writes each state in the texture's sampler, so a value set for the unit alone is replaced here.
void ShowOnUnit(uint32_t unit, const TextureObject& texture) {
  device->SetTexture(unit, texture.image);
  for (size_t state = 0; state < texture.sampler.size(); ++state) {
    device->SetSamplerState(unit, graphics::SamplerState(state), texture.sampler[state]);
  }
}

void Unbind(TextureObject* texture) {
  // The device is cleared first, while the bindings still tell which units have the texture.
  for (uint32_t unit = 0; unit < kTextureUnits; ++unit) {
    if (bindings.units[unit] == texture) device->SetTexture(unit, nullptr);
  }
  // The saved bindings are searched too, or restoring them would bring back a pointer to a removed
  // texture.
  for (TextureBindings* from : {&bindings, &bindingsBeforeRecording}) {
    std::ranges::replace(from->targets, texture, nullptr);
    std::ranges::replace(from->units, texture, nullptr);
  }
}

}  // namespace

void GfxGenTextures(int count, u32* ids) { textures.Generate(count, ids); }

void GfxDeleteTextures(int count, const u32* ids) {
  const DeviceSection section;
  for (int i = 0; i < count; ++i) {
    if (TextureObject* texture = textures.Find(ids[i])) Unbind(texture);
    textures.Remove(ids[i]);
  }
}

bool GfxIsTexture(uint32_t id) { return textures.Find(id); }

void GfxBindTexture(uint32_t target, uint32_t id) {
  TextureObject** const binding = FindBinding(target);
  // A wrong target or an id above 1200 leaves the bindings as they were; an id in range without a
  // texture unbinds.
  if (!binding || id > kTextures) return;
  const DeviceSection section;
  TextureObject* const texture = textures.Find(id);
  *binding = bindings.units[activeTextureUnit] = texture;
  if (!texture) return device->SetTexture(activeTextureUnit, nullptr);
  if (texture->buffer && texture->image) {
    for (uint32_t face = 0; face < texture->image->Description().Faces(); ++face) texture->image->Unlock(0, face);
  }
  ShowOnUnit(activeTextureUnit, *texture);
}

void GfxActiveTexture(uint32_t unit) {
  // The subtraction is unsigned: a code below kGfxTexture0 wraps to a huge number and fails the
  // same test as unit 16.
  if (unit - kGfxTexture0 < kTextureUnits) activeTextureUnit = unit - kGfxTexture0;
}

graphics::Texture* FindTexture(uint32_t id) {
  const TextureObject* const texture = textures.Find(id);
  // Null has two meanings: no such texture, or one that has no image yet.
  return texture ? texture->image : nullptr;
}

TextureObject* FindBoundTexture(uint32_t target) {
  TextureObject** const binding = FindBinding(target);
  return binding ? *binding : nullptr;
}

void ShowTexture(const TextureObject& texture) {
  // Goes by what units hold, not by the active one, as a texture can be on several units.
  for (uint32_t unit = 0; unit < kTextureUnits; ++unit) {
    if (bindings.units[unit] == &texture) ShowOnUnit(unit, texture);
  }
}

void SaveTexturesForRecording() { bindingsBeforeRecording = bindings; }

void RestoreTexturesAfterRecording() {
  // Empties the saved copy, so no old pointers stay in it. The active unit is not part of what is
  // saved.
  bindings = std::exchange(bindingsBeforeRecording, {});
  for (uint32_t unit = 0; unit < kTextureUnits; ++unit) {  // textures may have changed or gone meanwhile
    if (const TextureObject* texture = bindings.units[unit]) {
      ShowOnUnit(unit, *texture);
    } else {
      device->SetTexture(unit, nullptr);
    }
  }
}

}  // namespace title
