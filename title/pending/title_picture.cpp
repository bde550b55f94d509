// Stands in for the sprites: only the animation of the title picture is there. A jet flies through the title's name.
#include <algorithm>
#include <cmath>

#include "title/core/memory.h"
#include "title/transform/draw2d.h"
#include "title/transform/image_bank.h"
#include "title/ui2d/sprite_anim.h"

namespace title {

struct SpriteAnim {
  // Counts updates and is the only clock of the animation, so the picture stands still when it
  // isn't updated.
  uint32_t frame = 0;
  float layer;
};

namespace {

enum Picture : uint32_t { kDusk = 0xA0000, kMist, kTrail, kLogo, kCutLogo, kGleam, kJet };

constexpr uint32_t kTitleBank = 8;
constexpr uint32_t kFrames = 180;
constexpr float kSlope = -0.183f;  // of the flight
constexpr Vec2 kLogoPlace{24, 206};

void DrawMist(float time, float layer) {
  // The mist moves 14 pixels a second and wraps at its own width. With a width of 1280, second 100
  // gives 1400, so x is 120.
  const float width = ImageGetWidth(kMist), x = std::fmod(time * 14, width);
  // The copy one width further left fills the gap that opens before x.
  for (float left : {x - width, x}) Draw2D({.image = kMist, .position = {left, 60}, .layer = layer});
}

/// Where the jet's engines are.
Vec3 FlightAt(float time) {
  // Squared, so the jet slows down as it arrives: 1150 pixels to go at the start, 287.5 after 1.1
  // seconds, none after 2.2. Without the max the square would grow again and the jet would fly
  // back.
  const float toGo = std::pow(std::max(1 - time / 2.2f, 0.f), 2.f) * 1150;
  // Starts at x -165 and stays at 985, where only the sine still moves it, by 2 pixels up and
  // down.
  return {985 - toGo, 221.5f - toGo * kSlope + std::sin(time * 1.7f) * 2, 0};
}

void DrawJet(const Vec3& engines, float layer) {
  // The anchor is the middle of the picture's right edge, so the trail ends at the engines.
  const Vec3 trailEnd{float(ImageGetWidth(kTrail)), ImageGetHeight(kTrail) / 2.f, 0};
  const Vec3 rotation{0, 0, std::atan(kSlope)};
  Draw2D({.image = kTrail, .anchor = trailEnd, .position = engines, .rotation = rotation, .layer = layer});
  // Two layers above the trail, which leaves the one between them for the logo.
  Draw2D({.image = kJet, .anchor = {45, 140, 0}, .position = engines, .scale = {0.8f, 0.8f}, .layer = layer + 2});
}

/// Cut as far as the jet has come.
void DrawLogo(float time, float jet, float layer) {
  const float width = ImageGetWidth(kLogo), height = ImageGetHeight(kLogo);
  // The cut runs 60 pixels ahead of the engines, measured from the logo's left edge. At the start
  // that is -165 + 60 - 24 = -129, which is clamped to 0, so the whole logo is uncut.
  const float cut = std::clamp(jet + 60 - kLogoPlace.x, 0.f, width);
  Draw2DAttr part{.image = kCutLogo,
                  .position = {kLogoPlace.x, kLogoPlace.y},
                  .source = {0, 0, cut, height},
                  .flags = kDraw2DSourceSet,
                  .layer = layer};
  Draw2D(part);
  // A gleam runs over the cut letters.
  Draw2DAttr gleam{
      .image = kGleam, .position = {std::fmod(time * 620, 3200.f) - 700, kLogoPlace.y}, .blend = kDraw2DLayerPlaced};
  // The plain part is already drawn; the same attributes now serve for a second, additive pass, so
  // the gleam has the same cut.
  part.blend = kDraw2DBlendAdd;
  Draw2DAttrChainAppend(part, gleam);
  Draw2D(part);
  // Place and source both begin at the cut, so this half joins the first without a gap.
  Draw2D({.image = kLogo,
          .position = {kLogoPlace.x + cut, kLogoPlace.y},
          .source = {cut, 0, width, height},
          .flags = kDraw2DSourceSet,
          .layer = layer});
}

}  // namespace

void SpriteAnimSetup(Ptr<SpriteAnim>&, const SpriteDesc&) {}
void SpriteAnimCreateSimple(Ptr<SpriteAnim>&, uint32_t, float) {}
bool SpriteAnimCreateWithAnim(Ptr<SpriteAnim>& sprite, uint32_t layout, const char*, float layer) {
  // The upper 16 bits select the bank: 0x80003 gives 8 and is accepted, 0xA0000 gives 10. A
  // refused layout leaves the old sprite alone.
  if (layout >> 16 != kTitleBank) return false;
  // Frees the animation that the handle still owns before it is overwritten.
  SpriteAnimDestroy(sprite);
  sprite = MemNew<SpriteAnim>(0, layer);
  return true;
}
void SpriteAnimDestroy(Ptr<SpriteAnim>& sprite) {
  MemDelete(sprite.get());
  // The other functions take null as "no sprite", so a destroyed one can still be passed to them.
  sprite = nullptr;
}

void SpriteAnimUpdate(SpriteAnim* sprite) {
  if (sprite) ++sprite->frame;
}
// No sprite counts as finished, so that nobody waits for it; otherwise it takes 180 frames, or
// three seconds.
bool SpriteAnimIsFinished(const SpriteAnim* sprite) { return !sprite || sprite->frame >= kFrames; }
float SpriteAnimGetFrame(const SpriteAnim* sprite) { return sprite ? float(sprite->frame) : 0; }

void SpriteAnimDraw(SpriteAnim* sprite) {
  if (!sprite) return;
  const float time = float(sprite->frame) / 60;
  Draw2D({.image = kDusk, .layer = sprite->layer});
  DrawMist(time, sprite->layer);
  const Vec3 jet = FlightAt(time);
  DrawJet(jet, sprite->layer);
  DrawLogo(time, jet.x, sprite->layer + 1);
}

}  // namespace title
