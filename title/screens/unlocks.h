// The items of the gallery: which of them the player has, and which he hasn't looked at yet.
#pragma once

#include "title/online/profile.h"

namespace title {

constexpr int kAnyItem = -1;

bool UnlockIsSet(const PlayRecord& record, int item);
bool UnlockIsNew(const PlayRecord& record, int item = kAnyItem);
bool UnlockAllSet(const PlayRecord& record);

}  // namespace title
