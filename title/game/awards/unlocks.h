// The items of the gallery: which of them the player has, and which he hasn't looked at yet.
#pragma once

#include "title/engine/core/guest.h"
#include "title/game/saves/profile.h"

namespace title {

constexpr int kItemCount = 32, kAnyItem = -1;

/// The node where a panel shows the first one, and the distances to the others.
inline const Constant<const char*> kItemsNode{0x82002340, "n_award_list"};
inline const Constant<float> kItemStep{0x8200233C, 70}, kItemRowStep{0x82026534, 78};

bool UnlockIsSet(const PlayRecord& record, int item);
bool UnlockIsNew(const PlayRecord& record, int item = kAnyItem);
bool UnlockAllSet(const PlayRecord& record);

}  // namespace title
