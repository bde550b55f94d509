// What is left of those who were hit: balls of fire, a wave that bends the picture, and debris.
#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/pictures.h"
#include "sample/writers/mesh_builder.h"
#include "title/engine/effects/burst.h"

namespace sample {
namespace {

constexpr int kMeshBank = 36;

// The frames of the fire lie in the rows of one texture.
constexpr int kColumns = 4, kFrames = kColumns * kColumns, kFrameSize = 128;
// Half the side of the square that shows the fire, before the animation scales it.
constexpr float kRadius = 11;

// The animation finds its frames by these names, so both the models and the nodes take them from
// here.
std::string FrameName(int frame) { return "fireball" + std::to_string(frame); }

Model MakeFrame(int frame) {
  MeshBuilder quad(0);
  const Vec3 corners[] = {
      {-kRadius, -kRadius, 0}, {kRadius, -kRadius, 0}, {kRadius, kRadius, 0}, {-kRadius, kRadius, 0}};
  quad.AddFace(corners, {0, 0, 1});
  // Picks the frame's cell of the texture. Rows are counted from the top, but the second
  // coordinate from the bottom, hence the 1 - ... in front. Frame 6 is in column 2 of row 1, so it
  // spans 0.5 to 0.75 across, and 0.75 down to 0.5 from its upper to its lower edge.
  quad.MapTexture([frame](const MeshVertex& vertex) -> Vec2 {
    const float x = (vertex.position.x / kRadius + 1) / 2, y = (1 - vertex.position.y / kRadius) / 2;
    return {(float(frame % kColumns) + x) / kColumns, 1 - (float(frame / kColumns) + y) / kColumns};
  });
  const uint32_t flags = kCovers | title::kMaterialTwoSided | title::kMaterialNoFog;
  return {FrameName(frame), {MakeUnlit("basic", 0, flags)}, {quad.Finish()}};
}

Bank MakeFireball() {
  // The same number of columns and rows as in MakeFrame, or the cells wouldn't match what is
  // painted: 4 by 4 frames make a picture of 512 by 512.
  Bank bank{.textures = {MakeTexture(PaintFire(kColumns, kColumns, kFrameSize))}};
  for (int i = 0; i < kFrames; ++i) bank.models.push_back(MakeFrame(i));
  return bank;
}
const Banks kBanks{{kMeshBank, {"fireball", MakeFireball}}};

AnimatedModel AnimateFireball() {
  constexpr uint32_t kFrameTime = 3;  // sixtieths of a second
  // 16 frames of 3 sixtieths each last 0.8 seconds. The growth ends at the same moment as the last
  // frame.
  constexpr float kTime = kFrames * kFrameTime / 60.f;
  // It is small while those that burst at the player's aircraft pass the camera.
  const std::vector<CurvePoint> growth{{0, 0.12f}, {0.08f, 0.25f}, {0.2f, 0.85f}, {kTime, 1.35f}};
  // The time of a frame goes into the upper 8 bits of the flags, so it has to stay below 256. Two
  // scales are animated and the third is left out, because the square is flat.
  AnimatedNode fire{.flags = title::kNodeFacesView | kFrameTime << 24,
                    .frameCount = kFrames,
                    .curves = {Line(title::kChannelScale, growth), Line(title::kChannelScale + 1, growth)}};
  // One child for each frame, in the order of time; their number has to agree with frameCount.
  for (int i = 0; i < kFrames; ++i) fire.children.push_back({.resource = FrameName(i)});
  return {.main = {{fire}, 0, kTime}};
}
const AnimatedModels kModels{{title::kModelFireball, AnimateFireball}};

/// The circle in equal parts, from the top on; `most` of it.
guest::Ptr<const title::Range> MakeAngles(int count, float most) {
  std::vector<title::Range> angles;
  // Centers the arc on a quarter turn. With 0.45 of the circle, which is 162 degrees, it begins at
  // 9 and ends at 171; the whole circle begins at -90.
  const float begin = (kCircle / 2 - most) / 2;
  for (int i = 0; i < count; ++i) {
    // A range covers four fifths of its part, which leaves gaps between neighbours. Three parts of
    // the wide fan are 54 degrees each: 9 to 52.2, 63 to 106.2 and 117 to 160.2.
    angles.push_back({begin + most * float(i) / float(count), begin + most * (float(i) + 0.8f) / float(count)});
  }
  return AddList(angles);
}

// What the larger explosions have in common. The callers vary the scale, and the turret's also
// changes the colors.
title::SpawnKindParams Scattering(float scale) {
  return {.pieceSpeeds = {1.5f, 1.5f, 1},
          .drag = 0.8f,
          .gravity = 1.6f,
          .scale = scale,
          .fanCount = 6,
          .fanSpeeds = {0.5f, 1},
          .sprayCount = 10,
          .spraySpeeds = {0.8f, 2},
          .streakCount = 5,
          .streakLengths = {0.6f, 1.6f},
          .ringCount = 1,
          .emitterSpeeds = {0.8f, 1},
          .emitterSpeedFactors = {0.85f, 0.97f},
          .emitterStart = 1.5f,
          .emitterStep = 1.1f,
          .emissionStart = 1,
          .emissionEnd = 14,
          .emitterJitter = 0.2f,
          .emissionSpeed = 0.15f,
          .pieceCount = 3};
}

title::TwinBurstParams MakeThrusts() {
  std::vector<title::Thrust> smoke, sparks;
  for (const float time : {0.f, 4.f, 8.f, 12.f}) {
    smoke.push_back({time, 1, {1, 1}, {0.1f, 0.2f}, {0.25f, 0.4f}});
    sparks.push_back({time, 3, {1, 1}, {1, 1}, {0.5f, 1}});
  }
  // An entry with the time -1 closes each of the lists, after the four moments from 0 to 12.
  smoke.push_back({-1});
  sparks.push_back({-1});
  return {AddList(smoke), AddList(sparks)};
}

const Step kSpawnKinds{"bursts", [](Folder&) {
                         using namespace title;
                         // Entry i holds i + 1 ranges, so a fan of n pieces is found at n - 1.
                         // Both tables are filled by the size of the first one.
                         for (size_t i = 0; i < fanAngles.size(); ++i) {
                           fanAngles[i] = MakeAngles(int(i) + 1, kCircle);
                           wideFanAngles[i] = MakeAngles(int(i) + 1, kCircle * 0.45f);
                         }

                         // The record gets the type of the parameters passed in, and the table
                         // keeps just its address. Kinds differ in that type, so whoever reads an
                         // entry has to go by its kind.
                         const auto add = [](BurstKind kind, const auto& params) {
                           spawnKindParams[kind] = &(AddRecord<std::decay_t<decltype(params)>>() = params);
                         };
                         for (const BurstKind kind : {kBurstCarried, kBurstOfLeader, kBurstOfHit, kBurstSmall}) {
                           add(kind, SpawnKindParams{.gravity = 9.8f});
                         }
                         add(kBurstInAir, Scattering(1));
                         add(kBurstOfBeamShip, Scattering(1.3f));
                         add(kBurstOnGround, Scattering(0.7f));
                         add(kBurstOfBeamShipOnWater, Scattering(2.2f));
                         SpawnKindParams turret = Scattering(1);
                         turret.colors = -1;
                         add(kBurstOfTurret, turret);
                         add(kBurstOfPlayer, Scattering(1));
                         add(kBurstOfOpenMine, SpawnKindParams{.scale = 0.4f});
                         // This kind shows the animated fireball from above, found by its model
                         // number.
                         add(kBurstOfCore, ModelBurstParams{.scale = 1,
                                                            .model = title::kModelFireball,
                                                            .modelScale = {4, 4, 4},
                                                            .fireSize = {1.5f, 1.5f},
                                                            .flashSize = {3, 3}});
                         add(kBurstOnWater, MakeThrusts());
                       }};

}  // namespace

Model MakeLens() {
  constexpr int kSteps = 8;
  std::vector<MeshBuilder::Section> sections;
  for (int i = 0; i <= kSteps; ++i) {
    // The sections follow half a circle of radius 0.28 around a ring of radius 0.72. The surface
    // starts at the outer edge with radius 1, bulges to a depth of 0.28 at radius 0.72 and returns
    // to depth 0 at radius 0.44, which leaves the middle open.
    const float angle = kCircle / 2 * float(i) / kSteps, radius = 0.72f + 0.28f * std::cos(angle);
    sections.push_back({0.28f * std::sin(angle), 0, radius, radius});
  }
  MeshBuilder lens(0);
  lens.AddBody(sections, 0, 48);
  // The ring has no back, so its faces have to be visible from both sides.
  return {"lens", {MakeUnlit("basic", -1, title::kMaterialTwoSided)}, {lens.Finish()}};
}

std::vector<Model> MakeDebris() {
  std::vector<Model> pieces;
  // A larger bend makes a piece longer and narrower: 0.5 gives 1.4 by 0.3, while -0.35 gives 0.55
  // by 1.15, bent the other way.
  for (const float bend : {0.2f, 0.5f, -0.35f}) {
    MeshBuilder piece(0);
    const float length = 0.9f + bend, width = 0.8f - bend;
    piece.AddWing({-length, 0, -width, width * 0.6f, 0.12f}, {0, bend, -width * 0.8f, width, 0.16f});
    // Begins with the very profile at which the first half ends, so that the two meet in a kink
    // without a gap.
    piece.AddWing({0, bend, -width * 0.8f, width, 0.16f}, {length * 0.7f, -bend, 0, width * 0.7f, 0.05f});
    title::Material burnt = MakeMaterial("basic", -1, title::kMaterialTwoSided);
    burnt.diffuse = burnt.ambient = {0.12f, 0.11f, 0.11f, 1};
    pieces.push_back({"", {burnt}, {piece.Finish()}});
  }
  return pieces;
}

}  // namespace sample
