/*
 * Picks one of two banners by GameStateTestFlag30 when the task starts, and begins its stream,
 * sound and animation together. The flag isn't read again, so a later change has no effect on the
 * banner.
 */
#include "title/game/menus/game_over_banner.h"

#include "title/engine/core/task_manager.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("GSGO");
constexpr float kLayer = 12;

struct Banner {
  int32_t stream;
  Sound sound;
  Layout layout;
};
constexpr Banner kGameOver{13, kSoundGameOver, kLayoutGameOver}, kEnding{14, kSoundGameCompleted, kLayoutGameCompleted};

struct GsgoWork {
  Sprite banner;
  bool hasPlayed;
};

void GsgoInit(GsgoWork* work) {
  const Banner& banner = GameStateTestFlag30() ? kEnding : kGameOver;
  SndStreamPlay(banner.stream);
  SndPlayWhilePaused(banner.sound);
  SpriteAnimCreateSimple(work->banner, banner.layout, kLayer);
}
void GsgoUpdate(GsgoWork* work) {
  if (!work->hasPlayed) {
    SpriteAnimUpdate(work->banner);
    // Once this is true, the outer test skips the block, so the step is counted a single time and
    // the sprite is no longer advanced, though it is still drawn.
    work->hasPlayed = SpriteAnimIsFinished(work->banner);
    if (work->hasPlayed) GameStateCountIfRequested(kStepGameOver);
  }
  Draw2DMulGlobalFactor(0);  // hides the player's instruments
}
void GsgoDraw(GsgoWork* work) { SpriteAnimDraw(work->banner); }

}  // namespace

void GsgoCreateTask() { TaskCreateTagged<GsgoWork>(kTag, TaskClass::Game, {GsgoInit, GsgoUpdate, nullptr, GsgoDraw}); }

}  // namespace title
