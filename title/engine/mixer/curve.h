// Curves that bend the settings of a sound as its player turns a control: the pitch of an engine with its speed.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <utility>

#include "title/engine/core/containers.h"

namespace title {

struct PlayRequest;

/// What a curve drives, as banks number it. From `Speaker` and `Send` on there is one number for each.
enum class CurveTarget : uint8_t {
  Volume = 0,  ///< multiplies; all others add
  Pitch = 1,
  StartDelay = 2,
  LowEdge = 3,  ///< of the spectrum that is heard
  HighEdge = 4,
  Speaker = 5,
  Send = 13,
  PanAngle = 21,
  PanFocus = 22,
  Presence = 23,
  Priority = 24,
};

/// Straight lines from point to point.
struct Curve {
  struct Point {
    float x, y;
  };
  CurveTarget target;
  Vector<Point> points;  ///< at least one; x rises

  float At(float x) const;
};

/// Curves over one control.
class CurveSet {
 public:
  /// `spread`: how far off the control the curves are read, at random.
  CurveSet(std::string_view name, std::string_view control, float spread, Vector<Curve> curves);
  /// Points are stored as parts of the range that their curve covers. This is the number that stands for its end in
  /// these tables of a bank: most curves end there.
  static uint16_t FindEndOfRange(const Vector<std::span<const uint8_t>>& tables);
  /// Reads the curves from such a table. Damaged ones are left out.
  static Vector<Curve> ReadCurves(std::span<const uint8_t> bytes, uint16_t endOfRange);

  std::string_view Name() const { return name_; }
  std::string_view Control() const { return control_; }

  /// The values of the control between which the curves change anything.
  std::pair<float, float> Range() const;
  /// The first curve for a target counts. Without one, it is the value that changes nothing.
  float ValueAt(CurveTarget target, float x) const;

  /// `chance`, from 0 to 1, tells where in the spread the control is read. It is drawn when the sound starts, and stays
  /// while it sounds.
  void Apply(PlayRequest& request, float chance) const;

 private:
  std::string_view name_, control_;
  float spread_;
  Vector<Curve> curves_;
};

}  // namespace title
