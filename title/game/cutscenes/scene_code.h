// What scenes have beside their data: scenery in place of the stage's, a cast, and code of their own. The table in
// scene_code.cpp has a row for each of these scenes; the title's data tell which of them are played with it.
#pragma once

#include <initializer_list>
#include <optional>
#include <span>

#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_work.h"
#include "title/game/scenery/stage_sets.h"

namespace title {

constexpr int32_t kNobody = -1;

/// Objects of a scene. Those that it doesn't have are ignored.
struct SceneCast {
  std::initializer_list<int32_t> painted{};
  int32_t colors = 0;                        ///< that these get
  std::initializer_list<int32_t> shadows{};  ///< whose shadows are seen, by their maps
  std::initializer_list<int32_t> later{};    ///< in the second part of the scene
  int32_t either = kNobody;  ///< of this one and the next, the way behind the player decides which one is there
};

struct OwnScene {
  int32_t scene;
  int32_t count = 1;  ///< kSceneAircraft: the same for each of the player's aircraft
  int32_t scenery = kStagesScenery;
  UniquePtr<SceneCode> (*makeCode)(Task39Work& work, const OwnScene& scene) = nullptr;
  const Constant<const char*>* caption = nullptr;
  SceneCast cast{};
  int32_t bank = kNoBank;  ///< of models that its code shows
};

std::span<const OwnScene> OwnScenes();

/// Which routines the title has for a scene.
struct SceneRoutines {
  s32 scene;  ///< 0 ends the table
  u32 create, update, draw, destroy, event;
};
inline const Static<SceneRoutines[52]> sceneRoutines{0x8252DDF8};

// The code, by what is seen.

/// Nothing but the caption.
UniquePtr<SceneCode> SceneWithCaption(Task39Work& work, const OwnScene& scene);
/// Aircraft that stand in scenery that doesn't move.
UniquePtr<SceneCode> SceneOnDeck(Task39Work& work, const OwnScene& scene);
/// The same, with others in its second part.
UniquePtr<SceneCode> SceneOnDeckInTurns(Task39Work& work, const OwnScene& scene);
/// Something large in its smoke.
UniquePtr<SceneCode> SceneWithSmoke(Task39Work& work, const OwnScene& scene);
/// The same, and its cast one after the other.
UniquePtr<SceneCode> SceneWithSmokeInTurns(Task39Work& work, const OwnScene& scene);
/// Models that come and go by the clock. There are two tables of them.
UniquePtr<SceneCode> SceneWithManyModels(Task39Work& work, const OwnScene& scene);
UniquePtr<SceneCode> SceneWithOneModel(Task39Work& work, const OwnScene& scene);
/// A model that stays around the camera.
UniquePtr<SceneCode> SceneWithModelInView(Task39Work& work, const OwnScene& scene);

// For that code.

void Task39EntrySetInactive(Task39Work& work, int32_t object, bool inactive);
/// Null: it has none.
Actor* Task39EntryActor(Task39Work& work, int32_t object);
/// Lets an actor throw its shadow into a map of its own; without a map it throws none.
void Task39EntryHold(Task39Work& work, int32_t object, std::optional<int32_t> shadowMap);

/// Writing over the picture.
class SceneCaption {
 public:
  enum Way {
    kPlaysOnce,
    kStays,  ///< after its opening
  };
  SceneCaption(const char* animation, Way way);
  void Update() { SpriteAnimUpdate(sprite_); }
  void Draw() const { SpriteAnimDraw(sprite_); }

 private:
  Sprite sprite_;
};

}  // namespace title
