/*
 * Builds the path in a buffer of 512 bytes, so a longer one is cut to 511 characters.
 */
#include "title/engine/files/data_path.h"

#include <cstdio>

#include "title/engine/core/guest.h"

namespace title {
namespace {

const Constant<Format> kDataFile{0x82008A84, "data/%s.bin"};

}  // namespace

std::string DataPath(const char* name) {
  char path[512];
  std::snprintf(path, sizeof path, kDataFile, name ? name : "");
  return path;
}

}  // namespace title
