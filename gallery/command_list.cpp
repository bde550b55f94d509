// A flower whose petals are recorded once and replayed all around.
#include <cmath>
#include <numbers>

#include "gallery/scenes.h"
#include "gallery/shapes.h"

using namespace title;

namespace gallery {
namespace {

const Vec4 kTop{0.07f, 0.17f, 0.20f, 1}, kBottom{0.02f, 0.06f, 0.11f, 1};

/// Petals lie in rings, the outer ones below.
struct Ring {
  // Petals are spread evenly over the full circle.
  int petals;
  // Length and width are in pixels, and the width is that of one half, as the corners lie at
  // -width and +width. The turn is in degrees.
  float length, width, turn;
  Vec4 root, tip;
};
// Where two neighbouring rings have equally many petals, the second is turned by half a step to
// fill the gaps: 360 / 24 is 15 degrees, so it starts at 7.5.
const Ring kRings[] = {{24, 330, 46, 0, {0.30f, 0.10f, 0.35f, 1}, {0.55f, 0.30f, 0.75f, 1}},
                       {24, 290, 42, 7.5f, {0.45f, 0.10f, 0.35f, 1}, {0.85f, 0.35f, 0.65f, 1}},
                       {16, 230, 46, 0, {0.60f, 0.12f, 0.25f, 1}, {0.98f, 0.52f, 0.52f, 1}},
                       {16, 175, 38, 11.25f, {0.75f, 0.30f, 0.15f, 1}, {1.00f, 0.74f, 0.45f, 1}},
                       {12, 110, 30, 0, {0.85f, 0.55f, 0.15f, 1}, {1.00f, 0.92f, 0.60f, 1}}};
constexpr float kCenterX = kWidth / 2, kCenterY = kHeight / 2;

// Goes into the buffer as raw bytes. The order of the fields has to fit the vertex format given in
// MakePetals, and the position has to stay at offset 0 for RecordPetals.
struct Vertex {
  Vec3 position;
  Vec4 color;
};

/// From the root over its widest places to the tip.
uint32_t MakePetals() {
  // Four corners a ring, in the order of kRings, which is why ring 2 starts at vertex 8. The
  // buffer is still bound on return, and RecordPetals sets its vertex pointer without binding it
  // again.
  std::vector<Vertex> vertices;
  for (const auto& [petals, length, width, turn, root, tip] : kRings) {
    const Vec4 middle = Mix(root, tip, 0.5f);
    vertices.insert(vertices.end(), {{{0, 0, 0}, root},
                                     {{-width, length * 0.6f, 0}, middle},
                                     {{0, length, 0}, tip},
                                     {{width, length * 0.6f, 0}, middle}});
  }
  u32 buffer;
  GfxGenBuffers(1, &buffer);
  GfxBindBuffer(kGfxArrayBuffer, buffer);
  GfxBufferData(kGfxArrayBuffer, uint32_t(vertices.size() * sizeof(Vertex)), vertices.data());
  GfxBufferVertexFormat(kVertexPosition | kVertexColor);
  return buffer;
}

/// A list for each ring. Gives the first.
uint32_t RecordPetals() {
  // The names follow one another, so that a ring's list is found by adding its index.
  const uint32_t lists = GfxGenLists(std::size(kRings));
  u32 buffer = MakePetals();
  for (uint32_t ring = 0; ring < std::size(kRings); ++ring) {
    GfxNewList(lists + ring, kGfxCompile);
    GfxEnableClientState(kGfxVertexArray);
    GfxVertexPointer(3, kGfxFloat, sizeof(Vertex), BufferOffset(0));
    GfxUseBufferVertexFormat(true);
    GfxPrepareDraw();
    GfxDrawVertices(kGfxQuads, 4 * ring, 4);
    GfxUseBufferVertexFormat(false);
    GfxDisableClientState(kGfxVertexArray);
    GfxEndList();
  }
  GfxDeleteBuffers(1, &buffer);  // the lists keep what they draw from
  return lists;
}

void DrawCommandList() {
  DrawGradient(kTop, kBottom);
  const uint32_t firstList = RecordPetals();
  for (uint32_t i = 0; i < std::size(kRings); ++i) {
    const Ring& ring = kRings[i];
    for (int petal = 0; petal < ring.petals; ++petal) {
      // Without its own matrix, each petal would add its turn to that of the one before.
      GfxPushMatrix();
      GfxTranslate({kCenterX, kCenterY, 0});
      // Given after the translation, so a petal turns about its root before it moves to the
      // center. Petal 1 of the second ring stands at 7.5 + 360 / 24 = 22.5 degrees.
      GfxRotate(ring.turn + 360.f * petal / ring.petals, {0, 0, 1});
      GfxCallList(firstList + i);
      GfxPopMatrix();
    }
  }
}

/// Null: the place isn't in the petal.
std::optional<Vec4> PetalColor(const Ring& ring, float x, float y) {
  // Writes the place as a sum of corners: `side` is the share of the widest place and `up` that of
  // the tip, with the root taking the rest. The color follows the same shares: the widest place
  // has side 1 and up 0, which gives 0.5, the middle color of MakePetals.
  const float side = std::abs(x) / ring.width, middle = 0.6f * side;
  const float up = y / ring.length - middle;
  if (up < 0 || side + up > 1) return {};
  return Mix(ring.root, ring.tip, 0.5f * side + up);
}

Vec4 LookAtCommandList(float x, float y) {
  const float fromCenter = std::hypot(x - kCenterX, y - kCenterY);
  // An unturned petal points along y, while atan2 counts from x, hence the quarter turn.
  const float angle = std::atan2(y - kCenterY, x - kCenterX) - std::numbers::pi_v<float> / 2;
  // Backwards through rings and petals, because what is drawn last lies on top: the first petal
  // found is the one seen.
  for (size_t i = std::size(kRings); i-- > 0;) {
    const Ring& ring = kRings[i];
    for (int petal = ring.petals; petal-- > 0;) {
      const float turn = (ring.turn + 360.f * petal / ring.petals) * std::numbers::pi_v<float> / 180;
      // Turns the place back by the petal's angle, into the coordinates its corners were given in.
      const auto color = PetalColor(ring, -fromCenter * std::sin(angle - turn), fromCenter * std::cos(angle - turn));
      if (color) return *color;
    }
  }
  return Mix(kTop, kBottom, y / kHeight);
}

}  // namespace

const Scene kCommandList{"command_list", DrawCommandList, LookAtCommandList};

}  // namespace gallery
