#include "title/pending/stand_in_models.h"
#include "title/resources/program_selection.h"
#include "title/resources/resource_bank.h"

#include <algorithm>
#include <cstdint>

namespace title {

static int32_t users[49];

bool ResourceBankInUse(int bank) { return users[bank] > 0; }
void ResourceBankAcquire(int bank) { ++users[bank]; }
void ResourceBankUnref(int bank) { users[bank] = std::max(users[bank] - 1, 0); }
void ResourceBanksInit() {}
bool ResourceNamesIsLoading() { return false; }
void ResourceNamesFree() {}

bool ResourceBankIsLoading(int) { return false; }
bool ResourceBankNotReady(int) { return false; }
void ResourceBankSetLoadAtOnce(bool) {}
std::map<int32_t, StandInModel> standInModels;

const BankModel* ResourceLookup(int32_t id) { return standInModels.contains(id) ? standInModels[id].model : nullptr; }
ModelListCache* ResourceGetEntry(int32_t id) { return standInModels.contains(id) ? standInModels[id].lists : nullptr; }
std::span<const u32> ResourceBankGetTable(int) { return {}; }
std::span<const u32> ResourceGetListItemA(int32_t id) { return {&standInModels[id].vertexBuffer, 1}; }
std::span<const u32> ResourceGetListItemB(int32_t id) { return {&standInModels[id].indexBuffer, 1}; }

void ProgramSelectReset() {}
void ResourceSetsBuild() {}
void ResourceSetSelectByName(std::string_view) {}

}  // namespace title
