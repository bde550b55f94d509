// What it costs to find a table of the title's data by its form: the first pictures wait for it.
#include <algorithm>
#include <cstdint>
#include <random>
#include <span>

#include "bench/ratio.h"
#include "runtime/app/log.h"
#include "title/engine/found/found_table.h"

namespace {

using guest::u32;

/// As dense as a game's own data. Nothing that the title knows lies there.
std::span<const u32> Data() {
  static const std::span<const u32> data = [] {
    constexpr uint32_t kBegin = 0x820A0000, kEnd = 0x82130000;
    guest::Commit(title::kDataSections[0].first, title::kDataSections[1].last - title::kDataSections[0].first);
    const std::span words(static_cast<u32*>(guest::HostPointer(kBegin)), (kEnd - kBegin) / sizeof(u32));
    std::minstd_rand random(1);
    for (u32& word : words) word = random() >> random() % 32;
    return words;
  }();
  return data;
}

struct Row {
  u32 kind, place;
};

const void* Search() {
  Data();
  const auto fits = [](const void* row) { return static_cast<const Row*>(row)->kind - 1 < 9; };
  spdlog::logger& log = rex::Log("found");
  const spdlog::level::level_enum level = log.level();
  log.set_level(spdlog::level::off);
  const void* const found = title::FindTable({.name = "rows", .rows = 60, .rowSize = sizeof(Row), .fits = fits});
  log.set_level(level);
  return found;
}

/// The least that any search has to do.
int64_t CountSmallNumbers() {
  return std::ranges::count_if(Data(), [](uint32_t word) { return word - 1 < 9; });
}

const bench::Ratio kSearch{"Table found by its form, to a look at every word", 30, Search, CountSmallNumbers};

}  // namespace
