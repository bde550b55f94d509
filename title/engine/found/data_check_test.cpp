/*
 * Puts three pointers into the sample game's memory, lets DataCheck::Run go over them and looks at
 * what is left of them. The check is registered when the program starts and runs along with the
 * others, so the tests only set the pointers and call Run.
 */
#include "title/engine/found/data_check.h"

#include <gtest/gtest.h>

#include <cstring>

#include "title/engine/files/sample_game_test_util.h"

namespace title {
namespace {

constexpr uint32_t kPlace = 0x82590000, kNowhere = 0x20000000;

template <class T>
Ptr<T>& At(uint32_t address) {
  return *static_cast<Ptr<T>*>(HostPointer(address));
}

const DataCheck kCheck{[] {
  const auto isEnd = [](int32_t number) { return number == -1; };
  // Without a game there is nothing to read at these addresses.
  if (!IsGameLoaded()) return;
  KeepList(At<s32>(kPlace), isEnd);
  KeepRecords(At<s32>(kPlace + 4), 4);
  KeepText(At<const char>(kPlace + 8));
}};

TEST(DataCheckTest, LeavesOutWhatIsntThere) {
  LoadSampleGame();
  // Leaves 8 bytes of the image: two numbers without a -1, where the records need four, which is
  // 16 bytes. A text may start there.
  const uint32_t last = kImageInfo.imageBase + kImageInfo.imageSize - 8;
  auto* const list = static_cast<s32*>(HostPointer(kPlace + 0x100));
  list[0] = list[1] = 7;
  list[2] = -1;
  std::strcpy(static_cast<char*>(HostPointer(kPlace + 0x200)), "text");
  // Numbers must lie at multiples of 4, so 0x101 and 0x102 fail. A text may start anywhere: 0x201
  // gives "ext".
  const struct {
    uint32_t list, records, text;
    bool areThere[3];
  } cases[] = {{kPlace + 0x100, kPlace + 0x100, kPlace + 0x200, {true, true, true}},
               {kNowhere, kNowhere, kNowhere, {}},
               {last, last, last, {false, false, true}},  // no end, and too few
               {kPlace + 0x101, kPlace + 0x102, kPlace + 0x201, {false, false, true}},
               {0, 0, 0, {}}};
  for (const auto& [list, records, text, areThere] : cases) {
    SCOPED_TRACE(list);
    At<s32>(kPlace) = Ptr<s32>::At(list);
    At<s32>(kPlace + 4) = Ptr<s32>::At(records);
    At<const char>(kPlace + 8) = Ptr<const char>::At(text);
    DataCheck::Run();
    EXPECT_EQ(At<s32>(kPlace).Address(), areThere[0] ? list : 0);
    EXPECT_EQ(At<s32>(kPlace + 4).Address(), areThere[1] ? records : 0);
    const char* const kept = At<const char>(kPlace + 8);
    if (areThere[2]) {
      EXPECT_EQ(At<const char>(kPlace + 8).Address(), text);
    } else if (text) {
      // A text that leads nowhere becomes an empty one, while a null pointer stays null.
      EXPECT_STREQ(kept, "");
    } else {
      EXPECT_EQ(kept, nullptr);
    }
  }
}

TEST(DataCheckTest, ChangesNothingInAGameThatIsWhole) {
  LoadSampleGame();
  // Null pointers pass the check unchanged. They are set before the copy is taken, so they don't
  // count as a difference.
  At<s32>(kPlace) = At<s32>(kPlace + 4) = nullptr;
  At<const char>(kPlace + 8) = nullptr;
  const std::span<const uint8_t> image = guest::LoadedImage();
  const std::vector<uint8_t> before(image.begin(), image.end());
  DataCheck::Run();
  EXPECT_TRUE(std::ranges::equal(before, image));
}

}  // namespace
}  // namespace title
