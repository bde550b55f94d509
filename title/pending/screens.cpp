#include "title/online/profile.h"
#include "title/player/pad.h"
#include "title/screens/awards.h"
#include "title/screens/info_screen.h"
#include "title/screens/labeled_screen.h"
#include "title/screens/mode_screen.h"
#include "title/screens/ranking_screen.h"
#include "title/screens/record_screen.h"
#include "title/screens/screen.h"
#include "title/sound/sound.h"
#include "title/tasks/mode_record.h"
#include "title/ui2d/active_controller.h"
#include "title/ui2d/strings.h"

namespace title {

bool RecordScreenIsRunning() { return false; }
std::span<const int32_t> RecordScreenGetRoute() { return {}; }

/// Nobody is connected to the console's network.
static LabeledScreen noRanking;
bool RankingWrapperOpen() {
  noRanking.Show(StrGetById(770));
  return noRanking.Open();
}
void RankingWrapperClose() { noRanking.Close(); }
bool RankingWrapperIsRunning() { return noRanking.IsRunning(); }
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
void AwardCounterInc6() {}
void AwardCounterInc7() {}
void AwardCounterInc9() {}

void AwardGrant(int) {}
void AwardCounterInc0() {}
void AwardCounterInc2() {}
void AwardNoticeUpdate() {}
void AwardNoticeDraw() {}
void AwardNoticeClear() {}
void AwardNoticeDestroy() {}

void AwardCounterInc1() {}

}  // namespace title
