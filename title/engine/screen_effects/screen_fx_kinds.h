// What the kinds of screen effects are made of.
#pragma once

#include <array>
#include <span>

#include "title/engine/passes/screen_pass.h"
#include "title/engine/screen_effects/screen_fx.h"

namespace title {

/// An effect that runs.
struct ScreenFxRequest : ScreenFxDesc {
  s32 framesLeft;
};

struct ScreenFxKindEntry {
  u32 hasDraw, hasUpdate;  ///< not 0: the title does something then
  s32 level;               ///< 0 to 7: lower ones come first
  Ptr<const char> fragmentPrograms[3], vertexProgram;
  u32 unused28;
};
static_assert(sizeof(ScreenFxKindEntry) == 32);
inline const Static<ScreenFxKindEntry[kScreenFxKindCount]> screenFxKinds{0x8201DBB8};

/// For tests: in the order in which they draw.
std::span<const ScreenFxRequest> ScreenFxRunning();

// What the kinds draw. True: it has brought the scene to the screen.
bool ScreenFxBlurChainDraw(const ScreenFxRequest& request);
bool ScreenFxDepthBandDraw(const ScreenFxRequest& request);
bool ScreenFxFourTapDraw(const ScreenFxRequest& request);
bool ScreenFxGradeDraw(const ScreenFxRequest& request);
bool ScreenFxLinesDrawScene(const ScreenFxRequest& request);
bool ScreenFxTrailDraw(const ScreenFxRequest& request);
bool ScreenFxTrailGradeDraw(const ScreenFxRequest& request);
void ScreenFxLinesBuildScreen(const ScreenFxRequest& request);
void ScreenFxLinesBuildPass(const ScreenFxRequest& request);

/// The programs of a kind.
PassPrograms ScreenFxPrograms(ScreenFxKind kind, int fragmentProgram = 0, std::span<const PassConstant> constants = {});
/// The first fragment program, behind the renderer's own vertex program.
PassPrograms ScreenFxFragmentProgram(ScreenFxKind kind, std::span<const PassConstant> constants);

/// The image that tells trails where to show; null until it is loaded.
const TextureRecord* ScreenFxImage();
void ScreenFxPackageRelease();

using GradeConstants = std::array<PassConstant, 8>;
GradeConstants ScreenFxGradeParams(const GradeParams& grade);

}  // namespace title
