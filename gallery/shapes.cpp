/*
 * Draws the flat shapes of the scenes in immediate mode and sets up the state they are drawn with.
 * The shapes send pixel places at depth 0, so they need the projection of UsePixels, or one like
 * it, to be in effect. Textures and programs are bound and enabled here and stay so when the call
 * returns; whatever is drawn next uses them.
 */
#include "gallery/shapes.h"

#include <cmath>
#include <numbers>

using namespace title;

namespace gallery {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

Vec4 Rainbow(float turn) {
  // Each channel swings between 0.25 and 0.95, a third of a turn apart: at turn 0 red is 0.95,
  // green and blue are 0.425.
  const auto channel = [turn](float phase) { return 0.6f + 0.35f * std::cos(kTurn * (turn - phase)); };
  return {channel(0), channel(1 / 3.f), channel(2 / 3.f), 1};
}

void UsePixels() {
  GfxMatrixMode(kGfxProjection);
  GfxLoadIdentity();
  // Bottom comes before top here, and giving kHeight as the bottom makes y grow downwards.
  GfxOrtho2D(0, kWidth, kHeight, 0);
  GfxMatrixMode(kGfxModelView);
  GfxLoadIdentity();
}

void DrawBox(const Box& box, const Vec4& color) {
  GfxBegin(kGfxQuads);
  GfxColor4f(color.x, color.y, color.z, color.w);
  for (const Vec2& corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
    GfxTexCoord2fv(corner);
    GfxVertex3f(box.left + corner.x * box.width, box.top + corner.y * box.height, 0);
  }
  GfxEnd();
}

void DrawGradient(const Vec4& top, const Vec4& bottom) {
  GfxBegin(kGfxQuads);
  for (const Vec2& corner : {Vec2{0, 0}, Vec2{0, kHeight}, Vec2{kWidth, kHeight}, Vec2{kWidth, 0}}) {
    const Vec4& color = corner.y == 0 ? top : bottom;
    GfxColor4f(color.x, color.y, color.z, color.w);
    GfxVertex3f(corner.x, corner.y, 0);
  }
  GfxEnd();
}

void DrawDisc(const Vec2& center, float radius, const Vec4& color) {
  constexpr int kCorners = 96;
  GfxBegin(kGfxPolygon);
  GfxColor4f(color.x, color.y, color.z, color.w);
  for (int i = 0; i < kCorners; ++i) {
    const float angle = kTurn * i / kCorners;
    GfxVertex3f(center.x + radius * std::cos(angle), center.y + radius * std::sin(angle), 0);
  }
  GfxEnd();
}

void BindNewTexture() {
  u32 id;
  GfxGenTextures(1, &id);
  GfxBindTexture(kGfxTexture2D, id);
  GfxEnable(kGfxTexture2D);
}

void UseProgram(uint32_t target, const char* source) {
  u32 id;
  GfxGenPrograms(1, &id);
  GfxBindProgram(target, id);
  // The text goes to whatever program is bound to the target, so binding has to come first.
  GfxProgramString(target, source);
  GfxEnable(target);
}

}  // namespace gallery
