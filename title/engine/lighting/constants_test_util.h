// For tests that look at what programs get.
#pragma once

#include "title/engine/passes/render_pass.h"
#include "title/engine/render/render_test_util.h"

namespace title {

// Makes values inside programs visible to a test: it draws them into a picture of a single pixel
// and reads that back.
class ConstantsTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    // Float channels keep values that lie outside 0 to 1 or are too fine for 8 bits.
    picture_.Create({.width = 1, .height = 1, .colorFormat = kGfxRgba32Float, .textureTarget = kGfxTexture2D});
    // Culling, depth or blending could discard the pixel or change its value.
    for (const uint32_t capability : {kGfxCullFace, kGfxDepthTest, kGfxBlend}) GfxDisable(capability);
  }
  void TearDown() override { picture_.Destroy(); }

  /// What a fragment program returns for a vertex program's `value`.
  Vec4 Run(const std::string& vertexValue, const std::string& fragmentValue = "value") {
    const std::string constants = "float4 c[120] : register(c0); ";
    PassProgramCreate(constants + "void main(inout float4 at : POSITION, out float4 value : TEXCOORD0) { value = " +
                          vertexValue + "; }",
                      kGfxVertexProgram);
    PassProgramCreate(
        "float4 c[40] : register(c0); float4 main(float4 value : TEXCOORD0) : COLOR0 { return " + fragmentValue + "; }",
        kGfxFragmentProgram);
    GfxEnable(kGfxVertexProgram);
    GfxEnable(kGfxFragmentProgram);
    picture_.Bind();
    DrawQuad({});
    picture_.Unbind();
    Vec4 result;
    GfxBindTexture(kGfxTexture2D, picture_.ColorTexture());
    GfxGetTexImage(kGfxTexture2D, 0, {reinterpret_cast<uint8_t*>(&result), sizeof result});
    GfxBindTexture(kGfxTexture2D, 0);
    return result;
  }
  // The value is the same at each vertex, so interpolation across the quad leaves it as it is.
  Vec4 VertexConstant(int index) { return Run("c[" + std::to_string(index) + "]"); }
  // The vertex program's value is a mere filler here, since the fragment program returns its own
  // constant.
  Vec4 FragmentConstant(int index) { return Run("0", "c[" + std::to_string(index) + "]"); }

 private:
  RenderTarget picture_;
};

// The tolerance grows with the expected value: 100 allows about 0.001. The small fixed part is for
// an expected 0, where the relative part vanishes.
MATCHER_P4(IsColor, red, green, blue, alpha, "") {
  const auto isNear = [](float value, float expected) {
    return std::abs(value - expected) <= std::abs(expected) * 1e-5f + 1e-7f;
  };
  *result_listener << "(" << arg.x << ", " << arg.y << ", " << arg.z << ", " << arg.w << ")";
  return isNear(arg.x, red) && isNear(arg.y, green) && isNear(arg.z, blue) && isNear(arg.w, alpha);
}

}  // namespace title
