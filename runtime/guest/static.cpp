#include "runtime/guest/static.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>

#include "runtime/guest/image.h"
#include "runtime/guest/poison.h"
#include "runtime/guest/unplaced.h"

namespace guest {
namespace {

constexpr uint32_t kStaticsBegin = 0x10000000, kStaticsEnd = 0x20000000;
constexpr size_t kGap = 32;  // behind each global; the address sanitizer reports what is written there

// Made by one thread at a time: most globals before `main`, those of functions by the title's own.
uint32_t nextStatic = kStaticsBegin;

std::map<uint32_t, size_t>& Constants() {
  static std::map<uint32_t, size_t> constants;
  return constants;
}

/// Where the globals that have a place in the image begin and end.
std::map<uint32_t, uint32_t>& KnownData() {
  static std::map<uint32_t, uint32_t> ranges;
  return ranges;
}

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

bool IsText(const void* data, size_t size) {
  return size > 1 && std::memchr(data, 0, size) == static_cast<const char*>(data) + size - 1;
}

}  // namespace

void* AllocateStatic(size_t size, size_t alignment) {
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

void* ImageData(uint32_t address, size_t size) {
  if (IsRoom(address)) {
    NoteUnplaced(address, {size});
    return HostPointer(address);
  }
  Commit(address, static_cast<uint32_t>(size));
  NoteKnownData(address, static_cast<uint32_t>(address + size));
  return HostPointer(address);
}

uint32_t KnownDataEnd(uint32_t address, size_t size) {
  const auto next = KnownData().lower_bound(static_cast<uint32_t>(address + size));
  if (next == KnownData().begin()) return 0;
  const uint32_t end = std::prev(next)->second;
  return end > address ? end : 0;
}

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

const void* DeclareConstant(ImageAddress where, const void* standIn, size_t size) {
  const uint32_t address = where;
  void* place = ImageData(address, size);
  if (!where.IsKnown()) NoteUnplaced(address, {size, IsText(standIn, size) ? PieceKind::Text : PieceKind::Number});
  auto& constants = Constants();
  if (!LoadedImage().empty() && (where.IsKnown() || constants.contains(address))) return place;  // the value is there
  auto next = constants.upper_bound(address);
  const auto overlaps = [&](uint32_t start, size_t length) {
    return start < address + size && address < start + length;
  };
  const bool taken = (next != constants.end() && overlaps(next->first, next->second)) ||
                     (next != constants.begin() && overlaps(std::prev(next)->first, std::prev(next)->second));
  if (taken && std::memcmp(place, standIn, size) != 0) {
    std::fprintf(stderr, "Title: two stand-ins for the constant at 0x%08X\n", address);
    std::abort();
  }
  std::memcpy(place, standIn, size);
  size_t& known = constants[address];
  if (size > known) known = size;
  return place;
}

const Ptr<const char>* DeclareNamedText(ImageAddress where, const char* standIn, size_t size) {
  char* const text = static_cast<char*>(AllocateStatic(size, 1));
  std::memcpy(text, standIn, size);
  const Ptr<const char> name = text;
  const void* const place = DeclareConstant(where, &name, sizeof name);
  NamedTexts().push_back(static_cast<Ptr<const char>*>(const_cast<void*>(place)));
  return NamedTexts().back();
}

std::vector<Ptr<const char>*>& NamedTexts() {
  static std::vector<Ptr<const char>*> names;
  return names;
}

}  // namespace guest
