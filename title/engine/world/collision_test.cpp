/*
 * Checks the collision calls from loading a file to reading what was hit. Most tests use a small
 * room that is written to a file and loaded as stage set 0, so that expected places can be worked
 * out by hand. The order of calls matters throughout: groups are loaded before meshes are added,
 * and the last hit is read before another test replaces it. One test damages files and runs the
 * mesh tests on what is still accepted. The last one compares random ways and spheres in the
 * sample game's meshes with a slower reference in double precision.
 */
#include "title/engine/world/collision.h"

#include <limits>
#include <random>

#include "runtime/app/filesystem.h"
#include "sample/stages/collisions.h"
#include "sample/writers/collision_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/world/collision_tests.h"

namespace title {
namespace {

// Ticks at least once, so that a load that was just asked for gets a turn before the activity is
// looked at.
void FinishLoading() {
  do FileLoaderTick();
  while (FileLoaderActivity());
}

/// A floor of 10 by 10 metres, a wall at its right side and a curtain that nothing hits.
class Room {
 public:
  Room() {
    FileWriter file;
    // The table goes in first, because CollideFileConvert begins with the list of blocks at the
    // file's start. The null ends that list after one mesh.
    Vector<Ptr<CollideBlock>> table{&block_, nullptr};
    file.Add(table);
    file.Add(block_);
    file.Add(info_);
    file.Add(vertices_);
    file.Add(normals_);
    file.Add(distances_);
    file.Add(faces_);
    file.Add(cells_);
    file.Add(list_);
    files_.Write("data/collide1.bin", file.Finish());
    // Four zero bytes are a single null pointer: a table that ends at once, so this file has no
    // meshes.
    files_.Write("data/collide7.bin", std::string(4, '\0'));
    CollideSystemInit();
    Load();
  }

  // Group 1, mesh 0: 0x40 shifted right by 6 is 1, which belongs to collide1.bin.
  static constexpr uint32_t kSource = 0x40;
  enum Faces { kFloor, kWall, kCurtain };
  // The lowest bit makes the face solid. The highest makes the flags negative when they are read
  // as 16 signed bits, -32767, which shows how the attribute is widened.
  enum Flags : uint16_t { kWater = 0x8001 };

  void Load() {
    CollideStageGroupsLoad(0);
    FinishLoading();
  }
  void Release() { CollideStageGroupsRelease(0); }

 private:
  using FileWriter = sample::FileWriter;

  GameFiles files_;
  // The members' order matters: cells_ takes its pointer from list_, and block_ takes pointers
  // from the members above it, so it has to be initialized last.
  Vector<Vec3> vertices_{{-5, 0, -5}, {-5, 0, 5}, {5, 0, 5}, {5, 0, -5}, {5, 8, -5}, {5, 8, 5}},
      normals_{{0, 1, 0}, {-1, 0, 0}, {0, 0, 1}};
  // The wall's plane is at -5, not 5, since its normal points to -x: (-1, 0, 0) times a corner at
  // x = 5 gives -5.
  Vector<f32> distances_{0, -5};
  Vector<CollideFace> faces_{
      {kWater, 0, 0, 0, {0, 1, 2, 3}}, {kFaceIsSolid, 0, 1, 1, {3, 2, 5, 4}}, {0x2, 0, 2, 0, {0, 3, 4, 0}}};
  Vector<s16> list_{kFloor, kWall, kCurtain, -1};
  Vector<Ptr<s16>> cells_{list_.data()};
  CollideInfo info_{.faceCount = 3};
  CollideBlock block_{vertices_.data(), normals_.data(), distances_.data(), faces_.data(), nullptr,
                      cells_.data(),    &info_};
};

TEST(Collision, WaysHitWhatTheyEnterFromTheFront) {
  Room room;
  CollideMeshAdd(Room::kSource, kCollideScenery, false);
  // The way to behindCurtain crosses z = -5 at x = 1 and height 4. The curtain reaches up to 4.8
  // there, so the way does pass through it, and just the missing solid bit lets it through.
  const Vec3 above{1, 4, 2}, below{1, -4, 2}, behindWall{9, 4, 2}, behindCurtain{1, 4, -9};
  // The end comes first in this call. The start is 4 above the floor and the end 4 below, so the
  // hit lies at 4 / (4 + 4), half of the way.
  EXPECT_EQ(CollideTestSegment(below, above), (Vec3{1, 0, 2}));
  EXPECT_EQ(CollideGetLastHitPoint(), (Vec3{1, 0, 2}));
  EXPECT_EQ(CollideGetLastHitNormal(), (Vec3{0, 1, 0}));
  // The same flags come back in two forms: with their sign here, and as plain unsigned bits when
  // they are asked for by code.
  EXPECT_EQ(CollideGetLastHitAttr(), static_cast<int16_t>(Room::kWater));
  EXPECT_EQ(CollideHitCodeAttr(CollideGetLastHitCode()), Room::kWater);
  EXPECT_EQ(CollideTestSegment(behindWall, above), (Vec3{5, 4, 2}));
  EXPECT_EQ(CollideGroundHeight(above), 0);
  // From below the floor there is no ground, because the way down starts behind the face.
  EXPECT_LT(CollideGroundHeight(below), -100000);

  EXPECT_FALSE(CollideTestSegment(above, below));
  // A miss has to clear what earlier hits left, or callers would read a stale face.
  EXPECT_FALSE(CollideGetLastHitPoint() || CollideGetLastHitNormal() || CollideGetLastHitAttr() ||
               CollideGetLastHitCode());
  // Unlike the search for the nearest hit, this one counts faces from both sides.
  EXPECT_TRUE(CollideTestSegmentAny(below, above)) << "from behind";
  EXPECT_FALSE(CollideTestSegmentAny(above, behindCurtain));
}

TEST(Collision, SpheresArePushedOutOfWhatTheyTouch) {
  Room room;
  const int32_t id = CollideMeshAdd(Room::kSource, kCollideScenery, false);
  // Stands for "no result" in the table of cases, as a result can't be there.
  constexpr Vec3 kNowhere{-99, 0, 0};
  const struct {
    const char* what;
    // With a radius of 2, a height of exactly 2 is no touch. In the corner the floor first lifts
    // the center from (4, 1, 0) to height 2, then the wall moves it to x = 3; pushed aside, just
    // the wall acts. Beside the floor's edge the center is 1 away from (-5, 0, 0), so that
    // distance is doubled to (-6.2, 1.6, 0). At z = 5.1 it is past the edge's end, and corners
    // alone don't count, though one is nearer than 2.
    Vec3 center, pushed, pushedAside;
  } kCases[] = {
      {"above the floor", {0, 1, 0}, {0, 2, 0}, kNowhere},
      {"just out of reach", {0, 2, 0}, kNowhere, kNowhere},
      {"below the floor", {0, -1, 0}, kNowhere, kNowhere},
      {"before the wall", {4, 4, 0}, {3, 4, 0}, {3, 4, 0}},
      {"in the corner", {4, 1, 0}, {3, 2, 0}, {3, 1, 0}},
      {"beside the floor's edge", {-5.6f, 0.8f, 0}, {-6.2f, 1.6f, 0}, kNowhere},
      {"beside the floor's corner", {-5.6f, 0.8f, 5.1f}, kNowhere, kNowhere},
      {"above the wall's edge", {4, 8.5f, 0}, {3.211146f, 8.894427f, 0}, {3.211146f, 8.5f, 0}},
  };
  const struct {
    Vec3 offset;
    // Scale and offset are the same for mesh, center and radius, so the results have to agree once
    // they are brought back to the mesh's own coordinates.
    float scale;
  } kPlaces[] = {{{0, 0, 0}, 1}, {{100, 20, -300}, 1}, {{100, 20, -300}, 4}};
  for (const auto& [offset, scale] : kPlaces) {
    Matrix world = Matrix::Identity();
    for (int axis = 0; axis < 3; ++axis) {
      world[axis][axis] = scale;
      // The last column holds the offset.
      world[axis][3] = offset[axis];
    }
    CollideMeshSetMatrix(id, world);
    for (const auto& [what, center, pushed, pushedAside] : kCases) {
      SCOPED_TRACE(what);
      const auto expect = [&](const std::optional<Vec3>& place, const Vec3& expected) {
        ASSERT_EQ(place.has_value(), !(expected == kNowhere));
        if (place) ExpectNear((*place - offset) * (1 / scale), ToGlm(expected));
      };
      const Vec3 place = center * scale + offset;
      expect(CollideSpherePush(place, 2 * scale), pushed);
      expect(CollideCirclePush(place, 2 * scale), pushedAside);
      // The test and the push to all sides have to agree on whether there is a touch. The push
      // aside may find nothing where they do, as above a floor.
      EXPECT_EQ(CollideTestSphere(place, 2 * scale), !(pushed == kNowhere));
    }
  }
}

TEST(Collision, MeshesComeAndGo) {
  Room room;
  const Vec3 above{0, 3, 0}, below{0, -3, 0};
  const auto isHit = [&] { return CollideTestSegmentAny(above, below); };
  EXPECT_EQ(CollideMeshAdd(Room::kSource + 1, kCollideScenery, false), 0) << "the file has no such mesh";
  EXPECT_EQ(CollideMeshAdd(0x80, kCollideScenery, false), 0) << "a file that isn't loaded";
  // 0x80 is group 2 and 0x3C0 is group 15, the highest that four bits can name.
  EXPECT_EQ(CollideMeshAdd(0x3C0, kCollideScenery, false), 0) << "there is no such file";

  // Actors are off until a mask asks for them, so the mesh is there but isn't hit.
  const int32_t actor = CollideMeshAdd(Room::kSource, kCollideActors, false);
  EXPECT_FALSE(isHit());
  CollideEnableByMask(kCollideActors);
  EXPECT_TRUE(isHit());
  CollideEnableByMask(kCollideScenery);
  EXPECT_FALSE(isHit());
  CollideEnableByMask(kCollideActors);
  EXPECT_TRUE(isHit());
  // Read right after a hit while the actor is the sole mesh, so the code names one of its faces.
  const uint32_t code = CollideGetLastHitCode();
  // Fills the places that are left until the id is 0. Meshes at odd places in this list are added
  // as owned, those at even places aren't.
  std::vector<int32_t> ids;
  while (const int32_t id = CollideMeshAdd(Room::kSource, kCollideScenery, ids.size() % 2)) ids.push_back(id);
  // The actor holds one of the 64 places.
  EXPECT_EQ(ids.size(), 63u);
  EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 63u);

  CollideMeshRemove(actor);
  EXPECT_FALSE(CollideHitCodeNormal(code) || CollideHitCodeAttr(code));
  // The last mask named actors, and the actor is gone. The scenery that was added after that call
  // is still expected to be hit.
  EXPECT_TRUE(isHit());
  // With 63 places taken, the actor's old one is the sole choice. The new actor starts switched
  // off, whatever was enabled for the old one.
  EXPECT_EQ(CollideMeshAdd(Room::kSource, kCollideActors, false), actor) << "the number is free again";
  // This choice holds for one test: the next finds nothing, and the one after that sees the
  // scenery again.
  CollideSetGlobalWord(actor);
  EXPECT_FALSE(isHit()) << "only the actor counts, which is off";
  EXPECT_TRUE(isHit()) << "all count again";
  // Takes the 31 at odd places, and the loop below the 32 at even ones. What remains is the actor,
  // which is off.
  CollideMeshRemoveOwned();
  for (size_t i = 0; i < ids.size(); i += 2) CollideMeshRemove(ids[i]);
  EXPECT_FALSE(isHit());
}

TEST(Collision, FilesStayAsLongAsSomebodyWantsThem) {
  Room room;
  const auto canAdd = [] {
    const int32_t id = CollideMeshAdd(Room::kSource, kCollideScenery, false);
    // The id may be 0 here, so removing has to accept it.
    CollideMeshRemove(id);
    return id != 0;
  };
  const uint32_t loaded = MemHeapStats(kHeapMain).usedBytes;
  // This set needs group 1 too, so the group outlives the first release. The second release names
  // set 0 again and still ends the hold of set 27: holds are counted for the group, whoever asked.
  CollideStageGroupsLoad(27);
  CollideStageGroupsRelease(0);
  EXPECT_TRUE(canAdd());
  CollideStageGroupsRelease(0);
  EXPECT_FALSE(canAdd());
  const uint32_t released = MemHeapStats(kHeapMain).usedBytes;
  EXPECT_LT(released, loaded);

  CollideStageGroupsLoad(0);
  // One tick gets the load under way without finishing it, so the release meets a file that is
  // still on its way. Memory has to fall back to the same level afterwards.
  FileLoaderTick();
  CollideStageGroupsRelease(0);  // while it is being loaded
  FinishLoading();
  EXPECT_EQ(MemHeapStats(kHeapMain).usedBytes, released);
  CollideStageGroupsLoad(0);
  FileLoaderTick();
  CollideStageGroupsRelease(0);
  // Wanted again before the dropped load has ended: the file has to arrive after all.
  CollideStageGroupsLoad(0);
  FinishLoading();
  EXPECT_TRUE(canAdd());
}

TEST(Collision, MeshesOutliveTheirFiles) {
  Room room;
  // A way straight down at x. The floor reaches 5 to both sides, so meshes that stand 100 apart
  // can't be mistaken for each other.
  const auto isHit = [](float x) { return CollideTestSegmentAny({x, 3, 0}, {x, -3, 0}); };
  const auto place = [](int32_t id, float x) {
    Matrix world = Matrix::Identity();
    world[0][3] = x;
    CollideMeshSetMatrix(id, world);
  };
  const int32_t model = CollideMeshAdd(Room::kSource, kCollideScenery, false);
  EXPECT_TRUE(isHit(0));
  const uint32_t code = CollideGetLastHitCode();
  room.Release();
  // The mesh keeps its id without its file, but it isn't hit, and codes of its faces give nothing.
  EXPECT_FALSE(isHit(0) || CollideHitCodeNormal(code) || CollideHitCodeAttr(code));
  // The matrix is set while the file is gone, and has to be in force when it returns.
  place(model, 100);

  room.Load();
  EXPECT_TRUE(isHit(100)) << "its file is there again";
  const int32_t scenery = CollideMeshAdd(Room::kSource, kCollideScenery, true);
  // The model held its number all the while, so the new mesh must get another.
  EXPECT_NE(scenery, model);
  place(model, 200);
  EXPECT_TRUE(isHit(0) && isHit(200) && !isHit(100));
  CollideMeshRemove(model);
  EXPECT_TRUE(isHit(0) && !isHit(200));
}

TEST(Collision, DamagedFilesAreRefused) {
  const std::vector<sample::MeshVertex> corners{{{0, 0, 0}}, {{4, 0, 0}}, {{0, 3, 0}}, {{0, 0, 5}}};
  const sample::Model pyramid{"pyramid", {}, {{0, corners, {0, 2, 1, 0, 1, 3, 0, 3, 2, 1, 2, 3}}}};
  std::optional<Vector<CollideShape>> shapes;
  // The first function says whether a damaged file was accepted, the second uses its shapes.
  // Results don't matter there: the walks through cells and faces just have to end without leaving
  // the data.
  ExpectSurvivesDamage(
      sample::MakeCollisionFile({pyramid, pyramid}),
      [&](LoadedFile& file) { return (shapes = CollideFileConvert(file)).has_value(); },
      [&](void*) {
        for (const CollideShape& shape : *shapes) {
          // Made anew for each shape, because the two pushes move it.
          Vec3 center{1, 1, 1};
          CollideSegmentNearestMesh(*shape.block, {-1, -2, -3}, {9, 8, 7});
          CollideSegmentAnyMesh(*shape.block, {9, 1, 2}, {-9, 1, 1});
          CollideSphereAnyMesh(*shape.block, center, 2);
          CollideSpherePushMesh(*shape.block, center, 5);
          CollideCirclePushMesh(*shape.block, center, 5);
        }
      });
}

/// Looks at every triangle of the sample's meshes, in the world and with twice the digits. What is nearer to a border
/// than the title's numbers can tell may count or not: so there are two answers, and the title's lies between them.
class EveryTriangle {
 public:
  // For distances `possible` is the smaller number and `certain` the larger; for touches it is the
  // other way round.
  struct Answer {
    double certain, possible;
  };

  /// How far the first hit is away; infinite when there is none.
  Answer Segment(const glm::dvec3& from, const glm::dvec3& to) const {
    constexpr double kNone = std::numeric_limits<double>::infinity();
    Answer answer{kNone, kNone};
    for (const Triangle& triangle : triangles_) {
      const double height = triangle.Height(from), depth = -triangle.Height(to);
      // Leaves out what starts behind the plane or ends before it by more than the slack, and ways
      // nearly parallel to it, which would make the division below meaningless.
      if (height < -kSlack || depth < -kSlack || height + depth < 1e-9) continue;
      const glm::dvec3 way = to - from;
      const double part = height / (height + depth), inside = triangle.Inside(from + way * part);
      const double distance = part * glm::length(way);
      // An error in height grows along a flat way: with a slack of 0.01, a way 10 long that sinks
      // by 2 is in doubt by 0.05.
      const double doubt = kSlack * glm::length(way) / (height + depth);
      if (inside > -kSlack - doubt) answer.possible = std::min(answer.possible, distance - doubt);
      // Certain hits need a margin on each count, so a hit near a border can be possible without
      // being certain.
      if (inside > kSlack + doubt && height > kSlack && depth > kSlack) {
        answer.certain = std::min(answer.certain, distance + doubt);
      }
    }
    return answer;
  }

  /// Whether a sphere touches one: 1 or 0.
  Answer Sphere(const glm::dvec3& center, double radius) const {
    Answer answer{0, 0};
    for (const Triangle& triangle : triangles_) {
      if (triangle.Touches(center, radius, kSlack)) answer.possible = 1;
      if (triangle.Touches(center, radius, -kSlack)) answer.certain = 1;
    }
    return answer;
  }

  void Add(const CollideBlock& block, const glm::dmat4& world) {
    // Takes three corners of a face and doesn't look at its flags, so the meshes have to consist
    // of solid triangles. The normal is worked out from the placed corners, not taken from the
    // file, which makes it a check on the file's normals too.
    for (int32_t i = 0; i < block.info->faceCount; ++i) {
      Triangle triangle;
      for (int corner = 0; corner < 3; ++corner) {
        triangle.corners[corner] = world * glm::dvec4(ToGlm(block.vertices[block.faces[i].corners[corner]]), 1);
      }
      triangle.normal = glm::normalize(glm::cross(triangle.Edge(0), triangle.Edge(1)));
      triangles_.push_back(triangle);
    }
  }
  /// A place on one of them.
  template <class Random>
  glm::dvec3 Choose(Random& random) const {
    const Triangle& triangle = triangles_[random() % triangles_.size()];
    return (triangle.corners[0] + triangle.corners[1] + triangle.corners[2]) / 3.;
  }

 private:
  static constexpr double kSlack = 0.01;

  struct Triangle {
    glm::dvec3 corners[3], normal;

    glm::dvec3 Edge(int number) const { return corners[(number + 1) % 3] - corners[number]; }
    double Height(const glm::dvec3& point) const { return glm::dot(normal, point - corners[0]); }
    /// How far a point lies within the edges.
    double Inside(const glm::dvec3& point) const {
      double least = std::numeric_limits<double>::infinity();
      for (int i = 0; i < 3; ++i) {
        // The corners run counter-clockwise, so this points into the triangle. The least of the
        // three distances is negative outside.
        const glm::dvec3 inwards = glm::normalize(glm::cross(normal, Edge(i)));
        least = std::min(least, glm::dot(inwards, point - corners[i]));
      }
      return least;
    }
    // Follows the rules of TouchFace: front side, nearer than the radius, over the face or beside
    // an edge, but not by a corner alone. A positive slack widens the limits and a negative one
    // narrows them.
    bool Touches(const glm::dvec3& center, double radius, double slack) const {
      const double height = Height(center);
      if (height < -slack || height >= radius + slack) return false;
      if (Inside(center) >= -slack) return true;
      for (int i = 0; i < 3; ++i) {
        const double part = glm::dot(center - corners[i], Edge(i)) / glm::dot(Edge(i), Edge(i));
        // The slack as a share of the edge: 0.01 on an edge 2 long is 0.005.
        const double margin = slack / glm::length(Edge(i));
        if (part < -margin || part > 1 + margin) continue;
        if (glm::distance(center, corners[i] + Edge(i) * part) < radius + slack) return true;
      }
      return false;
    }
  };
  std::vector<Triangle> triangles_;
};

TEST(Collision, AgreesWithEveryTriangleOfTheSampleGame) {
  const auto game = rex::filesystem::GetExecutableFolder().parent_path() / "sample/original";
  console::MountRoot("game", game, false);
  CollideSystemInit();
  CollideStageGroupsLoad(0);
  FinishLoading();
  const auto read = [&](const char* name) {
    const std::vector<uint8_t> bytes = rex::filesystem::ReadFile(game / "data" / name);
    return std::make_unique<LoadedBytes>(std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
  };
  // The reference reads the files on its own. These bytes have to outlive the shapes, which point
  // into them.
  const auto land = read("collide1.bin"), common = read("collide7.bin");
  LoadedFile landFile("land", land->Data(), land->Size()), commonFile("common", common->Data(), common->Size());
  const auto landShapes = CollideFileConvert(landFile), commonShapes = CollideFileConvert(commonFile);
  ASSERT_TRUE(landShapes && commonShapes);

  struct PlacedMesh {
    uint32_t source;
    const CollideBlock& block;
    double radius;  ///< how far it is from the middle
  };
  std::vector<PlacedMesh> meshes{{sample::kHornetMesh, *(*commonShapes)[0].block, 60}};
  for (const uint32_t i : {1, 2, 3, 5, 7}) {
    meshes.push_back({sample::kFirstSquareMesh + i, *(*landShapes)[i].block, 300});
  }
  std::vector<int32_t> ids;
  for (const PlacedMesh& mesh : meshes) ids.push_back(CollideMeshAdd(mesh.source, kCollideScenery, false));

  // A fixed seed repeats the same sequence, so a failure can be found again by its move and test
  // number.
  std::minstd_rand random(7);
  std::uniform_real_distribution<double> any(-1, 1);
  const auto anywhere = [&](double radius) { return glm::dvec3(any(random), any(random), any(random)) * radius; };
  int hits = 0, touches = 0, tests = 0;
  for (int move = 0; move < 20; ++move) {
    EveryTriangle reference;
    for (size_t i = 0; i < ids.size(); ++i) {  // at first they all stand upright, then they tumble
      const glm::dvec3 axis = move < 5 ? glm::dvec3(0, 1, 0) : glm::normalize(anywhere(1));
      // Rounded to float before both sides get it, so the reference doesn't differ merely by a
      // finer matrix.
      const glm::mat4 world(
          glm::rotate(glm::translate(glm::dmat4(1), anywhere(meshes[i].radius)), 3 * any(random), axis));
      CollideMeshSetMatrix(ids[i], FromGlm(world));
      reference.Add(meshes[i].block, glm::dmat4(world));
    }
    for (int i = 0; i < 1700; ++i) {
      // Half of the starts are near a triangle, and three of four ends are. Ways and spheres
      // spread evenly over this space would seldom meet a face.
      const glm::vec3 from(i % 2 ? anywhere(600) : reference.Choose(random) + anywhere(30));
      const Vec3 start = FromGlm(from);

      const glm::vec3 to(i % 4 ? reference.Choose(random) + anywhere(10) : anywhere(600));
      const auto [certain, possible] = reference.Segment(from, to);
      const std::optional<Vec3> hit = CollideTestSegment(FromGlm(to), start);
      // A miss counts as infinitely far. It then fails if a hit was certain, and passes if none
      // was.
      const double distance = hit ? Length(*hit - start) : std::numeric_limits<double>::infinity();
      ASSERT_TRUE(distance >= possible && distance <= certain)
          << "test " << i << " after move " << move << ": " << distance << " isn't from " << possible << " to "
          << certain;
      // Holds in this direction alone, since the other test also finds faces from behind.
      ASSERT_TRUE(!hit || CollideTestSegmentAny(FromGlm(to), start));
      hits += hit.has_value();

      const auto ground = reference.Segment(from, from - glm::vec3(0, 10000, 0));
      const float height = CollideGroundHeight(start);
      const double fall = height > -100000 ? start.y - height : std::numeric_limits<double>::infinity();
      ASSERT_TRUE(fall >= ground.possible && (fall <= ground.certain)) << "point " << i << " after move " << move;

      // From 1 to 29.
      const float radius = static_cast<float>(15 + 14 * any(random));
      const auto touch = reference.Sphere(from, radius);
      const bool isTouched = CollideTestSphere(start, radius);
      ASSERT_TRUE(isTouched >= touch.certain && isTouched <= touch.possible)
          << "sphere " << i << " after move " << move;
      ASSERT_EQ(CollideSpherePush(start, radius).has_value(), isTouched);
      touches += isTouched;
      ++tests;
    }
  }
  // There are 20 times 1700 tests, so this asks for more than 8500 hits and 4250 touches. Without
  // it, a run in which nothing met could pass.
  EXPECT_GT(hits, tests / 4);
  EXPECT_GT(touches, tests / 8);
}

}  // namespace
}  // namespace title
