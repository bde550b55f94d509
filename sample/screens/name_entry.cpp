// The screen on which a player enters his name, and the places in the table of records.
#include <algorithm>

#include "sample/pictures.h"
#include "sample/screens/board.h"
#include "sample/screens/fonts.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "title/game/menus/name_entry.h"
#include "title/game/scores/record_tables.h"

namespace sample {
namespace {

Layout MakeNameEntryLayout() {
  const ScreenParts parts(kNameEntryBank);
  // The name and the marks under its letters share these two numbers. The marks land at 568, 640
  // and 712, so a different letter spacing in the name has to be matched here.
  constexpr float kLetterX = 568, kLetterSpacing = 72;
  // Both titles have the same content and differ only in their names, so one can be addressed
  // apart from the other.
  const auto heading = [&](const char* name) { return Panel(name, {parts.Write("YOUR NAME", kMiddleX, 100, 1.2f)}); };
  Animations animations{
      Panel("entry_back", {Node("n_caption_text", 1030, 650), parts.Backdrop()}, 0),
      Panel("entry_wheel", {parts.Show(Shape::Shade, kMiddleX, 560, 960, 100)}),
      heading("title_1"),
      heading("title_2"),
      Panel("entry_time", {Node("n_time", 1128, 80), parts.Show(Shape::Ring, 1155, 100, 130, 130)}),
      Panel("entry_score",
            {parts.Write("SCORE", 172, 290, 0.32f), parts.Write("HITS", 154, 350, 0.32f), Node("n_own_score", 250, 270),
             Node("n_count", 250, 330), parts.Show(Shape::Shade, 272, 320, 400, 160)}),
      Panel("entry_pointer", {parts.Show(Shape::Spark, kMiddleX, 606, 160, 30)}),
      Panel("entry_name", {Node("n_name", kLetterX, 400), parts.Show(Shape::Shade, kMiddleX, 400, 340, 130)}),
      Panel("entry_curtain", {parts.Show(Shape::Spark, kMiddleX, 190, 1400, 12)}, 0),
  };
  // Names count from 1 while `i` counts from 0: `entry_mark_1` lies under the first letter, at
  // 568.
  for (int i = 0; i < 3; ++i) {
    animations.push_back(Panel("entry_mark_" + std::to_string(i + 1),
                               {parts.Show(Shape::Spark, kLetterX + kLetterSpacing * i, 445, 90, 20)}, 0));
  }
  return {.animations = animations};
}

Layout MakeRankLayout() {
  Animations ranks;
  // Ranks start at 1 and include the last one. Each adds two entries to the layout: its number in
  // large characters, and its place on the board.
  for (int rank = 1; rank <= title::kRecordCount; ++rank) {
    Animations digits;
    for (const char digit : std::to_string(rank)) {
      // The number of digits placed so far gives the offset, so it must be read before the new one
      // is added. For rank 10 the 1 goes to 0 and the 0 to 50.
      const float x = 50.f * digits.size();
      digits.push_back(
          PlacePicture(CharacterPicture(kNameEntryBank, digit), kCharacterWidth, kCharacterHeight, x, 0, 2));
    }
    ranks.push_back(Panel("rank_" + std::to_string(rank), digits));
    ranks.push_back(MakeBoardPlace(rank));
  }
  return {.animations = ranks};
}

// The rank layout stands beside the entry screen's own, so the places can be shown without the
// letter wheel and its panels.
const Layouts kLayouts{{title::kLayoutNameEntry, MakeNameEntryLayout}, {title::kLayoutRanks, MakeRankLayout}};

const Step kNameEntry{"name entry", [](Folder&) {
                        using namespace title;
                        // This prefix is the one MakeRankLayout gives to the numbers of the ranks.
                        // Change both together, or the names no longer match.
                        AddNames(rankAnimations, "rank_");
                        // Pictures are stored by place on the wheel, so they follow the order that
                        // NameWheelGetCharacter defines.
                        for (int place = 0; place < kWheelSize; ++place) {
                          char character = NameWheelGetCharacter(place);
                          // The wheel's two commands are drawn as arrows: `<` for deleting and `>`
                          // for the end. Only the picture changes, not the character that the
                          // wheel itself returns.
                          if (character == kWheelDelete) character = '<';
                          if (character == kWheelEnd) character = '>';
                          wheelImages[place] = CharacterPicture(kNameEntryBank, character);
                        }
                        const char* const forbidden[] = {"CPU", "WTF", "XXX"};
                        // Fills the first entries of the list and leaves those behind them as they
                        // are. The list must have room for as many names as stand here.
                        std::ranges::transform(forbidden, forbiddenNames.begin(), AddText);
                      }};

}  // namespace
}  // namespace sample
