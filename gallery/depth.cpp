// Scenes of things that hide each other.
#include <cmath>

#include "gallery/scenes.h"
#include "gallery/shapes.h"
#include "gallery/solids.h"

using namespace title;

namespace gallery {
namespace {

const Vec4 kTop{0.10f, 0.12f, 0.20f, 1}, kBottom{0.45f, 0.50f, 0.62f, 1};

// The height in the picture matters only where nothing was hit.
Vec4 ColorOf(const std::optional<Camera::Hit>& hit, float y) {
  return hit ? hit->face->color : Mix(kTop, kBottom, y / kHeight);
}

// A winding staircase: its steps come in an order that has nothing to do with what hides what.

const Camera kStairsCamera{{2.3f, 3.9f, 4.8f}, {0.1f, 1.45f, 0}};

const std::vector<Face>& Stairs() {
  // Built by the first call and kept, as LookAtDepth asks for the faces again for each point.
  static const std::vector<Face> faces = [] {
    std::vector<Block> blocks = {{{0, 1.6f, 0}, {{0.3f, 0, 0}, {0, 1.9f, 0}, {0, 0, 0.3f}}, {0.9f, 0.88f, 0.82f, 1}}};
    constexpr int kSteps = 22;
    for (int i = 0; i < kSteps; ++i) {
      const float angle = i * 0.42f;
      // `along` is `out` after a quarter turn in the horizontal plane, so a step's sides stay at
      // right angles.
      const Vec3 out{std::cos(angle), 0, std::sin(angle)}, along{-out.z, 0, +out.x};
      // A full turn takes about 15 steps, and the last of the 22 is at 21 * 0.42 = 8.82 radians,
      // so the upper steps wind over the lower ones.
      blocks.push_back(
          {out * 1.3f + Vec3{0, i * 0.15f, 0}, {out * 1.1f, {0, 0.09f, 0}, along * 0.36f}, Rainbow(float(i) / kSteps)});
    }
    return FacesOf(blocks);
  }();
  return faces;
}

void DrawDepth() {
  DrawGradient(kTop, kBottom);
  kStairsCamera.Use();
  // Needed because the faces aren't sorted: without the test, later steps would cover nearer ones.
  GfxEnable(kGfxDepthTest);
  DrawFaces(Stairs());
}

Vec4 LookAtDepth(float x, float y) { return ColorOf(kStairsCamera.Find(Stairs(), x, y), y); }

// Cubes that show their outsides beside cubes that show their insides, without a depth test.

const Camera kCubesCamera{{0, 2, 6.6f}, {0, -0.05f, 0}};

/// Every second of eight, beginning with `first`.
std::vector<Face> MakeCubes(int first) {
  std::vector<Block> blocks;
  for (int column = 0; column < 4; ++column) {
    // Beginning with 0 the rows are 0, 1, 0, 1, and beginning with 1 they are 1, 0, 1, 0. The two
    // sets together fill a board of four by two.
    const int row = (column + first) % 2;
    const float turn = 0.35f + 0.5f * column + 0.3f * row, size = 0.75f;
    const Vec3 side{size * std::cos(turn), 0, size * std::sin(turn)}, front{-side.z, 0, +side.x};
    blocks.push_back({{(column - 1.5f) * 2.7f, 1.45f - 2.9f * row, 0},
                      {side, {0, size, 0}, front},
                      Rainbow((column + 4 * row) / 8.f)});
  }
  return FacesOf(blocks);
}
const std::vector<Face>& OutsideCubes() {
  static const std::vector<Face> faces = MakeCubes(0);
  return faces;
}
const std::vector<Face>& InsideCubes() {
  static const std::vector<Face> faces = MakeCubes(1);
  return faces;
}

void DrawCulling() {
  DrawGradient(kTop, kBottom);
  kCubesCamera.Use();
  // Culling alone has to be enough here. A cube is convex, so those of its faces that turn towards
  // the camera don't cover each other, and neither do those that turn away.
  GfxEnable(kGfxCullFace);
  GfxCullFace(kGfxBack);
  DrawFaces(OutsideCubes());
  GfxCullFace(kGfxFront);
  DrawFaces(InsideCubes());
}

Vec4 LookAtCulling(float x, float y) {
  // Front faces are what remains when back ones are culled, and the other way round for the inside
  // cubes.
  const auto outside = kCubesCamera.Find(OutsideCubes(), x, y, Camera::Side::Front);
  return ColorOf(outside ? outside : kCubesCamera.Find(InsideCubes(), x, y, Camera::Side::Back), y);
}

// Tiles that lie in the same plane as the floor: some drawn before it and pulled out of it, some drawn after it and
// pushed below.

const Camera kFloorCamera{{0, 3.2f, 7.5f}, {0, 0, 0.6f}};

// Centered on (x, z) at height 0. The floor reaches from -5.5 to 5.5, and the outermost tiles end
// at 4 * 1.1 + 0.5 = 4.9, within it.
Face FlatFace(float x, float z, float size, const Vec4& color) {
  return {{x - size / 2, 0, z - size / 2}, {size, 0, 0}, {0, 0, size}, color};
}

const Face kFloor = FlatFace(0, 0, 11, {0.86f, 0.84f, 0.78f, 1});

std::vector<Face> MakeTiles(bool hidden) {
  std::vector<Face> tiles;
  for (int row = 0; row < 9; ++row) {
    for (int column = 0; column < 9; ++column) {
      const float distance = std::hypot(row - 4.f, column - 4.f);
      // A chessboard: visible tiles take the 41 places with an even sum, hidden ones the 40
      // others.
      if ((row + column) % 2 != hidden) continue;
      // Hidden tiles have a color unlike the floor's, so one that came through would show. The
      // greatest distance is 5.66, which keeps the rainbow below 1.
      tiles.push_back(FlatFace((column - 4) * 1.1f, (row - 4) * 1.1f, 1, hidden ? Vec4{} : Rainbow(distance / 6)));
    }
  }
  return tiles;
}
const std::vector<Face>& Tiles() {
  static const std::vector<Face> tiles = MakeTiles(false);
  return tiles;
}

void DrawPolygonOffset() {
  DrawGradient(kTop, kBottom);
  kFloorCamera.Use();
  GfxEnable(kGfxDepthTest);
  GfxEnable(kGfxPolygonOffsetFill);
  // Negative values pull towards the camera. The tiles come first, so the floor must lose the
  // depth test against them although it lies in the same plane.
  GfxPolygonOffset(-1, -4);
  DrawFaces(Tiles());
  GfxPolygonOffset(0, 0);
  DrawFaces({&kFloor, 1});
  // Positive values push away, so these tiles fail against the floor that is already there.
  GfxPolygonOffset(1, 4);
  DrawFaces(MakeTiles(true));
}

Vec4 LookAtPolygonOffset(float x, float y) {
  // Asks for the visible tiles before the floor, as both lie at the same distance. Hidden tiles
  // are left out, since none of them may be seen.
  const auto tile = kFloorCamera.Find(Tiles(), x, y);
  return ColorOf(tile ? tile : kFloorCamera.Find({&kFloor, 1}, x, y), y);
}

}  // namespace

const Scene kDepth{"depth", DrawDepth, LookAtDepth};
const Scene kCulling{"culling", DrawCulling, LookAtCulling};
const Scene kPolygonOffset{"polygon_offset", DrawPolygonOffset, LookAtPolygonOffset};

}  // namespace gallery
