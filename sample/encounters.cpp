/*
 * Composes waves of enemies for the stages and writes them as the file that tells the game what
 * appears when. Small builders copy, mark and join the waves of a common list, and the results are
 * registered by stage number. The step at the end walks all registered stages, turns each wave
 * into placements, scripts and a timed command, and hands these to a FileWriter. The lists refer
 * to each other by address, so they must be complete before an address is taken and must live
 * until the file is finished. The same step also sets up the drone, on which other kinds are
 * based.
 */
#include "sample/encounters.h"

#include <bit>
#include <numbers>

#include "sample/file_writer.h"
#include "sample/motions.h"
#include "title/core/containers.h"
#include "title/stage/stage_placement.h"
#include "title/stage/stage_tables.h"

namespace sample {
namespace {

using namespace title;

const std::vector<Act> kFires = {{1.2f, kOpShotVariant, 1}, {1.8f, kOpShotVariant, 1}};  // on, then off
const std::vector<Act> kLaunches = {{1, kOpFireMissile}};
// An act has a single integer as its argument, so a float travels as its bit pattern: 60 becomes
// 0x42700000.
uint32_t Bits(float number) { return std::bit_cast<uint32_t>(number); }
// Acts at the same second run on in this order in the script, with both settings ahead of the
// kOpFireMine that follows them.
const std::vector<Act> kLaysMines = {
    {0.6f, kOpMineRange, Bits(60)}, {0.6f, kOpMineSize, Bits(22)}, {0.6f, kOpFireMine},
    {1.2f, kOpMineRange, Bits(40)}, {1.2f, kOpMineSize, Bits(22)}, {1.2f, kOpFireMine}};

const std::vector<Wave> kPatrols = {
    {4, {{kDrone, {-120, 60, 420}, kPastOnLeft}}},
    {3,
     {{kDrone, {120, 80, 420}, kPastOnRight, 0, kLaunches}, {kDrone, {150, 45, 420}, kAttacksFromRight, 0.7f, kFires}}},
    {3, {{kDrone, {0, 0, -40}, kOvertakesOnLeft}, {kDrone, {0, 0, -40}, kOvertakesOnRight, 0.5f}}},
    {4, {{kDrone, {-380, 90, 380}, kAcrossToRight}, {kDrone, {380, 50, 380}, kAcrossToLeft, 1, kLaunches}}},
    {4,
     {{kDrone, {0, 110, 460}, kPastAbove},
      {kDrone, {-150, 45, 420}, kAttacksFromLeft, 0.4f, kFires},
      {kDrone, {90, 80, 460}, kPastOnRight, 0.4f, kLaunches}}},
    {4,
     {{kDrone, {-420, 110, 380}, kAcrossToRight},
      {kDrone, {-420, 110, 380}, kAcrossToRight, 0.5f},
      {kDrone, {-420, 110, 380}, kAcrossToRight, 1},
      {kDrone, {-420, 110, 380}, kAcrossToRight, 1.5f}}},
    {4, {{kCarrier, {-60, 90, 520}, kPastAbove}, {kDrone, {140, 70, 460}, kPastOnRight, 0.5f}}},
    {4, {{kHunter, {30, 14, 14}}}},
    {4,
     {{kDrone, {-90, 60, 440}, kPastOnLeft, 0, kLaysMines},
      {kDrone, {20, 100, 460}, kPastAbove, 0.5f, kLaysMines},
      {kDrone, {110, 60, 440}, kPastOnRight, 0.2f, kLaysMines}}},
};
// Indices into kPatrols: 6 is the wave with the kCarrier, 7 the lone kHunter, 8 the three drones
// with kLaysMines. They have to change when a wave is inserted before them.
constexpr int kFlares = 6, kHunt = 7, kMines = 8;

// Returns copies, so that Counted can change them without touching kPatrols. It runs while kStages
// is initialized, which is why kPatrols has to be defined further up in this file. An index isn't
// checked.
std::vector<Wave> Patrol(std::initializer_list<int> order) {
  std::vector<Wave> waves;
  for (const int i : order) waves.push_back(kPatrols[i]);
  return waves;
}

// Stages have other events for players who have collected icons.
constexpr uint32_t kWithoutIcons = 0x01000000, kWithIcons = kPlacementVariants & ~kWithoutIcons;
constexpr uint32_t kGoesAlong = kPlacementTarget | kPlacementOptional | kPlacementStays;

const std::vector<Wave> kChase = {{2,
                                   {{kCourier, {60, 60, 180}, kFlees, 1, {}, kPlacementTarget | kWithoutIcons},
                                    {kDrone, {-120, 60, 420}, kPastOnLeft, 4}},
                                   2,
                                   kWithoutIcons}};
// The counterpart of kChase: this one has event 1 for kWithIcons, that one event 2 for
// kWithoutIcons. Stage 6 lists both, and the variants decide which of them applies.
const std::vector<Wave> kDuel = {{1, {{kAce, {40, 70, 200}, kLeads, 0, {}, kGoesAlong | kWithIcons}}, 1, kWithIcons}};
const std::vector<Wave> kEscorts = {{2,
                                     {{kEscort, {-130, 30, 330}, kWithdraws, 0, {}, kPlacementTarget},
                                      {kEscort, {0, 80, 380}, kWithdraws, 0, {}, kPlacementTarget},
                                      {kEscort, {130, 30, 330}, kWithdraws, 0, {}, kPlacementTarget}},
                                     4}};

/// All drones are targets of an event.
std::vector<Wave> Counted(std::vector<Wave> waves, int event) {
  for (Wave& wave : waves) {
    // The count is taken before the loop, because the copies added below are drones too: with a
    // growing limit the loop would never end.
    for (size_t i = 0, count = wave.enemies.size(); i < count; ++i) {
      Appearance& enemy = wave.enemies[i];
      if (enemy.enemy != kDrone) continue;
      // Every drone is there twice, once for each kind of player, and only the one for
      // kWithoutIcons is a target. A wave of four drones thus becomes eight placements. Flags that
      // the drone had before are replaced, not extended.
      enemy.flags = kWithIcons;
      Appearance target = enemy;
      target.flags = kWithoutIcons | kPlacementTarget;
      // This may move the enemies in memory, so the reference to the drone mustn't be used after
      // it.
      wave.enemies.push_back(target);
    }
  }
  // The event starts with the first wave only, so there must be at least one; the targets in later
  // waves belong to it as well.
  waves.front().event = event;
  waves.front().eventVariants = kWithoutIcons;
  return waves;
}

/// All along the canyon, by turns from both sides.
std::vector<Wave> Guarded(std::vector<Wave> waves) {
  constexpr float kFirst = 2200, kBetween = 1300, kHeights[] = {150, 95, 185, 120, 70};
  constexpr int kSentinels = 12;
  Wave watch{1, {}, 7};
  for (int i = 0; i < kSentinels; ++i) {
    // Sides alternate and heights repeat after five, so the same pair returns only after ten. The
    // first stands at x -55 and 2200 ahead, the last, number 11, at x 55 and 16500 ahead.
    const float side = i % 2 ? 1 : -1;
    watch.enemies.push_back({kSentinel, {55 * side, kHeights[i % 5], kFirst + kBetween * float(i)}, kWatches});
  }
  // All sentinels are placed by the first command of the stage, ahead of the other waves, since
  // their positions are in the world and don't depend on when they are listed.
  waves.insert(waves.begin(), watch);
  return waves;
}

std::vector<Wave> Join(std::initializer_list<std::vector<Wave>> parts) {
  std::vector<Wave> waves;
  for (const auto& part : parts) waves.insert(waves.end(), part.begin(), part.end());
  return waves;
}
/// Each lasts a minute or a little more.
const Encounters kStages{{6, Join({Patrol({0, 1}), kDuel, Patrol({kFlares, 2}), kChase, Patrol({4, kHunt})})},
                         {8, Join({kDuel, Counted(Patrol({5, kMines, 1, kFlares, 4, kHunt, 3}), 6)})},
                         {9, Guarded(Patrol({2, 0, 1, 4, 2, 1, 0, 4, 1, 2, 0, 4, 1, 4}))},
                         {21, Join({Patrol({4, 5, kFlares, 1}), kEscorts, Patrol({kHunt, 5})})},
                         {19, Join({Patrol({1, kMines, kHunt, 5, kFlares, 3}), kEscorts, Patrol({5})})}};

// An enemy flies towards -z of its way. Those that come towards the player have him there, and his right at -x.
const Motions kWays{
    {kPastOnLeft, {.frames = 240, .bend = {-25, -38, -230}, .end = {-30, -42, -560}, .tilt = {0, 0, 30}}},
    {kPastOnRight, {.frames = 240, .bend = {25, -38, -230}, .end = {30, -42, -560}, .tilt = {0, 0, -30}}},
    {kPastAbove, {.frames = 230, .bend = {0, -48, -260}, .end = {0, -40, -600}, .tilt = {-8, 0, 0}}},
    {kAttacksFromLeft, {.frames = 240, .bend = {-50, -18, -190}, .end = {-35, 15, -560}, .tilt = {0, 14, 20}}},
    {kAttacksFromRight, {.frames = 240, .bend = {50, -18, -190}, .end = {35, 15, -560}, .tilt = {0, -14, -20}}},
    {kAcrossToRight, {.frames = 300, .bend = {-190, -35, -150}, .end = {-280, -45, -500}, .tilt = {0, 30, 45}}},
    {kAcrossToLeft, {.frames = 300, .bend = {190, -35, -150}, .end = {280, -45, -500}, .tilt = {0, -30, -45}}},
    {kOvertakesOnLeft,
     {.frames = 300, .bend = {-35, 12, -190}, .end = {-60, 150, -700}, .turn = {25, 15, 0}, .tilt = {0, 0, -35}}},
    {kOvertakesOnRight,
     {.frames = 300, .bend = {35, 12, -190}, .end = {60, 150, -700}, .turn = {25, -15, 0}, .tilt = {0, 0, 35}}},
    {kWatches, {.frames = 200, .tilt = {16, 0, 0}}},
    {kLeads, {.frames = 7200, .bend = {30, 12, -25}, .end = {-20, 5, -50}}},
    {kWithdraws, {.frames = 2400, .bend = {20, 10, 0}, .end = {-20, 60, -500}}},
    {kFlees, {.frames = 1500, .bend = {-190, 30, -60}, .end = {150, 70, -560}, .tilt = {0, 0, -30}}},
};

/// Enemies far away are larger than they would be, so that they can be seen and aimed at.
constexpr StageDistanceFactor kSizes[kDistanceFactors] = {{0, 1.5f}, {60, 1.7f}, {120, 2.2f}, {200, 2.8f}, {300, 3.4f},
                                                          {400, 4},  {600, 5},   {800, 6},    {1200, 7},   {2000, 8}};

// Turns an appearance, where z counts forwards, into a placement, where forwards is -z. Hunters
// and sentinels get a fixed set of flags here, so what a wave puts into enemy.flags matters only
// for the other enemies. Delays become frames, 0.5 seconds being 30, and have to stay below about
// 546 seconds to fit 16 bits.
StagePlacement Place(const Appearance& enemy) {
  if (enemy.enemy == kHunter) {
    // The position is relative to the player here and keeps the sign of its z, unlike in the other
    // two cases.
    return {.flags = kPlacedByPlayer | kPlacementPursuer,
            .position = enemy.from,
            .motion = kNoMotion,
            .delay = int16_t(enemy.delay * 60),
            .kind = uint8_t(enemy.enemy)};
  }
  if (enemy.enemy == kSentinel) {
    return {.flags = kPlacedInWorld | kPlacementOptional | kPlacementStays | kPlacementUntargetable,
            .position = {enemy.from.x, enemy.from.y, -enemy.from.z},
            .yaw = std::copysign(std::numbers::pi_v<float> / 2, enemy.from.x),
            .motionRate = 1,
            .motionScale = 1,
            .motion = enemy.way,
            .kind = uint8_t(enemy.enemy)};
  }
  // Those that start ahead and come closer are turned round by half a circle: z 420 becomes -420
  // with a yaw of pi. Those that start behind, such as z -40, and those that fly ahead of the
  // player keep a yaw of 0.
  const bool comes = enemy.from.z > 0 && enemy.way != kFlees && enemy.way != kLeads && enemy.way != kWithdraws;
  const auto carries = enemy.enemy == kCarrier ? kPlacementCarries : PlacementFlag{};
  return {.flags = kPlacedByScreen | kPlacementFixedPath | carries | enemy.flags,
          .position = {enemy.from.x, enemy.from.y, -enemy.from.z},
          .yaw = comes ? std::numbers::pi_v<float> : 0,
          .motionRate = 1,
          .motionScale = 1,
          .motion = enemy.way,
          .delay = int16_t(enemy.delay * 60),
          .kind = uint8_t(enemy.enemy)};
}

// Owns everything for one stage: commands point to the placements, and placements point to the
// scripts.
struct StageLists {
  Vector<Vector<EntryScriptRecord>> scripts;
  Vector<StageScriptCommand> commands;
  Vector<Vector<StagePlacement>> placements;
};

/// How far the player comes: metres in a stage that the player flies through, otherwise frames.
constexpr float kProgressPerSecond = 60, kCanyonProgressPerSecond = 300;
// The stage whose waves Guarded builds; only here does progress count in metres.
constexpr int32_t kCanyonStage = 9;

StageLists MakeLists(int32_t stage, const std::vector<Wave>& waves) {
  const float perSecond = stage == kCanyonStage ? kCanyonProgressPerSecond : kProgressPerSecond;
  StageLists lists;
  for (const Wave& wave : waves) {
    Vector<StagePlacement>& placements = lists.placements.emplace_back();
    if (wave.event) {
      auto& script = lists.scripts.emplace_back();
      // The number of the event sits in the upper half of the argument: 6 becomes 0x60000. The
      // entry with -1 ends the script.
      script = {{kOpStartEvent, 0, uint32_t(wave.event) << 16}, {-1}};
      // This placement has no motion and serves only to carry the script; its flags choose the
      // players for whom the event starts.
      placements.push_back({.flags = wave.eventVariants, .motion = kNoMotion, .script = script.data()});
    }
    for (const Appearance& enemy : wave.enemies) {
      placements.push_back(Place(enemy));
      if (enemy.acts.empty()) continue;
      auto& script = lists.scripts.emplace_back();
      for (const Act& act : enemy.acts) script.push_back({act.what, act.seconds * 60, act.argument});
      script.push_back({-1});
      // Taken only now, because adding acts may move the script in memory.
      placements.back().script = script.data();
    }
    placements.push_back({.flags = kListEnd});
    // The wait is relative to the previous command: 4 seconds are 240 frames, or 1200 metres in
    // the canyon. The address is taken after the end mark, the last entry to be added.
    lists.commands.push_back({kCommandRelative, int32_t(wave.seconds * perSecond), placements.data()});
  }
  lists.commands.push_back({kListEnd});
  return lists;
}

std::string MakePlacements() {
  Static<StagePlacementFile> header;
  // Indexed by stage number, so a registered stage must be below kStageCount. Stages without
  // encounters keep an empty entry.
  Vector<StageScript> stages(kStageCount);
  std::vector<StageLists> lists;
  // Room for all stages at once keeps the lists from being moved while others are added.
  lists.reserve(Encounters::All().size());
  for (const auto& [stage, waves] : Encounters::All()) {
    stages[stage].commands = lists.emplace_back(MakeLists(stage, waves)).commands.data();
  }
  stages.push_back({kListEnd});
  // Has to come after the end mark is added, since that may move the array.
  header->stages = stages.data();

  // Each list that an address leads to is added as a block of its own, from the header down to the
  // scripts. A list left out here would leave an address without its data.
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
      stageEntryKinds[kDrone] = {.actorKind = 10,
                                 .durability = 30,
                                 .score = 100,
                                 .flags = kKindGrows,
                                 .markerPoints = AddList<MarkerPointDef>({{0, {0, 0, 0}, 4}, {-1, {0, 0, 0}, 0}})};
      // The hunter shares the drone's list of marker points and differs only in its flags.
      stageEntryKinds[kHunter] = stageEntryKinds[kDrone];
      stageEntryKinds[kHunter].flags = 0;
      // Every entry gets the address of one and the same list.
      std::ranges::fill(stageDistanceFactors, AddList(std::vector(std::begin(kSizes), std::end(kSizes))));
      game.Write("stage_placement.bin", MakePlacements());
    }};

}  // namespace
}  // namespace sample
