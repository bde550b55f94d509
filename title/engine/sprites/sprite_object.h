// What a sprite is made of, for the modules that play and draw it.
#pragma once

#include <optional>

#include "title/engine/core/containers.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_layout.h"

namespace title {

/// An animation of the layout, as this sprite shows it.
struct SpritePart {
  const SpriteAnimRecord* record;
  size_t inside = 0;  ///< parts of its group, with all that is in them; they come right behind it
  bool isHidden = false;
  std::optional<float> frame;  ///< shown whatever the sprite plays
};

/// Flags beside those of its description.
enum SpriteStateFlag : uint32_t {
  kSpriteActive = 0x1,
  kSpriteFinished = 0x4,
  kSpriteStateFlags = 0xFFF,
};

struct SpriteAnim : SpriteState {
  const SpriteLayout* data = nullptr;  ///< null: it shows nothing
  bool isUnseen = false;               ///< it plays and has its nodes, but no pictures
  float segmentStart = 0, segmentEnd = 0;
  const SpriteFrameLabel *nextStart = nullptr, *nextEnd = nullptr;
  Vector<SpritePart> parts;  ///< in the order in which they are drawn
  Vector<SpriteNode> nodes;  ///< by name
};

/// Makes it show another layout; null: nothing.
void SpriteAnimBind(SpriteAnim& sprite, const SpriteDesc& description, const SpriteLayout* layout);

/// The first part that shows this animation; null when there is none.
SpritePart* SpritePartFindByAnim(SpriteAnim& sprite, const SpriteAnimRecord* record);

}  // namespace title
