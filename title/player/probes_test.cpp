/*
 * Checks where PlayerCollideMove lets the player end in a room of one floor and one wall. The
 * fixture writes the room to a collision file, loads it and sets the player's clearances; Move
 * then runs one step from a given start. The tests compare the returned end and read the contact's
 * details from player_, which the next Move may change.
 */
#include <gtest/gtest.h>

#include "sample/collision_writer.h"
#include "title/core/file_loader.h"
#include "title/core/game_files_test_util.h"
#include "title/effects/collision.h"
#include "title/player/player_steps.h"

namespace title {
namespace {

constexpr float kRoom = 4;  ///< that the aircraft wants on all sides

/// A floor, and a wall across the right half of it.
class ProbesTest : public testing::Test {
 protected:
  ProbesTest() {
    sample::Mesh mesh;
    // Indices count within the whole mesh, so a quad adds the number of vertices before it: the
    // wall's are 4, 5, 6 and 4, 6, 7.
    const auto add = [&mesh](std::initializer_list<Vec3> corners) {
      const auto first = static_cast<uint16_t>(mesh.vertices.size());
      for (const Vec3& corner : corners) mesh.vertices.push_back({.position = corner});
      for (const int i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(static_cast<uint16_t>(first + i));
    };
    add({{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}});
    add({{0, 0, -20}, {50, 0, -20}, {50, 60, -20}, {0, 60, -20}});
    files_.Write("data/collide7.bin", sample::MakeCollisionFile({{"room", {}, {mesh}}}));
    // The file must be written by now. The mesh is added only after the loader has been ticked
    // until the group isn't busy.
    CollideSystemInit();
    while (CollideCommonGroupBusy()) FileLoaderTick();
    constexpr uint32_t kRoomMesh = 7 << 6;
    CollideMeshAdd(kRoomMesh, kCollideScenery, false);

    player_.flight.separationRadius = player_.flight.separationHeight = kRoom;
    player_.flight.cruiseSpeed = 5;
    player_.flight.climbGain = 0.5f;
  }

  struct Result {
    bool isTouched;
    Vec3 end;
  };
  Result Move(const Vec3& start, const Vec3& way, const Vec3* guide = nullptr) {
    // Or a contact flag from the case before would still be there.
    player_.flags = 0;
    player_.position = start;
    Vec3 move = way;
    const bool isTouched = PlayerCollideMove(player_, start, move, guide, 1);
    return {isTouched, start + move};
  }

  const GameFiles files_;
  PlayerRecord player_{};
};

TEST_F(ProbesTest, MovesEndClearOfWhatIsInTheWay) {
  // The floor case wants y = 5 - 3 = 2 and is lifted to 4. The long move wants z = -42, well
  // behind the wall, so a look at the end alone would miss the wall.
  const struct {
    const char* what;
    Vec3 start, way, end;
    bool isTouched;
  } cases[] = {
      {"nothing near", {-20, 20, 0}, {1, -2, -5}, {-19, 18, -5}, false},
      {"the floor", {-20, 5, 0}, {0, -3, -5}, {-20, kRoom, -5}, true},
      {"the wall", {20, 20, -12}, {0, 0, -7}, {20, 20, -20 + kRoom}, true},
      {"through the wall and out on its other side", {20, 20, -12}, {0, 0, -30}, {20, 20, -20 + kRoom}, true},
      {"along the wall", {20, 20, -15}, {5, 0, -5}, {25, 20, -20 + kRoom}, true},
      {"into the corner", {20, 5, -15}, {0, -3, -3}, {20, kRoom, -20 + kRoom}, true},
      {"past the wall's edge", {-8, 20, -15}, {0, 0, -9}, {-8, 20, -24}, false},
  };
  for (const auto& [what, start, way, end, isTouched] : cases) {
    const Result result = Move(start, way);
    EXPECT_EQ(result.isTouched, isTouched) << what;
    EXPECT_EQ((player_.flags & kPlayerFaceContact) != 0, isTouched) << what;
    EXPECT_LT(Length(result.end - end), 0.05f)
        << what << ": " << result.end.x << " " << result.end.y << " " << result.end.z;
  }
}

TEST_F(ProbesTest, TellsWhereItTouched) {
  // Wants z = -19: the wall at -20 is 1 further on, and ending at -16 takes a correction of 3.
  Move({20, 20, -12}, {0, 0, -7});
  EXPECT_LT(Length(player_.contactPoint - Vec3{20, 20, -20}), 0.01f);
  EXPECT_LT(Length(player_.contactOffset - Vec3{0, 0, -1}), 0.01f) << "from where it wanted to be";
  EXPECT_LT(Length(player_.surfaceNormal - Vec3{0, 0, 1}), 0.01f);
  EXPECT_LT(Length(player_.collisionCorrection - Vec3{0, 0, 3}), 0.01f);
}

TEST_F(ProbesTest, TurnsToTheGuideWhileItTouches) {
  const Vec3 left{0, 20, -40};
  // The step should go about cruiseSpeed or more towards the guide's x: 20 - 5 = 15.
  EXPECT_LT(Move({20, 20, -12}, {0, 0, -7}, &left).end.x, 20 - player_.flight.cruiseSpeed + 0.1f);
  EXPECT_EQ(Move({20, 20, 10}, {0, 0, -5}, &left).end, (Vec3{20, 20, 5})) << "not in the open";
}

}  // namespace
}  // namespace title
