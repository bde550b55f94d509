/*
 * Builds a small World image in memory and checks what FindWorldData() copies from it to the
 * program's rooms. A test notes the pieces with Expect(), fills the rooms with texts or numbers of
 * its own, writes the moved data and has Name() write code that refers to it. Load() comes after
 * all that, because the search runs while the image is loaded. Room() then shows whether the found
 * data or the program's own is there.
 */
#include "title/engine/found/world_search.h"

#include <gtest/gtest.h>

#include <cstring>
#include <string>

#include "title/engine/core/guest.h"

namespace title {
namespace {

constexpr PPCImageInfo kInfo{.codeBase = 0x82130000,
                             .codeSize = 0x1000,
                             .imageBase = 0x82000000,
                             .imageSize = 0x600000,
                             .findUnplaced = FindWorldData};

// Texts and a table between two stretches, as the compiler lays them out. What lies behind the third has moved further.
constexpr uint32_t kTexts[] = {0x82001C34, 0x82001C48, 0x82001D1C, 0x82001D2C, 0x82001D3C}, kTable = 0x82001E00;
constexpr const char* kNames[] = {"heading", "left", "right", "first", "second"};
constexpr int kMoved = 12, kMovedFurther = 28;
// In the tables behind.
constexpr uint32_t kNumber = 0x82565120, kNumberTable = 0x82565140, kEarlyNumber = 0x82001F00;

// The third text itself still moves by 12: 0x82001D1C becomes 0x82001D28, but 0x82001D2C becomes
// 0x82001D48. From kNumber on it is 12 again.
uint32_t PlaceOf(uint32_t original) {
  return original + uint32_t(original > kTexts[2] && original < kNumber ? kMovedFurther : kMoved);
}
template <class T>
T& At(uint32_t address) {
  return *static_cast<T*>(HostPointer(address));
}

class WorldSearch : public testing::Test {
 protected:
  WorldSearch() {
    Commit(kInfo.imageBase, kInfo.imageSize);
    for (int i = 0; i < 5; ++i) std::strcpy(&At<char>(PlaceOf(kTexts[i])), kNames[i]);
    // The number ends in a byte other than zero, so this text may begin here only if code names
    // its place.
    At<f32>(PlaceOf(kTexts[1]) - 4) = 1.2f;
    for (int i = 0; i < 4; ++i) At<u32>(PlaceOf(kTable) + 4 * i) = At<u32>(PlaceOf(kNumberTable) + 4 * i) = 100 + i;
    At<f32>(PlaceOf(kNumber)) = At<f32>(PlaceOf(kEarlyNumber)) = 7;
  }
  /// As the title's code does.
  void Name(uint32_t place) {
    // The lower half is added as a signed number, so the upper one is rounded. For 0x8208D588 it
    // is 0x8209, and 0x82090000 - 0x2A78 gives the place again.
    At<u32>(code_) = 0x3D600000 | (place + 0x8000) >> 16;  // the upper half into a register
    At<u32>(code_ + 8) = 0x816B0000 | (place & 0xFFFF);    // reads there
    code_ += 16;
  }
  /// Its register has been overwritten since it held an address of the title's data.
  void ReadObject(uint32_t unnamed, bool isResult) {
    constexpr uint32_t kRead = 0x816B0000, kCall = 0x48000001;
    const uint32_t member = isResult ? 16 : 8, before = unnamed - member;
    // The address is put together in the register, then a read or a call replaces it. If the
    // search still trusted the register, the last read would name before + member, which is
    // `unnamed`.
    for (const uint32_t word : {0x3D600000 | (before + 0x8000) >> 16, 0x396B0000 | (before & 0xFFFF),
                                isResult ? kCall : kRead, kRead | member}) {
      At<u32>(code_) = word;
      code_ += sizeof(u32);
    }
  }
  void Load() {
    const std::string image = WriteImage(kInfo, 1, 1);
    std::string error;
    ASSERT_TRUE(LoadImage({reinterpret_cast<const uint8_t*>(image.data()), image.size()}, kInfo, &error)) << error;
  }

  // The search goes through the noted pieces only, so this has to come before Load().
  static void Expect(uint32_t original, size_t size, PieceKind kind) { NoteUnplaced(RoomFor(original), {size, kind}); }
  /// What the program has of it.
  template <class T>
  static T& Room(uint32_t original) {
    return At<T>(RoomFor(original));
  }

 private:
  uint32_t code_ = kInfo.codeBase;
};

TEST_F(WorldSearch, DataMayHaveMovedAsFarAsWhatFollows) {
  constexpr uint32_t kFirst = 0x82559838, kSecond = 0x82559880;
  constexpr int kAsTheGlobals = -0x240;
  for (const uint32_t table : {kFirst, kSecond}) {
    // Both names speak for -0x240, 1 each. That outweighs the 1.5 it costs to leave the shift of 0
    // before the gap, and the globals behind it lie at -0x240 as well.
    Expect(table, 16, PieceKind::Table);
    At<u32>(table + kAsTheGlobals) = table;
    Name(table + kAsTheGlobals);
  }
  Load();
  for (const uint32_t table : {kFirst, kSecond}) EXPECT_EQ(Room<u32>(table), table);
}

TEST_F(WorldSearch, DataIsFoundByTheCodeAndByTexts) {
  for (const uint32_t text : kTexts) {
    Expect(text, 3, PieceKind::Text);
    std::strcpy(&Room<char>(text), "??");
  }
  for (const uint32_t table : {kTable, kNumberTable}) Expect(table, 16, PieceKind::Table);
  for (const uint32_t number : {kNumber, kEarlyNumber}) {
    Expect(number, 4, PieceKind::Number);
    Room<f32>(number) = 3;
  }
  // The other texts follow a zero and need no name. "first", "second" and the table bring 3 for
  // the further shift, more than the 1.5 that a change costs.
  for (const uint32_t place : {kTexts[1], kTable, kNumber, kNumberTable}) Name(PlaceOf(place));
  // If these counted as names, both pieces would have one at a shift of 0, and 2 - 1.5 = 0.5 would
  // beat the 2 - 3 = -1 of the true 12.
  ReadObject(kNumber, false);
  ReadObject(kNumberTable, true);
  Load();
  for (int i = 0; i < 5; ++i) EXPECT_STREQ(&Room<char>(kTexts[i]), kNames[i]);
  EXPECT_EQ(Room<u32>(kTable), 100u);
  EXPECT_EQ(Room<u32>(kNumberTable + 12), 103u);
  EXPECT_EQ(Room<f32>(kNumber), 7.f);
  EXPECT_EQ(Room<f32>(kEarlyNumber), 3.f) << "it may lie anywhere, so the program's own stays";
}

TEST_F(WorldSearch, DataAtTheEndOfASectionMayHaveMovedFar) {
  constexpr uint32_t kFirst = 0x8208CB84;
  // Far more than the 0x50 bytes otherwise tried here, but within the 0x1000 allowed where the gap
  // ends at the next section.
  constexpr int kFar = 0xA04;
  for (uint32_t i = 0; i < std::size(kNames); ++i) {
    const uint32_t original = kFirst + 12 * i;
    Expect(original, 3, PieceKind::Text);
    std::strcpy(&Room<char>(original), "??");
    std::strcpy(&At<char>(original + kFar), kNames[i]);
    Name(original + kFar);
  }
  Load();
  for (uint32_t i = 0; i < std::size(kNames); ++i) EXPECT_STREQ(&Room<char>(kFirst + 12 * i), kNames[i]);
}

TEST_F(WorldSearch, DataKeepsItsOrder) {
  constexpr uint32_t kHeading = 0x82002100, kText = 0x82002110, kKnown = 0x82002108;
  // At the usual -16 the heading would land on 0x820020F0, where "text" lies. Both pieces could
  // then claim that place, but the first may lie at most 12 bytes higher than the second: the 16
  // between them less 4. So both go to -32.
  constexpr int kBothMoved = -32;
  TitleData(kKnown, sizeof(u32));
  for (const uint32_t original : {kHeading, kText}) {
    Expect(original, 13, PieceKind::Text);
    std::strcpy(&Room<char>(original), "??");
    std::strcpy(&At<char>(original + kBothMoved), original == kHeading ? "heading" : "text");
    Name(original + kBothMoved);
  }
  Load();
  EXPECT_STREQ(&Room<char>(kHeading), "heading");
  EXPECT_STREQ(&Room<char>(kText), "text");
}

TEST_F(WorldSearch, ProgramsAreLongTexts) {
  constexpr uint32_t kProgram = 0x8208B958;
  std::string program = "\nfloat4 main() : COLOR0 {\n";
  while (program.size() < 500) program += "\t// it takes all day\n";
  // The found text is longer than the size noted here. Its copy goes by its own length, and the
  // search allows up to 4096 characters when no other piece follows.
  Expect(kProgram, 280, PieceKind::Text);
  std::strcpy(&Room<char>(kProgram), "\nour own");
  std::strcpy(&At<char>(kProgram), program.c_str());
  Name(kProgram);
  Load();
  EXPECT_STREQ(&Room<char>(kProgram), program.c_str());
}

TEST_F(WorldSearch, TextsThatArentThereStayTheProgramsOwn) {
  constexpr uint32_t kMissing = 0x820023D0;
  Expect(kMissing, 3, PieceKind::Text);
  std::strcpy(&Room<char>(kMissing), "??");
  Load();
  EXPECT_STREQ(&Room<char>(kMissing), "??");
}

TEST_F(WorldSearch, OtherTextsArentTakenForThem) {
  const struct {
    uint32_t original;
    const char *own, *found;
  } kOthers[] = {{0x820023D0, "%s", "heading"}, {0x820023E0, "file.bin", "heading"}, {0x820023F0, "a", "a long text"}};
  // Ends the room of "a" after 8 bytes, too few for "a long text". The other two differ from what
  // is found in their signs, '%' and '.'.
  Expect(0x820023F8, 4, PieceKind::Table);
  for (const auto& [original, own, found] : kOthers) {
    Expect(original, 3, PieceKind::Text);
    std::strcpy(&Room<char>(original), own);
    std::strcpy(&At<char>(original - 12), found);
    Name(original - 12);
  }
  Load();
  for (const auto& [original, own, found] : kOthers) EXPECT_STREQ(&Room<char>(original), own);
}

TEST_F(WorldSearch, NeighboursTellWhereATextIs) {
  constexpr uint32_t kBesides[] = {0x82002180, 0x820021A0, 0x820021C0};
  constexpr int kAllMoved = 12;
  for (const uint32_t original : kBesides) {
    Expect(original, 3, PieceKind::Text);
    std::strcpy(&Room<char>(original), "??");
    std::strcpy(&At<char>(original + kAllMoved), "words");
    At<f32>(original + kAllMoved - 4) = 1.2f;
  }
  // The middle text follows a number and has no name, so nothing speaks for it by itself. It keeps
  // the shift of its neighbours because changing there and back would cost 3.
  Name(kBesides[0] + kAllMoved);
  Name(kBesides[2] + kAllMoved);
  Load();
  EXPECT_STREQ(&Room<char>(kBesides[1]), "words");
}

TEST_F(WorldSearch, TheEndOfATextIsNotTakenForOne) {
  constexpr uint32_t kHeading = 0x82001C34;
  constexpr int kUsual = -16;
  Expect(kHeading, 3, PieceKind::Text);
  std::strcpy(&Room<char>(kHeading), "??");
  // The named place is 8 characters into this text, at "panel". The five bytes before it are all
  // text, so it is refused.
  std::strcpy(&At<char>(kHeading + kUsual - 8), "side_of_panel");
  Name(kHeading + kUsual);
  Load();
  EXPECT_STREQ(&Room<char>(kHeading), "??");
}

/// The same in both releases.
TEST_F(WorldSearch, NumbersMayLookLikeTexts) {
  constexpr uint32_t kPlace = 0x8201A748;
  // 1130 is 0x448D4000, which ends in a zero byte as a text does.
  const Constant<float> number{kPlace, 1130};
  std::strcpy(&At<char>(PlaceOf(kPlace)), "right");
  Name(PlaceOf(kPlace));
  Load();
  EXPECT_EQ(number, 1130.f);
}

}  // namespace
}  // namespace title
