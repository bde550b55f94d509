/*
 * Compares the title's loading of a resource bank with the bare work on the same two files:
 * reading them and swapping the bytes of each word. Both sides share one LargeBank, which writes
 * the files when Bank() is first called. Load gives its reference back at once, so references
 * don't pile up over the runs.
 */
#include <cstdlib>
#include <vector>

#include "bench/ratio.h"
#include "bench/renderer.h"
#include "sample/writers/data_block_writer.h"
#include "sample/writers/model_bank_writer.h"
#include "sample/writers/texture_writer.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/render/gfx.h"

namespace {

using namespace title;

constexpr char kModels[] = "bank/large.mdl", kTextures[] = "bank/large.tex";

/// A bank of 100 models with 4,000 vertices each, and 16 textures.
class LargeBank {
 public:
  LargeBank() {
    bench::StartRenderer();
    const sample::Mesh mesh{0, std::vector<sample::MeshVertex>(4000), std::vector<uint16_t>(18000)};
    const std::vector<sample::Model> models(100, {"model", {sample::MakeMaterial("", 0)}, {mesh}});
    // Four bytes for each pixel make 1 MiB an image, so the texture package holds 16 MiB of
    // pixels.
    const sample::TextureImage image{{{512, 512, std::string(4 * 512 * 512, 'x')}}};
    files_.Write(kModels, sample::MakeModelBank(models));
    files_.Write(kTextures, sample::MakeTexturePackage(std::vector(16, image)));
    files_.Write("bank/names.bin", sample::MakeIndexedBlock({{"model", 0}}, true));
    // The entry points into name_, which brings its own closing 0 and lives as long as the bank.
    resourceBankNames[0] = name_.data();
    ResourceBanksInit();
  }

  void Load() {
    // A load that fails would be quick and spoil the comparison, so it ends the process.
    if (!ResourceBankLoadNow(0)) std::abort();
    ResourceBankUnref(0);
  }

  /// What it takes to read the bank's files in plain C++.
  void ReadAndTurnRound() {
    for (const char* name : {kTextures, kModels}) {
      std::ifstream file(files_.Path(name), std::ios::binary);
      // Counted in 32-bit words: a file of 4,096 bytes gives 1,024.
      const size_t size = std::filesystem::file_size(files_.Path(name)) / 4;
      // Left uninitialised because the read fills it. Zeroing it first would add a pass that the
      // plain side doesn't need.
      const auto words = std::make_unique_for_overwrite<uint32_t[]>(size);
      file.read(reinterpret_cast<char*>(words.get()), std::streamsize(4 * size));
      for (size_t i = 0; i < size; ++i) words[i] = SwapBytes(words[i]);
      benchmark::DoNotOptimize(words.get());
    }
  }

 private:
  const GameFiles files_;
  const Vector<char> name_{'l', 'a', 'r', 'g', 'e', 0};
};

LargeBank& Bank() {
  static LargeBank bank;
  return bank;
}

const bench::Ratio kLoad{"A resource bank, to reading its files and turning their bytes round", 2,
                         [] { Bank().Load(); }, [] { Bank().ReadAndTurnRound(); }};

}  // namespace
