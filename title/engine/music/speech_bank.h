// The file of all speech: lines by number, one behind the other. They are played as stretches of the file.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/core/containers.h"
#include "title/engine/files/file.h"
#include "title/engine/music/stream_reader.h"

namespace title {

class SpeechBank {
 public:
  static constexpr uint32_t kMaxLines = 0xFFFF;

  /// In sectors of StreamReader; the last one needn't be full.
  struct Line {
    uint32_t firstSector, sectors, bytes;
  };

  /// Starts to read where the lines are; Step goes on with it, once a frame.
  void Open(const String& path) { Open(path, 0, StreamReader::kToTheEnd); }
  /// A bank may be a line of another one, which has been read. No part of this game opens one so.
  void Open(const SpeechBank& outer, int32_t number);
  void Close();
  void Step();
  bool IsLoading() const { return !directory_.empty(); }

  const String& Path() const { return path_; }
  /// Nothing while the bank isn't read, or hasn't got this line.
  std::optional<Line> Find(int32_t number) const;

 private:
  void Open(const String& path, uint32_t firstSector, uint32_t sectors);
  void StartRead();
  uint32_t Number(uint32_t place) const;
  uint32_t DirectoryBytes() const;
  bool ReadDirectory();

  String path_;
  uint32_t firstSector_ = 0, sectors_ = 0;
  Vector<uint8_t> directory_;  // empty once it is read
  Vector<Line> lines_;
  File file_;  // last: it closes before its buffer goes
};

}  // namespace title
