// What hangs on a figure and is drawn by its owner's own code.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

enum class RotationOrder { Zyx, Xyz, Yxz };

struct FigureAttachment {
  /// False when it is over.
  bool Update();
  void Draw() const;

  uint32_t key = 0;  ///< by which its owner knows it
  bool isAlive = true, isDrawn = true;
  RotationOrder order = RotationOrder::Zyx;
  Matrix base = Matrix::Identity();
  Vec3 offset{}, angles{};

  Matrix world = Matrix::Identity();
  Vec3 position{}, previousPosition{};
  int32_t updateCount = 0;

  // Null: nothing.
  void (*beforeUpdate)(FigureAttachment& attachment) = nullptr;
  void (*afterUpdate)(FigureAttachment& attachment) = nullptr;
  void (*draw)(const FigureAttachment& attachment) = nullptr;
};

}  // namespace title
