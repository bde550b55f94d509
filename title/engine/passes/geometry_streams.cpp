/*
 * Keeps the vertices and indices that effects write anew in each frame. GeomStreamBlocksAlloc
 * provides the memory and must come before the first reservation, while the task's init makes the
 * buffers. Effects reserve room and write into the current bank; the first StreamBuffers call then
 * uploads it, and the task's update empties the counts and moves on to the other bank.
 */
#include "title/engine/passes/geometry_streams.h"

#include "runtime/app/log.h"
#include "title/engine/core/containers.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/passes/stream_buffers.h"
#include "title/engine/render/gfx.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

constexpr int32_t kVertices = 128000, kIndices = 128000;
constexpr int32_t kNoStage = -1;

struct Streams {
  Vec3 positions[kVertices];
  Vec4 colors[kVertices];
  Vec2 textureCoordinates[2][kVertices];
  Vec3 normals[kVertices];
  Vec3 tangents[kVertices];
  u16 indices[kIndices];
};

// In the order of the buffers, which the elements in FillBuffers follow too. The types may have no
// padding, as the pointers are set with a stride of 0.
constexpr uint32_t kElementSizes[kStreamCount] = {sizeof(Vec3), sizeof(Vec4), sizeof(Vec2),
                                                  sizeof(Vec2), sizeof(Vec3), sizeof(Vec3)};

/// Frames take turns with two of them, so that none has to wait until the last one is drawn.
struct Bank {
  UniquePtr<Streams> streams;
  std::array<u32, kStreamCount> buffers;

  void CreateBuffers() {
    GfxGenBuffers(kStreamCount, buffers.data());
    for (int i = 0; i < kStreamCount; ++i) SetBuffer(i, kVertices, nullptr);
  }
  void FillBuffers(int32_t vertexCount) {
    const auto& [positions, colors, textureCoordinates, normals, tangents, indices] = *streams;
    const void* const elements[] = {positions, colors, textureCoordinates[0], textureCoordinates[1], normals, tangents};
    for (int i = 0; i < kStreamCount; ++i) SetBuffer(i, vertexCount, elements[i]);
  }

 private:
  void SetBuffer(int stream, int32_t count, const void* elements) {
    GfxBindBuffer(kGfxArrayBuffer, buffers[stream]);
    GfxBufferData(kGfxArrayBuffer, count * kElementSizes[stream], elements);
    GfxBindBuffer(kGfxArrayBuffer, 0);
  }
};
Bank banks[2];

bool exists = false;  ///< while task 41 lives
uint32_t frame = 0;
int32_t vertexCount = 0, indexCount = 0;  ///< that the frame has taken
// Once this is set, vertices written later don't reach the buffers until StreamsClear.
bool isFilled = false;
int32_t fullStage = kNoStage;  ///< the last one in which there was no room

Bank& CurrentBank() { return banks[frame % 2]; }

void GeomStreamTaskInit(void*) {
  for (Bank& bank : banks) bank.CreateBuffers();
  StreamsClear();
  fullStage = kNoStage;
  exists = true;
}

void GeomStreamTaskUpdate(void*) {
  StreamsClear();
  // Only pass 0 changes banks; an update in another pass empties the one in use.
  if (TaskGetPassIndex() == 0) ++frame;
}

void GeomStreamTaskDestroy(void*) {
  for (Bank& bank : banks) GfxDeleteBuffers(kStreamCount, bank.buffers.data());
  exists = false;
}

}  // namespace

void GeomStreamBlocksAlloc() {
  for (Bank& bank : banks) {
    bank.streams.reset(static_cast<Streams*>(MemHeapAllocUnfilled(kHeapMain, sizeof(Streams))));
    if (!bank.streams) throw std::bad_alloc();
  }
}
void GeomStreamBlocksFree() {
  for (Bank& bank : banks) bank.streams.reset();
}

void VertexBufferTaskCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById(TaskId::VertexBuffers, 0, TaskClass::Game);
  TaskSetCallbacks(task,
                   {.init = GeomStreamTaskInit, .update = GeomStreamTaskUpdate, .destroy = GeomStreamTaskDestroy});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
  // Otherwise this task would not empty the counts during a pause, and effects could run out of
  // room.
  TaskSetRunsInPause(task, true);
}

std::optional<StreamRecord> GeomStreamReserve(int32_t count) {
  if (!exists) return std::nullopt;
  // Subtracting can't overflow, as adding a huge count could. One vertex is always left over:
  // after 127990, 10 are refused and 9 fit.
  if (count < 0 || count >= kVertices - vertexCount) {
    // The exchange stores the stage and returns the one before, so a stage that stays full is
    // reported once and not in each frame.
    if (std::exchange(fullStage, GameStateGetStage()) != GameStateGetStage()) {
      rex::Log("title").warn("There is no room for {} vertices behind {}", count, vertexCount);
    }
    return std::nullopt;
  }
  const int32_t first = std::exchange(vertexCount, vertexCount + count);
  Streams& streams = *CurrentBank().streams;
  return StreamRecord{first,
                      &streams.positions[first],
                      &streams.colors[first],
                      {&streams.textureCoordinates[0][first], &streams.textureCoordinates[1][first]},
                      &streams.normals[first],
                      &streams.tangents[first]};
}

std::span<u16> GeomStreamIndexPtr() {
  if (!exists) return {};
  return std::span(CurrentBank().streams->indices).subspan(indexCount);
}
// The count may not exceed the span that GeomStreamIndexPtr gave, since subspan needs an offset
// within the array.
void GeomStreamIndexAdvance(int32_t count) { indexCount += count; }

// Old elements stay in the arrays: an effect that leaves out a stream its header uses gets what an
// earlier frame wrote there.
void StreamsClear() {
  vertexCount = indexCount = 0;
  isFilled = false;
}

const std::array<u32, kStreamCount>* StreamBuffers() {
  if (!exists) return nullptr;
  if (!std::exchange(isFilled, true)) CurrentBank().FillBuffers(vertexCount);
  return &CurrentBank().buffers;
}

}  // namespace title
