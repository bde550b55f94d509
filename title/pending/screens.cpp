/*
 * Reports that no record screen runs and no results are shown, with an empty route, and drops
 * whatever is sent to the info screen.
 */
#include "title/online/profile.h"
#include "title/player/pad.h"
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
  // Static, so the returned reference stays valid after the call.
  static const PlayRecord record{};
  return record;
}
void InfoScreenSetPairEntry(int32_t, int32_t, uint32_t, uint32_t) {}

}  // namespace title
