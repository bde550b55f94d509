// Looks names up in damaged lists of values.
#include "title/engine/files/data_block.h"

#include "sample/writers/data_block_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/fuzz/fuzz.h"

using namespace title;

// Four seeds hold the same three values, written as two kinds of blocks with two settings each.
std::vector<std::string> Seeds() {
  const sample::DataBlockValues values = {{"alpha", 1}, {"amber", 2}, {"beta", 3}};
  return {sample::MakeIndexedBlock(values, true), sample::MakeIndexedBlock(values, false),
          sample::MakeHashedBlock(1, values), sample::MakeHashedBlock(2, values)};
}

int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const LoadedBytes loaded({reinterpret_cast<const char*>(data), size});
  LoadedFile file("block", loaded.Data(), loaded.Size());
  // A block that the fix-up refuses ends the run here, so the lookups below see accepted ones
  // only.
  if (!DataBlockFixUp(file)) return 0;
  const auto* block = static_cast<const DataBlock*>(loaded.Data());
  // The last two names are in none of the seeds, so misses are walked too.
  for (const char* name : {"alpha", "amber", "beta", "other", "\x7f"}) DataBlockFind(block, name);
  DataBlockNameOf(block, 77);
  return 0;
}
