// The banks of the title's data: models with their textures. They are counted by their users, and loaded in the
// background one after the other. A bank whose files are missing or damaged stays empty, and the log names them.
//
// A resource id names a bank in its high half and a model of that bank in its low half.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/models/model_bank.h"

namespace title {

constexpr int kResourceBankCount = 49;
constexpr int32_t kNoResource = -1;

/// The names of the banks' files.
inline const Static<Ptr<const char>[kResourceBankCount]> resourceBankNames { 0x82537358 };

/// Before any bank is loaded.
void ResourceBanksInit();

// Other numbers than those of the banks are ignored, and in no state.

/// The first user's call starts to load the bank.
void ResourceBankAcquire(int bank);
/// The last user's call frees it.
void ResourceBankUnref(int bank);
/// Acquires the bank, and waits until it is loaded if this is the first user. False: it can't be loaded, and isn't
/// acquired.
bool ResourceBankLoadNow(int bank);
/// Loads each file in one go instead of over several frames.
void ResourceBankSetLoadAtOnce(bool on);
/// Reads its files in the background, so that ResourceBankLoadNow doesn't wait for them.
void ResourceBankReadAhead(int bank);

bool ResourceBankInUse(int bank);
constexpr int kAnyBank = -1;
/// Whether it is in use, but not ready.
bool ResourceBankIsLoading(int bank);
bool ResourceBankNotReady(int bank);
/// Whether its files are missing or damaged.
bool ResourceBankHasFailed(int bank);

// Models are found by their names in a list that is loaded first. Banks may hold others, which have no id. A game whose
// list isn't found has the names of the banks that are loaded.

bool ResourceNamesIsLoading();
void ResourceNamesFree();
/// Changes when there are new names.
uint32_t ResourceNamesVersion();
/// kNoResource: there is no such model.
int32_t ResourceFindNamed(const char* name);

// Null, or empty, while there is no such model or its bank isn't loaded.

/// The textures of a bank, by the numbers that its materials name.
std::span<const u32> ResourceBankGetTable(int bank);

const BankModel* ResourceLookup(int32_t id);
/// The sphere around a model.
const Sphere* ResourceGetParams(int32_t id);
const Material* ResourceGetMaterial(int32_t id, uint32_t material);
ModelListCache* ResourceGetEntry(int32_t id);
/// The vertex buffers of a model's parts.
std::span<const u32> ResourceGetListItemA(int32_t id);
/// The index buffers of a model's parts.
std::span<const u32> ResourceGetListItemB(int32_t id);

// The engine offers these as well; this game doesn't ask what a bank has.

/// How many models, with those that have no id.
int ResourceBankGetCount(int bank);
/// Also of models that the list of names lacks.
const char* ResourceGetName(int32_t id);

}  // namespace title
