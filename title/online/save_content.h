// Keeps a player's data on a storage device that he chooses. One request at a time: ask SaveContentIsIdle first.
#pragma once

#include <cstdint>

namespace title {

/// The data must stay until the request is done.
void SaveContentRequestSave(int user, const void* data, uint32_t size, bool isUnasked);

/// `isOwn`: the user's own data, not another player's.
using SaveContentLoaded = void (*)(bool isLoaded, bool isOwn);
/// `offersNew`: creates data for a user who has none, if he wants.
void SaveContentRequestLoad(int user, void* data, uint32_t capacity, SaveContentLoaded done, bool offersNew,
                            bool isUnasked);

/// Only lets the user choose a device.
void SaveContentRequestDevice(int user, uint32_t size);

bool SaveContentIsIdle();

/// For the current request: a second test for what was read, which accepts it when the first one doesn't.
using SaveContentCheck = bool (*)(const void* data, uint32_t size);
void SaveContentSetAltCheck(SaveContentCheck check);

}  // namespace title
