// Some texts, pictures and sprites have another form, which the save can choose.
#pragma once

#include <cstdint>

namespace title {

/// The texts and pictures that were chosen; 0: the usual ones.
int32_t GameRecordGetVariant();
void GameRecordSetVariant(int32_t variant);

/// The bank in bits 16 and up, and the number there: of the form that is to be shown.
uint32_t IdRemap(uint32_t id);

}  // namespace title
