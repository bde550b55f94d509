// The data file of a resource bank.
#pragma once

#include "title/engine/core/containers.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/models/model_bank.h"

namespace title {

/// Turns the file of a model bank into records. False when it is damaged.
bool ResourceBankBuild(LoadedFile& file);

/// A copy in a block of its own, without the vertices and indices: drawing needs them only in the renderer's buffers.
UniquePtr<BankDataHeader> BankDataCompact(BankDataHeader& bank);

}  // namespace title
