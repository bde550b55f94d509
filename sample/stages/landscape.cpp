/*
 * Paints the pictures of the land and its buildings, and turns single models into whole squares,
 * once to be seen and once to be hit. FinishLand and Building::Finish deliver models whose
 * materials name a picture by number; MakeSquare places them, cuts them off at a given height and
 * joins what has the same picture into one mesh. AddWater then lays the sea and a shadow under a
 * square, while MakeLandCollisions makes a collision file from squares. The picture's number ties
 * it all together: it decides what is joined, what casts a shadow and what a surface is made of,
 * and a negative one stands for light or water.
 */
#include "sample/stages/landscape.h"

#include <cmath>

#include "sample/banks.h"
#include "sample/writers/collision_writer.h"

namespace sample {
namespace {

Painting PaintStone() {
  constexpr int kSize = 280, kPeriod = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kPeriod, v = y / kSize * kPeriod;
            // The last number is the period, and it fits the span of the coordinates: u * 0.5 runs
            // to 4 and has the period 4, u * 2 runs to 16 and has 16. The picture repeats without
            // a seam.
            const float layers = Clouds(u * 0.5f, v * 2.5f, 3, kPeriod / 2);
            return {Light{1, 0.98f, 0.95f} * (0.22f + 0.5f * layers + 0.5f * Clouds(u * 2, v * 2, 4, 2 * kPeriod))};
          }};
}

/// Dark glass between floors; somebody is at home behind some of the windows.
Painting PaintWalls() {
  constexpr int kSize = 256, kFloors = 8, kWindows = 10;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kWindows, v = y / kSize * kFloors;
            const float column = std::floor(u), row = std::floor(v);
            const float left = u - column, down = v - row;
            // `who` belongs to one window, `busy` to a whole floor, so lit windows gather on some
            // floors. Where busy is 0.8 a window is lit from who = 0.54 on; where it is 0.2, it
            // takes 0.93.
            const float who = Noise(column * 3.7f + 0.5f, row * 5.3f + 0.5f), busy = Noise(row * 9.1f + 0.5f, 3.5f);
            if (down < 0.2f) return {Light{0.10f, 0.105f, 0.13f} * (0.8f + 0.4f * Noise(u * 3, v * 9))};
            if (left < 0.12f) return {Light{0.055f, 0.06f, 0.08f}};
            if (0.7f * who + 0.45f * busy > 0.74f) return {Light{2.2f, 1.05f, 0.3f} * (0.4f + 0.8f * who)};
            return {Light{0.028f, 0.05f, 0.085f} * (0.6f + 1.1f * who * (1 - down))};
          }};
}

/// Heavy plates of different sizes, with bolts, vents, and traces of rain. It repeats.
Painting PaintArmour() {
  constexpr int kSize = 512;
  constexpr float kRows[] = {0, 74, 190, 226, 330, 436, kSize};
  return {kSize, kSize, [&](float x, float y) -> Painting::Pixel {
            // Finds the first border below the pixel and steps back one: y = 100 lies before 190,
            // so it is in row 1, from 74 to 190. The last border, kSize, has to be there for the
            // bottom row, and y has to stay under it.
            const int row = int(std::ranges::upper_bound(kRows, y) - std::begin(kRows)) - 1;
            const float top = kRows[row], bottom = kRows[row + 1];
            // Widths of 64, 128 and 256 all divide 512, so the plates still meet at the picture's
            // edge after each row has been shifted by 37 pixels more than the one above.
            const float width = row % 3 == 1 ? 256 : row % 3 == 2 ? 64 : 128;
            const float shifted = std::fmod(x + 37 * float(row), float(kSize));
            const float column = std::floor(shifted / width), left = shifted - column * width;
            const float who = Noise(column * 7.3f + 0.5f, float(row) * 3.1f + 0.5f);
            const float edge = std::min({left, width - left, y - top, bottom - y});
            const float rain = Clouds(x / 16, y / 260, 3, 32), dirt = Clouds(x / 64, y / 64, 4, 8);
            float light = (0.26f + 0.14f * who) * (0.62f + 0.35f * rain + 0.45f * dirt);
            if (y - top < 5 && edge > 2) light *= 1.35f;  // the upper edge shines
            // The distance to the nearest bolt: one every 32 pixels, 9 pixels from the upper or
            // lower edge of the plate.
            const float bolt = std::hypot(std::fmod(left, 32.f) - 16, std::min(y - top, bottom - y) - 9);
            if (bolt < 2.2f) light *= 0.6f;
            // Vents keep 20 pixels from the sides and 22 from top and bottom, which leaves no room
            // for any in the row of 36 pixels. The widest plates have none either.
            const bool isVent =
                who > 0.6f && width < 200 && left > 20 && left < width - 20 && y - top > 22 && bottom - y > 22;
            if (isVent) light *= std::fmod(y, 9.f) < 4 ? 0.25f : 0.8f;
            light *= 0.25f + 0.75f * Ramp(0.6f, 2.6f, edge);
            return {Light{0.95f, 1, 1.1f} * light};
          }};
}

/// Painted steel with frames, hatches, and rust below the seams.
Painting PaintRigging() {
  constexpr int kSize = 256, kFrames = 4;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kFrames, v = y / kSize * kFrames;
            const float left = u - std::floor(u), down = v - std::floor(v);
            const float who = Noise(std::floor(u) * 5.3f + 0.5f, std::floor(v) * 3.7f + 0.5f);
            const float edge = std::min({left, 1 - left, down, 1 - down});
            // The second ramp runs backwards: rust is strongest just below a seam and gone near
            // the bottom of the frame.
            const float rust = Ramp(0.5f, 0.75f, Clouds(x / 12, y / 90, 3, 21)) * Ramp(0.9f, 0.1f, down);
            Light paint = Light{0.62f, 0.6f, 0.56f} * (0.72f + 0.4f * Clouds(u * 4, v * 4, 3, 16));
            const float doorX = std::abs(left - 0.5f), doorY = std::abs(down - 0.55f);
            // One number for each frame decides: above 0.55 it has a hatch, below 0.28 slats, in
            // between neither.
            if (who > 0.55f && doorX < 0.16f && doorY < 0.26f)
              paint = paint * (doorX > 0.13f || doorY > 0.23f ? 0.4f : 0.62f);
            if (who < 0.28f && doorX < 0.3f && doorY < 0.2f) paint = paint * (std::fmod(y, 6.f) < 3 ? 0.3f : 0.8f);
            paint = Mix(paint, Light{0.34f, 0.13f, 0.05f}, 0.55f * rust);
            return {paint * (0.45f + 0.55f * Ramp(0.01f, 0.045f, edge))};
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
  // From 6 metres above the water to 2 below it, the edge enters after 6 / 8 = 0.75 of its length.
  // The two heights must differ; AddModel sees to it by asking only for edges with one end on each
  // side.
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
    Mesh& mesh = meshes[TextureOf(model, source)];
    const auto add = [&mesh](const MeshVertex& vertex) {
      mesh.vertices.push_back(vertex);
      return uint16_t(mesh.vertices.size() - 1);
    };
    std::vector<MeshVertex> vertices = source.vertices;
    std::vector<uint16_t> added;
    for (MeshVertex& vertex : vertices) {
      vertex.position = turned(vertex.position) * place.scale + Vec3{place.x, 0, place.z};
      // Normals are turned but neither scaled nor moved: the scale is the same in all directions,
      // so it doesn't change where they point.
      vertex.normal = turned(vertex.normal);
      // Vertices under water get 0 as a placeholder, which keeps `added` in step with the source.
      // It isn't read, because only corners above the water are looked up.
      added.push_back(vertex.position.y >= lowest ? add(vertex) : 0);
    }
    // Walks around each triangle and collects corners above the water and the points where edges
    // cross it, in their old order, so faces keep their orientation. One corner above gives 3
    // points and one triangle, two give 4 points and two triangles, none gives nothing.
    for (size_t i = 0; i < source.indices.size(); i += 3) {
      std::vector<uint16_t> corners;
      for (size_t k = 0; k < 3; ++k) {
        const uint16_t here = source.indices[i + k], next = source.indices[i + (k + 1) % 3];
        const bool isAbove = vertices[here].position.y >= lowest;
        if (isAbove) corners.push_back(added[here]);
        if (isAbove != (vertices[next].position.y >= lowest))
          corners.push_back(add(AtWater(vertices[here], vertices[next], lowest)));
      }
      for (size_t k = 2; k < corners.size(); ++k) {
        for (const uint16_t index : {corners[0], corners[k - 1], corners[k]}) mesh.indices.push_back(index);
      }
    }
  }
}

title::Surface SurfaceOfLand(const Model& square, const Mesh& mesh, const Vec3& normal) {
  // Stone counts as rock where it is steeper than about 41 degrees, the angle whose cosine is
  // 0.75.
  constexpr float kSteep = 0.75f;
  switch (TextureOf(square, mesh)) {
    case kStone:
      return normal.y < kSteep ? title::kSurfaceRock : title::kSurfaceEarth;
    case kWalls:
    case kPlates:
    case kArmour:
    case kRigging:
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
  // Sums up normals by place, rounded to a tenth of a metre, across all meshes. Vertices that meet
  // there but belong to different faces share one: the corner of a box gets (1, 1, 1), which
  // becomes 0.58 in each direction.
  std::map<std::array<int, 3>, Vec3> normals;
  const auto normalAt = [&normals](const Vec3& place) -> Vec3& {
    const Vec3 decimetres = place * 10;
    return normals[{title::ToInt(decimetres.x), title::ToInt(decimetres.y), title::ToInt(decimetres.z)}];
  };
  for (const Mesh& mesh : land.meshes) {
    if (TextureOf(land, mesh) < 0) continue;
    // Taken before the vertices are added, as the indices of this mesh have to move up by the
    // number already there.
    const size_t first = shadow.vertices.size();
    for (const uint16_t index : mesh.indices) shadow.indices.push_back(uint16_t(first + index));
    shadow.vertices.insert(shadow.vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
    for (const MeshVertex& vertex : mesh.vertices) normalAt(vertex.position) += vertex.normal;
  }
  // Needs a pass of its own: a sum is complete only when the last mesh has been counted.
  for (MeshVertex& vertex : shadow.vertices) vertex.normal = title::Vec3Normalize(normalAt(vertex.position));
  return shadow;
}

}  // namespace

std::vector<TextureImage> MakeLandTextures() {
  std::vector<TextureImage> textures;
  // The place in this list is the picture's number, so the order has to agree with kStone, kWalls
  // and the others that materials use.
  for (const auto& paint : {PaintStone, PaintWalls, PaintPlates, PaintArmour, PaintRigging}) {
    textures.push_back(Compressed(MakeTexture(paint())));
  }
  return textures;
}

// Asks for points up to and including `rows` and `columns`, one more than there are faces each
// way. `behind` is a point on the inner side; the direction from it to the middle of a face tells
// where the face looks.
void AddFaces(MeshBuilder& mesh, int rows, int columns, const std::function<SurfacePoint(int row, int column)>& point) {
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) {
      const SurfacePoint first = point(row, column);
      const Vec3 a = first.position, b = point(row + 1, column).position, c = point(row + 1, column + 1).position,
                 d = point(row, column + 1).position;
      const Vec3 outwards = (a + c) * 0.5f - first.behind;
      for (const auto& corners : {std::array{a, b, c}, std::array{a, c, d}}) {
        // Where corners coincide, as at a tip, one half of a quad has no area and is left out,
        // since it has no direction.
        if (title::LengthSquared(title::Cross(corners[1] - corners[0], corners[2] - corners[0])) > 1e-6f) {
          mesh.AddFace(corners, outwards);
        }
      }
    }
  }
}

Model FinishLand(const std::string& name, MeshBuilder& land, const std::function<Vec4(const MeshVertex&)>& color) {
  // Comes before the colours, which may depend on the normals.
  land.Smooth();
  land.MapColor(color);
  land.MapTexture([](const MeshVertex& vertex) -> Vec2 {
    const Vec3& place = vertex.position;
    return Vec2{place.x + 0.7f * place.y, place.z + 0.7f * place.y} * (1 / 40.f);  // so that it shows on cliffs, too
  });
  return {name, {MakeMaterial("basic", kStone)}, {land.Finish()}};
}

Model Building::Finish(const std::string& name) {
  for (MeshBuilder* const mesh : {&walls_, &plates_}) {
    mesh->MapTexture([](const MeshVertex& vertex) -> Vec2 {
      const Vec3 &place = vertex.position, &normal = vertex.normal;
      // Roofs and floors take the picture from above, walls from the side they face, so it isn't
      // stretched on any of them. It covers 32 metres.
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
      // The two axes other than `axis` span the face. For a box from 0 to (2, 4, 6), the right
      // side has its center at (2, 2, 3), with u = (0, 2, 0) and v = (0, 0, 3).
      u[(axis + 1) % 3] = half[(axis + 1) % 3];
      v[(axis + 2) % 3] = half[(axis + 2) % 3];
      const Vec3 center = middle + outwards * half[axis];
      mesh.AddFace(std::array{center - u - v, center + u - v, center + u + v, center - u + v}, outwards);
    }
  }
}

Model MakeSquare(const std::string& name, const Square& square, const std::map<std::string, Model>& models,
                 float lowest) {
  std::map<int32_t, Mesh> meshes;
  // A name that isn't among the models throws here.
  for (const Place& place : square) AddModel(meshes, models.at(place.model), place, lowest);
  Model result{name};
  for (auto& [texture, mesh] : meshes) {
    // The number has to be taken before the material is added. Materials are made anew from the
    // picture alone, so a shiny wall becomes a basic one in a square.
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

// Works on copies, so the caller's squares keep their lights. With a width of 0 there is no water
// to hit.
std::string MakeLandCollisions(std::vector<Model> squares, float waterWidth, float waterDepth) {
  constexpr float kBelowShips = -0.5f;  // what stands on the water can still be seen and aimed at
  for (Model& square : squares) {
    // Has to come before the water is added, which has no picture either and would be removed with
    // the lights. The materials stay, so the numbers in the remaining meshes still fit.
    std::erase_if(square.meshes, [&square](const Mesh& mesh) { return TextureOf(square, mesh) < 0; });
    if (waterWidth > 0) AddMesh(square, MakeWater(waterWidth, waterDepth, kBelowShips), MakeMaterial("sea", -1));
  }
  return MakeCollisionFile(squares, SurfaceOfLand);
}

}  // namespace sample
