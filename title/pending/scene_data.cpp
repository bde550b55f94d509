/*
 * Answers scene queries with fixed values: no target, no sequence file, no points and no matches
 * in node searches. Requests and camera steps leave the work unchanged. Only Task39NodeTreeBuild
 * yields data.
 */
#include "title/module/scene_player.h"
#include "title/module/scene_steps.h"

namespace title {

void Task39RequestStop() {}
int32_t Task39GetTarget() { return 0; }
bool Task39HasTarget() { return false; }
void Task39SetBaseMatrix(const Matrix&) {}
void Task39SetFlag200(bool) {}
float Task39GetFloat16() { return 1; }
float Task39GetFloat24() { return 1; }
int32_t Task39GetViewId() { return 0; }
bool Task39GetScreenFxOn() { return false; }

bool Task39LoadSequenceFile(Task39Work&) { return false; }
void Task39Reset(Task39Work&) {}
bool Task39SkipCheck(Task39Work&) { return false; }
// This is an empty optional, not a point at zero, so callers must test it before use.
std::optional<ScenePoint> Task39PointGet(const Task39Work&, int32_t) { return {}; }

// Holds one state for the root, whatever its children. It points at the caller's descriptor, which
// must outlive it. Code that takes nodes.front() needs this one entry.
Vector<Task39NodeState> Task39NodeTreeBuild(Task39Work&, Task39NodeDesc& root) { return {{.node = &root}}; }
void Task39NodeTreeAnimate(Task39Work&, Task39NodeState&) {}
void Task39NodeTreeDraw(Task39Work&, const Task39NodeState&) {}
Task39NodeState* Task39NodeFindById(Task39NodeState&, uint32_t) { return nullptr; }
Task39NodeState* Task39NodeFindByName(Task39NodeState&, const char*, uint32_t) { return nullptr; }
Task39NodeState* Task39NodeFindBySuffix(Task39NodeState&, const char*) { return nullptr; }

void Task39CameraSelect(Task39Work&) {}
void Task39CameraEvaluate(Task39Work&) {}
void Task39EntryElementOff(Task39Work&, int32_t) {}
void Task39RequestAdd(Task39Work&, const SegmentEmitter&) {}

}  // namespace title
