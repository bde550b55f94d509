// Pictures and layouts that differ with the language.
#pragma once

#include <cstdint>

namespace title {

/// The id that stands for `id` in the chosen set of texts and pictures.
uint32_t IdRemap(uint32_t id);

}  // namespace title
