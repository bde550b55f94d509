#include "title/engine/found/world_search.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <span>
#include <vector>

#include "title/engine/found/guess.h"
#include "title/engine/found/title_data.h"
#include "title/engine/found/world_places.h"

namespace title {
namespace {

constexpr size_t kLongestText = 4096;  // a program

/// The places that the title's code names. An instruction has room for half an address: one puts the upper half into a
/// register, a later one adds the lower half, or reads and writes there.
class NamedPlaces {
 public:
  explicit NamedPlaces(const PPCImageInfo& info) : first_(info.imageBase), isNamed_(info.imageSize) {
    enum : uint32_t { kAdd = 14, kAddUpperHalf = 15, kBranch = 18, kFirstAccess = 32, kFloats = 48, kLastAccess = 55 };
    constexpr uint32_t kStore = 4, kChangedByCalls = 13;
    uint32_t registers[32] = {};
    const auto* const code = static_cast<const u32*>(HostPointer(info.codeBase));
    for (uint32_t i = 0; i < info.codeSize / sizeof(u32); ++i) {
      const uint32_t word = code[i], operation = word >> 26, to = word >> 21 & 31, from = word >> 16 & 31;
      const auto number = static_cast<uint32_t>(static_cast<int16_t>(word));
      if (operation == kAddUpperHalf) registers[to] = from ? 0 : number << 16;
      if (operation == kBranch) std::fill_n(registers, kChangedByCalls, 0);
      if (operation != kAdd && (operation < kFirstAccess || operation > kLastAccess)) continue;
      const uint32_t address = from && registers[from] ? registers[from] + number : 0;
      if (address - first_ < isNamed_.size()) isNamed_[address - first_] = true;
      if (operation == kAdd) registers[to] = address;
      if (operation < kFloats && !(operation & kStore)) registers[to] = 0;  // what was read
    }
  }
  bool Has(uint32_t address) const { return address - first_ < isNamed_.size() && isNamed_[address - first_]; }

 private:
  const uint32_t first_;
  std::vector<bool> isNamed_;
};

/// Texts follow a zero, or a number if code names their place.
bool MayBegin(uint32_t address, const NamedPlaces& named) {
  const char* const before = DataAt(Ptr<const char>::At(address - 1));
  return before && (*before == 0 || named.Has(address));
}

/// Whether there is a text that ends within this room. Single characters are mostly numbers.
bool IsTextAt(uint32_t address, size_t room = kLongestText) {
  // Code also names places within long texts.
  constexpr int kBefore = sizeof(u32) + 1;
  const char* const before = DataAt(Ptr<const char>::At(address - kBefore), kBefore);
  if (!before || std::all_of(before, before + kBefore, IsInText)) return false;
  const size_t length = TextAt(Ptr<const char>::At(address)).size();
  return length > 1 && length < room;
}

/// Programs, formats, names of files, folders and parts differ in their signs.
char SignOf(const char* text) {
  return *std::ranges::find_if("\n%./", [=](char sign) { return std::strchr(text, sign); });
}

/// Whether the text there can be the one that the original has at this address: it ends before the next piece.
bool IsSameText(uint32_t original, uint32_t address) {
  const auto next = UnplacedData().upper_bound(original);
  const size_t room =
      next == UnplacedData().end() ? kLongestText : std::min<size_t>(next->first - original, kLongestText);
  const auto textAt = [](uint32_t place) { return static_cast<const char*>(HostPointer(place)); };
  return IsTextAt(address, room) && SignOf(textAt(address)) == SignOf(textAt(RoomFor(original)));
}

constexpr float kAgainst = -2;

/// How much speaks for it that a piece lies so much higher.
float Evidence(uint32_t original, int shift, const UnplacedPiece& piece, const NamedPlaces& named) {
  const uint32_t address = original + uint32_t(shift);
  if (KnownDataEnd(address, piece.size)) return kAgainst;
  float evidence = named.Has(address);
  if (piece.kind == PieceKind::Text) evidence += MayBegin(address, named) && IsSameText(original, address);
  if (piece.kind == PieceKind::Table && piece.size >= sizeof(u32)) {
    const std::span words(static_cast<const u32*>(HostPointer(address)), piece.size / sizeof(u32));
    const auto isText = [&](uint32_t word) { return MayBegin(word, named) && IsTextAt(word); };
    evidence += float(std::ranges::count_if(words, isText)) / float(words.size());
  }
  return evidence;
}

constexpr int kLeastShift = -0x1000, kShiftStep = 4;
using Scores = std::array<float, 2049>;

/// By how much each piece lies higher: such that much speaks for it, all keep their order, and neighbours seldom
/// differ.
std::vector<int> FindShifts(std::span<const std::pair<uint32_t, UnplacedPiece>> pieces, const WorldGap& gap,
                            const NamedPlaces& named) {
  constexpr float kChange = 1.5f;
  // The next section begins at a round address, however long the data before it is.
  const int farthest =
      gap.end == kDataSections[1].first ? -kLeastShift : std::max({0x50, std::abs(gap.before), std::abs(gap.after)});
  const auto expect = [](Scores& scores, int shift) {
    for (size_t i = 0; i < scores.size(); ++i) scores[i] -= kLeastShift + kShiftStep * int(i) == shift ? 0 : kChange;
  };
  Scores scores{};
  expect(scores, gap.before);
  std::vector<std::array<size_t, std::tuple_size_v<Scores>>> previous(pieces.size());
  uint32_t end = 0;  // of the piece before
  for (size_t piece = 0; piece < pieces.size(); ++piece) {
    const auto& [original, data] = pieces[piece];
    const size_t room = (original - std::min(end, original)) / kShiftStep;
    const Scores before = scores;
    size_t best = 0, next = 0;
    for (size_t i = 0; i < scores.size(); ++i) {
      for (; next < scores.size() && next <= i + room; ++next) {
        if (before[next] > before[best]) best = next;
      }
      const float changed = before[best] - kChange;
      previous[piece][i] = changed > before[i] ? best : i;
      const int shift = kLeastShift + kShiftStep * int(i);
      const float evidence = std::abs(shift) > farthest ? kAgainst : Evidence(original, shift, data, named);
      scores[i] = std::max(before[i], changed) + evidence;
    }
    end = original + uint32_t(data.kind == PieceKind::Text ? kShiftStep : data.size);  // theirs may be shorter
  }
  expect(scores, gap.after);
  std::vector<int> shifts(pieces.size());
  size_t at = size_t(std::ranges::max_element(scores) - scores.begin());
  for (size_t piece = pieces.size(); piece-- > 0; at = previous[piece][at]) {
    shifts[piece] = kLeastShift + kShiftStep * int(at);
  }
  return shifts;
}

void CopyToRoom(uint32_t original, int shift, const UnplacedPiece& piece) {
  // The compiler keeps equal numbers only once, so theirs may lie anywhere. Those of the tables behind lie in a row.
  constexpr uint32_t kTableNumbers = 0x82557E20;
  const uint32_t place = original + uint32_t(shift);
  const bool isFound = piece.kind == PieceKind::Table ||
                       (piece.kind == PieceKind::Text && IsSameText(original, place)) ||
                       (piece.kind == PieceKind::Number && original >= kTableNumbers);
  LogFound(fmt::format("what the original has at 0x{:08X}", original),
           isFound ? fmt::format("0x{:08X}", place) : "the program's own");
  if (!isFound) return;
  const auto* const data = static_cast<const char*>(TitleData(place, piece.size));
  const size_t size = piece.kind == PieceKind::Text ? std::strlen(data) + 1 : piece.size;
  std::memcpy(HostPointer(RoomFor(original)), data, size);
}

}  // namespace

void FindWorldData(const PPCImageInfo& info) {
  if (UnplacedData().empty()) return;
  const NamedPlaces named(info);
  const std::vector<std::pair<uint32_t, UnplacedPiece>> pieces(UnplacedData().begin(), UnplacedData().end());
  for (auto first = pieces.begin(); first != pieces.end();) {
    const WorldGap gap = WorldGapAt(first->first);
    const auto last = std::find_if(first, pieces.end(), [&](const auto& piece) { return piece.first >= gap.end; });
    const std::vector<int> shifts = FindShifts({first, last}, gap, named);
    for (const int shift : shifts) {
      CopyToRoom(first->first, shift, first->second);
      ++first;
    }
  }
}

}  // namespace title
