/*
 * Sends 1,000 short segments through a field of 64 placed meshes and holds the time against a
 * tenth of a frame. The land is built once, in a fixed order: mount the folder, start the
 * collision system, load the stage's groups, then add meshes. Each run after that repeats the same
 * tests and returns the number of hits.
 */
#include <random>

#include "bench/ratio.h"
#include "runtime/app/filesystem.h"
#include "runtime/console/file.h"
#include "sample/stages/collisions.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/world/collision.h"

namespace {

using namespace title;

/// Eight by eight squares of islands, rocks and buildings, and the ways of shots between them.
class Land {
 public:
  Land() {
    console::MountRoot("game", rex::filesystem::GetExecutableFolder().parent_path() / "sample/original", false);
    CollideSystemInit();
    CollideStageGroupsLoad(0);
    // Loading advances with the ticks, so they go on until the loader has nothing left to do. The
    // meshes added below come from what it loads.
    do FileLoaderTick();
    while (FileLoaderActivity());
    for (int i = 0; i < 64; ++i) {
      Matrix world = Matrix::Identity();
      world[0][3] = static_cast<float>(i % 8) * kSpacing;
      world[2][3] = static_cast<float>(i / 8) * kSpacing;
      // Nine meshes take turns over the 64 squares, so the first is placed eight times and the
      // others seven.
      CollideMeshSetMatrix(CollideMeshAdd(sample::kFirstSquareMesh + i % 9, kCollideScenery, true), world);
    }
    std::minstd_rand random(1);
    std::uniform_real_distribution<float> place(0, 7 * kSpacing), height(10, 200), step(-60, 60);
    for (Way& way : ways_) {
      way.from = {place(random), height(random), place(random)};
      // At most 60 along each axis, so a way is no longer than about 104, far less than the 1,200
      // between squares.
      way.to = way.from + Vec3{step(random), step(random), step(random)};
    }
  }

  int CountHits() const {
    int hits = 0;
    for (const Way& way : ways_) hits += CollideTestSegment(way.to, way.from).has_value();
    return hits;
  }

 private:
  static constexpr float kSpacing = 1200;
  struct Way {
    Vec3 from, to;
  };
  Way ways_[1000];
};

const bench::Ratio kSegments{"1,000 ways through 64 solid meshes, to 10 % of a frame", 1,
                             [] {
                               static const Land land;
                               return land.CountHits();
                             },
                             bench::PartOfAFrame(0.1)};

}  // namespace
