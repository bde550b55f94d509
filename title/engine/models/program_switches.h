// Switches by which drawing code chooses among the variants of a program.
#pragma once

#include <cstdint>

namespace title {

enum ProgramSwitch : int {
  kSwitchVertexColors = 1,
  kSwitchFog = 2,
  kSwitchVariant = 3,
  kSwitchLight = 4,
  kSwitchItem = 5,          ///< set around a whole model; no reset changes it
  kSwitchFirstTexture = 6,  ///< of four; 1: it darkens, 2: it adds, 3: it covers
  kSwitchCubeTexture = 10,
  kSwitchGeneratedTexture = 11,  ///< the texture that has no coordinates of its own, counted from 1
  kSwitchFifthTexture = 12,
  kSwitchShadow = 13,
  kSwitchSixthTexture = 14,
  kSwitchBlending = 15,     ///< 1: with matrices, by the weights of a vertex; 2: with the vertices of a second model
  kSwitchFirstRelief = 16,  ///< of four, for built-in programs: the texture is relief or gloss, not colors
};

constexpr int kSwitchCount = 20;  ///< with number 0, which none has

/// Does nothing while the switch is locked.
void GfxSlotSetWord(int number, int32_t value);
/// Sets the switch for all that is drawn until it is unlocked.
void GfxSlotSetLocked(int number, int32_t value);
void GfxSlotSetUnlocked(int number, int32_t value);
/// Gives all but locked switches and kSwitchItem their defaults.
void GfxSlotsReset();
/// Sets all to 0 and unlocks them.
void ProgramSelectReset();
/// 0 for a number that no switch has.
int32_t ProgramSwitchGet(int number);

/// From now on nothing is drawn by programs, until the next are selected.
void GfxProgramsDisable();

}  // namespace title
