// What a file of sprites holds: layouts, which are trees of named animations. An animation is a picture, a named point,
// or a group of further animations, and moves along the tracks of its curves.
#pragma once

#include <algorithm>
#include <optional>
#include <span>

#include "title/engine/core/guest.h"
#include "title/engine/files/loaded_file.h"

namespace title {

/// A value over time.
struct SpriteTrack {
  s32 keyCount;
  Ptr<f32> keys;  ///< of a single key the value; of several all frames, then a value and a slope for each
};
static_assert(sizeof(SpriteTrack) == 8);

/// For layouts that aren't flat. Angles are in degrees.
struct SpriteDepthCurves {
  SpriteTrack pivotZ, z;
  SpriteTrack orbitX, orbitY, orbitZ;  ///< turns it at its position
  SpriteTrack rotationX, rotationY;    ///< turns it at its pivot
  SpriteTrack scaleZ;
};
static_assert(sizeof(SpriteDepthCurves) == 64);

struct SpriteCurves {
  u8 blend;  ///< of its pictures: a Draw2DBlend if it is 5 or 6, else the normal one
  u8 unused1;
  u8 isMask;  ///< the next animation of the same list only shows where this one is
  u8 unused3;
  SpriteTrack pivotX, pivotY;
  SpriteTrack x, y;
  SpriteTrack rotation;  ///< degrees
  SpriteTrack scaleX, scaleY;
  SpriteTrack opacity;
  Ptr<SpriteDepthCurves> depth;
};
static_assert(sizeof(SpriteCurves) == 72);

struct SpriteImage {
  Ptr<const char> name;
  s32 id;  ///< -1: none
};
static_assert(sizeof(SpriteImage) == 8);

/// Pictures that are shown one after the other. Without pictures the animation is a named point.
struct SpriteImageSet {
  u8 color[3];  ///< red, green and blue, for a named point
  u8 unused3;
  u16 unused4, unused6;
  f32 speed;  ///< pictures for each frame
  s32 count;
  Ptr<SpriteImage> images;
};
static_assert(sizeof(SpriteImageSet) == 20);

struct SpriteFrameLabel {
  f32 frame;
  Ptr<const char> name;
};
static_assert(sizeof(SpriteFrameLabel) == 8);

struct SpriteAnimRecord;

/// The first one lies on top.
struct SpriteAnimList {
  s32 count;
  Ptr<SpriteAnimRecord> records;

  std::span<const SpriteAnimRecord> Records() const;
  /// Also looks into its groups. Null when there is none of this name.
  const SpriteAnimRecord* Find(const char* name) const;
};
static_assert(sizeof(SpriteAnimList) == 8);

enum SpriteAnimKind : uint8_t { kSpriteImages = 1, kSpriteGroup = 3 };

enum SpriteAnimFlag : uint16_t {
  kSpriteAnimShown = 0x1,  ///< without it, only masks and what they mask show its pictures
  kSpriteAnimPlaced = 0x2,
  kSpriteAnimFades = 0x8,         ///< from each picture to the next
  kSpriteAnimFacesView = 0x2000,  ///< if it has curves for its depth
};

struct SpriteAnimRecord {
  Ptr<const char> name;
  f32 start, end;             ///< it is there from the first frame on, up to the second
  f32 innerStart, innerRate;  ///< how its own frames count
  u16 flags;                  ///< SpriteAnimFlag bits
  u8 unused22;
  u8 kind;  ///< SpriteAnimKind
  Ptr<void> content;
  Ptr<SpriteAnimRecord> link;  ///< it moves with this one
  s32 labelCount;
  Ptr<SpriteFrameLabel> labels;
  Ptr<SpriteCurves> curves;
  u32 unused44;

  const SpriteImageSet* Images() const {
    return kind == kSpriteImages ? static_cast<const SpriteImageSet*>(content.get()) : nullptr;
  }
  const SpriteAnimList* Group() const {
    return kind == kSpriteGroup ? static_cast<const SpriteAnimList*>(content.get()) : nullptr;
  }
  std::span<const SpriteFrameLabel> Labels() const {
    return {labels.get(), static_cast<size_t>(std::max(+labelCount, 0))};
  }
};
static_assert(sizeof(SpriteAnimRecord) == 48);

inline std::span<const SpriteAnimRecord> SpriteAnimList::Records() const {
  return {records.get(), static_cast<size_t>(std::max(+count, 0))};
}

/// How far the whole layout is moved.
struct SpriteScroll {
  SpriteTrack x, y, z;
};

struct SpriteLayout {
  u32 unused0;
  f32 start, end;  ///< its frames
  u32 unused12, unused16;
  s32 width, height;
  Ptr<SpriteScroll> scroll;
  s32 listCount;
  Ptr<SpriteAnimList> lists;
  s32 imageSetCount;
  Ptr<SpriteImageSet> imageSets;
  u32 unused48, unused52;

  /// The animations that aren't in a group. Null when the layout is empty.
  const SpriteAnimList* Root() const { return lists && listCount > 0 ? &lists[listCount - 1] : nullptr; }
};
static_assert(sizeof(SpriteLayout) == 56);

using SpriteLayouts = std::span<const Ptr<SpriteLayout>>;
/// Nothing if the file is damaged.
std::optional<SpriteLayouts> SpriteLayoutsConvert(LoadedFile& file);

float SpriteTrackEval(const SpriteTrack& track, float frame);

}  // namespace title
