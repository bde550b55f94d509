// How the enemies of the encounters are placed, and how they fly.
#include <cmath>
#include <map>
#include <numbers>
#include <set>

#include "sample/machines/aircraft.h"
#include "sample/scenes/motions.h"
#include "sample/stages/encounters.h"
#include "sample/stages/stages.h"
#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/game/enemies/entry_kinds.h"

namespace sample {
namespace {

using namespace title;

// An enemy flies towards -z of its way. Those that come towards the player have him there, and his right at -x.
const Motions kWays{
    {kPastOnLeft, {.frames = 240, .bend = {-25, -38, -230}, .end = {-30, -42, -560}, .tilt = {0, 0, 30}}},
    {kPastAbove, {.frames = 230, .bend = {0, -48, -260}, .end = {0, -40, -600}, .tilt = {-8, 0, 0}}},
    {kAttacksFromLeft, {.frames = 240, .bend = {-50, -18, -190}, .end = {-35, 15, -560}, .tilt = {0, 14, 20}}},
    {kAcrossToRight, {.frames = 300, .bend = {-190, -35, -150}, .end = {-280, -45, -500}, .tilt = {0, 30, 45}}},
    {kOvertakesOnLeft,
     {.frames = 300, .bend = {-35, 12, -190}, .end = {-60, 150, -700}, .turn = {25, 15, 0}, .tilt = {0, 0, -35}}},
    {kWatches, {.frames = 200, .tilt = {16, 0, 0}}},
    {kSweeps, {.frames = 420, .tilt = {14, 75, 0}}},
    {kWeavesFromLeft, {.frames = 560, .bend = {-120, 45, -250}, .end = {150, 120, -760}, .tilt = {0, -10, -45}}},
    {kDives, {.frames = 250, .bend = {0, -130, -190}, .end = {0, -130, -600}, .turn = {12, 0, 0}, .tilt = {-25, 0, 0}}},
    {kSails, {.frames = 1600, .bend = {0, 0, -1050}, .end = {0, 25, -1900}}},
    {kDriftsPastLeft, {.frames = 420, .bend = {-20, -20, -190}, .end = {-34, -34, -600}, .tilt = {6, 0, 14}}},
    {kDashesPastLeft, {.frames = 170, .bend = {60, -30, -210}, .end = {-40, -30, -600}, .tilt = {0, 0, 70}}},
    {kLeads, {.frames = 7200, .bend = {30, 12, -25}, .end = {-20, 5, -50}}},
    {kWithdraws, {.frames = 2400, .bend = {20, 10, 0}, .end = {-20, 60, -500}}},
    {kFlees, {.frames = 1500, .bend = {-190, 30, -60}, .end = {150, 70, -560}, .tilt = {0, 0, -30}}},
};

/// The same ways on the other side.
const std::map<Way, Way> kMirroredWays{{kPastOnRight, kPastOnLeft},         {kAttacksFromRight, kAttacksFromLeft},
                                       {kAcrossToLeft, kAcrossToRight},     {kOvertakesOnRight, kOvertakesOnLeft},
                                       {kWeavesFromRight, kWeavesFromLeft}, {kDriftsPastRight, kDriftsPastLeft},
                                       {kDashesPastRight, kDashesPastLeft}};

/// Enemies far away are larger than they would be, so that they can be seen and aimed at.
constexpr StageDistanceFactor kSizes[kDistanceFactors] = {{0, 1.5f}, {60, 1.7f}, {120, 2.2f}, {200, 2.8f}, {300, 3.4f},
                                                          {400, 4},  {600, 5},   {800, 6},    {1200, 7},   {2000, 8}};

constexpr float kHalfTurn = std::numbers::pi_v<float>;
// Makes the record of one enemy, without the links and the script that MakeLists adds. Only the
// last branch, for ways placed by the screen, takes over the flags of the appearance; the others
// set their own.
StagePlacement Place(const Appearance& enemy) {
  if (enemy.enemy == kHunter || enemy.enemy == kRam) {
    // Pursuers have no way to follow, and their z keeps its sign, unlike that of the others below.
    return {.flags = kPlacedByPlayer | kPlacementPursuer,
            .position = enemy.from,
            .motion = kNoMotion,
            .kind = uint8_t(enemy.enemy)};
  }
  // The motions hold one side of each pair of ways. The other side borrows the motion of its twin
  // and is told apart by kPlacementMirrored, which only the last branch sets, so no mirrored way
  // may end up in an earlier one.
  const auto mirrored = kMirroredWays.find(enemy.way);
  const bool isMirrored = mirrored != kMirroredWays.end();
  // Encounters count z as positive ahead of the player, but ways run towards -z: an enemy from z =
  // 300 is placed at -300.
  StagePlacement placement{.position = {enemy.from.x, enemy.from.y, -enemy.from.z},
                           .motionRate = 1,
                           .motionScale = 1,
                           .motion = isMirrored ? mirrored->second : enemy.way,
                           .kind = uint8_t(enemy.enemy)};
  if (enemy.way == kWatches || enemy.way == kSweeps || enemy.way == kStands) {
    static const std::set<Enemy> kLookAcross{kSentinel, kCliffGun, kBarrier, kStrongBarrier, kChannelLight, kAlarmLamp};
    placement.flags = kPlacedInWorld | kPlacementOptional | kPlacementStays;
    placement.appearTime = 40;
    if (enemy.enemy == kSentinel) placement.flags |= kPlacementUntargetable;
    if (enemy.enemy == kStreetGun) placement.pitch = 0.09f;
    // Those that look across turn a quarter, by the sign of x: from x = -80 the yaw is -pi/2, from
    // x = 80 it is pi/2.
    placement.yaw = kLookAcross.contains(enemy.enemy) ? std::copysign(kHalfTurn / 2, enemy.from.x) : kHalfTurn;
  } else if (enemy.way == kSails) {
    placement.flags = kPlacedByPlayer | kPlacementFixedPath;
    placement.yaw = kHalfTurn;
  } else {
    // These fly on ahead of the player, so they are not turned round even if they start in front
    // of him.
    static const std::set<Way> kGoAhead{kFlees, kLeads, kWithdraws, kFallsBack};
    placement.flags = kPlacedByScreen | kPlacementFixedPath | enemy.flags;
    if (isMirrored) placement.flags |= kPlacementMirrored;
    if (enemy.enemy == kCarrier) placement.flags |= kPlacementCarries;
    if (enemy.from.z > 0 && !kGoAhead.contains(enemy.way)) {
      placement.yaw = kHalfTurn;  // it comes towards him
      placement.appearTime = 24;  // out of the haze
    }
  }
  return placement;
}

// The lists of one stage, tied together by bare addresses: commands point to the data of
// placements, and placements to the data of scripts. An inner list must not grow once its address
// is taken, and all have to live until the file is written.
struct StageLists {
  Vector<Vector<EntryScriptRecord>> scripts;
  Vector<StageScriptCommand> commands;
  Vector<Vector<StagePlacement>> placements;
};

/// How far the player comes: metres in a stage that the player flies through, otherwise frames.
constexpr float kProgressPerSecond = 60;

/// What begins at the same time.
struct Moment {
  std::vector<const Wave*> events;
  std::vector<const Appearance*> enemies;
};

/// By how far the player has come. Nothing waits for what came before it.
std::map<int32_t, Moment> MakeTimetable(int32_t stage, const std::vector<Wave>& waves) {
  const float perSecond = IsBetweenWalls(stage) ? kFlightSpeed : kProgressPerSecond;
  // Sorted by progress, because an enemy with a long delay can begin after the next wave has
  // started.
  std::map<int32_t, Moment> timetable;
  float start = 0;
  for (const Wave& wave : waves) {
    if (wave.event) timetable[int32_t(start * perSecond)].events.push_back(&wave);
    for (const Appearance& enemy : wave.enemies) {
      // Cut to whole steps, and what falls on the same step shares a Moment. At 60 a second, a
      // delay of 2.5 in a wave that starts after 10 seconds gives 750.
      timetable[int32_t((start + enemy.delay) * perSecond)].enemies.push_back(&enemy);
    }
    start += wave.seconds;
  }
  return timetable;
}

StageLists MakeLists(int32_t stage, const std::vector<Wave>& waves) {
  StageLists lists;
  uint8_t beam = 255;  // pairs of other kinds have low numbers
  for (const auto& [progress, moment] : MakeTimetable(stage, waves)) {
    Vector<StagePlacement>& placements = lists.placements.emplace_back();
    for (const Wave* const wave : moment.events) {
      auto& script = lists.scripts.emplace_back();
      // The number of the event goes into the upper 16 bits, so event 3 becomes 0x30000. The
      // record with -1 ends the script.
      script = {{kOpStartEvent, 0, uint32_t(wave->event) << 16}, {-1}};
      placements.push_back({.flags = wave->eventVariants, .motion = kNoMotion, .script = script.data()});
    }
    for (const Appearance* const enemy : moment.enemies) {
      // The number of a pair goes to linkId for a minor enemy and to linkTarget for any other.
      // Leads and follows are set afterwards, so they win over the pair unless they are zero.
      placements.push_back(Place(*enemy));
      (enemy->flags & kPlacementMinor ? placements.back().linkId : placements.back().linkTarget) = uint8_t(enemy->pair);
      if (enemy->leads) placements.back().linkId = uint8_t(enemy->leads);
      if (enemy->follows) placements.back().linkTarget = uint8_t(enemy->follows);
      if (!enemy->acts.empty()) {
        auto& script = lists.scripts.emplace_back();
        // Acts are told in seconds, but scripts count 60 to the second: 1.5 becomes 90.
        for (const Act& act : enemy->acts) script.push_back({act.what, act.seconds * 60, act.argument});
        script.push_back({-1});
        placements.back().script = script.data();
      }
      if (Length(enemy->beam) > 0) {
        // The first beam of a stage gets 254, the next one 253. This replaces a link by pair or
        // leads.
        placements.back().linkId = --beam;
        // The far end of a beam is a second enemy of the same kind, moved before Place turns z
        // round. Its linkTarget is the linkId of the first, and it gets no script, so the acts are
        // left to the first.
        Appearance end = *enemy;
        end.from += enemy->beam;
        placements.push_back(Place(end));
        placements.back().linkTarget = beam;
      }
    }
    placements.push_back({.flags = kListEnd});
    // The address is taken only now that the list has its end mark, since adding to it could move
    // the data.
    lists.commands.push_back({kCommandAbsolute | kCommandOptional, progress, placements.data()});
  }
  lists.commands.push_back({kListEnd});
  return lists;
}

std::string MakePlacements() {
  Static<StagePlacementFile> header;
  Vector<StageScript> stages(kStageCount);
  std::vector<StageLists> lists;
  // With room for all stages, adding one does not move those before it.
  lists.reserve(Encounters::All().size());
  for (const auto& [stage, waves] : Encounters::All()) {
    stages[stage].commands = lists.emplace_back(MakeLists(stage, waves)).commands.data();
  }
  // The loop above writes by the number of the stage, so the end mark comes after it, but before
  // the header takes the address.
  stages.push_back({kListEnd});
  header->stages = stages.data();

  // Every list whose address was stored above has to be added, from the header down to the
  // scripts.
  FileWriter file;
  file.Add(*header);
  file.Add(stages);
  for (const StageLists& stage : lists) {
    file.Add(stage.commands);
    for (const auto& placements : stage.placements) file.Add(placements);
    for (const auto& script : stage.scripts) file.Add(script);
  }
  return file.Finish();
}

const Step kPlacements{
    "encounters", [](Folder& game) {
      stageEntryKinds[kDrone] = {.actorKind = kHornetActor,
                                 .durability = 30,
                                 .score = 800,
                                 .flags = kKindGrows,
                                 .markerPoints = AddList<MarkerPointDef>({{0, {0, 0, 0}, 4}, {-1, {0, 0, 0}, 0}})};
      stageEntryKinds[kHunter] = stageEntryKinds[kDrone];
      stageEntryKinds[kHunter].flags = kKindPassesBy;  // it stays so near that the rush of passing would never end
      // A copy of the drone, whose entry must be filled first. It keeps kKindGrows and the marker
      // points, and only what differs is set afterwards.
      stageEntryKinds[kInterceptor] = stageEntryKinds[kDrone];
      stageEntryKinds[kInterceptor].actorKind = kShrikeActor;
      stageEntryKinds[kInterceptor].durability = 50;
      stageEntryKinds[kInterceptor].score = 1000;
      std::ranges::fill(stageDistanceFactors, AddList(std::vector(std::begin(kSizes), std::end(kSizes))));
      game.Write("stage_placement.bin", MakePlacements());
    }};

}  // namespace
}  // namespace sample
