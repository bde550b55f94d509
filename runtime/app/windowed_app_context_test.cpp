/*
 * Checks that a deferred call and a request to quit each end another thread's wait for events,
 * long before its timeout of a minute.
 */
#include "runtime/app/windowed_app_context.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <thread>

namespace rex::ui {
namespace {

TEST(WindowedAppContext, CallsWakeTheThreadThatWaitsForEvents) {
  ASSERT_EQ(SDL_Init(SDL_INIT_EVENTS), 0);
  constexpr int kMuchTooLong = 60'000;
  WindowedAppContext context;
  int calls = 0;
  std::thread other([&] { context.CallInUIThreadDeferred([&] { ++calls; }); });
  EXPECT_TRUE(SDL_WaitEventTimeout(nullptr, kMuchTooLong));
  other.join();
  context.RunDeferredCalls();
  context.RunDeferredCalls();
  EXPECT_EQ(calls, 1);

  // The wait above took no event out, as it got a null pointer; one left here would end the second
  // wait at once.
  SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
  other = std::thread([&] { context.RequestQuit(3); });
  EXPECT_TRUE(SDL_WaitEventTimeout(nullptr, kMuchTooLong));
  other.join();
  EXPECT_TRUE(context.QuitRequested());
  EXPECT_EQ(context.ExitCode(), 3);
  SDL_Quit();
}

}  // namespace
}  // namespace rex::ui
