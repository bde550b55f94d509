// Sets with something beside their grid: a layer that fades by its distance, models that keep to the player, effects.
#include <algorithm>
#include <array>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/effects/effect.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"
#include "title/game/player/player.h"
#include "title/game/scenery/set_kinds.h"

namespace title {
namespace {

// The matrix stack holds the slot's place while it is updated.

/// `levelAt(distance)` tells how much is seen of the layer.
void FadeLayer(StageObjSetSlot& slot, int layer, auto levelAt) {
  // Cells outside the layer's own columns and rows get 0, so a record that scrolls out of this
  // window doesn't keep the level it had inside.
  const StageObjLayer& window = slot.layers[layer];
  ForEachRecord(slot, slot.activeColumns, slot.activeRows, [&](StageObjRecord& record, int32_t column, int32_t row) {
    if (column >= window.columns || row >= window.rows) {
      record.layerFades[layer] = 0;
      return;
    }
    if (!ResourceGetParams(record.layerModels[layer])) return;
    MatrixPush();
    // Rows go toward negative z, so the negated z of the result is the distance. It is measured
    // from whatever the caller left on the stack, which has to be the slot's place.
    MatrixTranslate({column * slot.cellWidth, 0, -row * slot.cellDepth});
    // Past the end of a fade the shapes go on falling below 0, so they are cut here. At the upper
    // end they stop at 1 by themselves.
    record.layerFades[layer] = std::max(levelAt(-MatrixGetTranslation().z), 0.f);
    MatrixPop();
  });
}

/// Between two distances all of it is seen; a fade lies behind and another one before these.
struct Ramp {
  // The front fade starts at near - width, the back one ends at far + width. With 6000, 1000 and
  // 1000, a distance of 6250 leaves 0.75 and one of 250 leaves 0.25.
  float far, width, near;

  /// 1 between them, else what `part` of the fade is left.
  template <class Shape>
  float At(float distance, Shape shape) const {
    if (distance > far) return shape(1 - (distance - far) / width);
    if (distance < near) return shape((distance - (near - width)) / width);
    return 1;
  }
};

// The slope is 1 / 1600 and fits the 1600 between 1400 and 3000, so the front fade meets 1 exactly
// at 3000. The back one runs from 7000 to 8600.
const Constant<float> kSlopeFar{0x820266E0, 7000}, kSlopeNear{0x8201A6A0, 3000}, kSlopeNearEnd{0x820266E4, 1400};
const Constant<float> kSlope{0x820266E8, 0.000625f};

const Constant<float> kRampFar{0x82540DA0, 6000}, kRampWidth{0x82540DA4, 1000}, kRampNear{0x82540DA8, 1000};
const Constant<float> kModelRampFar{0x82540DAC, 6000}, kModelRampWidth{0x82540DB0, 1000},
    kModelRampNear{0x82540DB4, 1000};
// At the nominal end of a fade 0.2 is still left. The level reaches 0 at a part of -0.25, which is
// a distance of 7250 with the values above.
const Constant<float> kModelRampPart{0x820030C0, 0.8f}, kModelRampRest{0x820030C4, 0.2f};

// A model around the player's aircraft. It turns with the camera, and is seen better the faster he flies.

/// At cruising speed, and what full throttle adds.
struct ByThrottle {
  float cruise, boost;

  // Throttle 0 gives cruise and 1 gives the sum, so 0.7 and 0.3 make 1 at full throttle.
  float Now() const { return cruise + boost * PlayerGetThrottle(); }
};

// Builds the place on a stack entry of its own, so the slot's place is there again afterwards. The
// object is created when the pointer is null and stored through the reference, where the next call
// finds it; place, level and speed are sent on each call.
void KeepAroundPlayer(Ptr<DisplayObject>& object, uint32_t model, float level, float speed, float tilt = 0) {
  MatrixPushIdentity();
  // Moved before it is turned, so the model turns about the player and not about the world's
  // origin.
  MatrixTranslate(PlayerGetPosition());
  MatrixRotateY(ViewGetRotation().y);
  MatrixRotateX(tilt);
  const Matrix place = MatrixStore();
  MatrixPop();
  if (!object) object = ObjectCreateModel(model, place, kModelObjectOverScene);
  ObjectSetParams(object, ModelObjectParams{.matrix = place, .level = level, .speed = speed});
}

void KeepAt(Ptr<DisplayObject>& object, uint32_t model, const Vec3& place) {
  if (!object) object = ObjectCreateModelAlt(model, place);
  ObjectSetParams(object, StageModelParams{.position = place});
}

const Constant<float> kSpeed17{0x82540DB8, 1}, kSpeedBoost17{0x82540DBC, 0.5f};
// The boost is passed negated: the tilt is 5 degrees at throttle 0 and 5 - 5 = 0 at full throttle.
const Constant<float> kTilt{0x82540DC0, 5}, kTiltBoost{0x82540DC4, 5};  // in degrees
const Constant<float> kLevel17{0x82540DC8, 0.7f}, kLevelBoost17{0x82540DCC, 0.3f};
const Constant<float> kSpeed6{0x82540DD0, 1}, kSpeedBoost6{0x82540DD4, 0.5f};
const Constant<float> kLevel6{0x82540DD8, 0.7f}, kLevelBoost6{0x82540DDC, 0.3f};
const Constant<float> kSpeed21{0x82540DE4, 1}, kSpeedBoost21{0x82540DE8, 0.5f};
const Constant<float> kLevel21{0x82540DEC, 0.7f}, kLevelBoost21{0x82540DF0, 0.3f};
const Constant<float> kHeight6{0x820266EC, -75};

// Two rows of effects in the distance, and a model that tells how much there is around the player.

constexpr int kRowLength = 7;
const Constant<float> kRowStep{0x820266F0, 2100}, kRowHeight{0x82026700, 2500};
// Seven effects with a step of 2100 reach from -5250 to 7350, those of the second row from -6300
// to 6300. The rows are shifted by half a step, 1050, so one row shows in the gaps of the other.
const Constant<float> kFirstRowX{0x82026704, -5250}, kFirstRowZ{0x820266FC, -4500};
const Constant<float> kSecondRowX{0x820266F8, -6300}, kSecondRowZ{0x820266F4, -9000};

const Constant<float> kNoNearModel{0x820251B8, 1000000}, kNearModelReach{0x82540DE0, 500};
const Constant<float> kNearShare{0x82009938, 0.7f}, kRowsShare{0x820012D8, 0.3f};
const Constant<float> kSpeedShare{0x820250B4, 0.72f}, kLeastSpeed{0x8200238C, 1.5f};

void StartRow(Ptr<DisplayObject>& effect, float x, float z) {
  if (effect) return;
  std::array<EffectParams, kRowLength> places;
  for (int i = 0; i < kRowLength; ++i) places[i].position = Vec3{x + float(i) * kRowStep, kRowHeight, z};
  effect = EffectCreateMulti(kEffectDistantClouds, kNoObjectList, places);
}

/// How many rows have something in their middle.
float FilledPart(const StageObjSetSlot& slot) {
  if (slot.activeRows <= 0) return 0;
  // Records are stored column by column, so the rows of one column lie side by side and a pointer
  // can run over them. Of 7 active columns this is number 3.
  const auto& column = slot.records[slot.activeColumns / 2];
  const auto filled = std::count_if(column, column + slot.activeRows,
                                    [](const StageObjRecord& record) { return record.model != kNoModel; });
  return float(filled) / float(slot.activeRows);
}

}  // namespace

// The grid scrolls first, because scrolling carries the levels along with the records; the fade
// then sets them for the cells where the records are now.
void StageObjHandlerFadeSlope(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  StageObjApplyKindVariants(slot, 7);
  FadeLayer(slot, 1, [](float distance) -> float {
    // At 7800 this gives 1 - 800 * 0.000625 = 0.5, as does 2200 in the front fade.
    if (distance > kSlopeFar) return 1 - (distance - kSlopeFar) * kSlope;
    return distance < kSlopeNear ? (distance - kSlopeNearEnd) * kSlope : 1;
  });
}
void StageObjHandlerFadeRamp(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  const Ramp ramp{kRampFar, kRampWidth, kRampNear};
  FadeLayer(slot, 1, [&ramp](float distance) { return ramp.At(distance, [](float part) { return part; }); });
}

void StageObjHandlerPlayerModelFade(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  KeepAroundPlayer(slot.companions[0], kModelDropsOverLand, ByThrottle{kLevel17, kLevelBoost17}.Now(),
                   ByThrottle{kSpeed17, kSpeedBoost17}.Now(), ByThrottle{kTilt, -kTiltBoost}.Now() * kRadiansPerDegree);
  const Ramp ramp{kModelRampFar, kModelRampWidth, kModelRampNear};
  FadeLayer(slot, 0, [&ramp](float distance) {
    return ramp.At(distance, [](float part) { return part * kModelRampPart + kModelRampRest; });
  });
}
void StageObjHandlerFamilyRefillModels(StageObjSetSlot& slot) {
  if (StageObjGridScroll(slot)) StageObjRefillFamilyModels(slot);
  // Needs the slot's place on the stack: x and z stay 0, but the height is taken from there, 75
  // lower.
  KeepAt(slot.companions[0], kModelBirdsOverIslands, {0, MatrixGetTranslation().y + kHeight6, 0});
  KeepAroundPlayer(slot.companions[1], kModelDropsOverIslands, ByThrottle{kLevel6, kLevelBoost6}.Now(),
                   ByThrottle{kSpeed6, kSpeedBoost6}.Now());
}
void StageObjHandlerPlayerModel(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  KeepAroundPlayer(slot.companions[0], kModelDropsOverCity, ByThrottle{kLevel21, kLevelBoost21}.Now(),
                   ByThrottle{kSpeed21, kSpeedBoost21}.Now());
}

void StageObjHandlerFixedModel(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  KeepAt(slot.companions[0], kModelBackdrop, {0, 0, 0});
}
void StageObjHandlerFixedKind15(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  const PositionedModelParams place{{0, 0, 0}};
  if (!slot.companions[0]) slot.companions[0] = ObjectCreateKind15(place.position);
  ObjectSetParams(slot.companions[0], place);
}

void StageObjHandlerEffectsModel(StageObjSetSlot& slot) {
  StageObjGridScroll(slot);
  StartRow(slot.effects[0], kFirstRowX, kFirstRowZ);
  StartRow(slot.effects[1], kSecondRowX, kSecondRowZ);

  // A distance of 100 gives 0.8, and from 500 on it is 0. It has to be read before the next line
  // sets it back to a value far out of reach.
  const float near = std::max(1 - slot.nearestModel / kNearModelReach, 0.f);
  slot.nearestModel = kNoNearModel;
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(place, PlayerGetPosition());
  Ptr<DisplayObject>& object = slot.companions[0];
  if (!object) object = ObjectCreateModel(kModelDropsInShowers, place);
  // The two shares add up to 1: a nearness of 0.8 with half of the rows filled gives 0.56 + 0.15 =
  // 0.71. The speed is 2.22 at throttle 0 and 2.94 at full throttle.
  ObjectSetParams(object, ModelObjectParams{.matrix = place,
                                            .level = kNearShare * near + kRowsShare * FilledPart(slot),
                                            .speed = (PlayerGetThrottle() + 1) * kSpeedShare + kLeastSpeed});
}

}  // namespace title
