/*
 * Turns spheres and playing models into one factor for the picture's brightness. On each update
 * the candidates are scored by the part of the picture they cover, and the best one may start the
 * flash, which then follows its course by age alone. Points and models each own a separate flash.
 * Switching the parameters off clears the candidates and the flash, so nothing resumes later.
 */
#include "title/engine/screen_effects/flash.h"

#include <algorithm>
#include <cmath>

#include "title/engine/animation/model_queries.h"
#include "title/engine/core/display.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/math/math.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

// Coverage bounds count in hundred-thousandths of the picture: 50000 is half of it.
const Constant<float> kCoverageUnit{0x8201E110, 1e-05f};

/// The part of the picture under a square around the sphere.
float Coverage(const Vec3& center, float radius) {
  // Points are relative to the middle of the picture, so its edges lie at plus and minus half its
  // size. Clamping both ends of the square cuts off what is outside: middle 600, size 100 and
  // limit 640 leave 640 - 500 = 140.
  const float halfWidth = DisplayGetWidth() / 2, halfHeight = DisplayGetHeight() / 2;
  const auto [point, scale] = ViewProjectCameraPoint(center);
  const auto extent = [size = radius * scale](float middle, float limit) {
    return std::clamp(middle + size, -limit, limit) - std::clamp(middle - size, -limit, limit);
  };
  return extent(point.x, halfWidth) * extent(point.y, halfHeight) / (4 * halfWidth * halfHeight);
}

/// As large as the model is drawn.
Sphere BoundsOf(uint32_t model) {
  Sphere bounds = *ModelGetBounds(model);
  bounds.radius *= MatrixGetDiagonalScale(*ModelGetPartMatrix(model, 0));
  return bounds;
}

}  // namespace

std::optional<float> FlashScore(const Sphere& sphere, const FlashParams& params) {
  const Vec3 center = RenderGetFrameViewMatrix().TransformPoint(sphere.center);
  if (!ViewSphereVisibleSized(center, sphere.radius)) return {};
  const float lower = kCoverageUnit * params.lowerCoverage, upper = kCoverageUnit * params.upperCoverage;
  const float coverage = Coverage(center, sphere.radius);
  // Exactly at the lower bound the score is 0, which still counts as a candidate, unlike no score.
  if (coverage < lower) return {};
  return Saturate((coverage - lower) / (upper - lower));
}

void Flash::Start(float score, float age) {
  isOn_ = true;
  peak_ = score;
  age_ = age;
}

void Flash::Stop() {
  isOn_ = false;
  peak_ = 0;
  factor_ = 1;
}

float Flash::Update(const FlashParams& params) {
  if (!isOn_) return factor_ = 1;
  // Past this check, an age at or above rampStart is below rampEnd, so the ramp never divides by
  // zero.
  if (age_ >= params.rampStart && age_ >= params.rampEnd) {
    Stop();
    return factor_;
  }
  float level = params.flashLevel;
  if (age_ >= params.rampStart) {
    const float ramp = (age_ - params.rampStart) / (params.rampEnd - params.rampStart);
    level += ramp * (1 - params.flashLevel);
  }
  const float dazzled = 1 + peak_ * (level - 1);

  // The eye gets used to it.
  const float fade = Saturate(1 - float(std::pow(+kApproachBase, (params.fadeStart - age_) / params.fadeTime)));
  // The adapted factor keeps the flash's proportion: with levels 5 and 2, a dazzled 3 becomes 1 +
  // 2 * 1 / 4 = 1.5. A flash level of 1 would divide by zero.
  const float flash = params.flashLevel - 1, after = params.afterLevel - 1;
  const float adapted = IsNearZero(flash) ? +params.afterLevel : 1 + (dazzled - 1) * after / flash;
  // Until fadeStart the power is at least 1, so the fade is 0; one fadeTime later it is 0.63.
  return factor_ = std::lerp(dazzled, adapted, fade);
}

void FlashingPoints::Add(const Sphere& sphere, float seconds) {
  // When all places are taken, the new point is dropped.
  Point* const free = std::ranges::find(points_, 0.f, &Point::lifetime);
  if (free != std::end(points_)) *free = {sphere, seconds};
}

FlashingPoints::Best FlashingPoints::Choose(const FlashParams& params) {
  Best best;
  for (Point& point : points_) {
    if (point.lifetime == 0) continue;
    if (point.age >= point.lifetime) {
      point = {};
      continue;
    }
    point.age += kFrameTime;
    // A point that has flashed keeps its place until its lifetime ends, but can't start again.
    if (point.hasFlashed) continue;
    const std::optional<float> score = FlashScore(point.sphere, params);
    // On a tie the later one wins.
    if (score && *score >= best.score) {
      best = {&point, *score};
    } else {
      point = {};
    }
  }
  return best;
}

float FlashingPoints::Update(const FlashParams& params) {
  if (!params.isOn) {
    *this = {};
    return 1;
  }
  const auto [point, score] = Choose(params);
  // Advancing comes before a start, because the point's age already includes this frame.
  flash_.Advance(kFrameTime);
  if (point && flash_.GivesWayTo(score)) {
    point->hasFlashed = true;
    flash_.Start(score, point->age);
  }
  return flash_.Update(params);
}

void FlashingModels::Add(uint32_t model) {
  uint32_t* const free = std::ranges::find(models_, 0u);
  if (free != std::end(models_)) *free = model;
}

FlashingModels::Best FlashingModels::Choose(const FlashParams& params) {
  Best best;
  for (uint32_t& model : models_) {
    if (!model) continue;
    std::optional<float> score;
    // The model that is flashing leaves the list here and lives on in `current_`, so it can't
    // restart its own flash.
    if (model != current_ && ModelIsPlaying(model)) score = FlashScore(BoundsOf(model), params);
    if (score && *score >= best.score) {
      best = {model, *score};
    } else {
      model = 0;
    }
  }
  return best;
}

float FlashingModels::Update(const FlashParams& params) {
  if (!params.isOn) {
    *this = {};
    return 1;
  }
  const auto [model, score] = Choose(params);
  if (model && model != current_ && flash_.GivesWayTo(score)) {
    current_ = model;
    flash_.Start(score, ModelGetTime(model));
  }
  flash_.Advance(kFrameTime);
  const float factor = flash_.Update(params);
  // Once the flash is over, the same model may be added and flash again.
  if (!flash_.IsOn()) current_ = 0;
  return factor;
}

}  // namespace title
