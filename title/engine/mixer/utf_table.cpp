/*
 * Reads cells out of a table where it lies, copying nothing but the list of columns. Open checks
 * the header and that the rows are there, then has ReadColumns work out where each column's values
 * are. After that Find gives the bytes of a cell, and Number, Float, Text, Data and PlaceOfData
 * read them by the column's type. Offsets of texts and data cells are checked when they are used,
 * so a bad one costs that cell and not the table.
 */
#include "title/engine/mixer/utf_table.h"

#include <algorithm>
#include <array>
#include <cstring>

#include "runtime/guest/number.h"

namespace title {
namespace {

constexpr uint32_t kMark = 0x40555446;  // "@UTF"
constexpr uint32_t kPrefixBytes = 8;    // mark and size, which the size leaves out
constexpr uint32_t kHeaderBytes = 24;

enum ColumnFlag : uint8_t {
  kColumnTypeMask = 0x0F,
  kColumnIsNamed = 0x10,
  kColumnHasConstant = 0x20,
  kColumnIsInRows = 0x40,
};

// Copies, since numbers can lie at any address: a row may be 13 bytes wide. The plus makes a plain
// number of the stored one, so auto doesn't return the guest type.
template <class Number>
auto At(const uint8_t* bytes) {
  Number number;
  std::memcpy(&number, bytes, sizeof(number));
  return +number;
}

uint32_t Width(UtfTable::Type type) {
  // Sixteen entries, as a type is read from four bits: 12 to 15 get width 0. A text takes 4 bytes
  // for its offset, data 8 for offset and size.
  constexpr std::array<uint8_t, 16> kWidths{1, 1, 2, 2, 4, 4, 8, 8, 4, 8, 4, 8};
  return kWidths[static_cast<uint8_t>(type)];
}

}  // namespace

bool UtfTable::IsMarked(std::span<const uint8_t> bytes) {
  return bytes.size() >= 4 && At<guest::u32>(bytes.data()) == kMark;
}

std::optional<UtfTable> UtfTable::Open(std::span<const uint8_t> bytes, bool isWhole) {
  if (!IsMarked(bytes) || bytes.size() < kPrefixBytes + kHeaderBytes) return {};
  const uint32_t bodySize = At<guest::u32>(&bytes[4]);
  const size_t there = std::min<size_t>(bodySize, bytes.size() - kPrefixBytes);
  if (there < kHeaderBytes || (isWhole && there < bodySize)) return {};
  const std::span<const uint8_t> body = bytes.subspan(kPrefixBytes, there);

  UtfTable table;
  table.size_ = bodySize + kPrefixBytes;
  // Offsets in the header count from the body, not from the mark.
  const uint32_t rows = At<guest::u16>(&body[2]), texts = At<guest::u32>(&body[4]), data = At<guest::u32>(&body[8]);
  const uint32_t name = At<guest::u32>(&body[12]);
  table.dataOffset_ = kPrefixBytes + data;
  table.rowWidth_ = At<guest::u16>(&body[18]);
  table.rowCount_ = At<guest::u32>(&body[20]);
  // Rows and texts have to begin in what is there, data only within the stated size, as OpenStart
  // may get bytes that end before it.
  if (rows > there || texts > there || data > bodySize) return {};
  // The count has a limit of its own, or rows of width 0 could be any number. The product needs 64
  // bits here; once it has passed, 32 are enough in Find.
  if (table.rowCount_ > there || uint64_t{table.rowCount_} * table.rowWidth_ > there - rows) return {};
  table.rows_ = body.subspan(rows);
  // Cut back to the last zero byte, so a text that starts inside also ends inside. Names are
  // looked up only after this.
  table.texts_ = body.subspan(texts);
  while (!table.texts_.empty() && table.texts_.back()) table.texts_ = table.texts_.first(table.texts_.size() - 1);
  if (isWhole) table.data_ = body.subspan(data);
  table.name_ = table.TextAt(name);

  if (!table.ReadColumns(body.subspan(kHeaderBytes), At<guest::u16>(&body[16]))) return {};
  return table;
}

bool UtfTable::ReadColumns(std::span<const uint8_t> bytes, uint32_t count) {
  const auto take = [&bytes](uint32_t size) {
    const uint8_t* taken = bytes.size() < size ? nullptr : bytes.data();
    if (taken) bytes = bytes.subspan(size);
    return taken;
  };
  uint32_t offset = 0;
  for (uint32_t i = 0; i < count; ++i) {
    const uint8_t* flags = take(1);
    if (!flags) return false;
    Column column{.type = static_cast<Type>(*flags & kColumnTypeMask), .isInRows = (*flags & kColumnIsInRows) != 0};
    if (*flags & kColumnIsNamed) {
      const uint8_t* name = take(4);
      if (!name) return false;
      column.name = TextAt(At<guest::u32>(name));
    }
    if (*flags & kColumnHasConstant) {
      column.constant = take(Width(column.type));
      if (!column.constant) return false;
    }
    if (column.isInRows) {
      // Only columns in the rows take room there: a byte, a 32-bit number and data get the offsets
      // 0, 1 and 5, and their sum of 13 has to fit the row's width.
      column.offset = offset;
      offset += Width(column.type);
    }
    columns_.push_back(column);
  }
  return !rowCount_ || offset <= rowWidth_;
}

std::string_view UtfTable::TextAt(uint32_t offset) const {
  const bool isThere = offset && offset < texts_.size();
  return isThere ? reinterpret_cast<const char*>(&texts_[offset]) : std::string_view();
}

std::optional<uint32_t> UtfTable::FindColumn(std::string_view name) const {
  for (uint32_t column = 0; column < columns_.size(); ++column) {
    if (columns_[column].name == name) return column;
  }
  return {};
}

std::optional<UtfTable::Type> UtfTable::TypeOf(uint32_t column) const {
  if (column >= columns_.size()) return {};
  return columns_[column].type;
}

std::optional<UtfTable::Cell> UtfTable::Find(uint32_t row, uint32_t column) const {
  if (column >= columns_.size()) return {};
  const Column& found = columns_[column];
  if (found.isInRows && row < rowCount_) return Cell{found.type, rows_.data() + row * rowWidth_ + found.offset};
  if (!found.constant) return {};
  return Cell{found.type, found.constant};
}

uint64_t UtfTable::Number(uint32_t row, uint32_t column) const {
  const auto cell = Find(row, column);
  if (!cell || cell->type > Type::Signed64) return 0;
  switch (Width(cell->type)) {
    case 1:
      return *cell->bytes;
    case 2:
      return At<guest::u16>(cell->bytes);
    case 4:
      return At<guest::u32>(cell->bytes);
    default:
      return At<guest::u64>(cell->bytes);
  }
}

float UtfTable::Float(uint32_t row, uint32_t column) const {
  const auto cell = Find(row, column);
  if (!cell) return 0;
  switch (cell->type) {
    case Type::Float:
    case Type::Unsigned32:
    case Type::Signed32:
      return At<guest::f32>(cell->bytes);
    case Type::Double:
      return static_cast<float>(At<guest::f64>(cell->bytes));
    default:
      return 0;
  }
}

std::string_view UtfTable::Text(uint32_t row, uint32_t column) const {
  const auto cell = Find(row, column);
  return cell && cell->type == Type::Text ? TextAt(At<guest::u32>(cell->bytes)) : std::string_view();
}

std::span<const uint8_t> UtfTable::Data(uint32_t row, uint32_t column) const {
  const auto cell = Find(row, column);
  if (!cell || cell->type != Type::Data) return {};
  // Both numbers are cut to what exists. In 3 bytes of data, offset 127 gives nothing, and offset
  // 1 with size 127 gives 2 bytes.
  const size_t offset = std::min<size_t>(At<guest::u32>(cell->bytes), data_.size());
  return data_.subspan(offset, std::min<size_t>(At<guest::u32>(cell->bytes + 4), data_.size() - offset));
}

UtfTable::Place UtfTable::PlaceOfData(uint32_t row, uint32_t column) const {
  // The place is given as stored, not cut, since after OpenStart the data needn't be there. The
  // offset includes the 8 bytes before the body.
  const auto cell = Find(row, column);
  if (!cell || cell->type != Type::Data) return {};
  return {dataOffset_ + At<guest::u32>(cell->bytes), At<guest::u32>(cell->bytes + 4)};
}

}  // namespace title
