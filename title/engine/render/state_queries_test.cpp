/*
 * Sets state through the public calls and checks that the queries return it, without drawing
 * anything.
 */
#include "title/engine/render/state_queries.h"

#include <gmock/gmock.h>

#include "runtime/graphics/device.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

TEST(StateQueries, TellWhatCallersSet) {
  graphics::UseNoRasterizer();
  InitVideoDevice();
  // Switched back as soon as the device exists, so that devices made later aren't affected.
  graphics::UseNoRasterizer(false);
  // The width of zero is deliberate: the device skips such a viewport, but the query must still
  // report it.
  GfxViewport(1, 2, 0, 720);
  GfxBlendFuncSeparate(kGfxSourceAlpha, kGfxInverseSourceAlpha, kGfxOne, kGfxZero);
  GfxColorMask(true, false, true, false);
  u32 buffer;
  GfxGenBuffers(1, &buffer);
  GfxBindBuffer(kGfxArrayBuffer, buffer);

  const struct {
    uint32_t query;
    std::array<int32_t, 4> answer;
  } integers[] = {
      {kGfxViewport, {1, 2, 0, 720}},
      {kGfxBlendSource, {kGfxSourceAlpha, -1, -1, -1}},
      {kGfxBlendDestination, {kGfxInverseSourceAlpha, -1, -1, -1}},
      {kGfxColorWriteMask, {1, 0, 1, 0}},
      {kGfxArrayBufferBinding, {int32_t(buffer), -1, -1, -1}},
      {0x0B70, {-1, -1, -1, -1}},
  };
  for (const auto& test : integers) {
    // The -1 marks elements that a query must leave alone, which also shows that an unknown code
    // writes nothing.
    std::array<int32_t, 4> answer{-1, -1, -1, -1};
    GfxGetIntegers(test.query, answer.data());
    EXPECT_EQ(answer, test.answer) << std::hex << test.query;
  }

  GfxMatrixMode(kGfxProjection);
  GfxTranslate({1, 2, 3});
  Matrix matrix;
  for (const uint32_t query : {kGfxProjectionMatrix, kGfxCurrentMatrix}) {
    GfxGetFloats(query, matrix[0]);
    EXPECT_EQ(matrix.Row(3), (Vec3{1, 2, 3}));
  }
  GfxGetFloats(kGfxTransposedProjectionMatrix, matrix[0]);
  // Transposing moves the translation from the last row to where Translation() reads it.
  EXPECT_EQ(matrix.Translation(), (Vec3{1, 2, 3}));
  GfxGetFloats(kGfxModelViewMatrix, matrix[0]);
  // The translation went to the projection stack, so this one must still have none.
  EXPECT_EQ(matrix.Row(3), Vec3{});
  GfxDeleteBuffers(1, &buffer);
}

}  // namespace
}  // namespace title
