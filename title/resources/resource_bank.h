// The banks of the title's data, counted by their users.
//
// A resource id names a bank in its high half and a model of that bank in its low half.
#pragma once

#include <cstdint>
#include <span>

#include "title/resources/model_bank.h"

namespace title {

constexpr int32_t kNoResource = -1;

void ResourceBanksInit();

bool ResourceBankInUse(int bank);
void ResourceBankAcquire(int bank);
void ResourceBankUnref(int bank);
constexpr int kAnyBank = -1;
/// Whether it is in use, but not ready.
bool ResourceBankIsLoading(int bank);
bool ResourceBankNotReady(int bank);
/// Loads each file in one go instead of over several frames.
void ResourceBankSetLoadAtOnce(bool on);

bool ResourceNamesIsLoading();
void ResourceNamesFree();

// Null, or empty, while there is no such model or its bank isn't loaded.

/// The textures of a bank, by the numbers that its materials name.
std::span<const u32> ResourceBankGetTable(int bank);

const BankModel* ResourceLookup(int32_t id);
ModelListCache* ResourceGetEntry(int32_t id);
/// The vertex buffers of a model's parts.
std::span<const u32> ResourceGetListItemA(int32_t id);
/// The index buffers of a model's parts.
std::span<const u32> ResourceGetListItemB(int32_t id);

}  // namespace title
