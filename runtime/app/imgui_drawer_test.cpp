/*
 * Drives the drawer without a window, setting the display size, the mouse and the frame time by
 * hand. Dialogs report to a shared list, whose order shows when each was drawn, closed and
 * deleted.
 */
#include "runtime/app/imgui_drawer.h"

#include <gmock/gmock.h>
#include <imgui.h>

#include <functional>
#include <string>
#include <vector>

namespace rex::ui {
namespace {

std::vector<std::string> events;

class TestDialog : public ImGuiDialog {
 public:
  TestDialog(ImGuiDrawer* drawer, std::string name, std::function<void()> draw = {})
      : ImGuiDialog(drawer), name_(std::move(name)), draw_(std::move(draw)) {}
  ~TestDialog() override { events.push_back("~" + name_); }

 protected:
  void OnClose() override { events.push_back("close " + name_); }
  void OnDraw(ImGuiIO&) override {
    events.push_back(name_);
    if (draw_) draw_();
  }

 private:
  const std::string name_;
  const std::function<void()> draw_;
};

TEST(ImGuiDrawer, DialogsComeAndGoWhileTheyAreDrawn) {
  {
    ImGuiDrawer drawer;
    drawer.GetIO().DisplaySize = {1280, 720};
    auto* deleted = new TestDialog(&drawer, "deleted");
    auto* closed = new TestDialog(&drawer, "closed");
    // Acts in its first frame only; later frames just record the name.
    new TestDialog(&drawer, "active", [&, first = true]() mutable {
      if (!std::exchange(first, false)) return;
      delete deleted;
      closed->Close();
      new TestDialog(&drawer, "new");
    });
    drawer.Draw();
    // "new" was made during this walk and isn't drawn yet, and "closed" goes only after the
    // drawing.
    EXPECT_THAT(events, testing::ElementsAre("deleted", "closed", "active", "~deleted", "close closed", "~closed"));
    events.clear();
    drawer.Draw();
  }
  // The drawer's destructor deletes the two that are left, without OnClose.
  EXPECT_THAT(events, testing::ElementsAre("active", "new", "~active", "~new"));
}

TEST(ImGuiDrawer, ThePointerHidesWhileTheMouseRests) {
  ImGuiDrawer drawer;
  ImGuiIO& io = drawer.GetIO();
  io.DisplaySize = {1280, 720};
  io.DeltaTime = 1;
  const auto isShownAt = [&](float x) {
    io.MousePos = {x, 300};
    drawer.Draw();
    return ImGui::GetMouseCursor() != ImGuiMouseCursor_None;
  };
  // ImGui needs an earlier position before it can report a movement.
  isShownAt(500);
  EXPECT_TRUE(isShownAt(510));
  // The movement set two seconds and each frame takes one: 1 is left here, 0 in the next frame,
  // which hides the pointer.
  EXPECT_TRUE(isShownAt(510));
  EXPECT_FALSE(isShownAt(510)) << "after two seconds";
  EXPECT_TRUE(isShownAt(520));
}

}  // namespace
}  // namespace rex::ui
