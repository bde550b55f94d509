#include "runtime/guest/static.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <string>

#include "runtime/guest/image.h"
#include "runtime/guest/poison.h"
#include "runtime/guest/unplaced.h"

namespace guest {
namespace {

constexpr uint32_t kStaticsBegin = 0x10000000, kStaticsEnd = 0x20000000;
constexpr size_t kGap = 32;  // behind each global; the address sanitizer reports what is written there

// Made by one thread at a time: most globals before `main`, those of functions by the title's own.
uint32_t nextStatic = kStaticsBegin;

struct DeclaredConstant {
  size_t size = 0;
  Declaration declaration;
};

// A local static, so that it exists as soon as the first global of any source needs it before
// `main`.
std::map<uint32_t, DeclaredConstant>& Constants() {
  static std::map<uint32_t, DeclaredConstant> constants;
  return constants;
}

/// Where the globals that have a place in the title's data begin and end.
std::map<uint32_t, uint32_t>& KnownData() {
  static std::map<uint32_t, uint32_t> ranges;
  return ranges;
}

// Keeps the ranges apart: what overlaps or only touches becomes one. With 0x100-0x110 and
// 0x120-0x130 there, adding 0x110-0x120 leaves the single range 0x100-0x130.
void NoteKnownData(uint32_t begin, uint32_t end) {
  auto& ranges = KnownData();
  auto next = ranges.upper_bound(begin);
  if (next != ranges.begin() && std::prev(next)->second >= begin) begin = (--next)->first;
  while (next != ranges.end() && next->first <= end) {
    end = std::max(end, next->second);
    next = ranges.erase(next);
  }
  ranges.emplace_hint(next, begin, end);
}

[[noreturn]] void RefuseSecondStandIn(const Declaration& first, const Declaration& second) {
  std::fprintf(stderr,
               "%s:%u and %s:%u disagree about a number that the title's data holds once. A number of your own is a "
               "constexpr.\n",
               first.file_name(), first.line(), second.file_name(), second.line());
  std::abort();
}

/// Skips a conversion, whose '%' was read, and appends the kinds of the arguments that it takes.
void TakeConversion(const char*& format, std::string& arguments) {
  for (; *format && std::strchr("-+ #0123456789.*", *format); ++format) {
    if (*format == '*') arguments += 'd';
  }
  for (; *format && std::strchr("hljztLqIw", *format); ++format) {
    if (*format != 'h') arguments += *format;  // small numbers come as whole ones
  }
  if (!*format) return;
  const char conversion = *format++;
  if (conversion == '%') return;
  const bool isWhole = std::strchr("diuxXoc", conversion), isReal = std::strchr("fFeEgGaA", conversion);
  arguments += isWhole ? 'd' : isReal ? 'f' : conversion;
}

// "%*d of %5.1f" gives "ddf", as the star takes a whole number of its own; "%%" gives nothing.
std::string Arguments(const char* format) {
  std::string arguments;
  while ((format = std::strchr(format, '%'))) TakeConversion(++format, arguments);
  return arguments;
}

}  // namespace

bool Constant<Format>::TakeSameArguments(const char* format, const char* other) {
  return Arguments(format) == Arguments(other);
}

void* AllocateStatic(size_t size, size_t alignment) {
  // In 64 bits the sum can't wrap. The alignment has to be a power of two: from 0x10000010, 32
  // leads to 0x10000020.
  const uint64_t start = (uint64_t{nextStatic} + alignment - 1) & ~uint64_t{alignment - 1};
  if (start + size + kGap > kStaticsEnd) {
    std::fprintf(stderr, "Title: no room for a global of %zu bytes\n", size);
    std::abort();
  }
  const auto address = static_cast<uint32_t>(start);
  Commit(address, static_cast<uint32_t>(size + kGap));
  nextStatic = static_cast<uint32_t>((start + size + kGap + 15) & ~uint64_t{15});
  void* place = HostPointer(address);
  Poison(static_cast<char*>(place) + size, kGap);
  return place;
}

void* TitleData(uint32_t address, size_t size) {
  // A room is no part of the image, so it stays out of the known data; NoteUnplaced commits it.
  if (IsRoom(address)) {
    NoteUnplaced(address, {size});
    return HostPointer(address);
  }
  Commit(address, static_cast<uint32_t>(size));
  NoteKnownData(address, static_cast<uint32_t>(address + size));
  return HostPointer(address);
}

// Looks at the last known range that starts before the end of the asked one. With 0x100-0x140
// known, 0x20 bytes at 0x130 give 0x140; 0 means that nothing there is known.
uint32_t KnownDataEnd(uint32_t address, size_t size) {
  const auto next = KnownData().lower_bound(static_cast<uint32_t>(address + size));
  if (next == KnownData().begin()) return 0;
  const uint32_t end = std::prev(next)->second;
  return end > address ? end : 0;
}

// Walks the known ranges in order and takes the gaps: 0x100-0x200 with 0x120-0x140 known gives
// 0x100-0x120 and 0x140-0x200.
std::vector<std::span<const uint8_t>> UnknownData(uint32_t begin, uint32_t end) {
  std::vector<std::span<const uint8_t>> stretches;
  const auto add = [&](uint32_t stretchEnd) {
    const auto* const data = static_cast<const uint8_t*>(HostPointer(begin));
    if (begin < stretchEnd) stretches.emplace_back(data, stretchEnd - begin);
  };
  for (const auto& [knownBegin, knownEnd] : KnownData()) {
    add(std::min(knownBegin, end));
    begin = std::max(begin, knownEnd);
  }
  add(end);
  return stretches;
}

std::vector<DeclaredValue> DeclaredValues() {
  std::vector<DeclaredValue> values;
  for (const auto& [address, constant] : Constants()) {
    const void* const place = HostPointer(address);
    // Left to NamedTexts: these bytes are an address, of use only together with its text.
    if (std::ranges::find(NamedTexts(), place) != NamedTexts().end()) continue;
    values.push_back({{static_cast<const uint8_t*>(place), constant.size}, constant.declaration});
  }
  return values;
}

const void* DeclareConstant(DataAddress where, const void* standIn, size_t size, const Declaration& declaration,
                            bool isText) {
  const uint32_t address = where;
  void* place = TitleData(address, size);
  // TitleData has noted the room as a table; this second note sets the real kind.
  if (!where.IsKnown()) NoteUnplaced(address, {size, isText ? PieceKind::Text : PieceKind::Number});
  auto& constants = Constants();
  if (!LoadedImage().empty() && (where.IsKnown() || constants.contains(address))) return place;  // the value is there
  const auto next = constants.lower_bound(static_cast<uint32_t>(address + size));
  if (next != constants.begin()) {
    const auto& [start, other] = *std::prev(next);
    const bool overlaps = address < start + other.size;
    // The whole new size is compared with what lies there, so a longer constant passes over a
    // shorter one only if the bytes behind that agree too.
    if (overlaps && std::memcmp(place, standIn, size) != 0) RefuseSecondStandIn(other.declaration, declaration);
  }
  std::memcpy(place, standIn, size);
  DeclaredConstant& known = constants[address];
  if (size > known.size) known = {size, declaration};
  return place;
}

const Ptr<const char>* DeclareNamedText(DataAddress where, const char* standIn, size_t size,
                                        const Declaration& declaration) {
  // A Ptr holds a guest address, so the text has to be copied there first. As each call makes a
  // new copy, a second named text for the same place is refused while no image is loaded.
  char* const text = static_cast<char*>(AllocateStatic(size, 1));
  std::memcpy(text, standIn, size);
  const Ptr<const char> name = text;
  const void* const place = DeclareConstant(where, &name, sizeof name, declaration);
  NamedTexts().push_back(static_cast<Ptr<const char>*>(const_cast<void*>(place)));
  return NamedTexts().back();
}

std::vector<Ptr<const char>*>& NamedTexts() {
  static std::vector<Ptr<const char>*> names;
  return names;
}

}  // namespace guest
