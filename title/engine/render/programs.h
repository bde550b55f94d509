// Vertex and fragment programs in HLSL, and the constants that they read. Programs are named by ids. `target` is
// kGfxVertexProgram or kGfxFragmentProgram; calls with another one do nothing. Where a program has no code,
// built-in ones draw.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "title/engine/math/vector.h"

namespace title {

/// From now on there is something to draw with where no program is enabled.
void GfxInitBuiltinPrograms();

void GfxGenPrograms(int count, u32* ids);
void GfxBindProgram(uint32_t target, uint32_t id);
/// Compiles a source for the program that is bound. False: the source has errors, and the program stays as it is.
bool GfxProgramString(uint32_t target, std::string_view source);
/// Gives compiled code to the program that is bound. False: it can't be read, and the program has none from now on.
bool GfxProgramCode(uint32_t target, std::span<const uint8_t> code);

/// Registers 0 to 67 of vertex and 0 to 15 of fragment programs. Of them 0 to 64 and 0 to 13 reach the programs.
void GfxSetProgramParam4f(uint32_t target, uint32_t index, const Vec4& value);
/// Registers 68 to 71 of vertex and 16 to 23 of fragment programs, counted from 0.
void GfxSetProgramParam4fDirect(uint32_t target, uint32_t index, const Vec4& value);

/// Before each draw: the device gets the programs and the constants that have changed.
void GfxPrepareDraw();

}  // namespace title
