// Reads damaged archives.
#include "title/engine/files/archive.h"

#include "sample/writers/archive_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/fuzz/fuzz.h"

using namespace title;
using sample::MakeArchive;

// Well-formed archives with either tag, for the fuzzer to alter. The second has the entry "third"
// that the target looks up.
std::vector<std::string> Seeds() {
  return {MakeArchive("FArc", {{"first", "some data"}, {"second", ""}}),
          MakeArchive("FArC", {{"first", "some data"}, {"third", "not really packed", 30}})};
}

int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const LoadedBytes loaded({reinterpret_cast<const char*>(data), size});
  LoadedFile file("archive", loaded.Data(), loaded.Size());
  Archive archive;
  if (!archive.Parse(file)) return 0;
  archive.FindIndex("third");
  for (int32_t index = 0; archive.EntryData(index); ++index) {
    // A damaged header can give any two sizes, so the larger one is taken. The buffer has exactly
    // that many bytes, which lets a sanitizer notice a write beyond it.
    const uint32_t room = std::max(archive.EntryUnpackedSize(index), archive.EntrySize(index));
    archive.Extract(std::vector<char>(room).data(), index);
  }
  return 0;
}
