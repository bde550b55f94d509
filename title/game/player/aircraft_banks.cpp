/*
 * Keeps the references to the aircraft's resource banks in step with what the players have chosen,
 * going through one table of fifteen banks. Each call that changes something names the banks that
 * fit, and a shared loop applies one acquire or unref to them and notes it in
 * gameState.changedBanks. That flag keeps a repeated call from counting a reference twice, so
 * dropping and restoring, and acquiring and releasing, stay balanced.
 */
#include "title/game/player/aircraft_banks.h"

#include <algorithm>

#include "title/engine/models/resource_bank.h"
#include "title/engine/world/player_flight.h"
#include "title/game/actors/actor_kinds.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state_record.h"

namespace title {
namespace {

constexpr int kAllColors = -1;

struct AircraftBank {
  int bank;
  int aircraft;
  int variant;  ///< the colors; kAllColors: the aircraft itself

  bool IsColors() const { return variant != kAllColors; }
  bool IsOf(int player) const {
    const int32_t choice = PlayerGetAircraftChoice(player), colors = PlayerGetVariantChoice(player);
    // An aircraft's own bank fits with any colors: choice 1 with colors 2 matches banks 10 and 13
    // here.
    if (aircraft == choice && (!IsColors() || variant == colors)) return true;
    // Some games have them in another order.
    return ActorKindUsesBank(PlayerAircraftParamOf(choice), PlayerVariantWordOf(colors), bank);
  }
  bool IsChosen() const { return IsOf(kCurrentPlayer) || (GameStateTestFlag23() && IsOf(1 - PlayerGetIndex())); }
};

constexpr AircraftBank kBanks[kAircraftBankCount] = {
    {5, 0, kAllColors},  {6, 0, 0},  {7, 0, 1},  {8, 0, 2},  {9, 0, 3},   //
    {10, 1, kAllColors}, {11, 1, 0}, {12, 1, 1}, {13, 1, 2}, {14, 1, 3},  //
    {15, 2, kAllColors}, {16, 2, 0}, {17, 2, 1}, {18, 2, 2}, {19, 2, 3},
};

/// Changes those banks that fit and aren't changed yet, or undoes the change.
template <class Fits>
void Change(bool change, void (*apply)(int bank), Fits fits) {
  for (int i = 0; i < kAircraftBankCount; ++i) {
    // The flag means a change from the start: for colors that they were acquired, for an aircraft
    // that it was given up. Hence the two kinds are acquired with opposite values.
    if (gameState.changedBanks[i] == change || !fits(kBanks[i])) continue;
    apply(kBanks[i].bank);
    gameState.changedBanks[i] = change;
  }
}

}  // namespace

void AircraftBanksAcquire() {
  Change(true, ResourceBankAcquire, [](const AircraftBank& bank) { return bank.IsColors() && bank.IsChosen(); });
  Change(false, ResourceBankAcquire, [](const AircraftBank& bank) { return !bank.IsColors() && bank.IsChosen(); });
}
void AircraftBanksDropOthers() {
  Change(true, ResourceBankUnref, [](const AircraftBank& bank) { return !bank.IsColors() && !bank.IsChosen(); });
}
void AircraftBanksRelease() {
  Change(false, ResourceBankUnref, [](const AircraftBank& bank) { return bank.IsColors(); });
}
void AircraftBanksRestoreOthers() {
  Change(false, ResourceBankAcquire, [](const AircraftBank& bank) { return !bank.IsColors(); });
}

bool AircraftBanksAreLoading() {
  return std::ranges::any_of(kBanks, [](const AircraftBank& bank) { return ResourceBankIsLoading(bank.bank); });
}

}  // namespace title
