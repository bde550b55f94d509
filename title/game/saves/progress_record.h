// What the player has reached, saved with the profile.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

struct ProgressRecord {
  u32 checksum;  ///< of what follows
  u32 version;
  u8 reserved8[2];
  u8 hasDemoSound;
  u8 reserved11;
  u8 variant;  ///< for GameRecordSetVariant
  u8 reserved13;
  u8 mode;  ///< 0 to 2
  u8 hasVibration;
  u8 reserved16[8];
  u8 skipsPressStart;
  u8 firstPlayer;
  u8 reserved26[14];
};
static_assert(sizeof(ProgressRecord) == 40);

/// A new player's.
ProgressRecord ProgressReset();
bool ProgressVerify(const ProgressRecord& record);

void ProgressResetLive();
/// Takes over a record.
void ProgressLoad(const ProgressRecord& record);
ProgressRecord ProgressCopyOut();

struct ProgressSettings {
  bool hasVibration;  ///< in a game
};
ProgressSettings ProgressCopyWords();
bool ProgressGetFlag24();
int32_t ProgressGetByte25();  ///< the player who starts, 0 or 1
bool ProgressGetFlagE();      ///< whether the title shows itself with sound

}  // namespace title
