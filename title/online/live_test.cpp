#include "title/online/live.h"

#include <gtest/gtest.h>

#include <thread>

#include "runtime/app/windowed_app_context.h"
#include "runtime/console/system_ui.h"
#include "runtime/graphics/device.h"
#include "title/core/memory.h"
#include "title/render/gfx.h"

namespace title {
namespace {

TEST(LiveDeathTest, ThePlayerIsToldWhenTheGameCanNotStart) {
  EXPECT_EXIT(
      {
        rex::ui::WindowedAppContext context;
        console::AttachSystemUi(&context, nullptr);
        graphics::UseNoRasterizer();
        InitVideoDevice();
        while (MemHeapAlloc(kHeapMain, MemHeapStats(kHeapMain).largestFree)) continue;
        LiveTitleStart();
        while (!context.QuitRequested()) std::this_thread::yield();
        std::_Exit(context.ExitCode());
      },
      testing::ExitedWithCode(EXIT_FAILURE), "files are damaged");
}

}  // namespace
}  // namespace title
