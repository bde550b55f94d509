// Data without a known address, which the title finds by its form: tables of its data, and names of files.
#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "sample/sample.h"

namespace sample {

/// Where the data of the title's modules lie. Tables come behind what is there already.
enum class TablePlace : uint32_t {
  ShotModels = 0x820099B8,
  Records = 0x82013D78,
  Shields = 0x82024A88,
  Programs = 0x825152F4,
  Scenes = 0x8252438C,
  Bursts = 0x82532C58,
  Effects = 0x82533150,
  Fonts = 0x82537574,
  Scenery = 0x8253C5D8,
  Sounds = 0x8255A000,
};

template <class Row>
std::span<Row> AddTable(TablePlace place, size_t rows) {
  return {static_cast<Row*>(AddData(rows * sizeof(Row), uint32_t(place))), rows};
}
template <class Row>
void AddTable(TablePlace place, std::span<const Row> rows) {
  std::ranges::copy(rows, AddTable<Row>(place, rows.size()).begin());
}

/// Of a file that the title finds by what it holds. Returns the name.
inline std::string AddFileName(std::string_view name) { return AddText(name).get(); }

/// Names that a routine of the title gives to parts of a layout, in the order of their use. The last one lies first,
/// from this place on.
inline void AddNamesInCode(uint32_t first, const std::vector<std::string>& names) {
  uint32_t place = guest::DataAddress(first);
  for (auto name = std::rbegin(names); name != std::rend(names); ++name) {
    void* const text = AddData(name->size() + 1, place);
    name->copy(static_cast<char*>(text), name->size());
    place = guest::GuestAddress(text);
  }
}

}  // namespace sample
