// What the parts of the scene player call of each other.
#pragma once

#include "title/game/cutscenes/scene_work.h"

namespace title {

// The scene as a whole.

void Task39SetUp(Task39Work& work);
void Task39UpdateSequence(Task39Work& work);
/// The moment that it shows.
void SceneSetPosition(Task39Work& work, float position);
/// Gives back all that the scene has taken.
void Task39Stop(Task39Work& work);

// Its data.

/// Waits for the file of the scene. False when there is none, or when it is damaged.
bool Task39LoadSequenceFile(Task39Work& work);
/// Empty: it has none.
String SceneFileName(const SceneRow& row);
/// How much later the curves of all these scenes are with each frame. Nothing tells the unit of their keys, but the
/// last ones lie near the ends of most scenes.
float SceneFindTimePerFrame(std::span<const SceneRow> rows);
/// The resource banks of what a scene shows. `row` is that of its data.
Vector<int> SceneBanks(int32_t scene, const SceneRow& row, const SceneData& data);
/// Forgets all that belongs to one run of a scene.
void Task39Reset(Task39Work& work);
/// Whether the player ends the scene now.
bool Task39SkipCheck(Task39Work& work);
/// Tells the partner's machine which scene is played, by the flags of its row. 0: none.
void SceneShare(Task39Work& work, uint32_t flags);
struct ScenePoint {
  Vec3 position, angles;
};
/// In the space of the matrix stack's top, except for its angles.
std::optional<ScenePoint> Task39PointGet(const Task39Work& work, int32_t point);

// Trees of nodes, by their roots.

/// Makes the states of a tree, and looks up its models.
Vector<Task39NodeState> Task39NodeTreeBuild(Task39Work& work, Task39NodeDesc& root);
void Task39NodeTreeAnimate(Task39Work& work, Task39NodeState& root);
void Task39NodeTreeDraw(const Task39Work& work, const Task39NodeState& root);
/// Where a root, or another node whose parent the matrix stack holds, stands in the world.
Matrix SceneNodePlace(const Task39Work& work, const Task39NodeState& node);
/// Where the first node with this id stands in the world.
std::optional<Matrix> Task39NodeFindById(const Task39NodeState& root, uint32_t id);
// Null: there is none.
/// `flags`: it has one of them; 0: any will do.
Task39NodeState* Task39NodeFindByName(Task39NodeState& root, const char* name, uint32_t flags);
Task39NodeState* Task39NodeFindBySuffix(Task39NodeState& root, const char* suffix);

// The camera.

/// Once, when the scene is set up.
void Task39ShotInit(Task39Work& work);
void Task39CameraSelect(Task39Work& work);
void Task39CameraEvaluate(Task39Work& work);
/// Once in each frame.
void Task39ShotUpdate(Task39Work& work);
/// Null: the picture is sharp everywhere.
const SceneFocus* Task39FindTimedEntry(int32_t scene, float position);
/// What the camera path moves: the place of the scene in the stage.
void Task39UpdateCamera(Task39Work& work);

// Objects.

void Task39UpdateObjects(Task39Work& work);
/// Lets happen what is due in the object's script.
void Task39RunObjectEvents(Task39Work& work, Task39Object& object);
void Task39UpdateActorObject(Task39Work& work, Task39Object& object);
void Task39UpdateTask45Object(Task39Work& work, Task39Object& object);
/// Aircraft have lights of their own, and the player's throw shadows, by the names that the scenes give them.
void SceneActorSetLighting(Task39ActorEntry& entry, const char* name, int32_t& actorCount);
void Task39ActorCreateForObject(Task39Work& work, Task39Object& object);
void Task39ActorDraw(const Task39Work& work, const Task39Object& object);
int32_t FigureKind(const Task39EntryDef& source);
void Task39EntryElementCreate(Task39Object& object);
void Task39EntryElementOff(Task39Work& work, int32_t object);
void Task39MarkerUpdate(Task39Work& work, Task39Object& object);

// Effects.

void Task39StartEffectSlot(Task39Work& work, const SceneEvent& event);
void Task39UpdateEffectSlots(Task39Work& work);
/// At the end of the scene.
void SceneStopEffectSlots(Task39Work& work);
/// Does nothing when there are 32.
void Task39RequestAdd(Task39Work& work, const SegmentEmitter& emitter);
void Task39UpdateEmitters(Task39Work& work);
void Task39FadesStep(Task39Work& work);
void Task39FadesDraw(const Task39Work& work);

// What a scene has beside its data: see scene_code.cpp.

/// Starts its scenery, its cast and its code.
void SceneCodeStart(Task39Work& work);
void SceneCodeDraw(const Task39Work& work);
void SceneCodeEnd(Task39Work& work);
/// The bank of models that its code shows; kNoBank: none.
int SceneGetBank(int32_t scene);

}  // namespace title
