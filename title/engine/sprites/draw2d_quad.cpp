/*
 * Turns an element into a quad on the screen and draws it with its textures in one go.
 * RenderPassDrawQuad takes the part of the texture to show, places its corners by anchor, scale,
 * rotation and shear, and then gives each texture of the chain its own coordinates at these
 * corners. The first record alone decides the quad, the color and the blending; those behind it
 * add textures. Blending is expected to be normal before a draw and is normal again after it.
 */
#include "title/engine/sprites/draw2d_quad.h"

#include <array>
#include <bit>
#include <cmath>
#include <span>
#include <utility>

#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"
#include "title/engine/sprites/image_bank.h"

namespace title {
namespace {

/// By Draw2DBlend.
struct BlendTable {
  struct {
    u32 colorSource, colorDestination, alphaSource, alphaDestination;
  } entries[10];
};
const Constant<BlendTable> kBlends{0x8208CA80,
                                   {{{kGfxSourceAlpha, kGfxInverseSourceAlpha, kGfxSourceAlpha, kGfxInverseSourceAlpha},
                                     {kGfxSourceAlpha, kGfxOne, kGfxSourceAlpha, kGfxOne},
                                     {kGfxOne, kGfxOne, kGfxOne, kGfxOne},
                                     {kGfxZero, kGfxSourceColor, kGfxZero, kGfxSourceAlpha},
                                     {kGfxDestinationColor, kGfxZero, kGfxDestinationAlpha, kGfxZero},
                                     {kGfxOne, kGfxZero, kGfxOne, kGfxZero},
                                     {kGfxSourceAlpha, kGfxOne, kGfxSourceAlpha, kGfxOne},
                                     {kGfxZero, kGfxInverseSourceColor, kGfxZero, kGfxInverseSourceAlpha},
                                     {kGfxOne, kGfxInverseSourceAlpha, kGfxOne, kGfxInverseSourceAlpha},
                                     {kGfxOne, kGfxZero, kGfxOne, kGfxZero}}}};

/// Of the picture or the quad: from the top left one on, clockwise.
template <class T>
using Corners = std::array<T, 4>;

struct TexLayer {
  const TextureRecord* texture;
  Corners<Vec2> coordinates;
};

const TextureRecord* TextureOf(const Draw2DAttr& attr) {
  // A texture set directly wins over the image id.
  return attr.texture ? attr.texture.get() : ImageGetTexture(attr.image);
}

/// In texels.
Rect SourceOf(const Draw2DAttr& attr, const TextureRecord& texture) {
  Rect source = attr.source;
  // Each axis is tested by itself, so a source may give only its columns or only its rows and take
  // the other extent from the texture.
  if (source.left == 0 && source.right == 0) source.right = +texture.width;
  if (source.top == 0 && source.bottom == 0) source.bottom = +texture.height;
  return source;
}

Vec3 AnchorOf(const Draw2DAttr& attr, const Rect& source) {
  // Each flag is a place on a grid of three by three. Of several, the first one here holds.
  for (uint32_t flag :
       {kDraw2DAnchorTopLeft, kDraw2DAnchorCenter, kDraw2DAnchorTopRight, kDraw2DAnchorBottomLeft,
        kDraw2DAnchorBottomRight, kDraw2DAnchorLeft, kDraw2DAnchorRight, kDraw2DAnchorBottom, kDraw2DAnchorTop}) {
    if (!(attr.flags & flag)) continue;
    // The flags are consecutive bits in reading order. kDraw2DAnchorCenter is bit 6, less 2 for
    // the first flag makes place 4: column 4 % 3 = 1 and row 4 / 3 = 1, thus half the width and
    // half the height.
    const int place = std::countr_zero(flag) - std::countr_zero(uint32_t{kDraw2DAnchorTopLeft});
    return {source.Width() * 0.5f * (place % 3), source.Height() * 0.5f * (place / 3), attr.anchor.z};
  }
  return attr.anchor;
}

/// From the picture's texels, counted from its top left corner, to the screen.
Matrix PlacementOf(const Draw2DAttr& attr, const Rect& source) {
  // Position, scale, rotation and anchor are all ignored here, and so are the width and height
  // flags.
  if (attr.flags & kDraw2DMatrix) return attr.matrix;
  Vec3 scale = attr.scale;
  // Turns a size into a factor: a width of 200 for a source of 50 texels scales by 4.
  if (attr.flags & kDraw2DWidth) scale.x /= source.Width();
  if (attr.flags & kDraw2DHeight) scale.y /= source.Height();
  Matrix matrix = Matrix::Identity();
  // The step applied last acts first on a point: the anchor moves to the origin, then the picture
  // is scaled and rotated around it, and finally moved to its position.
  MatrixApplyTranslate(matrix, attr.position);
  MatrixApplyRotateX(matrix, attr.rotation.x);
  MatrixApplyRotateY(matrix, attr.rotation.y);
  MatrixApplyRotateZ(matrix, attr.rotation.z);
  MatrixApplyScale(matrix, scale);
  MatrixApplyTranslate(matrix, -AnchorOf(attr, source));
  return matrix;
}

/// How far the end of an edge leans to its side.
float Lean(float angle, float length) { return IsNearZero(angle) ? 0 : std::tan(angle) * length * 0.5f; }

// The top edge moves by x and the bottom one by -x, the right edge by y and the left one by -y, so
// the shear keeps the middle of the picture in place. The corners count from the picture's own top
// left, not from that of the texture.
Corners<Vec3> QuadOf(const Draw2DAttr& attr, const Rect& source) {
  const float width = source.Width(), height = source.Height();
  const float x = Lean(attr.shear.x, height), y = Lean(attr.shear.y, width);
  const Matrix matrix = PlacementOf(attr, source);
  return {matrix.TransformPoint({x, -y, 0}), matrix.TransformPoint({width + x, y, 0}),
          matrix.TransformPoint({width - x, height + y, 0}), matrix.TransformPoint({-x, height - y, 0})};
}

Corners<Vec2> CornersOf(Rect source, uint32_t flags) {
  // Only the texture coordinates are swapped; the quad stays where it is.
  if (flags & kDraw2DMirrorX) std::swap(source.left, source.right);
  if (flags & kDraw2DMirrorY) std::swap(source.top, source.bottom);
  const auto& [left, top, right, bottom] = source;
  return {{{left, top}, {right, top}, {right, bottom}, {left, bottom}}};
}

/// The texels that lie at the corners of another quad when the element lies in its own place.
Corners<Vec2> TexelsUnder(const Corners<Vec3>& quad, Draw2DAttr attr, const Rect& source) {
  // The default depth scale of 0 would make the matrix impossible to invert. The record is a copy,
  // so the change stays here.
  attr.scale.z = 1;  // it is flat; without a depth there is no way back
  const Matrix toTexels = MatrixInverse(PlacementOf(attr, source));
  Corners<Vec2> texels;
  for (size_t i = 0; i < quad.size(); ++i) {
    const Vec3 texel = toTexels.TransformPoint(quad[i]);
    // The placement counts from the picture's corner, so its place in the texture is added. For an
    // unrotated record at x = 10, scaled by 2 and without an anchor, a quad corner at 30 gives (30
    // - 10) / 2 = 10 texels from `source.left`.
    texels[i] = {texel.x + source.left, texel.y + source.top};
  }
  return texels;
}

/// The textures of the element and its chain. Returns their number.
size_t BuildLayers(const Draw2DAttr& head, const Corners<Vec3>& quad, std::span<TexLayer> layers) {
  size_t count = 0;
  for (const Draw2DAttr* attr = &head; attr && count < layers.size(); attr = attr->chain) {
    const TextureRecord* texture = TextureOf(*attr);
    // A record without a texture takes up no texture unit; the next one moves up.
    if (!texture) continue;
    // In the first record the same value is a blend mode, kDraw2DBlendMultiply, so it doesn't
    // count there.
    const bool isPlaced = attr != &head && attr->blend == kDraw2DLayerPlaced;
    TexLayer& layer = layers[count++];
    const Rect source = SourceOf(*attr, *texture);
    // Mirroring comes from the first record for the whole chain, but a texture with a place of its
    // own isn't mirrored.
    layer = {texture, isPlaced ? TexelsUnder(quad, *attr, source) : CornersOf(source, head.flags)};
    const float width = texture->width, height = texture->height;
    const bool keepTexels = head.flags & kDraw2DTexels;
    const Vec2 scale{keepTexels ? 1 : 1 / width, keepTexels ? 1 : 1 / height};
    // Rows count from the top in a source but from the bottom in the coordinates. In a texture of
    // 256 by 128, the texel (64, 32) becomes (0.25, 0.75), or (64, 96) with kDraw2DTexels.
    for (Vec2& point : layer.coordinates) point = {point.x * scale.x, (height - point.y) * scale.y};
  }
  return count;
}

void DrawQuad(const Corners<Vec3>& quad, std::span<const TexLayer> layers) {
  const auto forEach = [&](auto&& action) {
    for (uint32_t i = 0; i < layers.size(); ++i) action(kGfxTexture0 + i, layers[i]);
  };
  forEach([](uint32_t unit, const TexLayer& layer) {
    GfxActiveTexture(unit);
    GfxEnable(layer.texture->target);
    GfxBindTexture(layer.texture->target, layer.texture->id);
  });
  GfxBegin(kGfxQuads);
  for (size_t i = 0; i < quad.size(); ++i) {
    // The coordinates of all units come before the vertex, which takes those that are current.
    forEach([&](uint32_t unit, const TexLayer& layer) { GfxMultiTexCoord2fv(unit, layer.coordinates[i]); });
    GfxVertex3f(quad[i].x, quad[i].y, quad[i].z);
  }
  GfxEnd();
  // Leaves no unit enabled or bound, so that the next draw doesn't show a texture of this one.
  forEach([](uint32_t unit, const TexLayer& layer) {
    GfxActiveTexture(unit);
    GfxDisable(layer.texture->target);
    GfxBindTexture(layer.texture->target, 0);
  });
  GfxActiveTexture(kGfxTexture0);
}

// `blend` is an index into the table and must be below 10.
void SetBlending(uint32_t blend) {
  const auto& factors = kBlends->entries[blend];
  GfxBlendFuncSeparate(factors.colorSource, factors.colorDestination, factors.alphaSource, factors.alphaDestination);
}

}  // namespace

void RenderPassDrawQuad(const Draw2DAttr& attr) {
  const TextureRecord* texture = TextureOf(attr);
  if (!texture || attr.color >> 24 == 0) return;
  const Corners<Vec3> quad = QuadOf(attr, SourceOf(attr, *texture));
  // Room for the first record and the three that Draw2DAttrChainAppend allows.
  TexLayer layers[4];
  const size_t layerCount = BuildLayers(attr, quad, layers);
  GfxColorPacked(attr.color);
  SetBlending(attr.blend);
  DrawQuad(quad, {layers, layerCount});
  if (attr.blend) SetBlending(kDraw2DBlendNormal);
}

void RenderPassDrawScreenCopy() {
  // The mirroring undoes the turning of rows in BuildLayers, so the top edge reads row 0 of the
  // coordinates. The copy blend replaces what is there instead of mixing with it.
  Draw2DAttr attr{.flags = kDraw2DMirrorY, .blend = kDraw2DBlendCopy};
  Draw2DAttrSetImage(attr, RenderPassGet(kSceneRecord));
  RenderPassDrawQuad(attr);
}

}  // namespace title
