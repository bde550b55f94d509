/*
 * Answers from two fixed bank numbers, 47 and 48, and keeps no state.
 */
#include "title/stageobjects/sdcl_shadow.h"

#include "title/guest.h"

namespace title {

static const Constant<int32_t> kFirstBank{0x8208C8D4, 47}, kSecondBank{0x8208C8D8, 48};

bool SdclIsListedId(int bank) { return bank == kFirstBank || bank == kSecondBank; }

}  // namespace title
