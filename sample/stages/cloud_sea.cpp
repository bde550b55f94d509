/*
 * Makes clouds of two sorts: a surface of heaps that repeats in both directions, and towers of
 * soft heaps. CloudHeight shapes the surface, MakeCloudSea turns it into a mesh, and
 * MakeCloudSquare and AddClouds adapt that mesh to their uses. Heights, normals and texture all
 * have to repeat with the square, or the joins would show. AddCloudTowers works apart from this
 * and gathers all towers of a square into one sorted mesh.
 */
#include "sample/stages/cloud_sea.h"

#include <algorithm>
#include <cmath>

namespace sample {
namespace {

constexpr float kWidth = kCloudSeaWidth, kDepth = kCloudSeaDepth;

/// Repeats along both axes: as many heaps fit into a square.
float Heaps(float x, float z, int acrossSquare, int alongSquare, float seed) {
  const float u = (x / kWidth + 0.5f) * float(acrossSquare), v = (z / kDepth + 0.5f) * float(alongSquare);
  const auto heap = [=](float v) {
    const float slope = 2 * Noise(u, v + seed, acrossSquare) - 1;
    return 1.15f - std::sqrt(slope * slope + 0.05f);  // without an edge on top
  };
  // The noise repeats along x through its period, but not along z. So the last 40 percent blends
  // into the heaps of one square earlier: at v = alongSquare only heap(0) is left, which is also
  // the value at v = 0.
  return Mix(heap(v), heap(v - float(alongSquare)), Ramp(0.6f, 1, v / float(alongSquare)));
}

float CloudHeight(float x, float z) {
  const float heaps = 0.55f * Heaps(x, z, 6, 3, 2) + 0.45f * Heaps(x, z, 12, 6, 11);
  return 150 * heaps - 150;
}

/// Dark below, bright above.
Vec4 CloudColor(const MeshVertex& vertex) {
  const Light light = Mix(Light{0.70f, 0.70f, 0.92f}, Light{1.75f, 1.62f, 1.5f}, Ramp(-105, 10, vertex.position.y));
  return {light.x, light.y, light.z, 1};
}

Mesh MakeCloudSea() {
  MeshBuilder clouds(0);
  constexpr int kRows = 15, kColumns = 30;
  AddFaces(clouds, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float x = kWidth * (float(column) / kColumns - 0.5f), z = kDepth * (float(row) / kRows - 0.5f);
    // The second point lies far below the surface, so that the faces are turned upwards.
    return {{x, CloudHeight(x, z), z}, {x, -10000, z}};
  });
  clouds.Smooth();
  clouds.MapColor(CloudColor);
  clouds.MapTexture([](const MeshVertex& vertex) {
    // 2400 / 400 and 1200 / 400 are the whole numbers 6 and 3, so the texture joins at the edges.
    // Adding y doesn't disturb that, because opposite edges have equal heights.
    return Vec2{vertex.position.x + vertex.position.y, vertex.position.z} * (1 / 400.f);
  });
  Mesh mesh = clouds.Finish();
  // At the edges, too, they are round: the next square goes on there.
  const auto heightAt = [](float x, float z) {
    // Wraps a place beyond the edge back into the square, x = 1240 to -1160, because CloudHeight
    // doesn't repeat by itself along z.
    return CloudHeight(std::remainder(x, kWidth), std::remainder(z, kDepth));
  };
  for (MeshVertex& vertex : mesh.vertices) {
    constexpr float kStep = 40;
    const float x = vertex.position.x, z = vertex.position.z;
    vertex.normal = title::Vec3Normalize(
        {heightAt(x - kStep, z) - heightAt(x + kStep, z), 2 * kStep, heightAt(x, z - kStep) - heightAt(x, z + kStep)});
  }
  return mesh;
}

}  // namespace

Painting PaintCloudSea() {
  constexpr int kSize = 128, kPeriod = 4;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kPeriod, v = y / kSize * kPeriod;
            const auto mist = [u](float v) { return Clouds(u, v, 4, kPeriod); };
            return {Light{1, 1, 1} * (0.55f + 0.5f * Mix(mist(v), mist(v - kPeriod), Ramp(0.6f, 1, v / kPeriod)))};
          }};
}

Model MakeCloudSquare(const std::string& name, int32_t texture) {
  constexpr float kDrawn = 0.85f, kShade = 0.5f;
  Mesh sea = MakeCloudSea();
  for (MeshVertex& vertex : sea.vertices) {
    // Makes up for the smaller drawing: 2400 / 0.85 * 0.85 is the width of a square again. Heights
    // stay as they are.
    vertex.position = {vertex.position.x / kDrawn, vertex.position.y, vertex.position.z / kDrawn};
    vertex.color = {vertex.color.x * kShade, vertex.color.y * kShade, vertex.color.z * kShade, 1};
  }
  return {name, {MakeMaterial("basic", texture)}, {sea}};
}

void AddClouds(Model& square, int count) {
  const Mesh sea = MakeCloudSea();
  for (int i = 0; i < count; ++i) {
    square.meshes.push_back(sea);
    // The index of the material that is added after the loop, so all copies share it. If it were
    // added first, this would point past it.
    square.meshes.back().material = uint32_t(square.materials.size());
    for (MeshVertex& vertex : square.meshes.back().vertices) {
      // Keeps the row centred: three copies move by -2400, 0 and 2400, two by -1200 and 1200.
      vertex.position.x += kWidth * (float(i) - float(count - 1) / 2);
    }
  }
  square.materials.push_back(MakeMaterial("basic", kCloudTexture));
}

Painting PaintCloudHeap() {
  constexpr int kSize = 256;
  return {kSize, kSize, [](float left, float top) -> Painting::Pixel {
            const float x = 2 * left / kSize - 1, y = 2 * top / kSize - 1, bend = Clouds(x * 2 + 5, y * 2 + 9, 3);
            const float billows = Clouds(x * 2.2f + 1.2f * bend + 20, y * 2.2f + 1.2f * bend + 40, 3);
            return {Numbers({billows, 0, 0}), Ramp(0.05f, 0.75f, 1 - std::hypot(x, y) + 0.9f * (billows - 0.5f))};
          }};
}

void AddCloudTowers(Model& model, const Square& square) {
  struct Heap {
    Vec3 middle, outwards;
    float radius, height, turn;
  };
  std::vector<Heap> heaps;
  for (const Place& place : square) {
    if (place.model != kCloudTower) continue;
    constexpr int kHeaps = 30;
    for (int i = 0; i < kHeaps; ++i) {
      const float height = (float(i) + 0.5f) / kHeaps, who = Noise(float(i), 10 * place.turn + 0.5f);
      // The width follows a dome, narrowing to the top, and steps of 0.618 of a turn keep
      // successive heaps from lining up.
      const float width = 190 * std::sqrt(1 - height * height) * (0.35f + 0.75f * who);
      const Vec3 middle = OnCircle(0.618f * float(i) + place.turn, width, 250 * height * (0.7f + 0.5f * who) - 50);
      heaps.push_back({.middle = middle * place.scale + Vec3{place.x, 0, place.z},
                       .outwards = middle + Vec3{0, -50, 0},
                       .radius = place.scale * (125 - 45 * height) * (0.75f + 0.5f * who),
                       .height = height,
                       .turn = 7 * who});
    }
  }
  if (heaps.empty()) return;
  // Those at the back come first, because the player flies forwards.
  std::ranges::sort(heaps, {}, [](const Heap& heap) { return float(heap.middle.z); });
  Mesh mesh;
  for (const Heap& heap : heaps) {
    const auto first = uint16_t(mesh.vertices.size());
    const Light light = Mix(Light{1.45f, 1.4f, 1.5f}, Light{1.95f, 1.85f, 1.75f}, heap.height);
    for (const auto& [x, y] : {std::pair{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
      // All four corners lie at the heap's middle, and only the coordinates, offsets by its
      // radius, tell them apart. Alpha holds the turn here, not an opacity. At 120 vertices a
      // tower, 16-bit indices last for 546 towers.
      mesh.vertices.push_back({.position = heap.middle,
                               .normal = heap.outwards,
                               .coordinates = Vec2{float(x), float(y)} * heap.radius,
                               .color = {light.x, light.y, light.z, heap.turn}});
    }
    for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(uint16_t(first + corner));
  }
  AddMesh(model, mesh, MakeUnlit("sky", kCloudHeapTexture, kCovers | title::kMaterialTwoSided));
}

}  // namespace sample
