/*
 * Collects draws in a fixed pool and hands them out as lists of pointers. A caller takes a draw,
 * fills it and links it; draws linked to wait are merged with their like by MergeBatches, which
 * then moves them into the lists that QueuedDraws returns. Sorting and joining work on such a
 * list. Pool, lists and counters are shared state, and ClearQueuedDraws resets the lists and
 * counters.
 */
#include "title/engine/passes/queued_draws.h"

#include <algorithm>
#include <numeric>
#include <optional>

namespace title {

namespace {

constexpr int kMaxDraws = 4352, kMaxLinks = 5120;

std::array<QueuedDraw, kMaxDraws> draws;
int drawCount = 0, linkCount = 0;

using Layers = std::array<DrawList, kDrawLayerCount>;
std::array<Layers, kSceneCount> lists, batchedLists;

/// What the draws of a batch have in common.
struct BatchKey {
  const void* model;
  int textureOffset;
  // The scenes are compared too, so that merging can't bring an instance into a scene its draw
  // wasn't meant for.
  uint32_t passes, scenes;
  LightSelection lights;
  uint8_t shadowMap;

  auto operator<=>(const BatchKey&) const = default;
};

struct Batchable {
  BatchKey key;
  int maxInstances;
};

std::optional<Batchable> AsBatchable(const QueuedDraw& draw) {
  // A batch takes over only matrices and counts, so the callbacks of a merged draw would be lost.
  if (draw.before || draw.after) return std::nullopt;
  const auto batchable = [&draw](const void* model, int textureOffset, int maxInstances) {
    return Batchable{{model, textureOffset, draw.passes, draw.scenes, draw.lights, draw.shadowMap},
                     std::min(maxInstances, kMaxInstances)};
  };
  if (const auto* listed = std::get_if<ListedModel>(&draw.item)) {
    return batchable(listed->lists, 0, listed->lists->maxInstances);
  }
  if (const auto* mixed = std::get_if<MixedModel>(&draw.item)) {
    return batchable(mixed->model.model, mixed->model.textureOffset, kMaxInstances);
  }
  return std::nullopt;
}

/// False: there is no room for the other one's instances.
bool TakeInstances(QueuedDraw& draw, QueuedDraw& other, int maxInstances) {
  // A full pool hands out its last draw again, so a list can hold the same draw twice; it must not
  // take up itself. With a limit of 8, 5 and 3 matrices fit, 6 and 3 don't.
  if (&draw == &other || draw.matrixCount + other.matrixCount > maxInstances) return false;
  std::copy_n(other.matrices.begin(), other.matrixCount, draw.matrices.begin() + draw.matrixCount);
  draw.matrixCount += std::exchange(other.matrixCount, 0);
  draw.instances += std::exchange(other.instances, 0);
  return true;
}

// Only the newest batch of a key stays open: with a limit of 3, the first of four single draws
// takes up two, and the fourth starts the next batch.
void BatchModels(DrawList& list) {
  Map<BatchKey, QueuedDraw*> batches;
  linkCount -= std::erase_if(list, [&batches](QueuedDraw* draw) {
    if (!draw->instances) return true;  // went into a batch with the list of another scene
    const std::optional<Batchable> batchable = AsBatchable(*draw);
    if (!batchable) return false;
    QueuedDraw*& batch = batches[batchable->key];
    if (batch && TakeInstances(*batch, *draw, batchable->maxInstances)) return true;
    batch = draw;
    return false;
  });
}

/// Null: the draw is none, has indices already, or vertices that 16-bit indices don't reach.
GeomStreamBatch* JoinableBatch(QueuedDraw& draw) {
  auto* const batch = std::get_if<GeomStreamBatch>(&draw.item);
  // 65532 + 4 is still allowed, as the last index is 65535; 65533 + 4 isn't.
  if (!batch || batch->indices || batch->firstVertex < 0 || batch->firstVertex + batch->count > 0x10000) return nullptr;
  return batch;
}

/// False: there are no indices left.
bool JoinBatch(GeomStreamBatch& run, const GeomStreamBatch& next) {
  const std::span<u16> free = GeomStreamIndexPtr();
  // A run without indices needs its own written first: 4 vertices from 100 and 3 from 200 become
  // 100 to 103 and 200 to 202. Later calls append only the new ones, which must lie right behind.
  const int ownCount = run.indices ? 0 : run.count;
  if (free.size() < size_t(ownCount + next.count)) return false;
  if (!run.indices) {
    std::iota(free.data(), free.data() + ownCount, uint16_t(run.firstVertex));
    run.indices = free.data();
  }
  std::iota(free.data() + ownCount, free.data() + ownCount + next.count, uint16_t(next.firstVertex));
  run.count += next.count;
  GeomStreamIndexAdvance(ownCount + next.count);
  return true;
}

}  // namespace

// The draw still holds what it was last filled with, so the caller has to set its fields.
QueuedDraw& TakeQueuedDraw() {
  drawCount = std::min(drawCount + 1, kMaxDraws);
  return draws[drawCount - 1];
}

void LinkQueuedDraw(QueuedDraw& draw, bool batch) {
  for (int scene = 0; scene < kSceneCount; ++scene) {
    if (!(draw.scenes >> scene & 1) || linkCount == kMaxLinks) continue;
    (batch ? batchedLists : lists)[scene][draw.layer].push_back(&draw);
    ++linkCount;
  }
}

DrawList& QueuedDraws(int scene, int layer) { return lists[scene][layer]; }

void MergeBatches() {
  for (int scene = 0; scene < kSceneCount; ++scene) {
    for (int layer = 0; layer < kDrawLayerCount; ++layer) {
      DrawList &list = lists[scene][layer], &batched = batchedLists[scene][layer];
      BatchModels(batched);
      list.insert(list.end(), batched.begin(), batched.end());
      batched.clear();
    }
  }
}

void ClearQueuedDraws() {
  for (auto* scenes : {&lists, &batchedLists}) {
    for (Layers& layers : *scenes) {
      for (DrawList& list : layers) list.clear();
    }
  }
  drawCount = linkCount = 0;
}

void SortByDepth(DrawList& list, DrawOrder order) {
  if (order == DrawOrder::NearestFirst) {
    // Depths ahead are negative, so the nearest is the greatest: -2 comes before -50.
    std::ranges::stable_sort(list, std::ranges::greater(), &QueuedDraw::depth);
  } else {
    std::ranges::stable_sort(list, std::ranges::less(), &QueuedDraw::depth);
  }
}

void JoinStreamBatches(DrawList& list) {
  GeomStreamBatch* run = nullptr;
  std::erase_if(list, [&run](QueuedDraw* draw) {
    GeomStreamBatch* const batch = JoinableBatch(*draw);
    if (run && batch && batch->header == run->header && JoinBatch(*run, *batch)) return true;
    // A draw that can't be joined sets this to null and so keeps the batches before and behind it
    // apart, in their order.
    run = batch;
    return false;
  });
}

}  // namespace title
