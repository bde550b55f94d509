// What the parts of the scene player call of each other.
#pragma once

#include "title/module/scene_work.h"

namespace title {

// Its data.

/// Waits for the file of the scene. False when there is none, or when it is damaged.
bool Task39LoadSequenceFile(Task39Work& work);
void Task39Reset(Task39Work& work);
/// Whether the player ends the scene now.
bool Task39SkipCheck(Task39Work& work);
struct ScenePoint {
  Vec3 position, angles;
};
std::optional<ScenePoint> Task39PointGet(const Task39Work& work, int32_t point);

// Trees of nodes, by their roots.

/// Makes the states of a tree, and looks up its models.
Vector<Task39NodeState> Task39NodeTreeBuild(Task39Work& work, Task39NodeDesc& root);
void Task39NodeTreeAnimate(Task39Work& work, Task39NodeState& root);
void Task39NodeTreeDraw(Task39Work& work, const Task39NodeState& root);
// Null: there is none.
Task39NodeState* Task39NodeFindById(Task39NodeState& root, uint32_t id);
Task39NodeState* Task39NodeFindByName(Task39NodeState& root, const char* name, uint32_t flags);
Task39NodeState* Task39NodeFindBySuffix(Task39NodeState& root, const char* suffix);

// The camera.

/// Once, when the scene is set up.
void Task39ShotInit(Task39Work& work);
void Task39CameraSelect(Task39Work& work);
void Task39CameraEvaluate(Task39Work& work);
void Task39UpdateCamera(Task39Work& work);  ///< along its path

// Objects.

void Task39UpdateObjects(Task39Work& work);
void Task39ActorCreateForObject(Task39Work& work, Task39Object& object);
void Task39ActorDraw(Task39Work& work, const Task39Object& object);
void Task39EntryElementCreate(Task39Object& object);
void Task39EntryElementOff(Task39Work& work, int32_t object);
void Task39MarkerUpdate(Task39Work& work, Task39Object& object);
void Task39Stop(Task39Work& work);

// Effects.

void Task39StartEffectSlot(Task39Work& work, const SceneEvent& event, const Task39Object& object);
void Task39UpdateEffectSlots(Task39Work& work);
/// Does nothing when there are 32.
void Task39RequestAdd(Task39Work& work, const SegmentEmitter& emitter);
void Task39UpdateEmitters(Task39Work& work);
void Task39FadesStep(Task39Work& work);
void Task39FadesDraw(const Task39Work& work);

// The scenes' own code.

/// Null: the scene has none.
const SceneHandlers* Task39FindHandler(int32_t scene);

/// What the title's data says that happens there; 0: nothing.
uint8_t Task39FindTimedEntry(int32_t scene, float position);
/// The variant of a figure's part that an event names by its number.
int32_t Task39TableWord12(int32_t number);

}  // namespace title
