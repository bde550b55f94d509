// Compiled programs and the console's textures, as OpenGL draws with them.
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <array>
#include <vector>

#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/shader_code.h"
#include "runtime/graphics/shader_compiler.h"
#include "runtime/graphics/texture_formats.h"

namespace graphics {
namespace {

using Registers = std::array<std::array<float, 4>, kShaderRegisters>;
using Pixel = std::array<int, 4>;

/// Draws one triangle that covers a picture of 4 x 4 pixels.
class ShaderDrawing : public testing::Test {
 protected:
  void SetUp() override {
    context_ = OpenGlContext::Create();
    ASSERT_TRUE(context_);
    context_->MakeCurrent();
    glClipControl(GL_UPPER_LEFT, GL_ZERO_TO_ONE);
    GLuint picture, framebuffer, vertexArray;
    glCreateTextures(GL_TEXTURE_2D, 1, &picture);
    glTextureStorage2D(picture, 1, GL_RGBA8, 4, 4);
    glCreateFramebuffers(1, &framebuffer);
    glNamedFramebufferTexture(framebuffer, GL_COLOR_ATTACHMENT0, picture, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glCreateVertexArrays(1, &vertexArray);
    glBindVertexArray(vertexArray);
    glViewport(0, 0, 4, 4);
    SetConstants(ShaderKind::Vertex, {});
    SetConstants(ShaderKind::Pixel, {});
  }

  void UsePrograms(std::string_view vertex, std::string_view pixel, const char* options = "") {
    const GLuint program = glCreateProgram();
    Attach(program, GL_VERTEX_SHADER, "", CompileShader(vertex, "main", VertexProfileName()));
    Attach(program, GL_FRAGMENT_SHADER, options, CompileShader(pixel, "main", PixelProfileName()));
    glLinkProgram(program);
    std::array<char, 2000> log{};
    glGetProgramInfoLog(program, log.size(), nullptr, log.data());
    ASSERT_STREQ(log.data(), "");
    glUseProgram(program);
  }

  /// Those that the programs in use read.
  void SetConstants(ShaderKind kind, const Registers& registers) {
    GLuint buffer;
    glCreateBuffers(1, &buffer);
    const size_t first = firstRegisters_[int(kind)];
    glNamedBufferStorage(buffer, (registers.size() - first) * sizeof registers[0], &registers[first], 0);
    glBindBufferBase(GL_UNIFORM_BUFFER, GLuint(kind), buffer);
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
    glClear(GL_COLOR_BUFFER_BIT);
    glDrawArrays(GL_TRIANGLES, 0, 3);
  }

  static Pixel ReadPixel(int x, int y) {
    std::array<uint8_t, 4> pixel;
    glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
  }

 private:
  void Attach(GLuint program, GLenum stage, const char* options, const CompiledShader& compiled) {
    const auto code = ReadShaderCode(compiled.code);
    ASSERT_TRUE(code) << compiled.messages;
    const char* sources[] = {"#version 450 core\n", options, code->glsl.c_str()};
    const GLuint shader = glCreateShader(stage);
    glShaderSource(shader, 3, sources, nullptr);
    glCompileShader(shader);
    GLint isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    EXPECT_TRUE(isCompiled) << code->glsl;
    glAttachShader(program, shader);
    firstRegisters_[int(code->kind)] = code->ConstantRegisters().first;
  }

  std::array<size_t, 2> firstRegisters_{};  // by ShaderKind
  std::unique_ptr<OpenGlContext> context_;
};

constexpr const char* kPlainVertex = "float4 main(float4 p : POSITION) : POSITION { return p; }";

TEST_F(ShaderDrawing, ReadsConstantsAndMatrices) {
  UsePrograms(R"(
    float4x4 turn : register(c20);  // the registers of a matrix are its columns
    float4 back[4] : register(c4);
    struct Output { float4 position : POSITION; float2 place : TEXCOORD0; };
    Output main(float2 p : POSITION) {
      Output o;
      float4 turned = mul(float4(p, 0, 1), turn);
      o.position = turned.x * back[0] + turned.y * back[1] + turned.z * back[2] + turned.w * back[3];
      o.place = p;
      return o;
    })",
              R"(
    float4 scale : register(c16);
    float4 main(float4 place : TEXCOORD0, float4 color : COLOR0) : COLOR0 {
      return float4(place.xy * scale.xy, place.z, color.a * scale.w);
    })");
  Registers vertex{}, pixel{};
  vertex[20] = {0, 1, 0, 0};  // (x, y) becomes (y, -x)
  vertex[21] = {-1, 0, 0, 0};
  vertex[22] = {0, 0, 1, 0};
  vertex[23] = {0, 0, 0, 1};
  vertex[4] = {0, 1, 0, 0};
  vertex[5] = {-1, 0, 0, 0};
  vertex[7] = {0, 0, 0, 1};
  pixel[16] = {1, 0.5, 0, 0.2};
  SetConstants(ShaderKind::Vertex, vertex);
  SetConstants(ShaderKind::Pixel, pixel);
  Draw();
  // The top row comes first; the middle of the outer pixels is 3/4 away from the middle of the picture.
  EXPECT_EQ(ReadPixel(3, 0), (Pixel{191, 96, 0, 51}));
  EXPECT_EQ(ReadPixel(0, 0), (Pixel{0, 96, 0, 51}));
  EXPECT_EQ(ReadPixel(3, 3), (Pixel{191, 0, 0, 51}));
}

TEST_F(ShaderDrawing, ComputesWhatTextsOfItsTimeMean) {
  const struct {
    const char* source;
    Pixel seen;  // register 5 holds 50, 51, 52, 53 and so on
  } cases[] = {
      {"float4x4 m : register(c5); float4 main() : COLOR { return m._m00_m10_m20_m30; }", {50, 51, 52, 53}},
      {"float4 main() : COLOR { float2x2 m = 0; m._m00_m11 = float2(0.2, 0.4); return m._11_12_21_22; }",
       {51, 0, 0, 102}},
      {"const float4 c : register(c5); float4 main() : COLOR { return c; }", {50, 51, 52, 53}},
      {"float4 c : register(c5) < string n = \"a\"; > = {1, 1, 1, 1}; float4 main() : COLOR { return c; }",
       {50, 51, 52, 53}},
      {"float4 c = {0.2, 0.4, 0.6, 0.8}; float4 main() : COLOR { return c; }", {51, 102, 153, 204}},
      {"float2 c[2] = {0.2, 0.4, 0.6, 0.8}; float4 main() : COLOR { return float4(c[0], c[1]); }", {51, 102, 153, 204}},
      {"float4 main() : COLOR { return float4(-fmod(-2.2, 1), lit(0.4, 0.2, 2).yz, 0); }", {51, 102, 10, 0}},
      {"float3 c : register(c5); float4 main() : COLOR { return float4(normalize(c - c), pow(-c.x, 0)); }",
       {0, 0, 0, 255}},
      {"float4 line : register(c5); float4 main() : COLOR { float4 point = line; return point; }", {50, 51, 52, 53}},
      {"struct In { float4 p : POSITION; float s : PSIZE; float4 c : COLOR0; };"
       "float4 main(In i) : COLOR { return i.c; }",
       {255, 255, 255, 255}},
      {"sampler s : register(s1); float4 main() : COLOR { return texCUBE(s, float3(1, 0, 0)); }", {51, 102, 153, 204}},
      {"texture t; sampler s = sampler_state { Texture = <t>; MinFilter = LINEAR; };"
       "float4 main() : COLOR { return 0.2 + 0 * tex2D(s, 0); }"
       "technique T { pass P { PixelShader = compile ps_3_0 main(); } }",
       {51, 51, 51, 51}},
      {"\xEF\xBB\xBF// \x95\x5C\nfloat4 main() : COLOR { return 0.2; }\x1A", {51, 51, 51, 51}},
  };
  Registers registers;
  for (int i = 0; i < int(registers.size()); ++i) {
    for (int k = 0; k < 4; ++k) registers[i][k] = float(10 * i + k) / 255;
  }
  GLuint cube;
  glCreateTextures(GL_TEXTURE_CUBE_MAP, 1, &cube);
  glTextureStorage2D(cube, 1, GL_RGBA8, 1, 1);
  glClearTexImage(cube, 0, GL_RGBA, GL_FLOAT, std::array{0.2f, 0.4f, 0.6f, 0.8f}.data());
  glBindTextureUnit(1, cube);
  for (const auto& [source, seen] : cases) {
    UsePrograms(kPlainVertex, source);
    SetConstants(ShaderKind::Pixel, registers);
    Draw();
    EXPECT_EQ(ReadPixel(0, 0), seen) << source;
  }
}

TEST_F(ShaderDrawing, DropsPixelsThatFailTheAlphaTest) {
  UsePrograms(kPlainVertex, "float4 main(float2 at : VPOS) : COLOR0 { return float4(1, 0, 0, at.x * 50 / 255); }",
              "#define ALPHA_TEST\n");
  glUniform1f(kAlphaReference, 50);
  for (int function = 0; function < 8; ++function) {
    glUniform1i(kAlphaFunction, function);
    Draw();
    EXPECT_EQ(ReadPixel(0, 0)[0] > 0, bool(function & 1)) << function;  // less
    EXPECT_EQ(ReadPixel(1, 0)[0] > 0, bool(function & 2)) << function;  // equal
    EXPECT_EQ(ReadPixel(2, 0)[0] > 0, bool(function & 4)) << function;  // greater
  }
}

TEST_F(ShaderDrawing, LivesWithPlacesThatNoVertexTells) {
  UsePrograms(kPlainVertex, R"(
    sampler2D plain : register(s0);
    float4 main(float3 place : TEXCOORD2) : COLOR0 { return tex2D(plain, place.xy / place.z); })");
  GLuint texture;
  glCreateTextures(GL_TEXTURE_2D, 1, &texture);
  glTextureStorage2D(texture, 1, GL_RGBA8, 1, 1);
  glTextureParameteri(texture, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glTextureParameteri(texture, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  glBindTextureUnit(0, texture);
  Draw();
  EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
}

TEST_F(ShaderDrawing, SamplesEachTextureFormat) {
  UsePrograms(kPlainVertex, R"(
    sampler2D textures[2] : register(s2);
    float4 main() : COLOR0 { return tex2D(textures[1], float2(0.5, 0.5)); })");
  const struct {
    uint32_t code;
    std::vector<uint8_t> texels;  // one texel, or a block
    Pixel seen;
  } cases[] = {
      {0x1A200006, {10, 20, 30, 40}, {10, 20, 30, 40}},
      {0x2A200006, {10, 20, 30, 40}, {10, 20, 30, 255}},
      {0x18280086, {10, 20, 30, 40}, {20, 30, 40, 10}},
      {0x04900002, {10}, {0, 0, 0, 10}},
      {0x28000002, {10}, {10, 10, 10, 255}},
      {0x2D04000A, {10, 20}, {20, 10, 255, 255}},
      {0x1A200003, {0x1F, 0x80}, {255, 0, 0, 255}},
      {0x2A200003, {0xE0, 0x03}, {0, 255, 0, 255}},
      {0x1A20000F, {0x0F, 0xF0}, {255, 0, 0, 255}},
      {0x1A220158, {0x80, 0x00}, {128, 0, 0, 255}},
      {0x2DA00196, {0x80, 0x00, 0x00, 0x07}, {128, 255, 255, 255}},
      {0x2DA2ABA4, {0x3F, 0, 0, 0}, {128, 255, 255, 255}},
      {0x1A22ABA6, {0x3F, 0, 0, 0, 0x3F, 0x80, 0, 0, 0, 0, 0, 0, 0x3F, 0, 0, 0}, {128, 255, 0, 128}},
      {0x1A22AB5D, {0x38, 0, 0x3C, 0, 0, 0, 0x38, 0}, {128, 255, 0, 128}},
      {0x1A22AB60, {0x38, 0, 0x3C, 0, 0, 0, 0x38, 0}, {128, 255, 0, 128}},
      {0x0802AA9C, {0x38, 0, 0x3C, 0}, {128, 128, 128, 255}},
      {0x1A200012, {0x00, 0xF8, 0x1F, 0x00, 0, 0, 0, 0}, {255, 0, 0, 255}},
      {0x2A200012, {0x1F, 0x00, 0x00, 0xF8, 0xFF, 0xFF, 0xFF, 0xFF}, {0, 0, 0, 255}},
      {0x1A200013, {0x55, 0x55, 0x55, 0x55, 0x55, 0x55, 0x55, 0x55, 0, 0xF8, 0, 0, 0, 0, 0, 0}, {255, 0, 0, 85}},
      {0x1A200014, {100, 50, 0, 0, 0, 0, 0, 0, 0, 0xF8, 0, 0, 0, 0, 0, 0}, {255, 0, 0, 100}},
  };
  for (const auto& [code, texels, seen] : cases) {
    const FormatCode formatCode{code};
    const TextureFormat* format = FindTextureFormat(formatCode.Number());
    ASSERT_TRUE(format) << std::hex << code;
    ASSERT_EQ(LayOutLevel(*format, 1, 1).Size(), texels.size()) << std::hex << code;
    GLuint texture;
    glCreateTextures(GL_TEXTURE_2D, 1, &texture);
    glTextureStorage2D(texture, 1, format->internalFormat, 1, 1);
    glTextureParameteriv(texture, GL_TEXTURE_SWIZZLE_RGBA, TextureSwizzle(formatCode).data());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_SWAP_BYTES, formatCode.Order() != ByteOrder::Little);
    if (format->IsCompressed()) {
      glCompressedTextureSubImage2D(texture, 0, 0, 0, 1, 1, format->format, GLsizei(texels.size()), texels.data());
    } else {
      glTextureSubImage2D(texture, 0, 0, 0, 1, 1, format->format, format->type, texels.data());
    }
    glBindTextureUnit(3, texture);
    Draw();
    EXPECT_EQ(ReadPixel(0, 0), seen) << std::hex << code;
  }
  EXPECT_FALSE(FindTextureFormat(Format{63}));
}

}  // namespace
}  // namespace graphics
