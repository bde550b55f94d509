/*
 * Creates, finds and removes the animated models on show, and runs them as a task. On entering a
 * stage it drops placed models whose bank the stage lacks and places those of banks that are new
 * to it; other code adds models by ModelCreate and gets a key. Each model borrows a row of node
 * records from the manager's pool and gives it back when it is removed. The models must therefore
 * go before the manager does.
 */
#include "title/engine/animation/model_manager.h"

#include <algorithm>
#include <bitset>
#include <optional>

#include "title/engine/animation/model_bank_file.h"
#include "title/engine/animation/model_instance.h"
#include "title/engine/animation/models.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/found/data_check.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/world/collision.h"

namespace title {
namespace {

constexpr size_t kMaxModels = 256;

// A key: the bank, the model's number in the file, a number that no other model has, and 0.
constexpr uint32_t BankOf(uint32_t key) { return key >> 24; }
constexpr uint32_t NumberOf(uint32_t key) { return key >> 16 & 0xFF; }
constexpr uint32_t SerialOf(uint32_t key) { return key >> 8 & 0xFF; }

/// Banks have the numbers 1 and 2.
using Banks = std::bitset<3>;

// Models point into `records`, so the vector must not grow or move while one of them lives.
struct Manager {
  Vector<ModelRecord> records = Vector<ModelRecord>(kModelRecordCount);  ///< those of a model lie in a row
  int32_t stage;
  Banks stageBanks;
  Banks banks;            ///< of all stages so far
  uint32_t namesVersion;  ///< of the models' names when they were looked up
};
std::optional<Manager> manager;
bool placesStageModels;
List<ModelInstance> models;

// The smallest number not in use. The caller makes sure that fewer than kMaxModels models exist,
// or the search would find no end. Numbers of removed models are given out again, so a key is good
// only while its model lives.
uint32_t NewSerial() {
  std::bitset<kMaxModels> taken;
  for (const ModelInstance& model : models) taken.set(SerialOf(model.key));
  uint32_t serial = 0;
  while (taken[serial]) ++serial;
  return serial;
}

ModelInstance* ModelInstanceCreate(const PlacementDesc& desc) {
  const uint32_t bank = BankOf(desc.model);
  // The bank comes from the top byte and can be up to 255, so its range is checked before the
  // bitset is asked.
  if (!manager || models.size() == kMaxModels || bank >= manager->banks.size() || !manager->banks[bank]) return nullptr;
  const ModelHeader* const header = ModelBankFind(NumberOf(desc.model));
  if (!header) return nullptr;
  const std::span<ModelRecord> records =
      std::ranges::search_n(manager->records, header->nodeCount, false, {}, &ModelRecord::isInUse);
  // Without a long enough row the search returns an empty range. Nothing has been taken yet, so
  // giving up here leaves no trace. A model without nodes passes with an empty span.
  if (records.size() < size_t(header->nodeCount)) return nullptr;
  for (ModelRecord& record : records) record.isInUse = true;

  const uint32_t id = desc.model & 0xFFFF0000;
  // The low half of the caller's number is dropped to make room for the serial: model 2 of bank 1
  // with serial 3 has the key 0x01020300.
  ModelInstance& model = models.emplace_back(ModelInstance{.key = id | NewSerial() << 8, .header = header});
  model.records = records;
  model.isByCenter = id == kModelFireball;
  ModelTreeBuild(model, {desc.position, desc.angles});
  // Clips can be selected only once the tree is built. The main clip is the fallback for models
  // without one before it.
  if (!ModelSelectClip(model, kClipBefore)) ModelSelectClip(model, kClipMain);
  ModelMeshesAdd(model);
  if (ModelClipFlags(model) & kNodeClipLoops) ModelPlay(model, kModelClipStart, 1);
  return &model;
}

/// The file may be gone already.
void ModelInstanceRemove(const ModelInstance& model) {
  if (model.root.mesh) CollideMeshRemove(model.root.mesh);
  for (ModelRecord& record : model.records) {
    if (record.mesh) CollideMeshRemove(record.mesh);
    // Also clears isInUse, which frees the record. The mesh has to be removed first, as its number
    // is lost here.
    record = {};
  }
}

template <class Condition>
void RemoveIf(const Condition& isOver) {
  std::erase_if(models, [&](const ModelInstance& model) {
    if (!isOver(model)) return false;
    ModelInstanceRemove(model);
    return true;
  });
}

/// Those of a group, or without one those that are there from the start.
void ModelPlaceList(Banks banks, std::optional<uint32_t> group = {}) {
  if (!placesStageModels) return;
  for (const PlacementDesc* desc = *modelPlacements; desc && desc->model; ++desc) {
    const uint32_t bank = BankOf(desc->model);
    const bool waits = desc->kind == kPlacedOnRequest;
    // Entries on request are skipped when no group is asked for, and the others when one is. An
    // entry on request must also belong to that very group.
    if (waits != group.has_value() || (waits && desc->group != *group)) continue;
    if (bank >= banks.size() || !banks[bank]) continue;
    ModelInstance* const model = ModelInstanceCreate(*desc);
    if (!model) continue;
    // Marks the model as the stage's. Those from ModelCreate keep null here, and EnterStage leaves
    // them alone.
    model->placement = desc;
    model->root.isHidden = desc->kind == kPlacedHidden;
  }
}

Banks BanksOf(int32_t stage) {
  Banks banks;
  if (stage < 0 || stage >= kStageCount) return banks;
  // The list ends with 0, so bank 0 is never set. That is why 0 can't be the key of a model and
  // can stand for failure in ModelCreate.
  for (const u32* bank = stageModelBanks[stage]; bank && *bank; ++bank) {
    if (*bank < banks.size()) banks.set(*bank);
  }
  return banks;
}

const DataCheck kCheck{[] {
  KeepList(*modelPlacements, [](const PlacementDesc& desc) { return !desc.model; });
  for (const Ptr<const u32>& list : stageModelBanks) KeepList(list, [](uint32_t bank) { return !bank; });
}};

void PrepareModels() {
  ModelBankPrepare();
  manager->namesVersion = ResourceNamesVersion();
}

/// The manager lives on from stage to stage: what the last one has placed goes, unless the next one shows it too.
void EnterStage(int32_t stage) {
  const Banks banks = BanksOf(stage);
  PrepareModels();
  RemoveIf([&](const ModelInstance& model) { return model.placement && !banks[BankOf(model.key)]; });
  // Models of banks that both stages have are still there, and placing them again would double
  // them. From bank 1 to banks 1 and 2, only bank 2 is placed. This needs the old stageBanks, so
  // it comes before they are overwritten.
  const Banks newBanks = banks & ~manager->stageBanks;
  manager->stage = stage;
  manager->stageBanks = banks;
  // Banks add up here, so ModelCreate still accepts models of earlier stages.
  manager->banks |= banks;
  ModelPlaceList(newBanks);
}

void ModelManagerInit(void*) {
  manager.emplace();
  EnterStage(GameStateGetStage());
}
void ModelManagerUpdate(void*) {
  if (manager->stage != GameStateGetStage()) EnterStage(GameStateGetStage());
  if (manager->namesVersion != ResourceNamesVersion()) PrepareModels();
  ModelUpdate();
}
void ModelManagerDraw(void*) { ModelDrawAll(); }
void ModelManagerDestroy(void*) {
  // Removal writes to the records, which the manager owns, so it has to come before the reset.
  RemoveIf([](const ModelInstance&) { return true; });
  manager.reset();
}

}  // namespace

void ModelManagerCreateTask(uint32_t runMode, bool placesModels) {
  // Set before the task starts, because its init callback already places the first models.
  placesStageModels = placesModels;
  TaskRecord* const task = TaskCreateById(TaskId::Models, 0, TaskClass::Objects);
  TaskSetCallbacks(task, {ModelManagerInit, ModelManagerUpdate, ModelManagerDestroy, ModelManagerDraw});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
}

uint32_t ModelCreate(uint32_t model, const Vec3& position, const Vec3& angles) {
  const ModelInstance* const created = ModelInstanceCreate({.model = model, .position = position, .angles = angles});
  return created ? created->key : 0;
}
void ModelRemove(uint32_t key) {
  RemoveIf([key](const ModelInstance& model) { return model.key == (key & ~0xFFu); });
}

void ModelPlaceGroup(uint32_t group) {
  // Only banks of the current stage count, not those of earlier ones. Each call places the group
  // anew.
  if (manager) ModelPlaceList(manager->stageBanks, group);
}

List<ModelInstance>& ModelInstances() { return models; }
ModelInstance* ModelFind(uint32_t key) {
  const auto model = std::ranges::find(models, key & ~0xFFu, &ModelInstance::key);
  return model == models.end() ? nullptr : &*model;
}
ModelRecord* ModelFindPart(ModelInstance& model, int32_t part) {
  if (part == 0) return &model.root;
  return part > 0 && size_t(part) <= model.records.size() ? &model.records[part - 1] : nullptr;
}

}  // namespace title
