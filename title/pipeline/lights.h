// The lights of the scene.
#pragma once

#include <compare>
#include <cstdint>

#include "title/vector.h"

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

void LightTaskCreate();

constexpr uint8_t kNoLight = 255;

/// A light for an owner; kNoLight when all are taken.
int LightAlloc(int owner);
void LightFreeAllTagged(int owner);

void LightSetActive(int light, bool on);
/// Takes so many frames.
void LightFade(int light, bool on, int32_t frames);
bool LightIsOn(int light);
/// Changes the light within so many frames.
void LightSetTarget(int light, const LightParams& params, int32_t frames);
LightParams& LightGetParams(int light);

/// The lights that shine on what is drawn.
struct LightSelection {
  uint8_t first = 0;
  uint8_t extra[2] = {kNoLight, kNoLight};

  auto operator<=>(const LightSelection&) const = default;
};

LightSelection LightSelectGet();
/// One light shines alone until LightSelectPop.
void LightSelectPushSet(int light);
void LightSelectPop();
/// Gives these lights to the renderer.
void LightApplySelection(const LightSelection& selection);

}  // namespace title
