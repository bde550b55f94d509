/*
 * Builds clouds as meshes, with a texture to go on them. The sheet takes its heights from layers
 * of folded noise that repeat at the edges of a square, so that copies of it join without a seam;
 * AddClouds hangs such copies side by side into a model. A tower is a dome with puffs and becomes
 * a model of its own. Both end in FinishClouds, which smooths them, colours them by height and
 * lays the texture over them.
 */
#include "sample/cloud_sea.h"

#include <cmath>

namespace sample {
namespace {

constexpr float kWidth = kCloudSeaWidth, kDepth = kCloudSeaDepth;

/// Repeats along both axes: as many heaps fit into a square.
float Heaps(float x, float z, int acrossSquare, int alongSquare, float seed) {
  // Across the width of a square, u runs from 0 to acrossSquare, and v likewise along its depth.
  const float u = (x / kWidth + 0.5f) * float(acrossSquare), v = (z / kDepth + 0.5f) * float(alongSquare);
  // The fold makes a crest where the noise is 0.5, and valleys where it nears 0 or 1.
  const auto heap = [=](float v) { return 1 - std::abs(2 * Noise(u, v + seed, acrossSquare) - 1); };
  // The noise gets a period only for u. Along v, the last 40 percent blend into the noise of one
  // square earlier: at v = alongSquare that is heap(0), just what the near edge has.
  return Mix(heap(v), heap(v - float(alongSquare)), Ramp(0.6f, 1, v / float(alongSquare)));
}

float CloudHeight(float x, float z) {
  // The weights add up to 1, which keeps heights from -150 to 0. Twice as many heaps across as
  // along suit a square of 2400 by 1200: the largest measure 400 both ways.
  const float heaps = 0.5f * Heaps(x, z, 6, 3, 2) + 0.35f * Heaps(x, z, 14, 7, 11) + 0.15f * Heaps(x, z, 26, 13, 23);
  return 150 * heaps - 150;
}

/// Dark below, bright above.
Vec4 CloudColor(const MeshVertex& vertex) {
  // The sheet ends at 0 and so stays a little short of full brightness; only a tower rises above
  // 10.
  const Light light = Mix(Light{0.70f, 0.70f, 0.92f}, Light{1.75f, 1.62f, 1.5f}, Ramp(-105, 10, vertex.position.y));
  return {light.x, light.y, light.z, 1};
}

Mesh FinishClouds(MeshBuilder& clouds) {
  clouds.Smooth();
  clouds.MapColor(CloudColor);
  clouds.MapTexture([](const MeshVertex& vertex) {
    // Height is added so that steep sides don't stretch the texture. A square spans 2400 / 400 = 6
    // repeats by 3, whole numbers, so the texture also goes on across its edges.
    return Vec2{vertex.position.x + vertex.position.y, vertex.position.z} * (1 / 400.f);
  });
  return clouds.Finish();
}

Mesh MakeCloudSea() {
  MeshBuilder clouds(0);
  constexpr int kRows = 15, kColumns = 30;
  AddFaces(clouds, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    // Columns 0 and 30 lie at -1200 and 1200, where CloudHeight gives the same height.
    const float x = kWidth * (float(column) / kColumns - 0.5f), z = kDepth * (float(row) / kRows - 0.5f);
    return {{x, CloudHeight(x, z), z}, {x, -10000, z}};
  });
  return FinishClouds(clouds);
}

}  // namespace

Painting PaintCloudSea() {
  constexpr int kSize = 128, kPeriod = 4;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kPeriod, v = y / kSize * kPeriod;
            // As in Heaps, only u has a period, and v is blended to make the picture tile.
            const auto mist = [u](float v) { return Clouds(u, v, 4, kPeriod); };
            return {Light{1, 1, 1} * (0.55f + 0.5f * Mix(mist(v), mist(v - kPeriod), Ramp(0.6f, 1, v / kPeriod)))};
          }};
}

void AddClouds(Model& square, int count) {
  const Mesh sea = MakeCloudSea();
  for (int i = 0; i < count; ++i) {
    square.meshes.push_back(sea);
    // The index of the material that is added after the loop, which all copies share.
    square.meshes.back().material = uint32_t(square.materials.size());
    for (MeshVertex& vertex : square.meshes.back().vertices) {
      // Centres the row: two squares move by -1200 and 1200, three by -2400, 0 and 2400.
      vertex.position.x += kWidth * (float(i) - float(count - 1) / 2);
    }
  }
  square.materials.push_back(MakeMaterial("basic", kCloudTexture));
}

Model MakeCloudTower(float seed) {
  MeshBuilder cloud(0);
  constexpr int kRows = 18, kColumns = 30;
  AddFaces(cloud, kRows, kColumns, [=](int row, int column) -> SurfacePoint {
    // Column 30 wraps to turn 0, so the last points meet the first exactly and close the wall.
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    const float puffs = 0.62f + 0.5f * (1 - std::abs(2 * Clouds(turn * 6, part * 4 + seed, 2, 6) - 1));
    // A round profile: at part 0.6 the root is 0.8, for a radius of 152 before the puffs change
    // it.
    const float width = row == kRows ? 0 : 190 * std::sqrt(1 - part * part) * puffs;
    const Vec3 middle{0, 300 * part * (0.8f + 0.2f * puffs) - 120, 0};
    return {middle + OnCircle(turn, width, 0), middle - Vec3{0, 60, 0}};
  });
  return {"cloud_tower", {MakeMaterial("basic", kCloudTexture)}, {FinishClouds(cloud)}};
}

}  // namespace sample
