// What disturbs the camera behind the player's aircraft for a moment.
#include <cmath>

#include "title/engine/math/random.h"
#include "title/game/player/chase_camera.h"

namespace title {
namespace {

// Radians.
constexpr float kShake = 0.03f, kShakeToSide = 0.05f;
// At 0.86 a call, a turn of 0.05 radians is below kRest after 31 calls and is then set to zero.
constexpr float kShakeDecay = 0.86f;
constexpr float kRest = 0.0005f;

constexpr float kPulse = -0.05f;
constexpr float kPulseStep = 0.15f, kPulseRebound = -0.55f;

}  // namespace

void ParamTaskStartShake(CameraShake kind) {
  ChaseCamera* const camera = ChaseCameraGet();
  // Without a camera the request is dropped, not kept for later.
  if (!camera) return;
  const auto random = [] { return static_cast<float>(RandSign()) * kShake; };
  switch (kind) {
    case CameraShake::Up:
      camera->shake = {kShakeToSide, random(), 0};
      break;
    case CameraShake::Down:
      camera->shake = {-kShakeToSide, random(), 0};
      break;
    case CameraShake::Left:
      camera->shake = {random(), kShakeToSide, 0};
      break;
    case CameraShake::Right:
      camera->shake = {random(), -kShakeToSide, 0};
      break;
    case CameraShake::Pulse:
      camera->pulse = {.to = kPulse};
      break;
    default: {
      const float side = random() / 2;
      camera->shake = {random(), side, 0};
    }
  }
}

void ParamTaskDecayShake(ChaseCamera& camera) {
  camera.shake =
      std::abs(camera.shake.x) < kRest && std::abs(camera.shake.y) < kRest ? Vec3{} : camera.shake * kShakeDecay;

  ViewPulse& pulse = camera.pulse;
  if (std::abs(pulse.to) < kRest) {
    pulse = {};
    return;
  }
  pulse.phase += kPulseStep;
  pulse.offset = std::lerp(pulse.from, pulse.to, pulse.phase);
  // A swing from phase 0 takes seven steps, as 7 * 0.15 = 1.05, and so ends slightly beyond its
  // aim. The next one starts from the aim itself and goes to the other side with 0.55 of the size:
  // -0.05, 0.0275, about -0.015, until the aim is below kRest.
  if (pulse.phase >= 1) pulse = {.offset = pulse.offset, .from = pulse.to, .to = pulse.to * kPulseRebound, .phase = 0};
}

}  // namespace title
