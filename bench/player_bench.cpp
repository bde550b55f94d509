/*
 * Registers a benchmark of two aircraft, with FlyTogether to set it up and RemoveAircraft to take
 * it down. One task rewrites the partner's news and the current player's record at each update, so
 * that gauge, shake and special mode stay as they are however long the run is. A second one holds
 * the time scale at 1 and checks the player records.
 */
#include <cstdlib>

#include "bench/frame_share.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/game/player/partner_test_util.h"
#include "title/game/player/player.h"
#include "title/game/player/player_record.h"
#include "title/game/player/player_steps.h"

namespace {

using namespace title;

/// Both aircraft are in the special mode, at full throttle, with news of the partner, and all warnings are on.
void ShowAll(void*) {
  static PartnersMachine machine;
  constexpr uint32_t kNews[] = {kPartnerUsesSpecialMode, 0};
  // The last part of the news changes every 60 stamps: stamps 0 to 59 announce the special mode,
  // 60 to 119 do not, 120 to 179 do again.
  machine.session.announced = PartnersMachine::kPlaying | kPartnerBoosts | kNews[machine.flight.stamp / 60 % 2];
  machine.flight.throttle = 1;
  machine.flight.stick = {0, 0, -1};
  machine.Tell();

  PlayerRecord& player = PlayerCurrent();
  player.shield = player.shieldMax / 10;
  player.gauge = 1;
  player.modeTime = 10;
  player.shakeKind = kEdgeAround;
  player.shakeScale = 1;
  player.flags |= kPlayerSpecialMode | kPlayerBoostRuns;
  player.throttle = 1;
}

void KeepTime(void*) {
  TimeScaleSet(1);
  for (const PlayerRecord& player : playerRecords) {
    // A record without an actor or not shown ends the program, as the result would otherwise be
    // that of a scene with less in it.
    if (!player.actorHandle || !(player.flags & kPlayerShown)) std::abort();
  }
}

void RemoveAircraft() {
  for (const uint32_t tag : {TaskTag("PLCT"), TaskTag("PLET")}) TaskKill(TaskFindByTag(tag));
}

void FlyTogether() {
  PartnerJoin();
  TaskSetCallbacks(TaskCreateTagged(TaskTag("NET1"), 0, TaskClass::Course), {.update = ShowAll});
  PlayerCreateTasks(0);
  TaskSetCallbacks(TaskCreateTagged(TaskTag("NET2"), 0, TaskClass::View), {.update = KeepTime});
}

const bench::FrameShare kAircraft{"Two aircraft with all their display", 5, FlyTogether, RemoveAircraft};

}  // namespace
