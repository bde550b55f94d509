/*
 * Fills in element records and hands them to the layers. Numbers, rectangles and Draw2DInLayer all
 * end in Draw2D, which passes the record to Draw2DQueue. The queue copies it with its chain, so a
 * caller may change and reuse its record right after the call. The screen changes only when the
 * layers are drawn.
 */
#include "title/engine/sprites/draw2d.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>

#include "title/engine/core/display.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/pictures.h"

namespace title {
namespace {

const Constant<float> kLetterboxLayer{0x820090D8, 9};

constexpr int kMaxChained = 3;
constexpr char kCentered = 2;

}  // namespace

// Links the caller's own record, so `next` must live until Draw2D has copied the chain. The loop
// looks at the head and its first two followers; if the second has one behind it, the chain is
// full.
bool Draw2DAttrChainAppend(Draw2DAttr& head, Draw2DAttr& next) {
  Draw2DAttr* last = &head;
  for (int i = 0; i < kMaxChained; ++i, last = last->chain) {
    if (last->chain) continue;
    last->chain = &next;
    return true;
  }
  return false;
}

bool Draw2DAttrSetImage(Draw2DAttr& attr, const TextureRecord* texture) {
  if (!texture) return false;
  attr.texture = texture;
  attr.source = {0, 0, float(texture->width), float(texture->height)};
  attr.flags |= kDraw2DSourceSet;
  return true;
}

void Draw2DAttrSetImageId(Draw2DAttr& attr, uint32_t image) {
  if (ImageIsTexture(image)) {
    const TextureRecord* texture = ImageGetTexture(image);
    if (!texture) return;
    attr.source = {0, 0, float(texture->width), float(texture->height)};
  } else {
    const ImageEntry* entry = ImageGetEntry(image);
    if (!entry) return;
    const float left = std::trunc(entry->left), top = std::trunc(entry->top);
    attr.source = {left, top, left + std::trunc(entry->width), top + std::trunc(entry->height)};
  }
  attr.flags |= kDraw2DSourceSet;
}

void Draw2D(const Draw2DAttr& attr) {
  const bool isVisible = attr.color >> 24 != 0;
  // An invisible element with a target still has to wait in its layer: switching to its target
  // empties that picture.
  if (!isVisible && !attr.target) return;
  Draw2DQueue(ToInt(attr.layer), attr, Draw2DKind::Picture);
}

void Draw2DInLayer(Draw2DAttr attr, float layer) {
  // The record's own layer is clamped because Draw2DQueue marks an element as behind the scene
  // only if this field is 0.
  attr.layer = float(std::clamp(ToInt(layer), 0, kDraw2DLayerCount - 1));
  Draw2D(attr);
}

void Draw2DNumber(Draw2DAttr& attr, int32_t value, const char* format, int32_t spacing, const u32* digits) {
  if (!digits) return;
  char buffer[256];
  std::snprintf(buffer, sizeof buffer, format ? format : kNumberFormat, value);
  std::string_view text = buffer;
  float x = attr.position.x;
  if (text.starts_with(kCentered)) {
    text.remove_prefix(1);
    // Four characters 11 apart: 4 * 11 / 2 = 22, so a number at 100 starts at 78.
    x -= float(text.size() * std::abs(spacing) / 2);
  }
  const auto draw = [&](unsigned char character) {
    if (!std::isprint(character)) return;
    if (std::isdigit(character)) {
      // kDraw2DSourceSet must be unset in the record, or all digits would share one source.
      attr.image = digits[character - '0'];
      attr.position.x = x;
      Draw2D(attr);
    }
    // A sign or other printable character draws nothing but keeps its place.
    x += float(spacing);
  };
  if (spacing > 0) {
    std::for_each(text.begin(), text.end(), draw);
  } else {
    std::for_each(text.rbegin(), text.rend(), draw);
  }
}

void Draw2DRectangle(uint32_t color, const Rect& place, float layer) {
  Draw2D({.image = kPicturePlain,
          .color = color,
          .position = {place.left, place.top, 0},
          .scale = {place.Width(), place.Height(), 0},
          .flags = kDraw2DWidth | kDraw2DHeight,
          .layer = layer});
}
void Draw2DFullScreen(uint32_t color, float layer) {
  Draw2DRectangle(color, {0, 0, DisplayGetWidth(), DisplayGetHeight()}, layer);
}

void Draw2DLetterbox(uint32_t color, float factor) {
  const float width = DisplayGetWidth(), bottom = DisplayGetHeight();
  // With a height of 720 the extent is 270, so a factor of 0.5 gives (720 - 540) * 0.5 * 0.5 = 45.
  const float height = (bottom - Draw2DGetDerivedExtent() * 2) * factor * 0.5f;
  Draw2DRectangle(color, {0, 0, width, height}, kLetterboxLayer);
  Draw2DRectangle(color, {0, bottom - height, width, bottom}, kLetterboxLayer);
}

}  // namespace title
