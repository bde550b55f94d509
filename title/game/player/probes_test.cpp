/*
 * Checks how moves are bent by walls and floors, on collision meshes that the tests build and
 * write to a file themselves. ProbesTest sends single moves through PlayerCollideMove in a small
 * room and compares where they end. WallTest flies the player under control for many frames along
 * a rough wall that is shifted past him. Both write the file first, then start the collision
 * system and tick the file loader until the common group is ready, and add the mesh last.
 */
#include <gtest/gtest.h>

#include <array>
#include <cmath>

#include "sample/writers/collision_writer.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/collision.h"
#include "title/game/player/player_steps.h"
#include "title/game/player/player_tables.h"
#include "title/game/player/player_test_util.h"
#include "title/game/scenery/stage_paths_test_util.h"

namespace title {
namespace {

constexpr float kRoom = 4;  ///< that the aircraft wants on all sides

/// A floor, and a wall across the right half of it.
class ProbesTest : public testing::Test {
 protected:
  ProbesTest() {
    sample::Mesh mesh;
    // Adds a rectangle as two triangles that share the diagonal from corner 0 to corner 2, so it
    // needs four corners in order around the edge. Indices count from the vertices already there:
    // the second rectangle uses 4 to 7.
    const auto add = [&mesh](std::initializer_list<Vec3> corners) {
      const auto first = static_cast<uint16_t>(mesh.vertices.size());
      for (const Vec3& corner : corners) mesh.vertices.push_back({.position = corner});
      for (const int i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(static_cast<uint16_t>(first + i));
    };
    // The order of the corners decides which way a face looks: by the right-hand rule the floor
    // looks up and the wall towards positive z, where the moves come from.
    add({{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}});
    add({{0, 0, -20}, {50, 0, -20}, {50, 60, -20}, {0, 60, -20}});
    files_.Write("data/collide7.bin", sample::MakeCollisionFile({{"room", {}, {mesh}}}));
    CollideSystemInit();
    while (CollideCommonGroupBusy()) FileLoaderTick();
    // That is 448: the 7 of the file's name above six low bits, which are 0 for its single mesh.
    constexpr uint32_t kRoomMesh = 7 << 6;
    room_ = CollideMeshAdd(kRoomMesh, kCollideScenery, false);

    // Radius and height are equal, so the same clearance is expected above the floor and in front
    // of the wall. The actor kind stays 0, so nothing is taken off the radius.
    player_.flight.separationRadius = player_.flight.separationHeight = kRoom;
    player_.flight.cruiseSpeed = 5;
    player_.flight.climbGain = 0.5f;
  }
  ~ProbesTest() { CollideMeshRemove(room_); }

  struct Result {
    bool isTouched;
    Vec3 end;
  };
  Result Move(const Vec3& start, const Vec3& way, const Vec3* guide = nullptr) {
    // PlayerCollideMove sets the collision flags without clearing them, so a touch from an earlier
    // case would be reported again.
    player_.flags = 0;
    // Steering measures how far aside the guide lies from the record's position, not from the
    // start that is passed in.
    player_.position = start;
    Vec3 move = way;
    const bool isTouched = PlayerCollideMove(player_, start, move, guide, 1);
    return {isTouched, start + move};
  }

  const GameFiles files_;
  PlayerRecord player_{};

 private:
  int32_t room_;
};

TEST_F(ProbesTest, MovesEndClearOfWhatIsInTheWay) {
  // The floor case wants to end 2 above the floor and is lifted to 4. The move through the wall
  // ends at z -42, well clear of it, so the way back to the start has to reveal the wall. The last
  // case passes 8 beside the wall's edge, which is more than the radius.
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
  // The move wants to reach z -19, one short of the wall at -20, hence the offset of -1. It ends
  // at -16, so a way of -7 becomes -4 and the correction is 3.
  Move({20, 20, -12}, {0, 0, -7});
  EXPECT_LT(Length(player_.contactPoint - Vec3{20, 20, -20}), 0.01f);
  EXPECT_LT(Length(player_.contactOffset - Vec3{0, 0, -1}), 0.01f) << "from where it wanted to be";
  EXPECT_LT(Length(player_.surfaceNormal - Vec3{0, 0, 1}), 0.01f);
  EXPECT_LT(Length(player_.collisionCorrection - Vec3{0, 0, 3}), 0.01f);
}

TEST_F(ProbesTest, TurnsToTheGuideWhileItTouches) {
  const Vec3 left{0, 20, -40};
  // The guide is 20 to the left, so the first push also takes him 5 that way, to x 15.
  EXPECT_LT(Move({20, 20, -12}, {0, 0, -7}, &left).end.x, 20 - player_.flight.cruiseSpeed + 0.1f);
  // Exact equality holds here because a move that touches nothing is not steered at all.
  EXPECT_EQ(Move({20, 20, 10}, {0, 0, -5}, &left).end, (Vec3{20, 20, 5})) << "not in the open";
}

/// A rough wall along the stage's path.
class WallTest : public PlayerTest {
 protected:
  static constexpr float kHeight = 60, kLength = 6000;

  ~WallTest() { CollideMeshRemove(wall_); }

  // Lays pieces of 50 whose distance from the path swings between 70 and 74. A piece ends where
  // the next one begins: the first goes from 70 to 74, the second from 74 to 70, so there is no
  // gap to slip through.
  void Build(float side) {
    constexpr float kPiece = 50, kFromPath = 70, kRough = 4, kTop = 300;
    sample::Mesh wall;
    int pieces = 0;
    for (float z = kPiece; z > -kLength; z -= kPiece, ++pieces) {
      const float from = side * (kFromPath + kRough * (pieces % 2)),
                  to = side * (kFromPath + kRough * (1 - pieces % 2));
      const auto first = static_cast<uint16_t>(wall.vertices.size());
      for (const Vec3& corner : {Vec3{from, 0, z}, {to, 0, z - kPiece}, {to, kTop, z - kPiece}, {from, kTop, z}}) {
        wall.vertices.push_back({.position = corner});
      }
      // On the right side the triangles run the other way round, so that either wall faces the
      // path.
      for (const int i : side < 0 ? std::array{0, 1, 2, 0, 2, 3} : std::array{0, 2, 1, 0, 3, 2}) {
        wall.indices.push_back(static_cast<uint16_t>(first + i));
      }
    }
    files_.Write("data/collide7.bin", sample::MakeCollisionFile({{"wall", {}, {wall}}}));
    CollideSystemInit();
    while (CollideCommonGroupBusy()) FileLoaderTick();
    wall_ = CollideMeshAdd(7 << 6, kCollideScenery, false);

    // Takes the flight's numbers from aircraftChoice, so the test has to choose the aircraft
    // before Build. It also sets the mode, which is why Flies is set after it.
    PlayerStageSetup(player_);
    player_.mode = PlayerMode::Flies;
    player_.position = {0, kHeight, 0};
    player_.travelled = player_.position;
  }
  /// The stage moves past him.
  void Fly(TestPaths& paths) {
    // Cleared for each frame, so that the flags tell of this frame's touch alone.
    player_.flags &= ~(kPlayerCollided | kPlayerFaceContact);
    PlayerFlyUnderControl(player_);
    player_.travelled += Vec3{player_.move.x, 0, player_.move.z};
    player_.travelled.y = player_.position.y;
    paths.Scroll(player_.travelled);
    Matrix place = Matrix::Identity();
    // The wall is shifted back by what he has travelled in x and z. Height is left out, because
    // his position carries it.
    MatrixApplyTranslate(place, {-player_.travelled.x, 0, -player_.travelled.z});
    CollideMeshSetMatrix(wall_, place);
  }

  const GameFiles files_;
  int32_t wall_ = 0;
};

TEST_F(WallTest, SlidesAlongItWhileTheStickPressesHimAgainstIt) {
  // Two rounds for each aircraft: i of 3 is aircraft 1 on the right side.
  for (int32_t i = 0; i < 2 * kAircraftCount; ++i) {
    const float side = i % 2 ? 1 : -1;
    player_.aircraftChoice = i / 2;
    SCOPED_TRACE(testing::Message() << "aircraft " << i / 2 << " on side " << side);
    Build(side);
    TestPaths paths({TestPaths::Line{{0, kHeight, 0}, {0, kHeight, -kLength}}});
    player_.controlLateral = side;
    int frames = 0;
    for (; !(player_.flags & kPlayerCollided) && frames < 100; ++frames) Fly(paths);
    ASSERT_LT(frames, 100) << "he never gets there";

    const float speed = player_.flight.cruiseSpeed, radius = player_.flight.separationRadius;
    int touches = 0;
    for (frames = 0; frames < 180; ++frames) {
      const Vec3 last = player_.move;
      Fly(paths);
      touches += (player_.flags & kPlayerCollided) != 0;
      // A fifth of the radius is allowed as slack: with a radius of 5, a sphere of 4 must be clear
      // of the wall.
      ASSERT_FALSE(CollideTestSphere(player_.position, 0.8f * radius)) << "in the wall after " << frames;
      ASSERT_LT(std::abs(player_.move.x), 0.5f * speed) << frames;
      // The first of these frames is left out, since the move before it is the one that met the
      // wall.
      if (frames > 0) {  // the wall has stopped him
        ASSERT_LT(std::abs(player_.move.x - last.x), 0.5f * speed) << frames;
      }
      ASSERT_LT(player_.move.z, -0.8f * speed) << frames;
      // The wider sphere has to reach the wall, so he may not be thrown far off it while the stick
      // still presses him there.
      ASSERT_TRUE(CollideTestSphere(player_.position, radius + 15)) << "away from it after " << frames;
    }
    // Between 6 and 59 of the 180 frames may touch: he keeps meeting the wall, but does not scrape
    // along it without a pause.
    EXPECT_GT(touches, 5);
    EXPECT_LT(touches, 60) << "each costs him some of his shield";
  }
}

}  // namespace
}  // namespace title
