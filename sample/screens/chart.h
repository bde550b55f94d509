// The chart of the stages, on which a jet flies from one to the next.
#pragma once

#include <cstdint>

namespace sample {

/// Where its middle is on the screen.
constexpr float kChartY = 212;

/// Of its stages, in the order of the route.
constexpr int kChartStages = 10;
struct ChartPoint {
  float x, y;
};
ChartPoint PlaceOnChart(int stage);

/// A picture of an aircraft from above, on its way to the right. It is 48 pixels wide, and so far from the left edge.
int32_t SmallJet(int bank, int aircraft, float scale = 1, float left = 0);

}  // namespace sample
