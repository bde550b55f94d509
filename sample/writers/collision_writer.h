// Makes files of meshes that can be hit, from the models that show them. The title's tests use it too.
#pragma once

#include <array>
#include <cmath>
#include <functional>
#include <stdexcept>
#include <vector>

#include "sample/writers/file_writer.h"
#include "sample/writers/model_bank_writer.h"
#include "title/engine/world/collision_file.h"

namespace sample {

/// Tells what the faces of a mesh are made of that look this way.
using SurfaceOf = std::function<title::Surface(const Model& model, const Mesh& mesh, const title::Vec3& normal)>;
inline SurfaceOf AllOf(title::Surface surface) {
  return [surface](const Model&, const Mesh&, const title::Vec3&) { return surface; };
}

/// The records of one model: a face for each triangle, all of them solid.
class CollisionRecords {
 public:
  CollisionRecords(const Model& model, const SurfaceOf& surfaceOf) {
    for (const Mesh& mesh : model.meshes) {
      // Takes three indices at a time, so their number must be a multiple of three.
      for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const auto corner = [&](size_t number) { return mesh.vertices[mesh.indices[i + number]].position; };
        // AddFace has just appended the face and its normal, so back() is this triangle's. A
        // triangle that it refuses must not reach this line, or the flags of the face before would
        // be overwritten.
        if (AddFace({corner(0), corner(1), corner(2)})) {
          faces_.back().flags = +title::kFaceIsSolid | +surfaceOf(model, mesh, normals_.back());
        }
      }
    }
    // The grid needs all the faces. The addresses below are taken after it, when none of the
    // vectors grows any more.
    AddGrid();
    info_.faceCount = int32_t(faces_.size());
    block_ = {.vertices = vertices_.data(),
              .normals = normals_.data(),
              .distances = distances_.data(),
              .faces = faces_.data(),
              .grid = &grid_,
              .cells = cells_.data(),
              .info = &info_};
  }

  // The block leads to members of this object, which must therefore stay in place until the file
  // is finished.
  title::CollideBlock* Block() { return &block_; }

  void AddTo(FileWriter& file) const {
    file.Add(block_);
    file.Add(info_);
    file.Add(grid_);
    file.Add(vertices_);
    file.Add(normals_);
    file.Add(distances_);
    file.Add(faces_);
    file.Add(cells_);
    file.Add(lists_);
  }

 private:
  /// False for a triangle without an area.
  bool AddFace(const std::array<title::Vec3, 3>& corners) {
    // With at most 4000 faces there are at most 12000 corners, so the numbers of both fit into the
    // 16 bits that the records have for them.
    constexpr size_t kMostFaces = 4000;
    if (faces_.size() == kMostFaces) throw std::length_error("a mesh that can be hit has too many faces");
    // The order of the corners decides which way the normal points. Its length is twice the area
    // of the triangle.
    const title::Vec3 normal = title::Cross(corners[1] - corners[0], corners[2] - corners[0]);
    const float length = title::Length(normal);
    // Leaves before anything is appended, so that faces, normals and distances keep the same
    // numbering. It also keeps the division below away from zero.
    if (length < 1e-6f) return false;
    const auto number = uint16_t(faces_.size()), first = uint16_t(vertices_.size());
    // Every face has three vertices of its own, so those of face 5 are 15, 16 and 17; AddGrid
    // relies on that. A triangle repeats its first corner as the fourth.
    faces_.push_back({.normal = number,
                      .distance = int16_t(number),
                      .corners = {first, uint16_t(first + 1), uint16_t(first + 2), first}});
    normals_.push_back(normal * (1 / length));
    // The distance of the face's plane from the origin, along the normal; any of the three corners
    // would give it.
    distances_.push_back(title::Dot(normals_.back(), corners[0]));
    vertices_.insert(vertices_.end(), corners.begin(), corners.end());
    return true;
  }

  /// About as many cells as faces, which lie on the surface of the mesh.
  void AddGrid() {
    constexpr float kMargin = 0.1f;  // a face also counts for cells that it nearly reaches
    const auto [low, high] = Around(vertices_);
    // The grid reaches 0.2 beyond the mesh on each side, hence 0.4 more in size. Faces are widened
    // by only 0.1 below, so their cell numbers can't become negative.
    const title::Vec3 size = high - low + title::Vec3{4, 4, 4} * kMargin;
    // The edge of a cube that has one face's share of the volume: 8 faces in a volume of 64 give
    // cells of edge 2.
    const float cell = std::cbrt(size.x * size.y * size.z / float(faces_.size()));
    grid_ = {.low = low - title::Vec3{2, 2, 2} * kMargin, .cellsPerUnit = 1 / cell};
    int counts[3];
    // The additional cell holds what is left over: a size of 5 with cells of 2 gives int(2.5) + 1
    // = 3.
    for (int axis = 0; axis < 3; ++axis) grid_.counts[axis] = float(counts[axis] = int(size[axis] / cell) + 1);

    std::vector<std::vector<int16_t>> cells(size_t(counts[0] * counts[1] * counts[2]));
    for (size_t face = 0; face < faces_.size(); ++face) {
      const auto [faceLow, faceHigh] = Around({&vertices_[3 * face], 3});
      const auto cellOf = [&](const title::Vec3& corner, int axis, float margin) {
        return int((corner[axis] + margin - grid_.low[axis]) / cell);
      };
      // A face is entered in all cells that its widened bounding box touches, even if the triangle
      // itself passes them by.
      for (int y = cellOf(faceLow, 1, -kMargin); y <= cellOf(faceHigh, 1, kMargin); ++y) {
        for (int z = cellOf(faceLow, 2, -kMargin); z <= cellOf(faceHigh, 2, kMargin); ++z) {
          for (int x = cellOf(faceLow, 0, -kMargin); x <= cellOf(faceHigh, 0, kMargin); ++x) {
            // Cells are numbered along x first, then z, then y. With 3 cells along x and 4 along
            // z, the cell x = 1, y = 1, z = 2 is number 1 + 3 * (2 + 4 * 1) = 19.
            cells[size_t(x + counts[0] * (z + counts[2] * y))].push_back(int16_t(face));
          }
        }
      }
    }
    // Where each cell's list begins is kept as a number, because lists_ may move while it grows.
    // The pointers are made when it is complete.
    std::vector<size_t> starts;
    for (const auto& cell : cells) {
      starts.push_back(lists_.size());
      lists_.insert(lists_.end(), cell.begin(), cell.end());
      // Ends the list of each cell; a cell without faces has only this -1.
      lists_.push_back(-1);
    }
    for (const size_t start : starts) cells_.push_back(&lists_[start]);
  }

  static Bounds Around(std::span<const title::Vec3> points) {
    Bounds bounds;
    for (const title::Vec3& point : points) bounds.Add(point);
    return bounds;
  }

  title::CollideBlock block_;
  title::CollideInfo info_{};
  title::CollideGrid grid_;
  title::Vector<title::Vec3> vertices_, normals_;
  title::Vector<title::f32> distances_;
  title::Vector<title::CollideFace> faces_;
  title::Vector<title::Ptr<title::s16>> cells_;
  title::Vector<title::s16> lists_;
};

/// The title has these files by their numbers, and knows a mesh by that of its file and its place there.
inline std::string CollisionFileName(int file) { return "data/collide" + std::to_string(file) + ".bin"; }
// Leaves 64 numbers for each file: file 2 begins with mesh 128.
constexpr uint32_t FirstMeshOf(int file) { return uint32_t(file) << 6; }

inline std::string MakeCollisionFile(const std::vector<Model>& models,
                                     const SurfaceOf& surfaceOf = AllOf(title::kSurfaceHull)) {
  // A list, so that the records stay in place while more are added: the table and the blocks hold
  // their addresses.
  title::List<CollisionRecords> records;
  for (const Model& model : models) records.emplace_back(model, surfaceOf);
  title::Vector<title::Ptr<title::CollideBlock>> table;
  for (CollisionRecords& mesh : records) table.push_back(mesh.Block());
  table.push_back(nullptr);
  FileWriter file;
  file.Add(table);
  for (const CollisionRecords& mesh : records) mesh.AddTo(file);
  return file.Finish();
}

}  // namespace sample
