/*
 * Puts a list of scenes into an otherwise empty game, has it found and read, and checks that rings
 * of followers are cut while plain chains stay whole.
 */
#include "title/game/cutscenes/scene_table.h"

#include <gtest/gtest.h>

#include <utility>

#include "title/engine/found/empty_game_test_util.h"

namespace title {
namespace {

using SceneTableTest = EmptyGame;

/// Without that they would play for ever.
TEST_F(SceneTableTest, ScenesThatFollowEachOtherComeToAnEnd) {
  constexpr uint32_t kTable = 0x8258B000, kName = 0x82590000;
  Load();
  Put(kName, "data/scene.bin");
  auto* const rows = static_cast<SceneRowRecord*>(HostPointer(kTable));
  // Every row is a valid one with a file, as the search checks them all.
  for (int i = 0; i < kSceneLimit; ++i) rows[i] = {kSceneInFile, 0, Ptr<const void>::At(kName), nullptr, 0};
  // A ring of 24, 25 and 26 entered from 5, a scene that follows itself, and a plain pair.
  const std::pair<int, int> followers[] = {{5, 24}, {24, 25}, {25, 26}, {26, 24}, {30, 30}, {31, 59}};
  for (const auto& [scene, next] : followers) rows[scene].next = uint32_t(next);

  SceneRowsRead();
  EXPECT_STREQ(sceneRows[24].file, "data/scene.bin");
  EXPECT_EQ(sceneRows[5].next, 24);
  EXPECT_EQ(sceneRows[31].next, 59);
  EXPECT_EQ(sceneRows[30].next, 0);
  // The chain is 5, 24, 25, 26: four steps use up `left`, and a fifth would fail.
  for (int scene = 5, left = 4; scene; scene = sceneRows[scene].next) ASSERT_GT(left--, 0);
}

}  // namespace
}  // namespace title
