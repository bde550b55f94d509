// Asks for effects and looks at which of them run. The gallery shows what they draw.
#include <gmock/gmock.h>

#include "title/engine/core/task_manager.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"

namespace title {
namespace {

struct Request {
  int kind;
  int frames;
  char letter = 'a';
};

bool Add(const Request& request) {
  return ScreenFxAdd({.kind = request.kind, .frames = request.frames, .parameters = {uint32_t(request.letter)}});
}

class ScreenFxTest : public testing::Test {
 protected:
  void SetUp() override {
    TaskSystemInit(nullptr, nullptr);
    // The level is the last digit of the kind: 13 gets 3, 20 gets 0. Kinds that end in 8 or 9 fall
    // outside 0 to 7, and serve as those without a level.
    for (int kind = 0; kind < kScreenFxKindCount; ++kind) screenFxKinds[kind] = {.level = kind % 10};
    ScreenFxTaskCreate();
    TaskRunFrame();
  }
  /// The kinds that run, each with the letter that its request came with.
  static std::string RunFrame() {
    TaskRunFrame();
    std::string seen;
    for (const ScreenFxRequest& request : ScreenFxRunning()) {
      // A first parameter of 0 is shown as a space, so the kind 0 that is seen when nothing else
      // runs reads as "0 ".
      seen += std::to_string(request.kind) + (request.parameters[0] ? char(request.parameters[0]) : ' ');
    }
    return seen;
  }
};

// Effects of one level keep the order in which they were asked for: 26, 6 and 26 again are all of
// level 6 and come out as 26a6a26b, behind the 5.
TEST_F(ScreenFxTest, RunsWhatWasAskedFor) {
  const struct {
    const char* name;
    std::vector<std::vector<Request>> added;  ///< before each update
    std::vector<std::string> seen;
  } cases[] = {
      {"for its frames", {{{5, 3}}}, {"5a", "5a", "5a", "0 "}},
      {"for at least one frame", {{{5, 0}, {6, -5}}}, {"5a6a", "0 "}},
      {"the last one of a kind", {{{5, 3}, {5, 2, 'b'}}}, {"5b", "5b", "0 "}},
      {"the newer one of a kind", {{{5, 3}, {6, 2}}, {{5, 2, 'b'}}}, {"5a6a", "5b6a", "5b", "0 "}},
      {"by their levels", {{{13, 2}, {10, 2}, {7, 2}}, {{20, 1}}}, {"10a13a7a", "10a20a13a7a", "0 "}},
      {"none without a level", {{{8, 2}, {9, 2}}}, {"0 ", "0 "}},
      {"one frame behind a cut", {{{5, 3}, {26, 2}, {6, 3}, {26, 1, 'b'}}}, {"5a26a6a26b", "5a26a", "5a", "0 "}},
      {"no more than eight",
       {{{10, 2}, {11, 2}, {12, 2}, {13, 2}, {14, 2}, {15, 2}, {16, 2}, {17, 2}}, {{10, 2, 'b'}, {1, 1}}},
       {"10a11a12a13a14a15a16a17a", "10a11a12a13a14a15a16a17a", "0 "}},
  };
  // The cases share one running task, so each of them ends with a frame that shows "0 ": nothing
  // may be left over for the next one.
  for (const auto& [name, added, expected] : cases) {
    std::vector<std::string> frames;
    for (size_t frame = 0; frame < expected.size(); ++frame) {
      if (frame < added.size()) std::ranges::for_each(added[frame], Add);
      frames.push_back(RunFrame());
    }
    EXPECT_EQ(frames, expected) << name;
  }
}

TEST_F(ScreenFxTest, RefusesWhatCannotRun) {
  for (const int kind : {-1, 0, +kScreenFxKindCount}) EXPECT_FALSE(Add({kind, 1})) << kind;
  // Eight requests fill the list. Kind 8 takes a place as well, although its level would keep it
  // from being seen.
  for (int kind = 1; kind <= 8; ++kind) EXPECT_TRUE(Add({kind, 1}));
  EXPECT_FALSE(Add({10, 1}));
  // Accepted although the list is full, since it takes the place of the earlier request of its
  // kind.
  EXPECT_TRUE(Add({8, 1, 'b'}));
  TaskKill(TaskFindById(TaskId::ScreenEffects));
  TaskRunFrame();
  EXPECT_FALSE(Add({1, 1}));
}

}  // namespace
}  // namespace title
