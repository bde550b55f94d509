// The records of an Xbox 360 content package. Its data lies in blocks of 4096 bytes behind the header. A hash table
// goes before each 170 data blocks, and a table of tables before each 170 tables from the second one on; a package
// holds every table once or twice. Data blocks have numbers of their own, which leave the tables out.
#pragma once

#include <cstddef>
#include <cstdint>

#include "runtime/guest/number.h"
#include "src/sha1.h"

namespace shell {

constexpr uint32_t kPackageBlockSize = 4096;
constexpr uint32_t kBlocksPerTable = 170;
constexpr uint32_t kArcadeTitle = 0x000D0000;  ///< a content type

struct LittleUint24 {
  uint8_t bytes[3];
  operator uint32_t() const { return bytes[0] | bytes[1] << 8 | bytes[2] << 16; }
};

struct BigUint24 {
  uint8_t bytes[3];
  operator uint32_t() const { return bytes[2] | bytes[1] << 8 | bytes[0] << 16; }
};

struct PackageHeader {
  char magic[4];  ///< "CON ", "LIVE" or "PIRS"
  uint8_t signature[0x33C];
  guest::u32 size;  ///< the blocks start at the next multiple of the block size
  guest::u32 contentType;
  uint8_t metadata[0x18];
  guest::u32 titleId;
  uint8_t execution[0x17];
  uint8_t singleTables;      ///< bit 0: every hash table is there once
  uint16_t fileTableBlocks;  ///< little-endian
  LittleUint24 fileTableStart;
  uint8_t rest[0x147F];
};
static_assert(sizeof(PackageHeader) == 6144 && offsetof(PackageHeader, fileTableStart) == 0x37E);

/// What a hash table knows of a data block.
struct BlockEntry {
  Sha1Hash hash;
  uint8_t status;
  BigUint24 next;  ///< the block that follows in the same file
};
static_assert(sizeof(BlockEntry) == 24);

struct HashTable {
  BlockEntry entries[kBlocksPerTable];
  uint8_t rest[16];
};
static_assert(sizeof(HashTable) == kPackageBlockSize);

struct FileEntry {
  enum : uint8_t { kNameLength = 0x3F, kConsecutive = 0x40, kDirectory = 0x80 };

  char name[40];
  uint8_t flags;  ///< with the length of the name; 0: the entry is free
  uint8_t blockCounts[6];
  LittleUint24 firstBlock;
  guest::s16 parent;  ///< the directory's place in the table; -1: none
  guest::u32 size;
  uint8_t times[8];
};
static_assert(sizeof(FileEntry) == 64);

}  // namespace shell
