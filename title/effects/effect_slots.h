// Where effects live.
#pragma once

namespace title {

void EffectSlotsAlloc();
void EffectSlotsFree();

}  // namespace title
