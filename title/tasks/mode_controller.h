// Leads the title from mode to mode: loading, front screens, play, and the notice of an error.
#pragma once

#include "title/guest.h"

namespace title {

struct ModeTableEntry {
  Fn<void()> enter;  ///< null: nothing happens in this mode
  u32 reserved[3];
};
extern const Static<ModeTableEntry[17]> modeTable;

void ModeTaskCreate();

}  // namespace title
