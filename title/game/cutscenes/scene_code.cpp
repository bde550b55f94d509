/*
 * Gives certain scenes their own scenery, cast and code, from a table with a row for each scene or
 * run of scenes. SceneCodeStart looks up the row, starts the scenery, prepares the cast and then
 * makes the code object, which work.code owns. SceneCodeDraw draws that object, and SceneCodeEnd
 * destroys it before the stage's scenery returns. A row counts only if the title's own table of
 * routines lists the scene too, or if that table is unusable. The code objects reach actors by
 * object number through the Task39Entry functions, which ignore numbers that the scene doesn't
 * have.
 */
#include "title/game/cutscenes/scene_code.h"

#include <algorithm>

#include "title/engine/lighting/shadows.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

const Constant<float> kNearest{0x82008C14, 0.1f}, kFarthest{0x820090BC, 10000}, kUsualNearest{0x82001400, 3};
const Constant<const char*> kIslandsCaption{0x820090CC, "demo_13"}, kSmokeCaption{0x820090FC, "demo_23"},
    kMorningCaption{0x820090C0, "demo_24"}, kFirstCaption{0x820090DC, "demo_27a"},
    kOtherCaption{0x820090E8, "demo_27b"};

// Null both for a number outside the list and for an object that is no actor, so callers need only
// one test.
const Task39Object* FindActor(const Task39Work& work, int32_t object) {
  const bool exists = object >= 0 && object < std::ssize(work.objects) && work.objects[object].actor;
  return exists ? &work.objects[object] : nullptr;
}

void SetSight(float nearest, float farthest) {
  if (!ViewPush(Task39GetViewId())) return;
  ViewSetClipRange(nearest, farthest);
  ViewPop();
}

class ClimbScene : public SceneCode {
 public:
  explicit ClimbScene(Task39Work&) { SetSight(kNearest, kFarthest); }
};

/// Sees as far as the game, but nothing that is nearer than usual.
class DistantScene : public SceneCode {
 public:
  // Reads the far limit from the default view on each update, so a change there is followed.
  void Update(Task39Work&) override {
    ViewPush(kDefaultView);
    const float farthest = ViewGetClipRange().far;
    ViewPop();
    SetSight(kUsualNearest, farthest);
  }
};

class CreditsScene : public DistantScene {
 public:
  // Makes Task39ShotUpdate use the centre of the default view, as Task39ShotInit read it, in place
  // of a zero offset.
  explicit CreditsScene(Task39Work& work) { work.shot.usesMainCenter = true; }
};

// The aircraft that have made the records.

void Restyle(Task39Work& work, int32_t object, uint8_t style) {
  // One byte holds two numbers: the low four bits choose the aircraft and the high four its
  // variant. A style of 0x25 is aircraft 5 in variant 2.
  Actor* const actor = Task39EntryActor(work, object);
  if (actor) ActorReset(actor, PlayerAircraftParamOf(style & 0xF), PlayerVariantWordOf(style >> 4), 0);
}

class SoloRecordsScene : public DistantScene {
 public:
  explicit SoloRecordsScene(Task39Work& work) {
    const RecordArea records = SaveCopyRecordsOut();
    // Objects stand in reverse order of the places: the first place is object 2 and the third is
    // object 0. The shadow map goes by the place.
    for (const int32_t place : {0, 1, 2}) {
      Restyle(work, 2 - place, records.tables[0].entries[place].styles[0]);
      Task39EntryHold(work, 2 - place, place);
    }
  }
};

/// The pairs are seen one after the other, from the third to the first.
class PairRecordsScene : public DistantScene {
 public:
  explicit PairRecordsScene(Task39Work& work) {
    const RecordArea records = SaveCopyRecordsOut();
    // All six actors get their looks at the start; Update then only decides which pair is seen.
    for (const Pair& pair : kPairs) {
      for (const int player : {0, 1}) {
        Restyle(work, pair.objects[player], records.tables[1].entries[pair.place].styles[player]);
      }
    }
  }
  void Update(Task39Work& work) override {
    const int32_t frame = ToInt(Task39GetFloat16());
    for (const Pair& pair : kPairs) {
      // The end is exclusive, so pairs change without overlap: frame 1240 shows the third place,
      // 1241 the second and 1600 the first.
      const bool isSeen = frame >= pair.from && frame < pair.to;
      for (const int32_t map : {0, 1}) {
        // Pairs take turns with maps 0 and 1, so those that aren't seen have to give them up.
        Task39EntryHold(work, pair.objects[map], isSeen ? std::optional(map) : std::nullopt);
      }
    }
    constexpr int32_t kCloseUpFrom = 900;
    // The larger value holds from frame 901 to 2309, until the last pair leaves.
    SdclSetEntryWords(frame > kCloseUpFrom && frame < kPairs[0].to ? 1024 : 512);
    DistantScene::Update(work);
  }

 private:
  struct Pair {
    int32_t place;     ///< in the table of records
    int32_t from, to;  ///< frames
    int32_t objects[2];
  };
  // Listed by place, which is the reverse of the order in time. Update relies on entry 0 being the
  // pair that is seen last.
  static constexpr Pair kPairs[] = {{0, 1600, 2310, {5, 3}}, {1, 1241, 1600, {2, 4}}, {2, 0, 1241, {1, 0}}};
};

// Fits a class that is built from the work alone to the signature of makeCode, which also passes
// the row.
template <class Code>
UniquePtr<SceneCode> Make(Task39Work& work, const OwnScene&) {
  return UniquePtr<SceneCode>(MemNew<Code>(work));
}

// A row covers scene up to scene + count - 1, and FindOwn takes the first that matches. Rows
// without makeCode change only scenery and cast.
constexpr OwnScene kOwnScenes[] = {
    // Other scenes lead to these.
    {.scene = kClimbScene, .makeCode = Make<ClimbScene>},
    {.scene = 2, .cast = {.painted = {2}, .colors = 1, .shadows = {0, 1, 2}}},
    {.scene = 3, .cast = {.painted = {0, 1, 2}, .colors = 3, .shadows = {0, 1, 2}}},
    {.scene = 4, .cast = {.painted = {0, 1, 2}, .colors = 1, .shadows = {0, 1, 2}}},
    {.scene = 5, .cast = {.painted = {22}, .colors = 1, .shadows = {22}}},
    {.scene = 6, .cast = {.shadows = {22}}},
    {.scene = 7, .cast = {.painted = {0}, .colors = 3, .shadows = {0}}},
    {.scene = 8, .cast = {.painted = {0}, .colors = 1, .shadows = {0}}},
    {.scene = 10, .cast = {.painted = {1}, .colors = 2, .shadows = {1}}},
    {.scene = 11, .cast = {.shadows = {41, 42, 43}}},

    {.scene = kCreditsScene, .makeCode = Make<CreditsScene>},

    // Between the stages, and before the first one.
    {.scene = kEndScene, .count = kSceneAircraft, .cast = {.either = 5}},
    {.scene = kClosingScene, .count = kSceneAircraft, .cast = {.either = 6}},
    {.scene = kTakeOffScene, .count = kSceneAircraft, .cast = {.shadows = {0, 1, 2}}},

    // The ending of those who have turned back: over the islands.
    {EndingScene(0, 0), kSceneAircraft, kEndingSet},
    {EndingScene(0, 1), kSceneAircraft, kEndingSet, SceneWithCaption, &kIslandsCaption},
    // Of those who have come to the end: where their enemies went down.
    {EndingScene(1, 0), 2, kCloudSet, SceneWithSmoke},
    {EndingScene(1, 0, 2), 1, kSpraySet, SceneWithModelInView},
    {EndingScene(1, 1), 1, kCloudSet, SceneWithSmoke, &kSmokeCaption},
    {EndingScene(1, 1, 1), 1, kSmokeSet, SceneWithSmokeInTurns, &kFirstCaption, {.shadows = {13, 11, 12}}},
    {EndingScene(1, 1, 2), 1, kSmokeSet, SceneWithSmokeInTurns, &kOtherCaption, {.shadows = {15, 13, 14}}},
    // Of those who have won there, too: home.
    {EndingScene(2, 0), 2, kCloudSet, SceneWithManyModels},
    {.scene = EndingScene(2, 0, 2), .scenery = kCloudSet, .makeCode = SceneWithOneModel, .bank = 7},
    {EndingScene(2, 1), 1, kDeckSet, SceneOnDeckInTurns, &kFirstCaption, {.shadows = {8, 6, 5}, .later = {7, 4}}},
    {EndingScene(2, 1, 1), 1, kDeckSet, SceneOnDeckInTurns, &kOtherCaption, {.shadows = {9, 7, 6}, .later = {8, 5}}},
    {EndingScene(2, 1, 2), 1, kMorningSet, SceneOnDeck, &kMorningCaption},

    {.scene = kSoloRecordsScene, .makeCode = Make<SoloRecordsScene>},
    {.scene = kPairRecordsScene, .makeCode = Make<PairRecordsScene>},
};

/// What the title's table says. If it is empty or has no end, all scenes are played as the list here says.
SceneRoutines RoutinesOf(int32_t scene) {
  const auto find = [](int32_t wanted) {
    return std::ranges::find_if(sceneRoutines, [=](const SceneRoutines& row) { return row.scene == wanted; });
  };
  const auto found = find(scene), end = find(0);
  // An end in the very first row means an empty table. The draw value only has to be other than 0
  // for SceneCodeDraw to go ahead.
  if (end == sceneRoutines.begin() || end == sceneRoutines.end()) return {.scene = scene, .draw = 1};
  // Rows behind the end don't count: with 5, 7, 0, 9 in the table, 7 is found but 9 is not. The
  // empty result has scene 0, which FindOwn takes as a no.
  return found < end ? *found : SceneRoutines{};
}

const OwnScene* FindOwn(int32_t scene) {
  if (!RoutinesOf(scene).scene) return nullptr;
  const auto own = std::ranges::find_if(
      kOwnScenes, [scene](const OwnScene& row) { return scene >= row.scene && scene < row.scene + row.count; });
  return own == std::end(kOwnScenes) ? nullptr : own;
}

void StartCast(Task39Work& work, const SceneCast& cast) {
  for (const int32_t object : cast.painted) {
    Actor* const actor = Task39EntryActor(work, object);
    // The kind is passed back unchanged, so only the colours differ.
    if (actor) ActorReset(actor, ActorGetKind(actor), cast.colors, 0);
  }
  int32_t map = 0;
  // The number goes up even for an object that is missing, so the others keep the maps that their
  // places in the list give them.
  for (const int32_t object : cast.shadows) Task39EntryHold(work, object, map++);
  if (cast.either != kNobody) {
    constexpr int32_t kEarlyStages = 6;
    // Switches off the one that isn't wanted. With either = 5, route 6 leaves object 5 and route 7
    // leaves object 6.
    Task39EntrySetInactive(work, GameStateGetRoute() <= kEarlyStages ? cast.either + 1 : cast.either, true);
  }
}

}  // namespace

std::span<const OwnScene> OwnScenes() { return kOwnScenes; }

int32_t SceneGetScenery(int32_t scene) {
  const OwnScene* const own = FindOwn(scene);
  return own ? own->scenery : kStagesScenery;
}
int SceneGetBank(int32_t scene) {
  const OwnScene* const own = FindOwn(scene);
  return own ? own->bank : kNoBank;
}

void SceneCodeStart(Task39Work& work) {
  const OwnScene* const own = FindOwn(work.scene);
  if (!own) return;
  if (own->scenery != kStagesScenery) StageObjStartSet(own->scenery);
  // The cast comes before the code, so the constructor of a scene's code finds its actors prepared
  // and can still change them.
  StartCast(work, own->cast);
  if (own->makeCode) work.code = own->makeCode(work, *own);
}

void SceneCodeDraw(const Task39Work& work) {
  // A scene whose routines have no draw entry keeps its code, but that code isn't drawn.
  if (work.code && RoutinesOf(work.scene).draw) work.code->Draw();
}

void SceneCodeEnd(Task39Work& work) {
  // The code goes first, so its destructor runs while the scene's scenery is still in place.
  // work.scene has to be the scene that was started, as the scenery is looked up by it again.
  work.code = nullptr;
  if (SceneGetScenery(work.scene) != kStagesScenery) StageObjRestartSet();
}

void Task39EntryElementOff(Task39Work& work, int32_t object) {
  if (object < 0 || object >= std::ssize(work.objects)) return;
  const Task39Object& entry = work.objects[object];
  if (entry.isActive && entry.figure && entry.figure->element) entry.figure->element->SetShowRequest(false);
}
void Task39EntrySetInactive(Task39Work& work, int32_t object, bool inactive) {
  if (object >= 0 && object < std::ssize(work.objects)) work.objects[object].isActive = !inactive;
}
Actor* Task39EntryActor(Task39Work& work, int32_t object) {
  const Task39Object* const entry = FindActor(work, object);
  // Can be null even when the object has an entry, so callers test the result.
  return entry ? entry->actor->actor : nullptr;
}
void Task39EntryHold(Task39Work& work, int32_t object, std::optional<int32_t> shadowMap) {
  const Task39Object* const entry = FindActor(work, object);
  if (!entry) return;
  // Without a map only the hold is dropped; the old map number stays in the entry.
  entry->actor->isHeld = shadowMap.has_value();
  if (shadowMap) entry->actor->shadowMap = *shadowMap;
}

}  // namespace title
