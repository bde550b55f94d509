/*
 * Measures a full page of text in a frame, from the formatting to the presented picture. The first
 * call starts the renderer, loads a font bank made in code and starts the text system; later calls
 * only write the page.
 */
#include <cstring>

#include "bench/ratio.h"
#include "bench/renderer.h"
#include "sample/writers/image_bank_writer.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/render/gfx.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/text/text.h"

namespace {

using namespace title;

constexpr int kFontBank = 7;

/// The fonts' pictures are empty: what they show costs nothing here.
void LoadFonts() {
  const GameFiles files;
  const sample::Picture picture{0, 0, 0, 16, 16};
  // Four pictures that all show the same 16 by 16 texels.
  files.Write("data/fonts.bin", sample::MakeImageBank({{{{16, 16, std::string(1024, 'a')}}}}, {4, picture}));
  // Five letters and the ending zero.
  imageBankNames[kFontBank] = std::strcpy(MemNewArray<char>(6), "fonts");
  ImageBankLoad(kFontBank);
  while (ImageBankGetState(kFontBank)) FileLoaderTick();
}

void WritePage() {
  // Runs on the first call only, and loads the fonts before the text system starts.
  static const bool isReady = [] {
    bench::StartRenderer();
    LoadFonts();
    TextInit();
    return true;
  }();
  benchmark::DoNotOptimize(isReady);
  TextSelectFont(5);
  TextSetPositionFromRect(100, 40, 1180, 700);
  TextSetMode(kTextCentered);
  // The padded number keeps each line at 25 characters before the line break, for 7 as for 17.
  for (int line = 0; line < 20; ++line) TextPrintf("Line %2d: just twenty-five\n", line);
  Draw2DDrawLayers(Draw2DStage::OverScene);
  Draw2DLayersReset();
  GfxPresentFrame();
}

const bench::Ratio kPage{"20 lines of text with 25 characters, to 3 % of a frame", 1, WritePage,
                         bench::PartOfAFrame(0.03)};

}  // namespace
