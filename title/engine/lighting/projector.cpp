/*
 * Lays a repeating texture over the scene by means of a matrix from world to texture coordinates.
 * The task's update looks for the texture while its bank is in use and adds up how far it has
 * moved; binding builds the matrix from that sum and the environment's current parameters. Bind
 * does nothing without a live task or a valid texture, and Unbind clears the unit again.
 */
#include "title/engine/lighting/projector.h"

#include <utility>

#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/render/gfx.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("SDCL");
constexpr uint32_t kUnit = kGfxTexture0 + 8, kMatrix = kGfxProgramMatrix0 + 3;
constexpr int32_t kModel = 0x00150013;  ///< has the texture
const Constant<float> kHalf{0x820250B8, 0.5f};

uint32_t texture;  ///< 0: none
Vec3 offset;       ///< how far it has moved

/// The first one of the model.
uint32_t FindTexture() {
  const std::span<const u32> textures = ResourceBankGetTable(kModel >> 16);
  // The first missing material ends the search.
  for (uint32_t i = 0; const Material* const material = ResourceGetMaterial(kModel, i); ++i) {
    for (const TextureSlot& slot : material->textures) {
      // A slot may hold a negative number for no texture, so the range is checked before the table
      // is read.
      if (slot.texture >= 0 && slot.texture < std::ssize(textures)) return textures[slot.texture];
    }
  }
  return 0;
}

/// From the world to the texture.
Matrix ProjectorMatrix(const ProjectorParams& params) {
  const Vec3 forward = Vec3Normalize(-params.eye);
  // Needs an eye that isn't straight along z, where the cross product would be zero.
  const Vec3 right = Vec3Normalize(Cross(forward, {0, 0, -1})), up = Cross(right, forward);
  // The texture spans twice halfSize: with 100, a move of 200 along a side is one whole repeat.
  const float scale = kHalf / params.halfSize;
  Matrix result = Matrix::Identity();
  for (const auto& [row, side] : {std::pair{0, right}, {1, up}}) {
    for (int axis = 0; axis < 3; ++axis) result[row][axis] = scale * side[axis];
    result[row][3] = scale * Dot(side, offset);
  }
  return result;
}

void SdclTaskInit(void*) {
  texture = 0;
  offset = {};
}

void SdclTaskUpdate(void*) {
  const ProjectorParams& params = Task55StateGetBlock().projector;
  if (params.texture != 0 || !ResourceBankInUse(kModel >> 16)) {
    texture = 0;
  } else if (!texture) {
    texture = FindTexture();
  }
  // The anchor's move is added so that the texture stays on the ground while world coordinates
  // shift; the drift below goes on during a pause.
  if (!PauseIsActive()) offset += GameStateGetAnchor();
  offset += params.velocity;
}

}  // namespace

void SdclCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateTagged(kTag, 0, TaskClass::Game);
  TaskSetCallbacks(task, {.init = SdclTaskInit, .update = SdclTaskUpdate});
  TaskSetRunFlags(task, runMode);
}

void SdclProjectorBind() {
  if (!TaskIsAliveByTag(kTag) || !GfxIsTexture(texture)) return;
  GfxMatrixMode(kMatrix);
  GfxLoadTransposeMatrix(ProjectorMatrix(Task55StateGetBlock().projector));
  GfxMatrixMode(kGfxModelView);
  GfxActiveTexture(kUnit);
  GfxBindTexture(kGfxTexture2D, texture);
  GfxTexParameter(kGfxTexture2D, kGfxTextureWrapS, kGfxRepeat);
  GfxTexParameter(kGfxTexture2D, kGfxTextureWrapT, kGfxRepeat);
  GfxActiveTexture(kGfxTexture0);
}

void SdclProjectorUnbind() {
  GfxActiveTexture(kUnit);
  GfxBindTexture(kGfxTexture2D, 0);
  GfxActiveTexture(kGfxTexture0);
}

}  // namespace title
