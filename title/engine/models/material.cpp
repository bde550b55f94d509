/*
 * This sets up the renderer for a group's material and puts things back after drawing. Binding
 * goes through the textures, the blend function, culling and the variant, then derives the
 * program's switches from material, vertex format and group, selects the program and sets the
 * colours. Unbinding needs the same material, as it undoes only what that one's textures and flags
 * have changed. Culling, program and colours stay as they are until the next bind.
 */
#include "title/engine/models/material.h"

#include <cstring>

#include "title/engine/models/code_table.h"
#include "title/engine/models/program_selection.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/render/gfx.h"

namespace title {

namespace {

// Three bits choose the equation. The table has no entry 7, which gives 0.
const CodeTable<7> kBlendEquations{
    0x8201F950, {kGfxAdd, kGfxSubtract, kGfxReverseSubtract, kGfxMinimum, kGfxMaximum, kGfxAdd, kGfxAdd}};
// Four bits choose a factor, and numbers from 11 to 15 give 0.
const CodeTable<11> kBlendFactors{0x8201F96C,
                                  {kGfxZero, kGfxOne, kGfxSourceColor, kGfxInverseSourceColor, kGfxSourceAlpha,
                                   kGfxInverseSourceAlpha, kGfxDestinationAlpha, kGfxInverseDestinationAlpha,
                                   kGfxDestinationColor, kGfxInverseDestinationColor, kGfxSourceAlphaSaturate}};
const CodeTable<4> kTextureSwitches{0x8201F998, {6, 7, 8, 9}};
const Constant<float> kLodBiasStep{0x82009514, -0.1f};

constexpr int kTextureCount = std::extent_v<decltype(Material::textures)>;
constexpr uint32_t kVariantConstant = 64;

// `Bits(0x50, 4, 3)` is 5. The count has to stay below 31, as the mask is made from a signed 1.
uint32_t Bits(uint32_t word, int shift, int count) { return word >> shift & ((1 << count) - 1); }

// 0 stands for no variant, so the programs count from one less.
uint32_t VariantOf(const Material& material) { return Bits(material.programFlags, kMaterialVariantShift, 4); }
uint32_t TargetOf(const TextureSlot& slot) { return slot.Type() == kTextureCube ? kGfxTextureCube : kGfxTexture2D; }

// The opaque flag overrules both others here. In `IsBlended` it overrules only the cut-out flag.
bool HasBlendFunction(const Material& material) {
  return !(material.drawFlags & kMaterialOpaque) && material.drawFlags & (kMaterialCutOut | kMaterialBlended);
}

// Mirroring wins when both flags are set. With neither, the edge is stretched.
uint32_t Wrap(uint32_t flags, uint32_t mirror, uint32_t repeat) {
  if (flags & mirror) return kGfxMirroredRepeat;
  return flags & repeat ? kGfxRepeat : kGfxClampToEdge;
}

void BindTexture(const TextureSlot& slot, const ModelDrawInfo& group) {
  // A negative offset counts as none. The slot's own number must not be negative, which the caller
  // checks. A number beyond the group's textures binds 0.
  const uint32_t number = slot.texture + std::max(group.textureOffset, 0);
  const uint32_t target = TargetOf(slot);
  GfxBindTexture(target, number < group.textures.size() ? +group.textures[number] : 0);
  // Wrapping belongs to the bound texture, not to the material. It is set with each bind, since
  // another material may use the same texture differently.
  GfxTexParameter(target, kGfxTextureWrapS, Wrap(slot.flags, kTextureMirrorS, kTextureRepeatS));
  GfxTexParameter(target, kGfxTextureWrapT, Wrap(slot.flags, kTextureMirrorT, kTextureRepeatT));
  const uint32_t biasSteps = Bits(slot.flags, kTextureBiasShift, 7);
  // Five steps make -0.5, which favours finer mip levels. The bias belongs to the texture unit and
  // would stay for the next texture, so `MaterialUnbind` clears it.
  if (biasSteps) GfxTexEnv(kGfxTextureFilterControl, kGfxTextureLodBias, biasSteps * kLodBiasStep);
}

void SetTextureSwitches(const TextureSlot& slot, int number) {
  const uint32_t type = slot.Type();
  if (type == kTextureCube) GfxSlotSetWord(kSwitchCubeTexture, 1);
  // One more than the texture's number, so that the first one differs from 0. If several textures
  // qualify, the last one counts.
  if (type == kTextureCube || type == kTextureGenerated) GfxSlotSetWord(kSwitchGeneratedTexture, number + 1);
  const uint32_t mode = Bits(slot.flags, kTextureModeShift, 5);
  if (number < 4) {
    // Mode 1 gives 3, mode 4 gives 2, and all others give 1.
    GfxSlotSetWord(kTextureSwitches[number], mode == 1 ? 3 : mode == 4 ? 2 : 1);
    GfxSlotSetWord(kSwitchFirstRelief + number, type == kTextureShared || type == kTextureSharedOther);
  }
  if (number == 4) GfxSlotSetWord(kSwitchFifthTexture, 1);
  if (number == 5) GfxSlotSetWord(kSwitchSixthTexture, 1);
}

void MaterialSetShaderSlots(const ModelDrawInfo& group) {
  const Material& material = *group.material;
  const uint32_t vertexFormat = group.part->vertexFormat;
  // Switches of the group before must not remain, since below only those that apply are set.
  GfxSlotsReset();
  // Weights in the group's own vertices come before a separate blend buffer.
  if (vertexFormat & kVertexBlendWeights) {
    GfxSlotSetWord(kSwitchBlending, 1);
  } else if (group.blendBuffer) {
    GfxSlotSetWord(kSwitchBlending, 2);
  }
  if (!(material.programFlags & kMaterialLit)) GfxSlotSetWord(kSwitchLight, 0);
  if (VariantOf(material)) GfxSlotSetWord(kSwitchVariant, 1);
  if (group.group->flags & 1) GfxSlotSetWord(kSwitchShadow, 1);
  if (material.drawFlags & kMaterialNoFog) GfxSlotSetWord(kSwitchFog, 0);
  if (vertexFormat & kVertexColor) GfxSlotSetWord(kSwitchVertexColors, 1);
  for (int i = 0; i < kTextureCount; ++i) {
    // A negative number means that the slot is empty.
    if (material.textures[i].texture >= 0) SetTextureSwitches(material.textures[i], i);
  }
}

}  // namespace

// Blended always counts. Cut-out counts only without the opaque flag.
bool IsBlended(const Material& material) {
  return material.drawFlags & kMaterialBlended ||
         (material.drawFlags & kMaterialCutOut && !(material.drawFlags & kMaterialOpaque));
}

// `program` replaces the one that the material names; null keeps the material's.
void MaterialBind(const ModelDrawInfo& group, const char* program) {
  const Material& material = *group.material;
  for (int i = 0; i < kTextureCount; ++i) {
    if (material.textures[i].texture < 0) continue;
    GfxActiveTexture(kGfxTexture0 + i);
    BindTexture(material.textures[i], group);
  }
  if (HasBlendFunction(material)) {
    GfxBlendEquation(kBlendEquations[Bits(material.drawFlags, kMaterialEquationShift, 3)]);
    GfxBlendFunc(kBlendFactors[Bits(material.drawFlags, kMaterialSourceShift, 4)],
                 kBlendFactors[Bits(material.drawFlags, kMaterialDestinationShift, 4)]);
  }
  // Both cases are set, so the result doesn't depend on the material before.
  if (material.drawFlags & kMaterialTwoSided) {
    GfxDisable(kGfxCullFace);
  } else {
    GfxEnable(kGfxCullFace);
  }
  if (const uint32_t variant = VariantOf(material)) {
    // Variant 3 passes 2 to the vertex program. Without a variant the constant keeps its old
    // value, and its switch isn't set.
    GfxSetProgramParam4f(kGfxVertexProgram, kVariantConstant, {float(variant - 1), 0, 0, 0});
  }
  MaterialSetShaderSlots(group);
  // The switches are set by now. The material's name may fill all 8 characters without a zero at
  // its end, so its length is limited.
  ResourceSetSelectByName(program ? program : std::string_view(material.program, strnlen(material.program, 8)));

  GfxMaterialfv(kGfxFront, kGfxDiffuse, material.diffuse);
  GfxMaterialfv(kGfxFront, kGfxAmbient, material.ambient);
  GfxMaterialfv(kGfxFront, kGfxSpecular, material.specular);
  GfxMaterialfv(kGfxFront, kGfxEmission, material.emission);
  GfxMaterialf(kGfxFront, kGfxShininess, material.shininess);
}

void MaterialUnbind(const Material& material) {
  for (int i = 0; i < kTextureCount; ++i) {
    const TextureSlot& slot = material.textures[i];
    if (slot.texture < 0) continue;
    GfxActiveTexture(kGfxTexture0 + i);
    if (i < 4) GfxDisable(TargetOf(slot));
    GfxBindTexture(TargetOf(slot), 0);
    if (Bits(slot.flags, kTextureBiasShift, 7)) GfxTexEnv(kGfxTextureFilterControl, kGfxTextureLodBias, 0);
  }
  // The loop leaves the last used unit active, so the first one is made active again.
  GfxActiveTexture(kGfxTexture0);
  if (!HasBlendFunction(material)) return;
  // Only a material that set a blend function gets here. Adding with source alpha and its inverse
  // is the state that others find afterwards.
  GfxBlendEquation(kGfxAdd);
  GfxBlendFunc(kGfxSourceAlpha, kGfxInverseSourceAlpha);
}

}  // namespace title
