/*
 * Checks how presets are completed, with one that is complete beforehand and one that has a light
 * only. The first must stay the same byte for byte; the second must keep its light and gain fog
 * and tone, with the fog's start read from the title's data.
 */
#include "title/engine/lighting/presets.h"

#include <gtest/gtest.h>

#include <cstring>

#include "title/engine/lighting/environment_tables.h"

namespace title {
namespace {

TEST(EnvironmentPresets, AreCompletedFromTheNumbersOfTheTitle) {
  EnvironmentPreset& whole = environmentPresets[5];
  whole.environment = {.hasFog = 0, .fogMode = 2048, .fogEnd = 700};
  const EnvironmentPreset before = whole;
  environmentPresets[2].environment.lights[1] = {.light = 7, .params = {.diffuse = {1, 2, 3, 4}}};
  *static_cast<f32*>(TitleData(DataAddress(0x8201A66C), sizeof(f32))) = 812;

  EnvironmentPresetsComplete();
  EXPECT_EQ(std::memcmp(&whole, &before, sizeof whole), 0);
  const Environment& environment = environmentPresets[2].environment;
  EXPECT_EQ(environment.fogStart, 812);
  EXPECT_EQ(environment.constantsRow, 2);
  EXPECT_EQ(environment.lights[1].params.diffuse.z, 3);
  for (const EnvironmentPreset& preset : environmentPresets) {
    // Its tone was left unset above, and completing must not fill it in.
    if (&preset == &whole) continue;
    EXPECT_LT(preset.environment.fogStart, preset.environment.fogEnd);
    EXPECT_GT(preset.environment.tone.fixedLevel, 0);
  }
}

}  // namespace
}  // namespace title
