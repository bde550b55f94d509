// The lights of the scene.
#pragma once

#include <cstdint>

namespace title {

void LightTaskCreate();

constexpr uint8_t kNoLight = 255;

/// The lights that shine on what is drawn.
struct LightSelection {
  uint8_t first = 0;
  uint8_t extra[2] = {kNoLight, kNoLight};

  bool operator==(const LightSelection&) const = default;
};

LightSelection LightSelectGet();
/// Gives these lights to the renderer.
void LightApplySelection(const LightSelection& selection);

/// One light shines on what is drawn from now on.
void LightSelect(int light);
void LightSelectPush();
void LightSelectPop();

}  // namespace title
