/*
 * Loads the file of all stages' placements and gives out the command list of a stage. The
 * conversion follows the nested lists from stages to commands, placements and scripts, and its
 * result is published only when the whole file proves intact. A lookup prefers the override, then
 * clamps the stage number.
 */
#include "title/game/stages/stage_placement.h"

#include <algorithm>

#include "title/engine/files/file_loader.h"
#include "title/engine/files/loaded_file.h"
#include "title/game/stages/stage_data.h"

namespace title {
namespace {

const Constant<const char*> kFileName{0x8201A070, "stage_placement.bin"};

struct {
  FileRequest file;
  std::span<const StageScript> scripts;
} placements;

struct {
  int32_t stage;
  const StageScriptCommand* script;
} other;

}  // namespace

std::span<const StageScript> ConvertPlacements(LoadedFile& file) {
  const std::span<StageScript> stages = file.FollowList(file.Header<StagePlacementFile>().stages, ListEnd::MinusOne);
  for (const StageScript& stage : stages) {
    if (file.HasFollowed(stage.commands)) continue;  // stages may share them
    for (const StageScriptCommand& command : file.FollowList(stage.commands, ListEnd::MinusOne)) {
      if (file.HasFollowed(command.placements)) continue;
      for (const StagePlacement& placement : file.FollowList(command.placements, ListEnd::MinusOne)) {
        if (!file.HasFollowed(placement.script)) file.FollowList(placement.script, ListEnd::MinusOne);
      }
    }
  }
  return stages;
}

void StagePlacementLoadStart() {
  // Emptied first, so that lookups find nothing while the file loads or if it is damaged.
  placements.scripts = {};
  placements.file.Load(+kFileName, kHeapMain, [](LoadedFile& file) {
    const auto scripts = ConvertPlacements(file);
    if (!file.Intact()) return LoadStep::Damaged;
    placements.scripts = scripts;
    return LoadStep::Done;
  });
}

bool StageLoadedGet() { return !placements.file.IsBusy(); }

// Keeps the pointer only, so the script must live until another override replaces it.
void StageScriptOverride(int32_t stage, const StageScriptCommand* script) { other = {stage, script}; }

const StageScriptCommand* StageScriptGet(int32_t stage) {
  if (other.script && other.stage == stage) return other.script;
  // Stage 40 counts as 37. A shorter table still gives null rather than its last stage.
  const size_t index = std::clamp(stage, 0, 37);
  return index < placements.scripts.size() ? placements.scripts[index].commands.get() : nullptr;
}

}  // namespace title
