// Copies of what is drawn so far, for drawing code that samples the picture it draws to.
#pragma once

#include "title/engine/passes/render_pass.h"

namespace title {

/// Into kSceneRecord.
void RenderPassCaptureScreen();

/// Into kCaptureRecord, the first time after each reset.
void RenderPassCaptureOnce();
void RenderPassCaptureReset();

void RenderPassCompositeSetup();
/// Draws a record over the scene, but not where that is nearer. The record's color adds to what its alpha leaves of
/// the scene's. Gives the new depths too: the depth test should let them all pass.
void RenderPassComposite(const RenderPassRecord& record);

}  // namespace title
