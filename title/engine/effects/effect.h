// Effects made of particles: fire, smoke, sparks. An effect is a display object that its owner keeps.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/world/display_object.h"

namespace title {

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
  std::optional<Vec2> pair;      ///< the width and height of its particles, by those of its kind
  uint32_t flags = 0;            ///< EffectFlag bits
};

/// Kinds are 0 to 89, object lists 0 to 11. Null for others, while the game is paused, or without room.
DisplayObject* EffectCreate(int32_t kind, int32_t objectList, const EffectParams& params);
/// False while the game is paused, or without an effect.
bool EffectApplyParams(DisplayObject* effect, const EffectParams& params);
/// For effects that burn at several places: each of the parameters makes particles. There has to be one.
DisplayObject* EffectCreateMulti(int32_t kind, int32_t objectList, std::span<const EffectParams> params);
bool EffectApplyParamsMulti(DisplayObject* effect, std::span<const EffectParams> params);
/// Takes the effect away at once, or lets its last particles die out first.
void EffectStop(DisplayObject* effect, bool atOnce);

/// Lives through a frame at once, so that smoke has risen already when it is first seen.
void EffectRunFrame(DisplayObject* effect);

/// By how much its particles drift in each step. False without an effect.
bool EffectSetDrift(DisplayObject* effect, const Vec3& drift);
/// Whether its particles drift with the scenery, too.
bool EffectSetWorldMotion(DisplayObject* effect, bool drifts);
void EffectSetFloat(DisplayObject* effect, float strength);
/// Calls `ended` once, when the effect ends. Null: nothing.
void EffectSetWords(DisplayObject* effect, Fn<void(void*)> ended, void* argument);

}  // namespace title
