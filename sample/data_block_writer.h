// Makes data blocks: files that map names to values.
#pragma once

#include <map>
#include <string>

#include "sample/file_writer.h"
#include "title/core/containers.h"
#include "title/core/data_block.h"

namespace sample {

inline std::string MakeDataBlock(const std::map<std::string, uint32_t>& values) {
  title::List<title::String> names;
  title::Vector<title::DataBlockEntry> entries;
  for (const auto& [name, value] : values) entries.push_back({names.emplace_back(name).c_str(), value});
  // Without an empty place in the table, a search goes through all of it.
  title::DataBlock block{.magic = title::kDataBlockMagic,
                         .kind = uint32_t(title::DataBlockKind::HashBySum),
                         .table = entries.data(),
                         .bucketCount = uint32_t(entries.size())};
  FileWriter file;
  file.Add(block);
  file.Add(entries);
  return file.Finish();
}

}  // namespace sample
