/*
 * Compiles small HLSL programs and compares what comes out. Where the content of a program
 * matters, Compile reads the bytes back with ReadShaderCode, so that the byte format is covered as
 * well, and Describe turns the table of constants into short lines. The last two tests turn to the
 * bytes themselves: padded, cut short, damaged, or naming registers that don't exist.
 */
#include "runtime/graphics/shader_compiler.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>
#include <thread>

#include "runtime/graphics/shader_code.h"

namespace graphics {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

ShaderProgram Compile(std::string_view source, const char* profile) {
  const CompiledShader compiled = CompileShader(source, "main", profile);
  const auto program = ReadShaderCode(compiled.code);
  // The test fails here with the compiler's messages and goes on with an empty program, instead of
  // reading a missing value.
  if (!program) ADD_FAILURE() << compiled.messages;
  return program.value_or(ShaderProgram{});
}
ShaderProgram CompileVertex(std::string_view source) { return Compile(source, VertexProfileName()); }
ShaderProgram CompilePixel(std::string_view source) { return Compile(source, PixelProfileName()); }

// In "bones c8+30 4x3[10]" 30 registers from c8 on hold 10 elements of 4 rows and 3 columns. A
// sampler's type is the number of its ConstantType: 1 is Sampler2D, 3 SamplerCube.
std::vector<std::string> Describe(const std::vector<ShaderConstant>& constants) {
  std::vector<std::string> lines;
  for (const ShaderConstant& constant : constants) {
    lines.push_back(constant.registerSet == RegisterSet::Sampler
                        ? fmt::format("{} s{} type {}", constant.name, constant.firstRegister, int(constant.type))
                        : fmt::format("{} c{}+{} {}x{}[{}]", constant.name, constant.firstRegister,
                                      constant.registerCount, constant.rows, constant.columns, constant.elements));
  }
  return lines;
}

TEST(ShaderCompiler, ListsTheConstantsThatAProgramUses) {
  const ShaderProgram vertex = CompileVertex(R"(
    float4x4 world : register(c80);
    float4 rows[4] : register(c72);
    float4x3 bones[10];  // behind the rows is the world, so these go where there is room
    float4 unused : register(c5);
    float2 scale : register(c6);
    float fade;
    float4 next : register(c7);
    struct Light { float4 direction; float3 color; } lights[3] : register(c108);
    float4 main(float4 p : POSITION, float4 i : BLENDINDICES) : POSITION {
      return mul(p, world) + p.x * rows[2] + mul(p, bones[i.x]).xyzz * scale.x * fade + next + lights[1].direction;
    })");
  // bones needs 3 registers for each of its 10 elements. These 30 don't fit below scale at c6, so
  // they go behind next, from c8 to c37; fade, declared later, still gets c0. A Light takes 2
  // registers, so three of them take 6.
  EXPECT_THAT(Describe(vertex.constants),
              ElementsAre("fade c0+1 1x1[1]", "scale c6+1 1x2[1]", "next c7+1 1x4[1]", "bones c8+30 4x3[10]",
                          "rows c72+4 1x4[4]", "world c80+4 4x4[1]", "lights c108+6 1x1[3]"));

  const ShaderProgram pixel = CompilePixel(R"(
    sampler2D first;
    samplerCUBE sky : register(s0);
    sampler2D picture : register(s3);
    float4 tint : register(c16);
    float4 main(float3 t : TEXCOORD0) : COLOR0 {
      return tex2D(first, t.xy) + texCUBE(sky, t) + tex2D(picture, t.xy) * tint;
    })");
  // sky asks for s0, so first gets s1 although it is declared before.
  EXPECT_THAT(Describe(pixel.constants), testing::UnorderedElementsAre("tint c16+1 1x4[1]", "sky s0 type 3",
                                                                       "first s1 type 1", "picture s3 type 1"));
  EXPECT_EQ(pixel.FindConstant("picture")->firstRegister, 3);
  EXPECT_EQ(pixel.FindConstant("absent"), nullptr);
}

TEST(ShaderCompiler, GivesConstantsThatAreUsedTheFirstFreeRegisters) {
  const ShaderProgram program = CompilePixel(R"(
    #define AT(n) : register(c##n)
    float4x4 unused;
    const float4 first;
    float4 own = {1, 1, 1, 1};
    float4 rows[2] : ROWS AT(1), after;
    uniform int count;
    bool never;
    float4 main(uniform float4 given : register(C5)) : COLOR0 {
      return never ? 0 : first * own + rows[1] + after + count + given;
    })");
  // unused takes no room, else first wouldn't be at c0. AT(1) puts rows at c1 and c2, so after
  // gets c3 and count c4, while given brings c5 from its parameter. own, which has an initial
  // value, and never, a bool, are expected to be absent though the program reads them.
  EXPECT_THAT(Describe(program.constants), ElementsAre("first c0+1 1x4[1]", "rows c1+2 1x4[2]", "after c3+1 1x4[1]",
                                                       "count c4+1 1x1[1]", "given c5+1 1x4[1]"));
}

TEST(ShaderCompiler, ListsWhatAVertexHolds) {
  const ShaderProgram program = CompileVertex(R"(
    void main(float3 p : position, float3 q : POSITION1, float2 t[2] : TEXCOORD4,
              out float4 o : POSITION) {
      o = float4(p + q, t[0].x + t[1].y);
    })");
  const auto input = [](VertexUsage usage, int index) { return VertexInput{usage, uint8_t(index)}; };
  // The place in this list is the number of the vertex attribute, so the order counts. An array
  // has an entry for each element: t[2] from TEXCOORD4 on gives 4 and 5.
  EXPECT_THAT(program.inputs, ElementsAre(input(VertexUsage::Position, 0), input(VertexUsage::Position, 1),
                                          input(VertexUsage::TexCoord, 4), input(VertexUsage::TexCoord, 5)));
}

TEST(ShaderCompiler, TellsWhatIsWrongAndWhere) {
  const struct {
    const char *source, *message;
  } cases[] = {
      {"float4 main() : COLOR0 {\n  return 1 +\n  nothing;\n}", "shader:3: 'nothing' : unknown variable"},
      {"float4 other() : COLOR0 { return 1; }", "Entry point not found"},
      {"uint count; float4 main() : COLOR0 { return count; }", "'count' : a constant has to be made of floats"},
      {"float4 far : register(c256); float4 main() : COLOR0 { return far; }", "'far' : there are no registers for it"},
      {"float4 all[256]; float4 more; float4 main() : COLOR0 { return all[more.x]; }", "'more' : there are no reg"},
      {"sampler2D far : register(s16); float4 main() : COLOR0 { return tex2D(far, 0); }", "'far' : there are no reg"},
      {"float4 main() : NORMAL { return 1; }", "'NORMAL0' : pixels don't have this"},
      {"float f; float4 main() : COLOR0 { return any(f); }", "'any' : no matching"},  // a driver's words
      {"", ""},
  };
  for (const auto& [source, message] : cases) {
    const CompiledShader compiled = CompileShader(source, "main", PixelProfileName());
    EXPECT_THAT(compiled.code, IsEmpty()) << source;
    EXPECT_THAT(compiled.messages, HasSubstr(message));
  }
  EXPECT_THAT(CompileShader("float4 main() : COLOR0 { return 1; }", "main", "ps_9").messages, HasSubstr("ps_9"));
}

TEST(ShaderCompiler, CompilesOnManyThreads) {
  const auto source = [](int i) { return fmt::format("float4 main() : COLOR0 {{ return {}.0; }}", i % 8); };
  std::array<std::vector<uint8_t>, 32> results;
  std::vector<std::jthread> threads;
  for (int t = 0; t < 4; ++t) {
    threads.emplace_back([&, t] {
      // Thread t writes only the slots t, t + 4 and so on, so the results need no lock. It has two
      // sources of its own, for t and t + 4, and asks for each four times; the repeats are
      // answered from memory.
      for (int i = t; i < 32; i += 4) results[i] = CompileShader(source(i), "main", PixelProfileName()).code;
    });
  }
  // Joins the threads; before that the results may not be read.
  threads.clear();
  for (int i = 0; i < 32; ++i) EXPECT_THAT(ReadShaderCode(results[i])->glsl, HasSubstr(fmt::format("{}.0", i % 8)));
}

TEST(ShaderCode, IsRefusedWhenDamaged) {
  const ShaderProgram program = CompileVertex(R"(
    float4x4 world : register(c72);
    float4 main(float4 p : POSITION) : POSITION { return mul(p, world); })");
  std::vector<uint8_t> code = WriteShaderCode(program);
  const size_t size = code.size();
  code.resize(size + 100);  // archives may pad it
  EXPECT_EQ(ShaderCodeSize(code.data()), size);
  const auto read = ReadShaderCode(code);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->inputs, program.inputs);
  EXPECT_EQ(read->constants, program.constants);
  EXPECT_EQ(read->glsl, program.glsl);

  for (size_t cut = 0; cut < size; ++cut) EXPECT_FALSE(ReadShaderCode(std::span(code).first(cut))) << cut;
  for (size_t at = 0; at < size; ++at) {
    // Flips the highest and the lowest bit of one byte; the same step below restores it, so that
    // each round has a single damaged byte. CRC-32 finds any change within one byte of the body.
    code[at] ^= 0x81;
    EXPECT_FALSE(ReadShaderCode(code)) << at;
    code[at] ^= 0x81;
  }
}

TEST(ShaderCode, IsRefusedWhenTheDeviceLacksItsRegisters) {
  const struct {
    RegisterSet set;
    uint16_t first, count;
    bool possible;
  } cases[] = {{RegisterSet::Float4, 255, 1, true},
               {RegisterSet::Float4, 255, 2, false},
               {RegisterSet::Sampler, 15, 1, true},
               {RegisterSet::Sampler, 16, 1, false}};
  for (const auto& [set, first, count, possible] : cases) {
    ShaderProgram program;
    program.constants.push_back({.registerSet = set, .firstRegister = first, .registerCount = count});
    // WriteShaderCode doesn't look at the registers, so the checksum is right and only the range
    // check can refuse. 255 + 1 just reaches the 256 registers, 255 + 2 goes past them.
    EXPECT_EQ(ReadShaderCode(WriteShaderCode(program)).has_value(), possible) << first << '+' << count;
  }
}

}  // namespace
}  // namespace graphics
