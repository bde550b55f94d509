#include "title/resources/program_selection.h"
#include "title/resources/resource_bank.h"

namespace title {

bool ResourceBankInUse(int) { return true; }
void ResourceBankAcquire(int) {}
void ResourceNamesFree() {}

std::span<const u32> ResourceBankGetTable(int) { return {}; }
const BankModel* ResourceLookup(int32_t) { return nullptr; }
ModelListCache* ResourceGetEntry(int32_t) { return nullptr; }
std::span<const u32> ResourceGetListItemA(int32_t) { return {}; }
std::span<const u32> ResourceGetListItemB(int32_t) { return {}; }

void ResourceSetSelectByName(std::string_view) {}

}  // namespace title
