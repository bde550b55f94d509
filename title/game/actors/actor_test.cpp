/*
 * Takes actors from ActorCreate through updates and draws to ActorDestroy, and checks what state
 * they reach. Some tests compare fields after many updates, some compare the turned parts as text
 * from PoseOf, and the last one reads pixels of a drawn frame. The fixture's kind data is shared,
 * and several tests change it before they create an actor, since the actor takes its models and
 * parameters from there. A test that creates an actor also destroys it.
 */
#include "title/game/actors/actor.h"

#include <gmock/gmock.h>

#include <fmt/format.h>

#include <cstring>
#include <map>
#include <random>

#include "title/engine/world/matrix_stack.h"
#include "title/game/actors/actor_test_util.h"

namespace title {
namespace {

using testing::AllOf;
using testing::Ge;
using testing::Le;

/// Whole numbers and fractions of all sizes in each word of a record.
template <class Record>
Record RandomRecord(std::mt19937& random) {
  // Record must be trivially copyable and a whole number of 4-byte words long, as the words are
  // copied over it.
  u32 words[sizeof(Record) / 4];
  std::uniform_real_distribution<float> number(-2, 2);
  // Three words in four hold a float from -2 to 2, the rest an integer from 0 to 15. A field read
  // as the other type thus gets huge integers or floats of almost nothing.
  for (u32& word : words) word = random() % 4 ? std::bit_cast<uint32_t>(number(random)) : random() % 16;
  Record record;
  std::memcpy(&record, words, sizeof record);
  return record;
}

// Runs each kind through 1000 frames of random input. The main heap's count of used blocks and the
// top of the matrix stack then tell whether something was left behind. The seed is fixed, so a
// failure can be run again.
TEST_F(ActorTest, EveryKindLivesThroughAnyFramesAndLeavesNothing) {
  std::mt19937 random(1);
  const HeapStats before = MemHeapStats(kHeapMain);
  for (int kind = 1; kind <= kActorKindCount; ++kind) {
    Actor* const actor = ActorCreate(kind, random() % 4, random() % 4, random() % 4 | kActorShadow, 0);
    ASSERT_TRUE(actor);
    ActorPartSlot slots[4] = {};
    slots[3].index = -1;
    for (int frame = 0; frame < 1000; ++frame) {
      // The mask keeps out the two lowest bits, which are chosen at random when the actor is
      // created.
      if (frame % 50 == 0) ActorSetFlags(actor, random() & 0x7FFFC);
      if (frame % 50 == 25) ActorClearFlags(actor, random());
      if (frame % 200 == 199) ActorReset(actor, kind, random() % 8, random() % 4);
      for (int i = 0; i < 3; ++i) {
        slots[i] = RandomRecord<ActorPartSlot>(random);
        // Numbers from 65 to 99 name no part and must be passed over.
        slots[i].index = random() % 100;
      }
      ActorUpdateParams params = RandomRecord<ActorUpdateParams>(random);
      params.paramFlags = random();
      params.poseList = random() % 2 ? slots : nullptr;
      ActorSetExternalWord(actor, random() % 4);
      const Vec3 burning = RandomRecord<Vec3>(random);
      if (random() % 8 == 0) ActorAddPointsB(actor, {&burning, 1});
      ActorUpdate(actor, params);

      // No frame is rendered here, so the queue is emptied by hand before the next draw.
      RenderQueueReset();
      ActorDraw(actor, random() % 7);
    }
    ActorDestroy(actor);
  }
  EXPECT_EQ(MemHeapStats(kHeapMain).usedBlocks, before.usedBlocks);
  // A push without its pop would leave a moved matrix on top.
  EXPECT_EQ(MatrixStore().Translation(), (Vec3{0, 0, 0}));
}

// Only -1 ends a list, while -2 is just a number out of range. The whole record is compared byte
// for byte, so a write past partSlots into another field shows as well.
TEST_F(ActorTest, PartNumbersOutOfRangeChangeNothing) {
  Actor* const actor = ActorCreate(1, 0, 0, kActorPosed, 0);
  const Actor before = *actor;
  ActorPartSlot slots[] = {{65}, {1000000}, {-2}, {INT32_MAX}, {-1}};
  for (ActorPartSlot& slot : slots) slot.rotation = {7, 7, 7};
  ActorSetSlots(actor, slots);
  EXPECT_EQ(std::memcmp(actor, &before, sizeof before), 0);

  // Part 64 is the last one. It replaces INT32_MAX, so the entries before it are still out of
  // range and must not stop the list.
  slots[3].index = 64;
  ActorUpdate(actor, {.poseList = slots});
  EXPECT_EQ(actor->partSlots[64].rotation.x, 7);
  EXPECT_EQ(std::memcmp(actor->partSlots, before.partSlots, 64 * sizeof(ActorPartSlot)), 0);
  EXPECT_EQ(+actor->collisionId, +before.collisionId);
  ActorDestroy(actor);
}

// Kinds run from 1 to 42: creating 0 or 43 gives null, and a reset to 43 leaves the actor at kind
// 4.
TEST_F(ActorTest, IsMadeByItsKindAndVariant) {
  EXPECT_FALSE(ActorCreate(0, 0, 0, 0, 0));
  EXPECT_FALSE(ActorCreate(43, 0, 0, 0, 0));

  ActorVariantGrid grid{};
  ModelLevelSet sets[16];
  for (int i = 0; i < 16; ++i) grid.sets[i] = &sets[i];
  ActorParamBlock blocks[2] = {};
  actorKinds[3].variantGrid = &grid;
  actorKinds[3].paramBlocks = blocks;

  // Row 7 is held to the last one, 3, which gives set 3 * 4 + 2 = 14. The row of -1 below is held
  // to 0 and gives set 1.
  Actor* const actor = ActorCreate(3, 7, 2, kActorForPlayer | kActorForStage, 5);
  EXPECT_EQ(actor->flags, 0x1058Fu);
  EXPECT_EQ(actor->modelSet, &sets[3 * 4 + 2]);
  EXPECT_EQ(actor->paramBlock, &blocks[1]);
  ActorReset(actor, 3, -1, 1);
  EXPECT_EQ(actor->modelSet, &sets[1]);
  EXPECT_EQ(actor->paramBlock, &blocks[0]);
  // Kind 4 has no grid here, so the fixture's own models serve. The flags and ownerWord come from
  // the creation and outlast a reset.
  ActorReset(actor, 4, 2, 2);
  EXPECT_EQ(ActorGetKind(actor), 4);
  EXPECT_EQ(actor->modelSet, &kind_->models);
  EXPECT_EQ(actor->flags, 0x1058Fu);
  EXPECT_EQ(actor->ownerWord, 5);
  ActorReset(actor, 43, 0, 0);
  EXPECT_EQ(ActorGetKind(actor), 4);
  ActorDestroy(actor);

  Actor* const target = ActorCreate(10, 0, 0, kActorForStage, -1);
  EXPECT_EQ(target->flags, 0x1848Eu);
  ActorDestroy(target);
}

// ActorAddPointsB returns how many points wait in all: 5, 10, and then 12, where the list is full.
// For an empty input it returns 0 instead.
TEST_F(ActorTest, KeepsTwelvePointsThatBurn) {
  Actor* const actor = ActorCreate(10, 0, 0, kActorForStage, 0);
  const std::vector<Vec3> points(5, Vec3{1, 2, 3});
  EXPECT_EQ(ActorAddPointsB(actor, points), 5);
  EXPECT_EQ(ActorAddPointsB(actor, points), 10);
  EXPECT_EQ(ActorAddPointsB(actor, points), 12);
  EXPECT_EQ(ActorAddPointsB(actor, {}), 0);

  // One starts to burn in each update, as long as there is room for fires.
  for (int frame = 0; frame < 3; ++frame) ActorUpdate(actor, {.paramFlags = kActorShown});
  Vec3 burning[12];
  EXPECT_EQ(actor->pointCountB, 9);
  EXPECT_EQ(ActorCopyPointsA(actor, burning), 2);
  EXPECT_EQ(burning[1], points[0]);
  EXPECT_EQ(ActorCopyPointsA(actor, {burning, 1}), 1);
  ActorDestroy(actor);
}

TEST_F(ActorTest, GroupsOfObjectsComeAndGoWithTheirFlags) {
  const struct {
    const char* name;
    uint32_t flag;
    bool (*isShown)(const Actor&);
  } cases[] = {
      {"exhausts", kActorExhausts, [](const Actor& actor) -> bool { return actor.ownedObjects[1]; }},
      {"shadow", kActorShadow, [](const Actor& actor) -> bool { return actor.extraObject; }},
      {"trails", kActorTrails, [](const Actor& actor) -> bool { return actor.trailEffects[1]; }},
      {"emitters", kActorEmitters, [](const Actor& actor) -> bool { return actor.effectPairA[1][1]; }},
      {"lights", kActorPointEffects, [](const Actor& actor) -> bool { return actor.effectPairB[1][2]; }},
      {"hits", kActorPartObjects, [](const Actor& actor) -> bool { return actor.partObjects[0]; }},
      {"side object", kActorSideObjects, [](const Actor& actor) -> bool { return actor.sideObjects[0]; }},
      {"flash", kActorLaunches, [](const Actor& actor) -> bool { return actor.kindObject; }},
  };
  // The input stays the same for all cases, with hit and launch on, so that a group's flag alone
  // decides whether it shows.
  const ActorUpdateParams params{.paramFlags = kActorShown | kActorHit | kActorLaunch,
                                 .worldMatrix = Matrix::Identity(),
                                 .angles = {0, 0, 1},
                                 .attachVariant = 2};
  Actor* const actor = ActorCreate(5, 0, 0, kActorForPlayer, 0);
  for (const auto& [name, flag, isShown] : cases) {
    SCOPED_TRACE(name);
    // Starts each case from no groups, and the update then has to release what the case before had
    // made.
    ActorClearFlags(actor, ~uint32_t{kActorForPlayer});
    ActorUpdate(actor, params);
    for (const auto& other : cases) EXPECT_FALSE(other.isShown(*actor)) << other.name;
    ActorSetFlags(actor, flag);
    ActorUpdate(actor, params);
    for (const auto& other : cases) EXPECT_EQ(other.isShown(*actor), other.flag == flag) << other.name;
  }
  ActorDestroy(actor);
}

TEST_F(ActorTest, PartsFollowTheControls) {
  const struct {
    const char* name;
    int kind;
    ActorUpdateParams params;
    f32 Actor::*value;
    float expected;
  } cases[] = {
      {"wings at rest", 1, {}, &Actor::spinAngle, 15},
      {"wings spread to brake", 40, {.speed = -1}, &Actor::spinAngle, 0},
      {"wings swept back by the throttle", 1, {.speed = 1}, &Actor::spinAngle, 35},
      {"and by the boost", 1, {.speed = -1, .motionInputE = 1}, &Actor::spinAngle, 50},
      {"brakes open", 2, {.speed = -1, .lift = -1}, &Actor::fadeValue, 1},
      {"brakes stay shut", 42, {.speed = 1, .lift = -1}, &Actor::fadeValue, 0},
      {"wings of another kind", 16, {}, &Actor::spinAngle, 35},
      {"flaps", 3, {.motionInputB = 1}, &Actor::kindMotionA, 1},
      {"the throttle softens the controls", 5, {.motionInputB = 1, .speed = 0.25f}, &Actor::motionLead, -0.8f},
      {"model frame", 5, {.speed = -0.5f}, &Actor::partFrame, 0.5f},
  };
  for (const auto& [name, kind, params, value, expected] : cases) {
    SCOPED_TRACE(name);
    Actor* const actor = ActorCreate(kind, 0, 0, 0, 0);
    // The values approach their goals frame by frame, and after 600 they must lie within 0.001.
    for (int frame = 0; frame < 600; ++frame) ActorUpdate(actor, params);
    EXPECT_NEAR(actor->*value, expected, 1e-3f);
    ActorDestroy(actor);
  }
}

/// How the actor turns its parts when it is drawn: "5X14" for part 5, which turns by 14 degrees about x.
std::string PoseOf(Actor* actor) {
  RenderQueueReset();
  // Drawing is what poses the parts, so partSlots must not be read before it.
  ActorDraw(actor, 0);
  std::string pose;
  for (int part = 0; part < kActorPartCount; ++part) {
    const ActorPartSlot& slot = actor->partSlots[part];
    for (int axis = 0; axis < 3; ++axis) {
      // The shift binds before the &. An axis with its flag and an angle of 0 is listed too, as in
      // 11X0.
      if (!(slot.slotFlags & kPartRotatesX << axis)) continue;
      // Rounds to hundredths, so 3.8400002 prints as 3.84, and adding 0 turns -0 into 0.
      pose += fmt::format("{}{}{:g} ", part, "XYZ"[axis], std::round(slot.rotation[axis] * 100) / 100 + 0.f);
    }
  }
  return pose;
}

TEST_F(ActorTest, EachKindTurnsItsOwnParts) {
  // A tailBrake that differs from the brake tells the two apart: part 8 turns by 30 * 0.5 = 15 in
  // kind 1, but by 30, like part 7, in kind 3.
  kind_->motion.tailBrake = 30;
  kind_->motion.innerFlap = 12;
  const std::string tail = "5X14 6X6 7X30 ", rudders = "9Y4 10Y4 ";
  const std::string flaps = tail + "8X30 " + rudders + "11X3.84 12X3.84 14X3.84 15X3.84 17X8 18X-12 19X2.4 22X2.4 ";
  const struct {
    std::initializer_list<int> kinds;
    int column;
    std::string pose;
  } cases[] = {
      {{1, 40}, 0, "3Y25 4Y-25 " + tail + "8X15 " + rudders + "11X0 12X3.84 14X0 15X3.84 19X2.4 22X2.4 25X-9.6 26X0 "},
      {{2, 41}, 2, tail + rudders + "17X8 18X-12 27X0 28X0 "},
      {{3, 42}, 1, flaps + "25X8 26X-12 "},
      {{3, 42}, 2, "3Z25 4Z-25 " + flaps + "25X8 26X-12 "},
      {{12}, 0, "29Y40 30X40 "},
      {{14}, 0, "29Y40 30Y-40 "},
      {{15}, 0, "3Z25 4Z-25 "},
      {{16}, 0, "3Y25 4Y-25 "},
      {{4, 10, 24, 27, 33, 39}, 0, ""},
  };
  for (const auto& [kinds, column, pose] : cases) {
    for (const int kind : kinds) {
      Actor* const actor = ActorCreate(kind, 0, column, 0, 0);
      // Set directly and drawn without an update, so these exact values reach the pose.
      actor->motionLead = 0.5f;
      actor->smoothedVector[0] = 0.2f;
      actor->smoothedVector[1] = 0.4f;
      actor->smoothedVector[2] = -0.6f;
      actor->kindMotionA = 0.5f;
      actor->kindMotionB = 0.25f;
      actor->kindMotionC = 0.5f;
      actor->motionGain = 0.8f;
      actor->fadeValue = 0.5f;
      actor->spinAngle = 25;
      actor->swingAngle = 40;
      EXPECT_EQ(PoseOf(actor), pose) << kind;
      ActorDestroy(actor);
    }
  }
}

// Here the controls go through ActorUpdate. A motionInputC of 1 in motionMode 1 ends in the same
// pose as a motionInputA of -1, but with motionInputD at 0.9 the pose is that of motionInputA at
// 1.
TEST_F(ActorTest, TailAndWingsFollowTheStick) {
  const struct {
    const char* name;
    int kind;
    ActorUpdateParams params;
    std::string pose;
  } cases[] = {
      {"right", 2, {.motionInputA = 1}, "5X10 6X-10 7X0 9Y20 10Y20 17X20 18X-30 27X0 28X0 "},
      {"left", 2, {.motionInputA = -1}, "5X-10 6X10 7X0 9Y-20 10Y-20 17X-10 18X20 27X0 28X0 "},
      {"up", 2, {.motionInputB = 1}, "5X-20 6X-20 7X0 9Y0 10Y0 17X0 18X0 27X0 28X0 "},
      {"up in a bank",
       41,
       {.motionInputB = 1, .angles = {0, 0, -2}},
       "5X-20 6X-20 7X0 9Y-20 10Y-20 17X0 18X0 27X0 28X0 "},
      {"a roll", 2, {.motionMode = 1, .motionInputC = 1}, "5X-10 6X10 7X0 9Y-20 10Y-20 17X-10 18X20 27X0 28X0 "},
      {"its end",
       2,
       {.motionInputA = 1, .motionMode = 1, .motionInputD = 0.9f},
       "5X10 6X-10 7X0 9Y20 10Y20 17X20 18X-30 27X0 28X0 "},
      {"flaps",
       3,
       {.motionInputB = 1},
       "5X-20 6X-20 7X0 8X0 9Y0 10Y0 11X15 12X15 14X15 15X15 17X0 18X0 19X-7.5 22X-7.5 25X0 26X0 "},
      {"no flaps",
       3,
       {.motionInputB = -1},
       "5X20 6X20 7X0 8X0 9Y0 10Y0 11X0 12X0 14X0 15X0 17X0 18X0 19X0 22X0 25X0 26X0 "},
      {"spoilers",
       1,
       {.motionInputA = 1},
       "3Y15 4Y-15 5X10 6X-10 7X0 8X0 9Y20 10Y20 11X0 12X0 14X0 15X0 19X0 22X0 25X0 26X-40 "},
  };
  for (const auto& [name, kind, params, pose] : cases) {
    Actor* const actor = ActorCreate(kind, 0, 0, 0, 0);
    // The smoothed controls need many updates to settle, and the poses are compared as exact text.
    for (int frame = 0; frame < 200; ++frame) ActorUpdate(actor, params);
    EXPECT_EQ(PoseOf(actor), pose) << name;
    ActorDestroy(actor);
  }
}

TEST_F(ActorTest, ModelsFaceTheCamera) {
  // The camera looks along -z from the origin.
  Matrix world = Matrix::Identity();
  world[0][3] = 10;
  const ActorPartSlot mount[] = {{.index = kPartMount, .slotFlags = kPartTranslates, .translation = {0, 0, -20}}, {-1}};
  Actor* const actor = ActorCreate(24, 0, 0, kActorPosed, 0);
  ActorUpdate(actor, {.worldMatrix = world, .poseList = mount});
  EXPECT_EQ(actor->extra.matrixA.Translation(), (Vec3{10, 1, -20}));
  const Vec3 toCamera = -actor->extra.matrixA.Translation();
  // The model's x axis stands square to the line to the camera, so it shows its face.
  EXPECT_NEAR(Dot(actor->extra.matrixB.Column(0), toCamera), 0, 1e-4f);
  EXPECT_EQ(actor->extra.opacity, 0);

  // Without the list, matrixB goes back to the world's place and opacity to 1.
  ActorUpdate(actor, {.worldMatrix = world});
  EXPECT_EQ(actor->extra.matrixB.Translation(), world.Translation());
  EXPECT_EQ(actor->extra.opacity, 1);
  ActorDestroy(actor);
}

TEST_F(ActorTest, ShowsLessOfItselfFarAway) {
  const SquareBank bank(kBody >> 16, {{{1, 1, 1, 1}}});
  // From the centre of the square to a corner, where half its side is 1.
  const float radius = std::sqrt(2.f);
  const struct {
    float distance;
    int level;
  } cases[] = {{10, 0}, {20, 1}, {100, 2}, {300, 3}};
  for (const auto& [distance, level] : cases) {
    const ActorDetail detail = ActorKindDetailLevel(1, {0, 0, -distance});
    // The size shrinks with distance + radius: at 10 it is 1.414 / 11.414, about 0.124, of the
    // focal length.
    EXPECT_NEAR(detail.size, radius * ViewGetFocalLength() / (distance + radius), 0.01f);
    EXPECT_EQ(detail.level, level) << distance;
  }
  float scale = 0;
  EXPECT_EQ(ActorKindScreenScale(1, {0, 0, -100}, &scale, 1), 2);
  EXPECT_GT(scale, 1);
  EXPECT_LT(ActorKindDetailLevel(43, {}).size, 0);
}

TEST_F(ActorTest, DrawsTheTreeOfItsModels) {
  const SquareBank bodyWingAndMount(kBody >> 16, {{{1, 0, 0, 1}}, {{0, 1, 0, 1}}, {{0, 0, 1, 1}}});
  // The mount hangs on the left wing.
  kind_->nodes[1] = {kBody + 1, kPartLeftWing, 0, {-4, 0, 0}};
  kind_->nodes[2] = {kBody + 2, kPartMount, 2, {0, 4, 0}};
  kind_->nodes[3] = {kBody + 1, kPartRightWing, 2, {4, 0, 0}};
  kind_->nodes[4].model = -1;

  const auto draw = [&](const ActorPartSlot& slot, int level = 0) {
    Actor* const actor = ActorCreate(10, 0, 0, kActorPosed, 0);
    ActorSetSlots(actor, {&slot, 1});
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame([&] {
      GfxMatrixMode(kGfxModelView);
      Matrix world = Matrix::Identity();
      world[2][3] = -10;
      MatrixPushLoad(world);
      ActorDraw(actor, level);
      MatrixPop();
    });
    ActorDestroy(actor);
    // At a depth of 10 the view is 20 units high, so unit is one of them in pixels.
    const int unit = kScreenHeight / 20;
    std::map<std::string, uint32_t> pixels;
    for (const auto& [name, x, y] :
         {std::tuple{"body", 0, 0}, {"left", -4, 0}, {"mount", -4, 4}, {"right", 4, 0}, {"below", -4, -4}}) {
      // y points up but rows count downwards. The top byte is set so that the alpha drawn there
      // doesn't matter.
      const uint32_t pixel = Pixel(kScreenWidth / 2 + x * unit, kScreenHeight / 2 - y * unit) | 0xFF000000;
      if (pixel != kBlack) pixels[name] = pixel;
    }
    return pixels;
  };
  using Pixels = std::map<std::string, uint32_t>;
  EXPECT_EQ(draw({0}), (Pixels{{"body", kRed}, {"left", kGreen}, {"mount", kBlue}, {"right", kGreen}}));
  // The mount hangs on the left wing and disappears with it.
  EXPECT_EQ(draw({kPartLeftWing, kPartHidden}), (Pixels{{"body", kRed}, {"right", kGreen}}));
  // The mount goes from (-4, 4) by (8, -4) to (4, 0), where it covers the right wing.
  EXPECT_EQ(draw({kPartMount, kPartTranslates, 0, {8, -4, 0}}),
            (Pixels{{"body", kRed}, {"left", kGreen}, {"right", kBlue}}));
  // The wing turns about its own centre, which swings the mount from 4 above it to 4 below, at
  // (-4, -4).
  EXPECT_EQ(draw({kPartLeftWing, kPartRotatesZ, 0, {}, {0, 0, 180}}),
            (Pixels{{"body", kRed}, {"left", kGreen}, {"below", kBlue}, {"right", kGreen}}));
  EXPECT_EQ(draw({0}, 2), (Pixels{{"body", kRed}}));
}

}  // namespace
}  // namespace title
