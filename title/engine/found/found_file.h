// Files of the title whose names aren't known. They are found by what they hold, when they are first asked for:
//
//   const FoundFile kMotions{"motions", HoldsMotions, "data/motions.bin"};
//
// Without a game the stand-in holds.
#pragma once

#include <functional>
#include <string_view>

#include "title/engine/core/containers.h"

namespace title {

class LoadedFile;

/// The largest file that holds it, of those that a text of the title's data names in full and that no other part of the
/// program reads.
class FoundFile {
 public:
  using Holds = bool(LoadedFile& file);

  FoundFile(const char* name, Holds* holds, const char* standIn) : name_(name), holds_(holds), standIn_(standIn) {}

  /// As the file loader takes it. Empty: it wasn't found.
  const String& Path() const;

 private:
  const char* const name_;
  Holds* const holds_;
  const char* const standIn_;
  mutable String path_;
  mutable bool isSought_ = false;
};

/// The file that a text means: a path, or a name without its folder or ending. Its content has to start with `start`.
/// Of several it is the one in the fewest folders. Empty when there is none.
String FileNamed(std::string_view text, std::string_view start = {});
/// The same, but of several files it is one that `holds` accepts.
String FileNamed(std::string_view text, FoundFile::Holds* holds);

/// Whether `holds` accepts a copy of the file, which is gone afterwards.
bool FileTry(const String& path, const std::function<FoundFile::Holds>& holds);

/// For a file that no text names in full: the first one that starts so, and holds it. Empty when there is none.
String FileThatHolds(std::string_view start, FoundFile::Holds* holds);

/// Whether the title's data name such a file.
bool IsNamedInData(std::string_view name);

}  // namespace title
