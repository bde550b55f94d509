/*
 * Holds the two player records and answers the rest of the game's questions about them. Calls with
 * a player number go through Find, those without one through PlayerCurrent, which picks the record
 * by PlayerGetIndex. PlayerRecordsInit fills both records and tells the flight module which one is
 * current, so it has to run before the others. Starting, ending and resetting a game then change
 * just some fields, and the order in which they touch status bits and play time matters to
 * PlayerFlushPlayTime.
 */
#include "title/game/player/player.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/shapes.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/camera.h"
#include "title/game/player/player_steps.h"
#include "title/game/player/player_tables.h"
#include "title/game/saves/progress_record.h"
#include "title/game/session/mode_record.h"

namespace title {

const Static<PlayerRecord[2]> playerRecords;
const Static<AircraftEntry[kAircraftCount]> aircraftTable{0x82024B58};
const Static<s32[kVariantCount]> variantTable{0x820239D4};

namespace {

// Any number but kCurrentPlayer is brought into range, so 5 means player 1 and the result is a
// valid record.
PlayerRecord& Find(int player) {
  return player == kCurrentPlayer ? PlayerCurrent() : playerRecords[std::clamp(player, 0, 1)];
}

// A player who is down still counts, as long as some bit is set and kStatusOut isn't.
bool IsIn(const PlayerRecord& player) { return player.statusBits && !(player.statusBits & kStatusOut); }

// Zeros stand for the first aircraft and its first colors. The end of a game passes 0 as the
// actor's kind, the other callers kFirstActorKind.
void ForgetChoice(PlayerRecord& player, int32_t actorKind) {
  player.aircraftChoice = player.variantChoice = 0;
  player.actorKind = actorKind;
}

constexpr int32_t kFirstActorKind = 1;

}  // namespace

PlayerRecord& PlayerCurrent() { return playerRecords[PlayerGetIndex()]; }
// Relies on index being 0 or 1, as PlayerRecordsInit sets it.
PlayerRecord& PlayerPartner() { return playerRecords[1 - PlayerCurrent().index]; }

void PlayerRecordsInit(int player) {
  for (int i = 0; i < 2; ++i) {
    // Assigns the whole record, so every field not named here goes back to its default. The stamp
    // is taken now, so that play time counts from here and not from the clock's start.
    playerRecords[i] = {{.index = i, .playerBit = 1u << i, .clockStamp = FrameClockNow()}};
  }
  // Has to be settled before the next line, where -1 would pass as player 1 because it isn't 0.
  if (player == kCurrentPlayer) player = ProgressGetByte25();
  PlayersSetFlights(playerRecords[0], playerRecords[1], player != 0);
  // After PlayersSetFlights, as PlayerCurrent depends on the choice made there. The other record
  // stays without kPlayerLocal, by which drawing and reporting tell the two apart.
  PlayerCurrent().flags = kPlayerLocal;
}

void PlayersStartGame() {
  // Set before the loop, which passes over those who don't play. The current player so gets an
  // open account of play time, 0, while one who isn't playing keeps -1 and his old progress.
  PlayerCurrent().statusBits = kStatusPlays;
  for (PlayerRecord& player : playerRecords) {
    ForgetChoice(player, kFirstActorKind);
    player.playTime = 0;
    player.playTimeReported = -1;
    player.flags &= ~(kPlayerBoosts | kPlayerSpecialMode);
    if (!(player.statusBits & kStatusPlays)) continue;
    player.progress = player.progressDistance = 0;
    player.hudDrawThreshold = 0;
    player.playTimeReported = 0;
  }
}

void PlayersEndGame() {
  for (PlayerRecord& player : playerRecords) {
    // Cleared before the play time is flushed: with no bits left, PlayerFlushPlayTime reports the
    // rest and closes the account.
    player.statusBits = 0;
    player.hudDrawThreshold = 0;
    ForgetChoice(player, 0);
    if (player.flags & kPlayerLocal) PlayerFlushPlayTime(player);
  }
}

void PlayerLocalReset() {
  PlayerRecord& player = PlayerCurrent();
  // kStatusOut by itself makes PlayerIsPlaying false, although the bits aren't 0.
  player.statusBits = kStatusOut;
  player.progress = player.progressDistance = 0;
  ForgetChoice(player, kFirstActorKind);
  player.hudDrawThreshold = 0;
  player.flags &= ~(kPlayerBoosts | kPlayerSpecialMode | kPlayerKeepsLife);
  ScoreRecordReset(player.index);
}

void PlayersClearOut() {
  for (PlayerRecord& player : playerRecords) {
    player.statusBits &= ~kStatusOut;
    player.flags &= ~kPlayerKeepsLife;
    player.hudDrawThreshold = 0;
    ForgetChoice(player, kFirstActorKind);
  }
}

void PlayerApplyStageParams() {
  const int32_t preset = AreaParamsOf(GameStateGetStageSecondary()).scenePreset;
  ParamTaskBlend(preset, preset, 1);
}

bool PlayerAnyActive() { return IsIn(playerRecords[0]) || IsIn(playerRecords[1]); }

ScoreRecord& PlayerGetSubRecord(int player) { return Find(player).score; }
const char* PlayerGetName(int player) { return Find(player).name; }
void PlayerSetName(int player, const char* name) {
  PlayerRecord& record = Find(player);
  std::strncpy(record.name, name, sizeof record.name - 1);
  // strncpy writes no end when the name fills the space, so the last byte is set here.
  record.name[sizeof record.name - 1] = 0;
}
int32_t PlayerGetAircraftChoice(int player) { return Find(player).aircraftChoice; }
void PlayerSetAircraftChoice(int player, int32_t aircraft) {
  Find(player).aircraftChoice = std::clamp(aircraft, 0, kAircraftCount - 1);
}
int32_t PlayerGetVariantChoice(int player) { return Find(player).variantChoice; }
void PlayerSetVariantChoice(int player, int32_t variant) {
  Find(player).variantChoice = std::clamp(variant, 0, kVariantCount - 1);
}

bool PlayerIsPlaying(int player) { return IsIn(Find(player)); }
bool PlayerIsDown(int player) { return Find(player).statusBits & (kStatusDown | kStatusFallen); }
bool PlayerIsDestroyed(int player) { return Find(player).mode == PlayerMode::Falls; }

int32_t PlayerAircraftParamOf(int32_t aircraft) {
  // Some games may hold something else there.
  constexpr int32_t kUsualKinds[kAircraftCount] = {1, 3, 2}, kMostKinds = 42;
  // Unsigned before the remainder, so that a negative number gives a row as well: -1 becomes
  // 4294967295, and that is row 0 of 3.
  const uint32_t row = static_cast<uint32_t>(aircraft) % kAircraftCount;
  const int32_t kind = aircraftTable[row].actorKind;
  // A kind outside 0 to 42 is replaced by the usual one for the same row.
  return kind >= 0 && kind <= kMostKinds ? kind : kUsualKinds[row];
}
int32_t PlayerVariantWordOf(int32_t variant) { return variantTable[static_cast<uint32_t>(variant) % kVariantCount]; }
int32_t PlayerGetAircraftParam() { return PlayerAircraftParamOf(PlayerCurrent().aircraftChoice); }

Vec3 PlayerGetDrawPosition() { return PlayerCurrent().drawPosition; }
Vec3 PlayerGetRollDelta() { return PlayerCurrent().rollDelta; }
Vec3 PlayerGetRelativeMove() {
  const PlayerRecord& player = PlayerCurrent();
  const float cruise = std::abs(player.flight.cruiseSpeed);
  // He flies toward negative z. At a cruise speed of 5 a move of -5 gives 0 and one of -7.5 gives
  // 0.5. Climbing is measured against climbGain times the cruise speed. Neither that gain nor the
  // cruise speed may be 0.
  return {player.move.x / cruise, player.move.y / (player.flight.climbGain * cruise),
          -(player.move.z + cruise) / cruise};
}

float PlayerGetThrottle() { return PlayerCurrent().throttle; }
float PlayerGetLateralControl() { return PlayerCurrent().controlLateral; }
PlayerBankPitch PlayerGetBankPitch() { return {PlayerCurrent().bankControl, PlayerCurrent().pitchControl}; }

PlayerSpeeds PlayerGetSpeeds() {
  const FlightParams& flight = PlayerCurrent().flight;
  return {flight.slowSpeed, flight.cruiseSpeed, flight.fastSpeed};
}
PlayerHeightBand PlayerGetHeightBand() {
  const FlightParams& flight = PlayerCurrent().flight;
  return {flight.floor, flight.ceiling, flight.limitBand};
}
float PlayerGetHeightShift() { return PlayerCurrent().heightShift; }

PlayerRadii PlayerGetRadii() {
  const FlightParams& flight = PlayerCurrent().flight;
  return {flight.separationRadius, flight.hitRadius};
}
bool PlayerSegmentHits(const Capsule& capsule) {
  const PlayerRecord& player = PlayerCurrent();
  // Tests with the wider berth that he keeps, separationRadius, and not with hitRadius.
  return SphereSegmentOverlap({player.position, player.flight.separationRadius}, capsule);
}
bool PlayerGetCollided() { return PlayerCurrent().flags & kPlayerCollided; }

PlayerRoll PlayerGetRoll() {
  const PlayerRecord& player = PlayerCurrent();
  return {player.rollState == RollState::Rolls, player.rollState == RollState::Over, player.rollAngle,
          player.rollProgress, player.rollRadius};
}

std::optional<Vec2> PlayerGetAimOffset() {
  const PlayerRecord& player = PlayerCurrent();
  return player.mode == PlayerMode::Flies ? std::optional(player.aimOffset) : std::nullopt;
}
Vec3 PlayerGetAimPoint() { return PlayerCurrent().aimPoint; }
float PlayerGetAimBlend() { return PlayerCurrent().aimBlend; }

bool PlayerSpecialModeChanged() {
  const uint32_t flags = PlayerCurrent().flags;
  // Each ! turns a flag into true or false; the two sit at different bits, so the masked values
  // can't be compared directly.
  return !(flags & kPlayerSpecialMode) != !(flags & kPlayerSpecialModeWas);
}
float PlayerGetSpecialScale() { return PlayerIsSpecialMode() ? +PlayerCurrent().flight.specialScale : 1; }
void PlayerSetGauge(float level) { PlayerCurrent().gauge = std::clamp(level, 0.f, 1.f); }
void PlayerAddGaugeBonus(float amount) { PlayerCurrent().gaugeBonus += amount; }

bool PlayerControlsActive() {
  const PlayerRecord& player = PlayerCurrent();
  // Staggering counts as flying here, unlike in PlayerGetAimOffset, which gives nothing then.
  const bool flies = player.mode == PlayerMode::Flies || player.mode == PlayerMode::Staggers;
  return flies && player.flags & kPlayerControls && !(player.statusBits & kStatusDown);
}
void PlayerSetKeepLife(bool on) {
  // During kFlowPlay a call does nothing, even one that would turn it off. PlayerLocalReset and
  // PlayersClearOut clear the flag themselves, whatever the mode.
  if (FlowGetMode() != kFlowPlay) PlayerSetFlag(PlayerCurrent(), kPlayerKeepsLife, on);
}
bool PlayerGetFlag15() { return PlayerCurrent().flags & kPlayerTouchedByBeam; }
void PlayerSetFlag15(bool on) { PlayerSetFlag(PlayerCurrent(), kPlayerTouchedByBeam, on); }

// With that option set the stored level is passed over, and 1 hides what has level 0.
int32_t PlayerGetHudThreshold() { return OptIsByte10Eq4() ? 1 : +PlayerCurrent().hudDrawThreshold; }
void PlayerSetHudThreshold(int32_t level) { PlayerCurrent().hudDrawThreshold = level; }

int PlayerGetContinueResult() {
  const ContinueState state = PlayerCurrent().continueState;
  // One comparison minus the other: Taken gives 1 - 0, Declined 0 - 1, and all other states 0,
  // also the one where the ending has overridden the question.
  return (state == ContinueState::Taken) - (state == ContinueState::Declined);
}
int PlayerGetContinueCursor() { return PlayerCurrent().continueCursor; }
int32_t PlayerGetContinueTimer() { return PlayerCurrent().continueTimer; }
void PlayersSetContinueHold(bool on) {
  // Set for both records. ContinueStep reads this flag as its hold.
  for (PlayerRecord& player : playerRecords) PlayerSetFlag(player, kPlayerAutoFlight, on);
}

}  // namespace title
