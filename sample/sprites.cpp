// The banks of sprites.
#include <array>

#include "sample/layouts.h"
#include "sample/sample.h"
#include "title/ui2d/sprite_banks.h"

namespace sample {
namespace {

const Step kSprites{"sprites", [](Folder& game) {
                      const std::map<int, std::vector<Layout>> layouts{{2, MakeMenuLayouts()}, {8, MakeTitleLayouts()}};
                      for (int bank = 0; bank < title::kSpriteBankCount; ++bank) {
                        const std::string name = "sprites" + std::to_string(bank);
                        title::spriteBankNames[bank] = AddText(name);
                        game.Write("data/" + name + ".bin",
                                   MakeSpriteBank(layouts.contains(bank) ? layouts.at(bank) : std::vector<Layout>{}));
                      }
                    }};

}  // namespace
}  // namespace sample
