/*
 * Keeps one ordered list of open screens and takes each through its phases, once per frame.
 * Opening appends to the list at once, but closing just sets a flag that the next Step turns into
 * a phase. Step first lets closing screens work, from the top down, then drops the ended ones and
 * lets the others work from the bottom up. Updating and drawing visit running screens alone, in
 * that same upward order.
 */
#include "title/engine/widgets/screen_manager.h"

#include <algorithm>
#include <span>

#include "title/engine/widgets/screen.h"

namespace title {

/// Lists the open screens, the first one first. Screens open others while it goes through them: those follow at the
/// end.
class ScreenManager {
 public:
  bool Open(Screen& screen, Screen* parent, int layer) {
    // This comes before the checks, so asking again for a screen that is still open takes back a
    // close that hasn't begun.
    screen.closes_ = false;
    if (updates_ || count_ == kLimit || IsOpen(screen)) return false;
    screen.layer_ = layer;
    screen.parent_ = parent;
    screen.phase_ = Screen::Phase::Opening;
    screens_[count_++] = &screen;
    return true;
  }
  bool OpenFromCurrent(Screen& screen, int layer) { return Open(screen, current_, layer); }

  bool Close(Screen& screen) {
    if (updates_ || !screen.IsRunning()) return false;
    // Those that it has opened close too, and so on. Two screens may have opened each other.
    Screen* family[kLimit] = {&screen};
    int size = 1;
    // The family grows while it is searched: if a opened b and b opened c, it goes from a to a, b
    // and then a, b, c. Each member is added once, which ends the search for screens that are each
    // other's parents and keeps it within kLimit.
    for (int i = 0; i < size; ++i) {
      for (Screen* child : Screens()) {
        if (child->parent_ == family[i] && std::find(family, family + size, child) == family + size) {
          family[size++] = child;
        }
      }
    }
    for (Screen* member : std::span(family, size)) member->closes_ = true;
    return true;
  }
  void CloseAll() {
    for (Screen* screen : Screens()) Close(*screen);
  }

  // What counts is being in the list, not the phase, so a screen that closed in this frame is
  // still open until the next Step.
  bool IsOpen(const Screen& screen) const { return std::ranges::count(Screens(), &screen); }
  bool AnyClosing() const {
    return std::ranges::any_of(Screens(), [](const Screen* screen) { return IsClosing(*screen); });
  }

  int Count() const { return count_; }

  void Step() {
    for (Screen* screen : Screens()) {
      if (screen->phase_ == Screen::Phase::Closed) {
        // A closed screen stays listed for one frame and is removed below. A close asked for
        // during the opening waits here until the screen is running.
        screen->phase_ = Screen::Phase::Ended;
      } else if (screen->closes_ && screen->phase_ == Screen::Phase::Running) {
        screen->closes_ = false;
        screen->phase_ = Screen::Phase::Closing;
      }
    }
    // The last one opened goes first within a layer, so children on their parent's layer finish
    // before it does. A screen opened by one of these steps is at the end of the list and has its
    // turn in the second loop.
    for (int layer = kLayers - 1; layer >= 0; --layer) {
      for (int i = count_ - 1; i >= 0; --i) {
        if (screens_[i]->layer_ == layer && screens_[i]->phase_ == Screen::Phase::Closing) Step(*screens_[i]);
      }
    }
    Remove([](const Screen* screen) { return screen->phase_ == Screen::Phase::Ended; });
    for (int layer = 0; layer < kLayers; ++layer) {
      // The count is read anew each time, because a step can open more. A new screen gets its
      // first step in this frame if its layer is the current one or a higher one; on a lower layer
      // it waits for the next frame.
      for (int i = 0; i < count_; ++i) {
        if (screens_[i]->layer_ == layer && !IsClosing(*screens_[i])) Step(*screens_[i]);
      }
    }
  }
  void UpdateAll() {
    // While this is set, Open and Close return false.
    updates_ = true;
    ForEachRunning(&Screen::Update);
    updates_ = false;
  }
  void DrawAll() { ForEachRunning(&Screen::Draw); }

  void Forget(const Screen& forgotten) {
    Remove([&](const Screen* screen) { return screen == &forgotten; });
  }
  void Reset() { count_ = 0; }

 private:
  static constexpr int kLimit = 64, kLayers = 3;

  static bool IsClosing(const Screen& screen) {
    return screen.phase_ == Screen::Phase::Closing || screen.phase_ == Screen::Phase::Closed;
  }

  std::span<Screen* const> Screens() const { return {screens_, size_t(count_)}; }

  template <class Test>
  void Remove(const Test& test) {
    // The others keep their order, on which the order of steps and drawing rests.
    count_ = int(std::remove_if(screens_, screens_ + count_, test) - screens_);
  }
  void Step(Screen& screen) {
    // Screens opened during this step become its children. Outside of steps this is null, and they
    // have no parent.
    current_ = &screen;
    screen.Step();
    current_ = nullptr;
  }
  void ForEachRunning(void (Screen::*visit)()) {
    for (int layer = 0; layer < kLayers; ++layer) {
      for (int i = 0; i < count_; ++i) {
        Screen& screen = *screens_[i];
        if (screen.layer_ == layer && screen.phase_ == Screen::Phase::Running) (screen.*visit)();
      }
    }
  }

  Screen* screens_[kLimit]{};
  int count_ = 0;
  Screen* current_ = nullptr;  ///< the one that has its step
  bool updates_ = false;
};

// Global screens call this from their destructors. Constant initialization has it ready before
// their constructors run, and as it has no destructor work of its own, it can still be used when
// they go.
static constinit ScreenManager manager;

void ScreenManagerStep() { manager.Step(); }
void ScreenManagerUpdateAll() { manager.UpdateAll(); }
void ScreenManagerDrawAll() { manager.DrawAll(); }
int ScreenCount() { return manager.Count(); }
void ScreenCloseAll() { manager.CloseAll(); }
bool ScreenAnyClosing() { return manager.AnyClosing(); }
void ScreenManagerReset() { manager.Reset(); }

Screen::~Screen() { manager.Forget(*this); }
bool Screen::Open(int layer) { return manager.OpenFromCurrent(*this, layer); }
bool Screen::OpenChild(Screen* parent) { return manager.Open(*this, parent, 1); }
bool Screen::Close() { return manager.Close(*this); }
bool Screen::IsOpen() const { return manager.IsOpen(*this); }

void Screen::Step() {
  // These are no alternatives: a screen whose steps are done at once can open, run and close
  // within one call.
  if (phase_ == Phase::Opening && StepOpening()) phase_ = Phase::Running;
  if (phase_ == Phase::Running && StepRunning()) phase_ = Phase::Closing;
  if (phase_ == Phase::Closing && StepClosing()) {
    phase_ = Phase::Closed;
    closes_ = false;
  }
}

}  // namespace title
