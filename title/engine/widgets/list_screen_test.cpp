/*
 * Checks how a list moves its cursor and which input wins within a frame. `TestList` writes a
 * letter for each handler that is called and refuses chosen rows, so the log shows the places
 * tried as well as the result. `Press` plays one frame with the given buttons held and returns
 * that frame's log.
 */
#include "title/engine/widgets/list_screen.h"

#include <set>
#include <string>

#include "title/engine/input/pad_test_util.h"

namespace title {
namespace {

constexpr auto kUp = SDL_CONTROLLER_BUTTON_DPAD_UP, kDown = SDL_CONTROLLER_BUTTON_DPAD_DOWN,
               kRight = SDL_CONTROLLER_BUTTON_DPAD_RIGHT, kA = SDL_CONTROLLER_BUTTON_A, kB = SDL_CONTROLLER_BUTTON_B;

class TestList : public ListScreen {
 public:
  using ListScreen::HandleInput;

  std::set<int32_t> refused;
  std::string log;

 private:
  bool OnRow(int direction) override {
    // The cursor already stands on the new row here, so a refused row is logged too.
    log += direction < 0 ? 'u' : 'd';
    return !refused.contains(rows.cursor);
  }
  bool OnColumn(int) override {
    log += 'c';
    return true;
  }
  void OnCancel(int) override { log += 'B'; }
  void OnDecide(int) override { log += 'A'; }
};

class Lists : public PadTest {
 protected:
  std::string Press(TestList& list, std::initializer_list<SDL_GameControllerButton> buttons) {
    for (const auto button : buttons) controller_.Press(button, true);
    Poll();
    list.log.clear();
    list.HandleInput();
    // Letting go and polling again makes the next `Press` a new press.
    for (const auto button : buttons) controller_.Press(button, false);
    Poll();
    return list.log;
  }
};

TEST_F(Lists, SkipRowsThatAreRefused) {
  struct Case {
    SDL_GameControllerButton button;
    ListScreen::Axis rows;
    std::set<int32_t> refused;
    int32_t cursor;
    const char* log;
  };
  // The log has a letter for each row tried. Going up from 0 with wrapping, row 3 is refused and
  // row 2 taken: "uu". If all others are refused, the cursor returns to where it was.
  const Case cases[] = {
      {kDown, {0, 3}, {}, 1, "d"},
      {kDown, {0, 3}, {1, 2}, 3, "ddd"},
      {kDown, {1, 3}, {2, 3}, 1, "dd"},
      {kDown, {1, 3, true}, {2, 3}, 0, "ddd"},
      {kUp, {0, 3}, {}, 0, ""},
      {kUp, {0, 3, true}, {3}, 2, "uu"},
      {kUp, {1, 3, true}, {0, 1, 2, 3}, 1, "uuu"},
      {kDown, {0, 0, true}, {}, 0, ""},
  };
  for (const Case& test : cases) {
    TestList list;
    list.rows = test.rows;
    list.refused = test.refused;
    EXPECT_EQ(Press(list, {test.button}), test.log);
    EXPECT_EQ(list.rows.cursor, test.cursor);
  }
}

TEST_F(Lists, TakeOneThingInAFrame) {
  TestList list;
  list.rows.last = list.columns.last = 1;
  EXPECT_EQ(Press(list, {kDown, kRight, kA}), "d");
  EXPECT_EQ(Press(list, {kDown, kRight, kA}), "c") << "there is no further row";
  // No direction is pressed, so cancel is asked first and hides the decision.
  EXPECT_EQ(Press(list, {kA, kB}), "B");
  EXPECT_EQ(Press(list, {kA}), "A");
}

}  // namespace
}  // namespace title
