/*
 * Plays small made-up models frame by frame and compares the places of their parts, their clip,
 * time and collision with values worked out by hand. Show() writes the models to a file, loads
 * them through ShownModels and creates the first one; Run() then runs whole task frames, in which
 * the models move on. The fixture holds the ShownModels, so a key is good until the next Show() or
 * the end of the test. Between a request and the check of a place the tests call Run().
 */
#include <gtest/gtest.h>

#include <cmath>
#include <optional>

#include "sample/writers/collision_writer.h"
#include "title/engine/animation/model_test_util.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/world/collision.h"

namespace title {
namespace {

using sample::AnimatedNode, sample::Line, sample::Turning;

constexpr float kFrame = 1 / 60.f;

class ModelUpdateTest : public testing::Test {
 protected:
  // ShownModels creates tasks in its constructor, so the task system has to be set up before the
  // first Show().
  void SetUp() override { TaskSystemInit(nullptr, nullptr); }

  /// The first one, before any frame has run.
  uint32_t Show(const std::vector<sample::AnimatedModel>& models, const Vec3& place = {}) {
    // emplace() destroys the earlier ShownModels first: its task ends and its bank is released
    // before the new file is loaded. ClipsLoopOrLeadToOthers needs this, with one Show() for each
    // case.
    shown_.emplace(models);
    return ModelCreate(ShownModels::Id(0), place);
  }
  static void Run(int frames) {
    while (frames-- > 0) TaskRunFrame();
  }
  static Vec3 PlaceOf(uint32_t key, int32_t part) { return ModelGetPartMatrix(key, part)->Translation(); }

 private:
  std::optional<ShownModels> shown_;
};

TEST_F(ModelUpdateTest, PassesThroughItsKeys) {
  const AnimatedNode node{.curves = {Line(kChannelTranslation, {{1.1f, 10}, {2, -20}, {4, 30}})}};
  const uint32_t key = Show({{.main = {{node}, 1, 4}}}, {100, 0, 0});
  EXPECT_EQ(PlaceOf(key, 1).x, 100) << "it doesn't play yet";
  ModelPlayById(key, kModelClipStart, 1);
  // The clip starts at 1 s, and 60 frames are one second: 2 s is the key at -20, 3 s lies halfway
  // between -20 and 30, and 4 s is the last key.
  for (const float x : {-20.f, 5.f, 30.f}) {
    Run(60);
    EXPECT_NEAR(PlaceOf(key, 1).x, 100 + x, 1e-2) << ModelGetTime(key) << " s";
  }
  // With a negative speed kModelClipStart means the end, 4 s. Sixty frames at -2 lead back to 2 s,
  // the key at -20.
  ModelPlayById(key, kModelClipStart, -2);
  Run(60);
  EXPECT_NEAR(PlaceOf(key, 1).x, 80, 1e-2) << "backwards, at twice the speed";
  Run(60);
  // A frame now takes 1/30 s. The last one not before the first key shows 8.9 (at 1.133 s) or 10
  // (at 1.1 s), depending on rounding, and the tolerance allows both.
  EXPECT_NEAR(PlaceOf(key, 1).x, 108, 2) << "it stays where its first key has left it";
}

TEST_F(ModelUpdateTest, ClipsLoopOrLeadToOthers) {
  constexpr int kFrames = 6;
  constexpr float kStart = 1, kEnd = kStart + kFrames * kFrame;
  // `time` is what the last frame leaves. A clip that ends forwards keeps its step beyond the end,
  // 1.1 + 1/60, and one that ends backwards stops at 1. A loop goes on one step after its start,
  // or backwards at its very end. Speed 0 begins at the end, like the negative ones, and stays
  // there.
  const struct {
    const char* name;
    uint32_t flags;
    int clip;
    float speed;
    int endsWith;
    bool plays;
    float time;
  } cases[] = {
      {"ends", 0, kClipMain, 1, kClipAfter, false, kEnd + kFrame},
      {"ends backwards", 0, kClipMain, -1, kClipAfter, false, kStart},
      {"leads back", kNodeClipLeadsToBefore, kClipMain, 1, kClipBefore, false, kEnd + kFrame},
      {"loops", kNodeClipLoops, kClipMain, 1, kClipMain, true, kStart + kFrame},
      {"loops backwards", kNodeClipLoops, kClipMain, -1, kClipMain, true, kEnd},
      {"is held", 0, kClipMain, 0, kClipMain, true, kEnd},
      {"first one", 0, kClipBefore, 1, kClipMain, false, kEnd + kFrame},
      {"first one backwards", 0, kClipBefore, -1, kClipBefore, false, kStart},
      {"last one", 0, kClipAfter, 1, kClipAfter, false, kEnd + kFrame},
      {"last one backwards", 0, kClipAfter, -1, kClipMain, false, kStart},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    const sample::AnimatedClip clip{{{.flags = test.flags}}, kStart, kEnd};
    const uint32_t key = Show({{clip, clip, clip}});
    ModelInstance& model = *ModelFind(key);
    EXPECT_EQ(model.clip, kClipBefore);
    ModelSelectClip(model, test.clip);
    ModelPlay(model, kModelClipStart, test.speed);
    // Forwards, 6 frames reach 1.1 s, and only a time beyond that ends the clip. Backwards, 5
    // frames reach 1 + 1/60 s, and the next one, landing on 1 s, already ends it.
    Run(test.speed > 0 ? kFrames : kFrames - 1);  // its end is shown, and its start only forwards
    EXPECT_TRUE(ModelIsPlaying(key));
    EXPECT_EQ(model.clip, test.clip);
    Run(1);
    EXPECT_EQ(model.clip, test.endsWith);
    EXPECT_EQ(ModelIsPlaying(key), test.plays);
    EXPECT_NEAR(ModelGetTime(key), test.time, 1e-5f);
  }
}

TEST_F(ModelUpdateTest, StandsStillInAPause) {
  // 60 in one second, so the part moves by 1 in each frame at full time scale.
  const AnimatedNode node{.curves = {Line(kChannelTranslation, {{0, 0}, {1, 60}})}};
  const uint32_t key = Show({{.main = {{node}, 0, 1}}});
  ModelSetPaused(key, true);
  ModelPlayById(key, 0, 1);
  Run(10);
  EXPECT_NEAR(PlaceOf(key, 1).x, 10, 1e-3) << "only what plays can be paused";
  ModelSetPaused(key, true);
  Run(10);
  EXPECT_NEAR(PlaceOf(key, 1).x, 10, 1e-3);
  // A model that stands still is posed again once it has been moved, with its time unchanged: 100
  // + 10.
  ModelSetPartTransform(key, 0, {.translation = Vec3{100, 0, 0}});
  Run(1);
  EXPECT_NEAR(PlaceOf(key, 1).x, 110, 1e-3) << "it can still be moved";
  ModelSetPaused(key, false);
  TimeScaleSet(0.5f);
  // Ten frames at half the time scale count as five: 110 + 5.
  Run(10);
  EXPECT_NEAR(PlaceOf(key, 1).x, 115, 1e-3);
}

TEST_F(ModelUpdateTest, EachNodePlacesWhatHangsOnIt) {
  const AnimatedNode hand{.translation = {0, 0, 2}, .angles = {0.3f, 0, 0}};
  const AnimatedNode arm{
      .translation = {1, 2, 3}, .angles = {0.5f, -0.7f, 1.1f}, .scale = {1, 2, 3}, .children = {hand, hand}};
  // Parts are numbered depth first, after 0 for the whole model: the arm is 1, its hands are 2 and
  // 3, and the hand beside the arm is 4.
  const uint32_t key = Show({{.main = {{arm, hand}}}});
  const auto turn = [](const glm::mat4& matrix, const glm::vec3& angles) {
    return glm::rotate(glm::rotate(glm::rotate(matrix, angles.z, {0, 0, 1}), angles.y, {0, 1, 0}), angles.x, {1, 0, 0});
  };
  ModelSetPartTransform(key, 0, {.translation = Vec3{5, 0, 0}, .angles = Vec3{0, 1, 0}});
  Run(1);
  const glm::mat4 root = turn(glm::translate(glm::mat4(1), {5, 0, 0}), {0, 1, 0});
  const glm::mat4 armPlace = glm::scale(turn(glm::translate(root, {1, 2, 3}), {0.5f, -0.7f, 1.1f}), glm::vec3{1, 2, 3});
  const auto handOn = [&turn](const glm::mat4& place) { return turn(glm::translate(place, {0, 0, 2}), {0.3f, 0, 0}); };
  ExpectNear(*ModelGetPartMatrix(key, 1), armPlace);
  ExpectNear(*ModelGetPartMatrix(key, 2), handOn(armPlace));
  ExpectNear(*ModelGetPartMatrix(key, 3), handOn(armPlace));
  ExpectNear(*ModelGetPartMatrix(key, 4), handOn(root));

  // A matrix from outside: the part stays there, with its children, and moves on from there.
  const glm::mat4 place = turn(glm::translate(glm::mat4(1), {-4, 5, 6}), {0.2f, 0.4f, -0.6f});
  ModelSetPartMatrix(key, 1, FromGlm(place));
  // The second round follows a transform of the root that names no field; the part must still be
  // where the matrix has put it.
  for (int frame = 0; frame < 2; ++frame) {
    Run(1);
    ExpectNear(*ModelGetPartMatrix(key, 1), place, 1e-4f);
    ExpectNear(*ModelGetPartMatrix(key, 3), handOn(place), 1e-4f);
    ModelSetPartTransform(key, 0, {});
  }
}

TEST_F(ModelUpdateTest, CanBeHitUntilItPlays) {
  const GameFiles files;
  const std::vector<sample::MeshVertex> floor{
      {.position = {-1, 0, -1}}, {.position = {0, 0, 1}}, {.position = {1, 0, -1}}};
  files.Write("data/collide1.bin",
              sample::MakeCollisionFile({{.meshes = {{.vertices = floor, .indices = {0, 1, 2}}}}}));
  files.Write("data/collide7.bin", std::string(4, '\0'));
  CollideSystemInit();
  CollideStageGroupsLoad(0);
  do FileLoaderTick();
  while (FileLoaderActivity());

  // The floor reaches 1 to each side of its part, so a vertical segment at x tells which part is
  // solid: at first 10 for part 1, and 20 for part 2, which hangs on it.
  const auto isHit = [](float x) { return CollideTestSegmentAny({x, 1, 0}, {x, -1, 0}); };
  const ModelEvent mesh{.kind = kEventMesh, .source = 0x40, .part = 2};
  ModelEvent staying = mesh;
  staying.flags = kMeshStays;
  staying.part = 1;
  const AnimatedNode node{.translation = {10, 0, 0}, .children = {{.translation = {10, 0, 0}}}};
  const uint32_t key = Show({{.main = {{node}, 0, 1}, .events = {mesh, staying}}});
  EXPECT_TRUE(isHit(10) && isHit(20));
  ModelSetPartTransform(key, 0, {.translation = Vec3{100, 0, 0}});
  Run(1);
  EXPECT_TRUE(isHit(110) && isHit(120) && !isHit(10));
  // Starting to play takes off the meshes without kMeshStays at once, before any frame runs. That
  // is part 2 here; part 1 stays solid until the model is removed.
  ModelPlayById(key, 0, 1);
  EXPECT_TRUE(isHit(110) && !isHit(120));
  ModelRemove(key);
  EXPECT_FALSE(isHit(110));
}

TEST_F(ModelUpdateTest, ChildrenTakeTurns) {
  constexpr uint32_t kFramesEach = 4;
  const AnimatedNode wheel{
      .flags = kFramesEach << 24 | kNodeClipLoops, .frameCount = 3, .children = {{.children = {{}}}, {}, {}, {}}};
  const uint32_t key = Show({{.main = {{wheel}, 0, 24 * kFrame}}});
  // Gives the only visible one of the first three children, -1 for none, or -2 for more than one.
  // The fourth is beyond frameCount and isn't looked at.
  const auto shown = [key] {
    int child = 0, found = -1;
    for (const ModelRecord* record = ModelFindPart(*ModelFind(key), 1)->firstChild; child < 3; record = record->next) {
      if (!record->isHidden) found = found == -1 ? child : -2;
      ++child;
    }
    return found;
  };
  // Child 0 is expected in frames 1 to 3, child 1 in 5 to 7, child 2 in 9 to 11, and child 0 again
  // from 13 on. The 24 frames make two rounds.
  for (int frame = 0; frame < 24; ++frame) {
    Run(1);
    // Rounding may put a change into either of two frames.
    if (frame % kFramesEach == 0) continue;
    EXPECT_EQ(shown(), frame / int(kFramesEach) % 3) << "frame " << frame;
  }
}

}  // namespace
}  // namespace title
