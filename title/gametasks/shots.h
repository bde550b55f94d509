// All shots that fly.
#pragma once

#include <cstdint>

namespace title {

/// Task 22.
void Task22Create(uint32_t runMode);

enum ShotKindFlag : uint32_t {
  kShotHasFlash = 0x1,
  kShotHasSmoke = 0x20,  ///< when it has no flash
};
/// The ShotKindFlag bits of a kind. Numbers that no kind has count as the nearest one.
uint32_t Task22GetKindWord52(int32_t kind);

}  // namespace title
