#include "title/render/command_lists.h"

#include "title/render/render_test_util.h"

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
  GfxCallList(list);
  EXPECT_EQ(Pixel(0), kBlack);
  EXPECT_EQ(Pixel(kScreenWidth / 2), kRed);

  // What is drawn next has its own state and programs.
  GfxLoadIdentity();
  DrawQuad({0, 1, 0, 1});
  EXPECT_EQ(Pixel(), kGreen);

  GfxColorMask(false, false, false, false);
  GfxCallList(list);
  GfxColorMask(true, true, true, true);
  EXPECT_EQ(Pixel(kScreenWidth / 2), kGreen);
}

}  // namespace
}  // namespace title
