/*
 * Checks the quad shapes against corners worked out by hand or with glm. The Quad helper builds
 * one shape into its own arrays and checks what the four-cornered shapes share: color, a single
 * normal, and a tangent along the upper edge. The tests then look at size and direction, at the
 * two sides of bands and ribbons, at inputs without a direction, and at the effect of a matrix.
 */
#include "title/engine/effects/quads.h"

#include <numbers>

#include "title/engine/math/glm_test_util.h"

namespace title {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;
const Vec4 kColor{0.1f, 0.2f, 0.3f, 0.4f};
// The axis (0.6, 0.8, 0) has unit length, so this is a turn and a shift without scaling. Lengths
// and right angles survive it, and normals can be turned by its 3x3 part.
const glm::mat4 kPlace = glm::rotate(glm::translate(glm::mat4(1), {1, 2, -30}), 0.7f, {0.6f, 0.8f, 0});
const Matrix kMatrix = FromGlm(kPlace);

/// A quad by itself.
struct Quad {
  /// Its corners, with all else checked that the shapes have in common.
  template <class Shape>
  Quad(Vec3 (*build)(const StreamRecord&, const Shape&), const Shape& shape) {
    // Points the stream record at this object's own arrays, so the builder writes straight into
    // them and no geometry stream is needed.
    const StreamRecord vertices{0, positions, colors, {}, normals, tangents};
    // The builder runs first, being an argument, so the positions are there when the tangents are
    // derived from them.
    QuadSetNormals(vertices, build(vertices, shape));
    for (int i = 0; i < 4; ++i) {
      EXPECT_EQ(colors[i], kColor);
      EXPECT_EQ(normals[i], normals[0]);
      ExpectNear(tangents[i], glm::normalize(At(0) - At(1)));
    }
  }

  glm::vec3 At(int corner) const { return ToGlm(positions[corner]); }
  glm::vec3 Normal() const { return ToGlm(normals[0]); }
  glm::vec3 Center() const { return (At(0) + At(1) + At(2) + At(3)) / 4.f; }
  // This and Up rely on the corner order: 0 and 1 are the upper edge, 3 lies below 0.
  glm::vec3 Right() const { return At(1) - At(0); }
  glm::vec3 Up() const { return At(0) - At(3); }

  Vec3 positions[4], normals[4], tangents[4];
  Vec4 colors[4];
};

TEST(QuadsTest, FaceTheCamera) {
  const glm::vec3 center{3, 2, -10};
  for (const float angle : {0.f, 0.5f, kPi / 2}) {
    const Quad quad(FacingQuadBuild, {.center = FromGlm(center), .size = {2, 3}, .angle = angle, .color = kColor});
    // Corners 0 and 2 are opposite, so their offsets cancel and the sum is twice the center at any
    // angle.
    ExpectNear(quad.positions[0] + quad.positions[2], 2.f * center);
    EXPECT_NEAR(glm::length(quad.Right()), 2, 1e-4f);
    EXPECT_NEAR(glm::length(quad.Up()), 3, 1e-4f);
    for (const glm::vec3& side : {quad.Right(), quad.Up()}) EXPECT_NEAR(glm::dot(side, center), 0, 1e-4f);
    // The camera's own right side, turned in the plane that faces it.
    const glm::vec3 level = glm::normalize(glm::cross(center, {0, 1, 0}));
    // For the center (3, 2, -10) the cross product is (10, 0, 3), which points to the camera's
    // right. The turning axis points away from the camera, so a positive angle looks clockwise.
    ExpectNear(FromGlm(quad.Right()), glm::mat3(glm::rotate(glm::mat4(1), angle, center)) * 2.f * level);
    ExpectNear(quad.normals[0], glm::normalize(center));
  }
}

TEST(QuadsTest, BandsShowTheirBroadSides) {
  const glm::vec3 start{-3, 1, -10}, end{4, 2, -14};
  const Quad beam(FacingBeamBuild, {.start = FromGlm(start), .end = FromGlm(end), .halfWidth = 0.5f, .color = kColor});
  const glm::vec3 side = glm::normalize(glm::cross(start, end - start)) / 2.f;
  const glm::vec3 corners[] = {start - side, start + side, end + side, end - side};
  for (int i = 0; i < 4; ++i) ExpectNear(beam.positions[i], corners[i]);

  const Vec3 previous{0, 2, -10}, point{3, 2, -10}, next{3, 6, -10};
  const struct {
    const Vec3 *previous, *next;
    glm::vec3 along;
  } cases[] = {{&previous, &next, {3, 4, 0}}, {&previous, nullptr, {1, 0, 0}}, {nullptr, &next, {0, 1, 0}}};
  for (const auto& each : cases) {
    for (const bool swapped : {false, true}) {
      Vec3 sides[2];
      Vec4 colors[2];
      // The arrays have two elements, which is all that a ribbon pair may write.
      RibbonPairBuild({0, sides, colors}, {each.previous, point, each.next, 0.5f, swapped, kColor});
      const glm::vec3 out = glm::normalize(glm::cross(ToGlm(point), each.along)) / 2.f;
      // Unswapped, the vertex at the point minus the side comes first; swapping exchanges the two
      // and moves neither.
      ExpectNear(sides[0], ToGlm(point) + (swapped ? out : -out));
      ExpectNear(sides[1], ToGlm(point) - (swapped ? out : -out));
    }
  }
}

TEST(QuadsTest, TurnToPoints) {
  const Matrix identity = Matrix::Identity();
  // Corners are listed in the order the shapes write them. The first case uses a 3-4-5 triangle:
  // the way (3, 4) has length 5, so half the width of 2 gives offsets of 0.8 and 0.6.
  const struct {
    Quad quad;
    glm::vec3 corners[4], normal;
  } cases[] = {
      {{UprightQuadBuild, {{1, 2, 3}, {4, 6, 3}, {2, 4}, identity, kColor}},
       {{0.2f, 2.6f, 5}, {1.8f, 1.4f, 5}, {1.8f, 1.4f, 1}, {0.2f, 2.6f, 1}},
       {0.6f, 0.8f, 0}},
      {{PointFacingQuadBuild, {{1, 2, 3}, {1, 2, 13}, {2, 4}, 0, identity, kColor}},
       {{0, 4, 3}, {2, 4, 3}, {2, 0, 3}, {0, 0, 3}},
       {0, 0, -1}},
      // Seen from the origin, along its axis: up, then to the right.
      {{AnchoredQuadBuild, {{0, 0, -5}, {0, 1, 0}, {0, 0, 0}, {2, 4}, identity, kColor}},
       {{1, 4, -5}, {-1, 4, -5}, {-1, 0, -5}, {1, 0, -5}},
       {0, 0, 1}},
      {{AnchoredQuadBuild, {{0, 0, -5}, {1, 0, 0}, {0, 0, 0}, {2, 4}, identity, kColor}},
       {{4, -1, -5}, {4, 1, -5}, {0, 1, -5}, {0, -1, -5}},
       {0, 0, 1}},
  };
  // The upright and anchored quads return a normal towards the faced point. The point-facing one
  // returns the opposite, hence its (0, 0, -1) for a point at greater z.
  for (const auto& [quad, corners, normal] : cases) {
    for (int i = 0; i < 4; ++i) ExpectNear(quad.positions[i], corners[i]);
    ExpectNear(quad.normals[0], normal);
  }
}

TEST(QuadsTest, HaveNoAreaWithoutADirection) {
  Vec3 positions[4];
  Vec4 colors[4];
  const StreamRecord vertices{0, positions, colors};
  const Vec3 point{1, 2, -3};
  const Matrix identity = Matrix::Identity();
  // The center is left out and so is zero, which is the camera's own place.
  FacingQuadBuild(vertices, {.size = {2, 4}, .color = kColor});
  EXPECT_EQ(positions[0], (Vec3{0, 0, 0}));
  EXPECT_EQ(positions[2], (Vec3{0, 0, 0}));
  FacingBeamBuild(vertices, {point, point, 1, kColor});
  // Compared exactly, because the offsets are products with zero and not merely small.
  for (const Vec3& corner : positions) EXPECT_EQ(corner, point);
  RibbonPairBuild(vertices, {nullptr, point, nullptr, 1, false, kColor});
  EXPECT_EQ(positions[0], positions[1]);
  UprightQuadBuild(vertices, {point, point, {2, 4}, identity, kColor});
  // Only the width collapses here. The upper corners stay 2 above the point and the lower ones 2
  // below it, which leaves a line.
  EXPECT_EQ(positions[0], positions[1]);
}

/// A matrix places all that a shape is made of.
TEST(QuadsTest, LieInTheSpaceOfTheirMatrix) {
  const Matrix identity = Matrix::Identity();
  // Builds each shape twice: the one made with the identity, moved by glm afterwards, has to match
  // the one made with the matrix. Normals are turned but not shifted.
  const auto expectPlaced = [](const Quad& quad, const Quad& placed) {
    for (int i = 0; i < 4; ++i) ExpectNear(placed.positions[i], glm::vec3(kPlace * glm::vec4(quad.At(i), 1)));
    ExpectNear(placed.normals[0], glm::mat3(kPlace) * quad.Normal());
  };
  const auto anchored = [](const Matrix& matrix) {
    return Quad(AnchoredQuadBuild, {{1, 2, 3}, {1, 2, 0}, {4, 0, 9}, {2, 4}, matrix, kColor});
  };
  const auto upright = [](const Matrix& matrix) {
    return Quad(UprightQuadBuild, {{1, 2, 3}, {4, 0, 9}, {2, 4}, matrix, kColor});
  };
  const auto pointFacing = [](const Matrix& matrix) {
    // The angle is not zero, so that the roll has to come before the matrix as well.
    return Quad(PointFacingQuadBuild, {{1, 2, 3}, {4, 0, 9}, {2, 4}, 0.3f, matrix, kColor});
  };
  expectPlaced(anchored(identity), anchored(kMatrix));
  expectPlaced(upright(identity), upright(kMatrix));
  expectPlaced(pointFacing(identity), pointFacing(kMatrix));
}

}  // namespace
}  // namespace title
