// The chart of the stages, on which a jet flies from one to the next.
#pragma once

namespace sample {

/// Where its middle is on the screen.
constexpr float kChartY = 212;

}  // namespace sample
