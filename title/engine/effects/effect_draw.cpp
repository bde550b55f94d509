// What all effects have in common when they are drawn.
#include <algorithm>

#include "title/engine/effects/effect_records.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

// A point passes through these from right to left: the list's matrix, the effect's own, then the
// camera's. Kinds in view space leave out the camera's.
Matrix ToView(const EffectSlot& slot) {
  Matrix matrix = slot.matrix;
  if (!EffectGetKind(slot.kind).isInViewSpace) matrix = MatrixProduct(ViewGetViewMatrix(), matrix);
  const ObjectList* const list = ObjectGetList(slot.objectList);
  return list ? MatrixProduct(matrix, list->matrix) : matrix;
}

void Draw(const EffectSlot& slot, const SmokeParams& style) { EffectDrawQuads(slot, style); }
void Draw(const EffectSlot& slot, const StripParams& style) {
  if (style.isRibbon) {
    EffectDrawStrip(slot, style);
  } else {
    EffectDrawBillboards(slot, style);
  }
}
void Draw(const EffectSlot& slot, const SpriteParams& style) { EffectDrawSprites(slot, style); }
void Draw(const EffectSlot& slot, const SparkParams& style) { EffectDrawMainViewQuads(slot, style); }
void Draw(const EffectSlot& slot, const ShapeParams& style) { EffectDrawModeQuads(slot, style); }

}  // namespace

// The type of the kind's style picks the overload of Draw, so a new style doesn't compile until it
// has one.
void EffectDrawSlot(const EffectSlot& slot) {
  std::visit([&](const auto& style) { Draw(slot, style); }, EffectGetKind(slot.kind).style);
}

EffectDrawFrame::EffectDrawFrame(const EffectSlot& slot)
    : kind_(EffectGetKind(slot.kind)), pictures_(EffectGetPictures(slot.kind)), toView_(title::ToView(slot)) {
  for (int row = 0; row < 3; ++row) std::copy_n(toView_[row], 4, rows_[row]);
}

std::optional<Vec3> EffectDrawFrame::Place(const ParticleRecord& particle, float length) const {
  const Vec3 center = ToView(particle.position);
  const float reach = std::max(particle.size, particle.height) + length;
  if (particle.alpha <= 0 || center.z >= 0 || !ViewSphereVisible(center, reach)) return std::nullopt;
  return center;
}

// Must come before Queue, which batches by the key set here. A negative picture turns into a huge
// size_t and fails the range check too.
std::optional<StreamRecord> EffectDrawFrame::Reserve(int32_t picture) {
  if (size_t(picture) >= pictures_.size() || quads_ >= kind_.limit) return std::nullopt;
  const std::optional<StreamRecord> vertices = GeomStreamReserve(4);
  if (!vertices) return std::nullopt;
  key_ = pictures_[picture].header;
  QuadSetTexCoords(*vertices, pictures_[picture].coordinates);
  return vertices;
}

// Quads of one key share a batch, which takes the depth of its farthest: -20 and -50 give -50.
// Sorted kinds flush before each quad, so each gets a batch and depth of its own.
void EffectDrawFrame::Queue(const StreamRecord& vertices, const Vec3& normal, float depth) {
  if (key_ && key_->flags & kGeomStreamNormals) QuadSetNormals(vertices, normal);
  ++quads_;
  if (kind_.isSorted || batch_.header != key_) Flush();
  if (!batch_.count) batch_ = {.header = key_, .firstVertex = vertices.first, .depth = depth};
  batch_.depth = std::min(batch_.depth, depth);
  batch_.count += 4;
}

// The last batch waits until this is called once more after the last quad. A count of zero makes
// Queue start a new batch.
void EffectDrawFrame::Flush() {
  if (batch_.count) RenderQueueDrawObject(batch_, kind_.layer);
  batch_.count = 0;
}

}  // namespace title
