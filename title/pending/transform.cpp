#include "title/transform/actor.h"
#include "title/transform/draw2d.h"
#include "title/transform/draw2d_system.h"
#include "title/transform/image_bank.h"
#include "title/transform/system_load.h"

namespace title {

bool Draw2DAttrChainAppend(Draw2DAttr&, Draw2DAttr&) { return false; }
bool Draw2DAttrSetImage(Draw2DAttr&, const TextureRecord*) { return false; }
void Draw2DAttrSetImageId(Draw2DAttr&, uint32_t) {}

void Draw2D(const Draw2DAttr&) {}
void Draw2DInLayer(Draw2DAttr, float) {}
void Draw2DNumber(Draw2DAttr&, int32_t, const char*, int32_t, const u32*) {}
void Draw2DFullScreen(uint32_t, float) {}
void Draw2DLetterbox(uint32_t, float) {}

void Draw2DStartUp() {}
void Draw2DShutdown() {}
bool Draw2DIsReady() { return true; }
void Draw2DFrameBegin() {}
int32_t Draw2DDataFind(const char*) { return -1; }
RenderPassRecord* Draw2DGetTargetRecord(int) { return nullptr; }
float Draw2DGetGlobalFactor() { return 1; }
void Draw2DMulGlobalFactor(float) {}
uint32_t Draw2DScaleByte(uint32_t color) { return color; }
float Draw2DGetDerivedExtent() { return 270; }

void ImageBankLoad(int) {}
void ImageBankRelease(int) {}
bool ImageBankGetState(int) { return false; }
const ImageEntry* ImageGetEntry(uint32_t) { return nullptr; }
const TextureRecord* ImageGetTexture(uint32_t) { return nullptr; }
int32_t ImageGetWidth(uint32_t) { return 0; }
int32_t ImageGetHeight(uint32_t) { return 0; }

void SysLoadTaskCreate() {}
void SysSharedDataRelease() {}

Actor* ActorCreate(int32_t, int32_t, int32_t, int32_t, int32_t) { return nullptr; }
void ActorDestroy(Actor*) {}
void ActorUpdate(Actor*, const ActorUpdateParams&) {}
void ActorDraw(Actor*, int32_t) {}

}  // namespace title
