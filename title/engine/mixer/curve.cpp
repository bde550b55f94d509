/*
 * Turns the curves in a bank's tables into points and lets them change a play request.
 * FindEndOfRange settles which stored number stands for the full range, and ReadCurves scales the
 * points with it. Apply reads the control once and uses that one x for all curves of the set,
 * whose values are added to the request or multiplied into it.
 */
#include "title/engine/mixer/curve.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "title/engine/found/guess.h"
#include "title/engine/math/vector.h"
#include "title/engine/mixer/control.h"
#include "title/engine/mixer/play_request.h"
#include "title/engine/mixer/utf_table.h"

namespace title {
namespace {

uint16_t PartAt(const UtfTable& points, uint32_t row, uint32_t column) {
  return static_cast<uint16_t>(points.Number(row, column));
}

// A part of 5000 with an end of 10000 lies halfway from low to high, in x as in y.
Vector<Curve::Point> ReadPoints(const UtfTable& table, Curve::Point low, Curve::Point high, float end) {
  Vector<Curve::Point> points(table.RowCount());
  for (uint32_t row = 0; row < points.size(); ++row) {
    points[row] = {std::fma(high.x - low.x, PartAt(table, row, 0) / end, low.x),
                   std::fma(high.y - low.y, PartAt(table, row, 1) / end, low.y)};
  }
  return points;
}

/// Calls `read` for each curve of a table, with its row and its points.
template <class Read>
void ForEachCurve(std::span<const uint8_t> bytes, const Read& read) {
  const auto table = UtfTable::Open(bytes);
  for (uint32_t row = 0; table && row < table->RowCount(); ++row) {
    const auto points = UtfTable::Open(table->Data(row, 5));
    // Curves without points are dropped here, since At and Range take the first and the last point
    // without asking.
    if (points && points->RowCount()) read(*table, row, *points);
  }
}

}  // namespace

float Curve::At(float x) const {
  // Written this way round so that a NaN also gets the first point's value.
  if (!(x > points.front().x)) return points.front().y;
  if (x >= points.back().x) return points.back().y;
  // x now lies between the ends, so there are at least two points, and the last one is taken when
  // none before it fits. As x is above last.x and not above next->x, the division below is never
  // by zero. From (0, 0) to (1, 2), 0.25 gives 0.5.
  const auto next =
      std::find_if(points.begin() + 1, points.end() - 1, [x](const Point& point) { return x <= point.x; });
  const Point& last = next[-1];
  return std::fma(next->y - last.y, (x - last.x) / (next->x - last.x), last.y);
}

// Keeps only views of the name and the control, so their text must outlive the set.
CurveSet::CurveSet(std::string_view name, std::string_view control, float spread, Vector<Curve> curves)
    : name_(name), control_(control), spread_(spread), curves_(std::move(curves)) {}

// Counts where the curves' last points lie and picks the usual end that occurs most. On a tie the
// earlier in the list wins, so without any curves 65535 is picked.
uint16_t CurveSet::FindEndOfRange(const Vector<std::span<const uint8_t>>& tables) {
  Vector<uint16_t> ends;
  for (const std::span<const uint8_t> table : tables) {
    ForEachCurve(table, [&](const UtfTable&, uint32_t, const UtfTable& points) {
      ends.push_back(PartAt(points, points.RowCount() - 1, 0));
    });
  }
  constexpr std::array<uint16_t, 3> kUsual{65535, 10'000, 1000};
  return Guess("the end of the range of sound curves",
               std::ranges::max(kUsual, {}, [&](uint16_t end) { return std::ranges::count(ends, end); }));
}

Vector<Curve> CurveSet::ReadCurves(std::span<const uint8_t> bytes, uint16_t endOfRange) {
  Vector<Curve> curves;
  ForEachCurve(bytes, [&](const UtfTable& table, uint32_t row, const UtfTable& points) {
    Curve::Point high{table.Float(row, 1), table.Float(row, 3)}, low{table.Float(row, 2), table.Float(row, 4)};
    // A NaN drops just this curve, as the return only leaves the lambda. The clamp takes out
    // infinities, which would become NaN when ReadPoints multiplies them by zero.
    for (float* bound : {&high.x, &high.y, &low.x, &low.y}) {
      constexpr float kFarthest = 1e6f;
      if (std::isnan(*bound)) return;
      *bound = std::clamp(*bound, -kFarthest, kFarthest);
    }
    curves.push_back({static_cast<CurveTarget>(table.Number(row, 0)), ReadPoints(points, low, high, endOfRange)});
  });
  return curves;
}

std::pair<float, float> CurveSet::Range() const {
  if (curves_.empty()) return {};
  std::pair range{curves_[0].points.front().x, curves_[0].points.back().x};
  for (const Curve& curve : curves_) {
    range = {std::min(range.first, curve.points.front().x), std::max(range.second, curve.points.back().x)};
  }
  return range;
}

float CurveSet::ValueAt(CurveTarget target, float x) const {
  const auto curve = std::ranges::find(curves_, target, &Curve::target);
  if (curve != curves_.end()) return curve->At(x);
  return target == CurveTarget::Volume ? 1 : 0;
}

void CurveSet::Apply(PlayRequest& request, float chance) const {
  const Controls none;
  const Controls& controls = request.controls ? *request.controls : none;
  const float x = controls.Read(control_, spread_, chance);

  std::array<float, SoundSettings::kSpeakers> speakers{};  // a later curve replaces an earlier one
  for (const Curve& curve : curves_) {
    const float value = curve.At(x);
    const uint32_t target = static_cast<uint32_t>(curve.target);
    // Unsigned, so a target below the first speaker or send wraps to a huge number and fails the
    // size tests: 1 - 5 is 4294967292.
    const uint32_t speaker = target - static_cast<uint32_t>(CurveTarget::Speaker);
    const uint32_t send = target - static_cast<uint32_t>(CurveTarget::Send);
    if (speaker < speakers.size()) speakers[speaker] = value;
    if (send < request.sends.size()) request.sends[send].Add(value);
    switch (curve.target) {
      case CurveTarget::Volume:
        request.volume.gain *= value;
        break;
      case CurveTarget::Pitch:
        request.pitch.Add(value);
        break;
      case CurveTarget::StartDelay:
        request.startDelay.Add(value);
        break;
      case CurveTarget::LowEdge:
        request.lowCut.Add(value);
        break;
      case CurveTarget::HighEdge:
        // The curve tells where the edge lies, the request how much is cut: 0.75 adds a cut of
        // 0.25.
        request.highCut.Add(1 - value);
        break;
      case CurveTarget::PanAngle:
        request.panAngle.Add(value);
        break;
      case CurveTarget::PanFocus:
        request.panFocus.Add(value);
        break;
      case CurveTarget::Presence:
        // While the control rests, the curve leaves the presence as it is.
        if (request.isStart || controls.HasChanged(control_)) request.presence = request.presence.value_or(0) + value;
        break;
      case CurveTarget::Priority:
        // Added unsigned, so that an overflow wraps instead of being undefined.
        request.priority = static_cast<int32_t>(static_cast<uint32_t>(request.priority) + ToInt(value));
        break;
      default:
        break;
    }
  }
  for (uint32_t i = 0; i < speakers.size(); ++i) request.speakers[i].Add(speakers[i]);
}

}  // namespace title
