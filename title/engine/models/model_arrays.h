// The vertices of a model's part, as the textures of a material want them.
#pragma once

#include <array>

#include "title/engine/models/model_draw.h"

namespace title {

/// Draws read the group's vertices and indices while it lives.
class ModelArrays {
 public:
  explicit ModelArrays(const ModelDrawInfo& group);
  ~ModelArrays();
  ModelArrays(const ModelArrays&) = delete;

 private:
  /// Where programs read texture coordinates.
  struct Unit {
    int set = -1;  ///< of the part; -1: the unit is free
    const Matrix* matrix = nullptr;
  };

  void SetCoordinates(const TextureSlot& slot, int number, int set);
  int ModelTexCoordUnitSelect(const TextureSlot& slot, int number, int set) const;

  const ModelDrawInfo& group_;
  std::array<Unit, 8> units_;
};

}  // namespace title
