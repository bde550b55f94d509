// Sorts all layouts into the banks of sprites that the title loads.
#include "sample/screens/layouts.h"
#include "title/engine/sprites/sprite_banks.h"

namespace sample {

void WriteSprites(Folder& game) {
  std::vector<Layout> banks[title::kSpriteBankCount];
  for (const auto& [number, make] : Layouts::All()) {
    std::vector<Layout>& bank = banks[number >> 16];
    bank.resize((number & 0xFFFF) + 1);
    bank.back() = make();
  }
  for (int i = 0; i < title::kSpriteBankCount; ++i) {
    const std::string name = "sprites" + std::to_string(i);
    title::spriteBankNames[i] = AddText(name);
    game.Write("data/" + name + ".bin", MakeSpriteBank(banks[i]));
  }
}

}  // namespace sample
