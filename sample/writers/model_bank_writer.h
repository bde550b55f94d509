// Makes model banks.
//
//   Model tower{"tower", {MakeMaterial("basic", 0)}, {{0, vertices, indices}}};
//   game.Write("bank/city.mdl", MakeModelBank({tower, bridge}));
#pragma once

#include <algorithm>
#include <bit>
#include <span>
#include <string>
#include <vector>

#include "sample/writers/file_writer.h"
#include "sample/writers/triangle_strip.h"
#include "title/engine/core/containers.h"
#include "title/engine/models/model_bank.h"
#include "title/engine/render/client_arrays.h"
#include "title/engine/render/vertex_format.h"

namespace sample {

struct MeshVertex {
  title::Vec3 position, normal;
  title::Vec2 coordinates{0, 0};  ///< in the texture
  title::Vec4 color{1, 1, 1, 1};
  float secondShare = 0;  ///< how much the second matrix of a figure's model moves it; the first one does the rest
};

/// The box around some points.
struct Bounds {
  // Begins inside out, so that the first point sets both corners. Without a point, low stays above
  // high.
  title::Vec3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};

  void Add(const title::Vec3& point) {
    for (int axis = 0; axis < 3; ++axis) {
      low[axis] = std::min(+low[axis], +point[axis]);
      high[axis] = std::max(+high[axis], +point[axis]);
    }
  }
};

/// Triangles with one material.
struct Mesh {
  // The place of the material in the model's list; AddMesh sets it.
  uint32_t material = 0;
  std::vector<MeshVertex> vertices;
  // Three for each triangle, counted from this mesh's first vertex. ModelRecords shifts its own
  // copy when meshes share a part.
  std::vector<uint16_t> indices;
};

struct Model {
  std::string name;
  std::vector<title::Material> materials;
  std::vector<Mesh> meshes;
};

/// Adds a mesh with a material of its own.
inline void AddMesh(Model& model, Mesh mesh, const title::Material& material) {
  // The number of materials so far is the place of the one added next, so this has to come before
  // push_back.
  mesh.material = uint32_t(model.materials.size());
  model.materials.push_back(material);
  model.meshes.push_back(std::move(mesh));
}

/// White. Without a texture if that is -1.
inline title::Material MakeMaterial(std::string_view program, int32_t texture, uint32_t drawFlags = 0) {
  title::Material material{.programFlags = title::kMaterialLit, .drawFlags = drawFlags};
  // A name that is too long is cut off, and copy adds no closing zero.
  program.copy(material.program, sizeof material.program);
  // Texture 0 is a valid number, so unused slots need -1: AddPart takes anything below 0 as empty.
  for (title::TextureSlot& slot : material.textures) slot = {.texture = -1, .matrix = title::Matrix::Identity()};
  material.textures[0].texture = texture;
  material.textures[0].flags = title::kTextureRepeatS | title::kTextureRepeatT;
  material.diffuse = material.ambient = {1, 1, 1, 1};
  return material;
}

/// Mirrors the sun: a smooth one in a small spot.
inline title::Material MakeShiny(float brightness, float smoothness, int32_t texture = -1) {
  title::Material material = MakeMaterial("basic", texture);
  material.specular = {brightness, brightness, brightness, 1};
  material.shininess = smoothness;
  return material;
}

/// What a material does to the picture behind it: covers it as its alpha says, adds its light, or multiplies it.
constexpr uint32_t kCovers = title::kMaterialBlended | 4 << title::kMaterialSourceShift |
                             5 << title::kMaterialDestinationShift,
                   kAddsLight = title::kMaterialBlended | 4 << title::kMaterialSourceShift |
                                1 << title::kMaterialDestinationShift,
                   kDarkens = title::kMaterialBlended | 2 << title::kMaterialDestinationShift;

inline title::Material MakeUnlit(std::string_view program, int32_t texture, uint32_t drawFlags) {
  title::Material material = MakeMaterial(program, texture, drawFlags);
  // Without kMaterialLit, AddPart also leaves the group without a shadow.
  material.programFlags = 0;
  return material;
}
/// Adds the colors of the vertices to the picture, seen from both sides.
inline title::Material MakeLight() {
  return MakeUnlit("basic", -1, kAddsLight | title::kMaterialTwoSided | title::kMaterialNoFog);
}

/// The records of one model.
class ModelRecords {
 public:
  explicit ModelRecords(const Model& model)
      : name_(model.name), materials_(model.materials.begin(), model.materials.end()) {
    // AddPart looks into materials_, which the initializers above have filled already. The
    // pointers below wait until all parts are there, since parts_ may move while it grows.
    for (const std::span<const Mesh> meshes : InParts(model.meshes)) AddPart(meshes);
    model_ = {.sphere = Around(model.meshes),
              .partCount = int32_t(parts_.size()),
              .parts = parts_.data(),
              .materialCount = int32_t(materials_.size()),
              .materials = materials_.data(),
              .matrixCount = int32_t(matrices_.size()),
              .matrices = matrices_.data()};
  }

  title::BankModel* Model() { return &model_; }
  char* Name() { return name_.data(); }

  void AddTo(FileWriter& file) const {
    // The offsets of a model count from its own BankModel record, so this must come before the
    // first Add.
    file.OffsetsFromHere();
    file.Add(model_);
    file.Add(parts_);
    for (const Geometry& geometry : geometries_) {
      file.Add(geometry.groups);
      for (const title::Vector<title::f32>& stream : geometry.streams) file.Add(stream);
      for (const title::Vector<title::u16>& indices : geometry.indices) file.Add(indices);
    }
    file.Add(materials_);
    file.Add(matrices_);
  }

 private:
  /// What a part leads to.
  struct Geometry {
    title::Vector<title::ModelGroup> groups;
    title::List<title::Vector<title::f32>> streams;
    title::List<title::Vector<title::u16>> indices;
  };

  /// Two meshes share a part, if that has room for their vertices.
  static std::vector<std::span<const Mesh>> InParts(std::span<const Mesh> meshes) {
    // As many vertices as 16-bit indices can tell apart. Meshes with 40000 and 20000 vertices
    // share a part; with 40000 and 30000 each gets its own.
    constexpr size_t kMostVertices = 0x10000;
    std::vector<std::span<const Mesh>> parts;
    while (!meshes.empty()) {
      // Only neighbours are paired, in the order of the model: three small meshes make a part of
      // two and a part of one.
      const bool isPair = meshes.size() > 1 && meshes[0].vertices.size() + meshes[1].vertices.size() <= kMostVertices;
      parts.push_back(meshes.first(isPair ? 2 : 1));
      meshes = meshes.subspan(parts.back().size());
    }
    return parts;
  }

  static title::Sphere Around(std::span<const Mesh> meshes) {
    Bounds bounds;
    for (const Mesh& mesh : meshes) {
      for (const MeshVertex& vertex : mesh.vertices) bounds.Add(vertex.position);
    }
    // The sphere around the bounding box: a box of 2 by 2 by 1 has a diagonal of 3 and so a radius
    // of 1.5. It holds all points but needn't be the smallest that does.
    return {(bounds.low + bounds.high) * 0.5f, title::Length(bounds.high - bounds.low) / 2};
  }

  // Needs at least one mesh. The groups come first, because they settle the vertex format and the
  // number of vertices that the part and its streams are made from.
  void AddPart(std::span<const Mesh> meshes) {
    using namespace title;
    uint32_t format = kVertexPosition | kVertexNormal | kVertexTextureCoordinates | kVertexColor, vertexCount = 0;
    Geometry& geometry = geometries_.emplace_back();
    const auto bends = [](const Mesh& mesh) {
      return std::ranges::any_of(mesh.vertices, [](const MeshVertex& vertex) { return vertex.secondShare > 0; });
    };
    // All vertices of a part have the same format, so one bending vertex gives weights to both
    // meshes.
    if (std::ranges::any_of(meshes, bends)) format |= kVertexBlendWeights | kVertexBlendIndices;
    for (const Mesh& mesh : meshes) {
      ModelGroup& group = geometry.groups.emplace_back(
          ModelGroup{.sphere = Around({&mesh, 1}), .material = mesh.material, .indexType = kModelIndex16});
      // Slots behind the first begin with 0xFF; the loop below puts 0 into those that have a
      // texture. If the material's number is out of range, they all stay at 0xFF.
      std::fill(std::begin(group.textureCoordinates) + 1, std::end(group.textureCoordinates), 0xFF);
      if (mesh.material < materials_.size()) {
        const Material& material = materials_[mesh.material];
        for (size_t i = 1; i < std::size(material.textures); ++i) {
          if (material.textures[i].texture < 0) continue;
          group.textureCoordinates[i] = 0;
          if (material.textures[i].type == kTextureShared) format |= kVertexTangent | kVertexBinormal;
        }
        group.flags = material.programFlags & kMaterialLit ? 1 : 0;  // what is lit also has a shadow
      }

      // Every other part has strips.
      const bool isStrip = parts_.size() % 2 == 1;
      group.primitive = isStrip ? kGfxTriangleStrip : kGfxTriangles;
      Vector<u16>& indices = geometry.indices.emplace_back(mesh.indices.begin(), mesh.indices.end());
      // Made from the mesh's own numbers; the shift that follows then applies to strips and
      // triangles alike.
      if (isStrip) indices = MakeStrip(mesh.indices);
      // The vertices of both meshes lie one behind the other in the streams. If the first mesh has
      // 100, index 5 of the second becomes 105. That is why vertexCount may grow only after this
      // loop.
      for (u16& index : indices) index = uint16_t(index + vertexCount);
      group.indexCount = int32_t(indices.size());
      group.indices = indices.data();
      vertexCount += uint32_t(mesh.vertices.size());
    }
    // Behind the groups that are seen there is an empty one.
    geometry.groups.push_back({.sphere = Around(meshes), .material = meshes[0].material});

    // The empty group is in the list by now, so it is counted, and the address of the groups is
    // final.
    ModelPart& part = parts_.emplace_back(ModelPart{.sphere = Around(meshes),
                                                    .groupCount = int32_t(geometry.groups.size()),
                                                    .groups = geometry.groups.data(),
                                                    .vertexFormat = format,
                                                    .vertexSize = VertexFormatSize(format),
                                                    .vertexCount = vertexCount});
    // Writes one stream for a component, through all meshes in the order that the shifted indices
    // expect. Components that the format lacks get none. The values are copied number by number,
    // so `of` must return something that consists only of f32.
    const auto add = [&](uint32_t component, const auto& of) {
      if (!(format & component)) return;
      Vector<f32>& stream = geometry.streams.emplace_back();
      for (const Mesh& mesh : meshes) {
        for (const MeshVertex& vertex : mesh.vertices) {
          const auto value = of(vertex);
          const auto* first = reinterpret_cast<const f32*>(&value);
          stream.insert(stream.end(), first, first + sizeof value / sizeof(f32));
        }
      }
      // The component's bit decides its place: a component with the value 8 would go to stream 3.
      part.streams[std::countr_zero(component)] = stream.data();
    };
    add(kVertexPosition, [](const MeshVertex& vertex) { return vertex.position; });
    add(kVertexNormal, [](const MeshVertex& vertex) { return vertex.normal; });
    // At right angles to the normal: (y, -x, 0) times (x, y, z) gives yx - xy = 0. The binormal
    // below is made the same way from y and z.
    add(kVertexTangent, [](const MeshVertex& vertex) { return Vec4{vertex.normal.y, -vertex.normal.x, 0, 1}; });
    add(kVertexTextureCoordinates, [](const MeshVertex& vertex) { return vertex.coordinates; });
    add(kVertexColor, [](const MeshVertex& vertex) { return vertex.color; });
    add(kVertexBlendWeights, [](const MeshVertex& vertex) {
      // The shares add up to 1: a secondShare of 0.25 gives 0.75 and 0.25. They belong to matrices
      // 0 and 1, which the blend indices name for every vertex.
      return Vec4{1 - vertex.secondShare, vertex.secondShare, 0, 0};
    });
    add(kVertexBlendIndices, [](const MeshVertex&) { return Vec4{0, 1, 0, 0}; });
    add(kVertexBinormal, [](const MeshVertex& vertex) { return Vec4{0, -vertex.normal.z, vertex.normal.y, 1}; });
    constexpr int kComponents = 13;  // the places behind them are filled, too, but belong to none
    // They all lead to the positions, which every part has.
    std::fill(std::begin(part.streams) + kComponents, std::end(part.streams), part.streams[0]);
  }

  title::String name_;
  title::BankModel model_;
  title::Vector<title::Material> materials_;
  title::Vector<title::BankMatrixRecord> matrices_{{.matrix = title::Matrix::Identity()}};  // nobody reads them
  title::Vector<title::ModelPart> parts_;
  // Parts and groups point into these, so they must stay in place while more are added.
  title::List<Geometry> geometries_;
};

inline std::string MakeModelBank(const std::vector<Model>& models) {
  // Each record is built in the list and stays there, because the tables and its own model_ hold
  // addresses inside it.
  title::List<ModelRecords> records(models.begin(), models.end());
  title::Vector<title::Ptr<title::BankModel>> table;
  title::Vector<title::Ptr<char>> names;
  for (ModelRecords& model : records) {
    table.push_back(model.Model());
    names.push_back(model.Name());
  }
  const title::BankDataHeader header{
      .type = title::kModelBank, .modelCount = int32_t(models.size()), .models = table.data(), .names = names.data()};
  FileWriter file;
  // Header, table and names go in before any model, while offsets still count from the start of
  // the file. The first AddTo changes that for everything added later.
  file.Add(header);
  file.Add(table);
  file.Add(names);
  for (const ModelRecords& model : records) model.AddTo(file);
  return file.Finish();
}

}  // namespace sample
