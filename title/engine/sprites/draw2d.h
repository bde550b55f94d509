// Draws flat elements: pictures, numbers and plain rectangles. What is drawn in a frame waits in 19 layers, which reach
// the screen in their order.
//
//   Draw2D({.image = 0x00020005, .position = {640, 360}, .flags = kDraw2DAnchorCenter, .layer = 4});
#pragma once

#include <cstdint>

#include "title/engine/math/rect.h"
#include "title/engine/math/vector.h"
#include "title/engine/render/texture_package.h"

namespace title {

enum Draw2DFlag : uint32_t {
  kDraw2DMirrorX = 0x1,
  kDraw2DMirrorY = 0x2,
  // The point of the picture that lies at its position.
  kDraw2DAnchorTopLeft = 0x4,
  kDraw2DAnchorTop = 0x8,
  kDraw2DAnchorTopRight = 0x10,
  kDraw2DAnchorLeft = 0x20,
  kDraw2DAnchorCenter = 0x40,
  kDraw2DAnchorRight = 0x80,
  kDraw2DAnchorBottomLeft = 0x100,
  kDraw2DAnchorBottom = 0x200,
  kDraw2DAnchorBottomRight = 0x400,

  kDraw2DWidth = 0x800,           ///< `scale.x` is the width
  kDraw2DHeight = 0x1000,         ///< `scale.y` is the height
  kDraw2DBehindScene = 0x80000,   ///< set by Draw2D for layer 0
  kDraw2DMatrix = 0x100000,       ///< `matrix` alone places the picture
  kDraw2DTexels = 0x4000000,      ///< texture coordinates aren't divided by the texture's size
  kDraw2DSourceSet = 0x20000000,  ///< `source` holds; otherwise it is that of `image`
};

enum Draw2DBlend : uint32_t {
  kDraw2DBlendNormal = 0,
  kDraw2DBlendAdd = 1,
  kDraw2DBlendMultiply = 3,
  kDraw2DBlendCopy = 5,
  kDraw2DBlendGlow = 6,
  kDraw2DBlendToTarget = 9,  ///< for elements with a target
};
/// In place of `blend` in a chained record: the texture lies where its own record places it, and shows through the
/// first one's picture.
constexpr uint32_t kDraw2DLayerPlaced = 3;

constexpr int kDraw2DLayerCount = 19;

/// One element.
struct Draw2DAttr {
  u32 unused0 = 0;
  u32 image = 0;           ///< an image id
  u32 color = 0xFFFFFFFF;  ///< 0xAARRGGBB
  Vec3 anchor{};           ///< the point of the picture that lies at `position`, without an anchor flag
  Vec3 position{};
  Vec3 scale{1, 1, 0};
  Rect source{};  ///< in texels; all of the texture if it has no extent at 0
  Vec3 rotation{};
  Matrix matrix{};
  u32 flags = 0;
  u32 blend = 0;
  Vec2 shear{};  ///< the angles by which the upright and the level edges lean
  f32 layer = 3;
  Ptr<const TextureRecord> texture = nullptr;  ///< drawn in place of `image`
  u32 target = 0;                              ///< 0: the screen; 1 and 2: pictures of the sprites
  Ptr<Draw2DAttr> chain = nullptr;             ///< the next texture on the same picture
};
static_assert(sizeof(Draw2DAttr) == 172);

/// Adds a texture to the picture, up to three. False when there are as many. The engine offers it; sprites, which use
/// several, chain them themselves.
bool Draw2DAttrChainAppend(Draw2DAttr& head, Draw2DAttr& next);
/// False, and nothing has changed, without a texture.
bool Draw2DAttrSetImage(Draw2DAttr& attr, const TextureRecord* texture);
/// Takes the picture's place in its texture. Does nothing when there is no such picture.
void Draw2DAttrSetImageId(Draw2DAttr& attr, uint32_t image);

/// Draws a copy of the element in this frame. There is room for 1,024; others aren't drawn.
void Draw2D(const Draw2DAttr& attr);
void Draw2DInLayer(Draw2DAttr attr, float layer);
/// How numbers are written.
inline const Constant<Format> kNumberFormat{0x820018C8, "%d"}, kScoreFormat{0x820022A0, "%u"};
/// Draws a number with ten pictures, `spacing` apart: to the right, or for a negative spacing to the left from its last
/// digit on. A format that starts with "\2" centers it. Without a format it is kNumberFormat. The record is left as its
/// last digit was drawn.
void Draw2DNumber(Draw2DAttr& attr, int32_t value, const char* format, int32_t spacing, const u32* digits);
void Draw2DRectangle(uint32_t color, const Rect& place, float layer);
void Draw2DFullScreen(uint32_t color, float layer);
/// Bars above and below the picture. `height` goes from 0 to 1.
void Draw2DLetterbox(uint32_t color, float height);

}  // namespace title
