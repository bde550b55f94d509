// Where an actor is hit or touched, it bursts, burns and smokes.
#include "title/game/actors/actor_objects_test_util.h"

namespace title {
namespace {

using recorded::Shown;
using recorded::shown;
using testing::ElementsAre;
using testing::IsEmpty;

// Room for twelve parts and the entry with -1 that ends the list.
const Static<AimPart[13]> places;

// Make writes the parts into the shared list, hooks it into the kind and creates the actor. The
// tests then set params_, call Update and look at what the recorder noted for the objects. At
// takes the index of a part in the list given to Make.
class ActorHitsTest : public ActorObjectsTest {
 protected:
  /// The owner is kActorForStage or kActorForPlayer.
  void Make(uint32_t owner, std::initializer_list<AimPart> parts) {
    *std::ranges::copy(parts, places.begin()).out = {-1};
    kind_->lists[0].aimParts = places.begin();
    ActorObjectsTest::Make(1, owner | kActorPartObjects);
    recorded::isSceneRunning = true;  // else what belongs to the stage shows less from afar
  }
  // Plays one frame with the hit, then drops the hit flags, so that a later Update in a test runs
  // without a new hit.
  void Hit(const glm::vec3& place, int32_t shot, uint32_t flags = 0) {
    params_.paramFlags = kActorShown | kActorHit | flags;
    params_.aimPoint = FromGlm(InWorld(place));
    params_.attachVariant = shot;
    Update();
    params_.paramFlags = kActorShown;
  }
  const Shown& At(int place) const { return shown.at(actor_->partObjects[place]); }
};

TEST_F(ActorHitsTest, EachShotHasItsBurst) {
  // The digit at position n names the bundle for shot kind n: kind 2 has bundle 1, kind 12 has
  // bundle 6. The loop also tries -1 and 15, which must act like 0 and 14.
  constexpr std::string_view kBundles = "001000111111600";
  for (const uint32_t owner : {kActorForStage, kActorForPlayer}) {
    for (int shot = -1; shot < 16; ++shot) {
      Make(owner, {{0, kPartHit}});
      Hit({}, shot);
      EXPECT_THAT(Names(), ElementsAre(std::string("bundle ") + kBundles[std::clamp(shot, 0, 14)])) << shot;
    }
  }

  const UniquePtr<AttachChoice> none(MemNewArray<AttachChoice>(15));
  // A choice of -1 in a kind's own table means that this shot shows nothing.
  none.get()[3] = {-1};
  kind_->lists[0].attachChoices = none.get();
  Make(kActorForStage, {{0, kPartHit}});
  Hit({}, 3);
  EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(ActorHitsTest, TargetsBurstTowardsTheCamera) {
  Make(kActorForStage, {{0, kPartHit, {1, 2, 3}}});
  for (const glm::vec3& place : {glm::vec3(2, 0, 1), glm::vec3(-3, 1, 0)}) {
    Hit(place, 0);
    const Shown& burst = At(0);
    // The burst sits where the shot hit, not at the part's own place (1, 2, 3).
    ExpectNear(PlaceOf(burst), InWorld(place));
    // Expected is a vector of length 0.5 from the hit towards the world's origin, given in the
    // actor's own space.
    ExpectNear(*burst.params.direction, 0.5f * TurnedFromWorld(glm::normalize(-InWorld(place))));
    EXPECT_EQ(burst.params.flags, uint32_t{kBundleGrows});
  }
  Update();
  // Without a new hit the bundle stays, but is told to hold.
  EXPECT_EQ(At(0).params.flags, uint32_t{kBundleGrows | kBundleHolds});
}

TEST_F(ActorHitsTest, TargetsBurnTheMoreTheLessIsLeft) {
  constexpr AimPart kFire{kAimWhereHit, kPartFire, {}, {0, 2, 0}}, kSmoke{0, kPartSmoke, {1, 2, 3}, {0, 2, 0}};
  // How many of the five fires and five smokes must show for what is left of the target. A share
  // of exactly 0.8 already lights the first.
  const struct {
    float left;
    int count;
  } cases[] = {{0.9f, 0}, {0.8f, 1}, {0.75f, 2}, {0.6f, 2}, {0.4f, 3}, {0.2f, 4}, {0, 5}};
  for (const auto& [left, count] : cases) {
    SCOPED_TRACE(left);
    Make(kActorForStage, {kFire, kFire, kFire, kFire, kFire, kSmoke, kSmoke, kSmoke, kSmoke, kSmoke});
    ActorSetOpacity(actor_, 0.5f);
    params_.aimLevel = left;
    Hit({4, 0, 0}, 0);
    EXPECT_EQ(std::ranges::count(Names(), "effect 50"), count);
    EXPECT_EQ(std::ranges::count(Names(), "effect 51"), count);
    if (!count) continue;

    // Entries 0 to 4 are fires and 5 to 9 smokes. The fires burn at the hit, while the smokes stay
    // at the place of their part.
    ExpectNear(PlaceOf(At(0)), InWorld({4, 0, 0}));
    EXPECT_EQ(At(0).params.direction, (Vec3{0, 2, 0}));
    // With 0.4 left, for example, the strength is 0.6 / 4 = 0.15.
    EXPECT_FLOAT_EQ(*At(0).params.strength, (1 - left) / 4);
    ExpectNear(PlaceOf(At(5)), InWorld({1, 2, 3}));
    // Smoke gets a quarter of the direction in its part: 2 becomes 0.5.
    EXPECT_EQ(At(5).params.direction, (Vec3{0, 0.5f, 0}));
    EXPECT_EQ(At(5).params.strength, 0.5f);

    params_.paramFlags = kActorShown | kActorWeakSmoke;
    Update();
    EXPECT_EQ(At(5).params.strength, 0.25f);
    params_.paramFlags = kActorStopsPartEffects;
    Update();
    EXPECT_THAT(Names(), IsEmpty());
  }
}

TEST_F(ActorHitsTest, OldFiresAreLitAnew) {
  Make(kActorForStage, {{kAimWhereHit, kPartFire}, {kAimWhereHit, kPartFire}});
  const Vec3 fires[] = {{1, 0, 0}, {0, 1, 0}};
  ActorAddPointsB(actor_, fires);
  Update();
  ASSERT_THAT(Names(), ElementsAre("effect 50", "effect 50"));
  // The first entry takes the point that was added last.
  ExpectNear(PlaceOf(At(0)), InWorld({0, 1, 0}));
  EXPECT_EQ(At(0).params.strength, 0.125f);
  Update();
  // The fire grows by 0.25 from one update to the next, starting from 0.125.
  EXPECT_EQ(At(0).params.strength, 0.375f);
}

TEST_F(ActorHitsTest, PlayersBurstForFiveFrames) {
  Make(kActorForPlayer, {{0, kPartHit, {1, 2, 3}}});
  Hit({4, 0, 0}, 2);
  // Refers to the recorder's own entry, so the flags read below are those of the latest update.
  const Shown& burst = At(0);
  // Unlike a target, a player shows the burst at the part's place, wherever the shot hit.
  ExpectNear(PlaceOf(burst), InWorld({1, 2, 3}));
  ExpectNear(*burst.params.direction, {-0.5f, 0, 0});
  std::vector<uint32_t> flags{burst.params.flags};
  for (int frame = 0; frame < 6; ++frame) {
    Update();
    flags.push_back(burst.params.flags);
  }
  constexpr uint32_t kHolds = kBundleHolds;
  // The frame that creates the bundle holds it, the next five let it run, and the one after holds
  // it again.
  EXPECT_THAT(flags, ElementsAre(kHolds, 0, 0, 0, 0, 0, kHolds));

  // Something breaks off.
  ASSERT_EQ(recorded::flying.size(), 1u);
  EXPECT_EQ(recorded::flying[0].name, "spawn 3");
  EXPECT_EQ(recorded::flying[0].params.position, params_.position);
  // Shot kind 0 breaks nothing off, so the count stays at 1. The bundle exists already and runs at
  // once, without the holding frame at the start.
  Hit({}, 0);
  EXPECT_EQ(recorded::flying.size(), 1u);
  EXPECT_EQ(burst.params.flags, 0u);
}

TEST_F(ActorHitsTest, PlayersThrowSparksWhereTheyTouchSomething) {
  Make(kActorForPlayer, {{0, kPartTouchedBody, {0, -1, 0}},
                         {0, kPartTouchedLeftWing, {-4, 0, 0}},
                         {0, kPartTouchedRightWing, {4, 0, 0}}});
  // The wings are swept by 25 degrees, in opposite senses, so the sparks on them must move along
  // with the wing.
  actor_->spinAngle = 25;
  const auto touch = [&](int part) {
    params_.paramFlags = kActorShown | kActorTouched;
    params_.activePartType = part;
    Update();
    EXPECT_THAT(Names(), ElementsAre("bundle 5"));
    // Works because the three part numbers follow one another in the order of the list. The place
    // is read before the release takes the object away.
    const Vec3 place = PlaceOf(At(part - kPartTouchedBody));
    ActorReleaseAll(actor_);
    return place;
  };
  ExpectNear(touch(kPartTouchedBody), InWorld({0, -1, 0}));
  ExpectNear(touch(kPartTouchedLeftWing), InWorld(glm::vec3(Wing(false, 25) * glm::vec4(-4, 0, 0, 1))));
  ExpectNear(touch(kPartTouchedRightWing), InWorld(glm::vec3(Wing(true, -25) * glm::vec4(4, 0, 0, 1))));
}

TEST_F(ActorHitsTest, PlayersBurnForAWhileAfterHitsOnTheBody) {
  const std::initializer_list<AimPart> parts{{0, kPartTimedFire, {0, 0, 3}, {0, 0, 2}},
                                             {0, kPartTimedSmoke, {0, 1, 3}, {0, 0, 2}}};
  constexpr int kGunShot = 0, kMissile = 2;
  Make(kActorForPlayer, parts);
  // Neither a missile off the body nor a gun shot on it is enough; only the two conditions
  // together light the fire.
  Hit({}, kMissile);
  Hit({}, kGunShot, kActorBodyHit);
  EXPECT_THAT(Names(), IsEmpty());

  Hit({}, kMissile, kActorBodyHit);
  ASSERT_THAT(Names(), ElementsAre("effect 50", "effect 51"));
  ExpectNear(PlaceOf(At(0)), InWorld({0, 0, 3}));
  EXPECT_EQ(At(0).params.direction, (Vec3{0, 0, 2}));
  EXPECT_EQ(At(0).params.strength, 0.5f);
  ExpectNear(PlaceOf(At(1)), InWorld({0, 1, 3}));
  EXPECT_EQ(At(1).params.direction, (Vec3{0, 0, 0.5f}));
  EXPECT_EQ(At(1).params.pair, (Vec2{0.5f, 0.5f}));

  // At half the time scale, the fire ends on the 120th update after this and the smoke on the
  // 180th.
  recorded::timeScale = 0.5f;
  Update(119);
  EXPECT_THAT(Names(), ElementsAre("effect 50", "effect 51"));
  Update(1);
  EXPECT_THAT(Names(), ElementsAre("effect 51"));
  Update(59);
  EXPECT_THAT(Names(), ElementsAre("effect 51"));
  Update(1);
  EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(ActorHitsTest, FiresGoOutWhenATargetBecomesAPlayer) {
  Make(kActorForPlayer, {{kAimWhereHit, kPartFire}});
  Update();
  ActorSetFlags(actor_, kActorForStage);
  params_.aimLevel = 0.1f;
  Hit({}, 0);
  // With the flag gone, the fire isn't cut off: it still has strength 0.5 after 25 updates and is
  // gone after 52.
  ActorClearFlags(actor_, kActorForStage);
  Update(25);
  EXPECT_NEAR(*At(0).params.strength, 0.5f, 1e-5f);
  EXPECT_EQ(At(0).drift, recorded::kStagePoint);
  Update(27);
  EXPECT_THAT(Names(), IsEmpty());
}

}  // namespace
}  // namespace title
