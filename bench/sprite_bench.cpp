/*
 * Measures what twenty looping sprites cost in a frame, from their update to the presented
 * picture. The layout and a bank with one small picture are made in code, written as files and
 * read back by the title's file loader, so the sprites run on loaded banks. The screen is built
 * once, on the first run; each run then advances and draws the same sprites.
 */
#include <fmt/format.h>

#include <cstring>

#include "bench/ratio.h"
#include "bench/renderer.h"
#include "sample/writers/image_bank_writer.h"
#include "sample/writers/sprite_writer.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/render/gfx.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_banks.h"

namespace {

using namespace title;

constexpr int kSprites = 20, kParts = 25;

/// Pictures on their way, in groups of five.
sample::Layout MakeLayout() {
  std::vector<sample::Animation> groups;
  // Each group counts as a part besides its four pictures, so 5 * (1 + 4) gives the 25 parts.
  for (int i = 0; i < kParts / 5; ++i) {
    const float place = 50.f * i;
    const sample::Animation picture{.images = {0},
                                    .x = {{0, place}, {30, place + 40}, {60, place}},
                                    .rotation = {{0, 0, 6}, {60, 360, 6}},
                                    .scaleX = {{0, 1}, {60, 2}},
                                    .opacity = {{0, 0}, {20, 1}, {60, 0.5f}}};
    groups.push_back({.group = {picture, picture, picture, picture}, .y = {{0, 100}, {60, 200}}});
  }
  // One past the last key, which is at 60.
  return {.end = 61, .animations = groups};
}

class Screen {
 public:
  Screen() {
    bench::StartRenderer();

    const GameFiles files;
    const auto write = [&](auto& names, const char* name, const std::string& bytes) {
      files.Write(fmt::format("data/{}.bin", name), bytes);
      // The title gets a copy in its own memory, one byte longer than the name for the ending
      // zero.
      names[0] = std::strcpy(MemNewArray<char>(std::strlen(name) + 1), name);
    };
    // 16 * 16 texels of four bytes each make the 1024.
    write(imageBankNames, "images", sample::MakeImageBank({{{{16, 16, std::string(1024, 'a')}}}}, {{0, 0, 0, 16, 16}}));
    write(spriteBankNames, "sprites", sample::MakeSpriteBank({MakeLayout()}));
    // Both loads only begin here; the loop below ticks the file loader until neither bank is busy,
    // before a sprite is made from them.
    ImageBankLoad(0);
    SpriteBankLoad(0);
    while (ImageBankGetState(0) || SpriteBankIsLoading(0)) FileLoaderTick();

    for (auto& sprite : sprites_) {
      SpriteAnimCreateSimple(sprite, 0, 3);
      // The layout ends at 61, and looping keeps the sprites busy however many frames are run.
      SpriteAnimSetLoop(sprite, true);
    }
  }

  void RunFrame() {
    for (SpriteAnim* sprite : sprites_) SpriteAnimUpdate(sprite);
    for (SpriteAnim* sprite : sprites_) SpriteAnimDraw(sprite);
    Draw2DDrawLayers(Draw2DStage::OverScene);
    Draw2DLayersReset();
    GfxPresentFrame();
  }

 private:
  Ptr<SpriteAnim> sprites_[kSprites]{};
};

const bench::Ratio kPlayAndDraw{"20 sprites of 25 parts played and drawn, to 5 % of a frame", 1,
                                [] {
                                  static Screen screen;
                                  screen.RunFrame();
                                },
                                bench::PartOfAFrame(0.05)};

}  // namespace
