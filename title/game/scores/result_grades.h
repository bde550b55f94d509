// What the grades of a game are given for: at least so much, or less than so many seconds. The rows are those of the
// chart, of the last chart and of an ending; the second of each pair is for two players.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int32_t kGradeCount = 6;
inline const Static<u32[6][kGradeCount]> killGrades{0x820261A8}, chainGrades{0x82026238};
/// Two more rows for the later endings.
inline const Static<s32[8][kGradeCount]> timeGrades{0x820262C8};

}  // namespace title
