// The scenes' models: trees of nodes, each of which hangs on its parent.
#include <cstring>
#include <string_view>

#include "title/engine/files/text.h"
#include "title/engine/math/matrix.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

// A value has to be above this; exactly 0.5 hides the node.
const Constant<float> kShownThreshold{0x820250B8, 0.5f};

// Counts the node itself and all below it: a root with two leaves gives 3.
size_t CountNodes(const Task39NodeDesc& node) {
  size_t count = 1;
  for (int32_t i = 0; i < node.childCount; ++i) count += CountNodes(node.children[i]);
  return count;
}

// Models are looked up by their name in lower case. The name must not be null, which MakeState
// sees to.
int32_t FindModel(const char* name) {
  String lower(std::strlen(name), '\0');
  StrCopyLower(name, lower.data());
  return ResourceFindNamed(lower.c_str());
}

// Writes to the description too: the model found by name and the flags stay in it. Every node with
// a slot adds one matrix, so the slots should count up from 0. A single node with slot 5 would add
// one matrix, and the animation would pass over it.
Task39NodeState MakeState(Task39Work& work, Task39NodeDesc& node) {
  if (node.slot != -1) work.matrixSlots.emplace_back();
  if (node.name && !(node.flags & kNodeKeepsModel)) node.model = FindModel(node.name);
  node.flags |= kNodeIsNew | kNodeShown;
  return {.node = &node};
}

/// The children of a node first, then what hangs on each.
void AddChildren(Task39Work& work, Vector<Task39NodeState>& states, size_t parent) {
  Task39NodeDesc& node = *states[parent].node;
  if (node.childCount <= 0) return;
  const size_t first = states.size();
  // Brothers must lie side by side, since they are reached as firstChild[i]. For a root with A and
  // B, and C below A, the order is root, A, B, C.
  for (int32_t i = 0; i < node.childCount; ++i) states.push_back(MakeState(work, node.children[i]));
  // This pointer holds only because the vector has room for the whole tree and never moves while
  // it grows.
  states[parent].firstChild = &states[first];
  for (int32_t i = 0; i < node.childCount; ++i) AddChildren(work, states, first + i);
}

/// Applies a node's own movement to the top of the matrix stack.
void Apply(const Task39NodeState& state) {
  const Task39NodeDesc& node = *state.node;
  MatrixMultiply(MatrixPlace(node.translation, node.rotation, node.scale));
  // A place of its own replaces the product, so neither the parents nor the node's own movement
  // count then.
  if (state.place) MatrixLoad(*state.place);
}
void ApplyWithCamera(const Task39Work& work, const Task39NodeState& state) {
  Apply(state);
  if (!state.followsCamera) return;
  // Set aside first, because the next load overwrites the top of the stack. The result is put
  // together from viewInverse, view and this place, in that order.
  const Matrix place = MatrixStore();
  MatrixLoad(work.shot.viewInverse);
  MatrixMultiply(work.shot.view);
  MatrixMultiply(place);
}

// Tests a node before its children and goes down each branch in turn; the first match wins. Null
// means that none fits.
template <class State, class Test>
State* FindNode(State& state, const Test& test) {
  if (test(*state.node)) return &state;
  for (int32_t i = 0; i < state.node->childCount; ++i) {
    if (State* const found = FindNode(state.firstChild[i], test)) return found;
  }
  return nullptr;
}

}  // namespace

// The states point into the vector's own memory. It may be moved, but a copy would still point to
// the old one.
Vector<Task39NodeState> Task39NodeTreeBuild(Task39Work& work, Task39NodeDesc& root) {
  Vector<Task39NodeState> states;
  states.reserve(CountNodes(root));  // nodes point to each other
  states.push_back(MakeState(work, root));
  AddChildren(work, states, 0);
  return states;
}

// Curve values are written into the description, where drawing finds them. A channel without keys
// keeps the value it had.
void Task39NodeTreeAnimate(Task39Work& work, Task39NodeState& state) {
  Task39NodeDesc& node = *state.node;
  for (int channel = 0; node.curves && channel < kNodeChannels; ++channel) {
    const KeyframeCurve& curve = node.curves[channel];
    if (curve.count <= 0) continue;
    const float value = CurveEvaluate(&curve, work.curveTime);
    if (channel == kChannelShown) {
      node.flags = value > kShownThreshold ? node.flags | kNodeShown : node.flags & ~kNodeShown;
    } else if (channel == kChannelHidden) {
      state.level = 1 - value;
    } else {
      // Three channels to a vector: 4 is rotation y, 7 is scale y. The two special channels must
      // be caught before this.
      Vec3* const vectors[] = {&node.translation, &node.rotation, &node.scale};
      (*vectors[channel / 3])[channel % 3] = value;
    }
  }
  // The branch ends here for the children too, and their matrix slots keep their last values. The
  // curves above have already run, so a later value can show the node again.
  if (!(node.flags & kNodeShown)) return;
  MatrixPushMultiply(MatrixPlace(node.translation, node.rotation, node.scale));
  if (node.slot >= 0 && node.slot < std::ssize(work.matrixSlots)) work.matrixSlots[node.slot] = MatrixStore();
  for (int32_t i = 0; i < node.childCount; ++i) Task39NodeTreeAnimate(work, state.firstChild[i]);
  MatrixPop();
}

// Expects the parent's matrix on top of the stack. A hidden node takes its children with it, while
// one without a model still draws them.
void Task39NodeTreeDraw(const Task39Work& work, const Task39NodeState& state) {
  const Task39NodeDesc& node = *state.node;
  if (!(node.flags & kNodeShown)) return;
  MatrixPush();
  ApplyWithCamera(work, state);
  if (node.model != kNoResource && !(node.flags & kNodeHasNoModel)) {
    MatrixSubmit();
    RenderDrawModelById(node.model);
  }
  for (int32_t i = 0; i < node.childCount; ++i) Task39NodeTreeDraw(work, state.firstChild[i]);
  MatrixPop();
}

// The result includes what is on the stack at the call, so a child's parents have to be there
// already.
Matrix SceneNodePlace(const Task39Work& work, const Task39NodeState& node) {
  MatrixPush();
  ApplyWithCamera(work, node);
  const Matrix place = MatrixStore();
  MatrixPop();
  return place;
}

std::optional<Matrix> Task39NodeFindById(const Task39NodeState& state, uint32_t id) {
  std::optional<Matrix> place;
  MatrixPush();
  Apply(state);
  // Only the low 16 bits of the id count: 0x10005 finds node 5.
  if (state.node->id == (id & 0xFFFF)) place = MatrixStore();
  // The search stops at the first hit without returning early, so each push still gets its pop.
  for (int32_t i = 0; !place && i < state.node->childCount; ++i) place = Task39NodeFindById(state.firstChild[i], id);
  MatrixPop();
  return place;
}

// The name must match exactly, capitals included. With flags 0 any node of that name will do;
// otherwise one common bit is enough.
Task39NodeState* Task39NodeFindByName(Task39NodeState& root, const char* name, uint32_t flags) {
  return FindNode(root, [&](const Task39NodeDesc& node) {
    return node.name && !std::strcmp(node.name, name) && (!flags || (node.flags & flags));
  });
}

// Nodes without a name are passed over. An empty suffix fits the first node that has one.
Task39NodeState* Task39NodeFindBySuffix(Task39NodeState& root, const char* suffix) {
  return FindNode(
      root, [&](const Task39NodeDesc& node) { return node.name && std::string_view(node.name).ends_with(suffix); });
}

}  // namespace title
