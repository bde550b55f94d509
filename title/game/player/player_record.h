// The record of a player and his aircraft. Only the player's own modules read it: everybody else asks player.h.
#pragma once

#include "title/engine/sound/sounds.h"
#include "title/engine/world/motion.h"
#include "title/engine/world/player_flight.h"
#include "title/game/player/flight_params.h"
#include "title/game/scores/score.h"

namespace title {

struct Actor;
struct DisplayObject;
struct SndRequest;
struct SpriteAnim;
struct Task22Record;

enum PlayerStatus : uint32_t {
  kStatusPlays = 0x1,
  kStatusDown = 0x2,  ///< is asked whether he continues
  kStatusFallen = 0x4,
  kStatusGameOver = 0x8,
  kStatusJoined = 0x20,  ///< in this frame
  kStatusOut = 0x40,     ///< his place is free
};

/// Bits of `PlayerFlight::flags`, beside kPlayerSpecialMode.
enum PlayerFlag : uint32_t {
  kPlayerControls = 0x80000000,  ///< he steers
  kPlayerShown = 0x40000000,
  kPlayerHidden = 0x20000000,  ///< in this frame, whatever kPlayerShown says
  kPlayerBoosts = 0x10000000,
  kPlayerShakes = 0x08000000,          ///< after a while at full throttle
  kPlayerSpecialModeWas = 0x02000000,  ///< in the frame before
  kPlayerShakeStarts = 0x01000000,
  kPlayerLocal = 0x00800000,          ///< plays on this machine
  kPlayerAutoFlight = 0x00200000,     ///< the game steers, and the question whether he continues waits
  kPlayerRumbles = 0x00010000,        ///< his controller vibrates when he is hit
  kPlayerTouchedByBeam = 0x00008000,  ///< in an event that wants him to avoid it
  kPlayerKeepsLife = 0x00004000,      ///< never loses the last aircraft
  kPlayerHandsOff = 0x00002000,       ///< the controls act at once
  kPlayerBoostRuns = 0x00001000,      ///< whatever the stick says

  // What happened in this frame.
  kPlayerHitTaken = 0x00100000,
  kPlayerCollided = 0x00080000,
  kPlayerFaceContact = 0x00040000,  ///< `contactOffset` tells where it touched
  kPlayerDamaged = 0x00020000,
  kPlayerBodyHit = 0x00000800,  ///< by something that flies there
  kPlayerStaggers = 0x00000100,
};

/// How the aircraft moves.
enum class PlayerMode : int32_t {
  Waits = 0,
  FliesIn = 1,
  Flies = 2,
  Staggers = 3,
  Falls = 4,
  IsLost = 5,
  Returns = 6,  ///< unseen, until it has a shield again
  Follows = 7,  ///< its place is told by another machine
};

enum class ContinueState : int32_t { Asked, Waits, Counts, Taken, Declined, Overridden };

enum class RollState : int32_t { None, Over, Rolls };

/// How far the stick is in the gesture that starts a roll: a push to one side, then to the other.
enum class GestureState : int32_t {
  Reset = 0,
  Armed = 1,
  FirstPush = 2,
  Released = 10,
  SecondPush = 11,
  Rolls = 12,
  CoolsDown = 13,
};

/// Whether a hit throws the aircraft about.
enum class StaggerPhase : int32_t { None, Starts, Plays };

enum PlayerSoundFlag : uint32_t {
  kThrottleWasHeard = 0x80000000,  ///< that it came to its end
};

/// What `PlayerRecord::lastHitKind` and PlayerApplyDamage tell apart.
enum class HitKind : int32_t { None = 0, Terrain = 2, Shot = 3, Body = 4 };

/// At which edge of the screen a hit is shown.
enum HitEdge : int32_t { kEdgeNone = -1, kEdgeRight = 2, kEdgeLeft = 6, kEdgeAround = 8, kEdgeBelow = 9 };

/// What the display tells of a partner.
enum PartnerStatus : int32_t {
  kPartnerAway = -2,
  kPartnerFlies = -1,
  kPartnerSpecialMode = 0,
  kPartnerFalls = 1,
  kPartnerOut = 2,
};

/// A sprite of the display, and what it does now. 0: it still has to be set up.
struct HudElement {
  Ptr<SpriteAnim> sprite;
  s32 state;
  f32 opacity;
  s32 drawLevel;  ///< shown when this is at least `PlayerRecord::hudDrawThreshold`
};
static_assert(sizeof(HudElement) == 16);

constexpr int kHudElements = 13, kHudGaugeBar = 6;

/// Who he is, and whether he plays.
struct PlayerPlace {
  s32 index;  ///< 0 or 1
  u32 playerBit;
  u32 statusBits;  ///< PlayerStatus
  char name[8];
  u32 unused20[2];
  s32 stock;  ///< aircraft, with the one that flies
  s32 stockSetting;
  Big<ContinueState> continueState;
  s32 continueDelay, continueTimer;  ///< frames until he is asked, and that are left to decide
  s32 continueCursor;                ///< 0: yes, 1: no
  s32 aircraftChoice, variantChoice;
  s32 actorKind;
  u32 unused68;
  s32 playTime, playTimeReported;  ///< milliseconds; -1: nothing is reported
  u32 clockStamp;
};

struct PlayerRecord : PlayerPlace, PlayerFlight {
  f32 moveLength, moveDeltaLength;
  Vec3 partnerOffset;  ///< from the player on this machine
  Vec3 impulse;        ///< is added to the next move
  Vec3 unused276;
  Vec3 drawPosition, previousDrawPosition;
  Vec3 drawAttitude, drawMove;
  MotionCursor motionCursor;
  u32 unused348[2];

  // Controls, from -1 to 1.
  f32 controlLateral, controlVertical;  ///< the stick
  f32 vertControl, latControl;          ///< what follows it
  f32 controlThird;                     ///< the throttle's stick
  f32 targetSpeed;
  f32 throttle;     ///< -1: slowest, 0: cruise, 1: fastest
  s32 boostFrames;  ///< at full throttle; -1: it cools down
  f32 boostScale;
  f32 yawControl, bankControl, pitchControl;  ///< what follows `latControl` and `vertControl`
  f32 limitPitchScale;
  f32 idleTime;
  s32 shakeIdleFrames, shakeArmedFrames;

  Ptr<SpriteAnim> aimSprite;
  s32 aimState;
  Vec3 aimScreen;

  Big<PlayerMode> mode, prevMode;
  s32 mode3Countdown, explosionCountdown;
  s32 modeTimer;  ///< 0 in the first frame of a mode
  s32 entryCountdown;
  f32 entryProgress;  ///< 0 to 1
  Vec3 fallVelocity, fallDrift;
  s32 areaWord;  ///< the piece of the stage's path that he is on; -1: none
  f32 pathBlend;
  Vec3 unused500;

  Big<RollState> rollState;
  s32 gestureCount;  ///< frames of the first push, below 0 to the left; then those of the cool-down
  Big<GestureState> gestureState;
  s32 gestureGap;  ///< frames since the first push
  f32 rollTargetRate, rollRate;
  f32 rollProgress;  ///< 0 to 1
  f32 latControlSaved;
  f32 unused544[2];
  f32 rollAngle;
  f32 rollOffsetX, rollOffsetY;
  f32 rollRadius;  ///< -1: to the left
  Vec3 rollDelta;
  f32 boostBlend;  ///< 0 to 1

  HudElement hudElements[kHudElements];
  HudElement partnerElements[3];
  f32 gaugePanelScale;
  s32 hudDrawThreshold;
  Vec2 aimOffset;  ///< from the middle of the screen
  Vec3 aimPoint;   ///< in the world

  s32 shield, shieldMax, displayedShield;
  s32 damageThisFrame;
  s32 staggerFrames;  ///< in which hits do no damage
  f32 staggerFactor;
  s32 recoveryFrames;  ///< in which the aircraft blinks
  s32 windowDamage, windowFrames;
  Big<HitKind> lastHitKind;
  s32 shakeTimer, secondTimer;
  Big<StaggerPhase> staggerPhase;
  f32 shakeScale;  ///< how strongly an edge of the screen lights up after a hit
  s32 shakeKind;   ///< which one: HitEdge
  f32 throttleHoldTimer;
  u32 unused932[2];
  f32 gauge;  ///< of the special mode, 0 to 1
  u32 unused944;
  f32 modeTime;  ///< frames in the special mode
  f32 aimBlend;
  Ptr<DisplayObject> modeModelA, modeModelB, modeModelC;
  u32 unused976[4];
  f32 modeEffectOffset, modeEffectLevel;
  u32 unused1000;
  f32 modeEffectScale;
  f32 gaugeBonus;  ///< fills the gauge when the special mode ends
  Ptr<DisplayObject> trailEffect, burstEffect;
  f32 puffTimer;
  s32 setupStageA, setupStageB;
  Ptr<Actor> actorHandle;
  f32 modelScale;
  f32 areaFloatA, areaFloatB;  ///< how strongly the game steers, sideways and upwards
  f32 lateralDrift;
  s32 handsOffFrames;
  u32 unused1048[2];

  ScoreRecord score;
  FlightParams flight;

  Ptr<DisplayObject> shakeObject;
  f32 shakeObjectTime;
  f32 shakeAmplitude;
  s32 shakeCounter;
  s32 hitSource;
  Ptr<Task22Record> hitRecord;
  Vec3 hitPosition, hitPoint, hitOffset;
  f32 hitDirection;
  Vec3 collisionCorrection;
  Vec3 contactPoint, contactOffset;
  Vec3 surfaceNormal;
  s32 contactSurface;
  Vec3 separationCorrection;

  u32 soundFlags;  ///< PlayerSoundFlag bits
  Ptr<SndRequest> engineHandle;
  f32 engineVolume;
  Ptr<SndRequest> warningHandle;
  Big<Sound> warningId;
  s32 alarmLevel;
  Ptr<SndRequest> alarmHandle;
  s32 contactSoundCooldown, hitSoundCooldown;
  s32 fireVoiceCooldownA, fireVoiceCooldownB, terrainVoiceCooldown;
  Ptr<SndRequest> modeLoopHandle, fallSound;
  s32 engineParam;

  s32 lightHandle;  ///< 255: none

  // What a partner on another machine is doing: see title/game/session/partner_session.h.
  s32 sessionStatus, sessionStatusPrev;  ///< PartnerStatus, in this frame and the one before
  Vec3 markerScreen;
  u32 unused1592;
  f32 markerAngle;
  u32 unused1600[2];
  u32 partnerStamp;  ///< of what was told last
  u32 unused1612[1104];

  f32 heightShift;  ///< of the height band, in this frame
  u32 unused6032[3];
};
static_assert(sizeof(PlayerRecord) == 6044);

extern const Static<PlayerRecord[2]> playerRecords;
/// The one who plays on this machine; the first one before PlayerRecordsInit.
PlayerRecord& PlayerCurrent();
/// The other one.
PlayerRecord& PlayerPartner();

inline void PlayerSetFlag(PlayerRecord& player, uint32_t flag, bool on) {
  player.flags = on ? player.flags | flag : player.flags & ~flag;
}

}  // namespace title
