#include "title/resources/resource_bank.h"

namespace title {

bool ResourceBankInUse(int) { return true; }
void ResourceBankAcquire(int) {}
void ResourceNamesFree() {}

}  // namespace title
