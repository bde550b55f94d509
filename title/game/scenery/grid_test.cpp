/*
 * Flies over a small set and checks what the player would notice: objects keep their place on the
 * ground, rows fade in, long ways are caught up with, near cells can be hit, and parts are
 * released with their objects. The fixture starts a plain set, and each call of Fly sets one
 * frame's way and runs one frame. Several tests write a number into the model field of the
 * records, which travels with them through the grid and so tells them apart.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <random>
#include <utility>

#include "sample/writers/collision_writer.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/display_object.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"
#include "title/game/scenery/stage_objects_test_util.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

// The player has three columns on either side, one row behind him and four ahead.
constexpr int32_t kColumns = 7, kRows = 6, kPlayerColumn = 3, kPlayerRow = 1;
constexpr float kWidth = 30, kDepth = 20;

class GridTest : public testing::Test {
 protected:
  void SetUp() override {
    TaskSystemInit(nullptr, nullptr);
    GameStateReset();
    ViewSetClipRange(1, 1000);
    StartPlainSet({.cellWidth = kWidth,
                   .cellDepth = kDepth,
                   .columns = kColumns,
                   .rows = kRows,
                   .activeColumns = kColumns,
                   .activeRows = kRows,
                   .playerColumn = kPlayerColumn,
                   .playerRow = kPlayerRow,
                   .speed = 1,
                   .heading = 30,
                   .fades = {{.near = -40, .isOn = true}}});
  }
  void TearDown() override {
    TaskDestroyAll();
    FileLoaderExit();
  }
  static void Fly(const glm::vec3& way) {
    GameStateSetAnchor(FromGlm(way));
    TaskRunFrame();
  }
  /// From the set's own directions to those of the world.
  static glm::vec3 Turned(const glm::vec3& way) {
    // Undoes the turn of StageObjScroll, so a way given along the set's rows arrives there
    // unchanged. The 0 as fourth component makes it a direction.
    return glm::rotate(glm::mat4(1), +CurrentSet().heading, {0, 1, 0}) * glm::vec4(way, 0);
  }
  template <class Visit>
  static void ForEachActive(Visit&& visit) {
    ForEachRecord(CurrentSet(), kColumns, kRows, visit);
  }
};

TEST_F(GridTest, ObjectsStandStillOnTheGroundUntilTheyAreLeftBehind) {
  Fly({0, 0, 0});
  std::vector<glm::vec3> places;  // on the ground, by the numbers that the objects get as their models
  ForEachActive([&](StageObjRecord& record, int32_t, int32_t) {
    record.model = int32_t(places.size());
    places.push_back(ToGlm(record.matrix.Translation()));
  });

  // The generator has its default seed, so each run flies the same way.
  std::mt19937 random;
  std::uniform_real_distribution<float> change(-1, 1);
  glm::vec3 way(0, 0, -4), player(0);
  int cameBack = 0;
  for (int frame = 0; frame < 1000; ++frame) {
    way += glm::vec3(change(random), 0, change(random));
    // With at most 8 along each axis, a frame's way stays under one cell, even when turned by the
    // heading.
    way = glm::clamp(way, -8.f, 8.f);
    Fly(way);
    player += way;
    float nearest = kWidth * kColumns;
    ForEachActive([&](const StageObjRecord& record, int32_t, int32_t) {
      // The matrices are relative to the player, so his summed way has to be added to get a place
      // on the ground.
      const glm::vec3 fromPlayer = ToGlm(record.matrix.Translation()), place = player + fromPlayer;
      glm::vec3& old = places[record.model];
      nearest = std::min(nearest, glm::length(fromPlayer));
      if (glm::distance(place, old) < 0.1f) return;
      EXPECT_TRUE(record.hasEntered) << "object " << record.model << " jumps in frame " << frame;
      // A record that comes in again jumps by the whole grid: 6 * 20 = 120 along the rows or 7 *
      // 30 = 210 across. A shorter jump would be visible.
      EXPECT_GT(glm::distance(place, old), kRows * kDepth - 0.1f);
      old = place;
      ++cameBack;
    });
    // The wrap keeps the player within half a cell of a record, so the distance is at most that to
    // a corner, about 18.
    ASSERT_LT(nearest, glm::length(glm::vec2(kWidth, kDepth) * 0.5f) + 0.1f) << "there is nothing near the player";
  }
  EXPECT_GT(cameBack, 500);
  for (size_t i = 0; i < places.size(); ++i) {
    for (size_t j = 0; j < i; ++j) EXPECT_GT(glm::distance(places[i], places[j]), kDepth - 0.1f) << i << " and " << j;
  }
}

TEST_F(GridTest, RowsComeInUnseen) {
  Fly({0, 0, 0});
  // -1 stands for a record whose level has not been seen yet.
  std::vector<float> levels(kRows * kColumns, -1);
  ForEachActive([&](StageObjRecord& record, int32_t column, int32_t row) { record.model = row * kColumns + column; });
  int cameIn = 0;
  for (int frame = 0; frame < 300; ++frame) {
    Fly(Turned({0, 0, -1}));
    ForEachActive([&](const StageObjRecord& record, int32_t, int32_t row) {
      const float level = record.rowFades[0], old = std::exchange(levels[record.model], level);
      if (row <= kPlayerRow + 1) {
        EXPECT_EQ(level, 1);
      }
      // Small steps are the fade itself. A larger one has to end near 0, as when a record leaves
      // behind the player and comes in at the far end.
      if (old < 0 || std::abs(level - old) < 0.03f) return;
      EXPECT_LT(level, 0.03f) << "it appears in frame " << frame;
      ++cameIn;
    });
  }
  // 300 frames of 1 unit pass 300 / 20 = 15 rows, which makes 105 records.
  EXPECT_EQ(cameIn, 300 / int(kDepth) * kColumns);
}

TEST_F(GridTest, FollowsThePlayerWhoIsFarAheadAlready) {
  Fly({0, 0, 0});
  ForEachActive([](StageObjRecord& record, int32_t column, int32_t row) { record.model = row * kColumns + column; });
  // One column to the side and three rows ahead, with 4 units left over that must remain in the
  // scroll. The record then under the player is number 4 * 7 + 4 = 32.
  const glm::vec3 travel = Turned({kWidth, 0, -3 * kDepth - 4});
  static const PlayerFlight flight{.travelled = {travel.x, 0, travel.z}};
  PlayersSetFlights(flight, flight, 0);
  StageObjScrollByPlayer();
  StageObjSetSlot& slot = CurrentSet();
  EXPECT_EQ(slot.records[kPlayerColumn][kPlayerRow].model, (kPlayerRow + 3) * kColumns + kPlayerColumn + 1);
  EXPECT_NEAR(slot.scroll.z, -4, 1e-3);
  EXPECT_NEAR(slot.scroll.x, 0, 1e-3);
}

TEST_F(GridTest, WhatIsInReachCanBeHit) {
  // All of it is the same floor, as wide as a cell.
  const GameFiles files;
  const float x = kWidth / 2, z = kDepth / 2;
  const std::vector<sample::MeshVertex> floor{
      {.position = {-x, 0, -z}}, {.position = {-x, 0, z}}, {.position = {x, 0, z}}, {.position = {x, 0, -z}}};
  files.Write("data/collide1.bin",
              sample::MakeCollisionFile({{.meshes = {{.vertices = floor, .indices = {0, 1, 2, 0, 2, 3}}}}}));
  files.Write("data/collide7.bin", std::string(4, '\0'));
  CollideSystemInit();
  CollideStageGroupsLoad(0);
  // The files arrive over several ticks, so the loader is run until it is idle.
  do FileLoaderTick();
  while (FileLoaderActivity());
  StageObjSetSlot& slot = CurrentSet();
  slot.solidColumns = 2;
  slot.solidRows = 3;
  ForEachActive([](StageObjRecord& record, int32_t, int32_t) { record.collision = 1 << 6; });
  Fly({0, 0, 0});
  ForEachActive([](const StageObjRecord& record, int32_t column, int32_t row) {
    const Vec3 place = record.matrix.Translation(), up{0, 5, 0};
    // Two solid columns mean one to either side, 2 to 4 here; three solid rows begin at the
    // player's own, 1 to 3.
    const bool isInReach = std::abs(column - kPlayerColumn) < 2 && row >= kPlayerRow && row < kPlayerRow + 3;
    EXPECT_EQ(CollideTestSegmentAny(place + up, place - up), isInReach) << "column " << column << ", row " << row;
  });
  CollideStageGroupsRelease(0);
}

TEST_F(GridTest, PartsLiveAsLongAsTheirObjects) {
  ObjectManagerCreateTask(0);
  const Static<StageObjPartEntry> part;
  const Static<StageObjPartList> parts;
  *parts = {.count = 1, .parts = &part};
  // Static, because a lambda that becomes a plain function pointer can't capture it.
  static int released = 0;
  StageObjSetSlot& slot = CurrentSet();
  // The last row is in the grid but not active: its objects have to be suspended, not released.
  slot.activeRows = kRows - 1;
  ForEachActive([&](StageObjRecord& record, int32_t, int32_t) {
    record.parts = &parts;
    record.partObjects[0] = ObjectAlloc();
    record.partObjects[0]->release = +[](DisplayObject*) { ++released; };
  });
  Fly({0, 0, 0});
  ForEachActive([](const StageObjRecord& record, int32_t, int32_t row) {
    EXPECT_EQ((record.partObjects[0]->flags & kObjectSuspended) != 0, row == kRows - 1) << "row " << row;
  });
  for (int cells = 0; cells < 2; ++cells) Fly(Turned({0, 0, -kDepth}));
  Fly({0, 0, 0});
  // Two rows were left behind, so 14 objects are gone. Ending the task releases the rest, 42 in
  // all.
  EXPECT_EQ(released, 2 * kColumns);
  TaskKill(TaskFindById(TaskId::StageObjects));
  TaskRunFrame();
  TaskRunFrame();
  EXPECT_EQ(released, kRows * kColumns);
}

}  // namespace
}  // namespace title
