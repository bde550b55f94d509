/*
 * Paints the textures of the land and turns the parts that stand in a square into one model, with
 * its water, its shadow and its collisions. MakeSquare goes through the places of a square;
 * AddModel moves each part there, cuts it off at the water and sorts its triangles by texture,
 * which leaves one mesh per texture. AddWater then adds the water and the land's shadow, and
 * MakeLandCollisions takes squares, drops whatever has no texture and can put in a lower sheet of
 * water. A texture number below 0 is what tells light and water from land in all these steps.
 */
#include "sample/landscape.h"

#include <cmath>

#include "sample/banks.h"
#include "sample/collision_writer.h"

namespace sample {
namespace {

Painting PaintStone() {
  constexpr int kSize = 256, kPeriod = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kPeriod, v = y / kSize * kPeriod;
            // Here u * 0.5 runs from 0 to 4 and v * 2.5 from 0 to 20, both whole multiples of the
            // period 4, so the picture can repeat without a seam. Going five times faster
            // downwards flattens the clouds into layers.
            const float layers = Clouds(u * 0.5f, v * 2.5f, 3, kPeriod / 2);
            return {Light{1, 0.98f, 0.95f} * (0.22f + 0.5f * layers + 0.5f * Clouds(u * 2, v * 2, 4, 2 * kPeriod))};
          }};
}

/// Rows of windows; somebody is at home behind some of them.
Painting PaintWalls() {
  constexpr int kSize = 256, kWindows = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kWindows, v = y / kSize * kWindows;
            const float column = std::floor(u), row = std::floor(v);
            // Each cell is 32 pixels wide, and its window takes the middle 76% across and 60%
            // down. At u = 3.2 the distance from the middle is 0.3, which is glass; at 3.1 it is
            // 0.4, which is wall.
            const bool isWindow = std::abs(u - column - 0.5f) < 0.38f && std::abs(v - row - 0.5f) < 0.3f;
            // Depends on the cell alone, so a whole window is either lit or dark.
            const float who = Noise(column * 3.7f + 0.5f, row * 5.3f + 0.5f);
            if (!isWindow) return {Light{0.5f, 0.5f, 0.52f} * (0.8f + 0.3f * Noise(u * 6, v * 6))};
            return {who > 0.68f ? Light{2.2f, 1.5f, 0.7f} : Light{0.03f, 0.05f, 0.08f} * (0.6f + who)};
          }};
}

Painting PaintPlates() {
  constexpr int kSize = 128;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float edge = std::min({x, y, kSize - x, kSize - y});
            return {Light{0.42f, 0.41f, 0.40f} * (0.6f + 0.4f * Ramp(0, 3, edge)) *
                    (0.7f + 0.5f * Clouds(x / 16, y / 16, 3))};
          }};
}

/// -1: it is light, or water.
int32_t TextureOf(const Model& model, const Mesh& mesh) { return model.materials[mesh.material].textures[0].texture; }

/// Where the edge between two vertices enters the water.
MeshVertex AtWater(const MeshVertex& a, const MeshVertex& b, float height) {
  // The vertices must lie on different sides of the height, or this could divide by zero. From 6
  // down to -2 with the water at 0, part is 6 / 8 = 0.75 of the way from a to b.
  const float part = (a.position.y - height) / (a.position.y - b.position.y);
  return {.position = Mix(a.position, b.position, part),
          .normal = Mix(a.normal, b.normal, part),
          .coordinates = Mix(a.coordinates, b.coordinates, part),
          .color = Mix(a.color, b.color, part)};
}

/// Adds what is above the water of a model to the meshes of a square, by their textures.
void AddModel(std::map<int32_t, Mesh>& meshes, const Model& model, const Place& place, float lowest) {
  const float sine = std::sin(place.turn), cosine = std::cos(place.turn);
  const auto turned = [=](const Vec3& v) -> Vec3 {
    return {cosine * v.x + sine * v.z, v.y, cosine * v.z - sine * v.x};
  };
  for (const Mesh& source : model.meshes) {
    // Parts that share a texture grow into the same mesh. Its indices have 16 bits, so all of them
    // together must keep to 65536 vertices.
    Mesh& mesh = meshes[TextureOf(model, source)];
    const auto add = [&mesh](const MeshVertex& vertex) {
      mesh.vertices.push_back(vertex);
      return uint16_t(mesh.vertices.size() - 1);
    };
    // A copy, since the same model can stand in many places. All its vertices are moved before the
    // triangles are cut, because cutting compares both ends of an edge.
    std::vector<MeshVertex> vertices = source.vertices;
    std::vector<uint16_t> added;
    for (MeshVertex& vertex : vertices) {
      vertex.position = turned(vertex.position) * place.scale + Vec3{place.x, 0, place.z};
      vertex.normal = turned(vertex.normal);
      // The 0 for a vertex under water only fills the place; added is read just for those above.
      added.push_back(vertex.position.y >= lowest ? add(vertex) : 0);
    }
    for (size_t i = 0; i < source.indices.size(); i += 3) {
      // Walks round the triangle, keeps the corners above the water and puts a new one where an
      // edge crosses it, so the order round the face stays. One corner above gives 3 corners, two
      // give 4, none gives an empty list.
      std::vector<uint16_t> corners;
      for (size_t k = 0; k < 3; ++k) {
        const uint16_t here = source.indices[i + k], next = source.indices[i + (k + 1) % 3];
        const bool isAbove = vertices[here].position.y >= lowest;
        if (isAbove) corners.push_back(added[here]);
        if (isAbove != (vertices[next].position.y >= lowest))
          corners.push_back(add(AtWater(vertices[here], vertices[next], lowest)));
      }
      // A fan from the first corner: 4 corners become 0 1 2 and 0 2 3, and an empty list adds
      // nothing.
      for (size_t k = 2; k < corners.size(); ++k) {
        for (const uint16_t index : {corners[0], corners[k - 1], corners[k]}) mesh.indices.push_back(index);
      }
    }
  }
}

title::Surface SurfaceOfLand(const Model& square, const Mesh& mesh, const Vec3& normal) {
  constexpr float kSteep = 0.75f;
  switch (TextureOf(square, mesh)) {
    case kStone:
      // For a normal of length 1, 0.75 is a slope of about 41 degrees; steeper stone is rock,
      // flatter stone is earth.
      return normal.y < kSteep ? title::kSurfaceRock : title::kSurfaceEarth;
    case kWalls:
    case kPlates:
      return title::kSurfaceMetal;
    default:
      return title::kSurfaceWater;
  }
}

Mesh MakeWater(float width, float depth, float height = 0) {
  MeshBuilder water(0);
  const float x = width / 2, z = depth / 2;
  water.AddFace(std::array<Vec3, 4>{{{-x, height, -z}, {-x, height, z}, {x, height, z}, {x, height, -z}}}, {0, 1, 0});
  return water.Finish();
}

/// The land once more, with all edges round: it lies down on the water as its shadow.
Mesh MakeShadow(const Model& land) {
  Mesh shadow;
  std::map<std::array<int, 3>, Vec3> normals;
  const auto normalAt = [&normals](const Vec3& place) -> Vec3& {
    // Vertices in the same tenth of a metre share one sum: x = 12.31 and x = 12.33 both become
    // 123. Faces that met at a hard edge thus get a common normal.
    const Vec3 decimetres = place * 10;
    return normals[{title::ToInt(decimetres.x), title::ToInt(decimetres.y), title::ToInt(decimetres.z)}];
  };
  for (const Mesh& mesh : land.meshes) {
    if (TextureOf(land, mesh) < 0) continue;
    // Must be taken before the vertices go in, as it shifts this mesh's indices past those already
    // there.
    const size_t first = shadow.vertices.size();
    for (const uint16_t index : mesh.indices) shadow.indices.push_back(uint16_t(first + index));
    shadow.vertices.insert(shadow.vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
    for (const MeshVertex& vertex : mesh.vertices) normalAt(vertex.position) += vertex.normal;
  }
  // A second pass, because a sum is complete only when all meshes have added to it.
  for (MeshVertex& vertex : shadow.vertices) vertex.normal = title::Vec3Normalize(normalAt(vertex.position));
  return shadow;
}

}  // namespace

std::vector<TextureImage> MakeLandTextures() {
  return {MakeTexture(PaintStone()), MakeTexture(PaintWalls()), MakeTexture(PaintPlates())};
}

// Asks for one more point than there are cells each way: 2 rows of 3 columns need rows 0 to 2 and
// columns 0 to 3. Neighbouring cells ask for the same point again, so the function must give the
// same answer each time.
void AddFaces(MeshBuilder& mesh, int rows, int columns, const std::function<SurfacePoint(int row, int column)>& point) {
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) {
      const SurfacePoint first = point(row, column);
      const Vec3 a = first.position, b = point(row + 1, column).position, c = point(row + 1, column + 1).position,
                 d = point(row, column + 1).position;
      const Vec3 outwards = (a + c) * 0.5f - first.behind;
      for (const auto& corners : {std::array{a, b, c}, std::array{a, c, d}}) {
        // The cross product is twice the area. Where two corners fall together, as at a tip, that
        // triangle has no direction and is left out, while the other half of the cell stays.
        if (title::LengthSquared(title::Cross(corners[1] - corners[0], corners[2] - corners[0])) > 1e-6f) {
          mesh.AddFace(corners, outwards);
        }
      }
    }
  }
}

Model FinishLand(const std::string& name, MeshBuilder& land, const std::function<Vec4(const MeshVertex&)>& color) {
  // Comes before the colours, which may depend on the smoothed normals.
  land.Smooth();
  land.MapColor(color);
  land.MapTexture([](const MeshVertex& vertex) -> Vec2 {
    const Vec3& place = vertex.position;
    // On an upright cliff x and z may stand still, but 40 metres of height still move the texture
    // by 0.7 of its width.
    return Vec2{place.x + 0.7f * place.y, place.z + 0.7f * place.y} * (1 / 40.f);  // so that it shows on cliffs, too
  });
  return {name, {MakeMaterial("basic", kStone)}, {land.Finish()}};
}

Model Building::Finish(const std::string& name) {
  for (MeshBuilder* const mesh : {&walls_, &plates_}) {
    mesh->MapTexture([](const MeshVertex& vertex) -> Vec2 {
      const Vec3 &place = vertex.position, &normal = vertex.normal;
      // Flat faces are mapped from above, walls along whichever of x and z they run. The picture
      // of 8 windows spans 32 metres, so there is a window every 4 metres.
      if (std::abs(normal.y) > 0.5f) return Vec2{place.x, place.z} * (1 / 32.f);
      return Vec2{std::abs(normal.x) > 0.5f ? +place.z : +place.x, place.y} * (1 / 32.f);
    });
  }
  return {name, {MakeShiny(0.4f, 30, kWalls), MakeMaterial("basic", kPlates)}, {walls_.Finish(), plates_.Finish()}};
}

void Building::AddBox(MeshBuilder& mesh, const Vec3& low, const Vec3& high) {
  const Vec3 middle = (low + high) * 0.5f, half = (high - low) * 0.5f;
  for (int axis = 0; axis < 3; ++axis) {
    for (const float side : {-1.f, 1.f}) {
      Vec3 outwards{0, 0, 0}, u{0, 0, 0}, v{0, 0, 0};
      outwards[axis] = side;
      u[(axis + 1) % 3] = half[(axis + 1) % 3];
      v[(axis + 2) % 3] = half[(axis + 2) % 3];
      const Vec3 centre = middle + outwards * half[axis];
      // The corners go round in the same order for both sides of an axis, so outwards has to tell
      // which way the face looks.
      mesh.AddFace(std::array{centre - u - v, centre + u - v, centre + u + v, centre - u + v}, outwards);
    }
  }
}

Model MakeSquare(const std::string& name, const Square& square, const std::map<std::string, Model>& models,
                 float lowest) {
  std::map<int32_t, Mesh> meshes;
  for (const Place& place : square) AddModel(meshes, models.at(place.model), place, lowest);
  Model result{name};
  for (auto& [texture, mesh] : meshes) {
    // Taken before the material is added, so it is that material's index. Only the texture
    // survives from the parts' own materials.
    mesh.material = uint32_t(result.materials.size());
    result.materials.push_back(texture < 0 ? MakeLight() : MakeMaterial("basic", texture));
    result.meshes.push_back(std::move(mesh));
  }
  return result;
}

void AddWater(Model& square, float width, float depth) {
  const Mesh shadow = MakeShadow(square);
  AddMesh(square, MakeWater(width, depth), MakeMaterial("sea", -1));
  AddMesh(square, shadow, MakeUnlit("sea", -1, kDarkens));
}

std::string MakeLandCollisions(std::vector<Model> squares, float waterWidth, float waterDepth) {
  constexpr float kBelowShips = -0.5f;  // what stands on the water can still be seen and aimed at
  for (Model& square : squares) {
    // Must come before the new water, which has no texture either. The materials stay, so the
    // indices of the remaining meshes still fit.
    std::erase_if(square.meshes, [&square](const Mesh& mesh) { return TextureOf(square, mesh) < 0; });
    if (waterWidth > 0) AddMesh(square, MakeWater(waterWidth, waterDepth, kBelowShips), MakeMaterial("sea", -1));
  }
  return MakeCollisionFile(squares, SurfaceOfLand);
}

}  // namespace sample
