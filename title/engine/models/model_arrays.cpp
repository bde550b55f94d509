/*
 * Sets up the vertex input of one group for as long as an object lives: its index buffer, its
 * positions, an optional second set of positions, and texture coordinates for the units that need
 * them. The constructor goes through the material's textures in order, because a sharing texture
 * looks at the units claimed before it. The destructor undoes what was claimed. The group is kept
 * by reference and must outlive the object.
 */
#include "title/engine/models/model_arrays.h"

#include <algorithm>
#include <cstring>

#include "title/engine/render/gfx.h"

namespace title {

namespace {

const Constant<Matrix> kUnitChoices{0x8201F910, Matrix::Identity()};  // a row for each unit that textures can share
constexpr uint32_t kUnitChoiceConstant = 12;                          // and 13, for the other kind of such textures

constexpr uint32_t kBlendVertices = 1;  // the array of the second buffer
constexpr int kCoordinateSets = 4;

void SetPositions(uint32_t array, uint32_t buffer, int vertexSize) {
  GfxBindBuffer(kGfxArrayBuffer, buffer);
  GfxVertexAttribPointer(array, 3, kGfxFloat, vertexSize, BufferOffset(0));
}

}  // namespace

ModelArrays::ModelArrays(const ModelDrawInfo& group) : group_(group) {
  const int vertexSize = int(VertexFormatSize(group.part->vertexFormat));
  GfxBindBuffer(kGfxElementArrayBuffer, group.indexBuffer);
  SetPositions(0, group.vertexBuffer, vertexSize);
  // SetCoordinates loads matrices, which have to end up in the texture matrix of the active unit.
  GfxMatrixMode(kGfxTexture);
  for (int i = 0; i < int(units_.size()); ++i) {
    const TextureSlot& slot = group.material->textures[i];
    const int set = group.group->textureCoordinates[i];
    const bool hasCoordinates = slot.Type() != kTextureGenerated && slot.Type() != kTextureCube;
    // The number 255, for none, fails the comparison with the four sets.
    if (slot.texture >= 0 && set < kCoordinateSets && hasCoordinates) SetCoordinates(slot, i, set);
  }
  GfxMatrixMode(kGfxModelView);
  if (group.blendBuffer) {
    GfxEnableVertexAttribArray(kBlendVertices);
    // The second buffer is read with the same vertex size, so it must be laid out like the part's
    // own.
    SetPositions(kBlendVertices, group.blendBuffer, vertexSize);
  }
  GfxUseBufferVertexFormat(true);
}

ModelArrays::~ModelArrays() {
  GfxUseBufferVertexFormat(false);
  if (group_.blendBuffer) GfxDisableVertexAttribArray(kBlendVertices);
  GfxMatrixMode(kGfxTexture);
  for (uint32_t i = 0; i < units_.size(); ++i) {
    // Units without a set were not touched by the constructor.
    if (units_[i].set < 0) continue;
    GfxActiveTexture(kGfxTexture0 + i);
    GfxLoadIdentity();
    GfxClientActiveTexture(kGfxTexture0 + i);
    GfxDisableClientState(kGfxTexCoordArray);
  }
  GfxMatrixMode(kGfxModelView);
  GfxActiveTexture(kGfxTexture0);
  GfxClientActiveTexture(kGfxTexture0);
  GfxBindBuffer(kGfxArrayBuffer, 0);
  GfxBindBuffer(kGfxElementArrayBuffer, 0);
}

void ModelArrays::SetCoordinates(const TextureSlot& slot, int number, int set) {
  const int unit = ModelTexCoordUnitSelect(slot, number, set);
  // A shared unit was already set up by the texture that claimed it first.
  if (units_[unit].set >= 0) return;
  units_[unit] = {set, &slot.matrix};

  const uint32_t format = group_.part->vertexFormat;
  // The mask keeps the components whose bits lie below that of the set; their size is where the
  // set begins. With positions alone before it, set 0 begins at byte 12.
  const uint32_t offset = VertexFormatSize(format & ((kVertexTextureCoordinates << set) - 1));
  GfxClientActiveTexture(kGfxTexture0 + unit);
  GfxEnableClientState(kGfxTexCoordArray);
  GfxTexCoordPointer(2, kGfxFloat, int(VertexFormatSize(format)), BufferOffset(offset));
  GfxActiveTexture(kGfxTexture0 + unit);
  GfxLoadTransposeMatrix(slot.matrix);
}

/// Textures of some types read the coordinates of an earlier one where those are the same.
int ModelArrays::ModelTexCoordUnitSelect(const TextureSlot& slot, int number, int set) const {
  if (slot.Type() != kTextureShared && slot.Type() != kTextureSharedOther) return number;
  // A free unit fits too. A claimed one must have the same matrix, as a unit holds a single one.
  const auto fits = [&](const Unit& unit) {
    return unit.set < 0 || (unit.set == set && !std::memcmp(unit.matrix, &slot.matrix, sizeof(Matrix)));
  };
  int unit = int(std::find_if(units_.begin(), units_.begin() + number, fits) - units_.begin());
  // Without a fit the search ends at `number`. The choice lies between units 0 and 1, and anything
  // higher becomes 0.
  if (unit > 1) unit = 0;
  const Matrix& choices = *kUnitChoices.operator->();
  // A row of the identity matrix marks the unit: unit 1 gives 0, 1, 0, 0.
  const Vec4 choice{choices[unit][0], choices[unit][1], choices[unit][2], choices[unit][3]};
  GfxSetProgramParam4f(kGfxFragmentProgram, kUnitChoiceConstant + (slot.Type() == kTextureSharedOther), choice);
  return unit;
}

}  // namespace title
