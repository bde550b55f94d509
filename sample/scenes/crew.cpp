// What the people around the aircraft look like: blue overalls, a vest in the color of their work, a helmet.
#include "sample/scenes/crew.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "sample/banks.h"
#include "sample/writers/mesh_builder.h"
#include "title/engine/animation/figure_kinds.h"
#include "title/engine/animation/rig_pose.h"

namespace sample {
namespace {

using Section = MeshBuilder::Section;

// Makes the models of the crew and fills the title's tables that join them to a skeleton.
// `MakeCrew` builds the bank in the upright pose of `kCrewSkeleton`, and `FillLayout` writes
// matrices that take that pose back to each joint. `AddKinds` then names the models by number and
// the joints that they follow. The three must agree: the order of the bank, `kPartJoints`,
// `kVests` and the numbers computed from them belong together, and a slot has the number of its
// joint.
constexpr int kBank = 33;

// Places in the list of materials that `BodyPart` hands to its model.
enum Material { kCloth, kGlow };
constexpr Vec4 kOveralls{0.05f, 0.07f, 0.13f, 1}, kBoots{0.02f, 0.02f, 0.02f, 1}, kSkin{0.62f, 0.40f, 0.28f, 1},
    kGlove{0.16f, 0.14f, 0.11f, 1}, kGoggles{0.02f, 0.03f, 0.05f, 1}, kStripes{0.85f, 0.86f, 0.80f, 1};
// By kind: each kind starts with the vest of its own number. The chests in `MakeCrew` keep this
// order too.
constexpr Vec4 kVests[] = {{0.85f, 0.62f, 0.03f, 1}, {0.08f, 0.42f, 0.12f, 1}, {0.62f, 0.06f, 0.04f, 1}};
constexpr const char* kKindNames[] = {"director", "mechanic", "loader"};

/// Sections are stacked: z is the height, y the way forwards.
class BodyPart {
 public:
  explicit BodyPart(const char* name) : name_(name) {}

  /// Above `joint` the part follows its first joint, below it the second one.
  BodyPart& Add(std::vector<Section> sections, const Vec4& color, float x = 0, Material material = kCloth,
                float joint = -1) {
    // Closed at both ends.
    Section low = sections.front(), high = sections.back();
    // The added end rings are almost points, 0.012 beyond the first and last section. Sections
    // must therefore come from the lowest to the highest.
    low.halfWidth = low.halfHeight = high.halfWidth = high.halfHeight = 0.001f;
    low.z -= 0.012f;
    high.z += 0.012f;
    sections.insert(sections.begin(), low);
    sections.push_back(high);
    MeshBuilder part(material);
    part.AddBody(sections, x, 12);
    part.MapColor([&color](const MeshVertex&) { return color; });
    // `Standing` makes the height y, which the shares below are measured by, so it has to come
    // first.
    Mesh& mesh = meshes_.emplace_back(Standing(part.Finish()));
    constexpr float kBend = 0.12f;
    for (MeshVertex& vertex : mesh.vertices) {
      // Half at the joint, all of it 0.06 below and nothing 0.06 above. With a knee at 0.50, a
      // vertex at 0.47 gets 0.5 + 0.03 / 0.12 = 0.75. The default joint of -1 lies so far down
      // that the whole part follows its first joint.
      vertex.secondShare = std::clamp(0.5f + (joint - vertex.position.y) / kBend, 0.f, 1.f);
    }
    return *this;
  }

  // Lets a chain of `Add` calls be returned or listed as a model. The materials stand in the order
  // of the enum `Material`; the second differs from the first only by its emission.
  operator Model() const {
    title::Material cloth = MakeMaterial("basic", -1), glow = cloth;
    glow.emission = {1.6f, 0.5f, 0.08f, 1};
    return {name_, {cloth, glow}, meshes_};
  }

 private:
  // Only the pointer is kept, so the text must outlive the part; the callers pass literals.
  const char* name_;
  std::vector<Mesh> meshes_;
};

// The left knee serves both legs, as the skeleton has both at one height. Rings at the knee and
// 0.05 to each side of it give the bend vertices to work with.
Model MakeLeg(const char* name, float x) {
  const float knee = kCrewSkeleton[kLeftKnee].position.y;
  return BodyPart(name).Add({{0.10f, 0, 0.046f, 0.048f},
                             {0.34f, -0.01f, 0.060f, 0.066f},
                             {knee - 0.05f, 0, 0.054f, 0.059f},
                             {knee, 0, 0.053f, 0.057f},
                             {knee + 0.05f, 0, 0.057f, 0.061f},
                             {0.70f, 0, 0.075f, 0.080f},
                             {0.93f, 0, 0.088f, 0.098f}},
                            kOveralls, x, kCloth, knee);
}
// The lowest section is at 0.012 and its end ring 0.012 below that, so the sole stands exactly on
// y = 0. No joint is given: the foot is stiff and follows the ankle.
Model MakeFoot(const char* name, float x) {
  return BodyPart(name)
      .Add({{0.012f, 0.06f, 0.050f, 0.135f}, {0.055f, 0.055f, 0.048f, 0.125f}, {0.10f, 0, 0.048f, 0.062f}}, kBoots, x)
      .Add({{0.10f, 0, 0.052f, 0.056f}, {0.20f, 0, 0.056f, 0.060f}}, kBoots, x);
}
// Like the leg, with rings around the elbow. The arm hangs straight down, which is the pose that
// its motions turn it from.
Model MakeArm(const char* name, float x) {
  const float elbow = kCrewSkeleton[kLeftElbow].position.y;
  return BodyPart(name).Add({{0.89f, 0, 0.034f, 0.034f},
                             {1.04f, 0, 0.044f, 0.046f},
                             {elbow - 0.05f, 0, 0.043f, 0.045f},
                             {elbow, 0, 0.042f, 0.044f},
                             {elbow + 0.05f, 0, 0.045f, 0.047f},
                             {1.30f, 0, 0.052f, 0.054f},
                             {1.43f, 0, 0.058f, 0.060f}},
                            kOveralls, x, kCloth, elbow);
}
// The wand hangs below the hand, as the arm does at rest: a dark grip that reaches into the glove,
// and a long piece in the glowing material. Both follow the wrist with the hand.
Model MakeHand(const char* name, float x, bool hasWand) {
  BodyPart hand(name);
  hand.Add({{0.79f, 0, 0.030f, 0.036f}, {0.84f, 0, 0.036f, 0.044f}, {0.90f, 0, 0.032f, 0.034f}}, kGlove, x);
  if (hasWand) {
    hand.Add({{0.70f, 0, 0.020f, 0.020f}, {0.80f, 0, 0.020f, 0.020f}}, kBoots, x);
    hand.Add({{0.36f, 0, 0.022f, 0.022f}, {0.69f, 0, 0.026f, 0.026f}}, {1, 0.55f, 0.15f, 1}, x, kGlow);
  }
  return hand;
}
// The vest, a stripe around it and the neck. The stripe must stay a little wider than the vest to
// be seen: 0.168 at height 1.16, where the vest has about 0.164.
Model MakeChest(const char* name, const Vec4& vest) {
  return BodyPart(name)
      .Add({{1.00f, 0, 0.150f, 0.108f},
            {1.12f, 0, 0.158f, 0.118f},
            {1.30f, 0.01f, 0.185f, 0.132f},
            {1.41f, 0, 0.178f, 0.118f},
            {1.47f, 0, 0.115f, 0.085f}},
           vest)
      .Add({{1.16f, 0, 0.168f, 0.128f}, {1.20f, 0, 0.172f, 0.131f}}, kStripes)
      .Add({{1.44f, 0, 0.055f, 0.055f}, {1.57f, 0, 0.052f, 0.054f}}, kSkin);
}
// One head serves all kinds, as it is among the shared parts. The last two bodies sit at the
// sides, over the ears.
Model MakeHead(const Vec4& helmet) {
  return BodyPart("crew_head")
      .Add({{1.54f, 0.02f, 0.050f, 0.060f}, {1.60f, 0.01f, 0.074f, 0.090f}, {1.70f, 0, 0.080f, 0.096f}}, kSkin)
      .Add({{1.665f, 0.02f, 0.088f, 0.095f}, {1.705f, 0.02f, 0.088f, 0.095f}}, kGoggles)
      .Add({{1.70f, -0.01f, 0.096f, 0.112f}, {1.77f, -0.01f, 0.086f, 0.100f}, {1.815f, -0.01f, 0.048f, 0.056f}}, helmet)
      .Add({{1.60f, -0.005f, 0.020f, 0.036f}, {1.71f, -0.005f, 0.022f, 0.038f}}, kBoots, -0.092f)
      .Add({{1.60f, -0.005f, 0.020f, 0.036f}, {1.71f, -0.005f, 0.022f, 0.038f}}, kBoots, 0.092f);
}

/// Darkens the ground below somebody.
Model MakeGroundMark() {
  Mesh disc;
  constexpr int kCorners = 20;
  // Vertex 0 is the middle and the only one that is not transparent, so the mark fades out towards
  // its rim.
  disc.vertices.push_back({.position = {0, 0, 0}, .normal = {0, 1, 0}, .color = {0, 0, 0, 0.55f}});
  for (int i = 0; i < kCorners; ++i) {
    const float angle = kCircle * float(i) / kCorners;
    disc.vertices.push_back({.position = {0.45f * std::cos(angle), 0, 0.45f * std::sin(angle)},
                             .normal = {0, 1, 0},
                             .color = {0, 0, 0, 0}});
    // A triangle of the middle and two neighbours on the rim. For the last corner, 19, the next
    // one is 1 + 20 % 20 = 1, which closes the disc.
    for (const int corner : {0, 1 + (i + 1) % kCorners, 1 + i}) disc.indices.push_back(uint16_t(corner));
  }
  return {"crew_mark", {MakeUnlit("basic", -1, kCovers | title::kMaterialTwoSided)}, {disc}};
}

/// Those that the models follow, in their order.
const std::vector<CrewJoint> kPartJoints[] = {{kPelvis},
                                              {kLeftHip, kLeftKnee},
                                              {kLeftAnkle},
                                              {kRightHip, kRightKnee},
                                              {kRightAnkle},
                                              {kNeck},
                                              {kLeftShoulder, kLeftElbow},
                                              {kRightShoulder, kRightElbow}};
// A model's number is its bank in the upper 16 bits and its place in the bank below. Place 0 is
// the ground mark, so parts have 1 to 8, chests 9 to 11 and hands 12 to 15.
constexpr int32_t kFirstPart = kBank << 16 | 1, kFirstChest = kFirstPart + int(std::size(kPartJoints)),
                  kFirstHand = kFirstChest + int(std::size(kVests));

// The order is fixed by `kFirstPart`, `kFirstChest` and `kFirstHand`: a model put in between would
// shift the numbers of those behind it.
Bank MakeCrew() {
  // The same distances from the middle as the hips and shoulders of `kCrewSkeleton`; change them
  // together.
  constexpr float kHip = 0.10f, kArm = 0.21f;
  Bank bank{
      {MakeGroundMark(),
       BodyPart("crew_pelvis")
           .Add({{0.85f, 0, 0.110f, 0.090f}, {0.93f, 0, 0.160f, 0.118f}, {1.06f, 0, 0.146f, 0.104f}}, kOveralls),
       MakeLeg("crew_leg_l", -kHip), MakeFoot("crew_foot_l", -kHip), MakeLeg("crew_leg_r", kHip),
       MakeFoot("crew_foot_r", kHip), MakeHead({0.80f, 0.80f, 0.76f, 1}), MakeArm("crew_arm_l", -kArm),
       MakeArm("crew_arm_r", kArm), MakeChest("crew_chest_y", kVests[0]), MakeChest("crew_chest_g", kVests[1]),
       MakeChest("crew_chest_r", kVests[2]), MakeHand("crew_wand_l", -kArm, true), MakeHand("crew_wand_r", kArm, true),
       MakeHand("crew_hand_l", -kArm, false), MakeHand("crew_hand_r", kArm, false)},
      {}};
  // The ship comes last, from place 16 on, and so leaves the numbers of the crew alone.
  for (const Model& model : MakeCarrier()) bank.models.push_back(model);
  return bank;
}
const Banks kBanks{{kBank, {"crew", MakeCrew}}};

/// The slots have the numbers of the joints.
void FillLayout() {
  title::RigLayout& layout = *title::rigLayout;
  std::vector<title::RigSlot> lower, upper;
  // Joints 0 to 7 are the lower half, the chest and what hangs on it the upper one. This relies on
  // the order of `CrewJoint`.
  for (int joint = 0; joint < kCrewJoints; ++joint) (joint < kChest ? lower : upper).push_back({joint, joint});
  // A slot of -1 ends each list.
  for (auto* slots : {&lower, &upper}) slots->push_back({-1});
  layout.slots[0] = AddList(lower);
  layout.slots[1] = AddList(upper);
  layout.lookJoint = kNeck;
  layout.skippedJoints[0] = kChest;
  layout.skippedJoints[1] = kPelvis;
  std::ranges::fill(layout.mirrorModes, 1);
  std::ranges::copy(std::initializer_list<title::RigSlotPair>{{kLeftHip, kRightHip},
                                                              {kLeftKnee, kRightKnee},
                                                              {kLeftAnkle, kRightAnkle},
                                                              {kLeftShoulder, kRightShoulder},
                                                              {kLeftElbow, kRightElbow},
                                                              {kLeftWrist, kRightWrist},
                                                              {-1}},
                    layout.mirrored);

  // Slots that the crew has no joint for keep the identity.
  std::vector<title::Matrix> atRest(title::kRigSlotCount, title::Matrix::Identity());
  for (int joint = 0; joint < kCrewJoints; ++joint) {
    // Moves a joint's upright place to the origin, so that a turn goes around the joint: a vertex
    // at the left knee, (-0.10, 0.50, 0), becomes (0, 0, 0).
    for (int axis = 0; axis < 3; ++axis) atRest[joint][axis][3] = -kCrewSkeleton[joint].position[axis];
  }
  // `AddList` copies into the title's data, so the local list may go.
  title::figureSlotMatrices[0] = AddList(atRest);
  // Behind the addresses that kinds name, the title has numbers.
  const auto number = guest::Ptr<const title::Matrix>::At(std::bit_cast<uint32_t>(1.f));
  std::fill(title::figureSlotMatrices.begin() + 1, title::figureSlotMatrices.end(), number);
}

void AddKinds() {
  std::vector<title::FigurePart> parts;
  for (int i = 0; i < int(std::size(kPartJoints)); ++i) {
    // Part 1, for instance, is the left leg with two slots, hip and knee. Their order matters:
    // `secondShare` is the share of the second one.
    title::FigurePart& part = parts.emplace_back(title::FigurePart{i, 0, {kFirstPart + i, int(kPartJoints[i].size())}});
    std::ranges::copy(kPartJoints[i], part.model.slots);
  }
  // The end of the list, which the title has no count for.
  parts.push_back({.model = {title::kFigurePartsEnd}});
  const auto partList = AddList(parts);
  const auto spheres = AddList<title::FigureSphere>({{kPelvis, {{0, 0, 0}, 1.2f}}, {-1}});
  // A kind points to a pointer to its spheres, so that pointer needs a lasting place in the
  // title's data as well. All kinds share it.
  guest::Ptr<const title::FigureSphere>& sphereList = AddRecord<guest::Ptr<const title::FigureSphere>>();
  sphereList = spheres;

  for (int kind = 0; kind < int(std::size(kKindNames)); ++kind) {
    // Only the director, kind 0, starts with wands.
    const bool hasWands = kind == 0;
    std::vector<title::FigureVariant> variants;
    // Group 0 is the chest and group 1 the hands; both hands of a pair share one variant number.
    // Each model here follows a single joint.
    const auto add = [&](int group, int variant, int32_t model, CrewJoint joint) {
      variants.push_back({int16_t(group), int16_t(variant), {}, {model, 1, {joint}}});
    };
    // Those that the kind starts with come first.
    add(0, kind, kFirstChest + kind, kChest);
    // The variant is 1 with wands and 0 without. The kind's own choice goes first, so the director
    // lists 1 and then 0, the others 0 and then 1.
    for (const bool wands : {hasWands, !hasWands}) {
      add(1, wands, kFirstHand + (wands ? 0 : 2), kLeftWrist);
      add(1, wands, kFirstHand + (wands ? 1 : 3), kRightWrist);
    }
    // The other vests follow, so that each kind can change into each of them.
    for (int vest = 0; vest < int(std::size(kVests)); ++vest) {
      if (vest != kind) add(0, vest, kFirstChest + vest, kChest);
    }
    // A variant of -1 ends the list.
    variants.push_back({0, -1});
    title::figureKinds[kind] = {.bank = kBank,
                                .parts = partList,
                                .variants = AddList(variants),
                                .spheres = &sphereList,
                                .sphereScale = 1,
                                .name = AddText(kKindNames[kind])};
  }
}

// Writes no file: the models go into the game through `kBanks`.
const Step kCrew{"crew", [](Folder&) {
                   FillLayout();
                   AddKinds();
                 }};

}  // namespace
}  // namespace sample
