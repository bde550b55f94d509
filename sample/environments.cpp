#include <algorithm>

#include "sample/sample.h"
#include "title/render/lighting.h"
#include "title/tasks/environment_tables.h"

namespace sample {
namespace {

/// A clear afternoon, with haze over the sea.
void SetAfternoon(title::Environment& environment) {
  environment.lights[0] = {0,
                           {.type = title::kDirectionalLight,
                            .direction = {-0.35f, 0.28f, -0.8f},
                            .diffuse = {1, 0.86f, 0.68f, 1},
                            .specular = {1, 1, 1, 1},
                            .sky = {0.55f, 0.64f, 0.8f, 1},
                            .ambient = {0.26f, 0.25f, 0.24f, 1}}};
  environment.lights[1].light = title::kNoLight;
  environment.hasFog = true;
  environment.fogMode = title::kGfxFogExponential;
  environment.fogColor = {0.74f, 0.8f, 0.86f, 1};
  environment.fogStart = 50;
  environment.fogEnd = 8000;
  environment.fogDensity = 0.0009f;
  environment.sky = {.distanceFactor = 1, .rayleigh = 1, .asymmetry = 0.72f, .mie = 0.04f, .distance = 11000};
}

/// One environment holds everywhere.
const Step kEnvironments{"environments", [](Folder&) {
                           SetAfternoon(title::environmentPresets[0].environment);
                           std::ranges::fill(title::environmentOverrides, &title::environmentPresets[0]);
                         }};

}  // namespace
}  // namespace sample
