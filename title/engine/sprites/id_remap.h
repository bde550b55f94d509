// Some pictures and sprites have another form, which the save can choose.
#pragma once

#include <cstdint>

namespace title {

/// The bank in bits 16 and up, and the number there: of the form that is to be shown.
uint32_t IdRemap(uint32_t id);

}  // namespace title
