/*
 * Checks clearing, the ring memory of frames, vertical blanks and shared mode through what can be
 * read back: pixels, block addresses and the blank count. The ring test relies on the sizes and
 * the number of buffers in frame_memory.cpp.
 */
#include "title/engine/render/frame.h"

#include <thread>

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

class FrameTest : public RenderTest {};

TEST_F(FrameTest, ClearsWhatItIsTold) {
  GfxClearColor(0, 1, 0, 1);
  // Green is set already, but without the color bit it must not show.
  GfxClear(kGfxDepth | kGfxStencil);
  EXPECT_EQ(Pixel(), kBlack);
  GfxClear(kGfxColor);
  EXPECT_EQ(Pixel(kScreenWidth - 1, kScreenHeight - 1), kGreen);
}

TEST_F(FrameTest, MemoryOfAFrameIsUsedAgainThreeFramesLater) {
  // Starts a frame, so that the ring is unused.
  GfxPresentFrame();
  const VertexBlock first = GfxRingAllocVertices(1);
  // One byte took 16, so this fills the buffer to its end.
  EXPECT_EQ(GfxRingAllocVertices(0x80000 - 16).data, first.data + 16);
  EXPECT_FALSE(GfxRingAllocVertices(1));
  EXPECT_FALSE(GfxRingAllocVertices(~0u));
  for (int frame = 0; frame < 2; ++frame) {
    GfxPresentFrame();
    EXPECT_NE(GfxRingAllocVertices(1).buffer, first.buffer);
  }
  // The third step returns to the first of three buffers.
  GfxPresentFrame();
  EXPECT_EQ(GfxRingAllocVertices(1).data, first.data);
}

TEST_F(FrameTest, GoesOnWithoutARasterizer) {
  graphics::UseNoRasterizer();
  InitVideoDevice();
  graphics::UseNoRasterizer(false);
  const uint32_t before = Pixel();
  GfxClearColor(0, 1, 0, 1);
  GfxClear(kGfxColor);
  EXPECT_EQ(Pixel(), before);
  DrawQuad({1, 0, 0, 1});
  EXPECT_EQ(Pixel(), before);
  const uint32_t blanks = GfxGetVblankCount();
  GfxPresentFrame();
  GfxWaitForVblank(blanks);
  EXPECT_NE(GfxGetVblankCount(), blanks);
}

TEST_F(FrameTest, TellsTheTimeBetweenBlanks) {
  // An interval needs two blanks.
  for (int i = 0; i < 2; ++i) GfxWaitForVblank(GfxGetVblankCount());
  EXPECT_GT(GfxGetVblankInterval().value_or(0), 0u);
}

TEST_F(FrameTest, AnotherThreadDrawsInSharedMode) {
  GfxSharedModeBegin();
  EXPECT_TRUE(GfxIsSharedMode());
  std::thread([this] {
    for (int frame = 0; frame < 4; ++frame) {
      GfxClear(kGfxColor);
      DrawQuad({1, 0, 0, 1});
      GfxPresentFrame();
    }
  }).join();
  GfxSharedModeEnd();
  EXPECT_EQ(Pixel(), kRed);
  DrawQuad({0, 1, 0, 1});
  EXPECT_EQ(Pixel(), kGreen);
}

// Compares no pixels: it passes when both loops come to an end.
TEST_F(FrameTest, ThreadsTakeTurnsInSharedMode) {
  GfxSharedModeBegin();
  std::thread other([] {
    for (int i = 0; i < 100; ++i) GfxClear(kGfxColor);
  });
  for (int i = 0; i < 100; ++i) GfxClear(kGfxColor);
  other.join();
  GfxSharedModeEnd();
}

}  // namespace
}  // namespace title
