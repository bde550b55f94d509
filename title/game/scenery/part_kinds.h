// What the parts of stage objects are given: the records that StageObjPartEntry::data leads to, by the part's kind.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/math/vector.h"

namespace title {

enum StageObjPartNumber : int32_t {
  kPartGroup,  ///< of lights, which swell
  kPartCloud,
  kPartFires,
  kPartSmokes,
  kPartMist,  ///< follows the record, without data
  kPartNearModel,
  kPartModel,
  kPartFadedModel,
  kPartUnknown,
};

/// The addresses of the title's routines for each kind of parts. Only which of them are equal matters, and their order.
struct PartRoutines {
  u32 create, update, draw;
};
constexpr int32_t kPartKinds = 14;
inline const Static<PartRoutines[kPartKinds]> partRoutines{0x8253E320};

/// What kPartCloud, kPartFires and kPartSmokes are given. All but the drift lie in the record's space.
struct StageObjPartEmitter {
  Vec3 position, direction;
  Vec3 drift;  ///< by frame. That of the first one holds for all
};
static_assert(sizeof(StageObjPartEmitter) == 36);

/// What kPartModel is given. The other two models have an offset alone.
struct StageObjPartModel {
  u32 model;
  Vec3 offset;
};

enum StageObjGroupMode : uint32_t {
  kGroupGrows = 1,   ///< one light after the other, then back again
  kGroupPulses = 2,  ///< once in 60 frames
};
struct StageObjGroupLight {
  u32 picture;  ///< of groupPictures
  u32 mode;     ///< StageObjGroupMode; that of the first one holds for all
  Vec3 position;
  Vec2 size;
  u32 unused[4];
  f32 start;  ///< frames until it grows, or by which its pulse is ahead
};
static_assert(sizeof(StageObjPartModel) == 16 && sizeof(StageObjGroupLight) == 48);

/// Numbers of scenePictures.
inline const Static<u32[4]> groupPictures{0x820266D0};

}  // namespace title
