// Archives of sounds: files that hold many, some of them packed. One is found by its path, by its place in the list, by
// its identifier, or among the members of a group.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/sound_file.h"
#include "title/engine/mixer/utf_table.h"

namespace title {

class SoundArchive {
 public:
  struct Entry {
    std::string_view folder, name;  ///< empty when the archive only knows its identifier
    uint16_t id;
    std::string_view text;  ///< this and the value are what its maker noted
    uint32_t value;
    FilePlace place;
  };

  /// Starts to read what the archive holds. What was found in the one before is gone.
  void Open(const String& path);
  bool IsLoading() const { return isLoading_; }
  /// Goes on with it.
  void Step();

  // Null when there is none, and until the archive is read.
  /// Paths know no case, and both separators. "ID:17" in one means an identifier.
  const Entry* Find(std::string_view path) const;
  const Entry* FindByIndex(uint32_t index) const;
  const Entry* FindById(uint16_t id) const;
  // The engine offers groups as well; this game finds its sounds by their paths.
  /// In a group ("menus/buttons") and those below it; unless it is empty, only with this attribute. Without a path, the
  /// only one that there is.
  const Entry* FindInGroup(std::string_view group, std::string_view attribute, std::string_view path) const;
  const Entry* FindInGroup(std::string_view group, std::string_view attribute, uint16_t id) const;

  /// What the archive lacks lies in a file of its own, beside it.
  FilePlace Locate(std::string_view path) const;

 private:
  bool Read();
  void ReadFiles(const UtfTable& files, uint64_t start);
  void ReadIds(const UtfTable& ids);
  /// Those that only have an identifier. Their places are still to come.
  void ReadNameless(const UtfTable& files);
  void Clear();
  std::optional<int64_t> FindGroup(std::string_view path) const;
  Vector<const Entry*> ListGroup(std::string_view group, std::string_view attribute) const;

  String path_;
  SoundFile file_;
  uint32_t loadedBytes_ = 0;
  bool isLoading_ = false;

  Vector<uint8_t> tables_;  // all texts lie in it
  Vector<Entry> entries_;
  Map<String, uint32_t> paths_;
  Map<uint16_t, Entry> ids_;
  std::optional<UtfTable> groups_, members_, attributes_;
};

}  // namespace title
