/*
 * Checks how the draw queue merges, joins and fills up. Random draws go both through the queue and
 * through a plain pairwise version of the merging rule, and the two results must agree. Each of
 * these draws carries its number in its first matrix, which shows afterwards where it ended up.
 * The queue is global, so every test starts from a cleared one.
 */
#include "title/engine/passes/queued_draws.h"

#include <numeric>
#include <random>
#include <set>

#include "title/engine/core/task_manager.h"
#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

class QueuedDrawsTest : public testing::Test {
 protected:
  void SetUp() override { ClearQueuedDraws(); }
};

/// A draw that knows by number which ones went into it.
struct SimpleDraw {
  int model, settings;
  bool hasCallback;
  uint32_t scenes;
  int layer;
  std::vector<int> members;
};
using SimpleList = std::vector<SimpleDraw*>;

constexpr int kMaxMembers[] = {1, 3, 8, kMaxInstances};  // by model; the last one has no lists

/// Each draw takes up the later ones that are like it, as long as there is room.
void BatchSimply(SimpleList& list) {
  for (size_t i = 0; i < list.size(); ++i) {
    SimpleDraw& draw = *list[i];
    if (draw.hasCallback) continue;
    for (size_t j = i + 1; j < list.size();) {
      SimpleDraw& other = *list[j];
      const bool isAlike = !other.hasCallback && other.model == draw.model && other.settings == draw.settings &&
                           other.scenes == draw.scenes;
      if (!isAlike || int(draw.members.size() + other.members.size()) > kMaxMembers[draw.model]) {
        ++j;
        continue;
      }
      draw.members.insert(draw.members.end(), other.members.begin(), other.members.end());
      // The same draw may stand in the list of another scene too. There it is empty, fits into any
      // batch of its kind, and so vanishes from that list as well.
      other.members.clear();
      list.erase(list.begin() + j);
    }
  }
}

void Fill(QueuedDraw& draw, const SimpleDraw& simple, std::span<ModelListCache> lists) {
  static const BankModel kModel{};
  draw.item = MixedModel{{.model = &kModel}};
  if (simple.model < int(lists.size())) draw.item = ListedModel{&lists[simple.model]};
  // Settings 5, binary 101, mean the opaque pass, first light 0 and shadow map 1.
  draw.passes = simple.settings & 1 ? kPassOpaque : kPassBlended;
  draw.lights = {.first = uint8_t(simple.settings >> 1 & 1)};
  draw.shadowMap = simple.settings >> 2 & 1;
  // The callback does nothing; that there is one keeps the draw out of batches.
  draw.before = simple.hasCallback ? DrawCallback([] {}) : nullptr;
  draw.scenes = simple.scenes;
  draw.layer = simple.layer;
  draw.instances = draw.matrixCount = 1;
  draw.matrices[0][0][0] = float(simple.members.front());
}

TEST_F(QueuedDrawsTest, BatchesLikeTheSimpleRule) {
  std::mt19937 random(1);
  std::array<ModelListCache, 3> lists{};
  for (int i = 0; i < 3; ++i) lists[i].maxInstances = kMaxMembers[i];
  std::vector<SimpleDraw> draws;
  // Masks from 1 to 4 name two scenes at most, so 2000 draws need no more than 4000 places, and
  // neither limit of the queue is reached.
  for (int i = 0; i < 2000; ++i) {
    draws.push_back(
        {int(random() % 4), int(random() % 8), random() % 8 == 0, uint32_t(1 + random() % 4), int(random() % 4), {i}});
  }
  std::map<std::pair<int, int>, SimpleList> simpleLists;
  // Pointers to the draws are taken only now, when the vector no longer grows.
  for (SimpleDraw& draw : draws) {
    QueuedDraw& queued = TakeQueuedDraw();
    Fill(queued, draw, lists);
    LinkQueuedDraw(queued, true);
    for (int scene = 0; scene < kSceneCount; ++scene) {
      if (draw.scenes >> scene & 1) simpleLists[{scene, draw.layer}].push_back(&draw);
    }
  }
  MergeBatches();
  for (auto& [place, list] : simpleLists) {
    BatchSimply(list);
    std::vector<std::vector<int>> expected, actual;
    for (const SimpleDraw* draw : list) {
      if (!draw->members.empty()) expected.push_back(draw->members);
    }
    for (const QueuedDraw* draw : QueuedDraws(place.first, place.second)) {
      std::vector<int>& members = actual.emplace_back();
      for (int i = 0; i < draw->matrixCount; ++i) members.push_back(int(draw->matrices[i][0][0]));
      EXPECT_EQ(draw->instances, draw->matrixCount);
    }
    // Comparing the nested lists also checks the order of the batches and of the draws within
    // each.
    EXPECT_EQ(actual, expected) << "scene " << place.first << ", layer " << place.second;
  }
}

class StreamBatchTest : public RenderTest {};

TEST_F(StreamBatchTest, AreJoinedWhereTheyFollowEachOther) {
  TaskSystemInit(nullptr, nullptr);
  GeomStreamBlocksAlloc();
  VertexBufferTaskCreate(0);
  // Leaves 1000 indices. The first three batches use 15 of them; the last two would need 2004 and
  // stay apart.
  GeomStreamIndexAdvance(int32_t(GeomStreamIndexPtr().size()) - 1000);
  ClearQueuedDraws();

  // Both headers have the same content; batches are told apart by the header's address.
  const GeomStreamHeader fire{}, smoke{};
  const auto queue = [](const GeomStreamHeader& header, int firstVertex, int count) {
    QueuedDraw& draw = TakeQueuedDraw();
    draw.item = GeomStreamBatch{.header = &header, .firstVertex = firstVertex, .count = count};
    draw.scenes = 1 << kSceneMain;
    draw.layer = 0;
    LinkQueuedDraw(draw, false);
  };
  queue(fire, 100, 4);
  queue(fire, 200, 3);
  queue(fire, 300, 8);
  queue(smoke, 400, 4);  // alone
  queue(fire, 65532, 4);
  queue(fire, 65533, 4);  // out of reach of 16-bit indices
  queue(fire, 500, 2000);
  queue(fire, 0, 4);  // there is no room for so many indices

  DrawList& list = QueuedDraws(kSceneMain, 0);
  JoinStreamBatches(list);
  std::vector<std::vector<int>> indices;
  for (const QueuedDraw* draw : list) {
    const auto& batch = std::get<GeomStreamBatch>(draw->item);
    // Batches that weren't joined have no indices and give an empty list.
    indices.emplace_back(batch.indices, batch.indices ? batch.indices + batch.count : nullptr);
  }
  const std::vector<int> joined{100, 101, 102, 103, 200, 201, 202, 300, 301, 302, 303, 304, 305, 306, 307};
  EXPECT_EQ(indices, (std::vector<std::vector<int>>{joined, {}, {}, {}, {}, {}}));
}

TEST_F(QueuedDrawsTest, LastDrawIsReplacedWhenThereIsNoRoom) {
  ModelListCache lists{};
  lists.maxInstances = kMaxInstances;
  // Draws 4351 to 4399 all land in the last place of the pool, each over the one before. The 4400
  // links stay below 5120, so the list can hold that draw many times.
  for (int i = 0; i < 4400; ++i) {
    QueuedDraw& draw = TakeQueuedDraw();
    Fill(draw, {0, 0, false, 1, 0, {i}}, {&lists, 1});
    LinkQueuedDraw(draw, true);
  }
  MergeBatches();
  const DrawList& list = QueuedDraws(kSceneMain, 0);
  std::vector<int> drawn;
  // The set takes each draw once and, sorted by address, goes through them in the order of the
  // pool.
  for (const QueuedDraw* draw : std::set<const QueuedDraw*>(list.begin(), list.end())) {
    for (int i = 0; i < draw->matrixCount; ++i) drawn.push_back(int(draw->matrices[i][0][0]));
  }
  std::vector<int> expected(4352);
  std::iota(expected.begin(), expected.end(), 0);
  expected.back() = 4399;
  EXPECT_EQ(drawn, expected);
}

}  // namespace
}  // namespace title
