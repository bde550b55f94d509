/*
 * Builds a small placement file in memory and converts it with ConvertPlacements. The intact file
 * must give back the values that were written, including a list that two stages share. Damaged
 * copies are then converted too, and whatever was accepted is walked to its end marks.
 */
#include "title/game/stages/stage_placement.h"

#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/engine/files/damage_test_util.h"

namespace title {
namespace {

/// Two stages that share their command, and one without any.
std::string MakeFile() {
  // The argument has bit 16 set, the lowest bit of kShotLevelMask: fired from level 0 on.
  Vector<EntryScriptRecord> script{{kOpFireMissile, 60, 0x10000}, {-1}};
  // The first placement has no script, so that a null pointer is converted as well.
  Vector<StagePlacement> placements{{.flags = kPlacedInWorld, .position = {1, 2, -3}, .delay = -2, .kind = 10},
                                    {.flags = kPlacementMinor, .kind = 11, .script = script.data()},
                                    {.flags = kListEnd}};
  Vector<StageScriptCommand> commands{{kCommandAbsolute, 300, placements.data()}, {kListEnd}};
  Vector<StageScript> stages{{0, commands.data()}, {0, nullptr}, {0, commands.data()}, {kListEnd}};
  Vector<StagePlacementFile> header{{{}, stages.data()}};
  sample::FileWriter file;
  file.Add(header);
  file.Add(stages);
  file.Add(commands);
  file.Add(placements);
  file.Add(script);
  return file.Finish();
}

TEST(StagePlacement, AFileIsReadOrRefused) {
  std::span<const StageScript> stages;
  // Stores the span outside, where the checks below and the walk over damaged files can both reach
  // it.
  const auto convert = [&](LoadedFile& file) {
    stages = ConvertPlacements(file);
    return file.Intact();
  };
  const LoadedBytes bytes(MakeFile());
  LoadedFile file("placements", bytes.Data(), bytes.Size());
  ASSERT_TRUE(convert(file));
  // The entry that ends the table isn't counted.
  ASSERT_EQ(stages.size(), 3u);
  // A shared list must stay shared, not be converted twice.
  EXPECT_EQ(stages[0].commands, stages[2].commands);
  EXPECT_FALSE(stages[1].commands);
  const StagePlacement* const placements = stages[2].commands->placements;
  EXPECT_EQ(placements[0].position, (Vec3{1, 2, -3}));
  EXPECT_EQ(placements[0].delay, -2);
  EXPECT_EQ(placements[0].kind, 10);
  EXPECT_EQ(placements[1].script->time, 60);

  ExpectSurvivesDamage(MakeFile(), convert, [&](void*) {
    for (const StageScript& stage : stages) {
      // Stops at null as well as at the end mark, since a stage may have no commands.
      for (const auto* command = stage.commands.get(); command && command->flags != kListEnd; ++command) {
        for (const auto* placement = command->placements.get(); placement && placement->flags != kListEnd;
             ++placement) {
          for (const auto* step = placement->script.get(); step && step->opcode != -1; ++step) continue;
        }
      }
    }
  });
}

}  // namespace
}  // namespace title
