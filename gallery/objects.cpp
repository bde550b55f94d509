/*
 * Describes objects by size, duration and a function that begins them, and leaves the grid and the
 * timing to `DrawMoments`. Beginning one creates it at the given place and returns its life. For
 * objects that need nothing more from here that life is empty; the flame gets new parameters in
 * each frame, and the flashes are created anew.
 */
#include "gallery/objects.h"

#include <numbers>
#include <vector>

#include "gallery/moments.h"
#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"

using namespace title;

namespace gallery {
namespace {

Shown Burst(BurstKind kind, float size, int frames) {
  // The kind is captured by value, because this function has returned long before the burst
  // begins. Only the position of the place is used, not its rotation.
  return {size, frames, [kind](const Matrix& place) -> Life {
            SpawnCreate(kind, place.Translation(), {0, 1, 0});
            return [](int) {};
          }};
}

/// Seen from the side.
Matrix Turned(Matrix place) {
  // 0.4 of pi is 72 degrees, a little short of a full side view.
  MatrixApplyRotateY(place, std::numbers::pi_v<float> * 0.4f);
  return place;
}

constexpr Vec3 kOne{1, 1, 1};

/// The throttle opens.
Life BeginFlame(const Matrix& place) {
  DisplayObject* const flame = ObjectCreateKind5(Turned(place), {}, kOne, 0);
  return [flame, place = Turned(place)](int age) {
    // Over 30 frames the flame is seen at ages 8, 16 and 26, so at throttles of about 0.27, 0.53
    // and 0.87.
    const float throttle = float(age) / 30;
    ObjectSetParams(flame, EngineFlameParams{place, throttle, throttle, 1, true});
  };
}
Life BeginSimpleFlame(const Matrix& place) {
  ObjectCreateKind8(Turned(place), {}, kOne);
  return [](int) {};
}
Life BeginShockWave(const Matrix& place) {
  ObjectCreateKind6(Turned(place));
  return [](int) {};
}
Life BeginFlashes(const Matrix& place) {
  // Nothing is created at the beginning, since the life is also called for age 0 and creates one
  // then.
  return [place](int) { ObjectCreateTypedC(place, {}, 1); };
}

}  // namespace

Picture DrawBursts() {
  // Three to a row, in this order; twelve fill four of the eight rows.
  const std::vector<Shown> shown{
      Burst(kBurstCarried, 100, 50),   Burst(kBurstOfHit, 50, 50),    Burst(kBurstOfLeader, 180, 50),
      Burst(kBurstSmall, 50, 50),      Burst(kBurstInAir, 60, 50),    Burst(kBurstOfCore, 110, 40),
      Burst(kBurstOfBeamShip, 80, 50), Burst(kBurstOnGround, 60, 50), Burst(kBurstOfBeamShipOnWater, 80, 50),
      Burst(kBurstOnWater, 80, 26),    Burst(kBurstOfTurret, 60, 50), Burst(kBurstOfPlayer, 60, 50)};
  return DrawMoments(shown);
}

Picture DrawObjects() {
  const std::vector<Shown> shown{Burst(kBurstOfOpenMine, 40, 70),
                                 {12, 30, BeginFlame},
                                 {8, 30, BeginSimpleFlame},
                                 {30, 30, BeginShockWave},
                                 {6, 10, BeginFlashes}};
  return DrawMoments(shown);
}

}  // namespace gallery
