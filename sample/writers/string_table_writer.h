// Makes the files of the title's texts.
#pragma once

#include <map>
#include <string>

#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"

namespace sample {

/// The texts by their numbers, up to `count`. Those that aren't there are empty.
inline std::string MakeStringTable(const std::map<int, std::string>& texts, int count = 818) {
  title::Vector<title::String> strings(static_cast<size_t>(count));
  for (const auto& [id, text] : texts) strings[static_cast<size_t>(id)] = text;
  title::Vector<guest::Ptr<const char>> table;
  for (const title::String& string : strings) table.push_back(string.c_str());
  table.push_back(nullptr);
  FileWriter file(std::endian::big);
  file.Add(table);
  return file.Finish();
}

}  // namespace sample
