// Draws a sprite as its layout says at this moment: pictures, masks, and the named points where others write.
#include <algorithm>
#include <cmath>
#include <cstring>

#include "title/engine/math/color.h"
#include "title/engine/math/math.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/sprite_names.h"
#include "title/engine/sprites/sprite_object.h"
#include "title/engine/sprites/sprite_transform.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

// Walks the sprite's flat array of parts depth first, with one matrix on the stack for each level,
// and turns pictures into Draw2D calls and named points into nodes. A single SpriteDrawing lives
// for one draw and carries the mask state from a mask to the part that comes after it.
// SpriteAnimDraw refills the nodes and sorts them by name, and the lookups at the end rely on that
// order for their binary search. They therefore only know what the latest draw has found.
const Constant<const char*> kNodePrefix{0x82008A90, "n_"};
const Constant<double> kImageRounding{0x82008A98, 0.001};

uint32_t White(float opacity) { return ColorFromFloat4({1, 1, 1, opacity}); }

// Sorting and searching the nodes must both use this order, or the binary search misses names.
bool IsBefore(const char* a, const char* b) { return std::strcmp(a, b) < 0; }

/// One draw of a sprite.
class SpriteDrawing {
 public:
  explicit SpriteDrawing(SpriteAnim& sprite) : sprite_(sprite) {}

  void Draw() {
    MatrixPush();
    SpriteAnimBaseTransform(sprite_);
    // When the sprite plays one animation that is among its parts, only that part and what is
    // inside it are drawn, without the groups around it. Otherwise the whole list is drawn.
    if (const SpritePart* part = SpritePartFindByAnim(sprite_, sprite_.animation)) {
      DrawPart(*part, sprite_.frame, sprite_.opacity);
    } else {
      DrawParts(sprite_.parts, sprite_.frame, sprite_.opacity);
    }
    MatrixPop();
  }

 private:
  /// A mask isn't seen itself, but cuts out what is drawn next. One picture masks another in a single draw. For groups,
  /// both are drawn to targets of their own first.
  struct Mask {
    // Goes from kNone to kIsDrawn while the mask's own content is drawn, then kWaits until the
    // next part, kIsUsed during that part, and back to kNone.
    enum { kNone, kIsDrawn, kWaits, kIsUsed } state = kNone;
    bool usesTargets = false;
    // Kept from the mask until the masked picture comes, as both go into one draw. Empty if the
    // mask showed no picture, or once it has been drawn to its target.
    std::optional<Draw2DAttr> picture;
    float opacity = 0;
  };
  enum Target : uint32_t { kMaskTarget = 1, kMaskedTarget = 2 };

  void DrawParts(std::span<const SpritePart> parts, float frame, float opacity) {
    // A part is followed by all that is inside it, so the step passes over its whole content. With
    // 2 parts inside part 0, the next one of this level is part 3.
    for (size_t i = 0; i < parts.size(); i += 1 + parts[i].inside) DrawPart(parts[i], frame, opacity);
  }

  void DrawPart(const SpritePart& part, float frame, float opacity) {
    const SpriteAnimRecord& record = *part.record;
    frame = part.frame.value_or(frame);
    // The end frame is no longer part of it: from 10 to 20, frame 19.5 is drawn and 20 isn't. This
    // comes before the mask state changes, so a part that isn't there doesn't use up a waiting
    // mask.
    if (!record.curves || !(record.start <= frame && frame < record.end)) return;

    const bool isGroup = record.kind == kSpriteGroup;
    // Parts inside a masked group find the state at kIsUsed already, so they don't count as masked
    // anew and don't end the mask too early.
    const bool isMask = record.curves->isMask, isMasked = !isMask && mask_.state == Mask::kWaits;
    if (isMask) {
      mask_ = {.state = Mask::kIsDrawn, .usesTargets = isGroup};
    } else if (isMasked) {
      mask_.state = Mask::kIsUsed;
      // One group on either side is enough to need the targets, because a chain joins just two
      // pictures.
      mask_.usesTargets |= isGroup;
    }
    // Without either flag a part is skipped with all its content, unless it is a mask, is masked,
    // or lies inside one of these.
    if (record.flags & (kSpriteAnimShown | kSpriteAnimPlaced) || mask_.state != Mask::kNone) {
      // The track is limited to 0 to 1 and then multiplied with what comes from outside: a part at
      // 0.5 in a group at 0.5 is drawn with 0.25.
      opacity *= std::clamp(SpriteTrackEval(record.curves->opacity, frame), 0.f, 1.f);
      DrawContent(part, frame, opacity);
    }
    if (isMask) {
      mask_.state = Mask::kWaits;
    } else if (isMasked) {
      // The targets are put together only after the whole masked part, when all its pictures are
      // in them. Then the state is cleared, so that the part after it is drawn normally.
      if (mask_.usesTargets && !sprite_.isUnseen) DrawTargets();
      mask_ = {};
    }
  }

  void DrawContent(const SpritePart& part, float frame, float opacity) {
    const SpriteAnimRecord& record = *part.record;
    // Content runs on its own clock, while the part's movement and opacity follow the outer one.
    // With start 10, innerRate 2 and innerStart 5, outer frame 13 is inner frame 11.
    const float innerFrame = (frame - record.start) * record.innerRate + record.innerStart;
    MatrixPush();
    SpriteRecTransform(sprite_, record, frame);
    if (const SpriteImageSet* images = record.Images()) {
      // Named points are added even for a hidden part or an unseen sprite; only pictures are held
      // back then.
      if (images->count <= 0) {
        AddNode(record, *images, innerFrame, opacity);
      } else if (!part.isHidden && !sprite_.isUnseen) {
        DrawImages(record, *images, innerFrame, opacity);
      }
    }
    // The part must be an element of the sprite's array, since its content is read from the
    // elements right behind it.
    DrawParts({&part + 1, part.inside}, innerFrame, opacity);
    MatrixPop();
  }

  void AddNode(const SpriteAnimRecord& record, const SpriteImageSet& images, float frame, float opacity) {
    if (!record.name || std::strncmp(record.name, kNodePrefix, std::strlen(kNodePrefix)) != 0) return;
    const SpriteCurves& curves = *record.curves;
    const Vec3 place =
        MatrixTransformPoint({SpriteTrackEval(curves.pivotX, frame), SpriteTrackEval(curves.pivotY, frame),
                              curves.depth ? SpriteTrackEval(curves.depth->pivotZ, frame) : 0});
    // x and y go to whole numbers, so 10.6 becomes 11 and 10.4 becomes 10; z stays as it is.
    sprite_.nodes.push_back({{std::trunc(place.x + 0.5f), std::trunc(place.y + 0.5f), place.z},
                             record.name,
                             {images.color[0], images.color[1], images.color[2]},
                             opacity});
  }

  void DrawImages(const SpriteAnimRecord& record, const SpriteImageSet& images, float frame, float opacity) {
    // A single picture stays for all frames, whatever the speed is.
    if (images.count == 1) return DrawImage(record, images, 0, opacity);
    const float speed = images.speed;
    // The small addition keeps a product such as 1.9999 from falling short of picture 2.
    const float place = static_cast<float>(speed * frame + kImageRounding);
    const int64_t current = ToInt(place);
    if (!(record.flags & kSpriteAnimFades)) return DrawImage(record, images, current, opacity);

    // Sine and cosine keep the sum of the squared opacities of two pictures at 1. With speed 0.5
    // at frame 3 the place is 1.501, so picture 1 gets cos(0.501), about 0.88, and picture 2 gets
    // sin(0.501), about 0.48. Above one picture a frame the share depends on the speed alone: 0.5
    // at speed 2, with the picture before shown as well.
    const float part = speed > 1 ? 1 - 1 / speed : place - static_cast<float>(current);
    if (speed > 1) DrawImage(record, images, current - 1, opacity * std::sin(part));
    DrawImage(record, images, current, opacity * std::cos(part));
    DrawImage(record, images, current + 1, opacity * std::sin(part));
  }

  void DrawImage(const SpriteAnimRecord& record, const SpriteImageSet& images, int64_t index, float opacity) {
    // Pictures don't start over: past the last one nothing is drawn. The neighbours that fading
    // asks for, -1 and count, also end here.
    if (index < 0 || index >= images.count || images.images[index].id == -1) return;
    const uint8_t blend = record.curves->blend;
    Draw2DAttr attr{.image = static_cast<uint32_t>(images.images[index].id),
                    .color = White(opacity),
                    .matrix = MatrixStore(),
                    .flags = kDraw2DMatrix,
                    .layer = sprite_.layer};
    if (blend == kDraw2DBlendCopy || blend == kDraw2DBlendGlow) attr.blend = blend;
    if (sprite_.flags & kSpriteMirrorX) attr.flags |= kDraw2DMirrorX;
    if (sprite_.flags & kSpriteMirrorY) attr.flags |= kDraw2DMirrorY;

    // kWaits can't occur here, because DrawPart has changed it to kIsDrawn or kIsUsed before any
    // content is drawn.
    switch (mask_.state) {
      case Mask::kIsDrawn:
        if (mask_.usesTargets) return DrawTo(kMaskTarget, attr);
        mask_.picture = attr;
        mask_.opacity = opacity;
        return;
      case Mask::kIsUsed:
        return DrawMasked(attr, opacity);
      default:
        if (record.flags & kSpriteAnimShown) Draw2D(attr);
    }
  }

  void DrawMasked(Draw2DAttr& attr, float opacity) {
    if (mask_.usesTargets) {
      // The mask was a single picture, but the masked part is a group. The picture goes to the
      // mask's target before the group's first picture, and the reset keeps it from being drawn
      // there again.
      if (mask_.picture) DrawTo(kMaskTarget, *mask_.picture);
      mask_.picture.reset();
      DrawTo(kMaskedTarget, attr);
    } else if (mask_.picture) {
      mask_.picture->blend = kDraw2DLayerPlaced;
      // The chain is drawn with one colour, so it takes both opacities: 0.5 and 0.8 give 0.4.
      // Without a mask picture this branch isn't reached, and the masked picture doesn't show.
      attr.color = White(mask_.opacity * opacity);
      attr.chain = &*mask_.picture;
      Draw2D(attr);
    }
  }

  // Takes a copy, so the caller's attributes keep their own target and blend.
  static void DrawTo(Target target, Draw2DAttr attr) {
    attr.target = target;
    attr.blend = kDraw2DBlendToTarget;
    Draw2D(attr);
  }

  void DrawTargets() const {
    // There is no kDraw2DMatrix here, as the pictures got their matrices when they were drawn to
    // the targets.
    Draw2DAttr mask{.flags = kDraw2DMirrorY, .layer = sprite_.layer}, masked = mask;
    Draw2DAttrSetImage(mask, Draw2DGetTargetRecord(kMaskTarget));
    Draw2DAttrSetImage(masked, Draw2DGetTargetRecord(kMaskedTarget));
    masked.chain = &mask;
    Draw2D(masked);
  }

  SpriteAnim& sprite_;
  Mask mask_;
};

}  // namespace

void SpriteAnimDraw(SpriteAnim* sprite) {
  if (!sprite) return;
  // Cleared before the checks below, so a sprite that has become inactive or transparent doesn't
  // keep points from an earlier draw.
  sprite->nodes.clear();
  if (!(sprite->flags & kSpriteActive) || !sprite->data) return;
  if (sprite->opacity < kMathEpsilon || IsNearZero(sprite->scale)) return;
  SpriteDrawing(*sprite).Draw();
  std::ranges::sort(sprite->nodes, IsBefore, &SpriteNode::name);
}

const SpriteNode* SpriteAnimFindNodePos(const SpriteAnim* sprite, const char* name) {
  if (!sprite) return nullptr;
  const auto find = [sprite](const char* own) -> const SpriteNode* {
    const auto node = std::ranges::lower_bound(sprite->nodes, own, IsBefore, &SpriteNode::name);
    // The search gives the first node that isn't before the name, which may be a later name; only
    // if neither is before the other are they equal. The result points into the sprite's nodes and
    // is good until the next draw.
    return node == sprite->nodes.end() || IsBefore(own, node->name) ? nullptr : &*node;
  };
  if (const SpriteNode* const node = find(name)) return node;
  const char* const nameInLayout = SpriteNames::Find(sprite->layout, SpriteNames::NodesInCode, name);
  return nameInLayout ? find(nameInLayout) : nullptr;
}

const SpriteNode* SpriteAnimFindPlace(const SpriteAnim* sprite, const SpriteNode& usual) {
  if (const SpriteNode* const node = SpriteAnimFindNodePos(sprite, usual.name)) return node;
  if (!SpriteAnimIsActive(sprite) || !sprite->data) return nullptr;
  // No node was drawn. If what is shown has an animation of this name, the point is just absent at
  // this frame, and the answer is null. If it has none, the caller's own place is returned, which
  // must outlive the use of the result.
  const SpriteAnimList* const shown = sprite->animation ? sprite->animation->Group() : sprite->data->Root();
  return shown && shown->Find(usual.name) ? nullptr : &usual;
}

}  // namespace title
