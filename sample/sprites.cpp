// The banks of sprites.
#include "sample/layouts.h"
#include "sample/sample.h"
#include "title/ui2d/sprite_banks.h"

namespace sample {
namespace {

const Step kSprites{"sprites", [](Folder& game) {
                      // Banks that get no layouts here, such as 0 and 7, stay empty but are
                      // written all the same, so that each number has its file.
                      std::vector<Layout> banks[title::kSpriteBankCount];
                      banks[2] = MakeSharedLayouts();
                      banks[3] = MakeShowLayouts();
                      banks[4] = MakeSelectLayouts();
                      banks[5] = MakePreStageLayouts();
                      banks[6] = MakeNameEntryLayouts();
                      banks[8] = MakeTitleLayouts();
                      for (int i = 0; i < title::kSpriteBankCount; ++i) {
                        const std::string name = "sprites" + std::to_string(i);
                        // The title's table gets the bare name, while the file adds folder and
                        // ending: bank 2 is "sprites2" there and "data/sprites2.bin" in the game.
                        // Both have to come from the same string.
                        title::spriteBankNames[i] = AddText(name);
                        game.Write("data/" + name + ".bin", MakeSpriteBank(banks[i]));
                      }
                    }};

}  // namespace
}  // namespace sample
