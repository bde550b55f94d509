// Room in the image for what the title finds by its form, as no address leads to it: tables, and the names of files.
// What these lead to has its room elsewhere (`AddData`).
#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <string_view>

namespace sample {

void* AddTable(size_t size);
template <class Row>
void AddTable(std::span<const Row> rows) {
  std::ranges::copy(rows, static_cast<Row*>(AddTable(rows.size_bytes())));
}
/// Returns the name.
std::string AddFileName(std::string_view name);

}  // namespace sample
