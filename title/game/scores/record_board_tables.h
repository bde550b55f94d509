// The pictures that the table of records is written with.
#pragma once

#include "title/engine/core/guest.h"
#include "title/game/scores/record_tables.h"

namespace title {

/// The names of the board's last places in their layout. The title's code has the table begin here, but there is room
/// for 12 names only: those of the first places lie before it.
inline const Static<Ptr<const char>[12]> boardPlaces { 0x82537718 };

constexpr int32_t kBoardCharacters = 55;  ///< the last one is a space, and stands for all others
inline const Static<char[kBoardCharacters]> boardCharacters{0x82537748};
/// For one name, and for two.
inline const Static<u32[kBoardCharacters]> boardLetters{0x82025210}, smallBoardLetters{0x820252F0};

/// Of the scores, and of the kills.
inline const Static<u32[10]> boardScoreDigits{0x820251C0}, boardKillDigits{0x820251E8};
/// What was remarkable about a game, by its result codes.
inline const Static<u32[73]> boardResultImages{0x820253D0};
/// By the aircraft and its colors.
inline const Static<u32[3][4]> boardAircraftImages{0x820254F4};

}  // namespace title
