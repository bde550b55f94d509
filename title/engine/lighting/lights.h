// The lights of the scene.
#pragma once

#include <compare>
#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

enum LightType : uint32_t { kPointLight = 1, kDirectionalLight = 3 };

struct LightParams {
  u32 type;  ///< a LightType
  Vec3 direction;
  Vec3 position;
  Vec4 diffuse, specular;
  Vec4 sky;      ///< from above
  Vec4 ambient;  ///< from below
  f32 attenuationStart, attenuationEnd;
};
static_assert(sizeof(LightParams) == 100);

/// The task that moves the lights. Lights 0 to 27 are those of the stage's environment.
void LightTaskCreate();

constexpr uint8_t kNoLight = 255;

/// A light for an owner, -128 to 127, that is off at first; kNoLight when all are taken. Owner 0 has it for one frame.
int LightAlloc(int owner);
/// Ignores lights of others.
void LightFree(int owner, int light);
void LightFreeAllTagged(int owner);
void LightFreeUntagged();

void LightSetActive(int light, bool on);
/// Takes so many frames.
void LightFade(int light, bool on, int32_t frames);
bool LightIsOn(int light);
/// Changes the light within so many frames.
void LightSetTarget(int light, const LightParams& params, int32_t frames);
LightParams& LightGetParams(int light);

/// The lights that shine on what is drawn.
struct LightSelection {
  uint8_t first = 0;                        ///< a directional light
  uint8_t extra[2] = {kNoLight, kNoLight};  ///< point lights

  auto operator<=>(const LightSelection&) const = default;
};

/// One light shines alone.
void LightSelect(int light);
/// False when there are two extra lights already.
bool LightSelectAdd(int light);
LightSelection LightSelectGet();
/// Saves the selection for LightSelectPop. There is room for sixteen; each further one takes the place of the last.
void LightSelectPush();
/// Saves the selection, then selects the light.
void LightSelectPushSet(int light);
void LightSelectPop();
/// Gives these lights to the renderer.
void LightApplySelection(const LightSelection& selection);

}  // namespace title
