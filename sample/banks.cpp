#include "sample/banks.h"

#include "sample/data_block_writer.h"
#include "sample/tables.h"
#include "title/engine/models/resource_bank.h"

namespace sample {
namespace {

const Step kResourceBanks{"banks", [](Folder& game) {
                            for (guest::Ptr<const char>& name : title::resourceBankNames) name = AddText("empty");
                            DataBlockValues ids;
                            const auto write = [&game](const std::string& name, const Bank& bank) {
                              game.Write("bank/" + name + ".mdl", MakeModelBank(bank.models));
                              game.Write("bank/" + name + ".tex", MakeTexturePackage(bank.textures));
                            };
                            write("empty", {});
                            for (const auto& [number, source] : Banks::All()) {
                              const Bank bank = source.make();
                              title::resourceBankNames[number] = AddText(source.name);
                              write(source.name, bank);
                              for (size_t i = 0; i < bank.models.size(); ++i) {
                                ids.emplace_back(bank.models[i].name, number << 16 | int(i));
                              }
                            }
                            std::ranges::sort(ids);
                            game.Write(AddFileName("bank/names.bin"), MakeIndexedBlock(ids, true));
                          }};

}  // namespace

TextureImage MakeTexture(const Painting& painting) {
  uint32_t width = uint32_t(painting.Width()), height = uint32_t(painting.Height());
  TextureImage image{{{width, height, painting.Texels()}}};
  while (width > 1 && height > 1) {
    const std::string& large = image.levels.back().texels;
    std::string small;
    for (uint32_t y = 0; y < height; y += 2) {
      for (uint32_t i = 0; i < 4 * width; i += i % 4 == 3 ? 5 : 1) {
        const auto at = [&](uint32_t x, uint32_t row) { return uint8_t(large[4 * width * row + x]); };
        small.push_back(char((at(i, y) + at(i + 4, y) + at(i, y + 1) + at(i + 4, y + 1) + 2) / 4));
      }
    }
    width /= 2;
    height /= 2;
    image.levels.push_back({width, height, small});
  }
  return WithoutNeedlessAlpha(std::move(image));
}

}  // namespace sample
