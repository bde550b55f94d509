// What the kinds of screen effects are made of.
#pragma once

#include <array>
#include <span>

#include "title/pipeline/screen_fx.h"
#include "title/pipeline/screen_pass.h"

namespace title {

/// An effect that runs.
struct ScreenFxRequest : ScreenFxDesc {
  s32 framesLeft;
};

struct ScreenFxKindEntry {
  Fn<bool(const ScreenFxRequest&)> draw;  ///< true: it has brought the scene to the screen
  Fn<void(const ScreenFxRequest&)> update;
  s32 level;  ///< 0 to 7: lower ones come first
  Ptr<const char> fragmentPrograms[3], vertexProgram;
  u32 unused28;
};
static_assert(sizeof(ScreenFxKindEntry) == 32);
inline const Static<ScreenFxKindEntry[kScreenFxKindCount]> screenFxKinds{0x8201DBB8};

/// The programs of a kind.
PassPrograms ScreenFxPrograms(ScreenFxKind kind, int fragmentProgram = 0, std::span<const PassConstant> constants = {});

/// The image that tells trails where to show; null until it is loaded.
const TextureRecord* ScreenFxImage();
void ScreenFxPackageRelease();

using GradeConstants = std::array<PassConstant, 8>;
GradeConstants ScreenFxGradeParams(const GradeParams& grade);

}  // namespace title
