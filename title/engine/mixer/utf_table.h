// Tables with typed columns, as sound banks and chunk tables are made of ("@UTF"). A table is read where it lies.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <utility>

#include "title/engine/core/containers.h"

namespace title {

class UtfTable {
 public:
  enum class Type : uint8_t {
    Unsigned8,
    Signed8,
    Unsigned16,
    Signed16,
    Unsigned32,
    Signed32,
    Unsigned64,
    Signed64,
    Float,
    Double,
    Text,
    Data,
  };

  /// Whether the bytes begin as a table does.
  static bool IsMarked(std::span<const uint8_t> bytes);
  /// Nothing when the bytes don't start with a whole table, or a part of it points outside. The bytes have to stay in
  /// place for as long as the table, its texts and its data are used.
  static std::optional<UtfTable> Open(std::span<const uint8_t> bytes) { return Open(bytes, true); }
  /// The same while only the start of a file is there. Data is somewhere in the file then, and can't be read yet.
  static std::optional<UtfTable> OpenStart(std::span<const uint8_t> bytes) { return Open(bytes, false); }

  uint32_t Size() const { return size_; }  ///< in bytes, all of it
  std::string_view Name() const { return name_; }
  uint32_t RowCount() const { return rowCount_; }
  uint32_t ColumnCount() const { return static_cast<uint32_t>(columns_.size()); }
  std::optional<uint32_t> FindColumn(std::string_view name) const;
  std::optional<Type> TypeOf(uint32_t column) const;

  // A cell. For rows beyond the last, the column's own value holds. What isn't there, or is of another kind, reads as
  // zero or as empty.
  uint64_t Number(uint32_t row, uint32_t column) const;  ///< as stored, without a sign
  float Float(uint32_t row, uint32_t column) const;      ///< whole numbers of 32 bits count as the bits of one
  std::string_view Text(uint32_t row, uint32_t column) const;
  std::span<const uint8_t> Data(uint32_t row, uint32_t column) const;

  struct Place {
    uint32_t offset, size;  ///< in bytes, from the table's first
  };
  Place PlaceOfData(uint32_t row, uint32_t column) const;

 private:
  struct Column {
    Type type;
    std::string_view name;
    const uint8_t* constant;  ///< null: it has none
    bool isInRows;
    uint32_t offset;  ///< in each row
  };
  struct Cell {
    Type type;
    const uint8_t* bytes;
  };

  static std::optional<UtfTable> Open(std::span<const uint8_t> bytes, bool isWhole);

  UtfTable() = default;
  bool ReadColumns(std::span<const uint8_t> body, uint32_t count);
  std::string_view TextAt(uint32_t offset) const;
  std::optional<Cell> Find(uint32_t row, uint32_t column) const;

  uint32_t size_, rowCount_, rowWidth_, dataOffset_;
  std::string_view name_;
  std::span<const uint8_t> rows_, texts_, data_;
  Vector<Column> columns_;
};

}  // namespace title
