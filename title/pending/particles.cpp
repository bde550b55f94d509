// Particles live as long as their kind says, but stand still.
#include "title/effects/effect_records.h"
#include "title/pipeline/render_queue.h"
#include "title/stagestate/view.h"

namespace title {

// All numbers share one kind with default values, so the reference is valid for any input.
const EffectKindParams& EffectGetKind(int32_t) {
  static const EffectKindParams kind;
  return kind;
}

// Each particle is an allocation of its own and goes back through ParticleFree.
ParticleRecord* ParticleAlloc() { return MemNew<ParticleRecord>(); }
void ParticleFree(ParticleRecord* particle) { MemDelete(particle); }
void ParticleFreeAll() {}
void ParticleSetup(ParticleRecord& particle, const EffectKindParams& kind, const Vec3& position, const Vec3&, float) {
  particle.isReady = true;
  // Adds one, so a lifetime of 0 still gives a life of 1.
  particle.life = kind.lifetime + 1;
  particle.position = position;
  particle.size = kind.growth.size;
  // Alpha stays on the scale that Colour later divides by 255, while the colour below is already
  // in parts of 1.
  particle.alpha = kind.growth.alpha;
  particle.colour = {1, 1, 1, 1};
}
void ParticleUpdateAll(int32_t) {}

// The style stored in the kind chooses the drawing function. The branches are tested at compile
// time because each function takes its own style type, and a plain if would not compile for the
// others. A style that matches none draws nothing.
void EffectDrawSlot(const EffectSlot& slot) {
  std::visit(
      [&](const auto& style) {
        using Style = std::decay_t<decltype(style)>;
        if constexpr (std::is_same_v<Style, SmokeParams>) EffectDrawQuads(slot, style);
        if constexpr (std::is_same_v<Style, StripParams>) {
          style.isRibbon ? EffectDrawStrip(slot, style) : EffectDrawBillboards(slot, style);
        }
        if constexpr (std::is_same_v<Style, SpriteParams>) EffectDrawSprites(slot, style);
        if constexpr (std::is_same_v<Style, SparkParams>) EffectDrawMainViewQuads(slot, style);
        if constexpr (std::is_same_v<Style, ShapeParams>) EffectDrawModeQuads(slot, style);
      },
      EffectGetKind(slot.kind).style);
}

// Collects what is the same for all particles of a slot. The combined matrix applies the slot's
// matrix first and the view second, so positions go straight from slot space to view space.
EffectDrawFrame::EffectDrawFrame(const EffectSlot& slot)
    : kind_(EffectGetKind(slot.kind)),
      pictures_(EffectGetPictures(slot.kind)),
      toView_(MatrixProduct(ViewGetViewMatrix(), slot.matrix)) {}
EffectDrawFrame::~EffectDrawFrame() = default;
Vec4 EffectDrawFrame::Colour(const Vec4& colour, float alpha, const Vec3&) const {
  // An alpha of 51 becomes 0.2; the position isn't used.
  return {colour.x, colour.y, colour.z, alpha / 255};
}
std::optional<StreamRecord> EffectDrawFrame::Reserve(int32_t picture) {
  // The cast turns a negative picture into a huge number, so one comparison rejects both ends:
  // with 8 pictures, -1 fails as well as 8. An empty list rejects everything.
  if (static_cast<size_t>(picture) >= pictures_.size() || quads_ == kind_.limit) return {};
  const std::optional<StreamRecord> vertices = GeomStreamReserve(4);
  if (!vertices) return {};
  // Counted only once the stream has given room, so a failed reservation uses up nothing of the
  // limit.
  ++quads_;
  // Queue uses the header of the latest Reserve, so each quad must be queued before the next one
  // is reserved.
  batch_.header = pictures_[picture].key;
  QuadSetTexCoords(*vertices, pictures_[picture].coordinates);
  return vertices;
}
void EffectDrawFrame::Queue(const StreamRecord& vertices, const Vec3& inView) {
  // The count of 4 matches the vertices that Reserve took for one quad.
  RenderQueueDrawObject({.header = batch_.header, .firstVertex = vertices.first, .depth = inView.z, .count = 4},
                        kind_.layer);
}

}  // namespace title
