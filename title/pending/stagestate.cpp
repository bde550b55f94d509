#include "title/stagestate/view.h"

namespace title {
namespace {

const Matrix kIdentity = Matrix::Identity();

}  // namespace

Vec3 ViewGetPosition() { return {}; }
const Matrix& ViewGetViewMatrix() { return kIdentity; }
const Matrix& ViewGetCameraMatrix() { return kIdentity; }
float ViewGetFocalLength() { return 720; }
Vec2 ViewGetCenterOffsetPixels() { return {}; }

void ViewTaskCreate() {}

}  // namespace title
