#include "runtime/console/system_ui.h"

#include <SDL_scancode.h>
#include <gmock/gmock.h>
#include <imgui.h>

#include "runtime/app/ui.h"
#include "runtime/console/content.h"
#include "runtime/console/error.h"
#include "runtime/console/notify.h"

namespace console {
namespace {

/// The parameters of what the listener holds: whether the system's interface is shown.
std::vector<uint32_t> TakeNotifications(Handle listener) {
  std::vector<uint32_t> taken;
  for (uint32_t id, parameter; XNotifyGetNext(listener, &id, &parameter);) {
    EXPECT_EQ(id, kNotifySystemUi);
    taken.push_back(parameter);
  }
  return taken;
}

TEST(ConsoleSystemUi, MessageBoxWaitsForItsButton) {
  rex::ui::WindowedAppContext context;
  rex::ui::ImGuiDrawer drawer;
  ImGuiIO& io = drawer.GetIO();
  io.DisplaySize = {1280, 720};
  AttachSystemUi(&context, &drawer);
  const Handle listener = XamNotifyCreateListener(kNotifyAreaSystem);
  const auto turn = [&](SDL_Scancode key, bool down) {
    io.KeysDown[key] = down;
    context.RunDeferredCalls();
    drawer.Draw();
  };

  uint32_t pressed = 9;
  Overlapped overlapped;
  io.KeysDown[SDL_SCANCODE_RETURN] = true;  // from the menu that asked
  EXPECT_EQ(XamShowMessageBoxUI({"Save", "Overwrite it?", {"Yes", "No", "Cancel"}, 1}, &pressed, &overlapped),
            kErrorIoPending);
  turn(SDL_SCANCODE_RETURN, true);
  turn(SDL_SCANCODE_RETURN, false);
  EXPECT_FALSE(HasOverlappedIoCompleted(overlapped));
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(1));

  for (const SDL_Scancode key : {SDL_SCANCODE_UP, SDL_SCANCODE_UP, SDL_SCANCODE_RETURN}) {
    EXPECT_FALSE(HasOverlappedIoCompleted(overlapped));
    turn(key, true);
    turn(key, false);
  }
  EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
  EXPECT_EQ(pressed, 2u);
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(0));
  CloseHandle(listener);
  AttachSystemUi(nullptr, nullptr);
}

TEST(ConsoleSystemUi, AchievementsComeAndGo) {
  const Handle listener = XamNotifyCreateListener(kNotifyAreaSystem);
  EXPECT_EQ(XamShowAchievementsUI(0), kSuccess);
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(1, 0));
  EXPECT_EQ(XamShowAchievementsUI(1), kErrorNoSuchUser);
  EXPECT_THAT(TakeNotifications(listener), testing::IsEmpty());
  CloseHandle(listener);
}

TEST(ConsoleSystemUi, AnswersItselfWithoutAScreen) {
  const Handle listener = XamNotifyCreateListener(kNotifyAreaSystem);
  uint32_t pressed = 9;
  Overlapped overlapped;
  EXPECT_EQ(XamShowMessageBoxUI({"", "Text", {"Yes", "No"}, 1}, &pressed, &overlapped), kErrorIoPending);
  EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
  EXPECT_EQ(pressed, 1u);
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(1, 0));
  EXPECT_EQ(XamShowMessageBoxUI({"", "Text", {}}, &pressed, &overlapped), kErrorInvalidParameter);
  CloseHandle(listener);
}

TEST(ConsoleSystemUi, TellsWhyNothingCanBeSaved) {
  std::vector<std::string> texts;
  AnswerMessageBoxes([&](const MessageBox& box) {
    texts.push_back(box.text);
    return 0;
  });
  KeepContentIn("/dev/null/saves");
  uint32_t device = kOnlyDevice;
  Overlapped overlapped;
  EXPECT_EQ(XamShowDeviceSelectorUI(true, &device, &overlapped), kErrorIoPending);
  EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
  EXPECT_EQ(device, kNoDevice);
  EXPECT_THAT(texts, testing::ElementsAre("Save on this computer?",
                                          testing::StartsWith("Nothing can be saved in /dev/null/saves. ")));
  AnswerMessageBoxes({});
  KeepContentIn({});
}

}  // namespace
}  // namespace console
