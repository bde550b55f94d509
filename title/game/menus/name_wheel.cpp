/*
 * Keeps a place on a ring of 57 characters and moves it towards a target, wrapping at both ends.
 * Calls to turn set only the target and the direction. Update, run once a frame, adds speed to
 * offset and moves the place by one when offset reaches 1.
 */
#include "title/game/menus/name_wheel.h"

#include <algorithm>

namespace title {
namespace {

const Constant<const char*> kCharacters{0x8253720C, "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!?.,-+=*/&%#@$:'~_ \b\n"};
const Constant<float> kSpeed{0x82019FE4, 0.13f};
const Constant<float> kFirstSpeed{0x8201A0E0, 0.03f};  // when it turns by itself
const Constant<float> kAcceleration{0x8201F388, 0.004f};
const Constant<float> kMaxSpeed{0x820030C4, 0.2f};

// The remainder takes the sign of place, so the size is added: -1 becomes 56.
int Wrap(int place) { return (place % kWheelSize + kWheelSize) % kWheelSize; }

}  // namespace

char NameWheelGetCharacter(int place) { return kCharacters[Wrap(place)]; }

int NameWheelFind(char character) {
  const char* end = kCharacters + kWheelSize;
  const char* place = std::find(+kCharacters, end, character);
  return place == end ? -1 : place - kCharacters;
}

void NameWheel::Reset() {
  *this = {};
  place = target = std::max(NameWheelFind('A'), 0);
}

void NameWheel::Turn(int newDirection) {
  direction = newDirection;
  target = Wrap(target + direction);
}

void NameWheel::TurnTo(char character, int newDirection) {
  const int found = NameWheelFind(character);
  if (found < 0) return;
  direction = newDirection;
  target = found;
}

void NameWheel::TurnItselfTo(char character) {
  const int way = Wrap(NameWheelFind(character) - place);
  // From place 0, place 25 is 25 steps ahead: forwards. Place 56 is nearer backwards.
  TurnTo(character, way <= kWheelSize / 2 ? 1 : -1);
  turnsItself = !IsAtRest();
  speed = kFirstSpeed;
}

void NameWheel::Update() {
  if (IsAtRest()) return;
  speed = turnsItself ? std::min(speed + kAcceleration, +kMaxSpeed) : +kSpeed;
  offset += speed;
  if (offset < 1) return;
  // At 0.13 a frame this comes every 8th frame; the surplus 0.04 is dropped.
  offset = 0;
  place = Wrap(place + direction);
  if (IsAtRest()) turnsItself = false;
}

}  // namespace title
