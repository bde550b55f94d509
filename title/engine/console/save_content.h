// Keeps a player's data on a storage device that he chooses. One request at a time: ask SaveContentIsIdle first.
#pragma once

#include <cstdint>

namespace title {

// `isUnasked`: a save that is still as the title last read or wrote it is replaced without a question.

/// The data must stay until the request is done, and are saved as they are when the writing starts.
void SaveContentRequestSave(int user, const void* data, uint32_t size, bool isUnasked);

/// `isOwn`: the user's own data, not another player's.
using SaveContentLoaded = void (*)(bool isLoaded, bool isOwn);
/// `data` changes only when something was loaded, right before `done` is called. `offersNew`: saves `data` for a user
/// who has nothing to load, if he wants.
void SaveContentRequestLoad(int user, void* data, uint32_t capacity, SaveContentLoaded done, bool offersNew,
                            bool isUnasked);

/// Only lets the user choose a device.
void SaveContentRequestDevice(int user, uint32_t size);

bool SaveContentIsIdle();

/// While a load tells that it is done: keeps a part that the title can't use in a file beside the save, which the title
/// will replace. When that fails it returns false, and the title asks before it replaces the save.
bool SaveContentKeepAside(const void* data, uint32_t size);

}  // namespace title
