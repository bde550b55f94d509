// What the title's data tell of the select screen.
#pragma once

#include "title/engine/math/vector.h"
#include "title/engine/sprites/sprite_anim.h"

namespace title {

constexpr int kSelectEntries = 3, kSelectVariants = 4;

/// An aircraft, and how it is shown.
struct SelectEntry {
  s32 aircraft;
  s32 actorKind;
  Vec3 start, place;
  Vec3 exit;     ///< where it goes when another one is looked at
  Vec3 takeOff;  ///< and when it is chosen
  Vec3 angles;   ///< degrees
};
static_assert(sizeof(SelectEntry) == 68);

struct SegmentNames {
  Ptr<const char> start, end;

  operator SpriteSegment() const { return {start, end}; }
};

/// How the panels change with the entry. There are two ways to come to the middle one, and so two of each.
struct MainPanelSegments {
  SegmentNames change[2], settle[2];
  SegmentNames confirm;
};
struct SidePanelSegments {
  SegmentNames change[2];
  SegmentNames settle, confirm;
};

extern const Static<SelectEntry[kSelectEntries]> selectEntries;
extern const Static<s32[kSelectVariants]> selectVariants;
extern const Static<Ptr<const char>[kSelectVariants]> variantParts;
extern const Static<MainPanelSegments[kSelectEntries]> mainPanelSegments;
extern const Static<SidePanelSegments[kSelectEntries]> sidePanelSegments;
extern const Static<s32[kSelectEntries]> selectLights;

}  // namespace title
