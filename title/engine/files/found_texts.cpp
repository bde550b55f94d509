#include "title/engine/files/found_texts.h"

#include <algorithm>
#include <cstring>
#include <span>

#include "runtime/app/log.h"
#include "title/engine/files/image_search.h"

namespace title {
namespace {

constexpr size_t kStep = 4;  // each begins at a multiple of it
// The text with its closing zero, filled up to a multiple of 4: length 3 takes 4 bytes, 4 takes 8.
constexpr size_t SizeOf(size_t length) { return (length / kStep + 1) * kStep; }

// The zeros behind the text matter as much as its letters: they rule out longer texts that merely
// begin alike.
bool IsText(std::span<const uint8_t> bytes, size_t length) {
  const auto end = bytes.begin() + ptrdiff_t(length);
  return std::all_of(bytes.begin(), end, [](uint8_t byte) { return byte >= ' ' && byte <= '~'; }) &&
         std::all_of(end, bytes.end(), [](uint8_t byte) { return byte == 0; });
}

/// Empty when texts of other lengths lie there.
std::vector<const char*> ReadTexts(std::span<const uint8_t> data, const std::vector<size_t>& lengths) {
  std::vector<const char*> texts;
  for (const size_t length : lengths) {
    const size_t size = SizeOf(length);
    if (data.size() < size || !IsText(data.first(size), length)) return {};
    texts.push_back(reinterpret_cast<const char*>(data.data()));
    data = data.subspan(size);
  }
  return texts;
}

/// Calls `use` for each row of texts with these lengths.
template <class Use>
void ForEachRow(const std::vector<size_t>& lengths, Use use) {
  for (std::span<const uint8_t> data : UnknownImageData()) {
    for (; data.size() >= kStep; data = data.subspan(kStep)) {
      if (const auto texts = ReadTexts(data, lengths); !texts.empty()) use(texts);
    }
  }
}

/// Null: none ends there.
const char* TextBefore(const char* place) {
  constexpr size_t kLongest = 64;
  // Walks back until a zero lies before it. For "june" with its four zeros it starts on the zeros,
  // sees the e before them and steps to the j.
  const char* text = place - kStep;
  while (text[-1] && place - text < ptrdiff_t(kLongest)) text -= kStep;
  const size_t length = TextInImage(text).size();
  return length && text + SizeOf(length) == place ? text : nullptr;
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
  // Without an image the search isn't marked as done, so a later access tries again.
  if (isSought_ || guest::LoadedImage().empty()) return;
  isSought_ = true;
  std::vector<size_t> lengths;
  for (const char* const text : texts_) lengths.push_back(std::strlen(text));
  std::vector<std::vector<const char*>> rows;
  ForEachRow(lengths, [&](const auto& row) { rows.push_back(row); });
  std::ranges::reverse(lengths);  // the first one may lie last
  ForEachRow(lengths, [&](const auto& row) { rows.emplace_back(row.rbegin(), row.rend()); });
  rex::Log("files").info("The image's texts of {}: {} places look like them", name_, rows.size());
  if (rows.size() != 1) return;
  texts_ = rows[0];
  const char* const last = texts_.back();
  const char* const behind = last + SizeOf(std::strlen(last));
  // In a reversed row the last text has the lowest address, so the next one lies before it.
  next_ = last < texts_.front() ? TextBefore(last) : TextInImage(behind).empty() ? nullptr : behind;
}

}  // namespace title
