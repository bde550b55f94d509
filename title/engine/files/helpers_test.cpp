/*
 * Checks a checksum, also of no bytes, and a lower-case copy against fixed results.
 */
#include <gtest/gtest.h>

#include <string>

#include "title/engine/files/checksum.h"
#include "title/engine/files/text.h"

namespace title {
namespace {

TEST(Checksum, IsCrc32WithoutItsFinalComplement) {
  EXPECT_EQ(Crc32Compute("abc", 3), 0xCADBBE3D);
  EXPECT_EQ(Crc32Compute(nullptr, 0), 0xFFFFFFFF);
}

TEST(Text, CopiesInSmallLetters) {
  char target[16];
  std::fill_n(target, sizeof target, 'x');
  // The characters just behind Z and just before a stay, and the count of 7 leaves out the final
  // zero.
  EXPECT_EQ(StrCopyLower("A[b`Z\xC4\x31", target), 7u);
  EXPECT_EQ(std::string(target, 9), std::string("a[b`z\xC4\x31\0x", 9));
}

}  // namespace
}  // namespace title
