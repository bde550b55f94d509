// The sounds of the game.
#pragma once

#include <cstdint>

namespace title {

enum Sound : uint32_t {
  // Menus.
  kSoundCursor = 0x10089,
  kSoundDecide = 0x1001A,
  kSoundCancel = 0x1009F,
  kSoundNotice = 0x1000C,
  kSoundJoin = 0x10073,
  kSoundTick = 0x1000F,  ///< of the last seconds
  kSoundAward = 0x10042,
  kSoundSwitchMusic = 0x100EA,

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
  kSoundMissileNear = 0x10065,
  kSoundMissileDeploys = 0x10083,

  // Targets. Those of a kind are played until they are stopped.
  kSoundTarget = 0x1005C,
  kSoundTargetShielded = 0x10103,
  kSoundTargetOpen = 0x10104,
  kSoundTargetEscort = 0x10105,
  kSoundTargetAce = 0x10106,
  kSoundTargetPursuer = 0x10107,
  kSoundTargetBeam = 0x10117,
  kSoundTargetGun = 0x10015,
  kSoundFlyBy = 0x10066,
  kSoundFlyByOfFighter = 0x10026,
  kSoundFlyByExtra = 0x10004,
  kSoundTouchDown = 0x10096,
  kSoundTargetHit = 0x10068,
  kSoundBlastNear = 0x1000A,
  kSoundBlastMiddle = 0x100C3,
  kSoundBlastFar = 0x100C4,
  kSoundBlastOfPart = 0x1003B,
  kSoundItemLeft = 0x100D4,

  // Their shots.
  kSoundMissileStarts = 0x10000,
  kSoundShellStarts = 0x10002,
  kSoundBombStarts = 0x1001F,
  kSoundMineStarts = 0x10006,
  kSoundTurnedShotStarts = 0x100AC,

  // Events.
  kSoundEventStarts = 0x1007C,
  kSoundEventGradeBest = 0x10109,
  kSoundEventGradeGood = 0x10110,
  kSoundEventGradeOther = 0x10111,
  kSoundEventCounts = 0x100F3,
  kSoundEventFailed = 0x100A7,
  kSoundEventTick = 0x100E8,
  kSoundEventTimeOver = 0x100E4,

  // Messages.
  kSoundMessageOpens = 0x1007F,
  kSoundMessageCloses = 0x10080,
  kSoundMessageText = 0x10081,

  // The demonstration.
  kSoundDemoTitle = 0x10118,
  kSoundDemoTitleEnds = 0x10119,
  kSoundDemoCaption = 0x10092,
  kSoundDemoTurn = 0x10023,
};

}  // namespace title
