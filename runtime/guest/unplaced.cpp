#include "runtime/guest/unplaced.h"

#include <algorithm>

#include "runtime/guest/memory.h"

namespace guest {
namespace {

constexpr uint32_t kRooms = 0x20000000, kRoomsEnd = 0x30000000;
constexpr uint32_t kDistance = 0x60000000;  // from the original's places down to the rooms
constexpr size_t kLeastRoom = 4096;         // a text may be longer than the program's own

std::map<uint32_t, UnplacedPiece>& Pieces() {
  static std::map<uint32_t, UnplacedPiece> pieces;
  return pieces;
}

}  // namespace

uint32_t RoomFor(uint32_t original) { return original - kDistance; }
bool IsRoom(uint32_t address) { return address >= kRooms && address < kRoomsEnd; }

void NoteUnplaced(uint32_t room, const UnplacedPiece& piece) {
  Commit(room, uint32_t(std::max(piece.size, kLeastRoom)));
  UnplacedPiece& known = Pieces()[room + kDistance];
  known = {std::max(known.size, piece.size), piece.kind};
}

const std::map<uint32_t, UnplacedPiece>& UnplacedData() { return Pieces(); }

}  // namespace guest
