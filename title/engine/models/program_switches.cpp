/*
 * Keeps the numbered switches from which programs are chosen; unknown numbers, 0 among them, read
 * as 0 and can't be set.
 */
#include "title/engine/models/program_switches.h"

#include "title/engine/render/gfx.h"

namespace title {
namespace {

struct Switch {
  int32_t value = 0;
  bool isLocked = false;
};
Switch switches[kSwitchCount];

bool Exists(int number) { return number > 0 && number < kSwitchCount; }

}  // namespace

void GfxSlotSetWord(int number, int32_t value) {
  if (Exists(number) && !switches[number].isLocked) switches[number].value = value;
}
void GfxSlotSetLocked(int number, int32_t value) {
  if (Exists(number)) switches[number] = {value, true};
}
void GfxSlotSetUnlocked(int number, int32_t value) {
  if (Exists(number)) switches[number] = {value, false};
}

void GfxSlotsReset() {
  for (int i = 1; i < kSwitchCount; ++i) {
    // Goes through GfxSlotSetWord, so locked switches keep their values.
    if (i != kSwitchItem) GfxSlotSetWord(i, i == kSwitchFog || i == kSwitchLight ? 1 : 0);
  }
}
void ProgramSelectReset() {
  // Unlike GfxSlotsReset, this also removes locks and clears fog, light and kSwitchItem.
  for (Switch& each : switches) each = {};
}
int32_t ProgramSwitchGet(int number) { return Exists(number) ? switches[number].value : 0; }

void GfxProgramsDisable() {
  GfxDisable(kGfxVertexProgram);
  GfxDisable(kGfxFragmentProgram);
}

}  // namespace title
