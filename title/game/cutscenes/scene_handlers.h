// What scenes do by code of their own. Which scene does what stands in the table in scene_handlers.cpp; each function
// here has its place in a row of that table.
#pragma once

#include "title/game/cutscenes/scene_work.h"

namespace title {

// For the functions below. Objects that a scene doesn't have are ignored.

void Task39EntrySetInactive(Task39Work& work, int32_t object, bool inactive);
/// Null: it has none.
Actor* Task39EntryActor(Task39Work& work, int32_t object);
/// Lets an actor throw its shadow into a map of its own; without a map it throws none.
void Task39EntryHold(Task39Work& work, int32_t object, std::optional<int32_t> shadowMap);

void Task39HandlerSetByte584(Task39Work& work);  ///< the picture's middle is that of the game

// Who is in the scene: whose colours he has, and whose shadow is seen.

void Task39HandlerActor2Hold012(Task39Work& work);
void Task39HandlerActors012P3(Task39Work& work);
void Task39HandlerActors012P1(Task39Work& work);
void Task39HandlerHold012(Task39Work& work);
void Task39HandlerActor22(Task39Work& work);
void Task39HandlerActor0P3(Task39Work& work);
void Task39HandlerActor0P1(Task39Work& work);
void Task39HandlerActor1P2(Task39Work& work);
void Task39HandlerHold22(Task39Work& work);
void Task39HandlerHold414243(Task39Work& work);
/// The aircraft of the best three games.
void Task39HandlerRecordActors3(Task39Work& work);
/// The aircraft of the best three games for two, which are seen in turns.
void Task39HandlerRecordActors6(Task39Work& work);
void Task39HandlerPhases6(Task39Work& work);
// One of two objects, by the stages that lie behind the player.
void Task39HandlerEntryOff65(Task39Work& work);
void Task39HandlerEntryOff76(Task39Work& work);

// Where it takes place, and how far one can see.

void Task39HandlerStartSet13(Task39Work& work);
void Task39HandlerRestartSet(Task39Work& work);
void Task39HandlerViewClip(Task39Work& work);
void Task39HandlerViewFar(Task39Work& work);

// Scenes with a caption over the picture, in scenery of their own.

void Task39HandlerSpriteSdclCreate(Task39Work& work);
void Task39HandlerSpriteCreate13(Task39Work& work);
void Task39HandlerSpriteCreate27A(Task39Work& work);
void Task39HandlerSpriteCreate27B(Task39Work& work);
void Task39HandlerSpriteUpdate(Task39Work& work);
void Task39HandlerSpriteVecUpdate(Task39Work& work);  ///< nothing drifts
void Task39HandlerSpriteScheduleA(Task39Work& work);
void Task39HandlerSpriteScheduleB(Task39Work& work);
void Task39HandlerSpriteDraw(Task39Work& work);
void Task39HandlerSpriteDestroy(Task39Work& work);
void Task39HandlerSpriteSdclDestroy(Task39Work& work);

// Scenes with models that come and go.

void Task39HandlerViewModelCreate(Task39Work& work);
void Task39HandlerViewModelUpdate(Task39Work& work);  ///< one stays around the camera
void Task39HandlerViewModelDestroy(Task39Work& work);
void SceneHandlerModelsCreate(Task39Work& work);
void SceneHandlerModelsBankCreate(Task39Work& work);
void Task39HandlerModelCues8(Task39Work& work);
void Task39HandlerModelCue1(Task39Work& work);
void Task39HandlerDrawModel(Task39Work& work);
void SceneHandlerModelsDestroy(Task39Work& work);

// Scenes with a field of effects around a model.

void Task39HandlerEffectsCreate(Task39Work& work);
void Task39HandlerEffectsSpriteCreate(Task39Work& work);
void Task39HandlerEffectsSprite28A(Task39Work& work);
void Task39HandlerEffectsSprite28B(Task39Work& work);
void Task39HandlerEffectsUpdate(Task39Work& work);
void Task39HandlerEffectsSpriteUpdate(Task39Work& work);
void Task39HandlerEffectsSdclSchedule(Task39Work& work);
void Task39HandlerEffectsDestroy(Task39Work& work);
void Task39HandlerEffectsSpriteDestroy(Task39Work& work);

/// The memory of the scenes with captions.
struct SceneCaption {
  Sprite sprite;
};
/// Opens the caption of this name. It stays until the scene ends.
void SceneCaptionOpen(Task39Work& work, const char* animation);

}  // namespace title
