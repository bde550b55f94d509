// Draws that are recorded once and repeated with one call. A list is recorded for one framebuffer.
#pragma once

#include <cstdint>

namespace title {

enum GfxListMode : uint32_t { kGfxCompile = 0x1300, kGfxCompileAndExecute = 0x1301 };

/// The first of `count` ids that follow each other; 0 when there aren't any.
uint32_t GfxGenLists(uint32_t count);
void GfxDeleteLists(uint32_t first, uint32_t count);
/// Until GfxEndList, draws and state go to the list instead of the device.
void GfxNewList(uint32_t id, GfxListMode mode);
void GfxEndList();
void GfxCallList(uint32_t id);

bool GfxIsRecordingList();
/// Whether the list was recorded for the framebuffer that is bound now.
bool GfxIsListForFramebuffer(uint32_t id);
/// The framebuffer that lists are recorded for from now on.
void GfxListFramebuffer(uint32_t framebuffer);

/// Once for each frame.
void GfxListsFrameEnd();

}  // namespace title
