/*
 * Gives the host a constant record of the title's image, whose entry seeds the random numbers and
 * runs the application's loop until the title shuts down.
 */
#include "title/title.h"

#include "runtime/app/log.h"
#include "runtime/guest/release.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/found/world_search.h"
#include "title/engine/math/random.h"
#include "title/game/flow/application.h"
#include "title/game/flow/game_start.h"

namespace title {
namespace {

void TitleMain() {
  RandSeed(FrameClockNow());  // no two games are alike
  // The hook is set first because RunLoop keeps control until the title ends.
  AppSetStartHook(GameStartUp);
  GameApplication().RunLoop();
  rex::Log("title").info("The title has shut down");
}

}  // namespace

const PPCImageInfo kImageInfo{
    .codeBase = 0x82130000,
    .codeSize = guest::kRelease == guest::Release::World ? 0x3D240Cu : 0x3D238Cu,
    .imageBase = 0x82000000,
    .imageSize = 0x2B90000,
    .entry = TitleMain,
    .findUnplaced = FindWorldData,
};

}  // namespace title
