// The layouts of the game's sprites, named for what the player sees.
#pragma once

#include <cstdint>

namespace title {

/// A place in a bank of sprites: the bank in the upper half, the layout in the lower one.
enum Layout : uint32_t {
  // Menus.
  kLayoutPanels = 0x20010,
  kLayoutHighlight = 0x20011,  ///< on the chosen row
  kLayoutArrows = 0x20012,     ///< left and right of a value
  kLayoutGridCursor = 0x20013,
  kLayoutControllers = 0x20015,
  kLayoutNewMarks = 0x20016,  ///< on what is new
  kLayoutCaption = 0x20017,   ///< which buttons do what
  kLayoutLoadingSign = 0x20019,
  kLayoutAwardNotice = 0x2001A,

  // Before a game.
  kLayoutTitlePicture = 0x80000,
  kLayoutTitlePictureAbroad = 0x80001,
  kLayoutTitleShow1 = 0x30000,  ///< one of them, by chance
  kLayoutTitleShow2 = 0x30001,
  kLayoutTitleShow3 = 0x30002,
  kLayoutTitleShow4 = 0x30003,
  kLayoutDemo = 0x70000,
  kLayoutPartnerPlays = 0x70001,  ///< or doesn't yet
  kLayoutLesson = 0x70002,
  kLayoutSelect = 0x40000,
  kLayoutSelectPanels = 0x40002,
  kLayoutTakeOff = 0x50001,
  kLayoutTakeOffForTwo = 0x50002,
  kLayoutStageChoice = 0x50000,

  // The player's instruments.
  kLayoutAim = 0x20007,  ///< also marks targets in the special mode
  kLayoutUnlimited = 0x2000F,
  kLayoutGauge = 0x20023,  ///< of the special mode
  kLayoutThrottle = 0x2002A,
  kLayoutThrottleLight = 0x2002C,
  kLayoutShield = 0x20026,
  kLayoutShieldLight = 0x20025,
  kLayoutShieldWarning = 0x20027,
  kLayoutPoints = 0x20024,  ///< where they are won
  kLayoutChain = 0x20028,   ///< of hits
  kLayoutIcon = 0x2002B,    ///< of the team

  // Marks, and what others tell.
  kLayoutPursuers = 0x20000,  ///< also asks whether to continue
  kLayoutLocks = 0x20008,     ///< of missiles
  kLayoutEvent = 0x2000E,     ///< its banners, and its targets
  kLayoutMessages = 0x20004,  ///< also what is written over scenes
  kLayoutPartner = 0x2001B,
  kLayoutPartnerNumber = 0x20029,
  kLayoutNewsOfFirst = 0x2001D,  ///< of a partner who is the first player
  kLayoutNewsOfSecond = 0x2001E,

  // From stage to stage.
  kLayoutStageStart = 0x2000C,
  kLayoutStageName = 0x20030,
  kLayoutStageClear = 0x20009,
  kLayoutWayHome = 0x2002D,
  kLayoutWayChoice = 0x20001,
  kLayoutContinue = 0x2000A,
  kLayoutGameOver = 0x2000D,
  kLayoutGameCompleted = 0x2000B,
  kLayoutCredits = 0xA0000,

  // Results and records.
  kLayoutChart = 0x20020,
  kLayoutNewBest = 0x20021,
  kLayoutResults = 0x20022,
  kLayoutNameEntry = 0x60000,
  kLayoutRanks = 0x60001,
  kLayoutRecords = 0x60002,
};

}  // namespace title
