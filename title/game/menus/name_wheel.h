// The wheel of characters on which a player spells his name.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

constexpr int kWheelSize = 57;
constexpr char kWheelDelete = '\b', kWheelEnd = '\n';

/// Places are counted round the wheel, and may lie beyond its ends.
char NameWheelGetCharacter(int place);
/// The first place of a character; -1: none.
int NameWheelFind(char character);

struct NameWheel {
  s32 place;      ///< the character that can be taken
  s32 target;     ///< where the wheel turns to
  s32 direction;  ///< 1 or -1
  f32 offset;     ///< how far it is on its way to the next place, 0 to 1
  f32 speed;      ///< places in a frame
  u8 turnsItself;

  void Reset();
  char GetCharacter() const { return NameWheelGetCharacter(place); }
  bool IsAtRest() const { return place == +target; }

  /// To the next place.
  void Turn(int direction);
  void TurnTo(char character, int direction);
  /// The wheel turns by itself, faster and faster, the shorter way. Until it is there the player has no say.
  void TurnItselfTo(char character);
  void Update();
};

}  // namespace title
