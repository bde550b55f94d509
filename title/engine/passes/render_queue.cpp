/*
 * Turns draw requests into records that wait for the scene passes. A model request reads the
 * current modelview matrix, tests the model's sphere against the main view, and ends there if
 * nothing would show. Otherwise TakeDraw fills a record from the shared settings, Place copies the
 * matrices into it, and LinkQueuedDraw files it last, when its scenes and layer are settled.
 * Settings hold from request to request until RenderQueueReset, except that a sphere test uses up
 * the sorting flag and a model request uses up the callbacks.
 */
#include "title/engine/passes/render_queue.h"

#include <algorithm>
#include <cmath>
#include <type_traits>
#include <utility>

#include "title/engine/lighting/shadows.h"
#include "title/engine/math/math.h"
#include "title/engine/models/material.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/stream_buffers.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"
#include "title/engine/world/view.h"

namespace title {

namespace {

/// What the next draws take over.
struct DrawSettings {
  uint32_t scenes = 1 << kSceneMain;
  int layer = kDefaultDrawLayer;
  int textureOffset = -1;
  bool byCenter = false;
  bool batch = false;
  DrawCallback before, after;
};
DrawSettings settings;
uint32_t queued = 0;
FrameCounters lastFrame{};

Matrix ModelViewMatrix() {
  Matrix matrix;
  GfxGetFloats(kGfxTransposedModelViewMatrix, matrix[0]);
  return matrix;
}

struct Sight {
  bool visible = false;
  float depth = 0;
};

/// How the main view shows a sphere that this matrix places.
Sight RenderSphereVisible(const Sphere& sphere, const Matrix& place) {
  // The request's matrix comes first and the frame's view matrix second, so visibility and depth
  // are measured in the main view even for draws of other scenes.
  const Vec3 center = RenderGetFrameViewMatrix().TransformPoint(place.TransformPoint(sphere.center));
  const float radius = MatrixGetDiagonalScale(place) * sphere.radius;
  // The flag serves a single test. It is cleared even when the sphere turns out not to be visible.
  const bool byCenter = std::exchange(settings.byCenter, false);
  // The view looks down negative z, so farther means smaller: a center at -10 with a radius of 2
  // sorts at -12, or at -10 by its center.
  return {ViewSphereVisibleSized(center, radius), byCenter ? +center.z : center.z - radius};
}

/// The next record, with the settings of now.
template <class Item>
QueuedDraw& TakeDraw(const Item& item, uint32_t passes, float depth) {
  QueuedDraw& draw = TakeQueuedDraw();
  if constexpr (!std::is_same_v<Item, ModelDrawInfo> && !std::is_same_v<Item, DrawCallback>) ++queued;
  draw.item = item;
  draw.passes = passes;
  // NaN compares false with everything, so one such depth would spoil the order that sorting
  // relies on.
  draw.depth = std::isnan(depth) ? 0 : depth;
  draw.before = settings.before;
  draw.after = settings.after;
  draw.lights = LightSelectGet();
  draw.shadowMap = SdclGetMode();
  draw.scenes = settings.scenes;
  draw.layer = settings.layer;
  draw.instances = 1;
  return draw;
}

void Place(QueuedDraw& draw, std::span<const Matrix> matrices) {
  // The size isn't checked here: callers must pass no more matrices than the record has room for,
  // which is why RenderDrawModelByIdMatrices cuts its span.
  draw.matrixCount = int(matrices.size());
  std::ranges::copy(matrices, draw.matrices.begin());
}

template <class Item>
void QueueDraw(const Item& item, uint32_t passes, float depth, const Matrix& place, bool batch = false) {
  QueuedDraw& draw = TakeDraw(item, passes, depth);
  Place(draw, {&place, 1});
  LinkQueuedDraw(draw, batch);
}

/// Whether a model can be seen there. No, and a depth of 0, when there is no such model.
Sight SightOf(int32_t id, const Matrix& place) {
  const BankModel* const model = ResourceLookup(id);
  return model ? RenderSphereVisible(model->sphere, place) : Sight();
}

// Queues a model through its prepared lists, in one record even if it has both opaque and blended
// triangles: a faded model with both gets kPassFaded | kPassBlended. The first matrix alone
// decides visibility and depth.
void QueueListedModel(int32_t id, DrawPass opaquePass, std::span<const Matrix> matrices, bool batch) {
  const Sight sight = SightOf(id, matrices.front());
  const ModelListCache* const lists = sight.visible ? ResourceGetEntry(id) : nullptr;
  if (!lists) return;
  uint32_t passes = 0;
  if (lists->opaque.triangles) passes |= opaquePass;
  if (lists->blended.triangles) passes |= kPassBlended;
  QueuedDraw& draw = TakeDraw(ListedModel{lists, DescribeModel(id)}, passes, sight.depth);
  Place(draw, matrices);
  LinkQueuedDraw(draw, batch);
}

// Takes part in both passes without a look at the materials, so its callbacks run once in each.
void QueueMixedModel(MixedModel model, float depth, const Matrix& place, bool batch) {
  model.model.textureOffset = settings.textureOffset;
  QueueDraw(model, kPassOpaque | kPassBlended, depth, place, batch);
}

/// The first model, with its vertices moved towards those of the second.
void QueueMixture(int32_t first, int32_t second, float weight) {
  const Matrix place = ModelViewMatrix();
  // One visible model of the two is enough. Depth is mixed like the vertices: -10 and -14 with a
  // weight of 0.25 give -11.
  const Sight sightOfFirst = SightOf(first, place), sightOfSecond = SightOf(second, place);
  if (!sightOfFirst.visible && !sightOfSecond.visible) return;
  MixedModel mixture{DescribeModel(first), weight};
  mixture.model.blendBuffers = ResourceGetListItemA(second);
  QueueMixedModel(mixture, sightOfFirst.depth * (1 - weight) + sightOfSecond.depth * weight, place, false);
}

// Model requests end with this even when they queue nothing; otherwise the callbacks of an unseen
// model would stick to the next one.
void ForgetCallbacks() { settings.before = settings.after = nullptr; }

}  // namespace

uint32_t RenderSetPassMask(uint32_t scenes) { return settings.scenes = scenes & ((1 << kSceneCount) - 1); }
uint32_t RenderGetPassMask() { return settings.scenes; }
void RenderSetDrawLayer(int layer) { settings.layer = std::clamp(layer, 0, kDrawLayerCount - 1); }
void RenderSetTextureOffset(int offset) { settings.textureOffset = offset; }
void RenderSetDrawFlag(bool byCenter) { settings.byCenter = byCenter; }
void RenderSetPreDrawCallback(DrawCallback callback) { settings.before = std::move(callback); }
void RenderSetPostDrawCallback(DrawCallback callback) { settings.after = std::move(callback); }

void RenderDrawModelById(int32_t id) {
  const Matrix place = ModelViewMatrix();
  QueueListedModel(id, kPassOpaque, {&place, 1}, settings.batch);
  ForgetCallbacks();
}

void RenderDrawModelByIdMatrices(int32_t id, std::span<const Matrix> matrices) {
  const Matrix place = ModelViewMatrix();
  if (matrices.empty()) matrices = {&place, 1};
  QueueListedModel(id, kPassOpaque, matrices.first(std::min<size_t>(matrices.size(), kMaxInstances)), false);
  ForgetCallbacks();
}

void RenderDrawModelByIdAlpha(int32_t id, bool writesDepth, float alpha) {
  // Setting either callback switches off both defaults. The lambda keeps its own copy of alpha,
  // since it runs after this call has returned.
  if (!settings.before && !settings.after) {
    settings.before = [alpha] { RenderPreDrawAlpha(alpha); };
    settings.after = RenderPostDrawAlpha;
  }
  const Matrix place = ModelViewMatrix();
  QueueListedModel(id, writesDepth ? kPassFadedSolid : kPassFaded, {&place, 1}, false);
  ForgetCallbacks();
}

void RenderDrawModelDescById(int32_t id) {
  const Matrix place = ModelViewMatrix();
  const Sight sight = SightOf(id, place);
  if (sight.visible) QueueMixedModel({DescribeModel(id)}, sight.depth, place, settings.batch);
  ForgetCallbacks();
}

void RenderDrawDisplayObject(std::span<const s32> ids, float position) {
  if (ids.size() == 1) return RenderDrawModelById(ids.front());
  if (!ids.empty()) {
    float whole;
    // The sign is dropped and the fraction becomes the weight: 2.25 with three ids mixes a quarter
    // of ids[0] into ids[2], and 3.5 mixes ids[0] and ids[1] evenly.
    const float weight = std::modf(std::isnan(position) ? 0 : std::abs(position), &whole);
    const size_t first = ToInt(whole) % ids.size();
    QueueMixture(ids[first], ids[(first + 1) % ids.size()], weight);
  }
  ForgetCallbacks();
}

void RenderQueueWriteGroup(const ModelDrawInfo& group) {
  const Matrix place = ModelViewMatrix();
  const Sight sight = RenderSphereVisible(group.group->sphere, place);
  if (sight.visible) QueueDraw(group, IsBlended(*group.material) ? kPassBlended : kPassOpaque, sight.depth, place);
}

void RenderQueueDrawObject(const GeomStreamBatch& batch, int layer) {
  if (!batch.header) return;
  QueuedDraw& draw = TakeDraw(batch, kPassEffects, batch.depth);
  // Overrides what TakeDraw copied from the settings, and has to do so before the record is
  // linked. No matrix is placed, as the scene pass applies none to these batches.
  draw.before = draw.after = nullptr;
  draw.scenes = 1 << kSceneMain;
  draw.layer = std::clamp(layer, 0, kDrawLayerCount - 1);
  LinkQueuedDraw(draw, false);
}

void RenderQueueDrawCustom(const CustomDraw& custom) {
  QueueDraw(custom.draw, custom.blended ? kPassBlended : kPassOpaque, custom.depth, ModelViewMatrix());
}

void RenderQueueReset() {
  settings = {};
  lastFrame = {std::exchange(queued, 0), std::exchange(drawCounters, {})};
  ClearQueuedDraws();
  StreamsClear();
}
const FrameCounters& RenderQueueLastFrame() { return lastFrame; }
void RenderQueueBeginBatch() { settings.batch = true; }
void RenderQueueMergeBatchLists() {
  settings.batch = false;
  MergeBatches();
}

}  // namespace title
