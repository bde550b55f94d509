/*
 * Keeps eight view records and chooses in each update which of them shows the scene. Setters write
 * to the current view, and ViewUpdate then brings it up to date, in the task's update or through
 * ViewUpdateCurrent. ViewPush and ViewPop change the current view by a small stack, so a
 * successful push needs its pop. The current view and the main view are independent: drawing with
 * ViewApply or choosing a main view doesn't change where the setters write.
 */
#include "title/engine/world/view.h"

#include <algorithm>

#include "title/engine/core/display.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/render/capabilities.h"
#include "title/engine/render/matrix.h"
#include "title/engine/render/programs.h"
#include "title/engine/world/view_update.h"

namespace title {
namespace {

const Constant<float> kDefaultFov{0x82009970, 1.04719755f};
const Constant<float> kDefaultFar{0x820090BC, 10000};
const Constant<float> kDefaultAspect{0x82009988, 1.7777778f};
const Constant<double> kScreenViewSlope{0x82009980, 1.0264004785593346};  // of its right edge
const Constant<float> kDiameter{0x82009978, -2};             // a sphere's, by its radius and the depth's sign
const Constant<float> kSmallestDiameter{0x82009974, 1.25f};  // pixels

constexpr int kSpareView = 2;  // taken from the start, but its owner says when it is shown
constexpr int kSlots = 4;

ViewRecord views[8];
ViewRecord* current = views;
ViewRecord* mainView = nullptr;  // until the task starts
ViewRecord* baseView = views;
Matrix frameMatrix = Matrix::Identity();
ViewRecord* saved[7];
size_t savedCount = 0;
float aspect;

// kMainView is 8, one past the last record, so it fails here and Find has to handle it first.
bool IsView(int view) { return view >= 0 && view < std::ssize(views); }
ViewRecord* Find(int view) {
  if (view == kMainView) return mainView;
  return IsView(view) ? &views[view] : nullptr;
}

/// The field of view across the screen for one down it, or the other way with the aspect's inverse.
float OtherFov(float angle, float aspect) { return 2 * std::atan(aspect * std::tan(angle / 2)); }

// Leaves index, inUse and enabled alone, so a view can get its defaults while it is shown. The
// aspect must be known before, as fovX is derived from it.
void InitView(ViewRecord& view) {
  view.slot = 0;
  view.mode = ViewMode::Fixed;
  view.anchor = view.aim = {};
  view.extent = 0;
  view.position = view.angles = {};
  // At 16:9, 60 degrees down the screen give about 91.5 across.
  view.fovX = OtherFov(kDefaultFov, aspect);
  view.fovY = kDefaultFov;
  view.nearClip = 1;
  view.farClip = kDefaultFar;
  view.centerOffset = {};
  view.viewMatrix = view.cameraMatrix = view.projMatrix = Matrix::Identity();
  view.direction = {0, 0, -1};
}

/// The enabled view of the highest slot, the last one of several.
ViewRecord* ShownView(const ViewRecord* except = nullptr) {
  ViewRecord* shown = nullptr;
  for (ViewRecord& view : views) {
    // On equal slots the later view wins: of views 0 and 4, both enabled in slot 0, view 4 is
    // shown.
    if (view.enabled && &view != except && (!shown || view.slot >= shown->slot)) shown = &view;
  }
  return shown ? shown : &views[kDefaultView];
}

void UpdateMirrorView() {
  ViewRecord& mirror = views[kMirrorView];
  // The assignment overwrites the whole record, so the mirror's own number, slot and enabled flag
  // are put back from this copy.
  const ViewRecord old = mirror;
  mirror = *mainView;
  mirror.index = old.index;
  mirror.slot = old.slot;
  mirror.enabled = old.enabled;
  // Negating the y column has the effect of turning the world's y round before it is viewed. The
  // mirror's cameraMatrix, direction and sidePlanes remain those of the main view.
  for (int row = 0; row < 3; ++row) mirror.viewMatrix[row][1] *= -1;
}

void ViewTaskUpdate(void*) {
  aspect = DisplayGetWidth() / DisplayGetHeight();
  // Comes before the mirror is made, which copies the main view's results over its own.
  for (ViewRecord& view : views) ViewUpdate(view);
  mainView = ShownView();
  // Differs from the main view only while the spare view is the one shown.
  baseView = ShownView(&views[kSpareView]);
  UpdateMirrorView();
}

void ViewTaskInit(void*) {
  for (int i = 0; i < std::ssize(views); ++i) views[i] = {.index = i};
  current = mainView = baseView = &views[kDefaultView];
  savedCount = 0;
  aspect = kDefaultAspect;
  // Has to follow the clearing of the records and the setting of aspect: ViewAcquire gives
  // defaults only to a free view, and these use the aspect.
  for (const int view : {+kDefaultView, +kScreenView, kSpareView, +kMirrorView}) ViewAcquire(view);

  // The setters reach only the current view, so the screen view is made current for a moment.
  ViewPush(kScreenView);
  current->mode = ViewMode::Screen;
  // About 91.5 degrees across, which makes 60 down at the default aspect.
  ViewSetFovX(static_cast<float>(2 * std::atan(kScreenViewSlope)));
  ViewPop();
  // Goes before views in slots 0 and 1 as soon as it is enabled.
  views[kSpareView].slot = 2;
  views[kDefaultView].enabled = true;
  ViewTaskUpdate(nullptr);
}

}  // namespace

void ViewTaskCreate() {
  TaskRecord* task = TaskCreateById(TaskId::View, 0, TaskClass::View);
  TaskSetCallbacks(task, {.init = ViewTaskInit, .update = ViewTaskUpdate});
  TaskSetRunsInPause(task, true);
  TaskStart(task);
}

ViewRecord& ViewCurrent() { return *current; }
const ViewRecord& ViewGetMain() { return mainView ? *mainView : views[kDefaultView]; }

const Matrix& RenderGetFrameViewMatrix() { return frameMatrix; }
// A copy, so views that are updated later don't change the matrix of the frame being drawn.
void ViewBeginFrame() { frameMatrix = ViewGetMain().viewMatrix; }

bool ViewPush(int view) {
  ViewRecord* next = Find(view);
  // A failed push saves nothing, so a pop after it would undo an earlier one.
  if (!next || savedCount == std::size(saved)) return false;
  saved[savedCount++] = current;
  current = next;
  return true;
}
bool ViewPop() {
  if (savedCount == 0) return false;
  current = saved[--savedCount];
  return true;
}
int ViewGetBaseIndex() { return baseView->index; }

int ViewAcquire(int view) {
  // With no view free the search ends at 8, which isn't a view, so the result is -1.
  if (view < 0) view = static_cast<int>(std::ranges::find(views, false, &ViewRecord::inUse) - views);
  if (!IsView(view)) return -1;
  // A view in use is handed out again with its settings untouched.
  if (!views[view].inUse) InitView(views[view]);
  views[view].inUse = true;
  return view;
}
void ViewRelease(int view) {
  // Only frees the number; whether the view may be shown depends on enabled, which ViewDisable
  // clears.
  if (IsView(view)) views[view].inUse = false;
}
void ViewDisable(int view) {
  if (IsView(view)) views[view].enabled = false;
}
void ViewInitCurrent() { InitView(*current); }
void ViewSetEnabled(bool enabled) { current->enabled = enabled; }
void ViewSetSlot(int slot) {
  if (slot >= 0 && slot < kSlots) current->slot = slot;
}

void ViewSetLookAt(const Vec3& eye, const Vec3& target, float roll) {
  current->mode = ViewMode::LookAt;
  current->anchor = eye;
  current->aim = target;
  current->extent = roll;
}
bool ViewGetFocusPoint(Vec3* point) {
  // LookAt has its focus in aim and Orbit in anchor. In other modes *point isn't written.
  if (current->mode != ViewMode::LookAt && current->mode != ViewMode::Orbit) return false;
  *point = current->mode == ViewMode::LookAt ? current->aim : current->anchor;
  return true;
}
void ViewSetFov(float vertical) {
  current->fovY = vertical;
  current->fovX = OtherFov(vertical, aspect);
}
void ViewSetFovX(float horizontal) {
  current->fovX = horizontal;
  current->fovY = OtherFov(horizontal, 1 / aspect);
}
void ViewSetClipRange(float near, float far) {
  current->nearClip = near;
  current->farClip = far;
}
void ViewSetCenterOffset(const Vec2& offset) {
  current->centerOffset = {std::clamp(+offset.x, -1.f, 1.f), std::clamp(+offset.y, -1.f, 1.f)};
}
void ViewUpdateCurrent() { ViewUpdate(*current); }

bool ViewSphereVisible(const Vec3& center, float radius) {
  // Depths ahead are negative. With a near distance of 1, a sphere at z = 0.5 passes with a radius
  // of 2, as it reaches -1.5, but not with a radius of 1.
  if (center.z - radius > -current->nearClip || center.z + radius < -current->farClip) return false;
  const float x = center.x, y = center.y, z = center.z;  // effects ask tens of thousands of times in a frame
  // The planes pass through the eye, so the dot product with a unit normal is the center's
  // distance from the plane. Below -radius the whole sphere is outside.
  return std::ranges::none_of(current->sidePlanes,
                              [=](const Vec3& plane) { return plane.x * x + plane.y * y + plane.z * z < -radius; });
}
bool ViewSphereVisibleSized(const Vec3& center, float radius) {
  if (!ViewSphereVisible(center, radius)) return false;
  // A center at or behind the eye gives no usable size, so a sphere that reaches into view from
  // there counts as large enough.
  const bool isBehindEye = !(center.z < 0);
  // With a focal length of 1000, a radius of 0.5 at z = -800 gives 1000 / -800 * 0.5 * -2 = 1.25
  // pixels, which is just enough.
  return isBehindEye || !(current->focalLength / center.z * radius * kDiameter < kSmallestDiameter);
}

void ViewApply(int view) {
  const ViewRecord* shown = Find(view);
  if (!shown) return;
  const auto load = [](uint32_t mode, const Matrix& matrix) {
    GfxMatrixMode(mode);
    GfxLoadTransposeMatrix(matrix);
  };
  load(kGfxProjection, shown->projMatrix);
  // The view matrix is on the right, so it acts on a point first and the projection second.
  load(kGfxProgramMatrix0, MatrixProduct(shown->projMatrix, shown->viewMatrix));
  load(kGfxProgramMatrix0 + 1, shown->viewMatrix);
  load(kGfxModelView, shown->viewMatrix);
  const Vec3& eye = shown->position;
  GfxSetProgramParam4f(kGfxVertexProgram, 0, {eye.x, eye.y, eye.z, 0});
}

}  // namespace title
