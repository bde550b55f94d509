// Models of the bank that the shots are in.
#pragma once

#include <cstdint>

namespace sample {

constexpr int32_t kSentinelModel = 0x160014, kSentinelBeamModel = 0x160015;

}  // namespace sample
