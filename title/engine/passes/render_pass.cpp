/*
 * Owns the pictures that can be drawn to instead of the screen. RenderPassesSetup fills one record
 * for each entry of a table of sizes and formats; the depth record borrows the texture of the
 * scene's surface. `current` is the lasting choice of target and `pushed` a short one on top of
 * it; popping binds `current` again. Teardown leaves both pointers alone, so callers go back to
 * the screen before it.
 */
#include "title/engine/passes/render_pass.h"

#include <array>

#include "runtime/app/log.h"
#include "title/engine/core/display.h"
#include "title/engine/passes/screen_copies.h"
#include "title/engine/render/gfx.h"

namespace title {
namespace {

struct PassConfig {
  s32 width, height;  ///< 0 or less: the display's size, halved so many times
  u32 colorFormat;
  u8 hasDepth;
  u8 unused13[3];
  u32 textureTarget;
  u32 options;  ///< GfxFramebufferOption bits
};
using PassConfigs = std::array<PassConfig, kRenderPassCount>;

PassConfigs DefaultConfigs() {
  PassConfigs configs;
  // Fields not named here are 0, so a record has the display's size and no depth unless that is
  // changed below.
  configs.fill({.colorFormat = kGfxRgba8, .textureTarget = kGfxTexture2D});
  const auto setSize = [&configs](std::initializer_list<int> records, int width, int height) {
    for (const int record : records) {
      configs[record].width = width;
      configs[record].height = height;
    }
  };
  setSize({3, 4, 5, 6, 7, 8, 9, 10, kMirrorRecord, 17, kEffectRecord}, -1, -1);
  setSize({14, 15, 16}, 32, 32);
  setSize({18, 19}, 256, 1);
  for (const int record : {18, 19}) configs[record].colorFormat = kGfxLuminance8;
  for (const int record : {kSceneRecord, kMirrorRecord, kEffectRecord}) configs[record].hasDepth = true;
  return configs;
}
const Constant<PassConfigs> kConfigs{0x82021348, DefaultConfigs()};

const Static<RenderPassRecord[kRenderPassCount]> records;
RenderPassRecord* current = nullptr;
RenderPassRecord* pushed = nullptr;

// On a display 1280 wide, 0 gives 1280, -1 gives 640 and -2 gives 320.
int PassSize(int configured, float displaySize) {
  if (configured > 0) return configured;
  int size = ToInt(displaySize);
  for (; configured < 0; ++configured) size /= 2;
  return size;
}

void SetTexture(RenderPassRecord& record, uint32_t id, int width, int height, uint32_t target) {
  record.id = id;
  record.width = int16_t(width);
  record.height = int16_t(height);
  record.target = target;
}

void Create(RenderPassRecord& record, const PassConfig& config) {
  const RenderTargetFormat format{.width = PassSize(config.width, DisplayGetWidth()),
                                  .height = PassSize(config.height, DisplayGetHeight()),
                                  .colorFormat = config.colorFormat,
                                  .depthBits = config.hasDepth ? 24 : 0,
                                  .textureTarget = config.textureTarget};
  SetTexture(record, record.surface.Create(format), format.width, format.height, format.textureTarget);
  if (config.options) record.surface.SetOptions(config.options);
}

void SetFilter(const RenderPassRecord& record, const PassConfig& config) {
  const bool isScreenSized = config.width == 0 && config.height == 0;
  // A picture of the display's size can be shown pixel by pixel; others are stretched or shrunk
  // and need smoothing between texels.
  const GfxTextureFilter filter = isScreenSized ? kGfxNearest : kGfxLinear;
  GfxBindTexture(record.target, record.id);
  GfxTexParameter(record.target, kGfxTextureMinFilter, filter);
  GfxTexParameter(record.target, kGfxTextureMagFilter, filter);
  GfxBindTexture(record.target, 0);
}

}  // namespace

void RenderPassesSetup() {
  for (int i = 0; i < kRenderPassCount; ++i) {
    // The scene's record has the lower number, so its depth texture exists by now.
    if (i == kDepthRecord) {
      const RenderPassRecord& scene = records[kSceneRecord];
      SetTexture(records[i], scene.surface.DepthTexture(), scene.width, scene.height, scene.target);
    } else {
      Create(records[i], kConfigs->at(i));
    }
    SetFilter(records[i], kConfigs->at(i));
  }
  RenderPassCompositeSetup();
}

void RenderPassesTeardown() {
  for (RenderPassRecord& record : records) {
    // The depth texture belongs to the scene's surface and goes with it.
    if (&record != &records[kDepthRecord]) record.surface.Destroy();
    record = {};
  }
}

RenderPassRecord* RenderPassGet(int number) {
  return number >= 0 && number < kRenderPassCount ? &records[number] : nullptr;
}

RenderPassRecord* RenderGetTargetRecord() { return current; }

void RenderBindTargetRecord(RenderPassRecord* record) {
  if (record == current) return;
  if (current) current->surface.Unbind();
  if (record) record->surface.Bind();
  current = record;
}

bool RenderPushTargetRecord(RenderPassRecord* record) {
  // Only one level is kept. On refusal the record pushed first stays the target.
  if (pushed) {
    rex::Log("title").error("A render pass begins within another one");
    return false;
  }
  // `current` keeps its value, which tells RenderPopTargetRecord what to return to; null is the
  // screen. The record passed in must not be null.
  if (current) current->surface.Unbind();
  record->surface.Bind();
  pushed = record;
  return true;
}

bool RenderPopTargetRecord() {
  if (!pushed) {
    rex::Log("title").error("A render pass ends that hasn't begun");
    return false;
  }
  pushed->surface.Unbind();
  pushed = nullptr;
  if (current) current->surface.Bind();
  return true;
}

// Looks at `current` alone, so a pushed record doesn't change the answer.
Vec2 RenderGetTargetSize() { return current ? current->surface.Size() : Vec2{DisplayGetWidth(), DisplayGetHeight()}; }

uint32_t PassProgramCreate(std::string_view source, uint32_t target) {
  u32 program;
  GfxGenPrograms(1, &program);
  GfxBindProgram(target, program);
  return GfxProgramString(target, source) ? +program : 0;
}

}  // namespace title
