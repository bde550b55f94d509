/*
 * Builds the layout of the record table and fills the title's tables that go with it. One layout
 * holds the plate of a row, the mark, the headings and the back, while the numbers of the rows are
 * made one at a time on request. A step writes the characters and the pictures of letters, digits,
 * results and aircraft into the title's arrays. An index in the character list means the same
 * character in each of the letter tables.
 */
#include "sample/screens/board.h"

#include <algorithm>
#include <string_view>

#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/screens/chart.h"
#include "sample/screens/fonts.h"
#include "sample/screens/layouts.h"
#include "sample/screens/panels.h"
#include "sample/stages/dusk.h"
#include "title/game/scores/record_board_tables.h"

namespace sample {
namespace {

constexpr float kLeft = 220, kTop = 106, kWidth = 840, kHeight = 86;  // of the first row

/// The writing comes when the plate lies at its place, after 37 frames.
Animation MakePlate() {
  Animation plate =
      Panel("plate", {Node("n_row", kLeft, kTop), Pane(kLeft + kWidth / 2, kTop + kHeight / 2 + 4, kWidth, kHeight)});
  // Each end lies one frame past the start of the next part: in_e is 41 and loop_s 40, loop_e is
  // 101 and out_s 100.
  plate.labels = {{"in_s", 0},     {"shift_s", 38}, {"in_e", 41},  {"loop_s", 40},
                  {"loop_e", 101}, {"out_s", 100},  {"out_e", 121}};
  // An offset from the row's place: in from the left by frame 30, still until 100, then out to the
  // right.
  plate.x = {{0, -700}, {30, 0}, {100, 0}, {120, 1100}};
  plate.opacity = {{0, 0}, {20, 1}, {100, 1}, {120, 0}};
  return plate;
}

Animation MakeMark() {
  const ScreenParts parts(kNameEntryBank);
  Animation light = parts.Show(Shape::Spark, kLeft + kWidth / 2, kTop + kHeight, kWidth + 120, 26);
  // The first and last values are equal, so the light can repeat without a jump.
  light.opacity = {{0, 0.4f}, {30, 1}, {60, 0.4f}};
  return {.name = "you", .end = 61, .group = {light}};
}

/// Comes at once, and stays as long as the table.
Animation Stay(const char* name, const Animation& part) { return {.name = name, .group = {part}}; }

Layout MakeBoard() {
  const ScreenParts parts(kNameEntryBank);
  // Both headings stand at the same place, so only one can be shown at a time.
  const auto title = [&](const char* name, const char* words) {
    return Panel(name, {parts.Write(words, kMiddleX, 48, 0.8f)});
  };
  return {.animations = {MakePlate(), MakeMark(), title("title_1", "BEST PILOTS"), title("title_2", "BEST PAIRS"),
                         Panel("bar", {parts.Show(Shape::Spark, kMiddleX, 92, 1400, 14)}, 0),
                         Stay("rim", parts.Show(Shape::Spark, kMiddleX, 680, 1400, 10)),
                         Stay("back", parts.Backdrop())}};
}
const Layouts kBoard{{title::kLayoutRecords, MakeBoard}};

/// What was remarkable about a game: a small light in one of six colors.
int32_t ResultSign(int kind) {
  constexpr Light kLights[] = {{9, 3, 0.2f}, {0.1f, 3, 5}, {1, 6, 1}, {8, 0.8f, 0.6f}, {5, 1, 6}, {6, 6, 6}};
  return PictureOf(kNameEntryBank, "result " + std::to_string(kind), [=]() -> Painting {
    constexpr int kSize = 20;
    return {kSize, kSize, [=](float x, float y) -> Painting::Pixel {
              // The sum of both distances makes a diamond: 0 in the middle, 20 in a corner, where
              // nothing is painted.
              const float side = std::abs(x - kSize / 2) + std::abs(y - kSize / 2);
              return {kLights[kind] * (0.4f + 0.6f * Ramp(8, 2, side)), Ramp(9.5f, 8, side)};
            }};
  });
}

// The picture of the space; the others follow in the order of their codes, so 'A' is 33 further,
// at 0xA1 in the lower half.
constexpr int32_t kSmallCharacters = kNameEntryBank << 16 | 0x80;
const Pictures kPictures{{kSmallCharacters, {PaintSmallCharacters, '~' - ' ' + 1, kSmallWidth, kSmallHeight}}};

/// The last 12 are the title's `boardPlaces`.
const title::Static<title::Ptr<const char>[title::kRecordCount]> kPlaces { 0x825376F8 };
const Step kBoardTables{"board", [](Folder&) {
                          using namespace title;
                          constexpr std::string_view kCharacters =
                              "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!?.,-+=*/&%#@$:'~_ ";
                          // The loop below reads the list up to this count, and a shorter list
                          // would be read past its end.
                          static_assert(kCharacters.size() == kBoardCharacters);
                          std::ranges::copy(kCharacters, boardCharacters.begin());
                          AddNames(kPlaces, "number_");
                          for (int i = 0; i < kBoardCharacters; ++i) {
                            boardLetters[i] = CharacterPicture(kNameEntryBank, kCharacters[i]);
                            smallBoardLetters[i] = uint32_t(kSmallCharacters + kCharacters[i] - ' ');
                          }
                          for (int i = 0; i < 10; ++i) {
                            boardScoreDigits[i] = boardKillDigits[i] = CharacterPicture(kScoreBank, char('0' + i));
                          }
                          // The remainder keeps the kind within the six lights; entry 6 gets the
                          // first one again.
                          for (int i = 0; i < int(boardResultImages.size()); ++i)
                            boardResultImages[i] = ResultSign(i % 6);
                          for (int i = 0; i < 3; ++i)
                            std::ranges::fill(boardAircraftImages[i], SmallJet(kNameEntryBank, i, 0.6f, 84));
                        }};

}  // namespace

Animation MakeBoardPlace(int place) {
  std::vector<Animation> digits;
  const std::string number = std::to_string(place);
  for (size_t i = 0; i < number.size(); ++i) {
    // Centers the digits around 66: a single one stands there, the two of "10" at 47 and 85.
    const float x = 66 + 38 * (float(i) - float(number.size() - 1) / 2);
    digits.push_back(
        PlacePicture(CharacterPicture(kNameEntryBank, number[i]), kCharacterWidth, kCharacterHeight, x, 52, 1.4f));
  }
  return Panel("number_" + number, digits, 0);
}

}  // namespace sample
