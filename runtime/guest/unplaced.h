// Data of the World release whose place in its image isn't known. The program has its own room for each piece, and
// fills it when the image is loaded: the title's code names the places of its data, and texts can be told from numbers.
#pragma once

#include <cstddef>
#include <cstdint>
#include <map>

#include "runtime/guest/image.h"

namespace guest {

enum class PieceKind { Table, Text, Number };
struct UnplacedPiece {
  size_t size = 0;
  PieceKind kind = PieceKind::Table;
};

/// The room for what the original has at this address.
uint32_t RoomFor(uint32_t original);
bool IsRoom(uint32_t address);
void NoteUnplaced(uint32_t room, const UnplacedPiece& piece);

/// By the original's addresses.
const std::map<uint32_t, UnplacedPiece>& UnplacedData();
/// Looks for it in the image that was loaded, and copies it to its rooms.
void FindUnplacedData(const PPCImageInfo& info);

/// Between two stretches of the original's image that lie higher in the World release by so many bytes.
struct WorldGap {
  uint32_t end;
  int before, after;
};
WorldGap WorldGapAt(uint32_t original);

}  // namespace guest
