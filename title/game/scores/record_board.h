// Shows the table of records.
#pragma once

#include <cstdint>

namespace title {

/// Task 50, which tells the game's flow when it is done.
void Task50Create(int32_t variant);
/// Reads what the showcase needs in the background.
void RecordBoardPrepare();
bool Task50IsAlive();
void Task50Kill();

}  // namespace title
