// Makes tables with typed columns, as sound banks and chunk tables are made of.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "runtime/guest/number.h"

namespace sample {

/// The kinds of the first row's cells are those of the columns.
class UtfTableWriter {
 public:
  // A type of its own, so that a cell can tell raw bytes from text: bytes are stored with their
  // size, text with a closing zero.
  struct Data {
    std::string bytes;
  };
  using Cell = std::variant<uint8_t, uint16_t, int16_t, uint32_t, float, std::string, Data>;

  explicit UtfTableWriter(std::string name) : name_(std::move(name)) {}

  // Each row needs the same kinds of cells, in the same order, as the first one; nothing checks
  // this.
  void Row(std::vector<Cell> cells) { rows_.push_back(std::move(cells)); }
  const std::string& Name() const { return name_; }
  bool IsEmpty() const { return rows_.empty(); }

  std::string Finish() const {
    constexpr uint32_t kPrefixBytes = 8, kHeaderBytes = 24;
    constexpr uint8_t kInRows = 0x40;
    // In the order of the alternatives of Cell, whose index picks the type. A uint32_t has index
    // 3, so its column becomes 0x44.
    constexpr uint8_t kTypes[] = {0, 2, 3, 4, 8, 10, 11};
    // The zero at the start is the text that all empty ones share, at offset 0.
    std::string columns, rows, texts(1, '\0'), data;
    const uint32_t name = AddText(texts, name_);
    if (!rows_.empty()) {
      for (const Cell& cell : rows_.front()) columns += static_cast<char>(kInRows | kTypes[cell.index()]);
    }
    for (const auto& row : rows_) {
      for (const Cell& cell : row) AddCell(rows, texts, data, cell);
    }
    // Offsets count from behind the 8 bytes of the prefix. Three rows of a uint32_t and a text
    // give 2 bytes of columns and 24 of rows: the rows start at 26, the texts at 50.
    const uint32_t rowsOffset = kHeaderBytes + Size(columns), textsOffset = rowsOffset + Size(rows);
    // Pads the texts until the data behind them start at a multiple of 32 in the whole file,
    // prefix included. The offsets of blocks within the data rely on this.
    Align(texts, textsOffset + kPrefixBytes);
    Align(data);

    std::string file = "@UTF";
    Add<guest::u32>(file, textsOffset + Size(texts) + Size(data));
    Add<guest::u16>(file, 0);
    Add<guest::u16>(file, static_cast<uint16_t>(rowsOffset));
    Add<guest::u32>(file, textsOffset);
    Add<guest::u32>(file, textsOffset + Size(texts));
    Add<guest::u32>(file, name);
    Add<guest::u16>(file, static_cast<uint16_t>(columns.size()));
    // The bytes of one row, 24 / 3 = 8 in the example above. Without rows there is nothing to
    // divide by.
    Add<guest::u16>(file, static_cast<uint16_t>(rows_.empty() ? 0 : rows.size() / rows_.size()));
    Add<guest::u32>(file, Size(rows_));
    return file + columns + rows + texts + data;
  }

 private:
  template <class Bytes>
  static uint32_t Size(const Bytes& bytes) {
    return static_cast<uint32_t>(bytes.size());
  }
  /// Data lie at round places in the file. `before`: how much lies before the bytes.
  static void Align(std::string& bytes, uint32_t before = 0) {
    constexpr uint32_t kAlignment = 32;
    while ((before + bytes.size()) % kAlignment) bytes += '\0';
  }
  template <class Number>
  static void Add(std::string& bytes, Number number) {
    // Copies the bytes as they lie in memory, so the type that the caller names decides the
    // layout.
    bytes.append(reinterpret_cast<const char*>(&number), sizeof(number));
  }
  static uint32_t AddText(std::string& texts, const std::string& text) {
    if (text.empty()) return 0;
    const uint32_t offset = Size(texts);
    texts += text + '\0';
    return offset;
  }
  static void AddCell(std::string& rows, std::string& texts, std::string& data, const Cell& cell) {
    if (const auto* number = std::get_if<uint8_t>(&cell)) Add<guest::u8>(rows, *number);
    if (const auto* number = std::get_if<uint16_t>(&cell)) Add<guest::u16>(rows, *number);
    if (const auto* number = std::get_if<int16_t>(&cell)) Add<guest::s16>(rows, *number);
    if (const auto* number = std::get_if<uint32_t>(&cell)) Add<guest::u32>(rows, *number);
    if (const auto* number = std::get_if<float>(&cell)) Add<guest::f32>(rows, *number);
    if (const auto* text = std::get_if<std::string>(&cell)) Add<guest::u32>(rows, AddText(texts, *text));
    if (const auto* block = std::get_if<Data>(&cell)) {
      // Has to come before the offset is taken. After a first block of 40 bytes, the second one
      // starts at 64.
      Align(data);
      Add<guest::u32>(rows, Size(data));
      Add<guest::u32>(rows, Size(block->bytes));
      data += block->bytes;
    }
  }

  const std::string name_;
  std::vector<std::vector<Cell>> rows_;
};

}  // namespace sample
