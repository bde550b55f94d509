// The console's shader compiler: HLSL in, shader code out.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace graphics {

const char* VertexProfileName();
const char* PixelProfileName();

struct CompiledShader {
  std::vector<uint8_t> code;  ///< shader_code.h tells what it holds; empty after an error
  std::string messages;       ///< a line for each error or warning, with its line number
};

/// Can be called from any thread. A source compiled before is answered from memory.
CompiledShader CompileShader(std::string_view source, const char* entryPoint, const char* profile);

/// Reads what the language declares, in the background. Else the first program waits for it: a tenth of a second.
void PrepareShaderCompiler();

}  // namespace graphics
