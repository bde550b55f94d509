/*
 * Finds the list of scenes in the title's data and turns its records into `sceneRows`. The search
 * is given the checks for a plausible row and for the places where a row may be empty. Each record
 * is then converted by itself, and the same check decides whether its data is used. Chains of
 * followers are cut last, because that needs all the rows.
 */
#include "title/game/cutscenes/scene_table.h"

#include <bitset>

#include "title/engine/found/found_table.h"
#include "title/game/cutscenes/scene_player.h"

namespace title {
namespace {

// Null when the address doesn't lead to data, so the checks below test the result before they read
// it.
template <class T>
const T* DataOf(const SceneRowRecord& row) {
  return DataAt(Ptr<const T>::At(row.data.Address()));
}

bool IsSceneData(const SceneData* data) {
  constexpr int kMostObjects = 1024, kLongest = 216000;
  // The count is checked before it serves as the size of the entries, so a wild number never
  // reaches DataAt.
  return data && data->length > 0 && data->length <= kLongest && data->rate > 0 && IsSensible(data->rate) &&
         data->entryCount >= 0 && data->entryCount <= kMostObjects && DataAt(data->entries, data->entryCount) &&
         DataAt(data->header);
}
bool IsPlacement(const ScenePlacementRecord* place) {
  return place && place->scene < kSceneLimit && IsSensible(place->position) && IsSensible(place->yaw);
}

/// The title itself asks for the others.
bool MayBeEmpty(int scene) {
  return scene != kCreditsScene && (scene < kEndScene || scene >= kFirstEndingScene + kSceneAircraft) &&
         scene < kSoloRecordsScene;
}

bool IsSceneRow(const SceneRowRecord& row) {
  // Looser than the number of scenes: a follower from kSceneLimit to 255 passes here, and ReadRow
  // makes it 0.
  if (row.next > 255) return false;
  switch (row.kind) {
    case kSceneInData:
      return IsSceneData(DataOf<SceneData>(row));
    case kSceneInFile:
      return TextAt(Ptr<const char>::At(row.data.Address())).size() > 2;
    case kScenePlaced:
      return IsPlacement(DataOf<ScenePlacementRecord>(row));
    default:
      return false;
  }
}
const FoundTable<SceneRowRecord> kTable{{.name = "scenes",
                                         .rows = kSceneLimit,
                                         .fits = IsSceneRow,
                                         .mayBeEmpty = MayBeEmpty,
                                         .near = {0x8252438C, 0x8252DC10},
                                         .isLast = true}};

// Counts up to the entry of kind -1, which isn't part of the result: kinds 5, 7, -1 give two
// entries. A list that has no end among its first 64 entries, or runs out of the data before,
// counts as empty.
std::span<const Task39EntryDef> ExtrasOf(const SceneRowRecord& row) {
  constexpr int kMost = 64;
  for (int count = 0; count < kMost && DataAt(row.extras, count + 1); ++count) {
    if (row.extras[count].kind == -1) return {row.extras.get(), size_t(count)};
  }
  return {};
}

// Static, because the rows keep pointers into it.
ScenePlacement placements[kSceneLimit];

SceneRow ReadRow(int scene, const SceneRowRecord& record) {
  SceneRow row{.flags = record.flags, .next = record.next < kSceneLimit ? int32_t(record.next) : 0, .file = ""};
  row.extras = ExtrasOf(record);
  // A record that fails keeps its flags, follower and extras, but gets no data, file or placement.
  if (!IsSceneRow(record)) return row;
  if (record.kind == kSceneInData) row.data = DataOf<SceneData>(record);
  if (record.kind == kSceneInFile) row.file = DataOf<char>(record);
  if (record.kind == kScenePlaced) {
    const ScenePlacementRecord& place = *DataOf<ScenePlacementRecord>(record);
    placements[scene] = {int32_t(place.scene), place.position, place.yaw};
    row.placement = &placements[scene];
  }
  return row;
}

/// Scenes that follow each other come to an end.
void EndChains() {
  for (int first = 0; first < kSceneLimit; ++first) {
    // Fresh for each start, so that two chains may lead into the same scene without being cut.
    std::bitset<kSceneLimit> isPlayed;
    for (int scene = first; sceneRows[scene].next; scene = sceneRows[scene].next) {
      isPlayed.set(size_t(scene));
      // With 5, 24, 25, 26 and back to 24, the walk from 5 finds 24 played already and makes 26
      // the last. A scene that follows itself is cut at its first step.
      if (isPlayed[size_t(sceneRows[scene].next)]) {
        sceneRows[scene].next = 0;
        break;
      }
    }
  }
}

}  // namespace

void SceneRowsRead() {
  static bool isRead = false;
  if (isRead || !IsGameLoaded()) return;
  // Set only when a game is loaded, so a call that comes too early doesn't use up the single read.
  isRead = true;
  const std::span<const SceneRowRecord> records = kTable.Rows();
  for (int scene = 0; scene < kSceneLimit; ++scene) {
    sceneRows[scene] = ReadRow(scene, records.empty() ? SceneRowRecord{} : records[size_t(scene)]);
  }
  EndChains();
}

}  // namespace title
