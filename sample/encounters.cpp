#include "sample/encounters.h"

#include <numbers>

#include "sample/file_writer.h"
#include "sample/motions.h"
#include "title/core/containers.h"
#include "title/stage/stage_placement.h"
#include "title/stage/stage_tables.h"

namespace sample {
namespace {

using namespace title;

const std::vector<Wave> kPatrols = {
    {4, {{kDrone, {-160, 60, 700}, kPastOnLeft}}},
    {6, {{kDrone, {200, 90, 700}, kPastOnRight}, {kDrone, {260, 40, 700}, kPastOnRight, 0.7f}}},
    {6, {{kDrone, {-420, 120, 600}, kAcrossToRight}, {kDrone, {420, 60, 600}, kAcrossToLeft, 1}}},
    {7, {{kDrone, {-60, 30, -40}, kAhead}, {kDrone, {60, 30, -40}, kAhead, 0.4f}}},
    {7,
     {{kDrone, {0, 150, 800}, kPastAbove},
      {kDrone, {-120, 110, 800}, kPastOnLeft, 0.4f},
      {kDrone, {120, 110, 800}, kPastOnRight, 0.4f}}},
    {8,
     {{kDrone, {-420, 200, 600}, kAcrossToRight},
      {kDrone, {-420, 200, 600}, kAcrossToRight, 0.6f},
      {kDrone, {-420, 200, 600}, kAcrossToRight, 1.2f},
      {kDrone, {-420, 200, 600}, kAcrossToRight, 1.8f}}},
};
const Encounters kStages{{6, kPatrols}, {8, kPatrols}, {9, kPatrols}, {21, kPatrols}, {22, kPatrols}};
constexpr int kRounds = 4;  ///< in which the waves of a stage come

// An enemy flies towards -z of its way, so those that come towards the player have him there.
const Motions kWays{
    {kPastOnLeft, {.frames = 260, .bend = {60, -10, -330}, .end = {40, 10, -800}, .tilt = {0, 0, 25}}},
    {kPastOnRight, {.frames = 260, .bend = {-60, -10, -330}, .end = {-40, 10, -800}, .tilt = {0, 0, -25}}},
    {kPastAbove, {.frames = 240, .bend = {0, -50, -420}, .end = {0, -20, -900}, .tilt = {-8, 0, 0}}},
    {kAcrossToRight, {.frames = 300, .bend = {-260, -20, -260}, .end = {-330, 10, -720}, .tilt = {0, 25, 40}}},
    {kAcrossToLeft, {.frames = 300, .bend = {260, -20, -260}, .end = {330, 10, -720}, .tilt = {0, -25, -40}}},
    {kAhead, {.frames = 320, .bend = {20, 10, -220}, .end = {120, 160, -900}, .turn = {25, -15, 0}, .tilt = {0, 0, 30}}},
};

StagePlacement Place(const Appearance& enemy) {
  const bool comes = enemy.way != kAhead;
  return {.flags = kPlacedByScreen | kPlacementFixedPath,
          .position = {enemy.from.x, enemy.from.y, -enemy.from.z},
          .yaw = comes ? std::numbers::pi_v<float> : 0,
          .motionRate = 1,
          .motionScale = 1,
          .motion = enemy.way,
          .delay = int16_t(enemy.delay * 60),
          .kind = uint8_t(enemy.enemy)};
}

struct StageLists {
  Vector<StageScriptCommand> commands;
  Vector<Vector<StagePlacement>> placements;
};

StageLists MakeLists(const std::vector<Wave>& waves) {
  StageLists lists;
  for (int round = 0; round < kRounds; ++round) {
    for (const Wave& wave : waves) {
      Vector<StagePlacement>& placements = lists.placements.emplace_back();
      for (const Appearance& enemy : wave.enemies) placements.push_back(Place(enemy));
      placements.push_back({.flags = kListEnd});
      lists.commands.push_back({kCommandRelative, int32_t(wave.seconds * 60), placements.data()});
    }
  }
  lists.commands.push_back({kListEnd});
  return lists;
}

std::string MakePlacements() {
  Static<StagePlacementFile> header;
  Vector<StageScript> stages(kStageCount);
  std::vector<StageLists> lists;
  lists.reserve(kStageCount);
  for (const auto& [stage, waves] : Encounters::All()) {
    stages[stage].commands = lists.emplace_back(MakeLists(waves)).commands.data();
  }
  stages.push_back({kListEnd});
  header->stages = stages.data();

  FileWriter file;
  file.Add(*header);
  file.Add(stages);
  for (const StageLists& stage : lists) {
    file.Add(stage.commands);
    for (const auto& placements : stage.placements) file.Add(placements);
  }
  return file.Finish();
}

const Step kPlacements{"encounters", [](Folder& game) {
                         stageEntryKinds[kDrone] = {.actorKind = 10, .durability = 30, .score = 100};
                         game.Write("stage_placement.bin", MakePlacements());
                       }};

}  // namespace
}  // namespace sample
