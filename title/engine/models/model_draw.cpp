/*
 * Walks the parts and groups of a model, picks the groups whose kind of blending the passes ask
 * for, and draws, queues or records them. Immediate drawing goes through a ModelBatch, which keeps
 * a material bound across groups, and a ModelArrays for the vertices of each group; DrawElements
 * then issues one call for each instance. The program override and the counters are shared by all
 * of these, and stay in force between calls.
 */
#include "title/engine/models/model_draw.h"

#include <optional>

#include "title/engine/models/code_table.h"
#include "title/engine/models/material.h"
#include "title/engine/models/model_arrays.h"
#include "title/engine/models/program_selection.h"
#include "title/engine/models/program_switches.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/gfx.h"

namespace title {

DrawCounters drawCounters;

// `draws` is left as it is, since it counts requests and not what they drew.
DrawCounters& DrawCounters::operator+=(const DrawCounters& other) {
  parts += other.parts;
  materials += other.materials;
  vertices += other.vertices;
  groups += other.groups;
  indices += other.indices;
  triangles += other.triangles;
  return *this;
}

namespace {

const CodeTable<10> kPrimitives{0x8201F9E8, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}};
const CodeTable<3> kIndexTypes{0x8201F9DC, {0, kGfxUnsignedShort, 0x1405}};

constexpr uint32_t kInstanceSlot = 7;
// A group that isn't blended is taken by any of these three passes.
constexpr uint32_t kSolidPasses = kPassOpaque | kPassFaded | kPassFadedSolid;

const char* programOverride = nullptr;

void DrawElements(const ModelDrawInfo& info) {
  const ModelGroup& group = *info.group;
  const uint32_t primitive = kPrimitives[group.primitive], type = kIndexTypes[group.indexType];
  // With an index buffer bound, the pointer is an offset into it; otherwise it is the address of
  // the bank's own indices.
  const void* const indices = info.indexBuffer ? BufferOffset(group.indexOffset) : group.indices.get();
  GfxPrepareDraw();
  for (int i = 0; i < info.instances; ++i) {
    // A matrix takes three constants, so instance 2 begins at number 6.
    GfxVertexAttrib1s(kInstanceSlot, int16_t(3 * i));  // the first of the constants with its matrix
    GfxDrawElements(primitive, group.indexCount, type, indices);
  }
  drawCounters.indices += info.instances * group.indexCount;
  // Twelve indices are 4 triangles in a list but 10 in a strip; other primitives add none.
  if (primitive == kGfxTriangles) drawCounters.triangles += info.instances * (group.indexCount / 3);
  if (primitive == kGfxTriangleStrip) drawCounters.triangles += info.instances * (group.indexCount - 2);
}

/// Groups that are drawn one after the other. Those with the same material share its state.
class ModelBatch {
 public:
  ModelBatch() { GfxEnableClientState(kGfxVertexArray); }
  // Unbinds the last material, which Draw leaves bound in case the next group shares it.
  ~ModelBatch() {
    if (material_) MaterialUnbind(*material_);
    GfxEnable(kGfxCullFace);
    GfxSlotsReset();
    GfxProgramsDisable();
    GfxDisableClientState(kGfxVertexArray);
  }
  ModelBatch(const ModelBatch&) = delete;

  void Draw(const ModelDrawInfo& group) {
    if (!IsDrawable(group)) return;
    // Materials are compared by address, so two equal ones in different places are still bound in
    // turn.
    if (group.material != material_) {
      if (material_) MaterialUnbind(*material_);
      MaterialBind(group, programOverride);
      material_ = group.material;
    }
    // Has to live until the elements are drawn; its destructor releases the buffers at the end of
    // this call.
    const ModelArrays arrays(group);
    DrawElements(group);
    ++drawCounters.groups;
  }

  // Leaves the batch's material alone. Without an override the group is drawn by whatever program
  // is bound.
  void DrawShadow(const ModelDrawInfo& group) {
    if (!IsDrawable(group)) return;
    const ModelArrays arrays(group);
    if (programOverride) ResourceSetSelectByName(programOverride);
    DrawElements(group);
    if (programOverride) GfxProgramsDisable();
    ++drawCounters.groups;
  }

 private:
  static bool IsDrawable(const ModelDrawInfo& group) {
    return group.group->indexType != kModelIndexNone && group.vertexBuffer;
  }

  const Material* material_ = nullptr;
};

// A list that is too short, or empty as the blend buffers are by default, counts as 0: the part
// has none.
uint32_t BufferOfPart(std::span<const u32> buffers, size_t part) { return part < buffers.size() ? +buffers[part] : 0; }

}  // namespace

ModelDrawDesc DescribeModel(int32_t id) {
  return {ResourceLookup(id), ResourceBankGetTable(id >> 16), ResourceGetListItemB(id), ResourceGetListItemA(id)};
}

void ModelDraw(ModelDrawMode mode, uint32_t passes, const ModelDrawDesc& desc, int instances) {
  if (!desc.model) return;
  // Queueing draws nothing yet, so it does without a batch and the state changes that come with
  // one. In the other modes one batch spans the whole model.
  std::optional<ModelBatch> batch;
  if (mode != ModelDrawMode::Queue) batch.emplace();
  const auto draw = [&](const ModelDrawInfo& group) {
    switch (mode) {
      case ModelDrawMode::Materials:
        return batch->Draw(group);
      case ModelDrawMode::Shadows:
        return group.group->flags ? batch->DrawShadow(group) : void();
      case ModelDrawMode::Queue:
        return RenderQueueWriteGroup(group);
      case ModelDrawMode::Record:
        if (GfxIsRecordingList()) return batch->Draw(group);
        // While no list is being recorded, a count above 0 is the whole result.
        ++drawCounters.triangles;  // there is something to draw, without a list
    }
  };
  const BankModel& model = *desc.model;
  for (int i = 0; i < model.partCount; ++i) {
    const ModelPart& part = model.parts[i];
    for (int j = 0; j < part.groupCount; ++j) {
      const ModelGroup& group = part.groups[j];
      const Material& material = model.materials[group.material];
      // A model drawn with kPassFaded thus gives the same groups as with kPassOpaque, and
      // kPassBlended gives the rest.
      if (!(passes & (IsBlended(material) ? kPassBlended : kSolidPasses))) continue;
      draw({&group, &part, &material, desc.textures, BufferOfPart(desc.indexBuffers, i),
            BufferOfPart(desc.vertexBuffers, i), BufferOfPart(desc.blendBuffers, i), desc.textureOffset, instances});
    }
    // Parts, materials and vertices are counted with the solid passes, so that a separate call for
    // the blended groups doesn't count them again.
    if (passes & kSolidPasses) drawCounters.vertices += part.vertexCount;
  }
  if (!(passes & kSolidPasses)) return;
  drawCounters.parts += model.partCount;
  drawCounters.materials += model.materialCount;
}

// The temporary batch ends with this statement, so the material is unbound and the state reset
// right after the group.
void ModelDrawGroup(const ModelDrawInfo& group) { ModelBatch().Draw(group); }

void ModelDrawImmediate(int32_t id) {
  ModelDraw(ModelDrawMode::Materials, kSolidPasses | kPassBlended, DescribeModel(id), 1);
}

// Keeps the pointer and not the text, so the name must stay valid until the override is changed.
void ModelDrawSetProgramOverride(const char* name) { programOverride = name; }

}  // namespace title
