/*
 * Keeps two weapon slots for each of two players and runs them as a stage task. Task4Create makes
 * the task and Task4Begin arms one player; until then his record is inactive and the queries
 * answer null or false. In a frame, both slots of an armed player count down their delays, call
 * the routine of their current kind and then get returning ammunition. The display of the missiles
 * is updated after that, from the state the slots have just reached. Refilling and firing share
 * the slot's delays, so a slot that is being loaded can't fire.
 */
#include "title/game/weapons/weapon_slots.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/player.h"
#include "title/game/weapons/shots.h"
#include "title/game/weapons/weapon_records.h"

namespace title {
namespace {

constexpr int kPlayers = 2;
// Indexed by slot, with values that index weaponKinds: slot 0 starts with kind 1, slot 1 with kind
// 2.
constexpr int32_t kDefaultKinds[kWeaponSlots] = {1, 2};

struct PlayerWeapons {
  bool active;
  WeaponSlot slots[kWeaponSlots];
};
struct WeaponsWork {
  PlayerWeapons players[kPlayers];
};

// Task4Begin doesn't come through here, since it has to reach a record that isn't active yet.
PlayerWeapons* WeaponsOf(int player) {
  if (player < 0 || player >= kPlayers) return nullptr;
  auto* const work = TaskFindWork<WeaponsWork>(TaskId::Weapons);
  return work && work->players[player].active ? &work->players[player] : nullptr;
}

// A reserve of exactly kUnlimitedAmmo isn't reduced by Task4SlotAddAmmo, so such an entry can be
// refilled without end.
WeaponEntry FullEntry(int32_t kind) {
  return {.kind = kind, .ammo = weaponKinds[kind].magazine, .reserve = kUnlimitedAmmo, .side = -1};
}

void NextEntry(WeaponSlot& slot) {
  // Needs an entryCount of at least 1. With the single entry that Task4Begin sets up, the index
  // stays 0.
  slot.entryIndex = (slot.entryIndex + 1) % slot.entryCount;
  slot.entryChanged = true;
  slot.switchDelay = slot.Current().Kind().switchDelay;
  if (slot.Current().ammo < 1) Task4SlotAddAmmo(slot, 0);
}

/// The first weapon is the gun, the second one fires missiles.
void CallHandler(WeaponSlot& slot) {
  // Compares routine numbers, not kinds, so another kind with the same number fires alike. If
  // neither matches, the slot does nothing in this frame.
  const int32_t handler = slot.Current().Kind().handler;
  if (handler == weaponKinds[1].handler) return Task4RapidHandler(slot);
  if (handler == weaponKinds[2].handler) return Task4LockHandler(slot);
}

void SlotUpdate(WeaponSlot& slot) {
  // The comparison yields 1 or 0, so the counter stops at 0, and a returnDelay of -1 stays -1.
  slot.switchDelay -= slot.switchDelay > 0;
  slot.reloadDelay -= slot.reloadDelay > 0;
  if (PlayerControlsActive() && !PlayerIsSpecialMode() && !OptIsByte3Eq2()) slot.returnDelay -= slot.returnDelay > 0;
  if (slot.cooldown > 0) {
    // In the special mode the gun's cooldown shrinks by the time scale instead of 1, so a scale
    // below 1 makes it fire more slowly. Missiles keep the normal pace.
    slot.cooldown -= slot.index == 0 && PlayerIsSpecialMode() ? Task22SetGetPlayerTimeScale() : 1;
  }

  // Runs after the countdown, so a delay of 1 from the last frame is already 0 for
  // Task4SlotCanFire.
  CallHandler(slot);

  if (slot.Current().Sounds().comesBack && !OptIsByte3Eq1() && slot.returnDelay == 0) {
    Task4SlotAddAmmo(slot, 1);
    // Restarted even when nothing was added, for example with a full magazine; the next try comes
    // a whole delay later.
    slot.returnDelay = kAmmoReturnDelay;
  }
  const WeaponEntry& entry = slot.Current();
  // A slot stays with its default kind even when that is empty; another kind is left once magazine
  // and reserve are both used up.
  if (entry.kind != kDefaultKinds[slot.index] && entry.ammo < 1 && entry.reserve < 1) NextEntry(slot);
}

void Release(PlayerWeapons& weapons) {
  for (WeaponSlot& slot : weapons.slots) {
    // Has to come before the record is cleared, which forgets both the sound and that it plays.
    if (slot.loopPlays) SndStop(slot.Current().Sounds().fire);
  }
  weapons = {};
}

void Update(WeaponsWork* work) {
  for (PlayerWeapons& weapons : work->players) {
    if (!weapons.active) continue;
    for (WeaponSlot& slot : weapons.slots) SlotUpdate(slot);
    Task4HudUpdate(weapons.slots[1]);
  }
}

void Draw(WeaponsWork* work) {
  for (PlayerWeapons& weapons : work->players) {
    if (weapons.active && PlayerIsCurrent(weapons.slots[1].player)) Task4HudDraw(weapons.slots[1]);
  }
}

void Destroy(WeaponsWork* work) {
  for (PlayerWeapons& weapons : work->players) {
    if (weapons.active) Release(weapons);
  }
}

}  // namespace

bool Task4SlotAddAmmo(WeaponSlot& slot, int32_t count) {
  WeaponEntry& entry = slot.Current();
  if (slot.reloadDelay >= 1 || entry.reserve <= 0) return false;
  const int32_t room = std::min<int32_t>(entry.Kind().magazine, kUnlimitedAmmo) - entry.ammo;
  if (room <= 0) return false;

  SndPlay(entry.Sounds().addAmmo);
  slot.ammoAdded = true;
  // With a magazine of 10, 8 loaded, 60 in reserve and a count of 4, room is 2, so 2 are added and
  // 58 remain.
  const int32_t added = std::min({count < 0 ? room : count, room, entry.reserve});
  entry.ammo += added;
  if (entry.reserve != kUnlimitedAmmo) entry.reserve -= added;
  slot.reloadDelay = entry.Kind().reloadDelay;
  return true;
}

bool Task4SlotCanFire(const WeaponSlot& slot) {
  if (!PlayerControlsActive()) return false;
  // The special mode, a salvo and OptIsByte3Eq2 stand in for ammunition, but not for the delays.
  // The cooldown isn't looked at here.
  const bool isLoaded = slot.Current().ammo >= 1 || PlayerIsSpecialMode() || slot.salvo || OptIsByte3Eq2();
  return isLoaded && slot.switchDelay <= 0 && slot.reloadDelay <= 0;
}

WeaponSlot* Task4GetSlot(int player, int slot) {
  PlayerWeapons* const weapons = WeaponsOf(player);
  return weapons && slot >= 0 && slot < kWeaponSlots ? &weapons->slots[slot] : nullptr;
}

void Task4Create(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById<WeaponsWork>(TaskId::Weapons, TaskClass::Stage,
                                                       {.update = Update, .destroy = Destroy, .draw = Draw});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
}

void Task4Begin(int player) {
  auto* const work = TaskFindWork<WeaponsWork>(TaskId::Weapons);
  if (!work || player < 0 || player >= kPlayers) return;
  PlayerWeapons& weapons = work->players[player];
  // Makes a second call start afresh: delays, cooldown and salvo go back to zero.
  Release(weapons);
  weapons.active = true;
  for (int i = 0; i < kWeaponSlots; ++i) {
    WeaponSlot& slot = weapons.slots[i];
    slot.player = player;
    slot.index = i;
    slot.entryCount = 1;
    slot.entries[0] = FullEntry(kDefaultKinds[i]);
    slot.target = kNoTarget;
    // A button already held when the weapons arrive has to be released first.
    slot.wantsFreshPress = true;
  }
}

bool Task4IsFiring(int player, uint32_t slots) {
  const PlayerWeapons* const weapons = WeaponsOf(player);
  return weapons &&
         ((slots & kGunSlot && weapons->slots[0].fires) || (slots & kMissileSlot && weapons->slots[1].fires));
}

void Task4SetSalvo(int player) {
  if (WeaponSlot* const slot = Task4GetSlot(player, 1)) slot->salvo = true;
}

bool Task4PlayerNotify(int player, int32_t count) {
  WeaponSlot* const slot = Task4GetSlot(player, 1);
  return slot && Task4SlotAddAmmo(*slot, count);
}

}  // namespace title
