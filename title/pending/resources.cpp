#include "title/resources/resource_bank.h"

#include <algorithm>
#include <cstdint>

namespace title {

static int32_t users[49];

bool ResourceBankInUse(int bank) { return users[bank] > 0; }
void ResourceBankAcquire(int bank) { ++users[bank]; }
void ResourceBankUnref(int bank) { users[bank] = std::max(users[bank] - 1, 0); }
void ResourceNamesFree() {}

bool ResourceBankIsLoading(int) { return false; }
bool ResourceBankNotReady(int) { return false; }
void ResourceBankSetLoadAtOnce(bool) {}

}  // namespace title
