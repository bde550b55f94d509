// A game without any data, for tests that put theirs where they want them.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "title/engine/found/title_data.h"
#include "title/title.h"

namespace title {

class EmptyGame : public testing::Test {
 public:
  /// Until then there is no game.
  static void Load() {
    const std::string image = guest::WriteImage(kImageInfo, 1, 1);
    std::string error;
    ASSERT_TRUE(guest::LoadImage({reinterpret_cast<const uint8_t*>(image.data()), image.size()}, kImageInfo, &error))
        << error;
  }
  template <size_t N>
  static void Put(uint32_t address, const char (&bytes)[N]) {
    std::copy_n(bytes, N, static_cast<char*>(HostPointer(address)));
  }

 protected:
  EmptyGame() { guest::Commit(kImageInfo.imageBase, kImageInfo.imageSize); }
};

}  // namespace title
