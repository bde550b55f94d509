// Textures, named by ids from 1 to 1200. Calls that take a target, a GfxTextureTarget, work on the texture that was
// bound to it last; with another code nothing happens. A cube and its faces are one target, and so are kGfxTexture1D
// and kGfxTexture2D.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"
#include "title/engine/render/codes.h"

namespace title {

/// Gives zeros when there aren't enough.
void GfxGenTextures(int count, u32* ids);
void GfxDeleteTextures(int count, const u32* ids);
bool GfxIsTexture(uint32_t id);

/// Binds the texture to the target, and the active texture unit draws with it from now on. Id 0 unbinds.
void GfxBindTexture(uint32_t target, uint32_t id);
/// One of sixteen units, from kGfxTexture0 on.
void GfxActiveTexture(uint32_t unit);

// For the other modules of the renderer. What is bound in between goes to a list.

void SaveTexturesForRecording();
void RestoreTexturesAfterRecording();

}  // namespace title
