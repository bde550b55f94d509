// The pictures that the game draws by their numbers, named for what the player sees. Where several follow each other,
// the first has a name; where they lie apart, a table has it.
#pragma once

#include <array>
#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

// Places in banks of pictures, as image_bank.h tells.
enum : uint32_t {
  kPicturePlain = 0x203DF,  ///< white, for all that has one color

  // Headings of menus.
  kPictureMenuHeading = 0x2032B,
  kPictureScoresHeading = 0x2032D,
  kPictureRankingHeading = 0x2032A,
  kPictureOptionsHeading = 0x20329,
  kPictureAwardsHeading = 0x20328,

  // Before a game, and between its stages.
  kPictureStartCall = 0x20169,     ///< of the title picture: which button starts
  kPictureContinueCall = 0x20168,  ///< the same while the game asks whether to continue
  kPictureCredits = 0x2016A,       ///< the word before how many are left
  kPictureFreePlay = 0x2016B,      ///< in its place
  kPictureLockedStage = 0x6002D,
  kPictureOpenStage = 0x6002E,
  kPictureReachedStage = 0x6002F,  ///< on the chart

  // The player's instruments.
  kPictureAimed = 0x20095,          ///< before the number of targets that are aimed at
  kPictureAimedOf = 0x200A5,        ///< between it and the number of all
  kPictureHitEdge = 0x2028A,        ///< along an edge of the screen, when he is hit
  kPictureShieldWords = 0x2029E,    ///< for each aircraft
  kPictureAircraftTimes = 0x20260,  ///< behind the aircraft, if one stands for several

  // Results and records.
  kPictureTimeMarks = 0x200D9,  ///< behind the minutes, and behind the seconds
  kPictureTargets = 0x200DE,    ///< the word for how many were hit
  kPictureTargetsOf = 0x200DB,  ///< between their number and that of all
  kPicturePercentLine = 0x200DD,
  kPicturePercentSign = 0x200DC,
  kPictureNoValue = 0x201E4,
  kPicturePair = 0x8016B,  ///< beside the names of two players
  kPictureLockedAward = 0x2027F,
};

/// For each one that the player has left: the three aircraft, each in its colors.
inline constexpr uint32_t kPictureAircraft[3][4] = {
    {0x20261, 0x20262, 0x20263, 0x20264}, {0x20265, 0x20266, 0x20267, 0x20268}, {0x20269, 0x2026A, 0x2026B, 0x2026C}};
/// What these and the shield's strength stand on, for each aircraft.
inline constexpr uint32_t kPictureAircraftPanels[] = {0x20219, 0x200F5, 0x200F6};

/// The best first.
inline constexpr uint32_t kPictureGrades[] = {0x2037B, 0x2037A, 0x20379, 0x2037C, 0x2037D, 0x20382};
/// Views of the stages, in the order of the route.
inline constexpr uint32_t kPictureStages[] = {0x202B5, 0x202A2, 0x202A3, 0x202A4, 0x202BE, 0x202BF, 0x202A5,
                                              0x202A6, 0x202A7, 0x202A8, 0x202A9, 0x202AA, 0x202AB, 0x202B6,
                                              0x202B7, 0x202B8, 0x202B9, 0x202BA, 0x202BB, 0x202BC, 0x202BD};
/// What the gallery collects. 0: there is no such item.
inline constexpr uint32_t kPictureItems[] = {0x203CA, 0x203CB, 0x20365, 0x20369, 0x2036A, 0x2036B, 0x203CC, 0x203CD,
                                             0x203CE, 0,       0x203DD, 0x2036C, 0x203DE, 0x203DA, 0x203D7, 0x202EA,
                                             0x203D1, 0x203D4, 0x203CF, 0x203DC, 0x203DB, 0x203D8, 0x20367, 0x203D2,
                                             0x203D5, 0x203D0, 0,       0x203D9, 0x20368, 0x203D3, 0x203D6, 0x20366};

/// Pictures of the digits from 0 to 9, for Draw2DNumber.
using Digits = std::array<u32, 10>;
constexpr Digits DigitsFrom(uint32_t zero) {
  Digits digits{};
  for (u32& digit : digits) digit = zero++;
  return digits;
}
inline constexpr Digits kPictureDigits = DigitsFrom(0x202C0);
inline constexpr Digits kPictureAimedDigits = DigitsFrom(0x20096);
// Of a flight's record: its score, its other numbers, and those of the chosen stage.
inline constexpr Digits kPictureScoreDigits{0x20383, 0x20384, 0x20385, 0x202FE, 0x20386,
                                            0x202FF, 0x20300, 0x20301, 0x20387, 0x20302};
inline constexpr Digits kPictureRecordDigits = DigitsFrom(0x200CF);
inline constexpr Digits kPictureStageDigits = DigitsFrom(0x201DA);

}  // namespace title
