// Makes tables with typed columns, as sound banks consist of.
#pragma once

#include <bit>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

namespace sample {

// Builds one table in memory and returns it as a string of big-endian bytes. Added rows go
// straight into three growing buffers: cells of fixed width, the texts those cells point to, and
// binary data. The rows come first; Finish then adds the names to the texts, works out where the
// parts begin and joins them behind a header.
struct UtfData {
  std::string bytes;
};
/// The column's type is that of its cells.
using UtfCell = std::variant<uint8_t, uint16_t, int16_t, uint32_t, float, std::string, UtfData>;
using UtfRow = std::vector<UtfCell>;

class UtfWriter {
 public:
  UtfWriter(const std::string& name, std::vector<std::string> columns) : name_(name), columns_(std::move(columns)) {
    texts_.push_back('\0');
  }

  const std::string& Name() const { return name_; }
  bool IsEmpty() const { return rowCount_ == 0; }

  void Add(const UtfRow& row) {
    if (row.size() != columns_.size()) throw std::logic_error("a row that doesn't fit its table");
    // The first row sets the types that later rows are held to. Rows therefore have equal widths,
    // which Finish relies on when it divides by the row count.
    if (types_.empty()) {
      for (const UtfCell& cell : row) types_.push_back(cell.index());
    }
    for (size_t i = 0; i < row.size(); ++i) {
      if (row[i].index() != types_[i]) throw std::logic_error("a cell of another type than its column");
      std::visit([this](const auto& value) { Cell(value); }, row[i]);
    }
    ++rowCount_;
  }

  std::string Finish() {
    // Indexed by the alternatives of UtfCell, so both lists must keep the same order: a float is
    // alternative 4 and gets 8.
    static constexpr char kTypes[]{0, 2, 3, 4, 8, 10, 11};
    constexpr char kNamed = 0x10, kInRows = 0x40;
    std::string columns;
    for (size_t i = 0; i < columns_.size(); ++i) {
      columns += static_cast<char>(kNamed | kInRows | kTypes[types_.empty() ? 0 : types_[i]]);
      Append(columns, Text(columns_[i]));
    }
    const uint32_t name = Text(name_);
    // Places count from byte 8 of the file, behind the first four characters and the size.
    const uint32_t rows = static_cast<uint32_t>(kHeaderBytes + columns.size());
    const uint32_t texts = rows + static_cast<uint32_t>(rows_.size());
    // Must follow the last call of Text. Zeros fill up to a multiple of 32: texts at 50 with 20
    // bytes grow to 46, so the data begins at 96.
    texts_.resize((texts + texts_.size() + 31) / 32 * 32 - texts);
    const uint32_t data = texts + static_cast<uint32_t>(texts_.size());

    std::string file = "@UTF";
    for (const uint32_t word : {data + static_cast<uint32_t>(data_.size()), rows, texts, data, name}) {
      Append(file, word);
    }
    Append(file, static_cast<uint16_t>(columns_.size()));
    Append(file, static_cast<uint16_t>(rowCount_ ? rows_.size() / rowCount_ : 0));
    Append(file, rowCount_);
    return file + columns + rows_ + texts_ + data_;
  }

 private:
  static constexpr uint32_t kHeaderBytes = 24;

  template <class Number>
  static void Append(std::string& bytes, Number number) {
    for (int shift = 8 * sizeof(number) - 8; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
  }

  uint32_t Text(const std::string& text) {
    // Place 0 holds the zero byte from the constructor, which serves as the empty text.
    if (text.empty()) return 0;
    const uint32_t place = static_cast<uint32_t>(texts_.size());
    texts_.append(text).push_back('\0');
    return place;
  }

  template <class Number>
  void Cell(Number number) {
    Append(rows_, number);
  }
  void Cell(float number) { Append(rows_, std::bit_cast<uint32_t>(number)); }
  void Cell(const std::string& text) { Append(rows_, Text(text)); }
  /// An empty cell may lie behind the end of the data.
  void Cell(const UtfData& data) {
    // Rounded up to 32: behind 5 bytes of data the next cell begins at 32.
    const size_t place = (data_.size() + 31) / 32 * 32;
    Append(rows_, static_cast<uint32_t>(place));
    Append(rows_, static_cast<uint32_t>(data.bytes.size()));
    if (data.bytes.empty()) return;
    data_.resize(place);
    data_ += data.bytes;
  }

  std::string name_;
  std::vector<std::string> columns_;
  std::vector<size_t> types_;
  uint32_t rowCount_ = 0;
  std::string rows_, texts_, data_;
};

}  // namespace sample
