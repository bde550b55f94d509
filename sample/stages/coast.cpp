// What stands on the horizon of the first stage, so far away that it doesn't come nearer: a lighthouse whose lamp
// turns, a radar, and wind wheels.
#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/stages/stages.h"
#include "sample/writers/mesh_builder.h"
#include "title/engine/animation/model_manager.h"
#include "title/game/scenery/stage_sets.h"

namespace sample {
namespace {

using title::kChannelAngles, title::kChannelTransparency;

// Puts things on a stage's horizon in three layers: still meshes in a bank, animated models whose
// nodes refer to those meshes, and a list that places the models. The names link nodes to meshes,
// so a model's name has to change in both layers at once. Upright shapes are built along z,
// coloured while z is still their height, and only then passed to Standing. The last step enters
// both banks for the stage and replaces its list of placements.
constexpr int kMeshBank = 30;                              ///< of the stage's object set
constexpr uint32_t kBank = title::kModelLighthouse >> 24;  ///< of the animated models; only this stage shows it

constexpr float kSize = 2.5f;  ///< large enough to be seen
constexpr float kTowerHeight = 150, kLampHeight = kTowerHeight + 9, kMastHeight = 160, kHubLength = 14;

title::Material MakePaint() { return MakeShiny(0.2f, 20); }

Model MakeTower() {
  MeshBuilder tower(0);
  tower.AddBody({{-10, 0, 60, 45}, {6, 0, 42, 34}, {14, 0, 22, 20}, {14.1f, 0, 0, 0}});  // a rock
  tower.AddBody({{10, 0, 15, 15}, {kTowerHeight * 0.4f, 0, 11.5f, 11.5f}, {kTowerHeight, 0, 9, 9}});
  tower.AddBody({{kTowerHeight, 0, 14, 14}, {kTowerHeight + 3, 0, 14, 14}, {kTowerHeight + 3.1f, 0, 0, 0}});
  tower.AddBody({{kTowerHeight + 16, 0, 10, 10}, {kTowerHeight + 26, 0, 0.1f, 0.1f}});
  for (const float x : {-7.f, 7.f}) {
    tower.AddBody({{kTowerHeight, 0, 0.8f, 0.8f}, {kTowerHeight + 17, 0, 0.8f, 0.8f}}, x, 6);
  }
  tower.MapColor([](const MeshVertex& vertex) -> Vec4 {
    const float height = vertex.position.z;
    // Tells the parts apart by their place. The tower's foot has a radius of 15, whose square,
    // 225, stays under 240, while the rock at height 14 measures at least 20, or 400.
    if (height < 10 || vertex.position.x * vertex.position.x + vertex.position.y * vertex.position.y > 240) {
      return height < 20 ? Vec4{0.30f, 0.27f, 0.25f, 1} : Vec4{0.2f, 0.2f, 0.22f, 1};
    }
    return height > kTowerHeight ? Vec4{0.6f, 0.08f, 0.05f, 1} : Vec4{0.95f, 0.92f, 0.86f, 1};
  });
  return {"lighthouse", {MakePaint()}, {Standing(tower.Finish())}};
}

/// Two cones of light that leave the lamp along z.
Model MakeBeams() {
  MeshBuilder beams(0);
  constexpr float kLength = 900;
  for (const float way : {-1.f, 1.f}) {
    // The narrow cone lies inside the wide one, which makes the beam stronger towards its middle.
    for (const float width : {1.f, 0.5f}) {
      std::vector<MeshBuilder::Section> sections;
      for (const float part : {0.f, 0.1f, 0.3f, 0.6f, 1.f}) {
        const float radius = width * (4 + 70 * part);
        sections.push_back({way * kLength * part, 0, radius, radius});
      }
      beams.AddBody(sections, 0, 16);
    }
  }
  beams.MapColor([](const MeshVertex& vertex) -> Vec4 {
    // Fades with the square of what is left of the length: 0.16 at the lamp, 0.04 halfway and
    // nothing at the tip.
    const float left = 1 - std::abs(vertex.position.z) / kLength;
    return {1, 0.92f, 0.7f, 0.16f * left * left};
  });
  return {"lighthouse_beams", {MakeLight()}, {beams.Finish()}};
}

/// A disc of light in the plane of x and y.
Model MakeGlare() {
  MeshBuilder glare(0);
  glare.AddBody({{0.3f, 0, 0.01f, 0.01f}, {0.2f, 0, 5, 5}, {0.1f, 0, 16, 16}, {0, 0, 60, 60}}, 0, 24);
  glare.MapColor([](const MeshVertex& vertex) -> Vec4 {
    const float z = vertex.position.z;
    // The small steps in z serve to tell the rings apart: those at 0.3 and 0.2 are opaque, the one
    // at 0.1 gets 0.3, and the rim at 0 is clear. Other sections would need other limits here.
    return {1, 0.95f, 0.8f, z > 0.15f ? 1 : z > 0.05f ? 0.3f : 0};
  });
  return {"lighthouse_glare", {MakeLight()}, {glare.Finish()}};
}

Model MakeRadarMast() {
  MeshBuilder mast(0);
  mast.AddBody({{-10, 0, 34, 34}, {16, 0, 30, 30}, {20, 0, 34, 34}, {20.1f, 0, 0, 0}}, 0, 8);
  mast.AddBody({{20, 0, 14, 14}, {46, 0, 12, 12}, {46.1f, 0, 0, 0}}, 0, 8);
  mast.AddBody({{46, 0, 5, 5}, {100, 0, 3.5f, 3.5f}}, 0, 8);
  mast.MapColor([](const MeshVertex&) { return Vec4{0.62f, 0.64f, 0.66f, 1}; });
  return {"radar_mast", {MakePaint()}, {Standing(mast.Finish())}};
}

/// Open towards -z.
Model MakeDish() {
  title::Material paint = MakePaint();
  // The bowl is an open surface, of which the inside and the outside both come into view as it
  // turns.
  paint.drawFlags |= title::kMaterialTwoSided;
  MeshBuilder dish(0);
  std::vector<MeshBuilder::Section> bowl;
  // The depth follows a parabola, from the rim at z = -14 to the bottom near 6. The bowl is wider
  // than high, 44 to 20.
  for (const float part : {1.f, 0.8f, 0.5f, 0.2f, 0.01f})
    bowl.push_back({6 - 20 * part * part, 0, 44 * part, 20 * part});
  dish.AddBody(bowl);
  dish.AddBody({{-26, 0, 2.5f, 2.5f}, {-22, 0, 2.5f, 2.5f}, {-21.9f, 0, 0.8f, 0.8f}, {5, 0, 0.8f, 0.8f}}, 0, 8);
  dish.MapColor([](const MeshVertex& vertex) {
    // The bowl's rim is at -14, so this limit reaches only the head before it and the front end of
    // the rod.
    return vertex.position.z < -20 ? Vec4{0.7f, 0.12f, 0.06f, 1} : Vec4{0.9f, 0.9f, 0.88f, 1};
  });
  return {"radar_dish", {paint}, {dish.Finish()}};
}

Vec4 White(const MeshVertex&) { return {0.93f, 0.94f, 0.95f, 1}; }

Model MakeMast() {
  MeshBuilder mast(0);
  mast.AddBody({{-10, 0, 9, 9}, {12, 0, 9, 9}, {12.1f, 0, 5.5f, 5.5f}, {kMastHeight, 0, 3.2f, 3.2f}}, 0, 12);
  mast.MapColor([](const MeshVertex& vertex) {
    // The limit lies between the base's top edge at 12 and the mast's first ring at 12.1, so the
    // yellow ends there and doesn't run up the mast.
    return vertex.position.z < 12.05f ? Vec4{0.95f, 0.72f, 0.1f, 1} : White(vertex);
  });
  return {"wind_mast", {MakePaint()}, {Standing(mast.Finish())}};
}
Model MakeHub() {
  MeshBuilder hub(0);
  hub.AddBody({{-kHubLength, 0, 5, 5}, {6, 0, 5, 5}, {8, 0, 4.5f, 4.5f}, {13, 0, 0.1f, 0.1f}}, 0, 12);
  hub.MapColor(White);
  return {"wind_hub", {MakePaint()}, {hub.Finish()}};
}
Model MakeBlade() {
  MeshBuilder blade(0);
  blade.AddWing({2, 0, -2, 2, 2.5f}, {22, 0, -5, 4, 1.8f});
  blade.AddWing({22, 0, -5, 4, 1.8f}, {96, 0, -1, 0.6f, 0.3f});
  blade.MapColor([](const MeshVertex& vertex) {
    return vertex.position.x > 80 ? Vec4{0.85f, 0.15f, 0.08f, 1} : White(vertex);
  });
  return {"wind_blade", {MakePaint()}, {blade.Finish()}};
}

const Banks kBanks{{kMeshBank, {"coast", [] {
                                  return Bank{{MakeTower(), MakeBeams(), MakeGlare(), MakeRadarMast(), MakeDish(),
                                               MakeMast(), MakeHub(), MakeBlade()},
                                              {}};
                                }}}};

/// A clip that is played again and again.
AnimatedModel Looping(AnimatedNode root, float seconds) {
  // Flag and scale go on the root, so that one size holds for the whole model. The seconds should
  // cover whole turns of the curves, or the loop would jump.
  root.flags |= title::kNodeClipLoops;
  root.scale = {kSize, kSize, kSize};
  return {.main = {{std::move(root)}, 0, seconds}};
}

AnimatedModel AnimateLighthouse() {
  constexpr float kTurn = 8;
  const AnimatedNode beams{.resource = "lighthouse_beams",
                           .translation = {0, kLampHeight, 0},
                           .curves = {Turning(kChannelAngles + 1, kTurn)}};
  // Whoever looks into a beam is dazzled, twice in each turn.
  const AnimatedNode glare{.resource = "lighthouse_glare",
                           .flags = title::kNodeFacesView,
                           .translation = {0, kLampHeight, 0},
                           .curves = {Line(kChannelTransparency, {{0, 0},
                                                                  {kTurn * 0.05f, 0.85f},
                                                                  {kTurn * 0.45f, 0.85f},
                                                                  {kTurn * 0.5f, 0},
                                                                  {kTurn * 0.55f, 0.85f},
                                                                  {kTurn * 0.95f, 0.85f},
                                                                  {kTurn, 0}})}};
  return Looping({.resource = "lighthouse", .children = {beams, glare}}, kTurn);
}

AnimatedModel AnimateRadar() {
  constexpr float kTurn = 5;
  return Looping({.resource = "radar_mast",
                  .children = {{.resource = "radar_dish",
                                .translation = {0, 104, 0},
                                .curves = {Turning(kChannelAngles + 1, kTurn)}}}},
                 kTurn);
}

AnimatedModel AnimateWindWheel(float turn) {
  // This node has no mesh: it turns the three blades together about z, 9 units in front of the
  // hub's origin.
  AnimatedNode wheel{.translation = {0, 0, 9}, .curves = {Turning(kChannelAngles + 2, turn)}};
  for (const float part : {0.f, 1 / 3.f, 2 / 3.f}) {
    // A blade extends along x, so the 1.3 pitches it about its own length, while the angle about z
    // spreads the three by thirds of a circle.
    wheel.children.push_back({.resource = "wind_blade", .angles = {1.3f, 0, part * kCircle}});
  }
  const AnimatedNode hub{.resource = "wind_hub", .translation = {0, kMastHeight, 0}, .children = {wheel}};
  return Looping({.resource = "wind_mast", .children = {hub}}, turn);
}

// The two wind wheels take 6.1 and 7.7 seconds for a turn, so neighbours of different kinds don't
// stay in step.
const AnimatedModels kModels{{title::kModelLighthouse, AnimateLighthouse},
                             {title::kModelRadar, AnimateRadar},
                             {title::kModelWindWheel, [] { return AnimateWindWheel(6.1f); }},
                             {title::kModelOtherWindWheel, [] { return AnimateWindWheel(7.7f); }}};

title::PlacementDesc Place(title::AnimatedModel model, const Vec3& position, float heading) {
  return {.kind = title::kPlacedAtStart, .model = model, .position = position, .angles = {0, heading, 0}};
}

// After "stage objects", which gives the stage its other banks.
const Step kCoast{"the coast of a stage", [](Folder&) {
                    title::stageObjSets[kArchipelagoStage].banks[2] = kMeshBank;
                    // Fetched before the pointer is replaced, because the new list takes over the
                    // first entry of the old one and adds this bank.
                    const guest::Ptr<const guest::u32> shared = title::stageModelBanks[kArchipelagoStage];
                    title::stageModelBanks[kArchipelagoStage] = AddList<guest::u32>({*shared, kBank, 0});
                    std::vector<title::PlacementDesc> things{Place(title::kModelLighthouse, {-1700, 0, -5600}, 0),
                                                             Place(title::kModelRadar, {-800, 0, -5200}, 0)};
                    for (int i = 0; i < 7; ++i) {
                      // The two kinds alternate, and three depths repeat: i = 4 gives x = 2820, z
                      // = -5300 and kModelOtherWindWheel.
                      things.push_back(Place(i % 2 ? title::kModelWindWheel : title::kModelOtherWindWheel,
                                             {900.f + 480 * i, 0, -5000.f - 300 * (i % 3)}, 0.15f));
                    }
                    // No count is stored with the list, so the empty record has to stay last;
                    // further things belong before it.
                    things.push_back({});
                    *title::modelPlacements = AddList(things);
                  }};

}  // namespace
}  // namespace sample
