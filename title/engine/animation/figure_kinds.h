// The kinds of figures: what each is made of.
#pragma once

#include "title/engine/math/shapes.h"

namespace title {

constexpr int kFigureModelSlots = 4;
/// Follows the figure's slots.
struct FigureModel {
  s32 model;
  s32 slotCount;
  s32 slots[kFigureModelSlots];
};
/// One that can be hidden.
struct FigurePart {
  s32 maskBit;  ///< of the figure's hidden parts; above 31: it is always there
  u32 unused;
  FigureModel model;  ///< kFigurePartsEnd ends a list
};
constexpr int32_t kFigurePartsEnd = -2;
/// One of several that take each other's place.
struct FigureVariant {
  s16 group;    ///< 0 or 1
  s16 variant;  ///< -1 ends a list. The figure starts with those of the list's first two parts
  u32 unused[2];
  FigureModel model;
};
static_assert(sizeof(FigurePart) == 32 && sizeof(FigureVariant) == 36);

/// Where a figure may be seen.
struct FigureSphere {
  s32 slot;  ///< -1 ends a list
  Sphere sphere;
};
static_assert(sizeof(FigureSphere) == 20);

struct FigureKind {
  s32 bank;  ///< of its models
  u8 code;
  u8 matrices;  ///< the entry of figureSlotMatrices
  u8 unused6[2];
  Ptr<const FigurePart> parts;
  Ptr<const FigureVariant> variants;  ///< null: it has none
  Ptr<const Ptr<const FigureSphere>> spheres;
  u32 unused20, unused24;
  f32 sphereScale;
  Ptr<const char> name;
};
static_assert(sizeof(FigureKind) == 36);

constexpr int32_t kFigureKindCount = 6;
inline const Static<FigureKind[kFigureKindCount]> figureKinds{0x825390B0};

/// For each slot, from the space of the models to that of the slot's joint at rest. Those that no kind names may be
/// something else.
constexpr int kFigureSlotMatrices = 16;
inline const Static<Ptr<const Matrix>[kFigureSlotMatrices]> figureSlotMatrices { 0x82539584 };

}  // namespace title
