// Objects of the scene that show models. Their makers keep them, tell them in each frame what has changed, and release
// them:
//
//   if (!shadow_) shadow_ = ObjectCreateTypedB(matrix, 1, size);
//   ObjectSetParams(shadow_, GroundShadowParams{.matrix = matrix, .size = size});
//   ...
//   ObjectRelease(shadow_);
//
// The creators give null without a scene or a model, or when there is no room. ObjectSetParams does nothing with null,
// and with an object of another kind.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/animation/models.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/display_object.h"

namespace title {

// Models that play an animation.

/// For ModelObjectParams and StageModelParams.
enum ModelObjectFlag : uint32_t {
  kModelObjectFixedSpeed = 0x1,  ///< plays at the same speed when the game's time doesn't
  kModelObjectEnds = 0x2,        ///< is taken away after its animation
  kModelObjectByCenter = 0x4,    ///< is sorted by its center. Read at the start only
  kModelObjectOverScene = 0x8,   ///< is drawn with the flares. Read at the start only
  kModelObjectHolds = 0x10,      ///< doesn't start, or pauses
  kModelObjectHidden = 0x20,
  kModelObjectDrifts = 0x40,  ///< moves on with the scenery by itself
};

/// What is left out stays as it was.
struct ModelObjectParams {
  std::optional<Matrix> matrix;
  std::optional<uint32_t> flags;  ///< ModelObjectFlag bits
  std::optional<float> level;     ///< how strongly it shows
  std::optional<float> speed;
};
DisplayObject* ObjectCreateModelEx(uint32_t model, const Matrix& matrix, uint32_t flags, int32_t layer);
void ObjectSetParams(DisplayObject* object, const ModelObjectParams& params);

inline DisplayObject* ObjectCreateModel(uint32_t model, const Matrix& matrix, uint32_t flags = 0) {
  return ObjectCreateModelEx(model, matrix, flags, kDefaultDrawLayer);
}
/// Drifts with that group of stage points, or with those of the current stage.
DisplayObject* ObjectCreateModelValue(uint32_t model, const Matrix& matrix, uint32_t flags, int32_t pointGroup,
                                      int32_t layer);

/// What is left out stays as it was.
struct StageModelParams {
  std::optional<Vec3> position;
  std::optional<uint32_t> flags;  ///< ModelObjectFlag bits
  std::optional<float> level;
  std::optional<float> speed;
};
/// A model that is placed by its position only.
DisplayObject* ObjectCreateModelAlt(uint32_t model, const Vec3& position, uint32_t flags = 0);
void ObjectSetParams(DisplayObject* object, const StageModelParams& params);

// Models with one part that can be dimmed.

struct PlacedModelParams {
  Vec3 position, angles, scale;
  float level;  ///< of that part
};
/// `dimmedPart` is the model's id with the part's number in its lowest byte.
DisplayObject* ObjectCreateTypedA(uint32_t model, uint32_t dimmedPart, const PlacedModelParams& params);
/// An engine that burns, seen from afar.
inline DisplayObject* ObjectCreateTypedAFixed(const PlacedModelParams& params) {
  return ObjectCreateTypedA(kModelFarEngine, kModelFarEngine | 3, params);
}
void ObjectSetParams(DisplayObject* object, const PlacedModelParams& params);

// What belongs to aircraft.

struct EngineFlameParams {
  Matrix matrix;  ///< of the aircraft
  float speed;    ///< the throttle: widens the flame, below 0 too
  float thrust;   ///< lengthens and brightens it
  float size;
  bool visible;
};
/// The flame of an engine, as long as it is driven. It lies at `position` in the space of the matrix.
DisplayObject* ObjectCreateKind5(const Matrix& matrix, const Vec3& position, const Vec3& scale, float speed);
void ObjectSetParams(DisplayObject* object, const EngineFlameParams& params);

struct MountedFlameParams {
  Matrix matrix;
};
/// A simpler flame, the same at all speeds.
DisplayObject* ObjectCreateKind8(const Matrix& matrix, const Vec3& position, const Vec3& scale);
void ObjectSetParams(DisplayObject* object, const MountedFlameParams& params);

struct OneShotModelParams {
  Matrix matrix;
};
/// The shock wave when a player's aircraft starts to boost. Finished after its animation.
DisplayObject* ObjectCreateKind6(const Matrix& matrix);
void ObjectSetParams(DisplayObject* object, const OneShotModelParams& params);

/// The flash of a shot, for a moment. Nobody has to release it.
DisplayObject* ObjectCreateTypedC(const Matrix& matrix, const Vec3& position, float size);

struct GroundShadowParams {
  Matrix matrix;  ///< of what throws it
  float size;     ///< and how dark it is
};
/// A shadow on the ground. Mode 0: it turns with what throws it.
DisplayObject* ObjectCreateTypedB(const Matrix& matrix, int32_t mode, float size);
void ObjectSetParams(DisplayObject* object, const GroundShadowParams& params);

// What belongs to the scenery.

struct ViewModelParams {
  float level;  ///< how strongly it shows, and how fast it plays
};
/// Streaks around the camera.
DisplayObject* ObjectCreateKind12(float level);
void ObjectSetParams(DisplayObject* object, const ViewModelParams& params);

struct PositionedModelParams {
  Vec3 position;
};
DisplayObject* ObjectCreateKind15(const Vec3& position);
void ObjectSetParams(DisplayObject* object, const PositionedModelParams& params);

}  // namespace title
