#include <initializer_list>

#include "title/families/render_passes.h"
#include "title/transform/draw2d_system.h"
#include "title/transform/actor.h"
#include "title/transform/draw2d.h"
#include "title/transform/draw2d_system.h"
#include "title/transform/image_bank.h"
#include "title/transform/system_load.h"

namespace title {

void SysLoadTaskCreate() {}
void SysSharedDataRelease() {}

Actor* ActorCreate(int32_t, int32_t, int32_t, uint32_t, int32_t) { return nullptr; }
void ActorDestroy(Actor*) {}
void ActorUpdate(Actor*, const ActorUpdateParams&) {}
void ActorDraw(Actor*, int32_t) {}

}  // namespace title
