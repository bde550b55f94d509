// The sounds of the game, named for what is heard.
#pragma once

#include <cstdint>

namespace title {

/// A place in a bank of sounds: the bank in the upper half, the sound in the lower one.
enum Sound : int32_t {
  kNoSound = -1,

  // Menus.
  kSoundCursor = 0x10089,
  kSoundDecide = 0x1001A,
  kSoundCancel = 0x1009F,
  kSoundAwardEarned = 0x1000C,
  kSoundJoin = 0x10073,
  kSoundTick = 0x1000F,        ///< of the last seconds
  kSoundComplete = 0x10042,    ///< the special mode is full, or all pictures are there
  kSoundOtherMusic = 0x100EA,  ///< is chosen; while it plays, also with each new mark

  // The selection, and whether to continue.
  kSoundSelectNext = 0x10016,
  kSoundSelectVariant = 0x10019,
  kSoundSelected = 0x10003,
  kSoundContinueYes = 0x10086,
  kSoundContinueNo = 0x10085,
  kSoundContinueRefused = 0x100ED,

  // The name entry.
  kSoundDeleteLetter = 0x1008A,
  kSoundEnterLetter = 0x1008B,
  kSoundNameDone = 0x1008C,
  kSoundNameForbidden = 0x10011,

  // Between the stages.
  kSoundTitleShow = 0x100F2,
  kSoundStageIntro = 0x100CD,
  kSoundStageBanner = 0x10008,
  kSoundStageEnding = 0x100D3,
  kSoundSceneSkipped = 0x100F1,
  kSoundGameOver = 0x100B6,
  kSoundGameCompleted = 0x1010F,
  kSoundRouteOpens = 0x10084,
  kSoundRouteNext = 0x10017,
  kSoundRouteTick = 0x100AB,
  kSoundRouteTimeOver = 0x1009C,
  kSoundRouteChosen = 0x1009D,
  kSoundChartTravel = 0x100E9,  ///< until it is stopped
  kSoundChartArrives = 0x10091,
  kSoundChartArrivesLast = 0x1008F,

  // Results and records.
  kSoundResult = 0x1006D,
  kSoundLastResult = 0x100EB,  ///< of a game that was completed
  kSoundResultRank = 0x100E6,
  kSoundResultWon = 0x1010D,
  kSoundResultLost = 0x1010C,
  kSoundResultDrawn = 0x1010A,
  kSoundRecordsOpen = 0x1010B,
  kSoundRecordNew = 0x10009,
  kSoundRecordThird = 0x10108,
  kSoundRecordSecond = 0x10113,
  kSoundRecordFirst = 0x10112,
  kSoundRecordAll = 0x1010E,

  // The display of hits in a row, from so many hits on.
  kSoundHits10 = 0x10044,
  kSoundHits20 = 0x10045,
  kSoundHits30 = 0x1004A,
  kSoundHits40 = 0x10040,
  kSoundHits50 = 0x10048,
  kSoundHits60 = 0x10043,
  kSoundHits80 = 0x100EF,
  kSoundHitsEnd = 0x10049,

  // The icons of the team.
  kSoundIconAdded = 0x10097,
  kSoundIconLastAdded = 0x10093,
  kSoundIconLost = 0x10079,
  kSoundIconFirstLost = 0x100A0,
  kSoundIconsLost = 0x10098,

  // The player's aircraft.
  kSoundEngine = 300,
  kSoundPartnersEngine = 302,
  kSoundBoost = 0x10069,
  kSoundBrake = 0x1006A,
  kSoundRoll = 0x100AD,
  kSoundShockWave = 0x10025,
  kSoundSpecialMode = 0x10071,
  kSoundSpecialModeHeld = 0x10070,  ///< until it is stopped
  kSoundSpecialModeLoop = 0x100B8,
  kSoundSpecialModeReleased = 0x1003F,
  kSoundSpecialModeOver = 0x10072,
  kSoundSpecialModeRefused = 0x1001B,
  kSoundEntryFlight = 0x1009B,
  kSoundShieldLow = 0x1006B,
  kSoundShieldCritical = 0x1006C,
  kSoundPursuerNear = 0x1009E,
  kSoundPursuerAims = 0x1007A,
  kSoundRefillSmall = 0x10047,
  kSoundRefillMedium = 0x10041,
  kSoundRefillLarge = 0x1004B,
  kSoundPlayerHit = 0x10050,
  kSoundPlayerHitByGun = 0x10005,
  kSoundPlayerFalls = 0x100D0,
  kSoundPlayerCrashes = 0x10029,

  // What it touches.
  kSoundTouchGround = 0x1003E,
  kSoundTouchMetal = 0x1003D,
  kSoundTouchRock = 0x100EE,
  kSoundTouchIce = 0x100E5,

  // Its weapons.
  kSoundGunStops = 0x100C2,
  kSoundGunFires = 0x10120,  ///< until it is stopped
  kSoundMissileFired = 0x10121,
  kSoundMissileBack = 0x10122,
  kSoundNoAmmunition = 0x10115,
  kSoundSalvo = 0x100BD,
  kSoundSalvoAtSeveral = 0x1004C,
  kSoundLock = 0x100CB,
  kSoundLockOfTwo = 0x10078,
  kSoundLockOfThree = 0x10077,

  // Shots that hit the ground, by what it is made of.
  kSoundImpactGround = 0x10062,
  kSoundImpactMetal = 0x100C6,
  kSoundImpactWater = 0x1005B,
  kSoundImpactRock = 0x10060,
  kSoundImpactIce = 0x1005D,
  kSoundImpactOfMissile = 0x10014,

  // Missiles under way.
  kSoundMissilePasses = 0x10065,
  kSoundMineHums = 0x10083,  ///< until it is stopped

  // Enemies. Engines and guns play until they are stopped.
  kSoundDroneEngine = 0x1005C,
  kSoundPursuerEngine = 0x10103,
  kSoundRamEngine = 0x10104,
  kSoundEscortEngine = 0x10105,
  kSoundAceEngine = 0x10106,
  kSoundBomberEngine = 0x10107,
  kSoundEnemyGun = 0x10117,
  kSoundTurretGun = 0x10015,
  kSoundFlyBy = 0x10066,
  kSoundFlyByHeadOn = 0x10004,
  kSoundFlyByLarge = 0x10026,
  kSoundCarrierOpens = 0x10096,
  kSoundTargetHit = 0x10068,
  kSoundBlastNear = 0x1000A,
  kSoundBlastMiddle = 0x100C3,
  kSoundBlastFar = 0x100C4,
  kSoundBlastOfTurret = 0x1003B,
  kSoundBlastSpreads = 0x100D4,  ///< to those around

  // Their shots.
  kSoundGuidedMissileStarts = 0x10000,
  kSoundMissileStarts = 0x10002,
  kSoundPlacedMineStarts = 0x10006,
  kSoundMineStarts = 0x1001F,
  kSoundShellStarts = 0x100AC,

  // Events.
  kSoundEventStarts = 0x1007C,
  kSoundEventWonBest = 0x10109,
  kSoundEventWon = 0x10110,
  kSoundEventLost = 0x10111,
  kSoundEventCounts = 0x100F3,
  kSoundBeamAlarm = 0x100A7,  ///< until it is stopped
  kSoundEventTick = 0x100E8,
  kSoundEventTimeOver = 0x100E4,

  // Messages.
  kSoundMessageOpens = 0x1007F,
  kSoundMessageCloses = 0x10080,
  kSoundMessageText = 0x10081,

  // Lessons.
  kSoundLessonOpens = 0x10118,
  kSoundLessonCloses = 0x10119,
  kSoundLessonCaption = 0x10092,
  kSoundLessonExample = 0x10023,
};

}  // namespace title
