#include "title/online/live.h"

#include <gtest/gtest.h>

#include <new>
#include <thread>

#include "runtime/app/windowed_app_context.h"
#include "runtime/console/system_ui.h"

namespace title {
namespace {

TEST(LiveTest, ThePlayerIsToldWhenTheGameCanNotStart) {
  rex::ui::WindowedAppContext context;
  console::AttachSystemUi(&context, nullptr);
  LiveTitleStart([] { throw std::bad_alloc(); });
  while (!context.QuitRequested()) std::this_thread::yield();  // behind the message, which has a thread of its own
  EXPECT_EQ(context.ExitCode(), EXIT_FAILURE);
  console::AttachSystemUi(nullptr, nullptr);
}

}  // namespace
}  // namespace title
