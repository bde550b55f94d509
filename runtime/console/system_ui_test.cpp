/*
 * Drives the dialogs by hand, without a window's event loop. The fixture attaches a context and a
 * drawer, and each Draw first runs the deferred calls, which create the dialog, and then draws one
 * frame. Keys go both to ImGui and to the virtual keyboard. The tests without the fixture have no
 * place attached, so their boxes are answered inside the call.
 */
#include "runtime/console/system_ui.h"

#include <SDL_scancode.h>
#include <gmock/gmock.h>
#include <imgui.h>

#include "runtime/app/ui.h"
#include "runtime/console/content.h"
#include "runtime/console/error.h"
#include "runtime/console/keyboard_test_util.h"
#include "runtime/console/notify.h"

namespace console {
namespace {

/// The parameters of what the listener holds: whether the system's interface is shown.
std::vector<uint32_t> TakeNotifications(Handle listener) {
  // Empties the listener, so the next call returns only what came after this one.
  std::vector<uint32_t> taken;
  for (uint32_t id, parameter; XNotifyGetNext(listener, &id, &parameter);) {
    EXPECT_EQ(id, kNotifySystemUi);
    taken.push_back(parameter);
  }
  return taken;
}

class ConsoleQuestion : public testing::Test {
 protected:
  ConsoleQuestion() {
    drawer_.GetIO().DisplaySize = {1280, 720};
    AttachSystemUi(&context_, &drawer_);
  }
  // Later tests count on having no place, and the drawer is about to be destroyed.
  ~ConsoleQuestion() override { AttachSystemUi(nullptr, nullptr); }

  // The focus starts on button 1, "No". The tests below count their key presses from there.
  void Ask() {
    EXPECT_EQ(XamShowMessageBoxUI({"Save", "Overwrite it?", {"Yes", "No", "Cancel"}, 1}, &pressed_, &overlapped_),
              kErrorIoPending);
    Draw();  // to measure it
    Draw();
  }
  void Draw() {
    context_.RunDeferredCalls();
    drawer_.Draw();
  }
  void Turn(SDL_Scancode key, bool down) {
    drawer_.GetIO().KeysDown[key] = down;
    keyboard_.Press(key, down);
    Draw();
  }
  // Checks first that the key before it hasn't already closed the box.
  void Press(SDL_Scancode key) {
    EXPECT_FALSE(IsAnswered());
    Turn(key, true);
    Turn(key, false);
  }
  void MoveMouse(ImVec2 place) {
    drawer_.GetIO().MousePos = place;
    Draw();
  }
  bool IsAnswered() const { return HasOverlappedIoCompleted(overlapped_); }

  /// The colors of all that is drawn.
  static std::vector<uint32_t> Colors() {
    // Equal lists mean that the same button is lit, as the light shows in the colors of the
    // corners.
    std::vector<uint32_t> colors;
    const ImDrawData& drawn = *ImGui::GetDrawData();
    for (int list = 0; list < drawn.CmdListsCount; ++list) {
      for (const ImDrawVert& corner : drawn.CmdLists[list]->VtxBuffer) colors.push_back(corner.col);
    }
    return colors;
  }

  const ImVec2 overYes_{640, 350};

  rex::ui::WindowedAppContext context_;
  rex::ui::ImGuiDrawer drawer_;
  VirtualKeyboard keyboard_;
  // No button has index 9, so a result that was never written shows.
  uint32_t pressed_ = 9;
  Overlapped overlapped_;
};

TEST_F(ConsoleQuestion, WaitsForItsButton) {
  const Handle listener = XamNotifyCreateListener(kNotifyAreaSystem);
  // The key is already down when the box appears, so letting it go must not count as an answer.
  Turn(SDL_SCANCODE_RETURN, true);  // from the menu that asked
  Ask();
  Turn(SDL_SCANCODE_RETURN, false);
  EXPECT_FALSE(IsAnswered());
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(1));

  // Up goes from 1 to 0, then round to the last button, 2, which Return presses.
  for (const SDL_Scancode key : {SDL_SCANCODE_UP, SDL_SCANCODE_UP, SDL_SCANCODE_RETURN}) Press(key);
  EXPECT_TRUE(IsAnswered());
  EXPECT_EQ(pressed_, 2u);
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(0));
  CloseHandle(listener);
}

TEST_F(ConsoleQuestion, GoesBackWithItsLastAnswer) {
  Ask();
  // The box stays until the key is up again, and then gives its last button, "Cancel", which is 2.
  Turn(SDL_SCANCODE_X, true);
  EXPECT_FALSE(IsAnswered()) << "the title would see the key";
  Turn(SDL_SCANCODE_X, false);
  EXPECT_TRUE(IsAnswered());
  EXPECT_EQ(pressed_, 2u);
}

TEST_F(ConsoleQuestion, HasOneAnswerLitWhateverTheMouseDoes) {
  Ask();
  const std::vector<uint32_t> colors = Colors();
  MoveMouse(overYes_);  // it has come from nowhere, so it rests there
  EXPECT_EQ(Colors(), colors);
  // One pixel of real movement is enough to light "Yes".
  MoveMouse({overYes_.x + 1, overYes_.y});
  Draw();
  EXPECT_NE(Colors(), colors);
  // Down goes on from the button that the mouse lit, from 0 to 1, so the picture is the first one
  // again though the mouse still lies over "Yes".
  Press(SDL_SCANCODE_DOWN);
  EXPECT_EQ(Colors(), colors);
  Press(SDL_SCANCODE_Z);
  EXPECT_EQ(pressed_, 1u);
}

TEST(ConsoleSystemUi, AchievementsComeAndGo) {
  const Handle listener = XamNotifyCreateListener(kNotifyAreaSystem);
  EXPECT_EQ(XamShowAchievementsUI(0), kSuccess);
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(1, 0));
  // The user is checked before anything is shown, so no notice comes.
  EXPECT_EQ(XamShowAchievementsUI(1), kErrorNoSuchUser);
  EXPECT_THAT(TakeNotifications(listener), testing::IsEmpty());
  CloseHandle(listener);
}

TEST(ConsoleSystemUi, AnswersItselfWithoutAScreen) {
  const Handle listener = XamNotifyCreateListener(kNotifyAreaSystem);
  uint32_t pressed = 9;
  Overlapped overlapped;
  // Without an answer function the focus decides, here button 1.
  EXPECT_EQ(XamShowMessageBoxUI({"", "Text", {"Yes", "No"}, 1}, &pressed, &overlapped), kErrorIoPending);
  EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
  EXPECT_EQ(pressed, 1u);
  EXPECT_THAT(TakeNotifications(listener), testing::ElementsAre(1, 0));
  EXPECT_EQ(XamShowMessageBoxUI({"", "Text", {}}, &pressed, &overlapped), kErrorInvalidParameter);
  CloseHandle(listener);
}

TEST(ConsoleSystemUi, TellsWhyNothingCanBeSaved) {
  std::vector<std::string> texts;
  // Answers 0 to both boxes: "Yes" to the question, then "Continue" to the problem.
  AnswerMessageBoxes([&](const MessageBox& box) {
    texts.push_back(box.text);
    return 0;
  });
  // /dev/null is no folder, so nothing can be made below it.
  KeepContentIn("/dev/null/saves");
  // Starts as the device, so that kNoDevice must have been written by the call.
  uint32_t device = kOnlyDevice;
  Overlapped overlapped;
  EXPECT_EQ(XamShowDeviceSelectorUI(true, &device, &overlapped), kErrorIoPending);
  EXPECT_TRUE(HasOverlappedIoCompleted(overlapped));
  EXPECT_EQ(device, kNoDevice);
  EXPECT_THAT(texts, testing::ElementsAre("Save on this computer?",
                                          testing::StartsWith("Nothing can be saved in /dev/null/saves. ")));
  // The function refers to the local `texts`, so it has to go before the test returns.
  AnswerMessageBoxes({});
  KeepContentIn({});
}

}  // namespace
}  // namespace console
