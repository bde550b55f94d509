/*
 * Checks the order of calls in the main loop, and what happens when the game's start fails. The
 * first test writes each call into a shared list, while the hooks replace and remove themselves.
 * The second lets the start function throw and waits until the application context is told to
 * quit.
 */
#include "title/game/flow/application.h"

#include <gmock/gmock.h>

#include <string>
#include <thread>
#include <vector>

#include "runtime/app/windowed_app_context.h"
#include "runtime/console/system_ui.h"

namespace title {
namespace {

using testing::ElementsAre;

std::vector<std::string> steps;

// Init and Shutdown don't call the base, so the loop runs without starting a device or sound. Tick
// and Update do, since they call the hooks.
class RecordedApplication : public GameApplication {
  void Init() override { steps.push_back("Init"); }
  void BeginFrame() override { steps.push_back("BeginFrame"); }
  bool Tick() override {
    steps.push_back("Tick");
    return GameApplication::Tick();
  }
  void Update() override {
    steps.push_back("Update");
    GameApplication::Update();
  }
  void EndFrame() override { steps.push_back("EndFrame"); }
  void Shutdown() override { steps.push_back("Shutdown"); }
};

TEST(Application, RunsFramesUntilThereIsNoHookForThem) {
  AppSetDrawHook([] { steps.push_back("draw"); });
  AppSetFrameHook([] {
    steps.push_back("first frame");
    AppSetFrameHook([] {
      steps.push_back("last frame");
      AppSetFrameHook(nullptr);
    });
  });
  RecordedApplication().RunLoop();
  EXPECT_THAT(steps, ElementsAre("Init", "BeginFrame", "Tick", "first frame", "Update", "draw", "EndFrame",
                                 "BeginFrame", "Tick", "last frame", "Shutdown"));

  // The frame hook is still missing from the run before, so this loop ends at its first Tick.
  steps.clear();
  RecordedApplication().RunLoop();
  EXPECT_THAT(steps, ElementsAre("Init", "BeginFrame", "Tick", "Shutdown"));
  AppSetDrawHook(nullptr);
}

TEST(Application, ThePlayerIsToldWhenTheGameCanNotStart) {
  rex::ui::WindowedAppContext context;
  console::AttachSystemUi(&context, nullptr);
  LiveTitleStart([] { throw std::bad_alloc(); });
  while (!context.QuitRequested()) std::this_thread::yield();  // behind the message, which has a thread of its own
  EXPECT_EQ(context.ExitCode(), EXIT_FAILURE);
  // Detached while the context still exists, as it is a local of this test.
  console::AttachSystemUi(nullptr, nullptr);
}

}  // namespace
}  // namespace title
