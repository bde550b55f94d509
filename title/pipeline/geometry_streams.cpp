/*
 * Lends effects room for vertices and indices that last one frame. They reserve vertices and write
 * them to memory; the first request for the buffers uploads what was taken. Indices are read from
 * memory and have no buffer. The blocks must be allocated before the task starts, as its init
 * already uploads from them, and without the task each request comes back empty.
 */
#include "title/pipeline/geometry_streams.h"

#include "runtime/app/log.h"
#include "title/core/containers.h"
#include "title/pipeline/stream_buffers.h"
#include "title/render/gfx.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

constexpr int32_t kVertices = 128000, kIndices = 128000;

struct Streams {
  Vec3 positions[kVertices];
  Vec4 colors[kVertices];
  Vec2 textureCoordinates[2][kVertices];
  Vec3 normals[kVertices];
  Vec3 tangents[kVertices];
  u16 indices[kIndices];
};

/// Frames take turns with two of them, so that none has to wait until the last one is drawn.
struct Bank {
  UniquePtr<Streams> streams;
  std::array<u32, kStreamCount> buffers;

  // Uploads only the vertices in use: 1,000 of them are 12,000 bytes of positions. The last call
  // unbinds the buffer so that later code doesn't write to it.
  void Fill(int32_t vertexCount) {
    FillBuffer(kPositions, streams->positions, vertexCount);
    FillBuffer(kColors, streams->colors, vertexCount);
    FillBuffer(kTextureCoordinates0, streams->textureCoordinates[0], vertexCount);
    FillBuffer(kTextureCoordinates1, streams->textureCoordinates[1], vertexCount);
    FillBuffer(kNormals, streams->normals, vertexCount);
    FillBuffer(kTangents, streams->tangents, vertexCount);
    GfxBindBuffer(kGfxArrayBuffer, 0);
  }

 private:
  template <class Element>
  void FillBuffer(GeomStream stream, const Element* elements, int32_t count) {
    GfxBindBuffer(kGfxArrayBuffer, buffers[stream]);
    GfxBufferData(kGfxArrayBuffer, count * sizeof(Element), elements);
  }
};
Bank banks[2];

bool exists = false;  ///< while task 41 lives
uint32_t frame = 0;
int32_t vertexCount = 0, indexCount = 0;  ///< that the frame has taken
bool isFilled = false;

Bank& CurrentBank() { return banks[frame % 2]; }

void Empty() {
  vertexCount = indexCount = 0;
  isFilled = false;
}

void GeomStreamTaskInit(void*) {
  for (Bank& bank : banks) {
    GfxGenBuffers(kStreamCount, bank.buffers.data());
    // Sends full streams once, so the buffers have contents before the first frame.
    bank.Fill(kVertices);
  }
  Empty();
  exists = true;
}

void GeomStreamTaskUpdate(void*) {
  Empty();
  // Updates may come in several passes. Each empties the streams, but only the first changes the
  // bank: frame 7 uses bank 1, frame 8 bank 0.
  if (TaskGetPassIndex() == 0) ++frame;
}

void GeomStreamTaskDestroy(void*) {
  for (Bank& bank : banks) GfxDeleteBuffers(kStreamCount, bank.buffers.data());
  // The memory blocks stay until GeomStreamBlocksFree; this flag alone makes the functions below
  // refuse.
  exists = false;
}

}  // namespace

void GeomStreamBlocksAlloc() {
  for (Bank& bank : banks) bank.streams.reset(MemNew<Streams>());
}
void GeomStreamBlocksFree() {
  for (Bank& bank : banks) bank.streams.reset();
}

void VertexBufferTaskCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById(41, 0, 6);
  TaskSetCallbacks(task,
                   {.init = GeomStreamTaskInit, .update = GeomStreamTaskUpdate, .destroy = GeomStreamTaskDestroy});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
  // Otherwise the counts wouldn't be cleared during a pause, and effects that are still drawn
  // would fill the streams up.
  TaskSetRunsInPause(task, true);
}

std::optional<StreamRecord> GeomStreamReserve(int32_t count) {
  if (!exists) return std::nullopt;
  // Compares with what is left, so a huge count can't overflow a sum. One vertex always stays
  // free: with 127,000 taken, 999 more fit and 1,000 don't.
  if (count < 0 || count >= kVertices - vertexCount) {
    rex::Log("title").warn("There is no room for {} vertices behind {}", count, vertexCount);
    return std::nullopt;
  }
  // The old count is the new range's start: with 300 taken, a request for 4 gets 300 to 303. The
  // pointers are good for this frame only.
  const int32_t first = std::exchange(vertexCount, vertexCount + count);
  Streams& streams = *CurrentBank().streams;
  return StreamRecord{first,
                      &streams.positions[first],
                      &streams.colors[first],
                      {&streams.textureCoordinates[0][first], &streams.textureCoordinates[1][first]},
                      &streams.normals[first],
                      &streams.tangents[first]};
}

// Takes nothing by itself: until GeomStreamIndexAdvance is called with the number written, the
// next caller gets the same indices.
std::span<u16> GeomStreamIndexPtr() {
  if (!exists) return {};
  return std::span(CurrentBank().streams->indices).subspan(indexCount);
}
void GeomStreamIndexAdvance(int32_t count) { indexCount += count; }

const std::array<u32, kStreamCount>* StreamBuffers() {
  if (!exists) return nullptr;
  // The first call of a frame uploads; later ones reuse the result. Vertices therefore have to be
  // written before it, as those added afterwards don't reach the buffers.
  if (!std::exchange(isFilled, true)) CurrentBank().Fill(vertexCount);
  return &CurrentBank().buffers;
}

}  // namespace title
