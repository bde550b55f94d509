#include <cstdlib>
#include <vector>

#include "bench/ratio.h"
#include "bench/scene.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/passes/geometry_streams.h"

namespace {

using namespace title;

constexpr int32_t kParticles = 39000;  // those that end make room in the same frame

/// Trails of smoke and vapour that go on and on: each frame has new particles, and as many end.
class Trails {
 public:
  Trails() {
    WorkerPoolStart({2, 4});
    GeomStreamProgramsCreate();
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    TimeScaleCreateTask();
    ObjectManagerCreateTask(0);
    TaskRunFrame();
    for (int i = 0; i < 110; ++i) Advance();
    if (ParticleCount() < kParticles) std::abort();
  }

  /// A frame, up to where the renderer takes over.
  void Run() {
    Advance();
    RenderQueueReset();
    TaskDrawFrame();
  }

 private:
  void Advance() {
    for (int i = 0; i < kTrails; ++i) {
      const EffectParams params{.position =
                                    Vec3{float(i % 20 - 10), float(i / 20 - 10), -40 - 0.3f * float(frame_ % 100)}};
      if (trails_.size() == size_t(i)) {
        trails_.push_back(EffectCreate(i % 3 ? kEffectMissileSmoke : kEffectWingTrail, kNoObjectList, params));
      } else {
        EffectApplyParams(trails_[i], params);
      }
    }
    ++frame_;
    TaskRunFrame();
  }

  static constexpr int kTrails = 512;

  bench::Scene scene_{1};
  std::vector<DisplayObject*> trails_;
  int frame_ = 0;
};

void RunTrails() {
  static Trails trails;
  trails.Run();
}

const bench::Ratio kOnTitleThread{"40,000 particles on the title's thread, to 25 % of a frame", 1, RunTrails,
                                  bench::PartOfAFrame(0.25)};
const bench::Ratio kOnAllThreads{"40,000 particles on all threads, to 60 % of a frame", 1, RunTrails,
                                 bench::PartOfAFrame(0.6), bench::Workers::All};

}  // namespace
