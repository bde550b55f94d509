/*
 * Brings the constants of programs to the device, sending those whose marks say that they have
 * changed. What callers set waits in two banks with a mark for each group of four registers, while
 * matrices, lights, fog and materials have their marks in matrixStacks and changedConstants. The
 * setters only store, and the two upload functions send and clear the marks. One group of each
 * bank, the materials and the texture matrices are left to GfxUploadSharedConstants, and
 * MarkSharedConstantsChanged makes it send them again.
 */
#include "title/engine/render/program_constants.h"

#include <algorithm>

#include "title/engine/render/capabilities.h"
#include "title/engine/render/context.h"
#include "title/engine/render/matrix.h"
#include "title/engine/render/programs.h"

namespace title {

using graphics::ShaderKind;

namespace {

// Where the device's registers hold what. Only the constants that callers set lie before these.
enum VertexRegister : uint32_t {
  // The ranges follow each other without overlap: five program matrices fill 80 to 99, four
  // texture units 100 to 107, and lights and fog 108 to 114.
  kHighVertexConstants = 68,
  kModelViewProjection = 72,
  kModelView = 76,
  kProgramMatrices = 80,
  kTextureMatrices = 100,  ///< two registers for each unit
  kVertexLights = 108,
  kVertexMaterial = 116,
};
enum PixelRegister : uint32_t {
  kHighPixelConstants = 16,
  kPixelMatrix = 24,
  kPixelFog = 28,
  kPixelMaterial = 32,
};
constexpr int kVertexLightCount = 3, kProgramMatrixCount = 5, kTextureMatrixCount = 4;

/// Constants that callers set. They go to the device in groups of four.
struct ConstantBank {
  ShaderKind kind;
  uint32_t highConstants, constants;                 ///< where the upper range begins and ends
  uint32_t sharedGroup, sharedCount;                 ///< the group that GfxUploadSharedConstants sends, cut short
  std::array<Vec4, kModelViewProjection> registers;  ///< the size of the larger bank
  // A bit for each group. The larger bank has 72 registers and so 18 groups, which fit into 32
  // bits.
  uint32_t changedGroups;

  // The caller has checked the index. Register 70, for example, marks group 17.
  void Set(uint32_t index, const Vec4& value) {
    registers[index] = value;
    changedGroups |= 1u << index / 4;
  }
  void Upload(uint32_t group, uint32_t count) {
    device->SetConstants(kind, 4 * group, &registers[4 * group], count);
    changedGroups &= ~(1u << group);
  }
  void UploadChanged() {
    // Works on a copy of the marks, as Upload clears them one by one. `groups & groups - 1` drops
    // the lowest bit, the one just sent.
    for (uint32_t groups = changedGroups & ~(1u << sharedGroup); groups; groups &= groups - 1) {
      Upload(std::countr_zero(groups), 4);
    }
  }
  void UploadShared() {
    if (changedGroups >> sharedGroup & 1) Upload(sharedGroup, sharedCount);
  }
};
// Group 16 begins at register 64 and sends one register, group 3 begins at 12 and sends two. A
// value in vertex register 65 is stored but goes no further.
ConstantBank vertexBank{ShaderKind::Vertex, kHighVertexConstants, kModelViewProjection, 16, 1};
ConstantBank pixelBank{ShaderKind::Pixel, kHighPixelConstants, kPixelMatrix, 3, 2};

ConstantBank* FindBank(uint32_t target) {
  if (target == kGfxVertexProgram) return &vertexBank;
  return target == kGfxFragmentProgram ? &pixelBank : nullptr;
}

void SetMatrix(ShaderKind kind, uint32_t firstRegister, const Matrix& matrix) {
  device->SetConstants(kind, firstRegister, &matrix, 4);
}

void GfxUploadMatrixConstants() {
  MatrixStack &modelView = matrixStacks.modelView, &projection = matrixStacks.projection;
  if (modelView.changed || projection.changed) {
    // The product depends on both stacks, so a change of either sends it again. The mark of the
    // model view matrix has to stay set here, because the next step still needs it.
    SetMatrix(ShaderKind::Vertex, kModelViewProjection, MatrixProduct(modelView.Top(), projection.Top()));
    projection.changed = false;
  }
  if (std::exchange(modelView.changed, false)) SetMatrix(ShaderKind::Vertex, kModelView, modelView.Top());
  for (int i = 0; i < kProgramMatrixCount; ++i) {
    MatrixStack& stack = matrixStacks.program[i];
    if (!std::exchange(stack.changed, false)) continue;
    SetMatrix(ShaderKind::Vertex, kProgramMatrices + 4 * i, stack.Top());
    // Pixel programs get this one matrix as well.
    if (i == 1) SetMatrix(ShaderKind::Pixel, kPixelMatrix, stack.Top());
  }
}

void GfxUploadFogLightConstants() {
  auto& [materials, fogChanged, lightsChanged] = changedConstants;
  // Only the first three lights have registers. A change of a later one alone sends nothing, and
  // its mark stays until the next time that something is sent.
  if (!fogChanged && !std::count(lightsChanged.begin(), lightsChanged.begin() + kVertexLightCount, true)) return;
  fogChanged = false;
  lightsChanged = {};

  const FogState& fog = attribState.fog;
  // Ambient and diffuse color of each light, then fog: the ambient color of light 2 goes to 108 +
  // 4 = 112 and the fog to 114.
  Vec4 vertexConstants[2 * kVertexLightCount + 1];
  for (int i = 0; i < kVertexLightCount; ++i) {
    vertexConstants[2 * i] = attribState.lighting.lights[i].ambient;
    vertexConstants[2 * i + 1] = attribState.lighting.lights[i].diffuse;
  }
  vertexConstants[2 * kVertexLightCount] = {fog.density, fog.start, fog.end, fog.scale};
  device->SetConstants(ShaderKind::Vertex, kVertexLights, vertexConstants, std::size(vertexConstants));

  // Fog comes first here, then light 0, in registers 28 to 30.
  const Vec4 pixelConstants[] = {vertexConstants[2 * kVertexLightCount], vertexConstants[0], vertexConstants[1]};
  device->SetConstants(ShaderKind::Pixel, kPixelFog, pixelConstants, std::size(pixelConstants));
}

}  // namespace

void GfxSetProgramParam4f(uint32_t target, uint32_t index, const Vec4& value) {
  ConstantBank* const bank = FindBank(target);
  if (bank && index < bank->highConstants) bank->Set(index, value);
}

void GfxSetProgramParam4fDirect(uint32_t target, uint32_t index, const Vec4& value) {
  ConstantBank* const bank = FindBank(target);
  // Leaves room for 4 vertex and 8 fragment registers. Index 3 of the vertex bank is register 71.
  if (bank && index < bank->constants - bank->highConstants) bank->Set(bank->highConstants + index, value);
}

void GfxFlushProgramConstants() {
  GfxUploadMatrixConstants();
  GfxUploadFogLightConstants();
  vertexBank.UploadChanged();
  pixelBank.UploadChanged();
}

void GfxUploadSharedConstants() {
  if (std::exchange(changedConstants.materials, false)) {
    const MaterialState& material = attribState.lighting.front;
    // Five registers are read from the start of MaterialState, so its layout has to match what
    // programs expect.
    device->SetConstants(ShaderKind::Vertex, kVertexMaterial, &material, 5);
    device->SetConstants(ShaderKind::Pixel, kPixelMaterial, &material, 5);
  }
  vertexBank.UploadShared();
  pixelBank.UploadShared();
  for (int unit = 0; unit < kTextureMatrixCount; ++unit) {
    MatrixStack& stack = matrixStacks.texture[unit];
    if (!std::exchange(stack.changed, false)) continue;
    // Transposed, the first two rows are what gives x and y of a texture coordinate, so two
    // registers are enough for a unit.
    const Matrix rows = MatrixTranspose(stack.Top());
    device->SetConstants(ShaderKind::Vertex, kTextureMatrices + 2 * unit, &rows, 2);
  }
}

void MarkSharedConstantsChanged() {
  changedConstants.materials = true;
  // Marks only the shared group, so the next flush doesn't send the other groups again.
  for (ConstantBank* bank : {&vertexBank, &pixelBank}) bank->changedGroups |= 1u << bank->sharedGroup;
  for (int unit = 0; unit < kTextureMatrixCount; ++unit) matrixStacks.texture[unit].changed = true;
}

}  // namespace title
