/*
 * Measures how the render queue copes with many draws, once against a fixed share of a frame and
 * once against itself at a smaller size. Both benchmarks go through DrawScene and share its one
 * scene.
 */
#include "bench/ratio.h"
#include "bench/scene.h"

namespace {

using namespace title;

constexpr int kModels = 64;

void DrawScene(int count) {
  static bench::Scene scene(kModels);
  scene.Draw([count] {
    for (int i = 0; i < count; ++i) {
      // Depths are scattered so that they do not arrive in order: draws 0 to 3 lie at -10, -47,
      // -84 and -21. As 37 and 100 have no common factor, 100 draws pass before a depth returns.
      GfxLoadTransposeMatrix({{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, -10 - float(i * 37 % 100)}, {0, 0, 0, 1}}});
      RenderDrawModelById(i % kModels);
    }
  });
}

const bench::Ratio kFullQueue{"4,352 queued draws, to a quarter of a frame", 1, [] { DrawScene(4352); },
                              bench::PartOfAFrame(0.25)};
// Both sides queue 4,000 draws. If the cost grows in step with the number the ratio stays near 1;
// sorting or searching that grows faster would raise it.
const bench::Ratio kGrowth{"4,000 queued draws, to eight times 500", 1.3, [] { DrawScene(4000); },
                           [] {
                             for (int i = 0; i < 8; ++i) DrawScene(500);
                           }};

}  // namespace
