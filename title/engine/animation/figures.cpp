/*
 * Keeps the figures in the work of one task, which updates, draws and finally deletes them. An
 * update turns the caller's requests into whether the figure runs and is shown, poses the rig,
 * adds the step of the motion to the position, tests the view and then updates what is carried.
 * Drawing relies on what the last update left behind. The task has to exist and the rig files have
 * to be loaded before a figure can be made.
 */
#include "title/engine/animation/figures.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "title/engine/core/display.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/found/data_check.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/projection.h"

namespace title {
namespace {

const Constant<double> kHalf{0x82003070, 0.5};

constexpr int kElements = 24;
constexpr size_t kAttachments = 3;

// A null entry is free; the others are owned by the task.
struct FigureWork {
  Ptr<Task45Element> elements[kElements];
};

void Update(FigureWork* work) {
  for (const Ptr<Task45Element>& element : work->elements) {
    if (element) element->Update();
  }
}

void Draw(FigureWork* work) {
  for (const Ptr<Task45Element>& element : work->elements) {
    if (!element) continue;
    MatrixPush();
    element->Draw();
    MatrixPop();
  }
}

void Destroy(FigureWork* work) {
  for (Ptr<Task45Element>& element : work->elements) {
    MemDelete(element.get());
    element = nullptr;
  }
}

const DataCheck kCheck{[] {
  for (const FigureKind& kind : figureKinds) {
    KeepList(kind.parts, [](const FigurePart& part) { return part.model.model == kFigurePartsEnd; });
    KeepList(kind.variants, [](const FigureVariant& part) { return part.variant == -1; });
    if (KeepRecords(kind.spheres)) KeepList(*kind.spheres);
    KeepText(kind.name);
    if (kind.matrices < kFigureSlotMatrices) KeepRecords(figureSlotMatrices[kind.matrices], kRigSlotCount);
  }
}};

// A number out of range takes the nearest kind: kNoFigure, which is -1, becomes 0, and 9 becomes
// 5.
const FigureKind& KindGet(int32_t kind) { return figureKinds[std::clamp(kind, 0, kFigureKindCount - 1)]; }

}  // namespace

void Task45Create() {
  if (TaskIsAliveById(TaskId::Figures)) return;
  TaskStart(TaskCreateById<FigureWork>(TaskId::Figures, TaskClass::ScreenEffects, {nullptr, Update, Destroy, Draw}));
}

int32_t Task45KindFind(const char* name) {
  for (int kind = 0; name && kind < kFigureKindCount; ++kind) {
    const Ptr<const char> known = figureKinds[kind].name;
    if (known && !std::strcmp(known, name)) return kind;
  }
  return kNoFigure;
}

int32_t Task45KindGetValue(int32_t kind) { return KindGet(kind).bank; }

Task45Element* Task45ElementCreate() {
  FigureWork* const work = TaskFindWork<FigureWork>(TaskId::Figures);
  const RigFile* const rigs = FigureRigData();
  // All figures are built on the first skeleton, whatever their kind, which is set later.
  if (!work || !rigs || rigs->count < 1 || !rigs->skeletons[0]) return nullptr;
  const auto place = std::ranges::find(work->elements, Ptr<Task45Element>{});
  if (place == std::end(work->elements)) return nullptr;
  *place = MemNew<Task45Element>(*rigs->skeletons[0]);
  return *place;
}

void Task45ElementDestroy(Task45Element* element) {
  FigureWork* const work = TaskFindWork<FigureWork>(TaskId::Figures);
  if (!element || !work) return;
  // The pointer is looked up before it is deleted, so one that no entry holds is left alone.
  const auto place = std::ranges::find(work->elements, Ptr<Task45Element>{element});
  if (place == std::end(work->elements)) return;
  *place = nullptr;
  MemDelete(element);
}

void Task45Element::SetKind(int32_t number) {
  kind = &KindGet(number);
  const FigureVariant* variant = kind->variants;
  // Takes the first two entries whatever their groups. If both are of group 0, the second one
  // stays and group 1 keeps its former choice.
  for (int i = 0; i < 2 && variant && variant->variant != -1; ++i, ++variant) {
    SetVariant(variant->group, variant->variant);
  }
}

void Task45Element::SetVariant(int32_t group, int32_t variant) {
  if (group == 0 || group == 1) variants[group] = variant;
}

void Task45Element::PlayMotion(int32_t motion) {
  for (Task45Layer& layer : rig.layers) layer.RequestMotion(motion);
  // A scale set for the motion before doesn't carry over to this one.
  motionScale = {1, 1, 1};
}
void Task45Element::SetMotionSpeed(float speed) {
  for (Task45Layer& layer : rig.layers) layer.speed = speed;
}
void Task45Element::SetSeek(float time) {
  for (Task45Layer& layer : rig.layers) layer.seek = time;
}
void Task45Element::SetEndPoint(float time) {
  for (Task45Layer& layer : rig.layers) layer.newEnd = time;
}

bool Task45Element::Attach(const FigureAttachment& attachment) {
  if (attachments.size() == kAttachments) return false;
  attachments.push_back(attachment);
  return true;
}

// The last attachment moves into the gap, so the order changes: 1, 2, 3 without 1 becomes 3, 2.
// Don't keep indices or pointers across this call.
bool Task45Element::Detach(uint32_t key) {
  const auto found = std::ranges::find(attachments, key, &FigureAttachment::key);
  if (found == attachments.end()) return false;
  *found = attachments.back();
  attachments.pop_back();
  return true;
}

void Task45Element::Update() {
  // Without isActive the requests have no effect, and isShown and isFrozen keep their values.
  if (isActive) {
    isShown = shows;
    isFrozen = !runs;
  }
  // A request lasts for one update, even one in which the figure is frozen, so the caller has to
  // repeat it in each frame.
  runs = shows = false;
  // A frozen figure keeps its pose and its last view test, and can still be drawn with them.
  if (isFrozen) return;

  // Made from the position before this frame's step, which FollowMotion adds after the rig's
  // update.
  MatrixPushLoad(MatrixPlace(position, angles));
  rig.Update();
  MatrixPop();
  if (rig.HasPose()) FollowMotion();
  isInView = TestView();
  for (size_t i = 0; i < attachments.size(); ++i) {
    if (!attachments[i].Update()) Detach(attachments[i].key);
  }
}

void Task45Element::FollowMotion() {
  Vec3 place = rig.rootPosition;
  if (rig.hasRootMotion) {
    if (!staysInPlace) {
      // With a step of 0.1, a scale of 2 and a position of 3, the new position is 3.2. Height is
      // left alone, so the root motion doesn't lift the figure.
      position.x = std::fma(rig.rootStep.x, motionScale.x, position.x);
      position.z = std::fma(rig.rootStep.z, motionScale.z, position.z);
    }
    place = position;
  }
  // Follows the position if the motion moves the figure, even when it stays in place, and
  // otherwise the root of the pose. Its height is 0 in either case.
  groundPoint = {place.x, 0, place.z};
}

// One sphere in sight is enough. Without a kind or spheres the answer is false, so such a figure
// isn't drawn while culling is on.
bool Task45Element::TestView() const {
  const FigureSphere* sphere = kind && kind->spheres ? kind->spheres->get() : nullptr;
  for (; sphere && sphere->slot != -1; ++sphere) {
    if (!IsRigSlot(sphere->slot)) continue;
    const auto& [center, radius] = sphere->sphere;
    const auto [seen, size] =
        ViewProjectSphere({rig.placedSlots[sphere->slot].TransformPoint(center), kind->sphereScale * radius});
    // Measured from the middle of the screen, less the sphere's size, so that one partly in sight
    // counts: on a width of 1280, a centre at 700 with a size of 80 gives 620, which is below 640.
    if (std::abs(seen.x) - size < DisplayGetWidth() * kHalf && std::abs(seen.y) - size < DisplayGetHeight() * kHalf &&
        seen.z < 0) {
      return true;
    }
  }
  return false;
}

}  // namespace title
