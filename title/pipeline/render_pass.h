// Pictures beside the screen, which scenes and 2D elements are drawn to and drawn with.
#pragma once

namespace title {

struct RenderPassRecord;

/// One of 21; null for other numbers.
RenderPassRecord* RenderPassGet(int number);

/// What is drawn to from now on; null: the screen.
void RenderBindTargetRecord(RenderPassRecord* record);
RenderPassRecord* RenderGetTargetRecord();

/// Draws to another record until RenderPopTargetRecord. False when that is so already.
bool RenderPushTargetRecord(RenderPassRecord* record);
bool RenderPopTargetRecord();

/// Keeps what was drawn in record 0, and draws that over everything.
void RenderPassCaptureScreen();
void RenderPassDrawScreenCopy();

/// Draws a record over the picture, by the depth of both.
void RenderPassComposite(RenderPassRecord* record);
/// The picture is captured anew when it is needed next.
void RenderPassCaptureReset();

}  // namespace title
