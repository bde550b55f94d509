// What films a scene, and the points at which things happen in it.
#include <algorithm>

#include "title/engine/found/data_check.h"
#include "title/engine/math/angle.h"
#include "title/engine/world/display_object.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

// They turn a focal length in millimetres and an aperture in inches into the angle that is seen.
const Constant<float> kHalf{0x820250B8, 0.5f}, kInches{0x82009110, 0.03937f}, kBothSides{0x82000F34, 2};

constexpr float kFocusNearClip = 0.1f;
constexpr float kCutRoll = 0.1f;  // radians between two frames
constexpr int32_t kFirstCamera = 1;
constexpr int32_t kNoCamera = -1;
constexpr int32_t kPathList = 8;  ///< of objects that the path carries along

struct SceneFocusList {
  s32 count;
  Ptr<const SceneFocus> spans;  ///< one that begins below 0 ends the list
};
const Static<SceneFocusList[kSceneLimit]> sceneFocusLists{0x8252DC10};
const DataCheck kCheck{[] {
  for (SceneFocusList& list : sceneFocusLists) KeepCounted(list.count, list.spans);
}};

// Takes three curves that lie one after the other as x, y and z, so callers reach a second triple,
// such as a target or angles, with curves + 3.
Vec3 EvaluatePoint(const KeyframeCurve* curves, float time) {
  return {CurveEvaluate(&curves[0], time), CurveEvaluate(&curves[1], time), CurveEvaluate(&curves[2], time)};
}

// Null when no camera has the id. If several have it, the first one is taken.
const SceneCameraDesc* FindCamera(const SceneShot& shot, int32_t id) {
  const auto end = shot.cameras + shot.cameraCount;
  const auto camera = std::find_if(shot.cameras, end, [id](const SceneCameraDesc* other) { return other->id == id; });
  return camera == end ? nullptr : *camera;
}

// Changes whichever view is current, so the caller has to push one first.
void SetView(const Task39Work& work, float roll) {
  const SceneShot& shot = work.shot;
  ViewSetLookAt(shot.eye, shot.target, roll);
  ViewSetFovX(shot.fov);
  if (work.focus) {
    ViewSetClipRange(shot.nearClipAlt, shot.farClipAlt);
  } else {
    ViewSetClipRange(shot.nearClip, shot.farClip);
  }
  ViewUpdateCurrent();
}

/// By how much a second camera is rolled; 0 when there is none beside the current one.
float SecondaryRoll(Task39Work& work) {
  SceneShot& shot = work.shot;
  const SceneCameraDesc* const second = FindCamera(shot, shot.secondary);
  if (shot.secondary == kNoCamera || !second || second == shot.camera) return 0;
  // The second camera stands in as the current one so that Task39CameraEvaluate can work on it.
  // This overwrites the shot's eye, target, roll and angle, so the caller has to evaluate the
  // first camera again afterwards.
  const SceneCameraDesc* const first = std::exchange(shot.camera, second);
  Task39CameraEvaluate(work);
  shot.camera = first;
  return shot.roll;
}

void KeepPrevious(SceneShot& shot) {
  shot.previousEye = shot.eye;
  shot.previousTarget = shot.target;
  shot.previousRoll = shot.roll;
}

// Compares directions, not places: an eye that moves without turning makes no cut. Roll counts by
// itself, so a step from 0.02 to 0.15 is a cut, as 0.13 is more than 0.1.
bool IsCut(const SceneShot& shot) {
  const float turn = VecAngleBetween(shot.previousTarget - shot.previousEye, shot.target - shot.eye);
  return shot.isFirst || turn > shot.fov || std::abs(shot.previousRoll - shot.roll) > kCutRoll;
}

}  // namespace

void Task39CameraSelect(Task39Work& work) {
  SceneShot& shot = work.shot;
  // An id that no camera has leaves the shot without one.
  if (shot.cutCurve) shot.camera = FindCamera(shot, ToInt(CurveEvaluate(shot.cutCurve, work.curveTime)));
}

void Task39CameraEvaluate(Task39Work& work) {
  SceneShot& shot = work.shot;
  const SceneCameraDesc* const camera = shot.camera;
  // Without a camera, or with any number of curves but eight, the shot keeps its last eye, target,
  // roll and angle.
  if (!camera || camera->curveCount != kCameraCurves) return;
  const KeyframeCurve* const curves = camera->curves;
  shot.eye = work.baseMatrix.TransformPoint(EvaluatePoint(curves, work.curveTime));
  shot.target = work.baseMatrix.TransformPoint(EvaluatePoint(curves + 3, work.curveTime));
  shot.roll = CurveEvaluate(&curves[6], work.curveTime);
  const float focalLength = CurveEvaluate(&curves[7], work.curveTime);
  // Half the aperture over the focal length in inches is the tangent of half the angle. An
  // aperture of 2 and 25.4 mm give about 1 / 1, so the result is twice atan(1), some 1.571
  // radians.
  shot.fov = kBothSides * std::atan((camera->aperture * kHalf) / (focalLength * kInches));
}

std::optional<ScenePoint> Task39PointGet(const Task39Work& work, int32_t number) {
  const SceneHeader& header = *work.data->header;
  if (number < 0 || number >= header.pointCount) return {};
  const Task39Point& point = header.points[number];
  // The data of a standing point is one position, not a curve, and its angles are zero.
  if (point.kind == kPointStands) {
    return ScenePoint{MatrixTransformPoint(*static_cast<const Vec3*>(point.data.get())), {}};
  }
  if (point.kind != kPointMoves) return {};
  const auto* const curves = static_cast<const KeyframeCurve*>(point.data.get());
  ScenePoint place{MatrixTransformPoint(EvaluatePoint(curves, work.curveTime)), {}};
  // Angles are read only when the point has all six curves; otherwise curves + 3 could lie beyond
  // its data.
  if (point.channels == kPointCurves) place.angles = EvaluatePoint(curves + 3, work.curveTime);
  return place;
}

void Task39ShotInit(Task39Work& work) {
  SceneShot& shot = work.shot;
  if (shot.cameraCount < 1) return;
  // The cut curve comes first, then a requested camera, then the one with id 1, then the first in
  // the list. A request of 0 means none.
  if (shot.cutCurve) {
    Task39CameraSelect(work);
  } else {
    if (shot.request) shot.camera = FindCamera(shot, shot.request);
    if (!shot.camera) shot.camera = FindCamera(shot, kFirstCamera);
    if (!shot.camera) shot.camera = shot.cameras[0];
  }
  // The default view is pushed only to read its clip range and centre; the scene's own view isn't
  // touched here.
  ViewPush(kDefaultView);
  const ClipRange range = ViewGetClipRange();
  shot.mainCenter = ViewGetCenterOffset();
  ViewPop();
  shot.nearClip = range.near;
  shot.nearClipAlt = kFocusNearClip;
  shot.farClip = shot.farClipAlt = range.far;
  shot.secondary = kNoCamera;
  if (!shot.camera) return;  // the curve may choose one later
  Task39ShotUpdate(work);
  KeepPrevious(shot);
  // The update above has cleared this. Setting it again makes the next update count as a cut,
  // whatever the camera does.
  shot.isFirst = true;
}

void Task39ShotUpdate(Task39Work& work) {
  SceneShot& shot = work.shot;
  if (shot.cameraCount < 1) return;
  Task39CameraSelect(work);
  // A request outranks the cut curve and isn't cleared here, so it holds on each update. If
  // neither its camera nor camera 1 exists, the one chosen before stays.
  if (shot.request) {
    const SceneCameraDesc* camera = FindCamera(shot, shot.request);
    if (!camera) camera = FindCamera(shot, kFirstCamera);
    if (camera) shot.camera = camera;
  }
  // A request for a second camera is taken once and reset, but the camera itself stays until
  // another request replaces it.
  if (shot.secondaryRequest != kNoCamera) shot.secondary = std::exchange(shot.secondaryRequest, kNoCamera);
  // The order matters: the old values have to be kept before SecondaryRoll overwrites them, and
  // the current camera is evaluated last so that the shot ends up with its values.
  KeepPrevious(shot);
  const float secondaryRoll = SecondaryRoll(work);
  Task39CameraEvaluate(work);

  if (ViewPush(work.view)) {
    ViewSetEnabled(true);
    SetView(work, shot.roll);
    shot.view = shot.rolledView = ViewGetViewMatrix();
    shot.viewInverse = ViewGetCameraMatrix();
    ViewSetCenterOffset(shot.usesMainCenter ? shot.mainCenter : Vec2{});
    // With a second camera, view keeps the plain roll, while rolledView and the inverse get both
    // rolls added together.
    if (shot.secondary != kNoCamera) {
      SetView(work, shot.roll + secondaryRoll);
      shot.rolledView = ViewGetViewMatrix();
      shot.viewInverse = ViewGetCameraMatrix();
    }
    ViewPop();
  }
  // The default view gets the place, roll and angle, but keeps its own clip range and centre.
  if (work.sourceRow->flags & kSceneMovesMainView) {
    ViewPush(kDefaultView);
    ViewSetLookAt(shot.eye, shot.target, shot.roll + secondaryRoll);
    ViewSetFovX(shot.fov);
    ViewPop();
  }
  shot.isCut = IsCut(shot);
  shot.isFirst = false;
}

// The first span that holds the position decides, both ends included. If 0 to 100 is off and 50 to
// 200 is on, position 80 gives null.
const SceneFocus* Task39FindTimedEntry(int32_t scene, float position) {
  if (scene < 0 || scene >= kSceneLimit) return nullptr;
  const SceneFocusList& list = sceneFocusLists[scene];
  for (int32_t i = 0; i < list.count && list.spans[i].from >= 0; ++i) {
    const SceneFocus& span = list.spans[i];
    if (position >= span.from && position <= span.to) return span.isOn ? &span : nullptr;
  }
  return nullptr;
}

void Task39UpdateCamera(Task39Work& work) {
  SceneCameraPath& path = work.cameraPath;
  if (!path.curves) return;
  if (!work.isFirstFrame) path.previousPosition = path.position;
  for (int i = 0; i < kPathCurves; ++i) {
    const KeyframeCurve& curve = path.curves[i];
    // Curves 0 to 2 are the position and 3 to 5 the angles, so curve 4 sets angles[1], the yaw. A
    // curve without keys leaves its value alone.
    if (curve.count != 0) (i < 3 ? path.position : path.angles)[i % 3] = CurveEvaluate(&curve, work.curveTime);
  }
  MatrixPushIdentity();
  MatrixTranslate(path.position);
  MatrixRotateY(path.angles.y);
  MatrixRotateX(path.angles.x);
  MatrixRotateZ(path.angles.z);
  ObjectListSetup(kPathList, MatrixStore());
  MatrixPop();

  // This is the way covered since the last update, not divided by any time.
  path.velocity = path.position - path.previousPosition;
  GameStateSetAnchor(path.velocity);
  if (work.scene == kClimbScene) {  // its path only raises the camera
    GameStateSetPosition({0, -path.position.y, 0});
  } else {
    GameStateSetPosition({path.position.x, 0, path.position.z});
    GameStateSetAngles({0, path.angles.y, 0});
  }
}

}  // namespace title
