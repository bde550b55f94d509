#include "src/sha1.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <string_view>

#include "src/test_files.h"

namespace shell {
namespace {

std::span<const uint8_t> Bytes(std::string_view text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

TEST(Sha1, PublishedDigests) {
  EXPECT_EQ(ToHex(Sha1Digest(Bytes(""))), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
  EXPECT_EQ(ToHex(Sha1Digest(Bytes("abc"))), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(ToHex(Sha1Digest(Bytes(std::string(1'000'000, 'a')))), "34aa973cd4c4daa4f61eeb2bdbad27316534016f");
}

TEST(Sha1, TransformOfOneBlock) {
  Sha1State state{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
  std::string block = "abc\x80";
  block.resize(63);
  block += 24;  // the length in bits
  Sha1Transform(state, Bytes(block).data(), 1);
  EXPECT_EQ(state, (Sha1State{0xA9993E36, 0x4706816A, 0xBA3E2571, 0x7850C26C, 0x9CD0D89D}));
}

using Sha1File = FolderTest;

TEST_F(Sha1File, AnyLengthInAnyPiecesLikeSha1sum) {
  std::string data;
  for (uint32_t i = 0; i < 200; ++i) data += static_cast<char>(i * i >> 3);
  std::string digests;
  for (size_t size = 0; size <= data.size(); ++size) {
    WriteFile(folder_ / std::to_string(1000 + size), std::string_view(data).substr(0, size));
    Sha1 sha1;
    for (size_t at = 0, piece = 1; at < size; at += piece, piece = 3 * piece % 101) {
      piece = std::min(piece, size - at);
      sha1.Update(Bytes(data).subspan(at, piece));
    }
    digests += ToHex(sha1.Finish()) + "  " + std::to_string(1000 + size) + "\n";
  }
  WriteFile(folder_ / "digests", digests);
  EXPECT_EQ(std::system(("cd " + folder_.string() + " && sha1sum --check --strict --quiet digests").c_str()), 0);
}

}  // namespace
}  // namespace shell
