/*
 * Checks command lists by the pixels that they leave and by the ids that are handed out. The tests
 * record a quad and repeat it under another matrix and color mask, follow a deleted id until it is
 * free again, and look at arrays and textures after a recording has changed them.
 */
#include "title/engine/render/command_lists.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

class CommandListTest : public RenderTest {};

TEST_F(CommandListTest, DrawsAgainWhatItRecorded) {
  const uint32_t list = GfxGenLists(1);
  GfxNewList(list, kGfxCompile);
  EXPECT_TRUE(GfxIsRecordingList());
  DrawQuad({1, 0, 0, 1});
  GfxEndList();
  EXPECT_FALSE(GfxIsRecordingList());
  EXPECT_EQ(Pixel(), kBlack);

  // Matrices are those of the call.
  GfxScale({0.5f, 1, 1});
  // Half the width leaves the quad between pixels 320 and 960 of 1280, so pixel 0 is black and 640
  // is red.
  GfxCallList(list);
  EXPECT_EQ(Pixel(0), kBlack);
  EXPECT_EQ(Pixel(kScreenWidth / 2), kRed);

  // What is drawn next has its own state and programs.
  GfxLoadIdentity();
  DrawQuad({0, 1, 0, 1});
  EXPECT_EQ(Pixel(), kGreen);

  GfxColorMask(false, false, false, false);
  // With no color channel written the list isn't run, so the green stays.
  GfxCallList(list);
  GfxColorMask(true, true, true, true);
  EXPECT_EQ(Pixel(kScreenWidth / 2), kGreen);
}

TEST_F(CommandListTest, ADeletedListStaysUntilNoFrameShowsIt) {
  const uint32_t list = GfxGenLists(1);
  GfxNewList(list, kGfxCompileAndExecute);
  DrawQuad({1, 0, 0, 1});
  GfxEndList();
  GfxDeleteLists(list, 1);
  // The list ran in the frame that recorded it. The ends of this frame and the next keep it, the
  // third frees it.
  for (int frame = 0; frame < 3; ++frame) {
    EXPECT_NE(GfxGenLists(1), list) << "frame " << frame;
    GfxPresentFrame();
  }
  EXPECT_EQ(GfxGenLists(1), list);
}

TEST_F(CommandListTest, RecordingLeavesArraysAndTexturesAsTheyWere) {
  const auto makeTexture = [](const std::array<uint8_t, 4>& color) {
    u32 id;
    GfxGenTextures(1, &id);
    GfxBindTexture(kGfxTexture2D, id);
    GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 1, kGfxUnsignedByte, color);
    return id;
  };
  GfxEnable(kGfxTexture2D);
  u32 recorded = makeTexture({255, 0, 0, 255}), shown = makeTexture({0, 255, 0, 255});
  const uint32_t list = GfxGenLists(1);
  GfxNewList(list, kGfxCompile);
  GfxBindTexture(kGfxTexture2D, recorded);
  GfxEnableClientState(kGfxColorArray);
  GfxEndList();

  DrawQuad({1, 1, 1, 1});  // with a color of its own: no array is on
  EXPECT_EQ(Pixel(), kGreen);
  GfxDeleteTextures(1, &shown);
  EXPECT_EQ(device->GetTexture(0), nullptr);

  // What goes while a list is recorded isn't there afterwards.
  GfxBindTexture(kGfxTexture2D, recorded);
  GfxNewList(GfxGenLists(1), kGfxCompile);
  // This texture was bound before the recording, so ending the list must not bring it back.
  GfxDeleteTextures(1, &recorded);
  GfxEndList();
  EXPECT_EQ(device->GetTexture(0), nullptr);
}

}  // namespace
}  // namespace title
