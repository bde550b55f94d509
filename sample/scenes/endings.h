// The last scenes of a game, and what stands in them.
#pragma once

#include "title/engine/math/vector.h"

namespace sample {

class Folder;

void WriteEndings(Folder& game);

// The ship lies higher than at the start of the game: the title looks for the shadows of those who stand on its deck at
// this height.
constexpr float kHighDeck = 90, kHighSea = 71;
constexpr float kHighSeaSide = 4800;  ///< of its squares

constexpr title::Vec3 kWreckPlace{0, 84, -420};
constexpr title::Vec3 kCruiserPlace{80, 70, -330};
constexpr int kBlasts[] = {90, 128, 166, 204, 242, 280, 350};  ///< frames; the cruiser bursts with the last one

}  // namespace sample
