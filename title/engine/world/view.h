// The eight camera views. One of them is current: an operation means that one unless it takes a number. Angles are in
// radians; a camera looks along -z, with x to the right and y up. Only the title's main thread uses the views.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

enum ViewNumber : int {
  kDefaultView = 0,  ///< the main view when no other one is shown
  kScreenView = 1,   ///< shows points by their pixels, y downwards, and what stands before them in perspective
  kMirrorView = 3,   ///< the main view of a world with y turned round
  kMainView = 8,     ///< stands for the view that shows the scene, chosen in each frame
};

/// Where a view's position and angles come from.
enum class ViewMode : uint8_t {
  Fixed,      ///< `anchor` and `aim` are they
  LookAt,     ///< from `anchor` to `aim`, rolled by `extent`
  Orbit,      ///< turned by `aim`, with `anchor` straight ahead at the distance `extent`
  Owner,      ///< the view's owner writes them
  OwnerFlat,  ///< the same; draws by pixels, without perspective
  Screen,     ///< those of kScreenView
};

struct ViewRecord {
  int index;
  bool inUse;
  bool enabled;  ///< may become the main view
  int slot;      ///< 0 to 3; the enabled view with the highest one is the main view

  ViewMode mode;
  Vec3 anchor, aim;
  float extent;

  Vec3 position, angles;
  float fovX, fovY;
  float nearClip, farClip;  ///< distances
  Vec2 centerOffset;        ///< of the picture's center, in parts of half the screen, -1 to 1

  // What the update makes of these:
  float focalLength;  ///< pixels
  Vec2 centerOffsetPixels;
  Vec3 sidePlanes[4];   ///< left, right, bottom, top: the normals, inwards, in camera space
  Matrix viewMatrix;    ///< world to camera space
  Matrix cameraMatrix;  ///< camera space to world
  Matrix projMatrix;
  Vec3 direction;
};

void ViewTaskCreate();

/// The current view.
ViewRecord& ViewCurrent();
/// The view that shows the scene, whichever is current.
const ViewRecord& ViewGetMain();
/// From the world to the camera of the main view, as the last frame was drawn.
const Matrix& RenderGetFrameViewMatrix();
/// A frame is drawn from now on.
void ViewBeginFrame();
/// Makes another view the current one. False when seven are saved already.
bool ViewPush(int view);
/// Goes back to the view before. False when there is none.
bool ViewPop();
/// The main view as it would be without view 2.
int ViewGetBaseIndex();

/// Takes this view, or a free one when it is -1, with its defaults if it was free. Returns its number, or -1.
int ViewAcquire(int view);
void ViewRelease(int view);
void ViewDisable(int view);
/// Gives the current view its defaults.
void ViewInitCurrent();
void ViewSetEnabled(bool enabled);
void ViewSetSlot(int slot);

void ViewSetLookAt(const Vec3& eye, const Vec3& target, float roll);
/// What the current view looks at, for modes that know it.
bool ViewGetFocusPoint(Vec3* point);
/// Each sets both fields of view by the display's aspect.
void ViewSetFov(float vertical);
void ViewSetFovX(float horizontal);
void ViewSetClipRange(float near, float far);
void ViewSetCenterOffset(const Vec2& offset);
/// Brings the view up to date with what was set. All views are once in each frame.
void ViewUpdateCurrent();

inline Vec3 ViewGetPosition() { return ViewCurrent().position; }
inline Vec3 ViewGetRotation() { return ViewCurrent().angles; }
inline Vec3 ViewGetDirection() { return ViewCurrent().direction; }
inline const Matrix& ViewGetViewMatrix() { return ViewCurrent().viewMatrix; }
inline const Matrix& ViewGetCameraMatrix() { return ViewCurrent().cameraMatrix; }
inline float ViewGetFocalLength() { return ViewCurrent().focalLength; }
inline float ViewGetFovX() { return ViewCurrent().fovX; }
inline float ViewGetFovY() { return ViewCurrent().fovY; }
inline Vec2 ViewGetCenterOffset() { return ViewCurrent().centerOffset; }
inline Vec2 ViewGetCenterOffsetPixels() { return ViewCurrent().centerOffsetPixels; }

struct ClipRange {
  float near, far;
};
inline ClipRange ViewGetClipRange() { return {ViewCurrent().nearClip, ViewCurrent().farClip}; }

/// Whether a sphere, in camera space, may be seen. One that touches a plane is.
bool ViewSphereVisible(const Vec3& center, float radius);
/// Whether it may be seen, and is large enough to be noticed.
bool ViewSphereVisibleSized(const Vec3& center, float radius);

/// Draws with this view from now on. Leaves the current view as it is.
void ViewApply(int view);

}  // namespace title
