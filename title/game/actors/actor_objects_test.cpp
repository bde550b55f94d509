// What actors show beside their models, whoever owns them.
#include "title/game/actors/actor_objects_test_util.h"

#include "title/engine/lighting/environment_test_util.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

using recorded::Shown;
using recorded::shown;
using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(ActorObjectsTest, EnginesBurnByTheThrottle) {
  Make(1, kActorExhausts);
  // Only the last case expects this factor, as the size of the flame. The others keep a size of 1.
  params_.frameFactor = 3;
  const struct {
    const char* name;
    uint32_t flags;  // of the actor
    uint32_t paramFlags;
    float speed;
    int frames;
    float thrust, size;
  } cases[] = {
      {"slow", 0, kActorShown, -0.5f, 1, -0.5f, 1},
      {"fast", 0, kActorShown, 0.5f, 1, 0.25f, 1},
      // Each of the two flames raises the boost, and lowers it.
      {"starts to boost", 0, kActorBoosts, 0.5f, 2, 0.45f, 1},
      {"boosts", 0, kActorBoosts, 1, 20, 1, 1},
      {"ends to boost", 0, kActorShown, 1, 2, 0.9f, 1},
      {"as its owner wants", kActorExhaustByFactor, 0, 0.5f, 1, 0.5f, 3},
  };
  // The cases share one actor, so their order matters. The 20 updates of full boost bring the
  // thrust to 1, from which the next case sees it fall to 0.9.
  for (const auto& [name, flags, paramFlags, speed, frames, thrust, size] : cases) {
    SCOPED_TRACE(name);
    ActorSetFlags(actor_, flags);
    params_.paramFlags = paramFlags;
    params_.speed = speed;
    Update(frames);
    ASSERT_THAT(Names(), ElementsAre("flame", "flame"));
    const Shown second = shown.at(actor_->ownedObjects[1]);
    const auto flame = std::any_cast<EngineFlameParams>(second.model);
    EXPECT_FLOAT_EQ(flame.speed, speed);
    EXPECT_NEAR(flame.thrust, thrust, 1e-5f);
    EXPECT_FLOAT_EQ(flame.size, size);
    // Flames count as visible only if the flags are exactly kActorShown, so not in the boosting
    // cases or the last one.
    EXPECT_EQ(flame.visible, paramFlags == kActorShown);
    ExpectNear(flame.matrix, world_);
    EXPECT_EQ(second.params.position, (Vec3{0, 0, 4}));
  }

  // An actor of the stage gets the simpler flames, which are placed by a matrix of their own.
  Make(10, kActorForStage | kActorExhausts);
  Update();
  EXPECT_THAT(Names(), ElementsAre("simple flame", "simple flame"));
  ExpectNear(std::any_cast<MountedFlameParams>(Get("simple flame").model).matrix, world_);
}

TEST_F(ActorObjectsTest, EffectsBurnAtTheEngines) {
  Make(5, kActorEmitters);
  Update();
  ASSERT_THAT(Names(), ElementsAre("effect 10", "effect 52"));
  for (const char* name : {"effect 10", "effect 52"}) {
    const Shown effect = Get(name);
    ExpectNear(PlaceOf(effect), InWorld({0, 0, 4}));
    EXPECT_EQ(effect.params.direction, (Vec3{0, 0, 1}));
    EXPECT_EQ(effect.params.flags, 0u);
  }
  // When the actor isn't shown, its effects stay in place and are only flagged as hidden.
  params_.paramFlags = 0;
  Update();
  EXPECT_EQ(Get("effect 52").params.flags, uint32_t{kEffectHidden});
}

TEST_F(ActorObjectsTest, WingTipsLeaveTrailsInACurve) {
  Make(5, kActorTrails);
  actor_->spinAngle = 25;
  // A pitch and a roll of 0.5 are still too little for trails, and the large yaw of 3 doesn't
  // count.
  params_.angles = {0.5f, 3, 0.5f};
  Update();
  EXPECT_THAT(Names(), IsEmpty());

  // Either a roll of -0.6 or a pitch of 0.7 is enough. The trail's direction has a length of 1
  // while the scene stands still and 3 while it runs.
  const struct {
    Vec3 angles;
    bool isSceneRunning;
    float length;
  } curves[] = {{{0, 0, -0.6f}, false, 1}, {{0.7f, 0, 0}, true, 3}};
  for (const auto& [angles, isSceneRunning, length] : curves) {
    params_.angles = angles;
    recorded::isSceneRunning = isSceneRunning;
    Update();
    ASSERT_THAT(Names(), ElementsAre("effect 63", "effect 63"));
    for (const bool side : {false, true}) {
      const Shown trail = shown.at(actor_->trailEffects[side]);
      const glm::vec4 tip(side ? 5 : -5, 0, 1, 1);
      // The right wing swings by the opposite angle of the left one.
      ExpectNear(PlaceOf(trail), InWorld(glm::vec3(Wing(side, side ? -25.f : 25) * tip)));
      ExpectNear(*trail.params.direction, TurnedToWorld({0, 0, length}));
      EXPECT_EQ(trail.params.flags, uint32_t{kEffectFixedStep});
      EXPECT_FALSE(trail.isStopped);
    }
  }

  // Out of the curve they are fed until they have died out.
  params_.angles = {};
  Update();
  Ptr<DisplayObject>* const trails = actor_->trailEffects;
  // Stopped trails stay with the actor until they are gone.
  EXPECT_TRUE(shown.at(trails[0]).isStopped);
  // Ending a trail at once must clear the actor's pointer to it and leave the other trail alone.
  EffectStop(trails[0], true);
  EXPECT_FALSE(trails[0]);
  EXPECT_TRUE(trails[1]);
  // One that is taken away doesn't tell the actor, which may be gone.
  bool isTold = false;
  void (*const tell)(bool*) = [](bool* told) { *told = true; };
  // Puts a callback of the test in place of the trail's own, to see whether the release calls it.
  EffectSetWords(trails[1], tell, &isTold);
  ActorReleaseAll(actor_);
  EXPECT_THAT(Names(), IsEmpty());
  EXPECT_FALSE(isTold);
}

TEST_F(ActorObjectsTest, WhatPassesByLeavesTrailsWhileItFliesForwards) {
  Make(10, kActorForStage | kActorTrails);
  params_.playerPosition = {1, 2, 3};
  const glm::vec3 ahead = TurnedToWorld({0, 0, -1}), up = TurnedToWorld({0, 1, 0});
  // The limit lies between the two slopes tried here. With 1.7 up for 1 ahead the movement is
  // about 59.5 degrees off the nose and leaves trails. With 1.8 it is about 60.9 degrees off and
  // leaves none.
  params_.positionChange = FromGlm(ahead + 1.7f * up);
  Update();
  ASSERT_THAT(Names(), ElementsAre("effect 16", "effect 16"));
  ExpectNear(PlaceOf(shown.at(actor_->trailEffects[0])), InWorld({-5, 0, 1}));
  ExpectNear(PlaceOf(shown.at(actor_->trailEffects[1])), InWorld({5, 0, 1}));
  // The effect's matrix is centred on the player, yet the trails still have to come out at the
  // wing tips, as checked above.
  EXPECT_EQ(Get("effect 16").params.matrix->Translation(), params_.playerPosition);

  params_.positionChange = FromGlm(ahead + 1.8f * up);
  Update();
  EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(ActorObjectsTest, LightsShineAroundItAndTowardsTheCamera) {
  // What shines in each class of environments. The camera sees lights from afar in class 1 only.
  const std::vector<std::string> expected[] = {
      {"effect 21", "effect 22", "effect 23"},
      {"effect 18", "effect 19", "effect 20", "effect 24", "effect 25", "effect 26"},
      {"effect 21", "effect 22", "effect 23"},
      {"effect 21", "effect 22", "effect 23"}};
  Make(5, kActorPointEffects | kActorViewEffects);
  // Class 1 comes twice, to show that the lights are exchanged in both directions. It also comes
  // last because the checks below need its two sets of lights.
  for (const int environment : {0, 1, 2, 3, 1}) {
    recorded::environment = environment;
    Update();
    EXPECT_EQ(Names(), expected[environment]) << environment;
  }

  actor_->spinAngle = 25;
  actor_->pulseValue = 0.5f;
  Update();
  // Two lights sit on the wings and move with them. The third is fixed to the body.
  const glm::vec3 places[] = {glm::vec3(Wing(false, 25) * glm::vec4(-5, 0, 1, 1)),
                              glm::vec3(Wing(true, -25) * glm::vec4(5, 0, 1, 1)),
                              {0, 0, 4}};
  for (int i = 0; i < 3; ++i) {
    const Shown around = shown.at(actor_->effectPairB[1][i]);
    ExpectNear(PlaceOf(around), InWorld(places[i]));
    const Shown afar = shown.at(actor_->effectPairB[0][i]);
    ExpectNear(PlaceOf(afar), InWorld(places[i]));
    // Of the lights seen from afar only the third pulses, and it takes its strength from
    // pulseValue. The others set no strength.
    EXPECT_EQ(afar.params.strength, i == 2 ? std::optional(0.5f) : std::nullopt);
    EXPECT_EQ(around.params.flags, uint32_t{kEffectFixedStep});
  }
}

TEST_F(ActorObjectsTest, LightsFaceTheCameraAndPulse) {
  Make(5, kActorForStage | kActorPointEffects);
  EffectPoint& light = kind_->lights[2];
  // Without a pulse the strength depends only on how far the light faces the camera.
  light.pulse = 0;
  // The camera is at the origin, so the way to it is the light's negated place in the world,
  // turned back into the actor's frame.
  const glm::vec3 toCamera = TurnedFromWorld(glm::normalize(-InWorld(ToGlm(light.position))));
  // The axis is at right angles to the line to the camera. Turning about it by some angle puts the
  // light exactly that far off the line.
  const glm::vec3 axis = glm::normalize(glm::cross(toCamera, {0, 1, 0}));
  for (const auto& [angle, strength] : {std::pair{0.f, 1.f}, {60, 0.75f}, {100, 0}}) {
    // The factor of 2 shows that the length of the direction doesn't matter.
    light.direction = FromGlm(2.f * glm::mat3(glm::rotate(glm::mat4(1), glm::radians(angle), axis)) * toCamera);
    Update();
    EXPECT_NEAR(*Get("effect 23").params.strength, strength, 1e-4f) << angle;
  }

  // Now the other way round: the direction has no effect and only the pulse counts.
  light.facing = 0;
  light.pulse = 1;
  actor_->pulseValue = 0;
  actor_->pulseRate = 0.25f;
  std::vector<float> pulse;
  for (int frame = 0; frame < 10; ++frame) {
    Update();
    pulse.push_back(*Get("effect 23").params.strength);
  }
  // The pulse starts with the value it was given, so it is used before it moves on. At 0.25 an
  // update it goes up to 1 and back in 8 updates, without staying at either end.
  EXPECT_THAT(pulse, ElementsAre(0, 0.25f, 0.5f, 0.75f, 1, 0.75f, 0.5f, 0.25f, 0, 0.25f));
  // Another light, which doesn't pulse, keeps its full strength meanwhile.
  EXPECT_EQ(*Get("effect 21").params.strength, 1);
}

TEST_F(ActorObjectsTest, GlowsAtItsFirstEngine) {
  // The engine is at z = 4, and this scale moves what it shows to z = 8.
  kind_->emitters[0].scale = {2, 2, 2};
  OnlyEnvironment().glowLevel = 0.25f;
  Task55Reset();
  Make(5, kActorSideObjects);
  params_.angles = {1, 2, 3};
  Update();
  ASSERT_THAT(Names(), ElementsAre("effect 1", "glow"));
  const glm::vec3 place = InWorld({0, 0, 8});
  const auto glow = std::any_cast<PlacedModelParams>(Get("glow").model);
  ExpectNear(glow.position, place);
  EXPECT_EQ(glow.angles, params_.angles);
  EXPECT_EQ(glow.scale, (Vec3{2, 2, 2}));
  EXPECT_EQ(glow.level, 0.25f);
  ExpectNear(*Get("effect 1").params.position, place);
  EXPECT_EQ(Get("effect 1").drift, recorded::kStagePoint);
  ASSERT_EQ(recorded::lights.size(), 1u);
  ExpectNear(recorded::lights[0].second, place);
}

TEST_F(ActorObjectsTest, ChangesTheModelAtItsFirstEngine) {
  Make(37, kActorSideObjects);
  // The strengths expected below come from these two levels: 0.5 * 0.25 is 0.125 for the first
  // effect, and 0.5 * (1 - 0.25) is 0.375 for effect 7.
  ActorSetOpacity(actor_, 0.5f);
  params_.aimLevel = 0.25f;
  const struct {
    int mode;
    std::vector<std::string> shown;
    float z;  ///< of the place
  } cases[] = {{0, {"effect 5", "effect 7", "model 40"}, 4},
               {1, {"model 41"}, -6},
               {2, {"effect 6", "effect 7", "model 39"}, -6},
               {0, {"effect 6", "effect 7", "model 40"}, 4},
               {3, {"effect 6", "effect 7"}, -6}};
  // All cases run on one actor. Mode 0 comes twice and shows effect 5 the first time but effect 6
  // after the other modes, so what it shows depends on what came before.
  for (const auto& [mode, names, z] : cases) {
    SCOPED_TRACE(mode);
    ActorSetExternalWord(actor_, mode);
    Update(2);
    ASSERT_EQ(Names(), names);
    // Mode 3 has no model, so there is nothing to compare then.
    if (actor_->sideObjects[0]) {
      const auto model = std::any_cast<ModelObjectParams>(shown.at(actor_->sideObjects[0]).model);
      ExpectNear(model.matrix->Translation(), InWorld({0, 0, z}));
      EXPECT_EQ(model.level, 0.5f);
    }
    // Mode 1 shows its model alone, without effects.
    if (mode == 1) continue;
    EXPECT_EQ(Get("effect 7").params.strength, 0.375f);
    const Shown effect = Get(names[0]);
    EXPECT_EQ(effect.params.strength, 0.125f);
    EXPECT_EQ(effect.params.direction, (Vec3{0, 0, mode == 2 ? 2.f : 1}));
    ExpectNear(PlaceOf(effect), InWorld({0, 0, z}));
    EXPECT_EQ(effect.drift, recorded::kStagePoint);
  }
}

TEST_F(ActorObjectsTest, LaunchesLeaveAFlashOrSmoke) {
  // The entry with index -1 ends the list.
  const ActorPartSlot mount[] = {{.index = kPartMount, .slotFlags = kPartRotatesY, .rotation = {0, 90, 0}}, {-1}};
  params_.poseList = mount;
  params_.paramFlags |= kActorLaunch;
  kind_->nodes[3].rotation = {30, 0, 0};
  // The node's own turn of 30 degrees comes before the pose's 90 in the product, so a point is
  // turned by the pose first and by the node after that.
  glm::mat4 turned = glm::rotate(glm::translate(world_, {0, 1, 0}), glm::radians(30.f), {1, 0, 0});
  turned = glm::rotate(turned, glm::radians(90.f), {0, 1, 0});
  const struct {
    const char* name;
    int kind, shot, point;
    glm::mat4 muzzle;
    glm::vec3 place;
  } cases[] = {
      {"from the body", 5, kShotIsBullet, 0, world_, {0, 0, -4}},
      {"from the mount", 10, kShotIsBullet | kShotIsMine, 1, turned, {0, 1, 0}},
      {"smoke from the mount", 10, kShotIsMine, 0, turned, {0, 0, -4}},
      {"without a trace", 10, 0, 0, turned, {}},
      {"from no point", 10, kShotIsBullet, 2, turned, {}},
  };
  // The first kind launches from its body although the pose has a mount. The second case sets both
  // bits and must give a flash only. The last one asks for point 2 of a kind with two points,
  // which is one too far.
  for (const auto& [name, kind, shot, point, muzzle, place] : cases) {
    SCOPED_TRACE(name);
    recorded::Reset();
    Make(kind, kActorLaunches);
    params_.launchKind = shot;
    params_.launchIndex = point;
    Update();
    const glm::vec4 inWorld = muzzle * glm::vec4(place, 1);
    const bool isThere = point < 2;
    ASSERT_EQ(recorded::flashes.size(), isThere && (shot & kShotIsBullet) ? 1u : 0u);
    ASSERT_EQ(recorded::flying.size(), shot == kShotIsMine ? 1u : 0u);
    for (const Shown& flash : recorded::flashes) {
      ExpectNear(*flash.params.matrix, muzzle, 1e-4f);
      ExpectNear(PlaceOf(flash), glm::vec3(inWorld));
    }
    for (const Shown& smoke : recorded::flying) {
      EXPECT_EQ(smoke.name, "spawn 11");
      ExpectNear(*smoke.params.position, glm::vec3(inWorld));
      // Smoke drifts along the muzzle's -z at the launch speed of 5.
      ExpectNear(*smoke.params.direction, glm::vec3(muzzle * glm::vec4(0, 0, -5, 0)));
    }
    // Only launches of a player's actor light up their surroundings.
    EXPECT_THAT(recorded::lights, IsEmpty());
  }
}

TEST_F(ActorObjectsTest, PlayersMuzzlesFlashForThreeFrames) {
  Make(5, kActorForPlayer | kActorLaunches);
  params_.paramFlags |= kActorLaunch;
  Update();
  const Shown flash = Get("effect 28");
  ExpectNear(PlaceOf(flash), InWorld({0, 0, -4}));
  EXPECT_EQ(flash.params.direction, (Vec3{0, 0.1f, -1}));
  ASSERT_EQ(recorded::lights.size(), 1u);
  EXPECT_EQ(recorded::lights[0].first, 1);
  ExpectNear(recorded::lights[0].second, InWorld({0, 0, -4}));

  // Without the launch flag the updates below only run the flash down. The launching update has
  // shown it already, so the three counts of 1 come on top of that one.
  params_.paramFlags = kActorShown;
  std::vector<size_t> counts;
  for (int frame = 0; frame < 4; ++frame) {
    Update();
    counts.push_back(shown.size());
  }
  EXPECT_THAT(counts, ElementsAre(1, 1, 1, 0));
}

TEST_F(ActorObjectsTest, RotorsTurnAndFaceTheCamera) {
  Make(33, 0);
  params_.paramFlags |= kActorShowsExtras;
  Update(2);
  const ActorExtraModels& extra = actor_->extra;
  const glm::mat4 hub = glm::translate(world_, {0, 8, 0});
  // Two updates make 0.6 radians, so the rotor turns by 0.3 in each.
  ExpectNear(extra.matrixA, glm::rotate(hub, 0.6f, {0, 1, 0}), 1e-4f);
  const Vec3 toCamera = Vec3Normalize(-extra.matrixA.Translation());
  // The second matrix keeps the rotor's z axis and turns about it until its x axis is square to
  // the camera. The third one faces the camera with its z axis.
  EXPECT_NEAR(Dot(extra.matrixB.Column(0), toCamera), 0, 1e-4f);
  EXPECT_EQ(extra.matrixB.Column(2), extra.matrixA.Column(2));
  EXPECT_NEAR(Dot(extra.matrixC.Column(2), toCamera), 1, 1e-4f);
  EXPECT_EQ(extra.opacity, 1);
  // With the two before, 21 updates make 6.3 radians, just past a full turn of 6.283. The rotor
  // has to be back at its start within 1e-4, so the rest of about 0.017 is dropped and not carried
  // on.
  Update(19);  // once round
  ExpectNear(extra.matrixA, hub, 1e-4f);
}

TEST_F(ActorObjectsTest, BeamsReachTheirEnd) {
  Make(27, 0);
  params_.paramFlags |= kActorBeamOn;
  params_.beamEnd = {10, 20, -200};
  const auto draw = [&] {
    recorded::beams.clear();
    DrawFrame([&] { ActorDraw(actor_, 0); });
    return recorded::beams.size();
  };
  // Before the first update there is no beam to draw, although its flag is set.
  EXPECT_EQ(draw(), 0u);
  Update();
  ASSERT_EQ(draw(), 2u);
  // These refer to the recorded beams themselves, so they can't be used any more once draw() has
  // cleared the list again.
  const auto& [core, halo] = std::tie(recorded::beams[0], recorded::beams[1]);
  ExpectNear(core.start, {10, 20, -300});
  ExpectNear(core.end, {10, 20, -200});
  // The halo reaches 5 further than the core at both ends.
  ExpectNear(halo.start, {10, 20, -305});
  ExpectNear(halo.end, {10, 20, -195});
  EXPECT_EQ(halo.halfWidth, 3 * core.halfWidth);
  params_.paramFlags |= kActorBeamStrong;
  Update();
  // A strong beam is drawn as six in place of two.
  EXPECT_EQ(draw(), 6u);
}

}  // namespace
}  // namespace title
