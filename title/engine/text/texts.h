// The texts of the game, named for what they say. Where several belong together, as the values of an option do, the
// first has a name and the others follow it.
#pragma once

#include <cstdint>

namespace title {

/// A number in the table of texts.
enum Text : int32_t {
  kNoText = -1,

  // Which buttons do what.
  kTextButtonsConfirm = 0,
  kTextButtonsConfirmOrBack = 3,
  kTextButtonsCancel = 4,
  kTextButtonsBack = 5,
  kTextButtonsSelect = 6,
  kTextButtonsTakeOff = 7,
  kTextButtonsAwards = 8,
  kTextButtonsBonusOptions = 9,
  kTextButtonsStageChoice = 10,
  kTextButtonsGoOn = 28,
  kTextButtonsGoOnOrCard = 29,  ///< that of the chosen player
  kTextButtonsBackOrCard = 31,
  kTextButtonsNextPage = 34,
  kTextButtonsDone = 35,

  // Answers.
  kTextYes = 257,
  kTextNo = 258,
  kTextOk = 261,

  // The main menu.
  kTextPlay = 312,
  kTextAwards = 313,
  kTextScoreAttack = 314,
  kTextStageChoice = 316,
  kTextRankings = 318,
  kTextAchievements = 320,
  kTextOptions = 322,
  kTextQuit = 324,
  kTextPlayHelp = 78,
  kTextAwardsHelp = 79,
  kTextScoreAttackHelp = 80,
  kTextStageChoiceHelp = 82,
  kTextRankingsHelp = 84,
  kTextAchievementsHelp = 85,
  kTextOptionsHelp = 86,
  kTextQuitHelp = 88,
  kTextWantsToQuit = 813,

  // Awards.
  kTextAwardTask = 94,  ///< the word before each task
  kTextAwardGridHelp = 95,
  kTextAwardTasks = 96,   ///< a text for each award
  kTextAwardNames = 131,  ///< a text for each award
  kTextSecretAward = 399,
  kTextAwardEarned = 400,
  kTextHasAllAwards = 779,

  // Bonus options: the values of each follow its name, and their help follows that of the first.
  kTextCredits = 336,
  kTextAircraft = 342,
  kTextMarker = 347,
  kTextMissileSupply = 352,
  kTextMissileFire = 356,
  kTextGunPower = 359,
  kTextGunFire = 363,
  kTextSpecialModeGauge = 366,
  kTextShield = 371,
  kTextEnemies = 376,
  kTextView = 382,
  kTextSpeed = 388,
  kTextChains = 392,
  kTextLastStages = 396,
  kTextCreditsHelp = 166,
  kTextAircraftHelp = 171,
  kTextMarkerHelp = 175,
  kTextMissileSupplyHelp = 179,
  kTextMissileFireHelp = 182,
  kTextGunPowerHelp = 184,
  kTextGunFireHelp = 187,
  kTextSpecialModeGaugeHelp = 189,
  kTextShieldHelp = 193,
  kTextEnemiesHelp = 197,
  kTextViewHelp = 202,
  kTextSpeedHelp = 207,
  kTextChainsHelp = 210,
  kTextLastStagesHelp = 213,
  kTextWantsBonusDefaults = 778,

  // Score attack.
  kTextStartScoreAttack = 403,
  kTextBestFlight = 404,
  kTextGallery = 405,
  kTextStartScoreAttackHelp = 215,
  kTextBestFlightHelp = 216,
  kTextGalleryHelp = 217,
  kTextGalleryPicturesHelp = 218,
  kTextGalleryPictures = 406,  ///< a text for each picture
  kTextHasAllPictures = 781,
  kTextSendsResult = 806,

  // The choice of a stage.
  kTextIconsHelp = 229,
  kTextPlayAgain = 492,
  kTextOtherStage = 493,
  kTextBackToMenu = 494,

  // Rankings.
  kTextRankingOfFriends = 496,
  kTextRankingAroundPlayer = 497,
  kTextRankingOfBest = 498,
  kTextRankedPlayers = 499,
  kTextNoRankedPlayer = 500,
  kTextFirstAircraft = 262,
  kTextSecondAircraft = 270,
  kTextThirdAircraft = 266,
  kTextNotOnline = 770,
  kTextReadsRanking = 798,
  kTextRankingIsEmpty = 799,
  kTextRankingIsOutOfReach = 800,
  kTextOffersRanking = 803,

  // The pause.
  kTextResume = 328,
  kTextLeaveGame = 329,
  kTextStartAnew = 331,
  kTextWantsToLeave = 774,
  kTextWantsToStartAnew = 775,

  // Options.
  kTextHowToFly = 522,
  kTextControls = 523,
  kTextSettings = 524,
  kTextSaveData = 525,
  kTextClosingSequence = 526,
  kTextHowToFlyHelp = 231,
  kTextControlsHelp = 232,
  kTextSettingsHelp = 233,
  kTextSaveDataHelp = 234,
  kTextClosingSequenceHelp = 235,

  // How to fly, on three pages.
  kTextPageInTheAir = 502,
  kTextPageSteeringTitle = 503,
  kTextPageSteering = 504,
  kTextPageSpeedTitle = 505,
  kTextPageSpeed = 506,
  kTextPagePause = 507,
  kTextPageInTheAirNote = 508,
  kTextPageWeapons = 509,
  kTextPageGunTitle = 510,
  kTextPageGun = 511,
  kTextPageMissiles = 512,
  kTextPageSpecialModeTitle = 513,
  kTextPageSpecialMode = 514,
  kTextPagePointsTitle = 515,
  kTextPagePoints = 516,
  kTextPageLast = 517,

  // Controls.
  kTextTriggersAreThrottle = 623,
  kTextRightStickIsThrottle = 624,
  kTextLeftStickIsThrottle = 625,
  kTextFlightStick = 626,
  kTextTriggersHelp = 651,
  kTextSticksHelp = 653,
  kTextFlightStickHelp = 654,
  kTextButtonY = 627,
  kTextButtonB = 628,
  kTextButtonA = 629,
  kTextButtonX = 630,
  kTextLeftShoulder = 631,
  kTextLeftTrigger = 632,
  kTextLeftStick = 633,
  kTextRightShoulder = 634,
  kTextRightTrigger = 635,
  kTextRightStick = 636,
  kTextStickPressed = 639,
  kTextControlsNothing = 648,
  kTextControlsGun = 655,
  kTextControlsMissiles = 656,
  kTextControlsSpecialMode = 657,
  kTextControlsPreview = 658,
  kTextControlsUnchanged = 638,  ///< what the color of such a row means
  kTextControlsDone = 659,

  // Settings: the values of each follow its name.
  kTextDifficulty = 527,
  kTextAutoSave = 541,
  kTextVibration = 544,
  kTextUpAndDown = 547,
  kTextLeftAndRight = 550,
  kTextSensitivity = 553,
  kTextEffectsVolume = 557,
  kTextMusicVolume = 579,
  kTextSpeechVolume = 601,
  kTextMusicVolumeHelp = 236,
  kTextEffectsVolumeHelp = 237,
  kTextSpeechVolumeHelp = 238,
  kTextAutoSaveHelp = 239,
  kTextVibrationHelp = 240,
  kTextUpAndDownHelp = 241,
  kTextLeftAndRightHelp = 242,
  kTextSensitivityHelp = 243,
  kTextDifficultyHelp = 244,
  kTextNothing = 401,  ///< in place of a value

  // Saved games.
  kTextSave = 663,
  kTextLoad = 664,
  kTextStorageDevice = 665,
  kTextSaveHelp = 247,
  kTextLoadHelp = 248,
  kTextStorageDeviceHelp = 249,
  kTextWantsToLoad = 732,
  kTextPlayers = 302,  ///< a text for each of the four
  kTextLoading = 307,
  kTextSaving = 308,
  kTextSavesWhilePlaying = 677,
  kTextNotSignedIn = 722,
  kTextSignedOut = 744,
  kTextPlaysWithoutDevice = 728,
  kTextLoadsWithoutDevice = 729,
  kTextNoDeviceChosen = 730,
  kTextSavesWithoutDevice = 740,
  kTextDeviceIsMissing = 742,
  kTextReplacesSave = 731,
  kTextCreatesSave = 734,
  kTextNoSave = 735,
  kTextNoSpace = 746,
  kTextCannotReplaceSave = 751,
  kTextCannotSave = 752,
  kTextSaveIsDamaged = 757,
  kTextCannotLoad = 758,
};

/// The first texts name the buttons that confirm and cancel. They are there twice: first for consoles that swap these
/// two, then as most have them.
constexpr int32_t kButtonTexts = 39;

}  // namespace title
