// Lights, fog and sky of the stage, and how its picture is toned.
#pragma once

#include <optional>

#include "title/engine/lighting/lights.h"
#include "title/engine/math/vector.h"

namespace title {

struct SceneLight {
  u32 light;  ///< kNoLight ends the list
  LightParams params;
};

struct SkyParams {
  s32 distanceFactor;
  f32 rayleigh;
  f32 asymmetry;
  f32 mie;
  f32 distance;
};

struct GlareParams {
  u32 isOn;
  f32 innerAngle, outerAngle;
  f32 glareLevel, adaptedLevel;
  f32 time;
};

struct FlashParams {
  u32 isOn;
  s32 upperCoverage, lowerCoverage;
  f32 flashLevel, afterLevel;
  f32 fadeStart;
  f32 rampStart, rampEnd;
  f32 fadeTime;
};

struct SceneTone {
  u32 isAdaptive;
  f32 targetLuminance;
  f32 measureWeight;
  f32 lowestLevel, highestLevel;
  f32 fixedLevel;
  f32 luminanceScale;
  f32 targets[5];
  GlareParams glare;
  FlashParams modelFlash, pointFlash;
  f32 specialModeLevel;
};
static_assert(sizeof(SceneTone) == 148);

/// A texture that moves over the scene.
struct ProjectorParams {
  u32 texture;
  f32 halfSize;
  Vec3 eye;  ///< it looks at the origin
  Vec3 velocity;
};

struct Environment {
  SceneLight lights[29];
  s32 hasFog;
  s32 fogMode;  ///< as GfxFogi takes it
  Vec4 fogColor;
  f32 fogStart, fogEnd, fogDensity;
  SkyParams sky;
  SceneTone tone;
  u32 shadowLight;
  f32 colorParams[3];
  s32 shadowBlurPasses;
  f32 shadowBlur;
  s32 hasLightView;
  s32 viewsAlongSun;  ///< otherwise along `viewDirection`
  f32 lightViewParams[2];
  Vec3 viewDirection;
  ProjectorParams projector;
  u32 hasScenePass;
  s32 constantsRow;
  f32 glowLevel;  ///< how strongly the light around engines and missiles shows
};
static_assert(sizeof(Environment) == 3316);

/// The light whose shadows are drawn. It is the last one of the list while a scene turns into another.
constexpr uint32_t kShadowLight = 3;

/// What decides which environment holds.
struct EnvironmentPlace {
  int32_t mode = 0;     ///< the title's
  int32_t stage = 0;    ///< or a set of scenery that is shown in place of its own
  bool hasSet = false;  ///< of scenery

  /// While the next stage takes the place of this one.
  struct Change {
    int32_t stage;
    float progress;  ///< 0 to 1
    bool blendsTone;
  };
  std::optional<Change> next;
};
/// Once for each update pass.
void EnvironmentUpdate(const EnvironmentPlace& place);
/// Forgets the environment and takes the one that holds now.
void Task55Reset();

/// One environment, 0 to 28, holds in place of the stage's.
void Task55SetOverride(int32_t environment);
void Task55ClearOverride();

/// The environment that holds now. `id` tells when it becomes another.
const Environment& Task55StateGetBlock(int32_t* id = nullptr);
/// The one that belongs to a mode of the title and a stage.
const Environment& Task55GetEntry(int32_t mode, int32_t stage, int32_t* id = nullptr);
uint32_t Task55StateGetEntryBits(int32_t mode, int32_t stage);  ///< its class, 0 to 3

}  // namespace title
