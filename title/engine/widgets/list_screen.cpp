/*
 * Turns pad input into cursor moves and decisions for a list, and opens and closes the labels
 * around it. Each frame `HandleInput` tries rows, columns, cancel and decide in that order and
 * stops at the first that applies; derived classes react in the virtual `On` methods. A derived
 * `StepOpening` must call the one here before it sets `rows` or `columns`, because that clears
 * their `last`.
 */
#include "title/engine/widgets/list_screen.h"

#include <algorithm>

#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"

namespace title {
namespace {

using Axis = ListScreen::Axis;

/// Moves the cursor on to the first place that isn't refused. False when it stays.
template <class Accepts>
bool Move(Axis& axis, bool step(int32_t&, int32_t, bool), uint32_t backButtons, const Accepts& accepts) {
  const int32_t old = axis.cursor;
  // `last` is also the number of other places, so a wrapping cursor tries each once. From 1 with
  // `last` 3 and rows 2 and 3 refused, it goes 2, 3, 0 and stays at 0.
  for (int32_t others = axis.last; others > 0 && step(axis.cursor, axis.last, axis.wraps); --others) {
    if (accepts(PadFindButtonHeld(backButtons) >= 0 ? -1 : 1)) return true;
  }
  axis.cursor = old;
  return false;
}

}  // namespace

bool ListScreen::StepOpening() {
  help_.content = {.hasFrame = hasHelpFrame_};
  caption_.content = {};
  help_.Open();
  caption_.Open();
  rows.last = columns.last = 0;
  hasDecided_ = isClosing_ = false;
  return true;
}

bool ListScreen::StepClosing() {
  CloseLabels();
  rows.last = columns.last = 0;
  return true;
}

void ListScreen::HandleInput() {
  if (!Move(rows, PadCursorStep, kPadUp, [&](int direction) { return OnRow(direction); }) &&
      !Move(columns, PadCursorStepHorizontal, kPadLeft, [&](int direction) { return OnColumn(direction); })) {
    if (const int cancels = PadFindCancel(); cancels >= 0) {
      OnCancel(cancels);
    } else if (const int decides = PadFindDecide(); decides >= 0) {
      OnDecide(decides);
    }
  }
}

bool ListScreen::OnRow(int) {
  SndPlayWhilePaused(kSoundCursor);
  return true;
}
bool ListScreen::OnColumn(int) {
  SndPlayWhilePaused(kSoundCursor);
  return true;
}
void ListScreen::OnCancel(int) { SndPlayWhilePaused(kSoundCancel); }
void ListScreen::OnDecide(int) {
  SndPlayWhilePaused(kSoundDecide);
  hasDecided_ = true;
}

void ListScreen::BeginClosing(std::initializer_list<MenuWidget*> panels) {
  CloseLabels();
  for (MenuWidget* panel : panels) {
    // A panel that is still opening can't be closed. It is destroyed instead, which makes it count
    // as closed for `HasClosed`.
    if (!panel->Close()) panel->Destroy();
  }
  isClosing_ = true;
}

bool ListScreen::HasClosed(std::initializer_list<const MenuWidget*> panels) const {
  return !help_.IsOpen() && !caption_.IsOpen() && std::ranges::all_of(panels, &MenuWidget::IsClosed);
}

void ListScreen::CloseLabels() {
  help_.Close();
  caption_.Close();
}

}  // namespace title
