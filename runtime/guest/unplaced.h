// Data that the title needs, but whose place in the World release isn't known. The program has its own room for each
// piece. The title looks for them when its data are loaded, and copies what it finds to the rooms.
#pragma once

#include <cstddef>
#include <cstdint>
#include <map>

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

}  // namespace guest
