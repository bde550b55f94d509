// Scenes with a caption over the picture, in scenery of their own.
#include "title/engine/lighting/shadows.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/cutscenes/scene_handlers.h"
#include "title/game/scenery/stage_objects.h"

namespace title {
namespace {

constexpr uint32_t kLayout = 0x20004;
const Constant<float> kLayer{0x820090D8, 9}, kLowLayer{0x82001400, 3};
const Constant<const char*> kCaption13{0x820090CC, "demo_13"}, kCaption24{0x820090C0, "demo_24"},
    kCaption27A{0x820090DC, "demo_27a"}, kCaption27B{0x820090E8, "demo_27b"};

const Constant<float> kGround{0x820090C8, 90};

SpriteAnim* CaptionOf(Task39Work& work) { return work.memory ? SceneMemory<SceneCaption>(work).sprite.get() : nullptr; }

void StartStandingSet(int32_t set) {
  StageObjStartSet(set);
  SdclSetLevel(kGround);
  StageObjSetFlagBit30(true);
}

/// First some actors throw their shadows, then others.
struct ShadowTurns {
  int32_t first[3], second[2];  ///< objects, by their maps from the last one on
};
void RunShadowTurns(Task39Work& work, const ShadowTurns& turns) {
  constexpr int32_t kChange = 1300, kSoftFrom = 1650, kSoftTo = 1800;  // frames
  Task39HandlerSpriteVecUpdate(work);
  const int32_t frame = ToInt(Task39GetFloat16());
  const bool isSecond = frame > kChange;
  for (const int32_t map : {2, 1, 0}) {
    Task39EntryHold(work, turns.first[map], isSecond ? std::nullopt : std::optional(map));
  }
  for (const int32_t map : {1, 0}) {
    Task39EntryHold(work, turns.second[map], isSecond ? std::optional(map) : std::nullopt);
  }
  SdclSetEnable(isSecond);
  SdclSelectEntry(frame > kSoftFrom && frame <= kSoftTo ? 1 : 0);
}

}  // namespace

void SceneCaptionOpen(Task39Work& work, const char* animation) {
  Sprite& sprite = SceneMemoryCreate<SceneCaption>(work).sprite;
  SpriteAnimSetup(sprite, {.flags = kSpriteLoops, .layout = IdRemap(kLayout), .layer = kLayer});
  SpriteAnimSetAnim(sprite, animation);
  SpriteAnimPlaySegmentThen(sprite, kSpriteOpening, kSpriteIdle);
}

void Task39HandlerSpriteSdclCreate(Task39Work& work) {
  StartStandingSet(24);
  SdclSetEnable(true);
  SdclSelectEntry(0);
  Sprite& sprite = SceneMemoryCreate<SceneCaption>(work).sprite;
  SpriteAnimCreateSimple(sprite, IdRemap(kLayout), kLowLayer);
  SpriteAnimSetAnim(sprite, kCaption24);
}
void Task39HandlerSpriteCreate13(Task39Work& work) {
  SceneCaptionOpen(work, kCaption13);
  StageObjStartSet(13);
}
void Task39HandlerSpriteCreate27A(Task39Work& work) {
  SceneCaptionOpen(work, kCaption27A);
  StartStandingSet(27);
}
void Task39HandlerSpriteCreate27B(Task39Work& work) {
  SceneCaptionOpen(work, kCaption27B);
  StartStandingSet(27);
}

void Task39HandlerSpriteUpdate(Task39Work& work) { SpriteAnimUpdate(CaptionOf(work)); }
void Task39HandlerSpriteVecUpdate(Task39Work& work) {
  SpriteAnimUpdate(CaptionOf(work));
  GameStateSetAnchor({});
}
void Task39HandlerSpriteScheduleA(Task39Work& work) { RunShadowTurns(work, {{8, 6, 5}, {7, 4}}); }
void Task39HandlerSpriteScheduleB(Task39Work& work) { RunShadowTurns(work, {{9, 7, 6}, {8, 5}}); }
void Task39HandlerSpriteDraw(Task39Work& work) { SpriteAnimDraw(CaptionOf(work)); }

void Task39HandlerSpriteDestroy(Task39Work& work) {
  work.memory = nullptr;
  StageObjRestartSet();
}
void Task39HandlerSpriteSdclDestroy(Task39Work& work) {
  StageObjSetFlagBit30(false);
  Task39HandlerSpriteDestroy(work);
}

}  // namespace title
