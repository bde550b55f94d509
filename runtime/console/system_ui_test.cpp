#include "runtime/console/system_ui.h"

#include <SDL_scancode.h>
#include <gtest/gtest.h>
#include <imgui.h>

#include "runtime/app/ui.h"
#include "runtime/console/error.h"
#include "runtime/console/notification.h"
#include "runtime/console/user.h"

namespace console {
namespace {

std::vector<std::pair<uint32_t, uint32_t>> TakeNotifications(Handle listener) {
  std::vector<std::pair<uint32_t, uint32_t>> taken;
  while (const auto next = XNotifyGetNext(listener)) taken.emplace_back(next->id, next->parameter);
  return taken;
}

using Notifications = std::vector<std::pair<uint32_t, uint32_t>>;

TEST(ConsoleNotification, EachListenerGetsItsAreas) {
  const Handle system = XamNotifyCreateListener(1), live = XamNotifyCreateListener(0xA2);
  Notify({kSigninChanged, 1});
  Notify({kStorageDevicesChanged, 0});
  EXPECT_EQ(TakeNotifications(system), (Notifications{{10, 1}, {11, 0}}));
  EXPECT_EQ(TakeNotifications(live), Notifications{});
  CloseHandle(system);
  CloseHandle(live);
  Notify({kSigninChanged, 1});
  EXPECT_FALSE(XNotifyGetNext(system));
}

TEST(ConsoleUser, OneIsSignedInWithoutTheOnlineService) {
  SigninInfo info;
  EXPECT_EQ(XamUserGetSigninState(0), SigninState::Local);
  EXPECT_EQ(XamUserGetSigninInfo(0, false, &info), kSuccess);
  EXPECT_FALSE(info.name.empty());
  EXPECT_EQ(XamUserGetSigninInfo(0, true, &info), kErrorNoSuchUser);
  EXPECT_EQ(XamUserGetSigninState(1), SigninState::None);
  EXPECT_EQ(XamUserGetSigninInfo(1, false, &info), kErrorNoSuchUser);
  bool granted = true;
  EXPECT_EQ(XamUserCheckPrivilege(0, 249, &granted), kSuccess);
  EXPECT_FALSE(granted);
  EXPECT_EQ(XamUserCheckPrivilege(3, 249, &granted), kErrorNotLoggedOn);
}

TEST(ConsoleSystemUi, MessageBoxWaitsForItsButton) {
  rex::ui::WindowedAppContext context;
  rex::ui::ImGuiDrawer drawer;
  ImGuiIO& io = drawer.GetIO();
  io.DisplaySize = {1280, 720};
  AttachSystemUi(&context, &drawer);
  const Handle listener = XamNotifyCreateListener(1);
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
  EXPECT_EQ(TakeNotifications(listener), (Notifications{{9, 1}}));

  for (const SDL_Scancode key : {SDL_SCANCODE_UP, SDL_SCANCODE_UP, SDL_SCANCODE_RETURN}) {
    EXPECT_FALSE(HasOverlappedIoCompleted(overlapped));
    turn(key, true);
    turn(key, false);
  }
  EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
  EXPECT_EQ(pressed, 2u);
  EXPECT_EQ(TakeNotifications(listener), (Notifications{{9, 0}}));
  CloseHandle(listener);
  AttachSystemUi(nullptr, nullptr);
}

TEST(ConsoleSystemUi, AnswersItselfWithoutAScreen) {
  const Handle listener = XamNotifyCreateListener(1);
  uint32_t pressed = 9;
  Overlapped overlapped;
  EXPECT_EQ(XamShowMessageBoxUI({"", "Text", {"Yes", "No"}, 1}, &pressed, &overlapped), kErrorIoPending);
  EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
  EXPECT_EQ(pressed, 1u);
  EXPECT_EQ(TakeNotifications(listener), (Notifications{{9, 1}, {9, 0}}));
  EXPECT_EQ(XamShowMessageBoxUI({"", "Text", {}}, &pressed, &overlapped), kErrorInvalidParameter);
  EXPECT_EQ(XamShowSigninUI(), kSuccess);
  EXPECT_EQ(TakeNotifications(listener), (Notifications{{9, 1}, {9, 0}}));
  CloseHandle(listener);
}

}  // namespace
}  // namespace console
