#include "title/pipeline/exposure.h"
#include "title/pipeline/geometry_streams.h"
#include "title/pipeline/pause.h"
#include "title/pipeline/program_switches.h"
#include "title/pipeline/render_queue.h"
#include "title/pipeline/screen_copies.h"
#include "title/pipeline/screen_fx.h"
#include "title/render/gfx.h"

namespace title {

bool PauseIsActive() { return false; }
bool PauseSecondIsActive() { return false; }

void PauseStateInit() {}
void PauseTaskCreate() {}

void ScreenFxTaskCreate() {}
void ScreenFxDrawScene() { RenderPassDrawScreenCopy(); }
void ExposureTaskCreate() {}
void ExposureMeasureDraw() {}

void GfxSlotSetWord(int, int32_t) {}
void GfxSlotSetLocked(int, int32_t) {}
void GfxSlotSetUnlocked(int, int32_t) {}
void GfxSlotsReset() {}
void GfxProgramsDisable() {
  GfxDisable(kGfxVertexProgram);
  GfxDisable(kGfxFragmentProgram);
}

void GeomStreamProgramsCreate() {}
void GeomStreamBlocksAlloc() {}
void GeomStreamBlocksFree() {}

Static<u16[1000]> streamIndices;
int32_t streamIndexCount = 0;
std::span<u16> GeomStreamIndexPtr() { return std::span<u16>(streamIndices).subspan(streamIndexCount); }
void GeomStreamIndexAdvance(int32_t count) { streamIndexCount += count; }
void GeomStreamDraw(const GeomStreamBatch&, const GeomStreamBatch*, const GeomStreamBatch*) {}

void PauseStateAllow() {}
void PauseStateClear() {}
void ScreenFxFade(uint32_t, uint32_t, int32_t, int32_t) {}
void VertexBufferTaskCreate(uint32_t) {}

}  // namespace title
