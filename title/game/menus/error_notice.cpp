/*
 * Looks up an error code and its detail in a table of texts and prints the match in each draw.
 * MmieInit reads both values once, so later changes of the game record don't alter the notice.
 * MmieDraw then takes the first row of kNotices that fits, which makes the order of the rows part
 * of the logic: those with a detail come before the general one for the same error, and the last
 * row fits everything.
 */
#include "title/game/menus/error_notice.h"

#include <algorithm>

#include "title/engine/core/guest.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/input/input_snapshot.h"
#include "title/engine/sound/sound.h"
#include "title/engine/text/text.h"
#include "title/game/session/game_record.h"

namespace title {
namespace {

constexpr uint32_t kGrey = 0x7F7F7F;
constexpr uint32_t kYellow = 0xFFFFFF00;
constexpr int kFont = 2;
// Stands for any value in a row of the table, so it must not be in use as a real error or detail.
constexpr int32_t kAny = INT32_MIN;

const Constant<float> kX{0x82013940, 640};
const Constant<float> kY{0x8201F288, 280};

struct Notice {
  int32_t error, detail;
  Constant<const char*> heading, body;
};

// The first that fits is shown.
const Notice kNotices[] = {
    {kDisplayError, -108, {0x8201F054, "DISPLAY ERROR 108\n"}, {0x8201F03C, "Display code -108."}},
    {kDisplayError, -107, {0x8201F114, "DISPLAY ERROR 107\n"}, {0x8201F0EC, "Display code -107."}},
    {kDisplayError, -106, {0x8201F08C, "DISPLAY ERROR 106\n"}, {0x8201F06C, "Display code -106."}},
    {kDisplayError, -105, {0x8201F0CC, "DISPLAY ERROR 105\n"}, {0x8201F0B0, "Display code -105."}},
    {kDisplayError, -104, {0x8201F164, "DISPLAY ERROR 104\n"}, {0x8201F140, "Display code -104."}},
    {kDisplayError, -102, {0x8201F1B8, "DISPLAY ERROR 102\n"}, {0x8201F188, "Display code -102."}},
    {kDisplayError, -101, {0x8201F21C, "DISPLAY ERROR 101\n"}, {0x8201F1EC, "Display code -101."}},
    {kDisplayError, kAny, {0x8201F024, "DISPLAY ERROR\n"}, {0x8201F010, "Display error."}},
    {2, kAny, {0x8201F26C, "ERROR 2\n"}, {0x8201F250, "Game error, kind 2."}},
    {5, kAny, {0x8201EFF8, "ERROR 5\n"}, {0x8201EFE4, "Game error 5."}},
    {kMustRestart, kAny, {0x8201EFB4, "ERROR 6\n"}, {0x8201EF88, "The game cannot go on.\n"}},
    {kGameError, 2, {0x8201EEBC, "ERROR 7-2\n"}, {0x8201EEAC, "Game error 2."}},
    {kGameError, 3, {0x8201EEE4, "ERROR 7-3\n"}, {0x8201EED0, "Game error 3."}},
    {kGameError, 4, {0x8201EF18, "ERROR 7-4\n"}, {0x8201EEFC, "Game error 4."}},
    {kGameError, kAny, {0x8201EF48, "ERROR 7\n"}, {0x8201EF38, "Game error."}},
    {kDisplayStopped, -124, {0x8201EDB0, "DISPLAY ERROR 8-124\n"}, {0x8201ED88, "The display stopped, code -124."}},
    {kDisplayStopped, -123, {0x8201EE48, "DISPLAY ERROR 8-121\n"}, {0x8201EE34, "Display stopped."}},
    {kDisplayStopped, -122, {0x8201EE08, "DISPLAY ERROR 8-122\n"}, {0x8201EDDC, "The display stopped, code -122."}},
    {kDisplayStopped, -121, {0x8201EE48, "DISPLAY ERROR 8-121\n"}, {0x8201EE34, "Display stopped."}},
    {kDisplayStopped, -120, {0x8201EE84, "DISPLAY ERROR 8-120\n"}, {0x8201EE60, "The display stopped, code -120."}},
    {kDisplayStopped, kAny, {0x8201ED70, "DISPLAY ERROR 8\n"}, {0x8201EE34, "Display stopped."}},
    {kAny, kAny, {0x8201ED5C, "ERROR\n"}, {0x8201ED48, "Unknown error."}},
};
const Constant<const char*> kStartAgain{0x8201EF5C, "Please start the game again."};

struct MmieWork {
  s32 error;
  s32 detail;
  s32 frames;
};
static_assert(sizeof(MmieWork) == 12);

// The detail comes from a different source for each group of errors. Errors without one get 0,
// which no row lists, so they match only rows with kAny as their detail.
int32_t Detail(int32_t error) {
  switch (error) {
    case kDisplayError:
    case kDisplayError104:
    case kDisplayError105:
    case kDisplayStopped:
      return InputSnapshotGetOwner();
    case kGameError:
      return GameRecordGetLatchB();
    default:
      return 0;
  }
}

void MmieInit(MmieWork* work) {
  work->error = GameRecordGetLatch();
  // Must follow the line above, since the error decides where the detail is read.
  work->detail = Detail(work->error);
  SndStopAll();
  RenderSetClearColorRgb(kGrey);
}

void MmieUpdate(MmieWork* work) { ++work->frames; }

void MmieDraw(MmieWork* work) {
  // The table has no rows for these two errors, so they are looked up as kDisplayError. Error 3
  // with detail -104 thus becomes error 1, passes over the rows for -108 to -105 and stops at the
  // one for -104.
  const bool isDisplay = work->error == kDisplayError104 || work->error == kDisplayError105;
  const int32_t error = isDisplay ? kDisplayError : +work->error;
  // The result is used without a test for the end of the table, which holds only as long as the
  // last row has kAny twice.
  const Notice& notice = *std::ranges::find_if(kNotices, [&](const Notice& candidate) {
    return (candidate.error == error || candidate.error == kAny) &&
           (candidate.detail == work->detail || candidate.detail == kAny);
  });
  TextSelectFont(kFont);
  TextSetPosition(kX, kY);
  TextPushColor(kYellow);
  TextPrintf("%s", +notice.heading);
  // Brings back the colour from before the push, so that only the heading is yellow.
  TextPopColor();
  TextPrintf("%s", +notice.body);
  // Follows on a line of its own, because the body for this error ends in a line break.
  if (error == kMustRestart) TextPrintf("%s", +kStartAgain);
}

}  // namespace

void MmieTaskCreate() {
  TaskCreateTagged<MmieWork>(TaskTag("MMIE"), TaskClass::Game, {MmieInit, MmieUpdate, nullptr, MmieDraw});
}

}  // namespace title
