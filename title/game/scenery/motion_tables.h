// How the textures of single models move: see model_motion.h.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/math/vector.h"

namespace title {

constexpr int kModelMotionCount = 35, kMotionTextures = 4;

/// The way in a frame, while the player flies to the left, straight on, and to the right.
struct TextureMotion {
  u8 followsSpeed;
  u8 unused[3];
  Vec2 left, straight, right;
};

enum ModelMotionFlag : uint32_t { kMotionFollowsPlayer = 0x1 };  ///< the model is drawn around him, as the sky is

struct ModelMotion {
  s32 model;    ///< -1: the next one that asks for a motion
  u32 flags;    ///< ModelMotionFlag bits
  f32 fastest;  ///< at full throttle textures move so many times as fast
  TextureMotion textures[kMotionTextures];
};
static_assert(sizeof(TextureMotion) == 28 && sizeof(ModelMotion) == 124);

inline const Static<ModelMotion[kModelMotionCount]> modelMotions{0x82540E20};

}  // namespace title
