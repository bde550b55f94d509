/*
 * Starts and ends 2D drawing, and keeps the shared image banks, the names of pictures and the fade
 * factor. Draw2DStartUp only requests the files, so Draw2DIsReady has to be asked until it is
 * true. Draw2DFrameBegin empties the layers for each new frame. Draw2D doesn't apply the fade
 * factor; whoever wants to fade passes the color through Draw2DScaleByte first.
 */
#include "title/engine/sprites/draw2d_system.h"

#include <algorithm>
#include <cmath>

#include "title/engine/core/display.h"
#include "title/engine/core/pause.h"
#include "title/engine/files/data_block.h"
#include "title/engine/math/vector.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/gfx.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/sprite_banks.h"

namespace title {
namespace {

const Constant<const char*> kNamesFile{0x8208CB68, "data/draw2d.bin"};
const Constant<float> kLetterboxBar{0x820090C8, 90};
const Constant<float> kByteToPart{0x820030B8, 0.003921569f};
const Constant<float> kPartToByte{0x82001398, 255};

constexpr int kSharedBanks[] = {2, 3, 7};
constexpr int kFirstTarget = 12;  // of the render passes

DataFile names;
float globalFactor = 1;

}  // namespace

void Draw2DStartUp() {
  Draw2DLayersReset();
  for (int bank : kSharedBanks) ImageBankLoad(bank);
  names.Load({kNamesFile});
  globalFactor = 1;
  SpriteBanksInit();
  for (int target : {1, 2}) {
    // Each target is bound while its state is set, and the one before it is bound again
    // afterwards.
    RenderPushTargetRecord(Draw2DGetTargetRecord(target));
    for (uint32_t capability : {kGfxLighting, kGfxDepthTest, kGfxCullFace}) GfxDisable(capability);
    GfxEnable(kGfxBlend);
    RenderPopTargetRecord();
  }
}

void Draw2DShutdown() {
  Draw2DLayersReset();
  names.Free();
  SpriteBanksShutdown();
  for (int bank : kSharedBanks) ImageBankRelease(bank);
}

// A bank counts as loaded when its state is 0.
bool Draw2DIsReady() { return std::ranges::none_of(kSharedBanks, ImageBankGetState) && names.GetBlock(); }

void Draw2DFrameBegin() {
  Draw2DLayersReset();
  if (!PauseIsActive()) globalFactor = 1;
}

int32_t Draw2DDataFind(const char* name) { return DataBlockFind(names.GetBlock(), name); }

RenderPassRecord* Draw2DGetTargetRecord(int target) {
  // Targets 1 and 2 are the render passes 12 and 13.
  return RenderPassGet(kFirstTarget - 1 + std::clamp(target, 1, 2));
}

float Draw2DGetGlobalFactor() { return globalFactor; }
void Draw2DMulGlobalFactor(float factor) { globalFactor *= factor; }

uint32_t Draw2DScaleByte(uint32_t color) {
  // At a factor of 0.25, alpha 0x80 becomes 0x20. Factors from 0 to 1 keep the result within its
  // byte.
  const float alpha = float(color >> 24) * kByteToPart * globalFactor * kPartToByte;
  return (color & 0xFFFFFF) | static_cast<uint32_t>(ToInt(alpha)) << 24;
}

// For a height of 720: 360 - 90 = 270.
float Draw2DGetDerivedExtent() { return std::fma(DisplayGetHeight(), 0.5f, -kLetterboxBar); }

}  // namespace title
