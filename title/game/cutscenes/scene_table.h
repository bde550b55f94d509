// The title's list of scenes, whose address isn't known.
#pragma once

#include "title/game/cutscenes/scene_data.h"

namespace title {

struct ScenePlacementRecord {
  u32 scene;
  Vec3 position;
  f32 yaw;
};

enum SceneRowKind : uint16_t {
  kSceneInData = 0,  ///< `data` is a SceneData
  kSceneInFile = 1,  ///< `data` is the file's name
  kScenePlaced = 2,  ///< `data` is a ScenePlacementRecord
};
/// All zeros: there is no such scene.
struct SceneRowRecord {
  u16 kind;   ///< SceneRowKind
  u16 flags;  ///< SceneRowFlag bits
  Ptr<const void> data;
  Ptr<const Task39EntryDef> extras;  ///< -1 ends the list
  u32 next;
};
static_assert(sizeof(SceneRowRecord) == 16);

/// Fills `sceneRows` from the title's data, once. Without a game it stays as it is.
void SceneRowsRead();

}  // namespace title
