#include "runtime/graphics/shader_compiler.h"

#include <SDL.h>
#include <epoxy/gl.h>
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
  if (!program) ADD_FAILURE() << compiled.messages;
  return program.value_or(ShaderProgram{});
}
ShaderProgram CompileVertex(std::string_view source) { return Compile(source, VertexProfileName()); }
ShaderProgram CompilePixel(std::string_view source) { return Compile(source, PixelProfileName()); }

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
  EXPECT_THAT(Describe(pixel.constants), testing::UnorderedElementsAre("tint c16+1 1x4[1]", "sky s0 type 3",
                                                                       "first s1 type 1", "picture s3 type 1"));
  EXPECT_EQ(pixel.FindConstant("picture")->firstRegister, 3);
  EXPECT_EQ(pixel.FindConstant("absent"), nullptr);
}

TEST(ShaderCompiler, ListsWhatAVertexHolds) {
  const ShaderProgram program = CompileVertex(R"(
    void main(float3 p : position, float3 q : POSITION1, float2 t[2] : TEXCOORD4,
              out float4 o : POSITION) {
      o = float4(p + q, t[0].x + t[1].y);
    })");
  const auto input = [](VertexUsage usage, int index) { return VertexInput{usage, uint8_t(index)}; };
  EXPECT_THAT(program.inputs, ElementsAre(input(VertexUsage::Position, 0), input(VertexUsage::Position, 1),
                                          input(VertexUsage::TexCoord, 4), input(VertexUsage::TexCoord, 5)));
}

TEST(ShaderCompiler, TellsWhatIsWrongAndWhere) {
  const struct {
    const char *source, *message;
  } cases[] = {
      {"float4 main() : COLOR0 {\n  return 1 +\n  nothing;\n}", "shader:3: 'nothing' : unknown variable"},
      {"float4 other() : COLOR0 { return 1; }", "Entry point not found"},
      {"int count; float4 main() : COLOR0 { return count; }", "'count' : a constant has to be made of floats"},
      {"float4 far : register(c256); float4 main() : COLOR0 { return far; }", "'far' : there are no registers for it"},
      {"float4 main() : NORMAL { return 1; }", "'NORMAL0' : pixels don't have this"},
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
      for (int i = t; i < 32; i += 4) results[i] = CompileShader(source(i), "main", PixelProfileName()).code;
    });
  }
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
    code[at] ^= 0x81;
    EXPECT_FALSE(ReadShaderCode(code)) << at;
    code[at] ^= 0x81;
  }
}

/// Draws one triangle that covers a picture of 4 x 4 pixels.
class ShaderDrawing : public testing::Test {
 protected:
  using Registers = std::array<std::array<float, 4>, kShaderRegisters>;
  using Pixel = std::array<int, 4>;

  void SetUp() override {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ASSERT_EQ(SDL_Init(SDL_INIT_VIDEO), 0) << SDL_GetError();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 4);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 5);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    window_ = SDL_CreateWindow("", 0, 0, 4, 4, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    ASSERT_TRUE(window_) << SDL_GetError();
    context_ = SDL_GL_CreateContext(window_);
    ASSERT_TRUE(context_) << SDL_GetError();
    glClipControl(GL_UPPER_LEFT, GL_ZERO_TO_ONE);

    GLuint names[3];
    glCreateTextures(GL_TEXTURE_2D, 1, names);
    glTextureStorage2D(names[0], 1, GL_RGBA8, 4, 4);
    glCreateFramebuffers(1, names + 1);
    glNamedFramebufferTexture(names[1], GL_COLOR_ATTACHMENT0, names[0], 0);
    glBindFramebuffer(GL_FRAMEBUFFER, names[1]);
    glCreateVertexArrays(1, names + 2);
    glBindVertexArray(names[2]);
    glViewport(0, 0, 4, 4);
  }

  void TearDown() override {
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_Quit();
  }

  static void Attach(GLuint program, GLenum stage, const char* options, const std::string& glsl) {
    const char* sources[] = {"#version 450 core\n", options, glsl.c_str()};
    const GLuint shader = glCreateShader(stage);
    glShaderSource(shader, 3, sources, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    EXPECT_TRUE(compiled) << glsl;
    glAttachShader(program, shader);
  }

  static GLuint Link(const ShaderProgram& vertex, const ShaderProgram& pixel, const char* options = "") {
    const GLuint program = glCreateProgram();
    Attach(program, GL_VERTEX_SHADER, "", vertex.glsl);
    Attach(program, GL_FRAGMENT_SHADER, options, pixel.glsl);
    glLinkProgram(program);
    std::array<char, 2000> log{};
    glGetProgramInfoLog(program, log.size(), nullptr, log.data());
    EXPECT_STREQ(log.data(), "");
    glUseProgram(program);
    return program;
  }

  static void SetConstants(GLuint binding, const Registers& registers) {
    GLuint buffer;
    glCreateBuffers(1, &buffer);
    glNamedBufferStorage(buffer, sizeof registers, registers.data(), 0);
    glBindBufferBase(GL_UNIFORM_BUFFER, binding, buffer);
  }

  /// The triangle's corners lie in attribute 0.
  static void Draw() {
    static constexpr float kCorners[] = {-1, 1, 3, 1, -1, -3};
    GLuint buffer;
    glCreateBuffers(1, &buffer);
    glNamedBufferStorage(buffer, sizeof kCorners, kCorners, 0);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, 0, nullptr);
    glEnableVertexAttribArray(0);
    constexpr float kNothing[4] = {};
    glClearBufferfv(GL_COLOR, 0, kNothing);
    glDrawArrays(GL_TRIANGLES, 0, 3);
  }

  static Pixel ReadPixel(int x, int y) {
    std::array<uint8_t, 4> pixel;
    glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
  }

 private:
  SDL_Window* window_ = nullptr;
  SDL_GLContext context_ = nullptr;
};

TEST_F(ShaderDrawing, DrawsWithConstantsAndMatrices) {
  const ShaderProgram vertex = CompileVertex(R"(
    float4x4 turn : register(c20);    // a matrix' registers are its columns
    float4 rows[4] : register(c4);
    struct Output { float4 position : POSITION; float2 place : TEXCOORD0; };
    Output main(float2 p : POSITION) {
      Output o;
      float4 turned = mul(float4(p, 0, 1), turn);
      o.position = turned.x * rows[0] + turned.y * rows[1] + turned.z * rows[2] + turned.w * rows[3];
      o.place = p;
      return o;
    })");
  const ShaderProgram pixel = CompilePixel(R"(
    float4 scale : register(c16);
    float4 main(float4 place : TEXCOORD0, float4 color : COLOR0) : COLOR0 {
      return float4(place.xy * scale.xy, place.z, color.a * scale.w);
    })");
  Registers constants{};
  // (x, y, z, w) turns into (y, x, z, w) and back.
  constants[20] = {0, 1, 0, 0};
  constants[21] = {1, 0, 0, 0};
  constants[22] = {0, 0, 1, 0};
  constants[23] = {0, 0, 0, 1};
  constants[4] = {0, 1, 0, 0};
  constants[5] = {1, 0, 0, 0};
  constants[7] = {0, 0, 0, 1};
  SetConstants(0, constants);
  constants[16] = {1, 0.5, 0, 0.2};
  SetConstants(1, constants);
  Link(vertex, pixel);
  Draw();
  // Right of the middle by 3/4 and above it by 3/4: the top row comes first.
  EXPECT_EQ(ReadPixel(3, 0), (Pixel{191, 96, 0, 51}));
  EXPECT_EQ(ReadPixel(0, 0), (Pixel{0, 96, 0, 51}));
  EXPECT_EQ(ReadPixel(3, 3), (Pixel{191, 0, 0, 51}));
}

TEST_F(ShaderDrawing, DropsPixelsThatFailTheAlphaTest) {
  const ShaderProgram vertex = CompileVertex("float4 main(float4 p : POSITION) : POSITION { return p; }");
  const ShaderProgram pixel =
      CompilePixel("float4 main(float2 at : VPOS) : COLOR0 { return float4(1, 0, 0, (at.x + at.y * 4) * 50 / 255); }");
  SetConstants(0, {});
  SetConstants(1, {});
  Link(vertex, pixel, "#define ALPHA_TEST\n");
  glUniform1f(kAlphaReference, 50);
  const bool kPasses[8][3] = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}, {0, 0, 1}, {1, 0, 1}, {0, 1, 1}, {1, 1, 1}};
  for (int function = 0; function < 8; ++function) {
    glUniform1i(kAlphaFunction, function);
    Draw();
    for (int x = 0; x < 3; ++x) EXPECT_EQ(ReadPixel(x, 0)[0] != 0, kPasses[function][x]) << function << ", " << x;
  }
}

}  // namespace
}  // namespace graphics
