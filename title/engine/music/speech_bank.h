// The file of all speech: lines by number, one behind the other. They are played as stretches of the file.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/core/containers.h"
#include "title/engine/files/file.h"

namespace title {

class SpeechBank {
 public:
  static constexpr uint32_t kMaxLines = 942;

  /// In sectors of StreamReader.
  struct Line {
    uint32_t firstSector, sectors;
  };

  /// Starts to read where the lines are; Step goes on with it, once a frame.
  void Open(const String& path);
  void Close();
  void Step();
  bool IsLoading() const { return !directory_.empty(); }

  const String& Path() const { return path_; }
  /// Nothing while the bank isn't read, or hasn't got this line.
  std::optional<Line> Find(int32_t number) const;

 private:
  bool ReadDirectory();

  String path_;
  Vector<uint8_t> directory_;
  Vector<Line> lines_;
  File file_;  // last: it closes before its buffer goes
};

}  // namespace title
