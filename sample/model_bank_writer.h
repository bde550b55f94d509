// Makes model banks.
//
//   Model tower{"tower", {MakeMaterial("basic", 0)}, {{0, vertices, indices}}};
//   game.Write("bank/city.mdl", MakeModelBank({tower, bridge}));
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "sample/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/engine/models/model_bank.h"
#include "title/engine/render/client_arrays.h"
#include "title/engine/render/vertex_format.h"

namespace sample {

// Each component has to consist of f32 values and nothing else, because AddStream copies it as a
// row of floats. The color is white unless set, so it leaves a material's own color as it is.
struct MeshVertex {
  title::Vec3 position, normal;
  title::Vec2 coordinates{0, 0};  ///< in the texture
  title::Vec4 color{1, 1, 1, 1};
};

/// The box around some points.
struct Bounds {
  // Starts inside out, low above high, so that the first point sets both corners: after Add of (3,
  // 1, 0) alone, both are (3, 1, 0). Until then the box means nothing.
  title::Vec3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};

  void Add(const title::Vec3& point) {
    for (int axis = 0; axis < 3; ++axis) {
      // The + makes a plain number of each element, so std::min and std::max get the same type on
      // both sides.
      low[axis] = std::min(+low[axis], +point[axis]);
      high[axis] = std::max(+high[axis], +point[axis]);
    }
  }
};

/// Triangles with one material.
struct Mesh {
  // The place in the materials of its model. AddMesh sets it; a mesh that is put into a Model by
  // hand must set it itself.
  uint32_t material = 0;
  std::vector<MeshVertex> vertices;
  // Three in a row make a triangle. With 16 bits they reach the vertices 0 to 65535, so a larger
  // shape has to be split into several meshes.
  std::vector<uint16_t> indices;
};

struct Model {
  std::string name;
  std::vector<title::Material> materials;
  std::vector<Mesh> meshes;
};

/// Adds a mesh with a material of its own.
inline void AddMesh(Model& model, Mesh mesh, const title::Material& material) {
  // Taken before the material is added, so it is the new one's index: with two materials there
  // already, the mesh gets 2. Whatever the mesh had is overwritten.
  mesh.material = uint32_t(model.materials.size());
  model.materials.push_back(material);
  model.meshes.push_back(std::move(mesh));
}

/// White. Without a texture if that is -1.
inline title::Material MakeMaterial(std::string_view program, int32_t texture, uint32_t drawFlags = 0) {
  title::Material material{.programFlags = title::kMaterialLit, .drawFlags = drawFlags};
  // Copies no terminating zero. The end of the name is the zeroed rest of the array, so the name
  // must be shorter than the array; what is longer is cut.
  program.copy(material.program, sizeof material.program);
  // Zero is a texture's number too, so unused slots need -1 to be told from it.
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
  // Takes back the kMaterialLit that MakeMaterial sets. AddPart then leaves the group's flags at
  // 0, so what is unlit has no shadow either.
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
  // Copies the materials first, since AddPart looks them up. The record of the model comes last:
  // parts_ may move while it grows, so its address holds only once each mesh has been added.
  explicit ModelRecords(const Model& model)
      : name_(model.name), materials_(model.materials.begin(), model.materials.end()) {
    for (const Mesh& mesh : model.meshes) AddPart(mesh);
    model_ = {.sphere = Around(model.meshes),
              .partCount = int32_t(parts_.size()),
              .parts = parts_.data(),
              .materialCount = int32_t(materials_.size()),
              .materials = materials_.data()};
  }

  // Points into this object, as do the records among themselves. So the object must stay where it
  // is, unchanged, until the file is finished.
  title::BankModel* Model() { return &model_; }
  char* Name() { return name_.data(); }

  void AddTo(FileWriter& file) const {
    file.OffsetsFromHere();
    file.Add(model_);
    file.Add(parts_);
    for (const Geometry& geometry : geometries_) {
      file.Add(geometry.groups);
      for (const title::Vector<title::f32>& stream : geometry.streams) file.Add(stream);
      file.Add(geometry.indices);
    }
    file.Add(materials_);
  }

 private:
  /// What a part leads to.
  struct Geometry {
    title::Vector<title::ModelGroup> groups;
    title::List<title::Vector<title::f32>> streams;
    title::Vector<title::u16> indices;
  };

  static title::Sphere Around(const std::vector<Mesh>& meshes) {
    Bounds bounds;
    for (const Mesh& mesh : meshes) {
      for (const MeshVertex& vertex : mesh.vertices) bounds.Add(vertex.position);
    }
    // The middle of the box and half its diagonal: for corners (0, 0, 0) and (2, 4, 4) the center
    // is (1, 2, 2) and the radius 6 / 2 = 3. It holds every point but needn't be the smallest such
    // sphere.
    return {(bounds.low + bounds.high) * 0.5f, title::Length(bounds.high - bounds.low) / 2};
  }

  void AddPart(const Mesh& mesh) {
    using namespace title;
    constexpr uint32_t kFormat = kVertexPosition | kVertexNormal | kVertexTextureCoordinates | kVertexColor;
    const Sphere sphere = Around({mesh});
    Geometry& geometry = geometries_.emplace_back();
    geometry.indices.assign(mesh.indices.begin(), mesh.indices.end());
    ModelGroup group{.sphere = sphere,
                     .material = mesh.material,
                     .primitive = kGfxTriangles,
                     .indexType = kModelIndex16,
                     .indexCount = int32_t(mesh.indices.size()),
                     .indices = geometry.indices.data()};
    // 0xFF marks a slot without coordinates. Slot 0 keeps 0, the only set a vertex has, and the
    // loop below gives that same set to each further slot whose material has a texture.
    std::fill(std::begin(group.textureCoordinates) + 1, std::end(group.textureCoordinates), 0xFF);
    if (mesh.material < materials_.size()) {
      const Material& material = materials_[mesh.material];
      for (size_t i = 1; i < std::size(material.textures); ++i) {
        if (material.textures[i].texture >= 0) group.textureCoordinates[i] = 0;
      }
      group.flags = material.programFlags & kMaterialLit ? 1 : 0;  // what is lit also has a shadow
    }
    // Behind the group that is seen there is an empty one.
    geometry.groups = {group, {.sphere = sphere, .material = mesh.material}};

    ModelPart& part = parts_.emplace_back(ModelPart{.sphere = sphere,
                                                    .groupCount = int32_t(geometry.groups.size()),
                                                    .groups = geometry.groups.data(),
                                                    .vertexFormat = kFormat,
                                                    .vertexSize = VertexFormatSize(kFormat),
                                                    .vertexCount = uint32_t(mesh.vertices.size())});
    // The place in streams tells the component: 0 position, 1 normal, 4 texture coordinates, 8
    // color. They have to match the bits in kFormat.
    part.streams[0] = AddStream(geometry, mesh, &MeshVertex::position);
    part.streams[1] = AddStream(geometry, mesh, &MeshVertex::normal);
    part.streams[4] = AddStream(geometry, mesh, &MeshVertex::coordinates);
    part.streams[8] = AddStream(geometry, mesh, &MeshVertex::color);
    constexpr int kComponents = 13;  // no component has the places behind them, but they are filled all the same
    std::fill(std::begin(part.streams) + kComponents, std::end(part.streams), part.streams[0]);
  }

  template <class Component>
  static title::f32* AddStream(Geometry& geometry, const Mesh& mesh, Component MeshVertex::*component) {
    title::Vector<title::f32>& stream = geometry.streams.emplace_back();
    for (const MeshVertex& vertex : mesh.vertices) {
      // Reads the component as floats, three for a position and two for coordinates: two vertices
      // give a position stream of six.
      const auto* first = reinterpret_cast<const title::f32*>(&(vertex.*component));
      stream.insert(stream.end(), first, first + sizeof(Component) / sizeof(title::f32));
    }
    return stream.data();
  }

  title::String name_;
  title::BankModel model_;
  title::Vector<title::Material> materials_;
  title::Vector<title::ModelPart> parts_;
  title::List<Geometry> geometries_;
};

inline std::string MakeModelBank(const std::vector<Model>& models) {
  // A list, built in place, because the table and the names point into its elements. It has to
  // outlive the writing below.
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
  // The header opens the file, then come the two tables, whose entries at the same index belong to
  // the same model, then the models in that order.
  file.Add(header);
  file.Add(table);
  file.Add(names);
  for (const ModelRecords& model : records) model.AddTo(file);
  return file.Finish();
}

}  // namespace sample
