// What the players fire. Each has two weapons: slot 0 is the gun, slot 1 the missiles.
#pragma once

#include <cstdint>

namespace title {

/// Task 4.
void Task4Create(uint32_t runMode);

/// Gives the player his weapons.
void Task4Begin(int player);

enum WeaponSlotBit : uint32_t { kGunSlot = 0x1, kMissileSlot = 0x2 };
/// Whether he fires one of these in this frame.
bool Task4IsFiring(int player, uint32_t slots);
/// Fires a missile at every target that can be locked.
void Task4SetSalvo(int player);
/// Adds missiles, as far as there is room. False while others are being loaded.
bool Task4PlayerNotify(int player, int32_t count);

}  // namespace title
