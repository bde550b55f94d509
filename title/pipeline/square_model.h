// A small model for tests and benchmarks.
#pragma once

#include <algorithm>
#include <vector>

#include "title/core/memory.h"
#include "title/pending/stand_in_models.h"
#include "title/pipeline/model_lists.h"
#include "title/render/gfx.h"

namespace title {

/// A square from -1 to 1 that faces the camera.
class SquareModel {
 public:
  // Fills the records as a model with one part, one group and one material, then uploads the
  // square and registers everything under the id. The sphere's radius of 1.5 covers the corners,
  // which lie at about 1.414.
  SquareModel(int32_t id, const Vec4& color, uint32_t drawFlags = 0) : id_(id) {
    Records& records = *records_;
    records.model = {.sphere = {{}, 1.5f}, .partCount = 1, .parts = &records.part, .materialCount = 1};
    records.model.materials = &records.material;
    records.part = {.groupCount = 1, .groups = &records.group, .vertexFormat = kFormat, .vertexCount = 4};
    records.group = {.sphere = records.model.sphere, .primitive = kGfxTriangles, .indexType = kModelIndex16};
    records.group.indexCount = std::size(kIndices);
    std::ranges::fill(records.group.textureCoordinates, 0xFF);
    records.material.drawFlags = drawFlags;
    for (TextureSlot& slot : records.material.textures) slot.texture = -1;
    records.lists.maxInstances = 1;

    std::vector<Vertex> vertices;
    // Counter-clockwise from the top left as seen from +z, where the normals point. kIndices
    // relies on this order: its two triangles share the diagonal from corner 0 to corner 2.
    for (const Vec2& corner : {Vec2{-1, 1}, Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}}) {
      vertices.push_back({{corner.x, corner.y, 0}, {0, 0, 1}, color});
    }
    const uint32_t vertexBuffer = MakeBuffer(kGfxArrayBuffer, vertices.data(), vertices.size() * sizeof(Vertex));
    // No buffer is named here, so this relies on MakeBuffer having left the vertex buffer bound.
    GfxBufferVertexFormat(kFormat);
    const uint32_t indexBuffer = MakeBuffer(kGfxElementArrayBuffer, kIndices, sizeof kIndices);
    GfxBindBuffer(kGfxArrayBuffer, 0);
    GfxBindBuffer(kGfxElementArrayBuffer, 0);
    standInModels[id] = {&records.model, &records.lists, vertexBuffer, indexBuffer};
  }
  // Runs before records_ is destroyed, so the table doesn't keep pointers to records that are
  // gone.
  ~SquareModel() { standInModels.erase(id_); }

  /// With lists for this framebuffer; 0: without any.
  void Prepare(uint32_t framebuffer) {
    ModelListCache& lists = records_->lists;
    if (framebuffer) {
      // Two names in a row: the first for the opaque list, the next for the blended one.
      lists.opaqueLists[0] = GfxGenLists(2);
      lists.blendedLists[0] = lists.opaqueLists[0] + 1;
    }
    // Set before the lists are recorded. Each call then records one instance, so the loop goes on
    // until nothing is left.
    GfxListFramebuffer(framebuffer);
    while (ModelBuildDisplayLists(id_, 0)) continue;
  }

 private:
  // The order of the fields has to agree with kFormat.
  struct Vertex {
    Vec3 position, normal;
    Vec4 color;
  };
  struct Records {
    BankModel model;
    ModelPart part;
    ModelGroup group;
    Material material;
    ModelListCache lists;
  };
  static constexpr uint32_t kFormat = kVertexPosition | kVertexNormal | kVertexColor;
  static constexpr u16 kIndices[] = {0, 1, 2, 0, 2, 3};

  static uint32_t MakeBuffer(uint32_t target, const void* data, size_t size) {
    u32 id;
    GfxGenBuffers(1, &id);
    GfxBindBuffer(target, id);
    GfxBufferData(target, uint32_t(size), data);
    return id;
  }

  const int32_t id_;
  const UniquePtr<Records> records_{MemNew<Records>()};
};

}  // namespace title
