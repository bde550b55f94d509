// What stands in the last scenes of a game, by tables that the title has for them: a cruiser that has come down, in its
// smoke; the blasts that bring it down; balloons; and the sea around the ship, where everybody comes home.
#include <cmath>

#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/machines/ship.h"
#include "sample/scenes/endings.h"
#include "sample/stages/landscape.h"
#include "sample/writers/mesh_builder.h"
#include "title/game/cutscenes/scene_props.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

using title::Task39ModelCue;

// The number under which kBanks registers the models below. The sea's model number and the set
// tables in kStep are built from it too, so all of them must go on using this one constant.
constexpr int kBank = 7;

// The height is part of the mesh, so the squares need no offset when they are laid out. The side
// equals the cell size in kStep, which makes neighbouring squares meet without a gap or an
// overlap.
Model MakeHighSea() {
  constexpr float kHalf = kHighSeaSide / 2;
  MeshBuilder water(0);
  water.AddFace(
      std::array<Vec3, 4>{
          {{-kHalf, kHighSea, -kHalf}, {-kHalf, kHighSea, kHalf}, {kHalf, kHighSea, kHalf}, {kHalf, kHighSea, -kHalf}}},
      {0, 1, 0});
  return {"high_sea", {MakeMaterial("sea", -1)}, {water.Finish()}};
}

/// 20 metres high, in stripes of two colors.
Model MakeBalloon(const std::string& name, const Vec4& color, const Vec4& other) {
  constexpr int kStripes = 16;
  constexpr struct {
    float height, radius;
  } kRings[] = {{5, 1.3f},     {7.5f, 3.4f}, {10, 5.5f}, {12.5f, 7.2f}, {15, 8.2f},
                {17.5f, 8.4f}, {20, 7.6f},   {22, 5.8f}, {23.3f, 3.2f}, {23.8f, 0}};
  // The cover is a single shell, open at its lowest ring, so its inner side can be seen as well.
  Model balloon{name, {MakeMaterial("basic", -1, title::kMaterialTwoSided)}, {}};
  // Even stripes go into one mesh and odd ones into another, so that each mesh can be painted in a
  // single color.
  for (const int part : {0, 1}) {
    MeshBuilder cover(0);
    for (int stripe = part; stripe < kStripes; stripe += 2) {
      for (size_t i = 1; i < std::size(kRings); ++i) {
        const auto [low, lowRadius] = kRings[i - 1];
        const auto [high, highRadius] = kRings[i];
        // Angles are parts of a full turn here: 16 stripes of 1/16 close the circle.
        const float turn = float(stripe) / kStripes, next = float(stripe + 1) / kStripes;
        const Vec3 corners[] = {OnCircle(turn, lowRadius, low), OnCircle(next, lowRadius, low),
                                OnCircle(next, highRadius, high), OnCircle(turn, highRadius, high)};
        // The top ring has radius 0, where both upper corners fall together, so the last faces are
        // triangles. The direction is twice the way from the balloon's middle, 16 up, to the
        // middle of the lower edge, and so points outward: at height 5 its y is 5 + 5 - 32 = -22,
        // at 23.3 it is 14.6.
        cover.AddFace(std::span(corners).first(highRadius > 0 ? 4 : 3), corners[0] + corners[1] - Vec3{0, 32, 0});
      }
    }
    cover.Smooth();
    cover.MapColor([&](const MeshVertex&) { return part ? other : color; });
    balloon.meshes.push_back(cover.Finish());
  }
  Ship gondola;
  gondola.AddBox({-1.4f, 0, -1.4f}, {1.4f, 2, 1.4f}, {0.4f, 0.24f, 0.1f, 1});
  for (const float x : {-1.2f, 1.2f}) {
    for (const float z : {-1.2f, 1.2f}) gondola.AddMast(x, z, 2, 6, 0.07f, {0.3f, 0.3f, 0.3f, 1});
  }
  AddMesh(balloon, gondola.Finish(), MakeMaterial("basic", -1));
  return balloon;
}

// These names link the models in the bank to the nodes that AnimateBalloons makes, which picks one
// of the three by i % 3.
constexpr const char* kBalloonNames[] = {"balloon_red", "balloon_blue", "balloon_gold"};

// The sea must stay first: kStep refers to it by a model number whose low half is 0.
const Banks kBanks{{kBank, {"endings", [] {
                              constexpr Vec4 kWhite{1, 0.97f, 0.9f, 1};
                              return Bank{
                                  {MakeHighSea(), MakeBalloon(kBalloonNames[0], {0.85f, 0.1f, 0.06f, 1}, kWhite),
                                   MakeBalloon(kBalloonNames[1], {0.06f, 0.2f, 0.62f, 1}, kWhite),
                                   MakeBalloon(kBalloonNames[2], {1, 0.6f, 0.05f, 1}, {0.5f, 0.08f, 0.05f, 1})},
                                  {}};
                            }}}};

// One node without curves, so nothing in it moves; the cue gives it its place and angle.
AnimatedModel ShowCruiser() { return {.main = {{{.resource = "sky_cruiser", .flags = title::kNodeClipLoops}}, 0, 1}}; }

/// They rise all the time, the nearer the faster.
AnimatedModel AnimateBalloons() {
  constexpr float kTime = 20;
  AnimatedClip clip{{}, 0, kTime};
  for (int i = 0; i < 32; ++i) {
    // `who` varies start, size and climb together. At 0.5 a balloon starts at -35, is scaled by
    // 1.45 and rises 120 during the clip. The turn of 2.4 radians a step throws neighbours to
    // different sides.
    const float who = Noise(float(i) * 2.3f, 5.5f), turn = 2.4f * float(i);
    // `away` runs from 60 to 1145, so the balloons reach from z = 20 to -1065 and spread wider
    // with distance. The cue moves them all by a further -120, along the path that MakeWelcome
    // flies.
    const float away = 60 + 35 * float(i), low = -90 + 110 * who, size = 1.2f + 0.5f * who;
    clip.nodes.push_back({.resource = kBalloonNames[i % 3],
                          .flags = title::kNodeClipLoops,
                          .translation = {(60 + 0.5f * away) * std::sin(turn), low, 80 - away},
                          .angles = {0, turn, 0},
                          .scale = {size, size, size},
                          .curves = {Line(title::kChannelTranslation + 1, {{0, low}, {kTime, low + 90 + 60 * who}})}});
  }
  return {.main = clip};
}

const AnimatedModels kModels{{title::kModelWreck, ShowCruiser},
                             {title::kModelWreckAtNight, ShowCruiser},
                             {title::kModelBalloons, AnimateBalloons}};

/// The cruiser is there until its last blast.
void FillCues() {
  // The length of an ordinary fireball. Blasts mostly follow each other by 38 frames, so one is
  // still burning for 9 frames when the next begins.
  constexpr int kBurning = 47;  // frames
  const Vec3 middle = kCruiserPlace;
  // The cruiser goes at frame 350 + 8 = 358, when the last and largest fireball already covers it.
  title::modelCues[0] = {.model = title::kModelWreck,
                         .start = 0,
                         .shownFrom = 0,
                         .end = std::end(kBlasts)[-1] + 8,
                         .position = middle,
                         .angles = {0, 0.9f, 0.12f},
                         .scale = {1, 1, 1},
                         .speed = 1};
  constexpr int kCount = std::size(kBlasts);
  // Entry 0 is the cruiser and each blast takes one of the others, so a blast added to kBlasts
  // needs room in the title's table.
  static_assert(kCount == title::modelCues.size() - 1);
  for (int i = 1; i <= kCount; ++i) {
    const bool isLast = i == kCount;
    const int start = kBlasts[i - 1];
    // Blasts are strewn along the hull: 0.78 and 0.62 are about the sine and cosine of 0.9, the
    // angle of the cruiser above. If that angle changes, these must follow. The last blast sits in
    // the middle.
    const float along = isLast ? 0 : -80 + 160 * Noise(float(i) * 3.1f, 1.5f);
    // Sizes go 3.5, 4.5, 2.5 and round again, until the last with 16.
    const float size = isLast ? 16 : 2.5f + float(i % 3);
    // The last one plays at half speed and so needs twice the frames: it burns from 350 to 444.
    title::modelCues[i] = {.model = title::kModelFireball,
                           .start = start,
                           .shownFrom = start,
                           .end = start + (isLast ? 2 * kBurning : kBurning),
                           .position = middle + Vec3{along * 0.78f, 14, along * 0.62f},
                           .scale = {size, size, size},
                           .speed = isLast ? 0.5f : 1};
  }
  *title::modelCue = {.model = title::kModelBalloons,
                      .start = 0,
                      .shownFrom = 0,
                      .end = 100000,
                      .position = {0, 60, -120},
                      .scale = {1, 1, 1},
                      .speed = 1};
}

/// Small smoke rises along the deck, large smoke where it has burst open.
void FillSmoke() {
  *title::smokePosition = kWreckPlace;
  *title::smokeAngles = {-0.05f, 0.9f, 0.2f};
  *title::smallSmokeDrift = {0.15f, 0.4f, 0};
  // Places are counted from smokePosition. The noise depends on the index alone, so the smoke is
  // the same in each run.
  for (int i = 0; i < int(title::smallSmokePlaces.size()); ++i) {
    const float who = Noise(float(i) * 1.7f, 3.5f), other = Noise(float(i) * 2.9f, 8.5f);
    title::smallSmokePlaces[i] = {-22 + 44 * who, 12, -95 + 190 * other};
  }
  constexpr float kHoles[] = {-70, -30, 5, 40, 88};
  // `i` also picks from kHoles, so the title's table may not have more entries than there are
  // holes. They alternate between the two sides of the deck.
  for (int i = 0; i < int(title::largeSmoke.size()); ++i) {
    title::largeSmoke[i] = {
        .position = {i % 2 ? 14.f : -12.f, 16, kHoles[i]}, .direction = {0, 1, 0}, .drift = {0.3f, 0.75f, 0}};
  }
}

const Step kStep{"the endings", [](Folder&) {
                   using namespace title;
                   // The bank is in the upper half of a model number and the place within the bank
                   // in the lower: 7 << 16 is the first model of bank 7, the sea.
                   constexpr int32_t kHighSeaModel = kBank << 16;
                   *uniformCellA = *uniformCellB = {{kHighSeaModel, kHighSeaModel}, kNoModel, 0};
                   // All four sets get the same water: 5 by 5 squares with the player in the
                   // middle one, at 2 of 0 to 4. At least two whole squares, 9600, therefore lie
                   // ahead in each direction.
                   for (const int set : {kMorningSet, kDeckSet, kSmokeSet, kSpraySet}) {
                     stageObjSets[set].banks[0] = kBank;
                     stageObjSetParams[set] = {.cellWidth = kHighSeaSide,
                                               .cellDepth = kHighSeaSide,
                                               .columns = 5,
                                               .rows = 5,
                                               .activeColumns = 5,
                                               .activeRows = 5,
                                               .playerColumn = 2,
                                               .playerRow = 2,
                                               .speed = 1};
                   }
                   FillCues();
                   FillSmoke();
                 }};

}  // namespace

// The embers are built around kCruiserPlace itself, so this model belongs at the origin.
Model MakeEmbers() {
  MeshBuilder embers(0);
  for (int i = 0; i < 140; ++i) {
    // Squaring `who` keeps most embers small: 0.5 gives a size of 0.625, 1 gives 1.45. Steps of
    // 0.618 of a turn keep them from lining up in rows while `away` grows from 15 to about 168.
    const float who = Noise(float(i) * 1.9f, 2.5f), turn = 0.618f * float(i), size = 0.35f + 1.1f * who * who;
    const float away = 15 + 1.1f * float(i), up = 90 * (Noise(float(i) * 3.3f, 7.5f) - 0.4f);
    const Vec3 middle = kCruiserPlace + OnCircle(turn, away, up);
    // Two upright diamonds cross at right angles, so that an ember doesn't vanish when one of them
    // is seen edge-on. Swapping x and z of `side` gives the direction that its diamond faces.
    for (const Vec3& side : {Vec3{1, 0, 0}, {0, 0, 1}}) {
      const Vec3 above{0, size, 0};
      embers.AddFace(std::array{middle - side * size, middle - above, middle + side * size, middle + above},
                     Vec3{side.z, 0, side.x});
    }
  }
  // The noise is taken at each corner, so the shade of orange may change within an ember.
  embers.MapColor([](const MeshVertex& vertex) -> Vec4 {
    return {1, 0.35f + 0.3f * Noise(vertex.position.x, vertex.position.z), 0.1f, 0.9f};
  });
  return {"", {MakeLight()}, {embers.Finish()}};
}

}  // namespace sample
