/*
 * Feeds arbitrary bytes to the archive parser and, when they pass as an archive, looks up a name
 * and unpacks the entries.
 */
#include "title/core/archive.h"

#include "title/core/archive_test_util.h"
#include "title/core/damage_test_util.h"
#include "title/core/fuzz/fuzz.h"

using namespace title;

std::vector<std::string> Seeds() {
  return {MakeArchive("FArc", {{"first", "some data"}, {"second", ""}}),
          MakeArchive("FArC", {{"first", "some data"}, {"third", "not really packed", 30}})};
}

int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const LoadedBytes loaded({reinterpret_cast<const char*>(data), size});
  LoadedFile file("archive", loaded.Data(), loaded.Size());
  ArchiveDirectory directory;
  if (!directory.Parse(file)) return 0;
  directory.FindIndex("third");
  for (int32_t index = 0; directory.EntryData(index); ++index) {
    const uint32_t room = std::max(directory.EntryUnpackedSize(index), directory.EntrySize(index));
    // Both sizes come from the input, so a small file could claim gigabytes; entries that need
    // over 64 KiB are skipped.
    if (room <= 1 << 16) directory.Extract(std::vector<char>(room).data(), index);
  }
  return 0;
}
