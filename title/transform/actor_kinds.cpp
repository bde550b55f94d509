/*
 * Answers questions about an actor kind from its table entry, and estimates how large it looks in
 * order to choose a model level. The entry leads to a level set, and the set to trees of nodes
 * whose models carry bounding spheres. The radius of such a sphere, projected from the given
 * position, becomes a size in pixels that is compared with the set's thresholds.
 */
#include "title/transform/actor_kinds.h"

#include "title/core/projection.h"
#include "title/resources/resource_bank.h"
#include "title/stagestate/view.h"
#include "title/transform/actor_places.h"

namespace title {
namespace {

const Constant<float> kSmallestSize{0x82524230, 8};  // pixels
constexpr float kFarthestLevel = 0.5f;               // in parts of the size for the level before

constexpr int kBoundsLevels[] = {0, 1, 2};

// Without a node marked as bounds the first node stands in. If the marked node's model isn't found
// there are no bounds; the first node isn't tried then.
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

// With thresholds of 100 near and 40 far, size 120 gives level 0, 60 gives 1, 30 gives 2, and 15
// gives 3 as it is below 20.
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

const LaunchDesc* ActorKindGetWord(int32_t kind) {
  const ActorKindEntry* entry = ActorKindGetEntry(kind);
  return entry ? entry->launch.get() : nullptr;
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
  for (const ActorModelNode& node : ListEntries(models->levels[0].get())) {
    if (node.part == part) return &node;
  }
  return nullptr;
}

const ActorModelNode* ActorKindGetVariant(int32_t kind, int32_t variant, int32_t part) {
  const ActorKindEntry* entry = ActorKindGetEntry(kind);
  if (!entry) return nullptr;
  return ActorFindNode(entry->variantGrid ? entry->variantGrid->sets[variant] : entry->defaultLevelSet, part);
}

ActorDetail ActorKindDetailLevel(int32_t kind, const Vec3& position, float scale) {
  const std::optional<Sphere> bounds = ActorKindBoundsByKind(kind);
  if (!bounds) return {-1, 0};
  const float radius = bounds->radius;
  const Vec3 front = ViewTransformPoint(position - Vec3{0, 0, radius});
  const float size = scale * radius * (ViewGetFocalLength() / -front.z);
  // Bounds were found, so the entry and its defaultLevelSet exist and need no test here.
  return {size, LevelOf(*actorKinds[kind].defaultLevelSet, size)};
}

int32_t ActorKindScreenScale(int32_t kind, const Vec3& position, float* outScale, float scale) {
  const auto [size, level] = ActorKindDetailLevel(kind, position, scale);
  // At scale 1, a size of 4 against a smallest size of 8 gives 2. Size 0 can't be divided by and
  // gives the plain scale; a negative size leaves outScale alone.
  if (size >= 0 && outScale) *outScale = size > 0 && size < kSmallestSize ? kSmallestSize / size : scale;
  return level;
}

}  // namespace title
