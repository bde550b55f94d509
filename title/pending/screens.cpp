#include "title/online/profile.h"
#include "title/screens/awards.h"
#include "title/screens/awards_menu.h"
#include "title/screens/info_screen.h"
#include "title/screens/record_screen.h"

namespace title {

bool RecordScreenIsRunning() { return false; }
std::span<const int32_t> RecordScreenGetRoute() { return {}; }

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
