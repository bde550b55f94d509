// The second half of the shader compiler: turns the SPIR-V of an HLSL program into the GLSL program that the device
// links, and lists what it reads.
#pragma once

#include <cstdint>
#include <set>
#include <span>
#include <string>

#include "runtime/graphics/shader_code.h"

namespace graphics {

/// Throws std::runtime_error with a message for the program's author. The constants that aren't `placed` get the first
/// free registers.
ShaderProgram TranslateShader(ShaderKind kind, std::span<const uint32_t> spirv, const std::set<std::string>& placed);

}  // namespace graphics
