// Effects on the whole picture. Whoever wants one asks for it for some frames; up to eight run at a time, one of a
// kind.
//
//   ScreenFxAdd(ScreenFxOf(kFxSoften, SoftenParams{.radius = 2}));
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

enum ScreenFxKind : int32_t {
  kFxNone = 0,  ///< runs while there is no other
  kFxFocus = 5,
  kFxTrail = 9,
  kFxGlow = 10,
  kFxSoften = 13,
  kFxLines = 24,
  kFxCut = 26,  ///< while it waits to begin, effects that are added last for one frame
  kFxGrade = 28,
  kFxColorCut = 29,  ///< cuts like kFxCut
  kFxFade = 31,
  kFxLens = 36,
  kScreenFxKindCount = 38,
};

struct ScreenFxDesc {
  s32 kind;
  s32 frames;  ///< at least 1
  u32 parameters[32];
  u32 keepsScene;  ///< of kFxGlow: others that run see the picture without it

  /// As its kind has them.
  template <class T>
  T& Parameters() {
    static_assert(sizeof(T) <= sizeof parameters);
    return reinterpret_cast<T&>(parameters);
  }
  template <class T>
  const T& Parameters() const {
    return const_cast<ScreenFxDesc*>(this)->Parameters<T>();
  }
};
static_assert(sizeof(ScreenFxDesc) == 140);

/// Blurs what lies before and behind the point that the main view looks at.
struct FocusParams {
  u32 unused[4];
  u32 nearSteps, farSteps;  ///< of depth, 0 to 255, until the picture is blurred in full
};
/// Shows the last four frames, where the image of the effects is bright.
struct TrailParams {
  u32 unused[4];
  Vec4 mixture;  ///< how strong the trail is, and the weight of each frame
};
/// Bright things shine.
struct GlowParams {
  f32 threshold;
  Vec3 color;  ///< of the threshold
  f32 strength;
  s32 passes;  ///< up to 20; 0: no glow
  f32 radius;
};
struct SoftenParams {
  f32 radius;  ///< in texels
};
/// Lines that fly out from the middle.
struct LineParams {
  Vec2 offset;
  f32 opacity;
  f32 innerRadius;
};
struct GradeParams {
  f32 brightness, contrast;  ///< -255 to 255, and to 127
  f32 saturation;            ///< 1: as it is
  Vec3 tint;
};
struct FadeParams {
  u32 from, to;  ///< 0xAARRGGBB
  u32 layer;
};
/// The trail, graded, in the shape of the image of the effects, with lines.
struct LensParams {
  f32 size;  ///< 80 and more: all of the screen
  LineParams lines;
  GradeParams grade;
};

void ScreenFxTaskCreate();
template <class Params>
ScreenFxDesc ScreenFxOf(ScreenFxKind kind, const Params& params, int32_t frames = 1) {
  ScreenFxDesc desc{.kind = kind, .frames = frames};
  desc.Parameters<Params>() = params;
  return desc;
}
/// Begins with the next update, in place of one of its kind. False for an unknown kind, or when eight others wait.
bool ScreenFxAdd(const ScreenFxDesc& desc);
/// Fades from one color, 0xAARRGGBB, to another. `layer` is that of 2D drawing.
void ScreenFxFade(uint32_t from, uint32_t to, int32_t frames, int32_t layer);
/// Brings the scene to the screen, with the effects that run.
void ScreenFxDrawScene();

/// Loads the textures of effects.
void ScreenFxPackageLoadStart();
/// Whether they are there. To be asked in every frame until then.
bool ScreenFxPackagePoll();

}  // namespace title
