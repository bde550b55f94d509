/*
 * Keeps pointers to two flight records and the number of the current player, and reads the
 * getters' answers out of them. PlayersSetFlights stores addresses, so both records must outlive
 * their use here, and changes to them show at once. Until it is called, both players share one
 * empty record.
 */
#include "title/engine/world/player_flight.h"

#include <algorithm>

namespace title {
namespace {

const PlayerFlight kNobody{};
const PlayerFlight* flights[2] = {&kNobody, &kNobody};
int currentPlayer = kCurrentPlayer;  ///< which stands for none here

const PlayerFlight& Find(int player) {
  // Only -1 means the current player; other numbers are clamped, so 5 reads player 1 and -2 reads
  // player 0.
  return *flights[player == kCurrentPlayer ? PlayerGetIndex() : std::clamp(player, 0, 1)];
}
const PlayerFlight& Current() { return Find(kCurrentPlayer); }

}  // namespace

void PlayersSetFlights(const PlayerFlight& first, const PlayerFlight& second, int current) {
  flights[0] = &first;
  flights[1] = &second;
  currentPlayer = current;
}

// Without a current player, -1 becomes 0, so the getters read the first record.
int PlayerGetIndex() { return std::max(currentPlayer, 0); }
bool PlayerIsCurrent(int player) {
  // While no player is current, this is true for each number.
  return player == kCurrentPlayer || currentPlayer == kCurrentPlayer || player == currentPlayer;
}

Vec3 PlayerGetPosition(int player) { return Find(player).position; }
Vec3 PlayerGetAttitude(int player) { return Find(player).attitude; }

float PlayerGetProgress() { return Current().progress; }
Vec3 PlayerGetTravel() { return Current().travelled; }

const Matrix& PlayerGetModelMatrix() { return Current().modelMatrix; }
Vec3 PlayerGetControlAngles() { return Current().controlAngles; }
Vec3 PlayerGetMove() { return Current().move; }
Vec3 PlayerGetMoveDelta() { return Current().moveDelta; }

bool PlayerIsSpecialMode() { return Current().flags & kPlayerSpecialMode; }

}  // namespace title
