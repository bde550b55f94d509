/*
 * Checks the life of screens by a log that they share. Each step or drawing clears the log, lets
 * the manager run and returns what the screens wrote, so a single string shows which ones had a
 * turn, in what phase and in what order. The functions in Logged let a test decide when a screen
 * ends or what it does meanwhile.
 */
#include "title/engine/widgets/screen_manager.h"

#include <gtest/gtest.h>

#include <functional>
#include <list>
#include <string>

#include "title/engine/widgets/screen.h"

namespace title {
namespace {

/// Writes its name into the log: with + for the first step of its life, with . while it runs, with - at its end.
class Logged : public Screen {
 public:
  Logged(char name, std::string& log) : name_(name), log_(log) {}

  std::function<bool()> run = [] { return false; };
  std::function<void()> update = [] {};
  bool canClose = true;

 private:
  bool StepOpening() override { return Log('+'); }
  // The log comes first, so that a screen opened by run() writes after its opener.
  bool StepRunning() override { return Log('.') && run(); }
  bool StepClosing() override { return Log('-') && canClose; }
  void Update() override { update(); }
  void Draw() override { log_ += name_; }

  bool Log(char event) {
    log_ += {event, name_};
    return true;
  }

  char name_;
  std::string& log_;
};

class Screens : public testing::Test {
 protected:
  // The manager is shared by all tests, so each has to leave its list empty.
  ~Screens() override { ScreenManagerReset(); }

  std::string Step() {
    log_.clear();
    ScreenManagerStep();
    return log_;
  }
  std::string Draw() {
    log_.clear();
    ScreenManagerDrawAll();
    return log_;
  }

  // Declared before the screens, which hold a reference to it.
  std::string log_;
  Logged a_{'a', log_}, b_{'b', log_}, c_{'c', log_};
};

TEST_F(Screens, LiveByTheirStepsAndLayers) {
  EXPECT_TRUE(a_.Open(2));
  EXPECT_TRUE(b_.Open());
  EXPECT_TRUE(c_.Open());
  EXPECT_EQ(Draw(), "") << "not before the first step";
  // The first one opened comes last here, because it is on layer 2 and the others are on 1.
  // Opening and running follow each other in one step.
  EXPECT_EQ(Step(), "+b.b+c.c+a.a");
  EXPECT_EQ(Draw(), "bca");

  b_.run = [] { return true; };
  b_.canClose = false;
  // Its run ends and its closing begins in the same step, but it can't finish, so it closes on
  // ahead of the others in the next one.
  EXPECT_EQ(Step(), ".b-b.c.a");
  EXPECT_EQ(Draw(), "ca");
  EXPECT_TRUE(ScreenAnyClosing());
  b_.canClose = true;
  EXPECT_EQ(Step(), "-b.c.a");
  // It has closed but is listed until the next step, which is why it can't be opened yet.
  EXPECT_TRUE(b_.IsRunning());
  EXPECT_FALSE(b_.Open()) << "until the next frame";
  EXPECT_EQ(Step(), ".c.a");
  EXPECT_FALSE(b_.IsOpen());
  EXPECT_FALSE(ScreenAnyClosing());
  EXPECT_TRUE(b_.Open());
}

TEST_F(Screens, CloseWithAllTheyHaveOpened) {
  // The opening is tried in every step and fails while the other is open; the false keeps the
  // opener running.
  a_.run = [&] { return b_.Open() && false; };
  b_.run = [&] { return c_.Open() && false; };
  EXPECT_TRUE(a_.Open());
  EXPECT_EQ(Step(), "+a.a+b.b+c.c");
  EXPECT_TRUE(a_.Close());
  // One close marks all three, and the last one opened closes first.
  EXPECT_EQ(Step(), "-c-b-a");
  Step();
  EXPECT_FALSE(a_.IsOpen() || b_.IsOpen() || c_.IsOpen());
  EXPECT_FALSE(a_.Close());

  // Each is the other's child.
  a_.run = b_.run = [] { return false; };
  // A parent needn't be open when its child is.
  EXPECT_TRUE(a_.OpenChild(&b_));
  EXPECT_TRUE(b_.OpenChild(&a_));
  Step();
  EXPECT_TRUE(b_.Close());
  EXPECT_EQ(Step(), "-b-a");
}

TEST_F(Screens, NeitherOpenNorCloseInAnUpdate) {
  a_.update = [&] {
    EXPECT_FALSE(b_.Open());
    EXPECT_FALSE(a_.Close());
  };
  EXPECT_TRUE(a_.Open());
  Step();
  ScreenManagerUpdateAll();
  // A lone step of a shows both that b wasn't opened and that a wasn't closed.
  EXPECT_EQ(Step(), ".a");
}

TEST_F(Screens, AreLimitedAndForgottenWhenTheyAreGone) {
  std::list<Logged> many;
  for (int i = 0; i < 64; ++i) EXPECT_TRUE(many.emplace_back('m', log_).Open());
  EXPECT_FALSE(a_.Open());
  EXPECT_FALSE(a_.IsRunning());
  // The destructors take the screens out of the list, which makes room again.
  many.clear();
  EXPECT_TRUE(a_.Open());
  EXPECT_EQ(Step(), "+a.a");
}

}  // namespace
}  // namespace title
