// The player's bonus options and awards, saved with the profile.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

struct OptionsRecord {
  u8 options[14];
  u8 kept;  ///< survives a reset
  u8 reserved;
  u32 awards[2];      ///< award n is bit n % 32 of word n / 32
  u32 seenAwards[2];  ///< as last acknowledged on the awards menu
  u32 counters[10];   ///< progress towards awards
};
static_assert(sizeof(OptionsRecord) == 72);

/// The difficulty that is played: 0, 2 or 4.
int32_t OptGetPlayLevel();

const OptionsRecord& OptGetRecord();
void OptSetRecord(const OptionsRecord& record);

}  // namespace title
