#include "runtime/guest/image.h"

#include <gtest/gtest.h>

#include <cstring>

#include "runtime/guest/guest.h"

namespace guest {
namespace {

constexpr PPCImageInfo kInfo{.codeBase = 0x82130000, .imageBase = 0x82000000, .imageSize = 0x600000};
Static<u32[3]> table{0x82540E20};
const Constant<float> kRate{0x82000F34, 2};

std::span<const uint8_t> Bytes(const std::string& file) {
  return {reinterpret_cast<const uint8_t*>(file.data()), file.size()};
}

TEST(Image, WhatIsWrittenIsReadBack) {
  table[1] = 77;
  const std::string file = WriteImage(kInfo, 1, 1);
  EXPECT_LT(file.size(), 20000u) << "pages of zeros belong left out";
  table[1] = 0;
  table[2] = 5;
  *static_cast<f32*>(HostPointer(0x82000F34)) = 0;

  std::string error;
  ASSERT_TRUE(LoadImage(Bytes(file), kInfo, &error)) << error;
  EXPECT_EQ(table[1], 77u);
  EXPECT_EQ(table[2], 0u);
  EXPECT_EQ(kRate, 2.f);
}

TEST(Image, MayBeStoredWhole) {
  table[1] = 78;
  const std::string file = WriteImage(kInfo, 1, 1);
  u32 data, format;
  std::memcpy(&data, &file[8], sizeof data);
  std::memcpy(&format, &file[28], sizeof format);
  std::string whole = file.substr(0, data);
  whole.append(static_cast<const char*>(HostPointer(kInfo.imageBase)), kInfo.imageSize);
  whole[format + 7] = 0;
  table[1] = 0;
  std::string error;
  ASSERT_TRUE(LoadImage(Bytes(whole), kInfo, &error)) << error;
  EXPECT_EQ(table[1], 78u);
}

TEST(Image, ForeignAndDamagedFilesAreRefused) {
  table[1] = 77;
  const std::string file = WriteImage(kInfo, 1, 1);
  std::string error;
  for (size_t length = 0; length < file.size(); length += length < 600 ? 1 : 999) {
    EXPECT_FALSE(LoadImage(Bytes(file).first(length), kInfo, &error)) << length;
  }
  const auto refused = [&](const char* expected, auto&& damage) {
    std::string copy = file;
    damage(copy);
    EXPECT_FALSE(LoadImage(Bytes(copy), kInfo, &error));
    EXPECT_EQ(error, expected);
  };
  u32 format;  // the first option tells where encryption and compression are
  std::memcpy(&format, file.data() + 28, sizeof format);
  refused("it is another program than the game's. Copy the default.xex of the game itself.",
          [](std::string& copy) { copy[3] = '1'; });
  refused("it is encrypted. Put a copy in its place that is neither encrypted nor compressed.",
          [&](std::string& copy) { copy[format + 5] = 1; });
  refused("it is compressed. Put a copy in its place that is neither encrypted nor compressed.",
          [&](std::string& copy) { copy[format + 7] = 2; });
  PPCImageInfo other = kInfo;
  other.imageBase = 0x88000000;
  EXPECT_FALSE(LoadImage(Bytes(file), other, &error));
  EXPECT_EQ(error, "it is another program than the game's. Copy the default.xex of the game itself.");

  // Whatever word is damaged, nothing is read or written outside the file and the image.
  for (size_t word = 0; word < 600; word += 4) {
    std::string copy = file;
    copy.replace(word, 4, "\xFF\xFF\xFF\xF0");
    LoadImage(Bytes(copy), kInfo, &error);
  }
}

}  // namespace
}  // namespace guest
