/*
 * Casts a repeating texture over the world like a projector. The task's update finds the texture
 * while its resource bank is in use and works out the matrix from the world to the texture;
 * SdclProjectorBind hands both to the graphics unit, and SdclProjectorUnbind takes the texture off
 * again. The three variables below are all that passes between update and binding, so the update
 * has to run first.
 */
#include "title/stageobjects/projector.h"

#include "title/pipeline/pause.h"
#include "title/render/gfx.h"
#include "title/resources/resource_bank.h"
#include "title/tasks/environment.h"
#include "title/tasks/game_state.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("SDCL");
constexpr uint32_t kUnit = kGfxTexture0 + 8, kMatrix = kGfxProgramMatrix0 + 3;
constexpr int32_t kModel = 0x00150013;  ///< has the texture
const Constant<float> kHalf{0x820250B8, 0.5f}, kDown{0x820012DC, -1};

uint32_t texture;  ///< 0: none
Vec3 offset;
Matrix matrix;  ///< from the world to the texture

/// The first one of the model.
uint32_t FindTexture() {
  const std::span<const u32> textures = ResourceBankGetTable(kModel >> 16);
  for (uint32_t i = 0; const Material* const material = ResourceGetMaterial(kModel, i); ++i) {
    for (const TextureSlot& slot : material->textures) {
      // Skips slots whose number is negative or beyond the bank's table.
      if (slot.texture >= 0 && slot.texture < std::ssize(textures)) return textures[slot.texture];
    }
  }
  return 0;
}

void SdclTaskInit(void*) {
  texture = 0;
  offset = {};
  matrix = Matrix::Identity();
}

void SdclTaskUpdate(void*) {
  const ProjectorParams& params = Task55StateGetBlock().projector;
  // A params.texture other than 0 switches the projection off. The handle belongs to the bank, so
  // it is dropped when the bank goes and looked up again when it returns.
  if (params.texture != 0 || !ResourceBankInUse(kModel >> 16)) {
    texture = 0;
  } else if (!texture) {
    texture = FindTexture();
  }
  // A pause stops the drift with the anchor, but not the velocity of the projector itself.
  if (!PauseIsActive()) offset += GameStateGetAnchor();
  offset += params.velocity;

  GfxMatrixMode(kGfxModelView);
  GfxPushMatrix();
  GfxLoadIdentity();
  // The steps act on a point in reverse order: shift, view, projection to -1..1, then halving.
  // With a halfSize of 100, a point 50 to the side lands at 0.25. As the texture repeats, no shift
  // into 0..1 is needed.
  GfxScale(Vec3{1, 1, 1} * kHalf);
  GfxOrtho2D(-params.halfSize, params.halfSize, -params.halfSize, params.halfSize);
  GfxLookAt(params.eye, {0, 0, 0}, {0, 0, +kDown});
  GfxTranslate(offset);
  GfxGetFloats(kGfxModelViewMatrix, matrix[0]);
  GfxPopMatrix();
}

}  // namespace

void SdclCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateTagged(kTag, 0, TaskClass::Game);
  TaskSetCallbacks(task, {.init = SdclTaskInit, .update = SdclTaskUpdate});
  TaskSetRunFlags(task, runMode);
}

void SdclProjectorBind() {
  // While no texture is found the handle is 0, which is no texture, so nothing is bound.
  if (!TaskIsAliveByTag(kTag) || !GfxIsTexture(texture)) return;
  GfxMatrixMode(kMatrix);
  GfxLoadMatrix(matrix);
  GfxMatrixMode(kGfxModelView);
  GfxActiveTexture(kUnit);
  GfxBindTexture(kGfxTexture2D, texture);
  GfxTexParameter(kGfxTexture2D, kGfxTextureWrapS, kGfxRepeat);
  GfxTexParameter(kGfxTexture2D, kGfxTextureWrapT, kGfxRepeat);
  // Back to the first unit, or later texture calls would change this one.
  GfxActiveTexture(kGfxTexture0);
}

void SdclProjectorUnbind() {
  GfxActiveTexture(kUnit);
  GfxBindTexture(kGfxTexture2D, 0);
  GfxActiveTexture(kGfxTexture0);
}

}  // namespace title
