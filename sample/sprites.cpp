// The banks of sprites.
#include <algorithm>

#include "sample/layouts.h"
#include "sample/sample.h"
#include "title/ui2d/sprite_banks.h"

namespace sample {
namespace {

/// The bank that is always in use.
std::vector<Layout> MakeCommonLayouts() {
  std::vector<Layout> layouts = MakeMenuLayouts();
  for (const auto& [number, layout] : MakeGameLayouts()) {
    layouts.resize(std::max(layouts.size(), size_t(number) + 1));
    layouts[number] = layout;
  }
  return layouts;
}

const Step kSprites{"sprites", [](Folder& game) {
                      std::map<int, std::vector<Layout>> layouts = MakeFlowLayouts();
                      layouts[2] = MakeCommonLayouts();
                      layouts[3] = MakeShowLayouts();
                      layouts[8] = MakeTitleLayouts();
                      for (int bank = 0; bank < title::kSpriteBankCount; ++bank) {
                        const std::string name = "sprites" + std::to_string(bank);
                        title::spriteBankNames[bank] = AddText(name);
                        game.Write("data/" + name + ".bin", MakeSpriteBank(layouts[bank]));
                      }
                    }};

}  // namespace
}  // namespace sample
