// Outposts above a sea of clouds, in squares that set 21 of the stage objects lays out. Then the fortresses that they
// belong to: set 19 puts the parts of one behind the other, from its engines to its bow, and others beside it.
#include <cmath>

#include "sample/banks.h"
#include "sample/stages/cloud_sea.h"
#include "sample/stages/landscape.h"
#include "sample/stages/stage_objects.h"
#include "sample/stages/stages.h"
#include "sample/stages/steelwork.h"
#include "sample/writers/collision_writer.h"
#include "title/engine/world/collision.h"
#include "title/game/scenery/set_tables.h"

namespace sample {
namespace {

// The bank's number goes into the upper 16 bits of the model numbers that kLand writes, and the
// collision file's number fixes, through FirstMeshOf, where its meshes start counting. Both
// numbers have to agree between the tables and the files.
constexpr int kBank = 37, kCollisionFile = 4;
constexpr uint32_t kFirstMesh = FirstMeshOf(kCollisionFile);
constexpr float kWidth = kCloudSeaWidth, kDepth = kCloudSeaDepth;

constexpr float kArmourSize = 110;  ///< metres that its picture covers
constexpr Vec4 kDeckPaint{0.62f, 0.64f, 0.7f, 1}, kDarkPaint{0.45f, 0.47f, 0.54f, 1}, kPalePaint{1.25f, 1.25f, 1.3f, 1},
    kStreetPaint{0.78f, 0.8f, 0.88f, 1};

/// Floats on two tanks of gas.
Model MakeOutpost() {
  Steelwork outpost;
  for (const float x : {-50.f, 50.f}) {
    // Each cross-section gives z, height and two radii, so a tank swells from 1 to 25 metres and
    // closes again. Its top reaches -1, and the platform's underside is at -8, so the two overlap
    // and no gap shows between them.
    outpost.AddBody({{-82, -26, 1, 1},
                     {-66, -26, 17, 17},
                     {-20, -26, 25, 25},
                     {30, -26, 25, 25},
                     {74, -26, 12, 12},
                     {80, -26, 1, 1}},
                    x, 12, kPalePaint);
    // Two dark bands around each tank. Their radius of 26.5 is more than the tank's greatest, 25,
    // which keeps them outside its skin.
    for (const float z : {-40.f, 24.f}) {
      outpost.AddBody({{z, -26, 26.5f, 26.5f}, {z + 6, -26, 26.5f, 26.5f}}, x, 12, kDarkPaint);
    }
  }
  outpost.AddBlock({-60, -8, -52}, {60, 2, 52}, {10, 10, 10, 10}, kDeckPaint);
  outpost.AddBlock({-34, 2, -34}, {34, 34, 30}, {14, 14, 8, 14});
  outpost.AddTower(0, -4, {{34, 17}, {62, 11}, {64, 22}, {78, 24}, {82, 18}, {90, 1}}, 12);
  // The mast starts at 88, two metres below the tip of the tower. The tower is still about 5
  // metres in radius there, so the foot of the mast is hidden inside it.
  outpost.AddTower(0, -4, {{88, 1.4f}, {126, 0.5f}}, 6, kDarkPaint);
  for (const float side : {-1.f, 1.f}) {
    outpost.AddLamps({side * 60, 1, -52}, {side * 60, 1, 52}, {0, 5, 0}, kAmberLamp);
    // At a height of 71 the tower's upper storey has a radius of 23, halfway between 22 and 24.
    // These lamps sit at 24, and the row below at z = 20 is also 24 from the tower's middle at -4,
    // so they float one metre before its wall.
    outpost.AddLamps({side * 24, 71, -4 - 6}, {side * 24, 71, -4 + 6}, {0, 4, 0}, kAmberLamp);
  }
  outpost.AddLamps({-20, 71, 20}, {20, 71, 20}, {0, 5, 0}, kAmberLamp);
  outpost.AddLamps({-52, 1, 52.5f}, {52, 1, 52.5f}, {0, 5, 0}, kAmberLamp);
  return outpost.Finish("outpost", kArmour, 60);
}

// The fortress. Its deck lies at zero; a street leads along the middle, between slopes of armour.

constexpr float kHalfBeam = 460, kStreet = 178, kKerb = 150, kHalfLength = kDepth / 2;

/// The hull between two cross-sections, as parts of the full beam.
void AddHull(Steelwork& part, float fromBeam, float toBeam) {
  // Runs from the left edge of the deck under the keel to the right edge. The first number is a
  // share of half the beam, the second is metres: at full beam the sides bulge to 1.06 * 460 =
  // 487.6 metres, 30 metres below the deck.
  constexpr float kProfile[][2] = {{-1, 0}, {-1.06f, -30}, {-0.8f, -110}, {0.8f, -110}, {1.06f, -30}, {1, 0}};
  constexpr int kRows = 6;
  MeshBuilder hull(0);
  AddFaces(hull, kRows, std::size(kProfile) - 1, [=](int row, int column) -> SurfacePoint {
    // Row 0 lies at -kDepth / 2 and has the width toBeam; fromBeam belongs to the other end, at
    // positive z. The bow therefore passes its narrow tip as toBeam. AddFaces also asks for row
    // kRows, where `along` reaches 1.
    const float along = float(row) / kRows, beam = kHalfBeam * Mix(toBeam, fromBeam, along);
    return {{beam * kProfile[column][0], kProfile[column][1], kDepth * (along - 0.5f)},
            {0, -50, kDepth * (along - 0.5f)}};
  });
  // The deck closes the profile from above. Columns 0 to 6 go from -1 to 1 across the beam, and
  // the point 100 metres below makes the faces look up. The two ends of the hull stay open.
  AddFaces(hull, kRows, 6, [=](int row, int column) -> SurfacePoint {
    const float along = float(row) / kRows, beam = kHalfBeam * Mix(toBeam, fromBeam, along);
    const Vec3 place{beam * (float(column) / 3 - 1), 0, kDepth * (along - 0.5f)};
    return {place, place - Vec3{0, 100, 0}};
  });
  hull.MapColor([](const MeshVertex& vertex) { return vertex.normal.y > 0.5f ? kDeckPaint : kDarkPaint; });
  // On the sides x hardly changes from top to bottom, so height is added to the second coordinate;
  // without it the picture would be smeared down the hull. Coordinates are in metres here.
  hull.MapTexture([](const MeshVertex& vertex) -> Vec2 {
    return {vertex.position.x, vertex.position.z + 0.8f * vertex.position.y};
  });
  part.AddMesh(hull.Finish());
}

/// Lamps on both sides of the street, which shine on the deck. Lines in the middle lead those who land.
void AddStreet(Steelwork& part, const Vec4& lamps = kAmberLamp) {
  for (const float side : {-1.f, 1.f}) {
    const float x = side * kKerb;
    // The kerbs stand at 150 metres, and the ramparts begin at kStreet, 178. The ribs of a rampart
    // reach in to 163 and so still clear the kerb, which ends at 153.
    part.AddBlock({x - 3, 0, -kHalfLength}, {x + 3, 3, kHalfLength}, {1, 1}, kDarkPaint);
    part.AddLamps({x, 3.6f, -kHalfLength}, {x, 3.6f, kHalfLength}, {17, 0, 0}, lamps);
  }
  // Dashes of 260 metres with gaps of 40 between them.
  for (float z = -kHalfLength + 20; z < kHalfLength; z += 300) {
    part.AddBlock({-34, 0, z}, {34, 1.5f, z + 260}, {3, 3, 3, 3}, kStreetPaint);
  }
}

/// A block beside the street, by its distances from the middle. Its slopes are those of a block on the right.
void AddBeside(Steelwork& part, float side, float inner, float outer, float from, float to, float low, float high,
               const Slopes& slopes, const Vec4& color = Steelwork::kSteel) {
  // On the left the block is mirrored: -outer becomes the lower bound and -inner the upper one,
  // and the first two slopes change places. An inner slope thus stays on the street's side: from
  // 178 to 452 on the right becomes from -452 to -178 on the left.
  const auto [left, right, front, back] = slopes;
  if (side > 0) {
    part.AddBlock({inner, low, from}, {outer, high, to}, slopes, color);
  } else {
    part.AddBlock({-outer, low, from}, {-inner, high, to}, {right, left, front, back}, color);
  }
}

/// What stands on top of the armour.
void AddCrown(Steelwork& part, float side, float z, float height, float who) {
  // `who` picks what stands here: 0.2 gives a dome, 0.5 chimneys and 0.8 a bridge. The widest of
  // them, the bridge, takes up 300 to 392 metres from the middle, so the top of the armour has to
  // be flat there.
  const float x = side * 345;
  if (who < 0.36f) {  // a radar under its dome
    part.AddTower(x, z, {{height, 42}, {height + 16, 42}, {height + 34, 36}, {height + 50, 22}, {height + 57, 0.5f}},
                  14, kPalePaint);
  } else if (who < 0.6f) {  // chimneys
    for (const float offset : {-46.f, 0.f, 46.f}) {
      // Two sections at the same height make a level ring: the chimney widens from 12 to 14 at
      // height + 74, and its rim turns inwards to 9 at height + 82.
      part.AddTower(x, z + offset,
                    {{height, 17}, {height + 74, 12}, {height + 74, 14}, {height + 82, 14}, {height + 82, 9}}, 10,
                    kDarkPaint);
    }
  } else {  // a bridge with a mast
    AddBeside(part, side, 300, 392, z - 62, z + 62, height, height + 40, {16, 8, 12, 20});
    AddBeside(part, side, 322, 376, z - 34, z + 26, height + 40, height + 66, {4, 4, 4, 12}, kPalePaint);
    part.AddTower(x, z, {{height + 66, 4}, {height + 132, 1}}, 6, kDarkPaint);
    part.AddLamps({side * 300 + side * 16, height + 37, z - 44}, {side * 300 + side * 16, height + 37, z + 44},
                  {0, 5, 0}, kAmberLamp);
  }
}

/// Armour in two steps from the street to the edge of the deck, with ribs and a pipe at its foot.
void AddRampart(Steelwork& part, float side, float from, float to, float height, float who) {
  // With a height of 100 the lower step is 45 high and its top begins at 178 + 24.75. The second
  // step stands 22 metres further back, at 224.75, which leaves a ledge between them. At a height
  // of 190 the inner edge of the topmost surface is at 299.3, just short of the bridge that
  // AddCrown may put at 300; taller armour would leave it hanging over the slope.
  const float step = 0.45f * height;
  AddBeside(part, side, kStreet, kHalfBeam - 8, from, to, 0, step, {0.55f * step, 6, 12, 12});
  const float second = kStreet + 0.55f * step + 22;
  AddBeside(part, side, second, kHalfBeam - 44, from + 34, to - 34, step, height, {0.5f * (height - step), 14, 22, 22},
            kPalePaint);
  // A rib every 66 metres, 11 metres wide. A rampart of 340 metres gets five, which start at 36,
  // 102, 168, 234 and 300 metres from its beginning. They rise 9 metres above the lower step.
  for (float z = from + 36; z < to - 30; z += 66) {
    AddBeside(part, side, kStreet - 15, kStreet + 0.55f * step + 8, z, z + 11, 0, step + 9, {0.5f * step + 8, 0, 2, 2},
              kDarkPaint);
  }
  // At this height the armour has leaned back to about 183 metres, and the pipe ends at 181.5, so
  // it lies free before the slope and runs through the ribs.
  part.AddBody({{from + 8, 9, 5.5f, 5.5f}, {to - 8, 9, 5.5f, 5.5f}}, side * (kStreet - 2), 7, kPalePaint);
  // Eight metres from the inner edge of the ledge and 14 before the second step.
  const float lamps = second - 14;
  part.AddLamps({side * lamps, step + 0.6f, from + 20}, {side * lamps, step + 0.6f, to - 20}, {9, 0, 0}, kAmberLamp);
  AddCrown(part, side, (from + to) / 2, height, who);
}

/// Both sides of a part, another one for each seed.
void AddRamparts(Steelwork& part, float seed, float lowest, float tallest) {
  for (const float side : {-1.f, 1.f}) {
    // Three ramparts with two gaps between them take 340 + 410 + 340 + 2 * 39 = 1168 metres. Other
    // lengths have to keep to what fits between the ends of the part.
    float from = -kHalfLength + 16;
    for (int i = 0; i < 3; ++i) {
      const float who = Noise(seed * 5.3f + float(i) * 2.7f, side * 3 + seed), length = i == 1 ? 410.f : 340.f;
      // One number decides both height and crown. Seven times it, without the whole part, keeps
      // the two from going in step: 0.5 gives a height halfway and 3.5, hence 0.5 and chimneys.
      // The same seed always builds the same part.
      AddRampart(part, side, from, from + length, Mix(lowest, tallest, who), std::fmod(7 * who, 1.f));
      from += length + 39;
    }
  }
}

/// A pair of horns that lean over the street.
void AddHorns(Steelwork& part, float z, float height, float reach) {
  for (const float side : {-1.f, 1.f}) {
    // A negative slope makes a face lean out instead of back. The foot begins at 172 and is at 164
    // on top, where it reaches out to 202 and so carries the whole base of the upper half, 180 to
    // 202.
    AddBeside(part, side, 172, 232, z - 15, z + 15, 0, 0.55f * height, {-8, 30, 3, 3}, kDarkPaint);
    // The upper half keeps 22 - 16 = 6 metres at its tip, whatever the reach. With a reach of 52
    // the tip is 128 to 134 metres from the middle, inside the kerb at 150.
    AddBeside(part, side, 180, 202, z - 12, z + 12, 0.55f * height, height, {-reach, reach + 16, 6, 6}, kPalePaint);
    part.AddLamps({side * 177, 6, z + 16}, {side * 181, 0.54f * height, z + 13}, {6, 0, 0}, kAmberLamp);
  }
}

/// Spans the street. The player passes below its beam.
void AddGate(Steelwork& part, float z, float height) {
  for (const float side : {-1.f, 1.f}) {
    // The pillars lean in from 186 to 164 metres at the top and end at 202 on the outside, so the
    // beam, 206 to each side, covers them. `height` is the underside of the beam, which is the
    // room left above the deck.
    AddBeside(part, side, 186, 262, z - 30, z + 30, 0, height, {-22, 60, 8, 8}, kDarkPaint);
    part.AddLamps({side * 184, 8, z + 31}, {side * 163, height, z + 23}, {9, 0, 0}, kAmberLamp);
  }
  part.AddBlock({-206, height, z - 24}, {206, height + 34, z + 24}, {40, 40, 8, 8});
  part.AddBlock({-70, height + 34, z - 14}, {70, height + 54, z + 14}, {18, 18, 4, 4}, kPalePaint);
  part.AddLamps({-160, height + 3, z + 24}, {160, height + 3, z + 24}, {0, 8, 0}, kAmberLamp);
}

// The z at which the engines end, whatever their length. MakeStern tells the parts of the fire by
// their distance from it, so the two have to change together.
constexpr float kNozzle = 600;

// The steel goes into the part, what glows into a mesh of its own, which MakeStern colours and
// adds as light once the engines are done. An engine reaches from here towards negative z, its
// flames the other way.
void AddEngine(Steelwork& part, MeshBuilder& fire, float x, float y, float radius, float length) {
  const float r = radius;
  // The last section goes back by 40 metres inside the one before it, which makes the nozzle
  // hollow.
  part.AddBody({{kNozzle - length, y, 0.2f * r, 0.2f * r},
                {kNozzle - 0.9f * length, y, 0.75f * r, 0.75f * r},
                {kNozzle - 0.6f * length, y, r, r},
                {kNozzle - 0.2f * length, y, 1.04f * r, 1.04f * r},
                {kNozzle, y, 0.82f * r, 0.82f * r},
                {kNozzle - 40, y, 0.7f * r, 0.7f * r}},
               x, 18);
  // The rings are a little wider than the engine's greatest radius, 1.04 * r, and each has a strip
  // of light right after it. Even the short engines of 260 metres have 52 from ring to ring, more
  // than the 34 that ring and strip need.
  for (const float place : {0.22f, 0.42f, 0.62f}) {
    const float z = kNozzle - place * length;
    part.AddBody({{z, y, 1.07f * r, 1.07f * r}, {z + 22, y, 1.07f * r, 1.07f * r}}, x, 18, kDarkPaint);
    fire.AddBody({{z + 24, y, 1.06f * r, 1.06f * r}, {z + 34, y, 1.06f * r, 1.06f * r}}, x, 18);
  }
  // A glowing disc closes the nozzle from within. It ends at 29 metres before the opening, and the
  // flames begin at 28; MakeStern separates them by colour at 28.5.
  fire.AddBody({{kNozzle - 30, y, 0.1f, 0.1f}, {kNozzle - 29, y, 0.72f * r, 0.72f * r}}, x, 18);
  // Four flames, one inside the other, are 9, 7.5, 6 and 4.5 radii long. The middle lies behind
  // four layers and the rim behind one.
  for (const float heart : {1.f, 0.75f, 0.5f, 0.25f}) {
    fire.AddBody({{kNozzle - 28, y, 0.7f * r * heart, 0.7f * r * heart},
                  {kNozzle + 2 * r, y, 0.62f * r * heart, 0.62f * r * heart},
                  {kNozzle + (3 + 6 * heart) * r, y, 0.05f * r, 0.05f * r}},
                 x, 18);
  }
}

/// The street begins between its engines.
Model MakeStern() {
  Steelwork part;
  AddHull(part, 0.94f, 1);
  AddStreet(part, kBlueLamp);
  MeshBuilder fire(0);
  for (const float side : {-1.f, 1.f}) {
    // The large engines come no closer to the middle than about 202 metres, which keeps the street
    // free. The small ones, 62 metres below the deck with rings of 56, stay underneath it.
    AddEngine(part, fire, side * 322, 62, 112, 900);
    AddEngine(part, fire, side * 130, -62, 52, 260);
    AddBeside(part, side, kStreet, 300, -560, 480, 0, 26, {14, 0, 10, 30}, kDarkPaint);
    AddBeside(part, side, 270, 376, -590, -330, 0, 120, {30, 20, 10, 60}, kPalePaint);
  }
  // Closes the end that AddHull leaves open.
  part.AddBlock({-kHalfBeam * 0.92f, -110, 560}, {kHalfBeam * 0.92f, 4, kHalfLength}, {20, 20, 0, 20}, kDarkPaint);
  fire.MapColor([](const MeshVertex& vertex) -> Vec4 {
    if (vertex.position.z < kNozzle - 28.5f) return {0.45f, 1, 1.6f, 0.9f};
    // Fades with distance: 0.2 opaque at the nozzle, about 0.1 at the middle section of a large
    // flame, 224 metres behind it, and nothing from 870 metres on. The longest flames reach 1008
    // metres and so vanish before their tips.
    const float back = std::clamp((vertex.position.z - kNozzle + 30) / 900, 0.f, 1.f);
    return {0.3f - 0.2f * back, 0.7f - 0.4f * back, 1.5f, 0.2f * (1 - back) * (1 - back)};
  });
  part.AddLight(fire.Finish());
  return part.Finish("stern", kArmour, kArmourSize);
}

// Each gate is a pair of its z and the height of its opening; the horns are given by z alone and
// share one height and reach.
Model MakeDeck(const std::string& name, float seed, float lowest, float tallest,
               const std::vector<std::pair<float, float>>& gates, const std::vector<float>& horns = {}) {
  Steelwork part;
  AddHull(part, 1, 1);
  AddStreet(part);
  AddRamparts(part, seed, lowest, tallest);
  for (const auto& [z, height] : gates) AddGate(part, z, height);
  for (const float z : horns) AddHorns(part, z, 196, 52);
  return part.Finish(name, kArmour, kArmourSize);
}

/// Flat, with lights for those who land, and hangars at the edge.
Model MakeRunway() {
  Steelwork part;
  AddHull(part, 1, 1);
  AddStreet(part);
  for (const float side : {-1.f, 1.f}) {
    // Four hangars on each side, at -560, -270, 20 and 310, with 50 metres between them. The last
    // one ends at 550.
    for (float z = -560; z < 560; z += 290) {
      AddBeside(part, side, 318, kHalfBeam - 6, z, z + 240, 0, 46, {34, 10, 12, 12});
      part.AddLamps({side * 317, 2, z + 30}, {side * 317, 2, z + 210}, {15, 0, 0}, kAmberLamp);
    }
    for (const float x : {62.f, 226.f}) {
      part.AddLamps({side * x, 0.8f, -kHalfLength}, {side * x, 0.8f, kHalfLength}, {5, 0, 0}, kRedLamp);
    }
  }
  return part.Finish("runway", kArmour, kArmourSize);
}

/// Its tower stands over the street.
Model MakeBridge() {
  Steelwork part;
  AddHull(part, 1, 1);
  AddStreet(part);
  for (const float side : {-1.f, 1.f}) {
    // The ramparts leave -250 to 220 free, where the legs of the tower stand. With 0.2 the front
    // ones carry a dome, with 0.5 the rear ones chimneys.
    AddRampart(part, side, -584, -250, 96, 0.2f);
    AddRampart(part, side, 220, 584, 78, 0.5f);
    // The legs lean in from 196 to 176 metres, and the storey on top of them starts at 176 above
    // the deck: that is the opening to fly through. Each storey starts where the one below it
    // ends, so a change of one height moves those above.
    AddBeside(part, side, 196, 420, -170, 130, 0, 176, {-20, 60, 30, 46}, kDarkPaint);
    part.AddLamps({side * 194, 10, 131}, {side * 177, 172, 86}, {10, 0, 0}, kAmberLamp);
  }
  part.AddBlock({-372, 176, -136}, {372, 214, 82}, {40, 40, 14, 20});
  part.AddBlock({-230, 214, -112}, {230, 262, 52}, {50, 50, 16, 26}, kPalePaint);
  part.AddBlock({-124, 262, -86}, {124, 316, 12}, {30, 30, 10, 18});
  // Juts out: the storey below has narrowed to 94 metres on each side, and this one starts with
  // 150.
  part.AddBlock({-150, 316, -92}, {150, 328, 6}, {30, 30, 8, 8}, kDarkPaint);
  for (const float x : {-44.f, 0.f, 44.f}) part.AddTower(x, -50, {{328, 3}, {400 - std::abs(x), 0.8f}}, 6, kDarkPaint);
  part.AddLamps({-330, 181, 82}, {330, 181, 82}, {0, 10, 0}, kAmberLamp);
  part.AddLamps({-170, 246, 34}, {170, 246, 34}, {0, 12, 0}, kAmberLamp);
  part.AddLamps({-90, 300, 2}, {90, 300, 2}, {0, 10, 0}, kRedLamp);
  return part.Finish("command", kArmour, kArmourSize);
}

/// Lines of light meet where the deck ends.
Model MakeBow() {
  Steelwork part;
  constexpr float kTip = 0.12f;
  AddHull(part, 1, kTip);
  for (const float side : {-1.f, 1.f}) {
    for (const float place : {0.33f, 0.94f}) {
      // The lines keep to one share of the beam and so draw together with the hull: the inner ones
      // from 152 metres to 18, the outer ones from 432 to 52. The inner ones carry on the kerb
      // lamps of the parts behind, at 150.
      part.AddLamps({side * place * kHalfBeam, 2, kHalfLength}, {side * place * kHalfBeam * kTip, 2, -kHalfLength},
                    {12, 0, 0}, place < 0.5f ? kAmberLamp : kRedLamp);
    }
    AddBeside(part, side, kStreet, 330, 330, 584, 0, 40, {24, 30, 120, 12});
    AddBeside(part, side, 216, 300, 440, 570, 40, 74, {14, 14, 60, 12}, kPalePaint);
  }
  part.AddBlock({-34, 0, -520}, {34, 14, 240}, {12, 12, 160, 20}, kPalePaint);
  return part.Finish("bow", kArmour, kArmourSize);
}

// What stands in the squares, and which square where.

const Square kSquares[] = {
    {},
    {{"cloud_tower", -620, 200, 0, 1}, {"cloud_tower", 700, -260, 1, 0.7f}},
    {{"cloud_tower", 640, 100, 2, 1.3f}, {"cloud_tower", -760, -300, 1, 0.6f}},
    {{"cloud_tower", 820, 260, 4, 0.9f}},
    {{"outpost", -190, 60, 0.3f, 1.3f}, {"cloud_tower", 640, -200, 0, 0.8f}},
    {{"outpost", 170, -200, 2.2f, 1.2f}, {"outpost", 330, 160, 0.4f, 1}, {"cloud_tower", -700, 0, 0, 1}},
    {{"outpost", -240, -140, 1.2f, 1.4f}, {"outpost", 230, 240, 4, 1.1f}},
    {{"stern", 0, 0, 0, 1}},
    {{"quarter0", 0, 0, 0, 1}},
    {{"quarter1", 0, 0, 0, 1}},
    {{"quarter2", 0, 0, 0, 1}},
    {{"runway", 0, 0, 0, 1}},
    {{"command", 0, 0, 0, 1}},
    {{"bow", 0, 0, 0, 1}},
};
// These follow the order of kSquares: before kFirstSolid there are just clouds, from kStern on
// parts of a fortress. A square put in or taken out shifts both, and the numbers in kWayUp and
// kRows.
constexpr int kFirstSolid = 4, kStern = 7;
/// On the way up, in four columns.
constexpr int kWayUp[] = {0, 1, 3, 2, 4, 0, 1, 5, 2, 3, 6, 1, 0, 3};
/// Of the fortresses.
constexpr int kRows[] = {3, 4, 1, 7, 8, 9, 10, 12, 11, 13, 5, 6};

std::vector<Model> MakeSquaresOfClouds() {
  std::map<std::string, Model> models;
  const auto add = [&models](const Model& model) { models[model.name] = model; };
  add(MakeOutpost());
  add(MakeStern());
  add(MakeDeck("quarter0", 2, 80, 150, {{120, 186}}));
  add(MakeDeck("quarter1", 3, 60, 105, {}, {-500, -340, -180, -20, 140, 300, 460}));
  add(MakeDeck("quarter2", 4, 110, 190, {}));
  add(MakeRunway());
  add(MakeBridge());
  add(MakeBow());
  // An empty model under this name lets MakeSquare find it, as an unknown name would throw, and
  // adds no faces. The collision file is made from these squares, so the towers have no part in
  // it.
  add(Model{std::string(kCloudTower)});  // comes later, because it isn't solid
  std::vector<Model> squares;
  for (const Square& square : kSquares) {
    // The size so far is the number of the square being made. The height is where MakeSquare cuts
    // models off; the keel, 110 metres below the deck, is above both limits.
    const bool isFortress = squares.size() >= kStern;
    squares.push_back(MakeSquare("clouds" + std::to_string(squares.size()), square, models, isFortress ? -200 : -120));
  }
  return squares;
}

/// First the squares of the way up, then the rows of the fortresses.
Bank MakeFortress() {
  Bank bank{MakeSquaresOfClouds(), MakeLandTextures()};
  // The clouds come after the pictures of the land, whose numbers are used by the squares'
  // materials and must not shift.
  for (const Painting& clouds : {PaintCloudSea(), PaintCloudHeap()}) bank.textures.push_back(MakeTexture(clouds));
  // Pairs models and squares by number, which works only while the bank holds nothing but the
  // squares. The copy for the rows is made after this, to have the towers, and before AddClouds,
  // to get clouds of its own width.
  for (size_t i = 0; i < bank.models.size(); ++i) AddCloudTowers(bank.models[i], kSquares[i]);
  std::vector<Model> rows = bank.models;
  for (Model& square : bank.models) AddClouds(square, 1);
  for (Model& row : rows) {
    row.name += "wide";
    AddClouds(row, 2);
    // Square n has its wide twin at std::size(kSquares) + n, which is how kLand finds it: the
    // stern is 7, and 14 + 7 = 21 as a row.
    bank.models.push_back(row);
  }
  return bank;
}

const Banks kBanks{{kBank, {"fortress", MakeFortress}}};

// Squares of mere clouds get 0. The others count from kFirstSolid: the stern, 7, has the fourth
// mesh, kFirstMesh + 3. This holds because kLand leaves out the same squares before it writes the
// file.
uint32_t MeshOf(int square) { return square < kFirstSolid ? 0 : kFirstMesh + uint32_t(square - kFirstSolid); }

const Step kLand{"the fortress", [](Folder& game) {
                   using namespace title;
                   constexpr int kSquareCount = std::size(kSquares);
                   for (int i = 0; i < int(playerModelCells.size()); ++i) {
                     // Cells beyond the list repeat the first four squares, so they hold clouds
                     // and need no collision mesh.
                     const int square = i < kSquareCount ? i : i % kFirstSolid;
                     const int32_t model = kBank << 16 | square;
                     playerModelCells[i] = {{model, model}, kNoModel, MeshOf(square)};
                   }
                   for (int i = 0; i < int(playerModelGrid.size()); ++i) {
                     // Four columns go through the same list, each five places ahead of its
                     // neighbour: the first row takes places 0, 5, 10 and 15 % 14 = 1. The list
                     // holds squares up to 6 only, so no part of a fortress turns up on the way.
                     playerModelGrid[i] = kWayUp[(i / 4 + i % 4 * 5) % std::size(kWayUp)];
                   }
                   for (int i = 0; i < int(std::size(kRows)); ++i) {
                     const int32_t model = kBank << 16 | (kSquareCount + kRows[i]);
                     rowCycle12Cells[i] = {{model, model}, kNoModel, MeshOf(kRows[i])};
                   }
                   LookLikeSet(kSunsetStage, kAscentStage);
                   for (const int stage : {+kAscentStage, +kSunsetStage, +kFortressStage, +kCreditsStage}) {
                     stageObjSets[stage].banks[0] = kBank;
                   }
                   for (const int stage : {+kAscentStage, +kSunsetStage, +kFortressStage}) {
                     collideSetGroups[stage] = AddList<u32>({kCollisionFile, 0});
                   }
                   StageObjSetParams& ascent = stageObjSetParams[kAscentStage];
                   ascent.cellWidth = kWidth;
                   ascent.columns = ascent.activeColumns = 7;
                   ascent.playerColumn = 3;
                   // Copies the whole set, so it has to come after the changes to `ascent`, which
                   // is a reference into the table.
                   stageObjSetParams[kCreditsStage] = stageObjSetParams[kSunsetStage] = ascent;
                   StageObjSetParams& fortress = stageObjSetParams[kFortressStage];
                   // Twice the width, to match the wide models that rowCycle12Cells was given
                   // above. The player is in the middle one of three columns.
                   fortress.cellWidth = 2 * kWidth;
                   fortress.columns = fortress.activeColumns = 3;
                   fortress.playerColumn = 1;
                   fortress.rows = std::size(kRows);

                   std::vector<Model> solid = MakeSquaresOfClouds();
                   // The first mesh in the file has to be that of square kFirstSolid, as MeshOf
                   // reckons.
                   solid.erase(solid.begin(), solid.begin() + kFirstSolid);
                   game.Write(CollisionFileName(kCollisionFile), MakeLandCollisions(solid));
                 }};

}  // namespace
}  // namespace sample
