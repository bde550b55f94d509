// The first land: islands by chance, in squares of water. Set 6 of the stage objects puts them together.
#include <cmath>
#include <map>

#include "sample/banks.h"
#include "sample/collisions.h"
#include "sample/mesh_builder.h"
#include "title/stageobjects/set_tables.h"

namespace sample {
namespace {

constexpr int kBank = 29;
constexpr float kCell = 1200;  ///< the waves of the sea repeat with it

/// Something of MakeScenery that stands in a square, by its distance from the middle.
struct Place {
  const char* model;
  float x, z, turn, scale;
};
using Square = std::vector<Place>;

// The title tells the kinds of squares by their numbers. Its rows come in turns: three with islands, one with rocks,
// five of open water, and another one with rocks. The player's way leads through the middle.
const Square kSquares[] = {
    // Open water
    {{"rock", -310, 240, 0.4f, 0.5f}, {"rock", -270, 200, 2.1f, 0.8f}, {"rock", 380, -290, 4.0f, 0.6f}},
    {{"hills", 290, 120, 0.7f, 0.55f}, {"rock", 90, -190, 1.0f, 0.4f}, {"rock", -390, -420, 3.0f, 0.9f}},
    {{"arch", 0, -60, 0.15f, 2.4f}, {"rock", -330, 330, 5.2f, 0.7f}, {"rock", 420, 180, 2.6f, 1.1f}},
    {{"station", 210, -80, 0.5f, 1.4f}, {"station", 330, -160, 2.0f, 1}, {"rock", -420, 60, 0.3f, 0.8f}},
    // Rocks
    {{"rock", -480, 130, 0.1f, 0.35f}, {"rock", 130, -380, 1.9f, 0.3f}, {"rock", 330, 400, 3.3f, 0.45f}},
    {{"rock", -230, -430, 2.2f, 0.4f}, {"rock", 440, -70, 0.9f, 0.35f}},
    // Islands
    {{"island", -330, -60, 1.3f, 0.9f}, {"rock", 120, 240, 0.6f, 0.8f}, {"hills", 390, -330, 2.9f, 0.5f}},
    {{"hills", 300, 250, 2.4f, 0.8f},
     {"tower", 210, 130, 0.2f, 1.1f},
     {"tower", -170, -260, 0.2f, 1.3f},
     {"tower", -260, -330, 0.9f, 1},
     {"tower", -310, -210, 1.4f, 0.8f},
     {"rock", -420, 380, 4.4f, 1}},
    {{"hills", -350, 290, 0.2f, 0.75f},
     {"island", 330, -290, 4.8f, 0.95f},
     {"rock", 130, 260, 2.7f, 0.9f},
     {"rock", -180, -420, 1.2f, 1.1f}},
};

/// Where the edge between two vertices enters the water.
MeshVertex AtWater(const MeshVertex& a, const MeshVertex& b) {
  const float part = a.position.y / (a.position.y - b.position.y);
  return {.position = Mix(a.position, b.position, part),
          .normal = Mix(a.normal, b.normal, part),
          .coordinates = Mix(a.coordinates, b.coordinates, part),
          .color = Mix(a.color, b.color, part)};
}

/// Adds what is above the water of a model to the meshes of a square, by their textures.
void AddModel(std::map<int32_t, Mesh>& meshes, const Model& model, const Place& place) {
  const float sine = std::sin(place.turn), cosine = std::cos(place.turn);
  const auto turned = [=](const Vec3& v) -> Vec3 {
    return {cosine * v.x + sine * v.z, v.y, cosine * v.z - sine * v.x};
  };
  for (const Mesh& source : model.meshes) {
    Mesh& mesh = meshes[model.materials[source.material].textures[0].texture];
    const auto add = [&mesh](const MeshVertex& vertex) {
      mesh.vertices.push_back(vertex);
      return uint16_t(mesh.vertices.size() - 1);
    };
    std::vector<MeshVertex> vertices = source.vertices;
    std::vector<uint16_t> added;
    for (MeshVertex& vertex : vertices) {
      vertex.position = turned(vertex.position) * place.scale + Vec3{place.x, 0, place.z};
      vertex.normal = turned(vertex.normal);
      added.push_back(vertex.position.y >= 0 ? add(vertex) : 0);
    }
    for (size_t i = 0; i < source.indices.size(); i += 3) {
      std::vector<uint16_t> corners;
      for (size_t k = 0; k < 3; ++k) {
        const uint16_t here = source.indices[i + k], next = source.indices[i + (k + 1) % 3];
        const bool isAbove = vertices[here].position.y >= 0;
        if (isAbove) corners.push_back(added[here]);
        if (isAbove != (vertices[next].position.y >= 0))
          corners.push_back(add(AtWater(vertices[here], vertices[next])));
      }
      for (size_t k = 2; k < corners.size(); ++k) {
        for (const uint16_t index : {corners[0], corners[k - 1], corners[k]}) mesh.indices.push_back(index);
      }
    }
  }
}

Model MakeSquare(const std::string& name, const Square& square, const std::map<std::string, Model>& models) {
  std::map<int32_t, Mesh> meshes;
  for (const Place& place : square) AddModel(meshes, models.at(place.model), place);
  Model result{name};
  for (auto& [texture, mesh] : meshes) {
    mesh.material = uint32_t(result.materials.size());
    result.materials.push_back(MakeMaterial("basic", texture));
    result.meshes.push_back(std::move(mesh));
  }
  return result;
}

/// The land once more, with all edges round: it lies down on the water as its shadow.
Mesh MakeShadow(const Model& land) {
  Mesh shadow;
  std::map<std::array<int, 3>, Vec3> normals;
  const auto normalAt = [&normals](const Vec3& place) -> Vec3& {
    const Vec3 decimetres = place * 10;
    return normals[{title::ToInt(decimetres.x), title::ToInt(decimetres.y), title::ToInt(decimetres.z)}];
  };
  for (const Mesh& mesh : land.meshes) {
    const size_t first = shadow.vertices.size();
    for (const uint16_t index : mesh.indices) shadow.indices.push_back(uint16_t(first + index));
    shadow.vertices.insert(shadow.vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
    for (const MeshVertex& vertex : mesh.vertices) normalAt(vertex.position) += vertex.normal;
  }
  for (MeshVertex& vertex : shadow.vertices) vertex.normal = title::Vec3Normalize(normalAt(vertex.position));
  return shadow;
}

void AddWater(Model& square) {
  Mesh shadow = MakeShadow(square);
  constexpr float kHalf = kCell / 2;
  MeshBuilder water(uint32_t(square.materials.size()));
  water.AddFace(std::array<Vec3, 4>{{{-kHalf, 0, -kHalf}, {-kHalf, 0, kHalf}, {kHalf, 0, kHalf}, {kHalf, 0, -kHalf}}},
                {0, 1, 0});
  square.materials.push_back(MakeMaterial("sea", -1));
  square.meshes.push_back(water.Finish());

  constexpr uint32_t kDarkens = title::kMaterialBlended | 2 << title::kMaterialDestinationShift;
  shadow.material = uint32_t(square.materials.size());
  square.materials.push_back(MakeMaterial("sea", -1, kDarkens));
  square.materials.back().programFlags = 0;
  square.meshes.push_back(shadow);
}

/// Behind the squares come the models that they are made of.
Bank MakeArchipelago() {
  Bank bank = MakeScenery();
  std::vector<Model> squares = MakeSquares();
  std::ranges::for_each(squares, AddWater);
  bank.models.insert(bank.models.begin(), squares.begin(), squares.end());
  return bank;
}

const Banks kBanks{{kBank, {"archipelago", MakeArchipelago}}};

/// Of the squares: the chances among their kind, in percent.
constexpr int kChances[std::size(kSquares)] = {35, 32, 12, 22, 0, 0, 35, 30, 36};

const Step kLand{
    "land of islands", [](Folder&) {
      for (int i = 0; i < int(std::size(kSquares)); ++i) {
        const int32_t model = kBank << 16 | i;
        title::familyModelPicks[i] = {
            .weight = kChances[i], .models = {model, model}, .secondModel = model, .collision = kFirstSquareMesh + i};
      }
    }};

}  // namespace

std::vector<Model> MakeSquares() {
  std::map<std::string, Model> models;
  for (const Model& model : MakeScenery().models) models.emplace(model.name, model);
  std::vector<Model> squares;
  for (const Square& square : kSquares) {
    squares.push_back(MakeSquare("islands" + std::to_string(squares.size()), square, models));
  }
  return squares;
}

}  // namespace sample
