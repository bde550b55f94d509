// The banks of the title's data, counted by their users.
#pragma once

namespace title {

bool ResourceBankInUse(int bank);
void ResourceBankAcquire(int bank);
void ResourceNamesFree();

constexpr int kAnyBank = -1;
/// Whether it is in use, but not ready.
bool ResourceBankIsLoading(int bank);
bool ResourceBankNotReady(int bank);
void ResourceBankUnref(int bank);
/// Loads each file in one go instead of over several frames.
void ResourceBankSetLoadAtOnce(bool on);

}  // namespace title
