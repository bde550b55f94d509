// The items of the gallery: which of them the player has, and which he hasn't looked at yet.
#pragma once

#include "title/engine/core/guest.h"
#include "title/game/saves/profile.h"

namespace title {

constexpr int kItemCount = 32, kAnyItem = -1;

/// 0: there is no such item.
inline constexpr uint32_t kItemPictures[kItemCount] = {
    0x203CA, 0x203CB, 0x20365, 0x20369, 0x2036A, 0x2036B, 0x203CC, 0x203CD, 0x203CE, 0,       0x203DD,
    0x2036C, 0x203DE, 0x203DA, 0x203D7, 0x202EA, 0x203D1, 0x203D4, 0x203CF, 0x203DC, 0x203DB, 0x203D8,
    0x20367, 0x203D2, 0x203D5, 0x203D0, 0,       0x203D9, 0x20368, 0x203D3, 0x203D6, 0x20366};
/// The node where a panel shows the first one, and the distances to the others.
inline const Constant<const char*> kItemsNode{0x82002340, "n_award_list"};
inline const Constant<float> kItemStep{0x8200233C, 70}, kItemRowStep{0x82026534, 78};

bool UnlockIsSet(const PlayRecord& record, int item);
bool UnlockIsNew(const PlayRecord& record, int item = kAnyItem);
bool UnlockAllSet(const PlayRecord& record);

}  // namespace title
