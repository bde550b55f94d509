#include "title/pending/stand_in_models.h"
#include "title/resources/program_selection.h"
#include "title/resources/resource_bank.h"

namespace title {

bool ResourceBankInUse(int) { return true; }
void ResourceBanksInit() {}
void ResourceBankAcquire(int) {}
void ResourceBankUnref(int) {}
bool ResourceBankIsLoading(int) { return false; }
void ResourceBankSetLoadAtOnce(bool) {}
bool ResourceNamesIsLoading() { return false; }
void ResourceNamesFree() {}

std::map<int32_t, StandInModel> standInModels;

const BankModel* ResourceLookup(int32_t id) { return standInModels.contains(id) ? standInModels[id].model : nullptr; }
ModelListCache* ResourceGetEntry(int32_t id) { return standInModels.contains(id) ? standInModels[id].lists : nullptr; }
std::span<const u32> ResourceBankGetTable(int) { return {}; }
std::span<const u32> ResourceGetListItemA(int32_t id) { return {&standInModels[id].vertexBuffer, 1}; }
std::span<const u32> ResourceGetListItemB(int32_t id) { return {&standInModels[id].indexBuffer, 1}; }

void ResourceSetSelectByName(std::string_view) {}

}  // namespace title
