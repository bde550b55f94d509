// Who plays, where he is and how he flies: what lies around him goes by it.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/math/vector.h"

namespace title {

/// A bit of `PlayerFlight::flags`; the game has others.
constexpr uint32_t kPlayerSpecialMode = 0x04000000;

/// This part of a player's record.
struct PlayerFlight {
  u32 flags;

  // The way that lies behind him.
  f32 progressDistance, progressSpeed;
  Vec3 travelled;  ///< y is his height
  f32 progress;

  // Attitudes are pitch, heading and bank.
  Vec3 position, previousPosition;
  Vec3 attitude, controlAngles;
  Vec3 moveDelta, move;
  Matrix modelMatrix;
};
/// The game has these two players, and this one is current.
void PlayersSetFlights(const PlayerFlight& first, const PlayerFlight& second, int current);

/// The number of the current player, 0 or 1.
int PlayerGetIndex();
bool PlayerIsCurrent(int player);  ///< true for -1

// These tell about player 0 or 1, or the current one.
constexpr int kCurrentPlayer = -1;
Vec3 PlayerGetPosition(int player = kCurrentPlayer);
/// Pitch, heading and bank.
Vec3 PlayerGetAttitude(int player = kCurrentPlayer);

// All others tell about the current player.

/// How far he has come in the stage.
float PlayerGetProgress();
/// The way that he has covered in it; y is his height.
Vec3 PlayerGetTravel();

// His aircraft's place and motion. Motions are those of one frame.
const Matrix& PlayerGetModelMatrix();
Vec3 PlayerGetControlAngles();  ///< pitch, heading and bank as he steers
Vec3 PlayerGetMove();
Vec3 PlayerGetMoveDelta();  ///< since the last frame

bool PlayerIsSpecialMode();

}  // namespace title
