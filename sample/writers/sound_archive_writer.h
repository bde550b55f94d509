// Makes archives of sounds.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "sample/writers/packed_block_writer.h"
#include "sample/writers/utf_writer.h"

namespace sample {

// Collects sounds in one body and puts a table in front that says where each lies. Add appends a
// sound, padded to a sector, with its rows in two tables. Finish nests both in the single row of
// an outer table. Offsets count from the body's beginning, which `start` gives.
class SoundArchiveWriter {
 public:
  /// Sounds are packed when that makes them much smaller. Their identifiers count from 0.
  void Add(const std::string& path, const std::string& sound) {
    std::string packed = BlockPacker::Pack(sound);
    // The limit is rounded down before it is multiplied: a sound of 105 bytes is stored packed at
    // up to 90, and one below 10 bytes stays plain.
    const std::string& stored = packed.empty() || packed.size() > sound.size() / 10 * 9 ? sound : packed;
    const size_t name = path.rfind('/') + 1;
    files_.Add({path.substr(0, name ? name - 1 : 0), path.substr(name), static_cast<uint32_t>(stored.size()),
                static_cast<uint32_t>(sound.size()), static_cast<uint32_t>(sounds_.size()), count_});
    ids_.Add({count_, uint32_t{count_}});
    ++count_;
    sounds_ += stored;
    sounds_.resize(UpToSector(sounds_.size()));
  }

  /// `more` are columns of the archive's only row, also in place of those that it has anyway.
  std::string Finish(const std::map<std::string, UtfCell>& more = {}) {
    std::map<std::string, UtfCell> cells = more;
    cells.emplace("files", UtfData{files_.Finish()});
    cells.emplace("ids", UtfData{ids_.Finish()});
    const auto make = [&cells](size_t start) {
      cells["start"] = static_cast<uint32_t>(start);
      std::vector<std::string> columns;
      UtfRow row;
      for (const auto& [column, cell] : cells) {
        columns.push_back(column);
        row.push_back(cell);
      }
      UtfWriter archive("archive", columns);
      archive.Add(row);
      return archive.Finish();
    };
    // The table holds its own padded length, so it is made once to be measured, then again: 3000
    // bytes give 4096. The second has to fit in that, since resize would cut it.
    const size_t start = UpToSector(make(0).size());
    std::string archive = make(start);
    archive.resize(start);
    return archive + sounds_;
  }

 private:
  static size_t UpToSector(size_t size) { return (size + 2047) / 2048 * 2048; }

  UtfWriter files_{"files", {"folder", "name", "stored", "bytes", "offset", "id"}};
  UtfWriter ids_{"ids", {"id", "row"}};
  uint16_t count_ = 0;
  std::string sounds_;
};

}  // namespace sample
