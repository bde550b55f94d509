// Animated sprites: each plays the animations of one layout of a sprite bank. A sprite belongs to the `Sprite` or the
// pointer that it was made in. Its bank has to be loaded first, and stays loaded as long as the sprite is used.
//
//   Sprite panel;
//   SpriteAnimCreateWithAnim(panel, kPanelLayout, "panel", 6);
//   SpriteAnimPlaySegmentThen(panel, kSpriteOpening, kSpriteIdle);
#pragma once

#include <optional>

#include "title/engine/core/held.h"
#include "title/engine/math/vector.h"

namespace title {

struct SpriteAnim;
struct SpriteAnimRecord;
struct SpriteFrameLabel;

/// A part of an animation, between two of its labels. Null stands for the label that holds already.
struct SpriteSegment {
  const char *start, *end;
};
using SpriteLabel = Constant<const char*>;
inline const SpriteSegment kSpriteOpening{SpriteLabel{0x82001258, "in_s"}, SpriteLabel{0x82001268, "in_e"}};
inline const SpriteSegment kSpriteIdle{SpriteLabel{0x82001250, "loop_s"}, SpriteLabel{0x82001248, "loop_e"}};
inline const SpriteSegment kSpriteClosing{SpriteLabel{0x82001270, "out_s"}, SpriteLabel{0x82001260, "out_e"}};

enum SpriteFlag : uint32_t {
  kSpriteLoops = 0x10000,      ///< plays the last segment again and again
  kSpriteBackwards = 0x20000,  ///< for a negative rate: a segment is over at its start
  kSpritePaused = 0x100000,
  kSpriteMirrorX = 0x1000000,
  kSpriteMirrorY = 0x2000000,
  kSpritePivotCenter = 0x4000000,   ///< the pivot is the middle of the layout
  kSpritePivotBottom = 0x10000000,  ///< the pivot is the middle of the layout's lower edge
};

struct SpriteDesc {
  uint32_t flags = 0;   ///< SpriteFlag bits
  uint32_t layout = 0;  ///< the bank in bits 16 and up, and its number there
  Vec3 position{};
  Vec3 rotation{};  ///< about the x, y and z axis
  Vec3 pivot{};     ///< the point of the layout that lies at the position, and that it turns about
  Vec3 scale{1, 1, 1};
  float rate = 1;  ///< frames for each update
  float opacity = 1;
  const SpriteAnimRecord* animation = nullptr;  ///< null: all of the layout
  const SpriteFrameLabel *start = nullptr, *end = nullptr;
  float layer = 3;
};

/// Makes a sprite that plays nothing yet, unless there is one.
void SpriteAnimCreate(Ptr<SpriteAnim>& sprite);
/// Makes the sprite, or turns the one that is there into another.
void SpriteAnimSetup(Ptr<SpriteAnim>& sprite, const SpriteDesc& description);
void SpriteAnimCreateSimple(Ptr<SpriteAnim>& sprite, uint32_t layout, float layer);
bool SpriteAnimCreateWithAnim(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation, float layer);
void SpriteAnimDestroy(Ptr<SpriteAnim>& sprite);
/// For classes and tasks that have sprites.
using Sprite = Held<SpriteAnim, SpriteAnimDestroy>;

// Without a sprite these do nothing, and return false or 0.

/// It plays nothing any more, until its next set-up.
void SpriteAnimClear(SpriteAnim* sprite);
bool SpriteAnimIsActive(const SpriteAnim* sprite);
/// Whether its layout lacks the animation: it plays, but shows no pictures. Screens then draw something plain instead.
bool SpriteAnimIsUnseen(const SpriteAnim* sprite);

bool SpriteAnimSetAnim(SpriteAnim* sprite, const char* animation);
bool SpriteAnimPlaySegment(SpriteAnim* sprite, const SpriteSegment& segment);
/// Goes on with `next` if the sprite loops.
bool SpriteAnimPlaySegmentThen(SpriteAnim* sprite, const SpriteSegment& segment, const SpriteSegment& next);
bool SpriteAnimSetLoop(SpriteAnim* sprite, bool loops);
bool SpriteAnimPause(SpriteAnim* sprite);
bool SpriteAnimResume(SpriteAnim* sprite);
/// Whether it has come to its segment's end and stays there. Also true without a sprite.
bool SpriteAnimIsFinished(const SpriteAnim* sprite);

float SpriteAnimGetFrame(const SpriteAnim* sprite);
/// Stays within the segment.
bool SpriteAnimSetFrame(SpriteAnim* sprite, float frame);
float SpriteAnimGetAlpha(const SpriteAnim* sprite);
/// Stays between 0 and 1.
bool SpriteAnimSetAlpha(SpriteAnim* sprite, float alpha);
bool SpriteAnimSetLayer(SpriteAnim* sprite, float layer);
bool SpriteAnimSetPosition(SpriteAnim* sprite, const Vec3& position);

struct SpriteState : SpriteDesc {
  float frame = 0;
};
/// For changes of all that a description holds: save, change, load. Loading leaves the layout, the animation and the
/// segment as they are; SpriteAnimSetup with the state takes them too.
SpriteState SpriteAnimSaveState(const SpriteAnim* sprite);
bool SpriteAnimLoadState(SpriteAnim* sprite, const SpriteState& state);

// The parts of a layout have the names of their animations. Null stands for all parts.

/// Hides or shows the pictures of a part, but not the parts in it.
void SpriteAnimSetPartHidden(SpriteAnim* sprite, const char* part, bool hidden);
/// The same with all parts in it.
void SpriteAnimSetPartTreeHidden(SpriteAnim* sprite, const char* part, bool hidden);
/// From now on the part shows this frame, whatever the sprite plays; nothing: what the sprite plays.
void SpriteAnimSetPartFrame(SpriteAnim* sprite, const char* part, std::optional<float> frame);

void SpriteAnimUpdate(SpriteAnim* sprite);
void SpriteAnimDraw(SpriteAnim* sprite);

/// A named point of the layout, on the screen.
struct SpriteNode : Vec3 {
  const char* name;
  uint8_t color[3];  ///< red, green and blue, for what belongs there
  float alpha;
};
/// Where it was drawn last; null when it wasn't.
const SpriteNode* SpriteAnimFindNodePos(const SpriteAnim* sprite, const char* node);
/// The same for the point with this name. What the sprite shows may lack it altogether: then it is the given one.
const SpriteNode* SpriteAnimFindPlace(const SpriteAnim* sprite, const SpriteNode& usual);

inline bool SpriteAnimCreatePlay(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation,
                                 const SpriteSegment& segment, float layer) {
  SpriteAnimCreateWithAnim(sprite, layout, animation, layer);
  return SpriteAnimPlaySegment(sprite, segment);
}
inline bool SpriteAnimCreatePlayThen(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation,
                                     const SpriteSegment& segment, const SpriteSegment& next, float layer) {
  SpriteAnimCreateWithAnim(sprite, layout, animation, layer);
  return SpriteAnimPlaySegmentThen(sprite, segment, next);
}
/// Plays the opening segment, then the idle one again and again.
inline void SpriteAnimOpen(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation, float layer) {
  SpriteAnimCreatePlayThen(sprite, layout, animation, kSpriteOpening, kSpriteIdle, layer);
  SpriteAnimSetLoop(sprite, true);
}
/// Plays its closing segment once.
inline void SpriteAnimClose(SpriteAnim* sprite) {
  SpriteAnimPlaySegment(sprite, kSpriteClosing);
  SpriteAnimSetLoop(sprite, false);
}

}  // namespace title
