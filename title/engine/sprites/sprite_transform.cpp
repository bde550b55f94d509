/*
 * Builds the transforms of a sprite and of the animations in it on the matrix stack.
 * SpriteAnimBaseTransform starts from the identity, so it has to run first; SpriteRecTransform
 * then multiplies onto what is there. Of several calls, the last one acts first on a point, so
 * both read from the outermost step to the innermost.
 */
#include "title/engine/sprites/sprite_transform.h"

#include "title/engine/math/angle.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

/// Angles about the z axis turn the other way in a mirror.
float MirrorSign(const SpriteAnim& sprite) {
  // One mirrored axis reverses the turn. Two of them amount to half a turn, which keeps it, so the
  // sign is 1 again.
  return !(sprite.flags & kSpriteMirrorX) == !(sprite.flags & kSpriteMirrorY) ? 1 : -1;
}

// The sprite must have a layout. If both flags are set, the center wins; the depth comes from the
// sprite in either case.
Vec3 PivotOf(const SpriteAnim& sprite) {
  const float width = sprite.data->width, height = sprite.data->height;
  if (sprite.flags & kSpritePivotCenter) return {width * 0.5f, height * 0.5f, sprite.pivot.z};
  if (sprite.flags & kSpritePivotBottom) return {width * 0.5f, height, sprite.pivot.z};
  return sprite.pivot;
}

// The view is pushed just to read its position. It is popped before the matrix turns towards that
// point.
void FaceView() {
  ViewPush(kScreenView);
  const Vec3 position = ViewGetPosition();
  ViewPop();
  MatrixFacePoint(position);
}

}  // namespace

void SpriteAnimBaseTransform(const SpriteAnim& sprite) {
  const Vec3 &rotation = sprite.rotation, &scale = sprite.scale;
  MatrixLoadIdentity();
  MatrixTranslate(sprite.position);
  MatrixRotateZ(rotation.z * MirrorSign(sprite));
  MatrixRotateY(rotation.y);
  MatrixRotateX(rotation.x);
  MatrixScale({sprite.flags & kSpriteMirrorX ? -scale.x : +scale.x, sprite.flags & kSpriteMirrorY ? -scale.y : +scale.y,
               scale.z});
  // Brings the pivot to the origin, so that scaling, mirroring and turning leave it at the
  // sprite's position.
  MatrixTranslate(-PivotOf(sprite));
  // The tracks say how far the contents move from the middle: with a width of 640, an x of 320
  // moves nothing.
  if (const SpriteScroll* scroll = sprite.data->scroll) {
    MatrixTranslate({SpriteTrackEval(scroll->x, sprite.frame) - sprite.data->width * 0.5f,
                     SpriteTrackEval(scroll->y, sprite.frame) - sprite.data->height * 0.5f,
                     SpriteTrackEval(scroll->z, sprite.frame)});
  }
}

void SpriteRecTransform(const SpriteAnim& sprite, const SpriteAnimRecord& record, float frame) {
  // The linked animation's transform goes outside this one's, at the same frame, and counts even
  // if this one has no curves. A chain of links must end.
  if (record.link) SpriteRecTransform(sprite, *record.link, frame);
  if (!record.curves) return;
  const SpriteCurves& curves = *record.curves;
  const SpriteDepthCurves* depth = curves.depth;
  const auto value = [frame](const SpriteTrack& track) { return SpriteTrackEval(track, frame); };
  const auto angle = [&](const SpriteTrack& track) { return value(track) * kRadiansPerDegree; };

  MatrixTranslate({value(curves.x), value(curves.y), depth ? -value(depth->z) : 0});
  if (depth) {
    if (record.flags & kSpriteAnimFacesView) FaceView();
    MatrixRotateX(-angle(depth->orbitX));
    MatrixRotateY(-angle(depth->orbitY));
    MatrixRotateZ(angle(depth->orbitZ) * MirrorSign(sprite));
    // Undone by the last translation. What lies between, the rotations and the scale, thus acts
    // about the pivot's depth, while the orbit above acts about the animation's place.
    MatrixTranslate({0, 0, value(depth->pivotZ)});
    MatrixRotateX(-angle(depth->rotationX));
    MatrixRotateY(-angle(depth->rotationY));
  }
  MatrixRotateZ(angle(curves.rotation) * MirrorSign(sprite));
  MatrixScale({value(curves.scaleX), value(curves.scaleY), depth ? value(depth->scaleZ) : 1});
  MatrixTranslate({-value(curves.pivotX), -value(curves.pivotY), depth ? -value(depth->pivotZ) : 0});
}

}  // namespace title
