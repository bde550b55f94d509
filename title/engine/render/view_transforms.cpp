/*
 * Builds a view matrix, a flat projection and a sphere out of the renderer's own calls. The matrix
 * functions multiply the current matrix, so the caller chooses the mode first; the sphere is drawn
 * with whatever matrices and color are set.
 */
#include "title/engine/render/view_transforms.h"

#include <cmath>
#include <numbers>
#include <vector>

#include "title/engine/render/client_arrays.h"
#include "title/engine/render/matrix.h"
#include "title/engine/render/programs.h"

namespace title {
namespace {

constexpr int64_t kMostQuads = 1024;
constexpr float kHalfTurn = std::numbers::pi_v<float>;

}  // namespace

void GfxLookAt(const Vec3& eye, const Vec3& center, const Vec3& up) {
  const Vec3 forward = Vec3Normalize(center - eye);
  // `up` must not run along the line of sight, or the cross product is zero and gives no side.
  const Vec3 side = Vec3Normalize(Cross(forward, up));
  const Vec3 top = Cross(side, forward);
  GfxMultTransposeMatrix(
      {{{side.x, side.y, side.z, 0}, {top.x, top.y, top.z, 0}, {-forward.x, -forward.y, -forward.z, 0}, {0, 0, 0, 1}}});
  // Called last but applied to points first: they move by -eye, then turn.
  GfxTranslate(-eye);
}

void GfxOrtho2D(float left, float right, float bottom, float top) { GfxOrtho(left, right, bottom, top, 0, 1); }

void GfxDrawSphere(float radius, int bands, int segments) {
  // Multiplied in 64 bits, since 65536 x 65536 would wrap to 0 in 32 and pass.
  if (bands <= 0 || segments <= 0 || int64_t{bands} * segments > kMostQuads) return;
  const auto point = [radius](float longitude, float latitude) {
    const float ring = std::sin(latitude);
    return Vec3{ring * std::cos(longitude), ring * std::sin(longitude), std::cos(latitude)} * radius;
  };
  std::vector<Vec3> vertices;
  float west = 0;
  // Starts at 1, so a single band makes no quads and the division by bands - 1 is never reached
  // with 0.
  for (int band = 1; band < bands; ++band) {
    const float east = west + 2 * kHalfTurn / (bands - 1);
    float north = 0;
    for (int segment = 0; segment < segments; ++segment) {
      const float south = north + kHalfTurn / segments;
      vertices.insert(vertices.end(), {point(west, north), point(west, south), point(east, south), point(east, north)});
      north = south;
    }
    west = east;
  }

  // The caller's arrays come back with the pop, which also drops the pointer to the local
  // vertices.
  GfxPushClientAttrib(kGfxClientArrays);
  GfxEnableClientState(kGfxVertexArray);
  GfxDisableClientState(kGfxNormalArray);
  GfxDisableClientState(kGfxColorArray);
  GfxVertexPointer(3, kGfxFloat, sizeof(Vec3), vertices.data());
  GfxPrepareDraw();
  GfxDrawVertices(kGfxQuads, 0, int(vertices.size()));
  GfxPopClientAttrib();
}

}  // namespace title
