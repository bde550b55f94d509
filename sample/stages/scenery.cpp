// The sea, and what stands in it.
#include <cmath>

#include "sample/banks.h"
#include "sample/stages/steelwork.h"

namespace sample {
namespace {

// The dome of the sky has the same radius, so the sea ends where the sky begins. Change both
// together.
constexpr float kHorizon = 9800;

Model MakeSea() {
  MeshBuilder water(0);
  // Seven radii for six rows of faces, as each row lies between two rings: row 1 spans 60 to 250.
  constexpr float kRadii[] = {0, 60, 250, 800, 2000, 5000, kHorizon};
  AddFaces(water, 6, 32, [&](int row, int column) -> SurfacePoint {
    return {OnCircle(float(column) / 32, kRadii[row], 0), {0, -kHorizon, 0}};
  });
  return {"sea", {MakeMaterial("sea", -1)}, {water.Finish()}};
}

/// Land with ridges and steep sides, another one for each seed.
Model MakeIsland(const std::string& name, float seed, float height) {
  MeshBuilder land(0);
  constexpr int kRows = 15, kColumns = 34;
  constexpr float kRadius = 420;
  AddFaces(land, kRows, kColumns, [=](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows;
    // The last column is taken as the first, so both get exactly the same point and noise, and the
    // seam closes.
    Vec3 place = OnCircle(float(column % kColumns) / kColumns, kRadius * part, 0);
    place.z *= 0.62f;
    const float coast = 0.6f + 0.38f * Noise(place.x / 130 + 5 + seed, place.z / 130 + 5);
    const float ridge = 1 - std::abs(2 * Clouds(place.x / 210 + 9 + seed, place.z / 150 + 3, 3) - 1);
    // Falls from 1 in the middle to 0 at the coast: coast 0.8 and part 0.4 give 0.5. Without the
    // limit, the power below would get a negative base and not yield a number.
    const float slope = std::max(coast - part, 0.f) / coast;
    // Only the first term grows with the height: 190, slope 0.5 and ridge 1 give about 92. The
    // small bumps fade towards the coast, and the last term sinks the rim below the water.
    place.y = height * std::pow(slope, 1.25f) * (0.25f + 0.9f * ridge * ridge) +
              30 * slope * Noise(place.x / 28, place.z / 28) - 12 * Ramp(coast - 0.05f, coast + 0.15f, part);
    return {place, {place.x, -1000, place.z}};
  });
  return FinishLand(name, land, LandColor);
}

/// A pillar of rock.
Model MakeRock() {
  MeshBuilder rock(0);
  constexpr int kRows = 10, kColumns = 11;
  AddFaces(rock, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    const float height = 110 * part - 8;
    // The radius is 39 at the foot before it is roughened. The last row shrinks to nothing to
    // close the top, where the formula alone would leave 10.4.
    const float width =
        row == kRows ? 0 : 26 * (1.15f - 0.75f * std::pow(part, 1.6f) + 0.35f * std::pow(1 - part, 6.f));
    const Vec3 middle{10 * part * part, height, -6 * part};
    // Around the circle, turn * 5 runs from 0 to 5, the period in the last argument, so the noise
    // meets itself. Change both numbers together.
    const float rough = 0.65f + 0.7f * Noise(turn * 5, height / 24, 5);
    return {middle + OnCircle(turn, width * rough, 7 * Noise(turn * 7, part * 9, 7)), middle};
  });
  return FinishLand("rock", rock, LandColor);
}

/// Wide enough to fly through.
Model MakeArch() {
  MeshBuilder arch(0);
  constexpr int kRows = 20, kColumns = 9;
  AddFaces(arch, kRows, kColumns, [](int row, int column) -> SurfacePoint {
    const float part = float(row) / kRows, turn = float(column % kColumns) / kColumns;
    // Half a circle from foot to foot. Both end rings lie at y = -10, under the water, and the
    // middle line rises to 95.
    const float angle = kCircle / 2 * part;
    const Vec3 middle{95 * std::cos(angle), 105 * std::sin(angle) - 10, 0};
    const float width = 17 + 20 * std::pow(std::abs(std::cos(angle)), 3.f);
    const float rough = width * (0.7f + 0.6f * Noise(turn * 4, part * 13, 4));
    const float across = rough * std::cos(kCircle * turn);
    return {middle + Vec3{across * std::cos(angle), across * std::sin(angle), 1.3f * rough * std::sin(kCircle * turn)},
            middle};
  });
  return FinishLand("arch", arch, LandColor);
}

// Each block starts at the height where the one below it ends: 6, 76, 138 and 184. Walls and frame
// are built apart because each gets its own texture from Finish, and Join makes them one model.
Model MakeTower() {
  constexpr Vec4 kFacade{0.9f, 0.92f, 1, 1}, kDark{0.5f, 0.5f, 0.56f, 1};
  Steelwork tower, frame;
  tower.AddBlock({-24, 6, -24}, {24, 76, 24}, {}, kFacade);
  tower.AddBlock({-19, 76, -20}, {21, 138, 18}, {2, 2, 2, 2}, kFacade);
  tower.AddBlock({-12, 138, -16}, {15, 184, 10}, {3, 3, 3, 3}, kFacade);
  frame.AddBlock({-34, -12, -34}, {34, 6, 34}, {3, 3, 3, 3}, kDark);
  for (const float x : {-25.f, 21.f}) {  // fins from the water to the top
    for (const float z : {-25.f, 21.f}) frame.AddBlock({x, 6, z}, {x + 4, 84, z + 4}, {1, 1, 1, 1}, kDark);
  }
  frame.AddBlock({-26, 76, -26}, {26, 79, 26}, {}, kDark);
  frame.AddBlock({-21, 138, -22}, {23, 141, 20}, {}, kDark);
  frame.AddBlock({-10, 184, -14}, {13, 189, 8}, {3, 3, 3, 3}, kDark);
  frame.AddTower(1, -3, {{189, 1.6f}, {232, 0.4f}}, 5, kDark);
  return Join("tower", {tower.Finish("", kWalls, 34), frame.Finish("", kPlates, 30)});
}

/// Drills for oil, and burns its gas.
Model MakeStation() {
  constexpr Vec4 kYellow{1.7f, 1.05f, 0.22f, 1}, kRed{1.25f, 0.32f, 0.2f, 1}, kWhite{1.35f, 1.35f, 1.35f, 1},
      kGrey{0.62f, 0.66f, 0.72f, 1};
  Steelwork rig;
  for (const float x : {-36.f, 28.f}) {
    for (const float z : {-26.f, 18.f}) rig.AddBlock({x, -20, z}, {x + 8, 27, z + 8}, {1, 1, 1, 1}, kYellow);
    rig.AddBlock({x + 2, 8, -20}, {x + 6, 11, 20}, {}, kYellow);
  }
  for (const float z : {-24.f, 20.f}) rig.AddBlock({-30, 8, z}, {30, 11, z + 4}, {}, kYellow);
  rig.AddBlock({-46, 27, -34}, {46, 33, 34}, {}, kRed);
  rig.AddBlock({-40, 33, -28}, {-8, 44, 26}, {}, kWhite);
  rig.AddBlock({-38, 44, -24}, {-14, 54, 4}, {2, 2, 2, 2}, kWhite);
  rig.AddBlock({-54, 56, -30}, {-20, 58, 2}, {}, kGrey);  // where helicopters land
  for (const float z : {-22.f, -8.f, 6.f}) {
    rig.AddBody({{z, 38, 4.4f, 4.4f}, {z + 11, 38, 4.4f, 4.4f}, {z + 11, 38, 0, 0}}, 38, 8, kWhite);
  }
  const Vec3 foot{10, 33, 0};
  for (const float x : {-1.f, 1.f}) {  // the derrick
    for (const float z : {-1.f, 1.f}) {
      const float left = foot.x + 10 * x, front = foot.z + 10 * z;
      // Facing sides are shifted by opposite numbers, so the leg leans inwards without getting
      // thinner: its middle goes from 10 at the foot to 3 at the top.
      rig.AddBlock({left - 1, foot.y, front - 1}, {left + 1, foot.y + 66, front + 1}, {-7 * x, 7 * x, -7 * z, 7 * z},
                   kRed);
    }
  }
  for (const float part : {0.2f, 0.42f, 0.62f, 0.8f, 1.f}) {
    // The frames follow the lean of the legs, whose outer edge goes from 11 to 4: part 0.2 gives
    // 9.6, at a height of 46.2.
    const float half = 11 - 7 * part, y = foot.y + 66 * part;
    rig.AddBlock({foot.x - half, y - 2, foot.z - half}, {foot.x + half, y, foot.z + half}, {}, kRed);
  }
  rig.AddBlock({42, 33, 18}, {46, 62, 22}, {1, 1, 1, 1}, kYellow);  // a crane, and the boom of the flame
  rig.AddBlock({43, 60, 8}, {45, 63, 58}, {}, kYellow);
  rig.AddBlock({-45, 33, 30}, {-43, 78, 32}, {-22, 22, -22, 22}, kGrey);
  return rig.Finish("station", kRigging, 24);
}

}  // namespace

Vec4 LandColor(const MeshVertex& vertex) {
  const Vec3& place = vertex.position;
  const Light rock{0.6f, 0.5f, 0.44f}, grass{0.36f, 0.5f, 0.18f}, sand{0.95f, 0.82f, 0.60f};
  const float isFlat = Ramp(0.66f, 0.86f, vertex.normal.y) * Ramp(4, 9, place.y);
  const Light land = Mix(rock * (0.8f + 0.4f * Noise(place.x * 0.13f, place.z * 0.13f)), grass, isFlat);
  // Sand is mixed in last and covers whatever is low. Flat ground is all sand up to y = 2 and free
  // of it from 5; for upright faces these heights are 6 and 9.
  const Light light = Mix(sand, land, Ramp(3, 6, place.y + 4 * vertex.normal.y - 3));
  return {light.x, light.y, light.z, 1};
}

// The tower and the station choose their textures by LandTexture, so the textures have to stay in
// that order.
Bank MakeScenery() {
  return {{MakeSea(), MakeIsland("island", 0, 190), MakeIsland("hills", 40, 110), MakeRock(), MakeArch(), MakeTower(),
           MakeStation()},
          MakeLandTextures()};
}

}  // namespace sample
