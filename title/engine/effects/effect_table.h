// Kinds of effects, of what impacts leave and of rings as the title's data hold them, at addresses that aren't known.
#pragma once

#include "title/engine/effects/effect_records.h"
#include "title/engine/found/title_data.h"

namespace title {

/// Where they most likely lie.
constexpr AddressRange kEffectTables{0x82533150, 0x825352F0};
/// What a row of these tables leads to. Null: it isn't in the title's data.
template <class Record>
const Record* EffectRecordAt(const Ptr<const Record>& row) {
  return row.Address() % 4 ? nullptr : DataAt(row);
}

struct EffectKindRecord {
  u32 flags;
  u32 unused4[7];
  f32 lifetime;
  f32 drag;
  u32 unused40[2];
  f32 spread[2];
  u32 drawFlags;    ///< GeomStreamFlag bits
  u32 pictures[2];  ///< when there are no lists of them
  f32 emissionTime;
  u32 layer;  ///< in its last byte
  s32 pictureCount;
  f32 pictureRate;
  u32 pictureOrder;
  Ptr<const u32> pictureLists[2];
  u32 others[61];  ///< by the kind's style
};
static_assert(sizeof(EffectKindRecord) == 340);

/// Addresses of routines. Kinds of one style have the same update.
struct EffectRoutines {
  u32 create, update, drawSorted, draw, unused16, feed;
};
static_assert(sizeof(EffectRoutines) == 24);

/// All but its lists of pictures.
void EffectKindWrite(const EffectKindParams& kind, EffectKindRecord& record);
/// The style is one of those of `EffectKindParams::style`.
EffectKindParams EffectKindRead(const EffectKindRecord& record, size_t style);

/// What shots leave where they hit: effects that burn together.
struct ImpactKind {
  u32 unused0;
  // Particles that fly straight on, each at a speed of its own.
  Big<EffectKind> stream;  ///< 0 or less: none
  s32 streamCount;
  struct Range {
    f32 low, high;
  } streamSpeeds[16];
  Big<EffectKind> beside = kNoEffect;
  Big<EffectKind> ahead = kNoEffect;  ///< just in front of the place
  // Particles that fly apart.
  Big<EffectKind> spread = kNoEffect;
  s32 spreadCount;
  f32 spreadAngle;  ///< from one side to the other: radians, but in the title's data degrees or parts of pi
  f32 spreadReach;  ///< how far from the place they start
  f32 spreadSpeed;
  Vec3 besideOffset;
  f32 size = 1;
  f32 spreadWay[2] = {1, 1};  ///< factors for the direction around which they fly: x and y
  // How much kBundleGrows adds to the size.
  f32 growsFrom = 60, growsTo = 600, growth = 6;
};
static_assert(sizeof(ImpactKind) == 204);

/// Rings that bend the picture behind them.
struct AttachKind {
  f32 lifetime;  ///< frames, when the maker names none
  Vec3 scale, growth;
  f32 strength;
  u32 expires;  ///< otherwise it stays, unseen, until its owner releases it
  s32 bentModel = -1;
  Vec3 angles, turn;
  s32 model = -1;
};
static_assert(sizeof(AttachKind) == 68);

// What is shown without a game.
const EffectKindParams& EffectStandIn(int32_t kind);
std::span<const ImpactKind> ImpactStandIns();
std::span<const AttachKind> AttachStandIns();

}  // namespace title
