#include "title/engine/found/found_texts.h"

#include <algorithm>
#include <cstring>
#include <span>
#include <string_view>

#include "title/engine/found/guess.h"
#include "title/engine/found/title_data.h"

namespace title {
namespace {

using Texts = std::span<const std::string_view>;

/// Whether no other data lie between two texts, each of which begins at a whole word.
bool AreNeighbours(std::string_view text, std::string_view other) {
  const auto [first, second] = std::minmax(text, other, [](auto a, auto b) { return a.data() < b.data(); });
  // The closing zero needs a byte of its own, so "nine" takes 8 bytes, just as "seven" does.
  return first.data() + (first.size() / sizeof(u32) + 1) * sizeof(u32) == second.data();
}

/// Whether they lie in a row and are as long as these.
bool IsRow(Texts texts, std::span<const char* const> standIns) {
  const auto isAsLong = [](std::string_view text, const char* standIn) { return text.size() == std::strlen(standIn); };
  return std::ranges::equal(texts, standIns, isAsLong) &&
         std::ranges::adjacent_find(texts, std::not_fn(AreNeighbours)) == texts.end();
}

}  // namespace

const char* FoundTexts::operator[](size_t number) const {
  Seek();
  return texts_[number];
}
const char* FoundTexts::Next() const {
  Seek();
  return next_;
}

void FoundTexts::Seek() const {
  if (isSought_ || !IsGameLoaded()) return;
  isSought_ = true;
  std::vector<std::string_view> texts;
  for (const AddressRange& section : kDataSections) {
    ForEachText(section, [&](std::string_view text) {
      if (!IsKnown(text.data())) texts.push_back(text);
    });
  }
  const size_t count = texts_.size();
  std::vector<std::string_view> found;  // and the one behind them
  int places = 0;
  // The lengths have to read differently backwards, or one row would count in both orders.
  for (int order = 0; order < 2; ++order) {
    for (size_t i = 0; i + count <= texts.size(); ++i) {
      if (!IsRow(Texts(texts).subspan(i, count), texts_)) continue;
      ++places;
      // These are views of the texts themselves, so reversing the list afterwards doesn't change
      // them.
      found.assign(texts.begin() + i, texts.begin() + std::min(i + count + 1, texts.size()));
    }
    std::ranges::reverse(texts);  // the first one may lie last
  }
  if (places != 1) return LogMissing(name_, fmt::format("{} places look like them", places));
  LogFound(name_, fmt::format("0x{:08X}", GuestAddress(found[0].data())));
  std::ranges::transform(found.begin(), found.begin() + count, texts_.begin(), &std::string_view::data);
  // For a row found in reverse this is the text at the lower address, which AreNeighbours() allows
  // for.
  if (found.size() > count && AreNeighbours(found[count - 1], found[count])) next_ = found[count].data();
}

}  // namespace title
