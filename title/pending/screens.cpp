#include <utility>

#include "title/player/pad.h"
#include "title/screens/awards.h"
#include "title/screens/info_screen.h"
#include "title/screens/mode_screen.h"
#include "title/screens/panel_screen.h"
#include "title/screens/press_start_screen.h"
#include "title/screens/ranking_screen.h"
#include "title/screens/sequence_task.h"
#include "title/tasks/mode_record.h"
#include "title/ui2d/active_controller.h"

namespace title {

/// Has only one game to offer, which is chosen at once by the player who presses START.
static bool isModeScreenOpen = false;
void ModeScreenOpen() {
  isModeScreenOpen = FlowGetMode() != kFlowPlay;
  if (const int pad = PadFindButtonHeld(kPadStart); pad >= 0) {
    PadSetActiveIfNone(PadSlotGetController(pad));
    PadAssignActiveController(0);
  }
}
void ModeScreenClose() { isModeScreenOpen = false; }
bool ModeScreenIsOpen() { return isModeScreenOpen; }
void ModeScreenReset() { isModeScreenOpen = false; }
bool ModeScreenTakeDone() { return std::exchange(isModeScreenOpen, false); }

void PressStartScreenOpen() {}
void PressStartScreenClose() {}
bool PressStartScreenIsOpen() { return false; }

void PanelScreenOpen(bool) {}
void PanelScreenClose() {}
bool PanelScreenIsOpen() { return false; }
bool PanelScreenGetChoice() { return false; }

void SequenceTaskCreate() {}
bool SequenceTaskIsAlive() { return false; }
bool RankingWrapperOpen() { return false; }
void RankingWrapperClose() {}
bool RankingWrapperIsRunning() { return false; }
void InfoScreenClose() {}
void InfoScreenAddUnlocks(uint32_t) {}
static PlaySummary playSummary;
void InfoScreenSetValue(const PlaySummary& summary) { playSummary = summary; }
const PlaySummary& InfoScreenGetPlayRecord() { return playSummary; }
void InfoScreenSetPairEntry(int32_t, int32_t, uint32_t, uint32_t) {}

GameKind ModeScreenGetKind() { return kNormalGame; }
bool ModeIs7Kind0() { return FlowGetMode() == kFlowPlay; }
bool ModeIs7Kind1Or3() { return false; }

void AwardCheckScore(uint32_t) {}
void AwardCounterInc3() {}
void AwardCounterInc4() {}
void AwardCounterInc6() {}
void AwardCounterInc7() {}
void AwardCounterInc9() {}

void ModeScreenMarkSave() {}
void AwardGrant(int) {}
void AwardCounterInc0() {}
void AwardCounterInc2() {}
void AwardNoticeUpdate() {}
void AwardNoticeDraw() {}
void AwardNoticeClear() {}
void AwardNoticeDestroy() {}

void AwardCounterInc1() {}

}  // namespace title
