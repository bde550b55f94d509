/*
 * Chooses the code that a scene runs besides its data, and holds the shorter pieces of that code.
 * Task39FindHandler turns a scene number into a set of handlers, either by arithmetic for the
 * endings or from a table. The handlers receive the scene's work and change its objects by number,
 * mostly through helpers that pass over an object without an actor. Others change the scenery or
 * the clip range of the scene's view. Two lookups by scene time and by number read fixed tables of
 * the game.
 */
#include "title/game/cutscenes/scene_handlers.h"

#include <algorithm>

#include "title/engine/lighting/shadows.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/scenery/stage_sets.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

// Ties a scene's number to its handlers.
struct SceneCode {
  int32_t scene;
  SceneHandlers handlers;
};
// Searched from the top by scene number, so the order of rows is free, but a second row for the
// same scene would never be reached. Handlers that a row doesn't name keep their default. The
// endings are missing here because Task39FindHandler deals with them before it searches.
constexpr SceneCode kSceneCode[] = {
    {kClimbScene, {.create = Task39HandlerViewClip}},
    {2, {.create = Task39HandlerActor2Hold012}},
    {3, {.create = Task39HandlerActors012P3}},
    {4, {.create = Task39HandlerActors012P1}},
    {5, {.create = Task39HandlerActor22}},
    {6, {.create = Task39HandlerHold22}},
    {7, {.create = Task39HandlerActor0P3}},
    {8, {.create = Task39HandlerActor0P1}},
    {kCreditsScene, {.create = Task39HandlerSetByte584, .update = Task39HandlerViewFar}},
    {10, {.create = Task39HandlerActor1P2}},
    {11, {.create = Task39HandlerHold414243}},
    {12, {.create = Task39HandlerStartSet13, .destroy = Task39HandlerRestartSet}},
    {13,
     {.create = Task39HandlerViewModelCreate,
      .update = Task39HandlerViewModelUpdate,
      .destroy = Task39HandlerViewModelDestroy}},
    {14,
     {.create = SceneHandlerModelsCreate,
      .update = Task39HandlerModelCues8,
      .draw = Task39HandlerDrawModel,
      .destroy = SceneHandlerModelsDestroy}},
    {15,
     {.create = SceneHandlerModelsBankCreate, .update = Task39HandlerModelCue1, .destroy = SceneHandlerModelsDestroy}},
    {16,
     {.create = Task39HandlerEffectsCreate,
      .update = Task39HandlerEffectsUpdate,
      .destroy = Task39HandlerEffectsDestroy}},
    {17,
     {.create = Task39HandlerEffectsSpriteCreate,
      .update = Task39HandlerEffectsSpriteUpdate,
      .draw = Task39HandlerSpriteDraw,
      .destroy = Task39HandlerEffectsSpriteDestroy}},
    {18,
     {.create = Task39HandlerEffectsSprite28A,
      .update = Task39HandlerEffectsSdclSchedule,
      .draw = Task39HandlerSpriteDraw,
      .destroy = Task39HandlerEffectsSpriteDestroy}},
    {19,
     {.create = Task39HandlerEffectsSprite28B,
      .update = Task39HandlerEffectsSdclSchedule,
      .draw = Task39HandlerSpriteDraw,
      .destroy = Task39HandlerEffectsSpriteDestroy}},
    {20,
     {.create = Task39HandlerSpriteCreate27A,
      .update = Task39HandlerSpriteScheduleA,
      .draw = Task39HandlerSpriteDraw,
      .destroy = Task39HandlerSpriteSdclDestroy}},
    {21,
     {.create = Task39HandlerSpriteCreate27B,
      .update = Task39HandlerSpriteScheduleB,
      .draw = Task39HandlerSpriteDraw,
      .destroy = Task39HandlerSpriteSdclDestroy}},
    {22,
     {.create = Task39HandlerSpriteSdclCreate,
      .update = Task39HandlerSpriteVecUpdate,
      .draw = Task39HandlerSpriteDraw,
      .destroy = Task39HandlerSpriteSdclDestroy}},

    // Between the stages.
    {kEndScene, {.create = Task39HandlerEntryOff65}},
    {kEndScene + 1, {.create = Task39HandlerEntryOff65}},
    {kEndScene + 2, {.create = Task39HandlerEntryOff65}},
    {kClosingScene, {.create = Task39HandlerEntryOff76}},
    {kClosingScene + 1, {.create = Task39HandlerEntryOff76}},
    {kClosingScene + 2, {.create = Task39HandlerEntryOff76}},

    // The openings.
    {kTakeOffScene, {.create = Task39HandlerHold012}},
    {kTakeOffScene + 1, {.create = Task39HandlerHold012}},
    {kTakeOffScene + 2, {.create = Task39HandlerHold012}},

    // The records.
    {kSoloRecordsScene, {.create = Task39HandlerRecordActors3, .update = Task39HandlerViewFar}},
    {kPairRecordsScene, {.create = Task39HandlerRecordActors6, .update = Task39HandlerPhases6}},
};
/// The endings bring their own scenery: that of the stage is gone.
constexpr SceneHandlers kEnding{.create = Task39HandlerStartSet13, .destroy = Task39HandlerRestartSet};
// For every second group of ending scenes; the groups between them get kEnding.
constexpr SceneHandlers kLastScene{.create = Task39HandlerSpriteCreate13,
                                   .update = Task39HandlerSpriteUpdate,
                                   .draw = Task39HandlerSpriteDraw,
                                   .destroy = Task39HandlerSpriteDestroy};

// A list ends after count spans or at the end mark, whichever comes first.
struct SceneFocusList {
  s32 count;
  Ptr<const SceneFocus> spans;  ///< one that begins below 0 ends the list
};
// Indexed by scene number, so a number has to be checked against kSceneLimit first.
const Static<SceneFocusList[kSceneLimit]> sceneFocusLists{0x8252DC10};
const Static<u32[12]> figureVariants{0x8252435C};

// The first two belong together, for a scene that sets its whole range itself. The third goes with
// the far distance of the default view.
const Constant<float> kNear{0x82008C14, 0.1f}, kFar{0x820090BC, 10000}, kUsualNear{0x82001400, 3};

// The last route number that still counts as early.
constexpr int32_t kEarlyStages = 6;

// The one check that the actor functions share. Handlers name objects by fixed numbers, such as 22
// or 41, and a scene may have fewer; null then means that there is nothing to do.
const Task39Object* FindActor(const Task39Work& work, int32_t object) {
  const bool exists = object >= 0 && object < std::ssize(work.objects) && work.objects[object].actor;
  return exists ? &work.objects[object] : nullptr;
}

/// Gives an actor other colours.
void Repaint(Task39Work& work, int32_t object, int32_t colours) {
  // The kind is asked of the actor itself and passed back in, so that only the colours differ
  // after the reset.
  Actor* const actor = Task39EntryActor(work, object);
  if (actor) ActorReset(actor, ActorGetKind(actor), colours, 0);
}

/// Makes an actor the aircraft that a record tells of.
void Restyle(Task39Work& work, int32_t object, uint8_t style) {
  // One byte holds both choices: the low four bits pick the aircraft, the high four its variant.
  // 0x21 gives aircraft 1 in variant 2.
  Actor* const actor = Task39EntryActor(work, object);
  if (actor) ActorReset(actor, PlayerAircraftParamOf(style & 0xF), PlayerVariantWordOf(style >> 4), 0);
}

void SetSceneClip(float near, float far) {
  // The range is set on the view that was pushed. If the push fails there is nothing to set and
  // nothing to pop.
  if (!ViewPush(Task39GetViewId())) return;
  ViewSetClipRange(near, far);
  ViewPop();
}

}  // namespace

// The endings run in groups of kSceneAircraft scenes that take turns. Offsets 0 to kSceneAircraft
// - 1 are group 0 and get kEnding, the next kSceneAircraft are group 1 and get kLastScene, then it
// starts over. Null means that the scene has no code of its own. The result points into constants,
// so nobody has to free it.
const SceneHandlers* Task39FindHandler(int32_t scene) {
  if (scene >= kFirstEndingScene && scene < kSoloRecordsScene) {
    return (scene - kFirstEndingScene) / kSceneAircraft % 2 ? &kLastScene : &kEnding;
  }
  const SceneCode* const code = std::ranges::find(kSceneCode, scene, &SceneCode::scene);
  return code == std::end(kSceneCode) ? nullptr : &code->handlers;
}

// Both ends of a span belong to it, and the first span that holds the position decides. If one
// ends at 100 and the next begins there, 100 goes to the earlier one. A span that is off gives
// null at once, even if a later one would fit as well.
const SceneFocus* Task39FindTimedEntry(int32_t scene, float position) {
  if (scene < 0 || scene >= kSceneLimit) return nullptr;
  const SceneFocusList& list = sceneFocusLists[scene];
  for (int32_t i = 0; i < list.count && list.spans[i].from >= 0; ++i) {
    const SceneFocus& span = list.spans[i];
    if (position >= span.from && position <= span.to) return span.isOn ? &span : nullptr;
  }
  return nullptr;
}

// Numbers outside the table take the nearest end: -5 reads entry 0 and 20 reads entry 11.
int32_t Task39TableWord12(int32_t number) {
  return figureVariants[std::clamp(number, 0, static_cast<int32_t>(figureVariants.size()) - 1)];
}

// Hides only the figure's element; the object itself stays active. Inactive objects and those
// without a figure or element are left alone.
void Task39EntryElementOff(Task39Work& work, int32_t object) {
  if (object < 0 || object >= std::ssize(work.objects)) return;
  const Task39Object& entry = work.objects[object];
  if (entry.isActive && entry.figure && entry.figure->element) entry.figure->element->SetShowRequest(false);
}

// The flag is stored the other way round: true switches the object off, false switches it on
// again.
void Task39EntrySetInactive(Task39Work& work, int32_t object, bool inactive) {
  if (object >= 0 && object < std::ssize(work.objects)) work.objects[object].isActive = !inactive;
}
// The entry leads to the scene's own record of the actor, and that to the actor. The last step can
// still be null, so callers test the result.
Actor* Task39EntryActor(Task39Work& work, int32_t object) {
  const Task39Object* const entry = FindActor(work, object);
  return entry ? entry->actor->actor : nullptr;
}
// Without a map only isHeld changes, and shadowMap keeps its last number.
void Task39EntryHold(Task39Work& work, int32_t object, std::optional<int32_t> shadowMap) {
  const Task39Object* const entry = FindActor(work, object);
  if (!entry) return;
  entry->actor->isHeld = shadowMap.has_value();
  if (shadowMap) entry->actor->shadowMap = *shadowMap;
}

void Task39HandlerSetByte584(Task39Work& work) { work.shot.usesMainCentre = true; }

// Object and map have the same number here.
void Task39HandlerHold012(Task39Work& work) {
  for (const int32_t object : {0, 1, 2}) Task39EntryHold(work, object, object);
}
void Task39HandlerActor2Hold012(Task39Work& work) {
  Repaint(work, 2, 1);
  Task39HandlerHold012(work);
}
void Task39HandlerActors012P3(Task39Work& work) {
  for (const int32_t object : {0, 1, 2}) Repaint(work, object, 3);
  Task39HandlerHold012(work);
}
void Task39HandlerActors012P1(Task39Work& work) {
  for (const int32_t object : {0, 1, 2}) Repaint(work, object, 1);
  Task39HandlerHold012(work);
}
void Task39HandlerHold22(Task39Work& work) { Task39EntryHold(work, 22, 0); }
void Task39HandlerActor22(Task39Work& work) {
  Repaint(work, 22, 1);
  Task39HandlerHold22(work);
}
void Task39HandlerActor0P3(Task39Work& work) {
  Repaint(work, 0, 3);
  Task39EntryHold(work, 0, 0);
}
void Task39HandlerActor0P1(Task39Work& work) {
  Repaint(work, 0, 1);
  Task39EntryHold(work, 0, 0);
}
void Task39HandlerActor1P2(Task39Work& work) {
  Repaint(work, 1, 2);
  Task39EntryHold(work, 1, 0);
}
// Objects 41, 42 and 43 get maps 0, 1 and 2.
void Task39HandlerHold414243(Task39Work& work) {
  for (const int32_t map : {0, 1, 2}) Task39EntryHold(work, 41 + map, map);
}

// Places count from the best, objects the other way: place 0 goes to object 2, place 1 to object 1
// and place 2 to object 0. The map has the number of the place. Table 0 is for one player, so only
// the first style is read.
void Task39HandlerRecordActors3(Task39Work& work) {
  const RecordArea records = SaveCopyRecordsOut();
  for (const int32_t place : {0, 1, 2}) {
    Restyle(work, 2 - place, records.tables[0].entries[place].styles[0]);
    Task39EntryHold(work, 2 - place, place);
  }
}
void Task39HandlerRecordActors6(Task39Work& work) {
  // A row for each place, a column for each player: the best pair becomes objects 5 and 3. No
  // shadow maps are given out here; Task39HandlerPhases6 does that while the scene runs.
  constexpr int32_t kObjects[][2] = {{5, 3}, {2, 4}, {1, 0}};
  const RecordArea records = SaveCopyRecordsOut();
  for (const int32_t place : {0, 1, 2}) {
    for (const int player : {0, 1}) {
      Restyle(work, kObjects[place][player], records.tables[1].entries[place].styles[player]);
    }
  }
}
// Runs as the scene's update. Six actors share two shadow maps, so only the pair whose turn it is
// holds them. The third place comes first and the best last.
void Task39HandlerPhases6(Task39Work& work) {
  constexpr struct {
    int32_t begin, end;  ///< frames
    int32_t objects[2];
  } kPhases[] = {{0, 1241, {1, 0}}, {1241, 1600, {2, 4}}, {1600, 2310, {5, 3}}};
  const int32_t frame = ToInt(Task39GetFloat16());
  for (const auto& phase : kPhases) {
    // The end is not part of a phase: frame 1240 is the last of the first pair, 1241 the first of
    // the second. From 2310 on nobody holds a map.
    const bool isNow = frame >= phase.begin && frame < phase.end;
    for (const int32_t map : {0, 1}) {
      Task39EntryHold(work, phase.objects[map], isNow ? std::optional(map) : std::nullopt);
    }
  }
  // 1024 applies to frames 901 to 2309, which is not tied to the start of any phase.
  SdclSetEntryWords(frame > 900 && frame < 2310 ? 1024 : 512);
  // A scene has one update, so this one must also do what the scene of the solo records gets from
  // its own row.
  Task39HandlerViewFar(work);
}

// Up to route 6 object 6 goes and 5 stays; after that it is the other way round.
void Task39HandlerEntryOff65(Task39Work& work) {
  Task39EntrySetInactive(work, GameStateGetRoute() <= kEarlyStages ? 6 : 5, true);
}
// The same choice between 7 and 6: here object 6 is the one that stays on the early routes.
void Task39HandlerEntryOff76(Task39Work& work) {
  Task39EntrySetInactive(work, GameStateGetRoute() <= kEarlyStages ? 7 : 6, true);
}

// Used as create, with Task39HandlerRestartSet as the destroy that goes with it.
void Task39HandlerStartSet13(Task39Work&) { StageObjStartSet(kEndingSet); }
void Task39HandlerRestartSet(Task39Work&) { StageObjRestartSet(); }
void Task39HandlerViewClip(Task39Work&) { SetSceneClip(kNear, kFar); }
// As an update it copies the default view's far distance anew each time, so the scene follows it
// if it changes.
void Task39HandlerViewFar(Task39Work&) {
  ViewPush(kDefaultView);
  // The range is that of the view pushed last, so it has to be read before the pop.
  const float far = ViewGetClipRange().far;
  ViewPop();
  SetSceneClip(kUsualNear, far);
}

}  // namespace title
