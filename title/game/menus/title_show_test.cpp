#include "title/game/menus/title_show.h"

#include "title/game/flow/sample_title_test_util.h"

namespace title {
namespace {

using TitleShow = SampleTitle;

TEST_F(TitleShow, EndsInWhite) {
  ASSERT_TRUE(ReachTitleScreen());
  RunFrames(60);
  EXPECT_FALSE(Task15IsIdle());
  EXPECT_LT(Look().Count(0, 0, kScreenWidth, 500, IsBright), kScreenWidth * 100);
  ASSERT_TRUE(RunUntil(Task15IsIdle));
  EXPECT_EQ(Look().Count(0, 0, kScreenWidth, 500, IsBright), kScreenWidth * 500);
  EXPECT_TRUE(RunUntil([] { return FlowGetMode() == kFlowDemo; }));
}

}  // namespace
}  // namespace title
