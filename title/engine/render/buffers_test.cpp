/*
 * Runs the buffer functions against the real table and device storage: the handing out of ids, the
 * life of data on each target, and the change of one buffer from indices to vertices. The table
 * and bindings are shared by the whole process, so each test deletes the buffers it made.
 */
#include "title/engine/render/buffers.h"

#include <gmock/gmock.h>

#include <numeric>

namespace title {
namespace {

// Gives -1 if no buffer is bound, as the query then leaves the number alone.
int32_t BoundSize(uint32_t target) {
  int32_t size = -1;
  GfxGetBufferParameteriv(target, kGfxBufferSize, &size);
  return size;
}

TEST(BuffersTest, HandsOutTheLowestFreeIds) {
  std::vector<u32> ids(5000);
  GfxGenBuffers(5000, ids.data());
  std::vector<uint32_t> expected(5000);
  std::iota(expected.begin(), expected.end(), 1);
  EXPECT_EQ(std::vector<uint32_t>(ids.begin(), ids.end()), expected);

  // Only 7 and 3 become free: 0 and 5001 name no buffer, and the second 7 is gone already.
  const u32 freed[] = {7, 3, 0, 5001, 7};
  GfxDeleteBuffers(5, freed);
  EXPECT_FALSE(GfxIsBuffer(3));
  u32 some[3] = {9, 9, 9};
  GfxGenBuffers(3, some);  // one too many: none is taken
  EXPECT_THAT(some, testing::Each(0u));
  // Two ids fit the two gaps, lowest first. The third element is still the 0 from the failed call.
  GfxGenBuffers(2, some);
  EXPECT_THAT(some, testing::ElementsAre(3u, 7u, 0u));
  // The list still holds 1 to 5000, and 3 and 7 are in use again, so this empties the table.
  GfxDeleteBuffers(5000, ids.data());
}

TEST(BuffersTest, KeepsDataOfEveryTarget) {
  for (const uint32_t target : {kGfxArrayBuffer, kGfxElementArrayBuffer, kGfxPixelPackBuffer, kGfxPixelUnpackBuffer}) {
    SCOPED_TRACE(target);
    u32 id;
    GfxGenBuffers(1, &id);
    GfxBufferData(target, 4, "abc");  // none is bound
    GfxBindBuffer(target, id);
    EXPECT_EQ(GfxMapBuffer(target), nullptr);
    // Four bytes take in the terminator of "abc", as eleven do for "longer now" below.
    GfxBufferData(target, 4, "abc");
    const void* const data = GfxMapBuffer(target);
    EXPECT_STREQ(static_cast<const char*>(data), "abc");
    EXPECT_EQ(GfxMapBuffer(target), nullptr);
    EXPECT_TRUE(GfxUnmapBuffer(target));
    EXPECT_FALSE(GfxUnmapBuffer(target));

    GfxBufferData(target, 2, "x");
    EXPECT_EQ(BoundSize(target), 4);
    GfxBufferData(target, 11, "longer now");
    EXPECT_EQ(BoundSize(target), 11);
    EXPECT_STREQ(static_cast<const char*>(GfxMapBuffer(target)), "longer now");
    // The buffer is mapped at this point. Failed growth has to leave the flag, the size and the
    // contents alone, which the next three lines check.
    GfxBufferData(target, 1 << 30, nullptr);  // there isn't so much memory
    EXPECT_TRUE(GfxUnmapBuffer(target));
    EXPECT_EQ(BoundSize(target), 11);
    EXPECT_STREQ(static_cast<const char*>(GfxMapBuffer(target)), "longer now");

    GfxDeleteBuffers(1, &id);
    EXPECT_EQ(GfxBoundBuffer(target), 0u);
    EXPECT_EQ(BoundSize(target), -1);
  }
}

TEST(BuffersTest, HoldsVerticesAfterIndices) {
  u32 id;
  GfxGenBuffers(1, &id);
  GfxBindBuffer(kGfxElementArrayBuffer, id);
  GfxBufferData(kGfxElementArrayBuffer, 4, "abc");
  GfxBindBuffer(kGfxArrayBuffer, id);
  // Eleven bytes exceed the four of the index storage, so the buffer grows as vertices and has to
  // let go of the indices. Otherwise the size would still read 4.
  GfxBufferData(kGfxArrayBuffer, 11, "longer now");
  EXPECT_EQ(BoundSize(kGfxArrayBuffer), 11);
  EXPECT_STREQ(static_cast<const char*>(GfxMapBuffer(kGfxArrayBuffer)), "longer now");
  GfxDeleteBuffers(1, &id);
}

}  // namespace
}  // namespace title
