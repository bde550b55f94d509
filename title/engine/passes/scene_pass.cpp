// Draws what was queued for a scene: layer by layer, and each layer pass by pass.
#include <algorithm>
#include <optional>

#include "title/engine/lighting/shadow_maps.h"
#include "title/engine/models/model_lists.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/render/gfx.h"

namespace title {

namespace {

// What programs make fully transparent: alpha below this.
const Constant<float> kOpaqueAlpha{0x820250B8, 0.5f};
const Constant<float> kBlendedAlpha{0x8201F7B4, 0.005f};
const Constant<float> kFlatAlpha{0x8201F7B8, 0.001f};

constexpr uint32_t kPassConstant = 3;      // of fragment programs
constexpr uint32_t kBlendConstant = 48;    // of vertex programs
constexpr uint32_t kMatrixConstants = 24;  // three for each matrix

constexpr int kOffscreenVertices = 300;  // smaller batches are drawn into the picture itself

void Enable(GfxCapability capability, bool enable) {
  if (enable) {
    GfxEnable(capability);
  } else {
    GfxDisable(capability);
  }
}

struct PassState {
  bool blend, depthTest, depthWrites;
  bool colors, alpha;  ///< which are written
  float minimumAlpha;
};

// Picks the state from the first pass that matches, opaque before the others. In the main scene
// kPassBlended | kPassFaded | kPassEffects falls through to the last case: depth is tested but not
// written, so glass doesn't hide what is drawn later.
PassState PassStateOf(int scene, uint32_t passes) {
  switch (scene) {
    case kSceneSky:
    case kSceneFlares:
      if (passes & kPassOpaque) return {false, false, false, true, true, kOpaqueAlpha};
      return {true, false, false, true, false, kFlatAlpha};
    case kSceneAlpha:
      return {false, true, false, false, true, kFlatAlpha};
    case kSceneMain:
    case kSceneMirrored:
      if (passes & kPassOpaque) return {false, true, true, true, true, kOpaqueAlpha};
      if (passes & kPassFadedSolid) return {true, true, true, true, false, kOpaqueAlpha};
      return {true, true, false, true, false, kBlendedAlpha};
    default:  // shadow maps
      return {false, true, true, true, false, kOpaqueAlpha};
  }
}

void RenderSetPassState(int scene, uint32_t passes) {
  const PassState state = PassStateOf(scene, passes);
  Enable(kGfxBlend, state.blend);
  Enable(kGfxDepthTest, state.depthTest);
  GfxDepthMask(state.depthWrites);
  GfxColorMask(state.colors, state.colors, state.colors, state.alpha);
  // Programs get their alpha limit here, since the fixed alpha test is off while a scene is drawn.
  // The second number tells them whether alpha is written.
  GfxSetProgramParam4f(kGfxFragmentProgram, kPassConstant, {state.minimumAlpha, state.alpha ? 1.f : 0.f, 0, 0});
}

/// Draws what takes part in some passes of a layer.
class QueuePass {
 public:
  QueuePass(const DrawList& list, int scene, uint32_t passes) : list_(list), scene_(scene), passes_(passes) {}

  void Run() {
    // next_ already points past the current draw while it is drawn, which is what BatchAt(next_ -
    // 2) and BatchAt(next_) count on.
    for (next_ = 0; next_ < list_.size();) {
      const QueuedDraw& draw = *list_[next_++];
      if (!(draw.passes & passes_)) continue;
      // Both callbacks run outside the push and pop, so they see the pass's modelview matrix and
      // not the draw's.
      if (draw.before) draw.before();
      GfxMatrixMode(kGfxModelView);
      GfxPushMatrix();
      if (!std::holds_alternative<GeomStreamBatch>(draw.item)) ApplySettings(draw);
      std::visit([&](const auto& item) { Draw(item, draw); }, draw.item);
      GfxPopMatrix();
      if (draw.after) draw.after();
    }
  }

 private:
  void ApplySettings(const QueuedDraw& draw) {
    // Applies lights on a change only. For selections 1, 2, 2, 1 that is three times; the optional
    // starts empty, so the first draw that gets here applies its own.
    if (std::exchange(lights_, draw.lights) != draw.lights) LightApplySelection(draw.lights);
    if (std::exchange(shadowMap_, draw.shadowMap) != draw.shadowMap) SdclBindShadowEntry(draw.shadowMap);
    for (int i = 0; i < draw.matrixCount; ++i) {
      for (int row = 0; row < 3; ++row) {
        const f32* const values = draw.matrices[i][row];
        // Row 1 of matrix 2 lands in constant 24 + 6 + 1 = 31. Eight matrices end at 47, right
        // below kBlendConstant.
        GfxSetProgramParam4f(kGfxVertexProgram, kMatrixConstants + 3 * i + row,
                             {values[0], values[1], values[2], values[3]});
      }
    }
    GfxMatrixMode(kGfxModelView);
    GfxMultTransposeMatrix(draw.matrices[0]);
  }

  void Draw(const ListedModel& item, const QueuedDraw& draw) {
    const uint32_t passes = draw.passes & passes_;
    if (scene_ >= kSceneShadowMap0) {
      DrawShadows(item.model, passes, draw);
    } else if (scene_ == kSceneMain || scene_ == kSceneAlpha) {
      ModelDrawLists(*item.lists, passes, item.model, draw.instances);
    } else {
      ModelDraw(ModelDrawMode::Materials, passes, item.model, draw.instances);
    }
  }
  /// One by one: without programs the modelview matrix places them.
  static void DrawShadows(const ModelDrawDesc& model, uint32_t passes, const QueuedDraw& draw) {
    for (int i = 0; i < draw.instances; ++i) {
      // The first matrix is already on the stack from ApplySettings. Each later one replaces it,
      // and one push remains for Run to pop.
      if (i > 0) {
        GfxPopMatrix();
        GfxPushMatrix();
        GfxMultTransposeMatrix(draw.matrices[i]);
      }
      ModelDraw(ModelDrawMode::Shadows, passes, model, 1);
    }
  }
  void Draw(const MixedModel& item, const QueuedDraw& draw) {
    // A plain model has no second set of vertices and needs no weights. For a weight of 0.25 the
    // constant holds 0.75 and 0.25.
    if (!item.model.blendBuffers.empty()) {
      GfxSetProgramParam4f(kGfxVertexProgram, kBlendConstant, {1 - item.weight, item.weight, 0, 0});
    }
    ModelDraw(ModelDrawMode::Materials, draw.passes & passes_, item.model, draw.instances);
  }
  void Draw(const ModelDrawInfo& item, const QueuedDraw&) { ModelDrawGroup(item); }
  void Draw(const DrawCallback& item, const QueuedDraw&) { item(); }

  /// Large batches go into a picture of their own, and the following ones of that kind with them. Batches that share
  /// their state stay in one picture.
  void Draw(const GeomStreamBatch& batch, const QueuedDraw&) {
    // For the first draw next_ - 2 wraps round to a huge index, which BatchAt answers with null.
    const GeomStreamBatch *const previous = BatchAt(next_ - 2), *const next = BatchAt(next_);
    const bool sharesState = previous && previous->header == batch.header;
    // A batch of 500 after one of 200 with the same header stays in the picture itself, because
    // the first was too small to open another.
    if (IsOffscreen(batch) && !offscreen_ && !sharesState && batch.count >= kOffscreenVertices) BeginOffscreen();
    GeomStreamDraw(batch, previous, next);
    // Closes the picture as soon as no offscreen batch follows, so it can't stay open past the end
    // of the list.
    if (offscreen_ && !(next && IsOffscreen(*next))) EndOffscreen();
  }

  /// Null: there is no draw, or it is another kind of one.
  const GeomStreamBatch* BatchAt(size_t index) const {
    return index < list_.size() ? std::get_if<GeomStreamBatch>(&list_[index]->item) : nullptr;
  }
  static bool IsOffscreen(const GeomStreamBatch& batch) { return batch.header->flags & kGeomStreamOffscreen; }

  void BeginOffscreen() {
    offscreen_ = true;
    RenderPushTargetRecord(RenderPassGet(kEffectRecord));
    GfxPushAttrib(kGfxColorBufferGroup | kGfxDepthGroup);
    // Masks limit clearing as well, so they are opened before GfxClear.
    WriteEverything();
    GfxClearColor(0, 0, 0, 1);
    GfxClearDepth(1);
    GfxClearStencil(0);
    GfxClear(kGfxColor | kGfxDepth | kGfxStencil);
  }
  void EndOffscreen() {
    offscreen_ = false;
    RenderPopTargetRecord();
    WriteEverything();
    // Depth is written only while the depth test is on; kGfxAlways keeps it from rejecting
    // anything.
    GfxEnable(kGfxDepthTest);
    RenderPassComposite(*RenderPassGet(kEffectRecord));
    // Comes last, to bring back the masks and the depth function that the pass had set.
    GfxPopAttrib();
  }
  static void WriteEverything() {
    GfxColorMask(true, true, true, true);
    GfxDepthMask(true);
    GfxDepthFunc(kGfxAlways);
  }

  const DrawList& list_;
  const int scene_;
  const uint32_t passes_;

  size_t next_ = 0;
  std::optional<LightSelection> lights_;  ///< that were applied last
  std::optional<uint8_t> shadowMap_;
  bool offscreen_ = false;
};

void DrawPasses(DrawList& list, int scene, uint32_t passes) {
  RenderSetPassState(scene, passes);
  QueuePass(list, scene, passes).Run();
}

void DrawLayer(DrawList& list, int scene) {
  if (scene == kSceneAlpha) {
    SortByDepth(list, DrawOrder::FarthestFirst);
    return DrawPasses(list, scene, kPassBlended);
  }
  if (scene >= kSceneShadowMap0) return DrawPasses(list, scene, kAllPasses);

  SortByDepth(list, DrawOrder::NearestFirst);
  DrawPasses(list, scene, kPassOpaque);
  // One sort serves both directions: depths -1, -5 become -5, -1. Draws of equal depth change
  // places as well.
  std::ranges::reverse(list);
  DrawPasses(list, scene, kPassFadedSolid);
  constexpr uint32_t kDrawn = kPassOpaque | kPassFadedSolid;
  // Drops finished records, so that they no longer stand between batches when BatchAt looks at the
  // neighbors. A record with kPassOpaque | kPassBlended stays. The list is the queue's own, so the
  // dropped ones are gone for the rest of the frame.
  if (scene == kSceneMain) std::erase_if(list, [](const QueuedDraw* draw) { return !(draw->passes & ~kDrawn); });
  JoinStreamBatches(list);
  DrawPasses(list, scene, kPassBlended | kPassFaded | kPassEffects);
}

}  // namespace

void RenderDrawQueuedScene(int scene) {
  GfxDisable(kGfxAlphaTest);
  GfxAlphaFunc(kGfxGreater, 0);
  for (int layer = 0; layer < kDrawLayerCount; ++layer) {
    DrawList& list = QueuedDraws(scene, layer);
    if (list.empty()) continue;
    RenderPassCaptureReset();
    DrawLayer(list, scene);
  }
  GfxEnable(kGfxDepthTest);
  GfxDepthMask(true);
  GfxColorMask(true, true, true, false);
}

}  // namespace title
