#include "title/screens/awards.h"
#include "title/screens/config_hub.h"
#include "title/screens/info_screen.h"
#include "title/screens/mode_screen.h"
#include "title/screens/panel_screen.h"
#include "title/screens/pause_screen.h"
#include "title/screens/press_start_screen.h"
#include "title/screens/screen_manager.h"
#include "title/screens/sequence_task.h"
#include "title/tasks/mode_record.h"

namespace title {

void ScreenManagerStep() {}
void ScreenManagerUpdateAll() {}
void ScreenManagerDrawAll() {}
void ScreenCloseAll() {}
bool ScreenAnyClosing() { return false; }
void ScreenManagerReset() {}

void ModeScreenOpen() {}
void ModeScreenClose() {}
bool ModeScreenIsOpen() { return false; }
void ModeScreenReset() {}

void PressStartScreenOpen() {}
void PressStartScreenClose() {}
bool PressStartScreenIsOpen() { return false; }

void PanelScreenOpen(bool) {}
void PanelScreenClose() {}
bool PanelScreenIsOpen() { return false; }
bool PanelScreenGetChoice() { return false; }

void SequenceTaskCreate() {}
bool SequenceTaskIsAlive() { return false; }
bool ConfigHubIsState7() { return false; }
void InfoScreenClose() {}
void InfoScreenAddUnlocks(uint32_t) {}

GameKind ModeScreenGetKind() { return kNormalGame; }
bool ModeIs7Kind0() { return FlowGetMode() == kFlowPlay; }

void AwardCheckScore(uint32_t) {}
void AwardCounterInc4() {}
void AwardCounterInc7() {}

void ModeScreenMarkSave() {}
void PadScreenOpen() {}
void PadScreenClose() {}
void AwardGrant(int) {}
void AwardCounterInc0() {}
void AwardCounterInc2() {}
void AwardNoticeUpdate() {}
void AwardNoticeDraw() {}
void AwardNoticeClear() {}
void AwardNoticeDestroy() {}

void AwardCounterInc1() {}

}  // namespace title
