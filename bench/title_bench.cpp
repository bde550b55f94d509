// What tasks cost in the running title, on the sample game.
#include "bench/frame_share.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/render/gfx.h"

namespace {

using namespace title;

constexpr int kEffects = 60, kPartsOfEffect = 10;

/// As sparks, smoke and shots are drawn: each part is a quad by itself.
void DrawEffect(void*) {
  for (int part = 0; part < kPartsOfEffect; ++part) {
    GfxBegin(kGfxQuads);
    GfxColor4f(1, 1, 1, 0.5f);
    for (const Vec2& corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
      GfxTexCoord2fv(corner);
      GfxVertex3f(float(part) + corner.x, corner.y, -10);
    }
    GfxEnd();
  }
}

const bench::FrameShare kSmallEffects{"60 effects of ten quads each", 5, [] {
                                        for (int i = 0; i < kEffects; ++i) {
                                          const uint32_t tag = TaskTag("FX00") + (uint32_t(i) << 24);
                                          TaskSetCallbacks(TaskCreateTagged(tag, 0, TaskClass::Objects),
                                                           {.draw = DrawEffect});
                                        }
                                      }};

}  // namespace
