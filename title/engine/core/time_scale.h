// The rate at which the game's time runs. What moves by itself scales its steps by it.
#pragma once

namespace title {

/// 0 before the first update pass, then 1 until another rate is set.
float TimeScaleGet();
/// Holds from the next update pass on.
void TimeScaleSet(float rate);

void TimeScaleCreateTask();

}  // namespace title
