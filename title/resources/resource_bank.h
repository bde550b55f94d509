// The banks of the title's data, counted by their users.
#pragma once

namespace title {

bool ResourceBankInUse(int bank);
void ResourceBankAcquire(int bank);
void ResourceNamesFree();

}  // namespace title
