/*
 * Fills the resource banks of the game and prepares the textures in them. One build step makes
 * each bank, writes its models and textures as a pair of files under the bank's name, enters that
 * name in the title's table, and gathers the models of all banks into one index sorted by name.
 * MakeTexture turns a painting into a chain of halved levels, and Compressed can then pack such a
 * chain into blocks of 4 by 4 texels, level by level.
 */
#include "sample/banks.h"

#define STB_DXT_STATIC
#define STB_DXT_IMPLEMENTATION
#include <stb/stb_dxt.h>

#include <algorithm>
#include <array>

#include "sample/tables.h"
#include "sample/writers/data_block_writer.h"
#include "title/engine/models/resource_bank.h"

namespace sample {
namespace {

const Step kResourceBanks{"banks", [](Folder& game) {
                            // A number that no bank claims keeps this name, and so still leads to
                            // a pair of files, which the first call of write makes.
                            for (guest::Ptr<const char>& name : title::resourceBankNames) name = AddText("empty");
                            DataBlockValues ids;
                            // Packages of textures have one of two forms.
                            const auto write = [&game](const std::string& name, const Bank& bank, bool hasTables) {
                              game.Write("bank/" + name + ".mdl", MakeModelBank(bank.models));
                              game.Write("bank/" + name + ".tex", hasTables ? MakePackageOfTables(bank.textures)
                                                                            : MakeTexturePackage(bank.textures));
                            };
                            write("empty", {}, false);
                            for (const auto& [number, source] : Banks::All()) {
                              const Bank bank = source.make();
                              title::resourceBankNames[number] = AddText(source.name);
                              // The number alone picks the form of the textures: bank 23 would get
                              // tables, bank 24 a plain package.
                              write(source.name, bank, number % 2 == 1);
                              for (size_t i = 0; i < bank.models.size(); ++i) {
                                // Model 5 of bank 3 becomes 0x00030005. An index above 65535 would
                                // run into the bank's bits.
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
  // A square of 8 texels gets levels of 8, 4, 2 and 1.
  while (width > 1 && height > 1) {
    // This reference into the vector holds only until the push_back below, so the smaller level is
    // built apart and added last.
    const std::string& large = image.levels.back().texels;
    std::string small;
    // An odd last row or column is left out: 5 texels become 2, as the integer division of the
    // sides expects.
    for (uint32_t y = 0; y + 1 < height; y += 2) {
      for (uint32_t x = 0; x + 1 < width; x += 2) {
        for (uint32_t channel = 0; channel < 4; ++channel) {
          const auto at = [&](uint32_t column, uint32_t row) {
            // Where char is signed, a bright 200 would read as -56 and spoil the average without
            // this cast.
            return uint8_t(large[4 * (width * row + column) + channel]);
          };
          // The 2 rounds to the nearest value: 10, 11, 11 and 11 give 45 / 4 = 11, not 10.
          small.push_back(char((at(x, y) + at(x + 1, y) + at(x, y + 1) + at(x + 1, y + 1) + 2) / 4));
        }
      }
    }
    width /= 2;
    height /= 2;
    image.levels.push_back({width, height, small});
  }
  return WithoutNeedlessAlpha(std::move(image));
}

// Expects plain texels of three or four bytes; the format tells which. An opaque block shrinks
// from 48 bytes to 8, one with alpha from 64 to 16. Width and height stay in texels.
TextureImage Compressed(TextureImage image) {
  constexpr uint32_t kSide = 4;  // of a block
  for (auto& [width, height, texels, format] : image.levels) {
    const bool isOpaque = format == TexelFormat::Rgb;
    const uint32_t texelBytes = isOpaque ? 3 : 4;
    std::string blocks;
    for (uint32_t top = 0; top < height; top += kSide) {
      for (uint32_t left = 0; left < width; left += kSide) {
        // Behind an edge its last texel goes on.
        std::array<unsigned char, 4 * kSide * kSide> block;
        // Opaque texels bring only three bytes, so the fourth of each stays 255.
        block.fill(255);
        for (uint32_t i = 0; i < kSide * kSide; ++i) {
          // In a level 2 texels wide, the four columns of a block read texels 0, 1, 1 and 1; the
          // last level fills its block with one texel.
          const uint32_t x = std::min(left + i % kSide, width - 1), y = std::min(top + i / kSide, height - 1);
          std::copy_n(&texels[texelBytes * (width * y + x)], texelBytes, &block[4 * i]);
        }
        std::array<unsigned char, 16> packed;
        stb_compress_dxt_block(packed.data(), block.data(), !isOpaque, STB_DXT_HIGHQUAL);
        // Without alpha only the first 8 bytes are written, and the rest of packed must not get
        // into the file.
        blocks.append(packed.begin(), packed.begin() + (isOpaque ? 8 : 16));
      }
    }
    texels = std::move(blocks);
    format = isOpaque ? TexelFormat::Dxt1 : TexelFormat::Dxt5;
  }
  return image;
}

}  // namespace sample
