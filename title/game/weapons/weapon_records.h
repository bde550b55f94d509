// The players' weapons as their own modules share them: slots, what is loaded in them, and how they fire.
#pragma once

#include <cstdint>

#include "title/engine/sound/sounds.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {

constexpr int kWeaponSlots = 2;
constexpr int32_t kUnlimitedAmmo = 1000;  ///< for magazines and reserves
constexpr int32_t kAmmoReturnDelay = 24;  ///< frames

enum class WeaponAim : int32_t {
  Point = 0,  ///< at what the player aims at
  Ahead = 2,  ///< where the aircraft heads
};

struct WeaponKind {
  s32 magazine, reserve;
  s32 reloadDelay, switchDelay;  ///< frames
  f32 cooldown;                  ///< seconds between two shots
  f32 scatter;
  s32 handler;  ///< the number of a routine of the title: those with the same one fire alike
  Big<WeaponAim> aim;
};
static_assert(sizeof(WeaponKind) == 32);

struct WeaponSounds {
  u32 unused0;
  u32 comesBack;  ///< not a sound: whether ammunition comes back by itself
  Big<Sound> fire, addAmmo;
};
static_assert(sizeof(WeaponSounds) == 16);

constexpr int kWeaponKindCount = 3;
inline const Static<WeaponKind[kWeaponKindCount]> weaponKinds{0x82524270};
inline const Static<WeaponSounds[kWeaponKindCount]> weaponSounds{0x825242D0};

/// How the screen shows what is left.
struct WeaponDisplay {
  f32 unitStep, tenStep;  ///< from one icon to the next
  f32 x, y;               ///< the first icon's lower left corner
  s32 unitImage, tenImage;
  s32 shotEffect;  ///< a layout; -1, as for the images: none
};
static_assert(sizeof(WeaponDisplay) == 28);
inline const Static<WeaponDisplay[kWeaponKindCount]> weaponDisplays{0x82524300};

struct WeaponEntry {
  int32_t kind;
  int32_t ammo;     ///< ready to fire
  int32_t reserve;  ///< that may still be added
  int32_t side;     ///< the next missile's: -1 or 1

  const WeaponKind& Kind() const { return weaponKinds[kind]; }
  const WeaponSounds& Sounds() const { return weaponSounds[kind]; }
};

struct WeaponSlot {
  int32_t player, index;
  bool fires;  ///< in this frame
  float cooldown;
  bool wantsFreshPress;  ///< a button that is held doesn't count yet
  int32_t entryCount, entryIndex;
  WeaponEntry entries[4];
  int32_t switchDelay, reloadDelay;
  int32_t returnDelay;  ///< until ammunition comes back; -1: it doesn't
  bool ammoAdded, entryChanged;
  Sprite shotEffect, unlimitedSign;
  int32_t target;  ///< of the last shot
  bool salvo;      ///< fires at all targets at once
  bool loopPlays;
  int32_t cueDelay;  ///< shots until the next message

  WeaponEntry& Current() { return entries[entryIndex]; }
  const WeaponEntry& Current() const { return entries[entryIndex]; }
};

/// Null without the task, and for a player without weapons.
WeaponSlot* Task4GetSlot(int player, int slot);
/// Fills the magazine when `count` is below 0.
bool Task4SlotAddAmmo(WeaponSlot& slot, int32_t count);
bool Task4SlotCanFire(const WeaponSlot& slot);

// Once for each frame, by the kind's handler.
void Task4RapidHandler(WeaponSlot& slot);
void Task4LockHandler(WeaponSlot& slot);

// What the screen shows of the missiles. The update runs after those of both slots.
void Task4HudUpdate(WeaponSlot& slot);
void Task4HudDraw(WeaponSlot& slot);

}  // namespace title
