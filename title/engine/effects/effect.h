// Effects made of particles: fire, smoke, sparks. An effect is a display object that its owner keeps.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/world/display_object.h"

namespace title {

/// What an effect looks like: rows of effect_kinds.cpp.
enum EffectKind : int32_t {
  kNoEffect = -1,

  // Missiles and other shots.
  kEffectMissileSmoke = 1,
  kEffectMissileSmokeInStage = 2,
  kEffectCarriedTrail = 27,
  kEffectMuzzleFire = 28,

  // Aircraft.
  kEffectExhaust = 10,
  kEffectHaze = 52,
  kEffectWingMist = 16,
  kEffectWingTrail = 63,

  // Their lights: towards the camera, around them by day, and in the dark.
  kEffectRedLightInView = 18,
  kEffectWhiteLightInView = 19,
  kEffectGreenLightInView = 20,
  kEffectRedLight = 21,
  kEffectWhiteLight = 23,
  kEffectGreenLight = 22,
  kEffectRedNightLight = 24,
  kEffectWhiteNightLight = 26,
  kEffectGreenNightLight = 25,

  // What burns.
  kEffectBurningTrail = 50,
  kEffectWreckFire = 51,

  // What hangs over the scenery.
  kEffectDistantClouds = 14,
  kEffectClouds = 59,
  kEffectTorch = 60,
  kEffectChimney = 61,
  kEffectMist = 62,

  // Blasts, with their pieces and what these leave behind.
  kEffectBlastSparks = 45,
  kEffectBlastPieces = 46,
  kEffectBlastStreaks = 30,
  kEffectBlastFlash = 47,
  kEffectBlastFire = 48,
  kEffectLargeBlastFire = 71,
  kEffectSmallBlastFire = 83,
  kEffectBlastRing = 49,
  kEffectPieceSmoke = 64,
  kEffectPieceFire = 65,
  kEffectPieceTrail = 9,

  // Blasts of another color.
  kEffectPlasmaSparks = 66,
  kEffectPlasmaPieces = 67,
  kEffectPlasmaFlash = 68,
  kEffectPlasmaTrail = 69,
  kEffectPlasmaRing = 70,

  // Blasts on the ground.
  kEffectGroundStreaks = 80,
  kEffectGroundSparks = 81,
  kEffectGroundPieces = 82,
  kEffectGroundSmoke = 85,

  // What is hit.
  kEffectHitSparks = 31,
  kEffectHitFlash = 32,
  kEffectHitDust = 33,
  kEffectHitPlasma = 34,
  kEffectHitPlasmaFlash = 35,
  kEffectHitSmoke = 36,
  kEffectHitChips = 37,
  kEffectHitIceChips = 38,
  kEffectHitFrost = 39,
  kEffectSpreadSparks = 58,
  kEffectWaterColumn = 40,
  kEffectWaterDrops = 41,
  kEffectWaterFoam = 42,

  // Open mines.
  kEffectMineSparks = 73,
  kEffectMineCore = 74,
  kEffectMineRing = 75,
  kEffectMineGlow = 76,

  // Scenes, and what opens there.
  kEffectSceneExhaust = 3,
  kEffectSceneFire = 4,
  kEffectSceneHatch = 8,
  kEffectHatchClosed = 5,
  kEffectHatchOpen = 6,
  kEffectHatchDamaged = 7,
  kEffectSmallClouds = 53,
  kEffectSmallCloudsAtNight = 54,
  kEffectLargeClouds = 55,
  kEffectLargeCloudsAtNight = 56,
  kEffectSceneBlast = 72,
  kEffectSceneSpray = 77,
};

enum EffectFlag : uint32_t {
  kEffectHidden = 0x1,
  kEffectUnmoved = 0x2,    ///< particles start without the movement of the object list
  kEffectFixedStep = 0x4,  ///< runs at the same speed when the game's time doesn't
  kEffectHolds = 0x8,      ///< of some kinds: no new particles
};

/// What is left out stays as it was, or starts with the effect's defaults; `flags` always hold.
struct EffectParams {
  std::optional<Vec3> position, direction;
  std::optional<float> strength;
  std::optional<Matrix> matrix;  ///< places the position and the direction
  std::optional<Vec2> pair;      ///< factors for the width and height of sparks and shapes
  uint32_t flags = 0;            ///< EffectFlag bits
};

/// Null while the game is paused, or without room. Object lists are 0 to 11.
DisplayObject* EffectCreate(EffectKind kind, int32_t objectList, const EffectParams& params);
/// False while the game is paused, or without an effect.
bool EffectApplyParams(DisplayObject* effect, const EffectParams& params);
/// For effects that burn at several places: each of the parameters makes particles. Null without any.
DisplayObject* EffectCreateMulti(EffectKind kind, int32_t objectList, std::span<const EffectParams> params);
bool EffectApplyParamsMulti(DisplayObject* effect, std::span<const EffectParams> params);
/// Takes the effect away at once, or lets its last particles die out first.
void EffectStop(DisplayObject* effect, bool atOnce);

/// Lives through a frame at once, so that smoke has risen already when it is first seen.
void EffectRunFrame(DisplayObject* effect);

/// Lets its particles drift by so much in each step. False without an effect.
bool EffectSetDrift(DisplayObject* effect, const Vec3& drift);
/// Whether its particles drift with the scenery, too.
bool EffectSetWorldMotion(DisplayObject* effect, bool drifts);
void EffectSetFloat(DisplayObject* effect, float strength);
/// Calls `ended` once, when the effect ends. Null: nothing.
void EffectSetWords(DisplayObject* effect, Fn<void(void*)> ended, void* argument);

}  // namespace title
