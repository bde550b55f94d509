// Pictures beside the screen, which scenes and 2D elements are drawn to and drawn with.
#pragma once

#include <string_view>

#include "title/engine/passes/render_target.h"
#include "title/engine/render/texture_package.h"

namespace title {

/// A texture like any other, and what draws to it.
struct RenderPassRecord : TextureRecord {
  RenderTarget surface;
};

/// Records that several modules know.
enum RenderPassNumber : int {
  kSceneRecord = 0,    ///< the frame, until its last passes bring it to the screen
  kDepthRecord = 1,    ///< the depth of kSceneRecord; can't be drawn to
  kCaptureRecord = 2,  ///< a copy of the frame so far
  kMirrorRecord = 11,  ///< what water shows
  kEffectRecord = 20,  ///< large effects, on their way to the scene
  kRenderPassCount = 21,
};

void RenderPassesSetup();
void RenderPassesTeardown();

/// Null for other numbers.
RenderPassRecord* RenderPassGet(int number);

/// What is drawn to from now on; null: the screen.
void RenderBindTargetRecord(RenderPassRecord* record);
RenderPassRecord* RenderGetTargetRecord();

/// Draws to another record until RenderPopTargetRecord. False when that is so already.
bool RenderPushTargetRecord(RenderPassRecord* record);
bool RenderPopTargetRecord();

/// The width and height of what RenderBindTargetRecord has chosen.
Vec2 RenderGetTargetSize();

/// Compiles a vertex or fragment program, and leaves it bound. `target` is as in GfxBindProgram. 0: it has errors.
uint32_t PassProgramCreate(std::string_view source, uint32_t target);

}  // namespace title
