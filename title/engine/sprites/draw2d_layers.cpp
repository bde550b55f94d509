/*
 * Keeps copies of the elements of a frame and draws them layer by layer, within a layer in the
 * order they were queued. Draw2DQueue fills the layers, Draw2DDrawLayers goes through them once
 * for each stage without emptying them, and Draw2DLayersReset makes room for the next frame.
 * TargetSwitch follows the target of each element and leads back to the screen at the end.
 */
#include "title/engine/sprites/draw2d_layers.h"

#include <algorithm>

#include "title/engine/core/containers.h"
#include "title/engine/math/angle.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"
#include "title/engine/sprites/draw2d_quad.h"
#include "title/engine/sprites/draw2d_system.h"

namespace title {
namespace {

struct Element {
  const Draw2DAttr* attr;
  Draw2DKind kind;
};
// The elements point into `copies`, so both must be reset together.
Vector<Element> layers[kDraw2DLayerCount];

const Static<Draw2DAttr[1024]> copies;
size_t copyCount = 0;

Draw2DAttr* Copy(const Draw2DAttr& attr, bool isPicture = true) {
  if (copyCount == copies.size()) return nullptr;
  Draw2DAttr& copy = copies[copyCount++];
  copy = attr;
  // The place in the texture is looked up on queueing. Shapes skip this, as a frame's `source` is
  // its outline.
  if (isPicture && !(copy.flags & kDraw2DSourceSet)) Draw2DAttrSetImageId(copy, copy.image);
  return &copy;
}

void BeginShape(const Draw2DAttr& attr) {
  GfxPushMatrix();
  GfxColorPacked(attr.color);
  GfxTranslate(attr.position);
  GfxRotate(attr.rotation.z * kDegreesPerRadian, {0, 0, 1});
  GfxDisable(kGfxTexture2D);
}

void DrawRectangle(const Draw2DAttr& attr) {
  BeginShape(attr);
  const float width = attr.scale.x, halfHeight = attr.scale.y * 0.5f;
  GfxBegin(kGfxPolygon);
  GfxVertex3f(0, -halfHeight, 0);
  GfxVertex3f(width, -halfHeight, 0);
  GfxVertex3f(width, halfHeight, 0);
  GfxVertex3f(0, halfHeight, 0);
  GfxEnd();
  GfxPopMatrix();
}

void DrawFrame(const Draw2DAttr& attr) {
  BeginShape(attr);
  GfxLineWidth(attr.scale.x);
  const auto& [left, top, right, bottom] = attr.source;
  GfxBegin(kGfxLineStrip);
  GfxVertex3f(left, top, 0);
  GfxVertex3f(right, top, 0);
  GfxVertex3f(right, bottom, 0);
  GfxVertex3f(left, bottom, 0);
  GfxVertex3f(left, top, 0);
  GfxEnd();
  GfxPopMatrix();
}

void Draw(const Element& element) {
  if (element.attr->color >> 24 == 0) return;
  switch (element.kind) {
    case Draw2DKind::Picture:
      return RenderPassDrawQuad(*element.attr);
    case Draw2DKind::Rectangle:
      return DrawRectangle(*element.attr);
    case Draw2DKind::Frame:
      return DrawFrame(*element.attr);
  }
}

/// Leads draws to the screen or to the pictures beside it.
class TargetSwitch {
 public:
  TargetSwitch() { GfxGetIntegers(kGfxColorWriteMask, screenMask_); }
  ~TargetSwitch() { BindScreen(); }

  // Elements in a row with the same target add to one picture. Coming back to a target after
  // another one starts it empty.
  void Select(uint32_t target) {
    if (target == selected_) return;
    if (!target) {
      BindScreen();
      RenderPassDrawScreenCopy();
    } else {
      // Only on leaving the screen: between targets 1 and 2 the screen isn't bound, and its
      // captured picture must last until it is drawn back.
      if (!selected_) RenderPassCaptureScreen();
      RenderBindTargetRecord(Draw2DGetTargetRecord(static_cast<int>(target)));
      // The pictures need their alpha too, whatever the screen's mask leaves out.
      GfxColorMask(true, true, true, true);
      GfxClearColor(0, 0, 0, 0);
      GfxClear(kGfxColor);
    }
    selected_ = target;
  }

 private:
  void BindScreen() {
    RenderBindTargetRecord(screen_);
    GfxColorMask(screenMask_[0], screenMask_[1], screenMask_[2], screenMask_[3]);
  }

  RenderPassRecord* const screen_ = RenderGetTargetRecord();
  int32_t screenMask_[4];
  uint32_t selected_ = 0;
};

}  // namespace

void Draw2DQueue(int layer, const Draw2DAttr& attr, Draw2DKind kind) {
  Draw2DAttr* copy = Copy(attr, kind == Draw2DKind::Picture);
  if (!copy) return;
  if (attr.layer == 0) copy->flags |= kDraw2DBehindScene;
  layers[std::clamp(layer, 0, kDraw2DLayerCount - 1)].push_back({copy, kind});
  // Each link is replaced by one to a copy, so no element points to the caller's records. When the
  // room runs out, the null pointer ends the chain early and the element keeps the textures it
  // has.
  for (const Draw2DAttr* next = attr.chain; next && copy; next = next->chain) copy = copy->chain = Copy(*next);
}

void Draw2DLayersReset() {
  for (Vector<Element>& layer : layers) layer.clear();
  copyCount = 0;
}

void Draw2DDrawLayers(Draw2DStage stage) {
  const bool behindScene = stage == Draw2DStage::BehindScene;
  GfxPushMatrix();
  GfxLoadIdentity();
  {
    // The inner scope ends before the matrix is popped, and its end binds the screen again.
    TargetSwitch targets;
    for (const Vector<Element>& layer : layers) {
      for (const Element& element : layer) {
        if (((element.attr->flags & kDraw2DBehindScene) != 0) != behindScene) continue;
        // Selected before Draw checks the alpha, so that an invisible element still empties its
        // target.
        targets.Select(element.attr->target);
        Draw(element);
      }
    }
  }
  GfxPopMatrix();
}

}  // namespace title
