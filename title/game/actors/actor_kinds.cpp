/*
 * Answers what a kind of actor is like from two tables: kTraits, built at compile time, and
 * actorKinds, which holds models and places. Lookups by number go through ActorKindGetEntry, which
 * turns away kinds out of range, so that callers get null, empty or ordinary results. Bounds come
 * from the default models and feed the size on the screen, which in turn picks the level of
 * detail. A check goes through the pointers and lists of each entry in actorKinds.
 */
#include "title/game/actors/actor_kinds.h"

#include <algorithm>
#include <array>

#include "title/engine/found/data_check.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor_motion.h"
#include "title/game/actors/actor_places.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

const Constant<float> kSmallestSize{0x82524230, 8};  // pixels
constexpr float kFarthestLevel = 0.5f;               // in parts of the size for the level before

// Tried in this order, until a level has a model that is loaded.
constexpr int kBoundsLevels[] = {0, 1, 2};

// Entry 0 and the kinds that no call names keep the default traits. ActorKindGetTraits relies on
// entry 0 for numbers that don't exist.
constexpr auto kTraits = [] {
  std::array<ActorTraits, kActorKindCount + 1> table{};
  const auto set = [&](std::initializer_list<int> kinds, const ActorTraits& traits) {
    for (const int kind : kinds) table[kind] = traits;
  };
  // Aircraft of the players, and their doubles.
  set({1, 40}, {.motion = ActorMotion::SweptWings});
  set({2, 41}, {.motion = ActorMotion::FixedWings});
  set({3, 42}, {.motion = ActorMotion::FlappedWings, .hasTwoLists = true});
  // Targets.
  set({11, 17}, {.isPosable = true});
  set({12}, {.motion = ActorMotion::CrossedSwings});
  set({14}, {.motion = ActorMotion::PairedSwings});
  set({15}, {.motion = ActorMotion::SpreadWings});
  set({16}, {.motion = ActorMotion::FoldingWings});
  set({10, 19, 20, 21, 22, 23, 25, 26, 28, 29, 30}, {.isPosable = true, .launchesFromMount = true});
  set({24}, {.extra = ActorExtra::MountGlow, .isPosable = true, .launchesFromMount = true});
  set({27}, {.extra = ActorExtra::Beam, .isPosable = true});
  set({33}, {.extra = ActorExtra::Rotor});
  set({37, 38}, {.extra = ActorExtra::ChangingModel, .isPosable = true});
  return table;
}();

void CheckNodes(const Ptr<ActorModelNode>& nodes) {
  // The list has to pass before it is walked; the same goes for the frames of each node.
  if (!KeepList(nodes)) return;
  for (const ActorModelNode& node : ListEntries(nodes.get())) {
    if (KeepRecords(node.frames)) KeepCounted(node.frames->count, node.frames->models);
  }
}
void CheckModels(const Ptr<ModelLevelSet>& models) {
  if (!KeepRecords(models)) return;
  for (const Ptr<ActorModelNode>& nodes : models->levels) CheckNodes(nodes);
}
void CheckPlaces(const ActorParamBlock& lists) {
  KeepList(lists.trailPoints);
  KeepList(lists.emitterPoints);
  KeepList(lists.effectPoints);
  KeepList(lists.aimParts);
  KeepRecords(lists.attachChoices, kShotKindCount);
  // There is one pivot for each effect point, so the length comes from that list, which has to be
  // checked first.
  KeepRecords(lists.spinPivots, int(ListEntries(lists.effectPoints.get()).size()));
}
const DataCheck kCheck{[] {
  for (int32_t number = 1; number <= kActorKindCount; ++number) {
    const ActorKindEntry& kind = actorKinds[number];
    KeepRecords(kind.motionParams);
    CheckModels(kind.defaultLevelSet);
    if (KeepRecords(kind.variantGrid)) {
      for (const Ptr<ModelLevelSet>& models : kind.variantGrid->sets) CheckModels(models);
    }
    if (KeepRecords(kind.launch)) {
      KeepList(kind.launch->points);
      KeepList(kind.launch->volleyPoints);
      KeepRecords(kind.launch->specialPoint);
    }
    // A second block may be read only for kinds with two lists.
    const int lists = kTraits[size_t(number)].hasTwoLists ? 2 : 1;
    if (!KeepRecords(kind.paramBlocks, lists)) continue;
    for (int i = 0; i < lists; ++i) CheckPlaces(kind.paramBlocks[i]);
  }
}};

// Takes the node marked as bounds, or the first of the tree when none is marked. The result is
// empty for an empty tree and while the model isn't loaded.
std::optional<Sphere> BoundsOf(const ActorModelNode* nodes) {
  const std::span tree = ListEntries(nodes);
  if (tree.empty()) return {};
  const ActorModelNode* bounds = &tree.front();
  for (const ActorModelNode& node : tree) {
    if (node.part == kPartBounds) {
      bounds = &node;
      break;
    }
  }
  const BankModel* model = ResourceLookup(bounds->model);
  return model ? std::optional(model->sphere) : std::nullopt;
}

// With thresholds of 40 and 100 pixels, size 15 gives level 3, 30 gives 2, 70 gives 1 and 100
// gives 0. Without bit 0 the thresholds mean nothing, and level 0 stays.
int32_t LevelOf(const ModelLevelSet& models, float size) {
  if (!(models.levelFlags & 1)) return 0;
  if (size < kFarthestLevel * models.farThreshold) return 3;
  if (size < models.farThreshold) return 2;
  return size < models.nearThreshold ? 1 : 0;
}

}  // namespace

const ActorKindEntry* ActorKindGetEntry(int32_t kind) {
  return kind >= 1 && kind <= kActorKindCount ? &actorKinds[kind] : nullptr;
}

const ActorTraits& ActorKindGetTraits(int32_t kind) { return kTraits[ActorKindGetEntry(kind) ? kind : 0]; }

const LaunchDesc* ActorKindGetWord(int32_t kind) {
  const ActorKindEntry* entry = ActorKindGetEntry(kind);
  return entry ? entry->launch.get() : nullptr;
}

const ModelLevelSet* ActorKindPickLevelSet(const ActorKindEntry& kind, int32_t variantRow, int32_t variantColumn) {
  if (!kind.variantGrid) return kind.defaultLevelSet;
  // Row 2, column 1 is set 9. Only the row is clamped, so the column has to be from 0 to 3.
  return kind.variantGrid->sets[4 * std::clamp(variantRow, 0, 3) + variantColumn];
}
bool ActorKindUsesBank(int32_t kind, int32_t variantRow, int32_t bank) {
  const ActorKindEntry* entry = ActorKindGetEntry(kind);
  const ModelLevelSet* models = entry ? ActorKindPickLevelSet(*entry, variantRow, 0) : nullptr;
  // The upper 16 bits of a resource id are its bank: 0x150028 lies in bank 0x15.
  const auto isInBank = [=](const ActorModelNode& node) { return node.model >> 16 == bank; };
  return models && std::ranges::any_of(models->levels, [=](const Ptr<ActorModelNode>& nodes) {
           return std::ranges::any_of(ListEntries(nodes.get()), isInBank);
         });
}

std::optional<Sphere> ActorKindEntryGetBounds(const ActorKindEntry* entry) {
  if (!entry || !entry->defaultLevelSet) return {};
  for (const int level : kBoundsLevels) {
    if (const std::optional<Sphere> bounds = BoundsOf(entry->defaultLevelSet->levels[level])) return bounds;
  }
  return {};
}
std::optional<Sphere> ActorKindBoundsByKind(int32_t kind) { return ActorKindEntryGetBounds(ActorKindGetEntry(kind)); }

const ActorModelNode* ActorFindNode(const ModelLevelSet* models, int32_t part) {
  if (!models) return nullptr;
  // Only the tree for level 0 is searched, so a part that is found in a simpler model alone counts
  // as missing.
  for (const ActorModelNode& node : ListEntries(models->levels[0].get())) {
    if (node.part == part) return &node;
  }
  return nullptr;
}

const ActorModelNode* ActorKindGetVariant(int32_t kind, int32_t variant, int32_t part) {
  const ActorKindEntry* entry = ActorKindGetEntry(kind);
  if (!entry) return nullptr;
  // The variant is a plain index into the 16 sets and isn't checked here. A kind without a grid
  // ignores it.
  return ActorFindNode(entry->variantGrid ? entry->variantGrid->sets[variant] : entry->defaultLevelSet, part);
}

ActorDetail ActorKindDetailLevel(int32_t kind, const Vec3& position, float scale) {
  const std::optional<Sphere> bounds = ActorKindBoundsByKind(kind);
  if (!bounds) return {-1, 0};
  const float radius = bounds->radius;
  const Vec3 front = ViewTransformPoint(position - Vec3{0, 0, radius});
  // The view looks along negative z, hence the sign. Radius 10 at depth 300 with a focal length of
  // 600 gives 20 pixels. Behind the camera the size turns negative, which ActorKindScreenScale
  // treats like an unknown one.
  const float size = scale * radius * (ViewGetFocalLength() / -front.z);
  // Bounds exist only for a valid kind with default models, so neither needs another test.
  return {size, LevelOf(*actorKinds[kind].defaultLevelSet, size)};
}

int32_t ActorKindScreenScale(int32_t kind, const Vec3& position, float* outScale, float scale) {
  const auto [size, level] = ActorKindDetailLevel(kind, position, scale);
  // At scale 1 and a smallest size of 8, an actor of 4 pixels gets 2. Size 0 is kept out of the
  // division and gets the plain scale. The level returned is that of the size before growing.
  if (size >= 0 && outScale) *outScale = size > 0 && size < kSmallestSize ? kSmallestSize / size : scale;
  return level;
}

}  // namespace title
