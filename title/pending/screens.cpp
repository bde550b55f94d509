#include <utility>

#include "runtime/console/content.h"
#include "runtime/console/error.h"
#include "title/online/profile.h"
#include "title/player/pad.h"
#include "title/screens/awards.h"
#include "title/screens/awards_menu.h"
#include "title/screens/info_screen.h"
#include "title/screens/mode_screen.h"
#include "title/screens/panel_screen.h"
#include "title/screens/press_start_screen.h"
#include "title/screens/ranking_screen.h"
#include "title/screens/record_screen.h"
#include "title/screens/screen.h"
#include "title/screens/sequence_task.h"
#include "title/sound/sound.h"
#include "title/tasks/mode_record.h"
#include "title/ui2d/active_controller.h"

namespace title {

namespace {

bool HasSave() {
  console::Handle list;
  if (console::XamContentCreateEnumerator(console::kOnlyDevice, &list) != console::kSuccess) return false;
  console::ContentData found;
  console::Overlapped overlapped;
  console::XamEnumerate(list, {&found, 1}, &overlapped);
  console::CloseHandle(list);
  return overlapped.status == console::kSuccess;
}

/// Lets the title go on. The player is the first one who presses START: his save is loaded, if there is one, and the menu
/// opens as soon as it can.
class FirstPlayer : public Screen {
  bool StepOpening() override {
    hasCome_ = false;
    return true;
  }
  bool StepRunning() override {
    const int controller = hasCome_ ? -1 : PadFindStartController();
    if (controller >= 0) {
      PadSetActiveIfNone(controller);
      PadAssignActiveController(0);
      hasCome_ = true;
      if (!std::exchange(hasLoaded_, true)) {
        ProfileResetFromSystem();
        if (HasSave()) ProfileLoad(false, false);
      }
    }
    if (!hasCome_ || !FlowGetModeFlag() || !ProfileSaveIdle()) return false;
    SndPlayWhilePaused(kSoundDecide);
    ModeScreenOpen();
    return true;
  }

  bool hasCome_ = false, hasLoaded_ = false;
};
FirstPlayer firstPlayer;

}  // namespace

void PressStartScreenOpen() { firstPlayer.Open(); }
void PressStartScreenClose() {}
bool PressStartScreenIsOpen() { return false; }

void PanelScreenOpen(bool) {}
void PanelScreenClose() {}
bool PanelScreenIsOpen() { return false; }
bool PanelScreenGetChoice() { return false; }

bool RecordScreenIsRunning() { return false; }
std::span<const int32_t> RecordScreenGetRoute() { return {}; }

void SequenceTaskCreate() {}
bool SequenceTaskIsAlive() { return false; }
bool InfoScreenIsShowingResults() { return false; }
void InfoScreenClose() {}
void InfoScreenAddUnlocks(uint32_t) {}
void InfoScreenSetValue(const PlaySummary&) {}
const PlayRecord& InfoScreenGetPlayRecord() {
  static const PlayRecord record{};
  return record;
}
void InfoScreenSetPairEntry(int32_t, int32_t, uint32_t, uint32_t) {}

void AwardCheckScore(uint32_t) {}
void AwardCounterInc3() {}
void AwardCounterInc4() {}
void AwardCounterInc5() {}
void AwardCounterInc6() {}
void AwardCounterInc7() {}
void AwardCounterAdd8(uint32_t) {}
void AwardCounterInc9() {}

void AwardGrant(int) {}
bool AwardsMenuScreenIsRunning() { return false; }
void AwardCounterInc0() {}
void AwardCounterInc2() {}
void AwardNoticeUpdate() {}
void AwardNoticeDraw() {}
void AwardNoticeClear() {}
void AwardNoticeDestroy() {}

void AwardCounterInc1() {}

}  // namespace title
