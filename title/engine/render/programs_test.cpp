/*
 * Draws quads with small HLSL programs and reads a pixel back to see which program ran and what
 * its registers held. UseProgram makes, binds, compiles and enables a new program, and Constant
 * uses it twice to turn one register into a color. The other tests give the quad a color that
 * differs from the program's, so the pixel tells whether the program or a built-in one drew it.
 */
#include "title/engine/render/programs.h"

#include <string>

#include "runtime/graphics/shader_compiler.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

using testing::ElementsAre;

class ProgramsTest : public RenderTest {
 protected:
  // The program stays bound, so later calls for the same target in a test act on it.
  static void UseProgram(uint32_t target, const std::string& source) {
    u32 id;
    GfxGenPrograms(1, &id);
    GfxBindProgram(target, id);
    GfxProgramString(target, source);
    GfxEnable(target);
  }

  /// What a program finds in a register, in 255ths.
  std::array<int, 4> Constant(uint32_t target, int number) {
    // Only the program under test declares the register. For a vertex register the color passes
    // through to the pixel, and for a fragment register the vertex program merely places the quad.
    const std::string value = "float4 value : register(c" + std::to_string(number) + ");";
    const bool isVertex = target == kGfxVertexProgram;
    UseProgram(kGfxVertexProgram, (isVertex ? value : "static const float4 value = 0;") + R"(
      void main(float4 position : POSITION, out float4 place : POSITION, out float4 color : COLOR0) {
        place = position;
        color = value;
      })");
    UseProgram(kGfxFragmentProgram, isVertex ? "float4 main(float4 color : COLOR0) : COLOR0 { return color; }"
                                             : value + "float4 main() : COLOR0 { return value; }");
    DrawQuad({});
    const uint32_t pixel = Pixel();
    // The pixel has alpha in its top byte, but the result is in the order red, green, blue, alpha,
    // as a register is.
    return {int(pixel >> 16 & 255), int(pixel >> 8 & 255), int(pixel & 255), int(pixel >> 24)};
  }
};

// A number n is stored as n / 255 and comes back as n from a channel of eight bits.
Vec4 Shades(float red, float green, float blue, float alpha) { return Vec4{red, green, blue, alpha} * (1 / 255.f); }

/// Rows of four shades, the first from `first` on.
Matrix ShadesMatrix(float first) {
  Matrix matrix;
  for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = (first + i) / 255;
  return matrix;
}

TEST_F(ProgramsTest, FindTheirConstants) {
  GfxSetProgramParam4f(kGfxVertexProgram, 0, Shades(1, 2, 3, 4));
  GfxSetProgramParam4f(kGfxVertexProgram, 64, Shades(5, 6, 7, 8));
  // Stored in the same group as 64 but not sent, so the program is to find zeros there.
  GfxSetProgramParam4f(kGfxVertexProgram, 65, Shades(9, 9, 9, 9));
  GfxSetProgramParam4f(kGfxVertexProgram, 68, Shades(9, 9, 9, 9));  // there is none
  // Counted from register 68, so this is 71.
  GfxSetProgramParam4fDirect(kGfxVertexProgram, 3, Shades(9, 10, 11, 12));
  GfxSetProgramParam4f(kGfxFragmentProgram, 13, Shades(13, 14, 15, 16));
  GfxSetProgramParam4f(kGfxFragmentProgram, 14, Shades(9, 9, 9, 9));
  GfxSetProgramParam4fDirect(kGfxFragmentProgram, 7, Shades(17, 18, 19, 20));

  GfxMatrixMode(kGfxProjection);
  GfxLoadMatrix(ShadesMatrix(100));
  GfxMatrixMode(kGfxModelView);
  GfxLoadIdentity();
  // Doubles the first row of the product with the projection: 100 to 103 become 200, 202, 204 and
  // 206, while the second row stays 104 to 107.
  GfxScale({2, 1, 1});
  GfxMatrixMode(kGfxProgramMatrix0 + 1);
  // Matrix 1 fills vertex registers 84 to 87 and fragment registers 24 to 27. Its last row starts
  // at 120 + 12 = 132.
  GfxLoadMatrix(ShadesMatrix(120));
  GfxMatrixMode(kGfxProgramMatrix0 + 4);
  GfxLoadMatrix(ShadesMatrix(140));
  activeTextureUnit = 1;
  GfxMatrixMode(kGfxTexture);
  // Unit 1 has registers 102 and 103. The second holds a column of the matrix: 161, 165, 169, 173.
  GfxLoadMatrix(ShadesMatrix(160));

  GfxLightfv(kGfxLight0, kGfxDiffuse, Shades(21, 22, 23, 24));
  GfxLightfv(kGfxLight0 + 2, kGfxAmbient, Shades(25, 26, 27, 28));
  GfxFogf(kGfxFogDensity, 29 / 255.f);
  GfxFogf(kGfxFogStart, 0);
  // From 0 to 1 the scale is 1, so the fog register reads 29, 0, 255, 255.
  GfxFogf(kGfxFogEnd, 1);
  // The fourth register of the material: 116 + 3 = 119 for vertices, 32 + 3 = 35 for fragments.
  GfxMaterialfv(kGfxFront, kGfxEmission, Shades(30, 31, 32, 33));

  const auto vertex = [this](int number) { return Constant(kGfxVertexProgram, number); };
  const auto fragment = [this](int number) { return Constant(kGfxFragmentProgram, number); };
  // The first draw sends everything that was set above. The later ones find it still on the
  // device, although each uses new programs.
  EXPECT_THAT(vertex(0), ElementsAre(1, 2, 3, 4));
  EXPECT_THAT(vertex(64), ElementsAre(5, 6, 7, 8));
  EXPECT_THAT(vertex(65), ElementsAre(0, 0, 0, 0));
  EXPECT_THAT(vertex(68), ElementsAre(0, 0, 0, 0));
  EXPECT_THAT(vertex(71), ElementsAre(9, 10, 11, 12));
  EXPECT_THAT(vertex(72), ElementsAre(200, 202, 204, 206));
  EXPECT_THAT(vertex(73), ElementsAre(104, 105, 106, 107));
  // The register holds 2, but a color ends at 1 and so reads as 255.
  EXPECT_THAT(vertex(76), ElementsAre(255, 0, 0, 0));
  EXPECT_THAT(vertex(87), ElementsAre(132, 133, 134, 135));
  EXPECT_THAT(vertex(96), ElementsAre(140, 141, 142, 143));
  EXPECT_THAT(vertex(103), ElementsAre(161, 165, 169, 173));
  EXPECT_THAT(vertex(109), ElementsAre(21, 22, 23, 24));
  EXPECT_THAT(vertex(112), ElementsAre(25, 26, 27, 28));
  EXPECT_THAT(vertex(114), ElementsAre(29, 0, 255, 255));
  EXPECT_THAT(vertex(119), ElementsAre(30, 31, 32, 33));
  EXPECT_THAT(fragment(13), ElementsAre(13, 14, 15, 16));
  EXPECT_THAT(fragment(14), ElementsAre(0, 0, 0, 0));
  EXPECT_THAT(fragment(23), ElementsAre(17, 18, 19, 20));
  EXPECT_THAT(fragment(24), ElementsAre(120, 121, 122, 123));
  EXPECT_THAT(fragment(28), ElementsAre(29, 0, 255, 255));
  EXPECT_THAT(fragment(30), ElementsAre(21, 22, 23, 24));
  EXPECT_THAT(fragment(35), ElementsAre(30, 31, 32, 33));

  // A value that is set after it was sent has to be sent again.
  GfxSetProgramParam4f(kGfxVertexProgram, 0, Shades(4, 3, 2, 1));
  EXPECT_THAT(vertex(0), ElementsAre(4, 3, 2, 1));
}

TEST_F(ProgramsTest, DrawOnlyWhileTheyAreEnabled) {
  UseProgram(kGfxFragmentProgram, "float4 main() : COLOR0 { return float4(0, 1, 0, 1); }");
  // The quad is red, so green can only come from the program.
  DrawQuad({1, 0, 0, 1});
  EXPECT_EQ(Pixel(), kGreen);
  GfxDisable(kGfxFragmentProgram);
  DrawQuad({1, 0, 0, 1});
  EXPECT_EQ(Pixel(), kRed);
}

TEST_F(ProgramsTest, StayAsTheyAreWhenTheirNewSourceHasErrors) {
  UseProgram(kGfxFragmentProgram, "float4 main() : COLOR0 { return float4(0, 1, 0, 1); }");
  // `nothing` isn't declared, so this doesn't compile.
  GfxProgramString(kGfxFragmentProgram, "float4 main() : COLOR0 { return nothing; }");
  DrawQuad({1, 0, 0, 1});
  EXPECT_EQ(Pixel(), kGreen);
}

TEST_F(ProgramsTest, TakeCompiledCodeThatTheyKnow) {
  UseProgram(kGfxFragmentProgram, "float4 main() : COLOR0 { return float4(0, 1, 0, 1); }");
  // Compiled apart from the renderer, then given to the program that is already bound in place of
  // its green code.
  const std::vector<uint8_t> code = graphics::CompileShader("float4 main() : COLOR0 { return float4(0, 0, 1, 1); }",
                                                            "main", graphics::PixelProfileName())
                                        .code;
  EXPECT_TRUE(GfxProgramCode(kGfxFragmentProgram, code));
  DrawQuad({1, 0, 0, 1});
  EXPECT_EQ(Pixel(), kBlue);

  // The built-in program draws instead of one that can't be read.
  EXPECT_FALSE(GfxProgramCode(kGfxFragmentProgram, std::span(code).first(code.size() - 1)));
  DrawQuad({1, 0, 0, 1});
  EXPECT_EQ(Pixel(), kRed);
  // This one puts every corner at the same point and so would draw nothing. Green at the end shows
  // that a built-in program took its place once its code was gone.
  UseProgram(kGfxVertexProgram, "float4 main(float4 position : POSITION) : POSITION { return 0; }");
  EXPECT_FALSE(GfxProgramCode(kGfxVertexProgram, std::vector<uint8_t>(1000, 0x10)));
  DrawQuad({0, 1, 0, 1});
  EXPECT_EQ(Pixel(), kGreen);
}

}  // namespace
}  // namespace title
