// Animated sprites: each plays the animations of one layout of a sprite bank. A sprite belongs to the pointer that it
// was made in. Its bank has to be loaded first.
//
//   SpriteAnimCreateWithAnim(work->panel, kPanelLayout, "panel", 6);
//   SpriteAnimPlaySegmentThen(work->panel, kSpriteOpening, kSpriteIdle);
#pragma once

#include "title/vector.h"

namespace title {

struct SpriteAnim;

/// A part of an animation, between two of its labels.
struct SpriteSegment {
  const char *start, *end;
};
using SpriteLabel = Constant<const char*>;
inline const SpriteSegment kSpriteOpening{SpriteLabel{0x82001258, "in_s"}, SpriteLabel{0x82001268, "in_e"}};
inline const SpriteSegment kSpriteIdle{SpriteLabel{0x82001250, "loop_s"}, SpriteLabel{0x82001248, "loop_e"}};
inline const SpriteSegment kSpriteClosing{SpriteLabel{0x82001270, "out_s"}, SpriteLabel{0x82001260, "out_e"}};

enum SpriteFlag : uint32_t {
  kSpriteLoops = 0x10000,  ///< plays the last segment again and again
};

struct SpriteDesc {
  uint32_t flags = 0;   ///< SpriteFlag bits
  uint32_t layout = 0;  ///< the bank in bits 16 and up, and its number there
  Vec3 position{};
  float layer = 3;
};

/// Makes the sprite, or turns the one that is there into another.
void SpriteAnimSetup(Ptr<SpriteAnim>& sprite, const SpriteDesc& description);
void SpriteAnimCreateSimple(Ptr<SpriteAnim>& sprite, uint32_t layout, float layer);
bool SpriteAnimCreateWithAnim(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation, float layer);
void SpriteAnimDestroy(Ptr<SpriteAnim>& sprite);

// Without a sprite these do nothing, and return false.
bool SpriteAnimSetAnim(SpriteAnim* sprite, const char* animation);
bool SpriteAnimPlaySegment(SpriteAnim* sprite, const SpriteSegment& segment);
/// Goes on with `next` if the sprite loops.
bool SpriteAnimPlaySegmentThen(SpriteAnim* sprite, const SpriteSegment& segment, const SpriteSegment& next);
bool SpriteAnimSetLoop(SpriteAnim* sprite, bool loops);
bool SpriteAnimSetFrame(SpriteAnim* sprite, float frame);
float SpriteAnimGetFrame(const SpriteAnim* sprite);  ///< 0 without a sprite
float SpriteAnimGetAlpha(const SpriteAnim* sprite);
bool SpriteAnimSetAlpha(SpriteAnim* sprite, float alpha);
bool SpriteAnimSetPosition(SpriteAnim* sprite, const Vec3& position);
/// Also true without a sprite.
bool SpriteAnimIsFinished(const SpriteAnim* sprite);
/// Ends a pause.
bool SpriteAnimResume(SpriteAnim* sprite);
/// 0 without a sprite.
float SpriteAnimGetFrame(const SpriteAnim* sprite);
void SpriteAnimUpdate(SpriteAnim* sprite);
void SpriteAnimDraw(SpriteAnim* sprite);

/// Plays the opening segment, then the idle one again and again.
inline void SpriteAnimOpen(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation, float layer) {
  SpriteAnimCreateWithAnim(sprite, layout, animation, layer);
  SpriteAnimPlaySegmentThen(sprite, kSpriteOpening, kSpriteIdle);
  SpriteAnimSetLoop(sprite, true);
}
/// Plays its closing segment once.
inline void SpriteAnimClose(SpriteAnim* sprite) {
  SpriteAnimPlaySegment(sprite, kSpriteClosing);
  SpriteAnimSetLoop(sprite, false);
}

/// Hides or shows one of its parts; null: all of them.
bool SpriteAnimSetPartHidden(SpriteAnim* sprite, const char* part, bool hidden);
/// The same with all parts under it.
bool SpriteAnimSetPartTreeHidden(SpriteAnim* sprite, const char* part, bool hidden);

/// A named point of the layout.
struct SpriteNode : Vec3 {
  u8 reserved[4];
  f32 alpha;
};
/// Where it was drawn last; null when it wasn't.
const SpriteNode* SpriteAnimFindNodePos(const SpriteAnim* sprite, const char* node);

}  // namespace title
