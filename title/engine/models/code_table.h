// Codes of the renderer by the numbers that models have for them.
#pragma once

#include <array>
#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

template <size_t N>
class CodeTable {
 public:
  CodeTable(DataAddress address, const std::array<u32, N>& codes) : codes_(address, codes) {}

  /// 0 for other numbers.
  uint32_t operator[](uint32_t number) const { return number < N ? +codes_->at(number) : 0; }

 private:
  const Constant<std::array<u32, N>> codes_;
};

}  // namespace title
