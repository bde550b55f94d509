/*
 * Compiles the fallback sources for each number of texture units and checks that inputs and
 * constants land in the registers the sources name.
 */
#include "title/engine/render/builtin_programs.h"

#include <gtest/gtest.h>

#include "runtime/graphics/shader_code.h"
#include "runtime/graphics/shader_compiler.h"

namespace title {
namespace {

using graphics::ShaderProgram;

ShaderProgram Compile(std::string_view source, const char* profile) {
  // A failed compilation is reported with the compiler's messages, and an empty program is
  // returned so that the function still has a value.
  const graphics::CompiledShader compiled = graphics::CompileShader(source, kProgramEntryPoint, profile);
  const auto program = graphics::ReadShaderCode(compiled.code);
  EXPECT_TRUE(program) << compiled.messages;
  return program.value_or(ShaderProgram{});
}

TEST(BuiltinPrograms, ReadTheRegistersThatTheRendererUploads) {
  for (int units = 0; units < kBuiltinPrograms; ++units) {
    const ShaderProgram vertex = Compile(BuiltinVertexSource(units), graphics::VertexProfileName());
    // Position and colour, and one set of coordinates for each unit.
    EXPECT_EQ(vertex.inputs.size(), 2u + units);
    EXPECT_EQ(vertex.FindConstant("modelViewProjection")->firstRegister, 72);
    const graphics::ShaderConstant* matrices = vertex.FindConstant("textureMatrices");
    // With no units the source doesn't declare the matrices, so none are found and 0 stands for
    // that.
    EXPECT_EQ(matrices ? matrices->firstRegister : 0, units ? 100 : 0);

    const ShaderProgram fragment = Compile(BuiltinFragmentSource(units), graphics::PixelProfileName());
    const graphics::ShaderConstant* textures = fragment.FindConstant("textures");
    EXPECT_EQ(textures ? textures->registerCount : 0, units);
  }
}

}  // namespace
}  // namespace title
