/*
 * Builds the buffers of a small model with two parts and reads them back through a mapping. It
 * compares the interleaved vertices, the packed indices and the offsets written into the groups,
 * then follows the statistics through deletion. The second part yields no buffers at all.
 */
#include "title/engine/models/model_buffers.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

using ModelBuffersTest = RenderTest;

template <class Number>
std::vector<float> Read(uint32_t target, uint32_t buffer) {
  // The buffer stays bound to the target; the numbers are copied out before the mapping ends, as
  // the pointer is of no use after it.
  GfxBindBuffer(target, buffer);
  int32_t size = 0;
  GfxGetBufferParameteriv(target, kGfxBufferSize, &size);
  const auto* const numbers = static_cast<const Number*>(GfxMapBuffer(target));
  std::vector<float> copy(numbers, numbers + size / sizeof(Number));
  GfxUnmapBuffer(target);
  return copy;
}

TEST_F(ModelBuffersTest, HoldVerticesWholeAndIndicesGroupByGroup) {
  f32 positions[] = {1, 2, 3, 4, 5, 6}, tangents[] = {10, 20, 30, 40, 50, 60, 70, 80};
  u16 first[] = {0, 1, 0}, second[] = {1, 0, 1, 1};
  u32 wide[] = {1, 1, 1};
  ModelGroup groups[] = {{.indexType = kModelIndex16, .indexCount = 3, .indices = first},
                         {.indexType = kModelIndex32, .indexCount = 3, .indices = wide},  // isn't drawn
                         {.indexType = kModelIndex16, .indexCount = 4, .indices = second}};
  ModelPart parts[] = {
      {.groupCount = 3, .groups = groups, .vertexFormat = kVertexPosition | kVertexTangent, .vertexCount = 2},
      {.groupCount = 1, .groups = &groups[1]}};
  // The place of a stream is the number of its component's bit, so tangents go to 2 and place 1
  // stays null.
  parts[0].streams[0] = positions;
  parts[0].streams[2] = tangents;
  const BankModel model{.partCount = 2, .parts = parts};

  const Vector<u32> vertices = ModelVertexListBuild(model), indices = ModelIndexListBuild(model);
  // Each vertex has three numbers of position, then four of tangent: 28 bytes.
  EXPECT_THAT(Read<f32>(kGfxArrayBuffer, vertices[0]),
              testing::ElementsAre(1, 2, 3, 10, 20, 30, 40, 4, 5, 6, 50, 60, 70, 80));
  EXPECT_THAT(Read<u16>(kGfxElementArrayBuffer, indices[0]), testing::ElementsAre(0, 1, 0, 1, 0, 1, 1));
  EXPECT_EQ(groups[0].indexOffset, 0);
  // The three 16-bit indices of the first group take 6 bytes; the 32-bit group between them takes
  // none.
  EXPECT_EQ(groups[2].indexOffset, 6);
  EXPECT_EQ(vertices[1], 0) << "a part without vertices";
  EXPECT_EQ(indices[1], 0);

  // Two vertices of 28 bytes make 56, and seven indices of 2 bytes make 14.
  for (const auto& [target, buffers, size] :
       {std::tuple{kGfxArrayBuffer, vertices, 56}, {kGfxElementArrayBuffer, indices, 14}}) {
    EXPECT_GE(ModelBufferStats(target).bytes, size);
    ModelBuffersDelete(target, buffers);
    // A second deletion of the same list must leave the statistics at 0, not below.
    ModelBuffersDelete(target, buffers);
    EXPECT_EQ(ModelBufferStats(target).bytes, 0);
    EXPECT_GE(ModelBufferStats(target).peak, size);
    EXPECT_FALSE(GfxIsBuffer(buffers[0]));
  }
}

}  // namespace
}  // namespace title
