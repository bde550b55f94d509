// Built-in programs that draw any model. They replace compiled programs of the game files that can't be read.
#pragma once

namespace title {

/// Binds those that fit the switches.
void ModelProgramsBind();

/// The beginning of a source, as HLSL: what the renderer hands to every program.
extern const char* const kProgramRegisters;
/// Follows it. Definitions before both say what the program has to do.
extern const char* const kModelProgram;

}  // namespace title
