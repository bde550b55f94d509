#include <algorithm>

#include "sample/image_bank_writer.h"
#include "sample/sample.h"

namespace sample {
namespace {

constexpr int kSize = 64;

/// White, with soft edges.
TextureImage MakePanel() {
  constexpr int kEdge = 8;
  std::string texels;
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      const int distance = std::min({x, y, kSize - 1 - x, kSize - 1 - y, kEdge});
      texels += {'\xFF', '\xFF', '\xFF', static_cast<char>(distance * 255 / kEdge)};
    }
  }
  return {{{kSize, kSize, texels}}};
}

const Step kPictures{"pictures", [](Folder& game) {
                       const std::string bank = MakeImageBank({MakePanel()}, {{0, 0, 0, kSize, kSize}});
                       for (int i = 0; i < title::kImageBankCount; ++i) {
                         const std::string name = "pictures" + std::to_string(i);
                         title::imageBankNames[i] = AddText(name);
                         game.Write("data/" + name + ".bin", bank);
                       }
                     }};

}  // namespace
}  // namespace sample
