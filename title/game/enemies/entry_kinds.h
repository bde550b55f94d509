// What the kinds of stage objects are like.
#pragma once

#include "title/engine/math/vector.h"
#include "title/engine/world/stage_place.h"

namespace title {

/// A point that the player can aim at, in the space of the entry. Key -1 ends the list.
struct MarkerPointDef {
  s32 key;
  Vec3 position;
  f32 radius;
};

/// How an entry releases those that it carries.
struct CarryParams {
  f32 delay;  ///< seconds
  s32 batch;  ///< entries at a time
  s32 count;  ///< of them all
};
static_assert(sizeof(MarkerPointDef) == 20 && sizeof(CarryParams) == 12);

/// The two lights of what they release. The steps are those of a frame.
struct ReleaseQuad {
  f32 size;
  f32 sizeStep, angleStep;
};
inline const Static<ReleaseQuad[2]> releaseQuads{0x825361D4};
inline const Static<s32[2]> releasePictures{0x8201A0A4};  ///< of the scene's pictures

enum StageKindFlag : uint32_t {
  kKindGrows = 0x1,     ///< with its distance
  kKindPassesBy = 0x2,  ///< silently; it is gone once it is behind the camera
  kKindIsHalf = 0x4,    ///< of a linked pair
};

struct StageKindEntry {
  s32 actorKind;
  u32 durability;
  u32 score;
  u32 flags;  ///< StageKindFlag bits
  Ptr<const CarryParams> carry;
  Ptr<const MarkerPointDef> markerPoints;
};
static_assert(sizeof(StageKindEntry) == 24);

extern const Static<StageKindEntry[37]> stageEntryKinds;

/// Kinds below 0 are like 0; those above 35 share an entry.
const StageKindEntry& StageTableGetEntry(int32_t kind);
inline bool StageTableTestFlags(int32_t kind, uint32_t flags) { return StageTableGetEntry(kind).flags & flags; }

/// By how much things grow with their distance. The distances of a stage rise.
struct StageDistanceFactor {
  f32 distance, factor;
};
constexpr int kDistanceFactors = 10;
extern const Static<Ptr<const StageDistanceFactor>[kStageCount]> stageDistanceFactors;
/// Point 0 to 9 of the current stage; null when it has none.
const StageDistanceFactor* StageListGetEntry(int32_t point);

/// One step from a value towards another: by a share of the way, but no less than `least` and no more than `most`. 0:
/// no such limit.
float StageStepToward(float current, float target, float share, float least, float most);

}  // namespace title
