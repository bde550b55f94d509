// Draws the enemies and all else that the stage has placed, with the marks on them.
#include <cmath>

#include "title/engine/effects/scene_pictures.h"
#include "title/engine/lighting/light_keyframes.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr int kTrailLayer = 21;
constexpr int kStageLight = 2;

// Light and matrix are pushed for this actor alone and popped in reverse order; a missing pop
// would leak them into whatever is drawn next.
void DrawActor(const StageWorldEntry& entry, float distance) {
  LightSelectPushSet(LightBlendForStage(entry.light, kStageLight, distance));
  MatrixPushLoad(entry.matrix);
  ActorDraw(entry.actor, entry.detailLevel);
  MatrixPop();
  LightSelectPop();
}

void DrawTrail(const StageWorldEntry& entry) {
  // Both quads share this place in view space and the colour; only size, angle and picture differ.
  const Vec3 place = ViewGetViewMatrix().TransformPoint(entry.position);
  for (int i = 0; i < 2; ++i) {
    const FacingQuad quad{place, entry.quadSize[i], entry.quadAngle[i], entry.quadColor};
    ObjectManagerUseSlot(releasePictures[i], quad, kTrailLayer);
  }
}

void DrawMarks(const StageWorldEntry& entry) {
  SpriteAnimDraw(entry.markerA);
  SpriteAnimDraw(entry.markerB);
  // The special marker gives way while the entry is aimed at.
  if (!(entry.flags & kEntryAimedAt)) SpriteAnimDraw(entry.specialMarker);
  SpriteAnimDraw(entry.spriteC);
  SpriteAnimDraw(entry.spriteD);
}

}  // namespace

void StageTaskDraw(StageTaskWork& work) {
  for (const StageWorldEntry& entry : work.entries) {
    if (!(entry.flags & kEntryLive) || !(entry.flags & kEntryActive)) continue;
    ActorClearFlags(entry.actor, kActorFacesCamera);
    // The distance that blends the light takes the stage's travel into account: z = -420 after a
    // travel of 100 gives 320.
    DrawActor(entry, std::abs(entry.position.z + work.travel.z));
    if (entry.kind == kFlare && entry.childMode == kChildReleased) DrawTrail(entry);
    // On the continue and game over screens the objects are still drawn, but without their marks.
    if (!GameStateTestMask(kContinueScreen | kGameOverScreen)) DrawMarks(entry);
  }
}

}  // namespace title
