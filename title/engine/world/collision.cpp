/*
 * Loads groups of collision shapes from files, places them in the world as meshes, and tests
 * segments, spheres and circles against these. A group is loaded for its first user and cleared
 * after its last, and its meshes are given or lose their shapes each time. The tests go through
 * TestMeshes, which takes each mesh that counts in turn; they move the question into the mesh's
 * own place and the answer back. The last hit is kept, so that its point, normal and attributes
 * can be asked for until the next test.
 */
#include "title/engine/world/collision.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <functional>
#include <iterator>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/read_ahead.h"
#include "title/engine/found/data_check.h"
#include "title/engine/found/found_file.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/collision_tests.h"

namespace title {
namespace {

// Can't be more than the 64 bits in which CollideMeshAdd looks for a free number.
constexpr size_t kMaxMeshes = 64;
constexpr int kLandGroup = 1, kCommonGroup = 7;
const Constant<Ptr<const char>> kFileNames[] = {{0x825368B4, "data/collide0.bin"}, {0x825368B8, "data/collide1.bin"},
                                                {0x825368BC, "data/collide2.bin"}, {0x825368C0, "data/collide3.bin"},
                                                {0x825368C4, "data/collide4.bin"}, {0x825368C8, "data/collide5.bin"},
                                                {0x825368CC, "data/collide6.bin"}, {0x825368D0, "data/collide7.bin"},
                                                {0x825368D4, "data/collide8.bin"}, {0x825368D8, "data/collide9.bin"}};

// What CollideGroundHeight returns when there is nothing below, so callers have to expect it.
constexpr float kNoGround = -1e6f;
constexpr float kProbeDepth = 10000;

/// What one file holds.
struct CollideGroup {
  int users = 0;
  FileRequest file;
  Vector<CollideShape> shapes;  ///< once it is loaded
};
constexpr int kGroups = std::size(kFileNames);
CollideGroup groups[kGroups];

/// Sides along the axes. Made of plain numbers, because each test looks at those of all meshes.
struct Box {
  float low[3], high[3];

  bool Overlaps(const Box& other) const {
    // Boxes that merely touch overlap too.
    return low[0] <= other.high[0] && high[0] >= other.low[0] && low[1] <= other.high[1] && high[1] >= other.low[1] &&
           low[2] <= other.high[2] && high[2] >= other.low[2];
  }
};

Box Around(const Vec3& a, const Vec3& b) {
  Box box;
  for (int axis = 0; axis < 3; ++axis) {
    box.low[axis] = std::min(+a[axis], +b[axis]);
    box.high[axis] = std::max(+a[axis], +b[axis]);
  }
  return box;
}

/// A little larger than what stands there, for what gets lost in rounding.
Box Around(const CollideShape& shape, const Matrix& world) {
  constexpr float kMargin = 0.01f;
  const Vec3 center = world.TransformPoint((shape.low + shape.high) * 0.5f), half = (shape.high - shape.low) * 0.5f;
  Box box;
  for (int axis = 0; axis < 3; ++axis) {
    float reach = kMargin;
    // Each half side adds what it reaches along this axis, whatever its sign. A square with half
    // sides of 1, turned by 45 degrees, reaches 0.707 + 0.707, about 1.414, before the margin.
    for (int side = 0; side < 3; ++side) reach += std::abs(world[axis][side]) * half[side];
    box.low[axis] = center[axis] - reach;
    box.high[axis] = center[axis] + reach;
  }
  return box;
}

// An id has the index in its lowest 6 bits, the group in the next 4 and the number above. Number
// 2, group 7 and index 5 give 2048 + 448 + 5 = 2501. With numbers up to 63 it fits into 16 bits,
// which the hit codes need.
constexpr int kNumberShift = 10, kGroupShift = 6;
constexpr uint32_t kGroupMask = 0xF, kIndexMask = 0x3F;

struct CollideMesh {
  int32_t id;  ///< where it comes from, and above that a number that no other mesh has
  uint32_t mask;
  bool isEnabled, isOwned;
  const CollideShape* shape;  ///< null, and nothing hits it, while its group isn't loaded
  Matrix world, inverse;
  Box bounds;

  int Group() const { return static_cast<int>(id >> kGroupShift & kGroupMask); }
  /// The length in the mesh's own place of what is so long in the world.
  float LengthInMesh(float length) const { return length * Length(inverse.Column(0)); }
  // The inverse and the bounds follow from the matrix, so it has to be changed through here.
  // Without a shape the bounds stay old, but then no test looks at them, and ShapeMeshes calls
  // this again when a shape comes.
  void Place(const Matrix& matrix) {
    world = matrix;
    inverse = MatrixInverse(matrix);
    if (shape) bounds = Around(*shape, matrix);
  }
};

Vector<CollideMesh> meshes;
int32_t onlyMesh = 0;  ///< for the next test

struct CollideHit {
  int32_t mesh;
  CollideFaceHit face;  ///< in the mesh's own place
};
std::optional<CollideHit> lastHit;

// The pointer holds until a mesh is added or removed, since the vector may then move its elements.
CollideMesh* FindMesh(int32_t id) {
  const auto mesh = std::ranges::find(meshes, id, &CollideMesh::id);
  return mesh == meshes.end() ? nullptr : &*mesh;
}

/// Asks the meshes that count for a test. `test(mesh)` gives what it hits; with `endsEarly` the first hit is enough.
template <class Test>
bool TestMeshes(bool endsEarly, const Test& test) {
  // Both are reset before any mesh is asked: a test without a hit leaves no old one behind, and a
  // choice of one mesh holds for a single test.
  lastHit.reset();
  const int32_t only = std::exchange(onlyMesh, 0);
  for (const CollideMesh& mesh : meshes) {
    if (!mesh.shape || !mesh.isEnabled || (only && mesh.id != only)) continue;
    const std::optional<CollideFaceHit> face = test(mesh);
    // Without an early end a later hit replaces an earlier one. For a segment that is the nearer
    // one, because its end has been drawn in by then; for a push it is the last mesh that moved
    // the place.
    if (face) lastHit = {mesh.id, *face};
    if (face && endsEarly) break;
  }
  return lastHit.has_value();
}

std::optional<Vec3> Push(const Vec3& center, float radius, decltype(CollideSpherePushMesh) push) {
  Vec3 place = center;
  const bool isPushed = TestMeshes(false, [&](const CollideMesh& mesh) {
    // Each mesh starts from where the ones before it have pushed the place. The radius is
    // converted by one column of the inverse, which suits meshes scaled alike in all directions:
    // at a scale of 2, a radius of 3 becomes 1.5.
    Vec3 inMesh = mesh.inverse.TransformPoint(place);
    const std::optional<CollideFaceHit> hit = push(*mesh.shape->block, inMesh, mesh.LengthInMesh(radius));
    if (hit) place = mesh.world.TransformPoint(inMesh);
    return hit;
  });
  return isPushed ? std::optional(place) : std::nullopt;
}

/// The meshes of a group have its shapes as long as these are there. Their owners keep the meshes meanwhile.
void ShapeMeshes(const CollideGroup& group) {
  for (CollideMesh& mesh : meshes) {
    if (&groups[mesh.Group()] != &group) continue;
    const size_t index = mesh.id & kIndexMask;
    // A file may have fewer shapes than before; a mesh whose index is too high gets none and can't
    // be hit. After clearing, this is the case for all meshes of the group.
    mesh.shape = index < group.shapes.size() ? &group.shapes[index] : nullptr;
    // The matrix is the same, but the bounds have to be made for the new shape.
    mesh.Place(mesh.world);
  }
}

LoadStep TakeFile(CollideGroup& group, LoadedFile& file) {
  std::optional<Vector<CollideShape>> shapes = CollideFileConvert(file);
  if (!shapes) return LoadStep::Damaged;
  // The last user may have gone while the file was loading. Then Clear has left the work to this
  // place, and the shapes are dropped.
  if (group.users) {
    group.shapes = std::move(*shapes);
    ShapeMeshes(group);
  } else {
    group.file.Release();
  }
  return LoadStep::Done;
}

/// A load that runs goes on to its end. It serves whoever wants the group by then.
void Clear(CollideGroup& group) {
  if (group.file.IsBusy()) return;
  // The meshes point into this vector, so they have to lose their shapes right after it is
  // cleared.
  group.shapes.clear();
  ShapeMeshes(group);
  group.file.Release();
}

/// The title's data name it by its path or without its folder. Not every game has every file: then this is empty, and
/// the log says so.
String FileOf(int group) {
  const char* const name = kFileNames[group];
  if (!name) return {};
  String file = FileResolvePath(name).empty() ? FileNamed(name) : String(name);
  if (file.empty()) rex::Log("files").warn("Nothing can be hit that {} holds: there is no such file", name);
  return file;
}

void CollideGroupLoad(int number) {
  CollideGroup& group = groups[number];
  // Later users are just counted. The count rises even when there is no file, so that each load
  // can be matched by a release.
  if (group.users++) return;
  if (const String file = FileOf(number); !file.empty()) {
    group.file.Load(file, kHeapMain, [&group](LoadedFile& loaded) { return TakeFile(group, loaded); });
  }
}

const DataCheck kCheck{[] {
  for (const Ptr<const u32>& list : collideSetGroups) KeepList(list, [](uint32_t group) { return !group; });
}};

/// Without a list it is the land.
Vector<int> GroupsOf(int32_t set) {
  // A set outside the table gets its nearest end: -1 becomes 0.
  const u32* list = collideSetGroups[std::clamp<int32_t>(set, 0, collideSetGroups.size() - 1)];
  Vector<int> found;
  if (!list) found.push_back(kLandGroup);
  // A 0 ends the list, so group 0 can't be named in one. Numbers without a group are passed over.
  for (; list && *list && found.size() < kGroups; ++list) {
    if (*list < kGroups) found.push_back(static_cast<int>(*list));
  }
  return found;
}

struct CodedFace {
  const CollideMesh& mesh;
  const CollideFace& face;
};

std::optional<CodedFace> CollideHitCodeDecode(uint32_t code) {
  const CollideMesh* const mesh = FindMesh(static_cast<int32_t>(code >> 16));
  const int32_t face = code & 0xFFFF;
  // A code may be older than the present meshes, so each part is checked: the mesh can be gone,
  // its group cleared, or the face beyond what the shape has.
  if (!mesh || !mesh->shape || face >= mesh->shape->block->info->faceCount) return {};
  return CodedFace{*mesh, mesh->shape->block->faces[face]};
}

}  // namespace

void CollideSystemInit() {
  meshes.clear();
  lastHit.reset();
  for (CollideGroup& group : groups) {
    // The users go first: a load that is still running then finds none at its end and drops what
    // it has read, unless the group is wanted again by then.
    group.users = 0;
    Clear(group);
  }
  CollideGroupLoad(kCommonGroup);
}

bool CollideCommonGroupBusy() { return groups[kCommonGroup].file.IsBusy(); }

void CollideGroupRelease(int number) {
  CollideGroup& group = groups[number];
  // A release without a user changes nothing, so the count can't fall below 0.
  if (group.users && --group.users == 0) Clear(group);
}

// Has to be matched by a release of the same set. A group listed twice is counted twice and
// released twice.
void CollideStageGroupsLoad(int32_t set) { std::ranges::for_each(GroupsOf(set), CollideGroupLoad); }
void CollideStageGroupsReadAhead(int32_t set) {
  for (const int group : GroupsOf(set)) {
    // A group with users is loaded already or on its way. Reading ahead adds no user, so it needs
    // no release.
    if (groups[group].users) continue;
    if (const String file = FileOf(group); !file.empty()) FileReadAhead(file);
  }
}
void CollideStageGroupsRelease(int32_t set) { std::ranges::for_each(GroupsOf(set), CollideGroupRelease); }

int32_t CollideMeshAdd(uint32_t source, uint32_t mask, bool isOwned) {
  const uint32_t group = source >> kGroupShift & kGroupMask, index = source & kIndexMask;
  // There are fewer groups than four bits can name, so the group is checked before its shapes are
  // looked at. While the group isn't loaded it has no shapes, and adding fails with 0.
  if (group >= std::size(groups) || index >= groups[group].shapes.size() || meshes.size() == kMaxMeshes) return 0;
  uint64_t taken = 0;
  for (const CollideMesh& mesh : meshes) taken |= uint64_t{1} << (mesh.id >> kNumberShift);
  // The lowest number that is free: with 0, 1 and 3 taken, the bits are 1011 and the result is 2.
  // Numbers of removed meshes are given out again, so an id shouldn't be kept beyond its mesh.
  const uint32_t number = static_cast<uint32_t>(std::countr_one(taken));
  CollideMesh& mesh = meshes.emplace_back(CollideMesh{
      .id = static_cast<int32_t>(number << kNumberShift | group << kGroupShift | index),
      .mask = mask,
      .isEnabled = (mask & kCollideScenery) != 0,
      .isOwned = isOwned,
      .shape = &groups[group].shapes[index],
  });
  // Stands at the origin until CollideMeshSetMatrix moves it; this also makes its first inverse
  // and bounds.
  mesh.Place(Matrix::Identity());
  return mesh.id;
}

void CollideMeshRemove(int32_t id) {
  std::erase_if(meshes, [id](const CollideMesh& mesh) { return mesh.id == id; });
}
void CollideMeshRemoveOwned() { std::erase_if(meshes, std::mem_fn(&CollideMesh::isOwned)); }

void CollideMeshSetMatrix(int32_t id, const Matrix& matrix) {
  if (CollideMesh* const mesh = FindMesh(id)) mesh->Place(matrix);
}

void CollideEnableByMask(uint32_t mask) {
  // Sets the state of all meshes anew: those that share no bit with the mask are switched off,
  // even if they were on before.
  for (CollideMesh& mesh : meshes) mesh.isEnabled = (mesh.mask & mask) != 0;
}
void CollideSetGlobalWord(int32_t id) { onlyMesh = id; }

// Gives the hit nearest to the start. The end comes first here, unlike in CollideTestSegmentAny.
std::optional<Vec3> CollideTestSegment(const Vec3& to, const Vec3& from) {
  Vec3 end = to;
  Box way = Around(from, end);
  const bool isHit = TestMeshes(false, [&](const CollideMesh& mesh) -> std::optional<CollideFaceHit> {
    if (!mesh.bounds.Overlaps(way)) return {};
    const auto hit = CollideSegmentNearestMesh(*mesh.shape->block, mesh.inverse.TransformPoint(from),
                                               mesh.inverse.TransformPoint(end));
    if (hit) {
      // The way now ends at the hit, so later meshes can only give a nearer one. If a way from 0
      // to 10 is hit at 6, a mesh that begins at 8 is passed over by its bounds.
      end = mesh.world.TransformPoint(hit->point);
      way = Around(from, end);
    }
    return hit;
  });
  return isHit ? std::optional(end) : std::nullopt;
}

bool CollideTestSegmentAny(const Vec3& from, const Vec3& to) {
  const Box way = Around(from, to);
  // Stops at the first mesh that is hit, in the order of the list, so the last hit needn't be the
  // nearest.
  return TestMeshes(true, [&](const CollideMesh& mesh) -> std::optional<CollideFaceHit> {
    if (!mesh.bounds.Overlaps(way)) return {};
    return CollideSegmentAnyMesh(*mesh.shape->block, mesh.inverse.TransformPoint(from),
                                 mesh.inverse.TransformPoint(to));
  });
}

float CollideGroundHeight(const Vec3& point) {
  // Looks from the point straight down: from a height of 50 to -9950. Ground above the point isn't
  // found.
  const std::optional<Vec3> ground = CollideTestSegment(point - Vec3{0, kProbeDepth, 0}, point);
  return ground ? +ground->y : kNoGround;
}

bool CollideTestSphere(const Vec3& center, float radius) {
  return TestMeshes(true, [&](const CollideMesh& mesh) {
    return CollideSphereAnyMesh(*mesh.shape->block, mesh.inverse.TransformPoint(center), mesh.LengthInMesh(radius));
  });
}
std::optional<Vec3> CollideSpherePush(const Vec3& center, float radius) {
  return Push(center, radius, CollideSpherePushMesh);
}
std::optional<Vec3> CollideCirclePush(const Vec3& center, float radius) {
  return Push(center, radius, CollideCirclePushMesh);
}

std::optional<Vec3> CollideGetLastHitPoint() {
  // The hit is stored in the mesh's own place, so the point moves along if the mesh has been moved
  // since. When the mesh has been removed there is none.
  const CollideMesh* const mesh = lastHit ? FindMesh(lastHit->mesh) : nullptr;
  return mesh ? std::optional(mesh->world.TransformPoint(lastHit->face.point)) : std::nullopt;
}
std::optional<Vec3> CollideGetLastHitNormal() { return CollideHitCodeNormal(CollideGetLastHitCode()); }
// The lower 16 bits count, with a sign: 0xFFFF gives -1.
int32_t CollideGetLastHitAttr() { return static_cast<int16_t>(CollideHitCodeAttr(CollideGetLastHitCode())); }
uint32_t CollideGetLastHitCode() {
  // The mesh is in the upper half and the face in the lower: mesh 2501 and face 3 give 0x09C50003.
  return lastHit ? static_cast<uint32_t>(lastHit->mesh << 16 | lastHit->face.face) : 0;
}

std::optional<Vec3> CollideHitCodeNormal(uint32_t code) {
  const auto hit = CollideHitCodeDecode(code);
  if (!hit) return {};
  // A normal is a direction, so it is turned with the mesh but not shifted by its position.
  return hit->mesh.world.TransformVector(hit->mesh.shape->block->normals[hit->face.normal]);
}
uint32_t CollideHitCodeAttr(uint32_t code) {
  const auto hit = CollideHitCodeDecode(code);
  return hit ? +hit->face.flags : 0;
}

}  // namespace title
