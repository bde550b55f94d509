// How flashes dazzle. Of what may flash, the largest on the screen starts a flash: the picture gets the flash level,
// and then goes back to normal; meanwhile the eye gets used to it.
#pragma once

#include <optional>

#include "title/engine/lighting/environment.h"
#include "title/engine/math/shapes.h"

namespace title {

/// The eye gets used to light by ever smaller steps: by powers of this number.
inline const Constant<double> kApproachBase{0x8201E118, 2.718281828459045};

/// The course of one flash at a time.
class Flash {
 public:
  /// Another one takes its place if it isn't smaller, or if this one is past its brightest part.
  bool GivesWayTo(float score) const { return score >= peak_ || factor_ <= 1; }
  /// `age`: seconds since it began.
  void Start(float score, float age);
  void Advance(float seconds) { age_ += seconds; }
  /// What the picture's brightness is multiplied by.
  float Update(const FlashParams& params);
  void Stop();
  bool IsOn() const { return isOn_; }

 private:
  bool isOn_ = false;
  float peak_ = 0;  ///< the flash's score
  float age_ = 0;
  float factor_ = 1;
};

/// Points that flash once.
class FlashingPoints {
 public:
  void Add(const Sphere& sphere, float seconds);
  float Update(const FlashParams& params);

 private:
  struct Point {
    Sphere sphere;
    float lifetime = 0;  ///< seconds; 0: the place is free
    float age = 0;
    bool hasFlashed = false;
  };
  struct Best {
    Point* point = nullptr;
    float score = 0;
  };
  Best Choose(const FlashParams& params);

  Point points_[16];
  Flash flash_;
};

/// Models that flash as long as they play.
class FlashingModels {
 public:
  void Add(uint32_t model);
  float Update(const FlashParams& params);

 private:
  struct Best {
    uint32_t model = 0;
    float score = 0;
  };
  Best Choose(const FlashParams& params);

  uint32_t models_[4]{};
  uint32_t current_ = 0;
  Flash flash_;
};

/// How much of the current view's picture a sphere covers, from 0 at the lower bound to 1 at the upper one. Nothing
/// when it is less, or can't be seen.
std::optional<float> FlashScore(const Sphere& sphere, const FlashParams& params);

}  // namespace title
