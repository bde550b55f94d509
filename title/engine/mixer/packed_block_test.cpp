/*
 * Checks UnpackBlock with blocks written bit by bit, with blocks from the sample packer, and with
 * damaged ones. MakeBlock lays out bits in the order in which they are read, so a case can spell
 * out single bytes and copies. Noise gives the same bytes on each run.
 */
#include "title/engine/mixer/packed_block.h"

#include <gtest/gtest.h>

#include <string>

#include "sample/writers/packed_block_writer.h"

namespace title {
namespace {

std::string Unpack(const std::string& block, uint32_t most = 1 << 20) {
  const std::vector<uint8_t> exact(block.begin(), block.end());  // nothing around it may be read
  const auto unpacked = UnpackBlock(exact, most);
  return {unpacked.begin(), unpacked.end()};
}

/// The block of these bits, with spaces between them, that `size` bytes behind 256 others are made of.
std::string MakeBlock(std::string bits, uint8_t size) {
  std::erase(bits, ' ');
  // Zeros fill up the last byte. The groups of eight are then written last one first, since the
  // reader starts at the end: the first bits come to lie right before the 256 plain bytes.
  bits.resize((bits.size() + 7) / 8 * 8, '0');
  std::string block = "whatever" + std::string{static_cast<char>(size), 0, 0, 0};
  for (size_t place = bits.size(); place > 0; place -= 8) {
    block += static_cast<char>(std::stoi(bits.substr(place - 8, 8), nullptr, 2));
  }
  return block + std::string(256, '.');
}

TEST(PackedBlock, IsReadFromItsEnd) {
  const std::string start(256, '.');
  const std::string abc = "0 01000001  0 01000010  0 01000011  ";
  struct Case {
    std::string bits, unpacked;
  };
  // A 0 is followed by a byte, a 1 by a distance less 3 and a length less 3. Bytes fill the result
  // from its end, so A, B, C give "CBA". Length bits 10 mean 3 + 2 = 5, more than the distance of
  // 3, so the copy goes on with bytes it has just written.
  for (const auto& [bits, unpacked] :
       {Case{abc, "CBA"}, Case{abc + "1 0000000000000 00", "CBACBA"}, Case{abc + "1 0000000000000 10", "BACBACBA"},
        Case{abc + "0 01000100  1 0000000000001 00", "CBADCBA"}, Case{abc + "1 0000000000000 11 000", "CBACBACBA"},
        Case{abc + "1 0000000000000 11 111 00000", "ACBACBACBACBACBA"}}) {
    EXPECT_EQ(Unpack(MakeBlock(bits, static_cast<uint8_t>(unpacked.size()))), start + unpacked) << bits;
  }
  const std::string longest =
      Unpack(MakeBlock("0 01000001 0 01000001 0 01000001 1 0000000000000 11 111 11111 00000011", 50));
  EXPECT_EQ(longest, start + std::string(50, 'A'));
}

std::string Noise(size_t size, int letters) {
  std::string bytes;
  for (uint32_t state = 1; bytes.size() < size;) {
    state = state * 1664525 + 1013904223;
    // The low bits of such a generator repeat after a few steps, so higher ones are taken. Few
    // letters make many repeats to copy.
    bytes += static_cast<char>((state >> 16) % letters);
  }
  return bytes;
}

TEST(PackedBlock, ComesBack) {
  // 257 bytes leave just one to unpack. The last case repeats its noise after 9000 bytes, farther
  // back than a copy reaches, which is 8191 + 3.
  for (const std::string& bytes : {Noise(257, 256), Noise(30000, 256), Noise(30000, 3), std::string(100000, 'x'),
                                   Noise(9000, 256) + Noise(9000, 256)}) {
    EXPECT_TRUE(Unpack(sample::BlockPacker::Pack(bytes)) == bytes) << bytes.size();
  }
  EXPECT_LT(sample::BlockPacker::Pack(std::string(100000, 'x')).size(), 1000u);
}

TEST(PackedBlock, RefusesDamage) {
  const std::string bytes = Noise(700, 4) + std::string(300, 'x') + Noise(700, 4);
  const std::string block = sample::BlockPacker::Pack(bytes);
  EXPECT_EQ(Unpack(block, 1699), "") << "more than there is room for";
  for (size_t length = 0; length < block.size(); ++length) Unpack(block.substr(0, length));
  // The first eight bytes are not looked at, so the damage starts with the size.
  for (size_t place = 8; place < block.size(); ++place) {
    for (const char wrong : {'\0', '\x7F', '\x80', '\xFF'}) {
      std::string damaged = block;
      damaged[place] = wrong;
      const std::string unpacked = Unpack(damaged, 5000);
      EXPECT_TRUE(unpacked.empty() || unpacked.size() > 256);
    }
  }
  EXPECT_EQ(Unpack(block.substr(0, 12) + block.substr(100)), "") << "a part is missing";
  EXPECT_EQ(Unpack(MakeBlock("", 0)), "") << "nothing is packed";
  EXPECT_EQ(Unpack(MakeBlock("0 01000001  0 01000010  1 0000000000000 00", 5)), "") << "copies what isn't there";
  EXPECT_EQ(Unpack(MakeBlock("0 01000001  0 01000010  0 01000011  1 0000000000000 10", 7)), "") << "one too many";
}

}  // namespace
}  // namespace title
