// Animated models, for those who show them. A model is known by the key that ModelCreate gives. Its parts are its
// nodes, from 1; part 0 is the whole model. Nothing happens without such a model or part.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/math/shapes.h"

namespace title {

/// What a part hangs on by: first the scale works, then the angles, then the translation.
struct ModelTransform {
  Vec3 translation{}, angles{};
  Vec3 scale{1, 1, 1};
};

/// 0 when the stage hasn't loaded it, or without room.
uint32_t ModelCreate(uint32_t model, const Vec3& position = {}, const Vec3& angles = {});
void ModelRemove(uint32_t key);
/// Shows the models that the stage keeps back until their group is called. So far nobody calls one.
void ModelPlaceGroup(uint32_t group);
/// The first one that a stage has placed with this tag, or 0.
uint32_t ModelFindByTag(uint32_t tag);

/// Plays its animation from that second on. Below speed 0 it plays backwards; speed 0 holds it there.
void ModelPlayById(uint32_t key, float start, float speed);
/// In place of a second. Backwards, the animation starts at its end in both cases.
inline const Constant<float> kModelClipStart{0x820012DC, -1}, kModelClipEnd{0x82009978, -2};
void ModelSetPaused(uint32_t key, bool paused);
void ModelSetSpeed(uint32_t key, float speed);
bool ModelIsPlaying(uint32_t key);
/// Seconds since its animation began.
float ModelGetTime(uint32_t key);

/// In the world, except for its radius, which is that of the model's own space.
std::optional<Sphere> ModelGetBounds(uint32_t key);
/// From a part to the world. Null when there is no such part.
const Matrix* ModelGetPartMatrix(uint32_t key, int32_t part);
void ModelSetPartMatrix(uint32_t key, int32_t part, const Matrix& matrix);

/// Null when there is no such part.
const ModelTransform* ModelGetPartTransform(uint32_t key, int32_t part);
/// What is left out stays as it was.
struct ModelPartMove {
  std::optional<Vec3> translation, angles, scale;
};
void ModelSetPartTransform(uint32_t key, int32_t part, const ModelPartMove& move);

/// Shows or hides a part with all that hangs on it.
void ModelSetEnabled(uint32_t key, int32_t part, bool enabled);
/// How strongly it shows, from 0 to 1.
void ModelSetPartLevel(uint32_t key, int32_t part, float level);
/// 1 to 3: the more the part turns its z axis to the camera, the less it shows; 1 fades most softly. 0: it doesn't
/// fade.
void ModelSetPartFadeMode(uint32_t key, int32_t part, int mode);

/// See RenderSetPassMask, RenderSetDrawLayer and RenderSetDrawFlag.
void ModelSetPassMask(uint32_t key, uint32_t scenes);
void ModelSetDrawLayer(uint32_t key, int32_t layer);
void ModelSetDrawFlagByte(uint32_t key, bool byCenter);

}  // namespace title
