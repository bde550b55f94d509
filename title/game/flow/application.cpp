/*
 * Runs the title's main loop and lets the game take part through three hooks. GameApplication puts
 * profile, pads and screens on top of the base, and its Init ends by calling the start hook. Each
 * Tick runs the frame hook, whose absence ends the loop. The draw hook decides who clears, draws
 * and presents a frame: the game if it is set, the application if not.
 */
#include "title/game/flow/application.h"

#include <exception>

#include "runtime/app/log.h"
#include "runtime/graphics/shader_compiler.h"
#include "title/engine/console/live.h"
#include "title/engine/core/system.h"
#include "title/engine/files/dirty_disc.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/input/pad.h"
#include "title/engine/input/port_listener.h"
#include "title/engine/render/gfx.h"
#include "title/engine/sound/sound.h"
#include "title/engine/widgets/screen_manager.h"
#include "title/game/menus/presence.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

constexpr uint32_t kAllBuffers = kGfxColor | kGfxDepth | kGfxStencil;

AppHook startHook = nullptr;
AppHook frameHook = nullptr;
AppHook drawHook = nullptr;

}  // namespace

void AppSetStartHook(AppHook hook) { startHook = hook; }
void AppSetFrameHook(AppHook hook) { frameHook = hook; }
void AppSetDrawHook(AppHook hook) { drawHook = hook; }

void LiveTitleStart(AppHook start) {
  try {
    start();
  } catch (const std::exception& error) {
    rex::Log("title").critical("The game can't start: {}", error.what());
    // An empty hook keeps Tick returning true, so the loop goes on and the screens can still show
    // a message. Without a draw hook the application presents the frames itself.
    AppSetFrameHook([] {});
    AppSetDrawHook(nullptr);
    if (!FileLoaderHasFailed()) SysUiDirtyDiscAsync();  // else it has told the player
    FileLoaderExit();
  }
}

void ApplicationBase::RunLoop() {
  Init();
  BeginFrame();
  while (Tick()) {
    Update();
    EndFrame();
    // The next frame is begun before Tick decides, so the last one is begun but gets no Update and
    // no EndFrame.
    BeginFrame();
  }
  Shutdown();
}

void ApplicationBase::Init() {
  graphics::PrepareShaderCompiler();
  LiveStartup();
  LiveUpdatePresence(-1);
  SoundStartUp();
  InitVideoDevice();
  GfxInitBuiltinPrograms();
  GfxClearColor(0, 0, 0, 1);
  GfxClear(kGfxColor | kGfxDepth);
  GfxPresentFrame();
  SysSetInitFlag();
}

void ApplicationBase::BeginFrame() { GfxClear(kAllBuffers); }

bool ApplicationBase::Tick() {
  LiveDispatchNotifications();
  LivePresenceStep();
  return true;
}

void ApplicationBase::EndFrame() { GfxPresentFrame(); }

void ApplicationBase::Shutdown() {
  GfxClear(kAllBuffers);
  GfxPresentFrame();
  SoundShutDown();
}

void GameApplication::Init() {
  ApplicationBase::Init();
  ProfileInit();
  PadClear();
  PortListenerInit();
  // The game starts last, when everything above is ready. The start hook has to be set before
  // that.
  LiveTitleStart(startHook);
}

void GameApplication::BeginFrame() {
  if (!drawHook) ApplicationBase::BeginFrame();
}

bool GameApplication::Tick() {
  ApplicationBase::Tick();
  ProfileUpdate();
  PadPoll();
  ScreenManagerStep();
  if (frameHook) frameHook();
  // Read again after the call, since the hook may have removed or replaced itself. If it is gone,
  // the loop ends without another Update.
  return frameHook;
}

void GameApplication::Update() {
  ScreenManagerUpdateAll();
  drawHook ? drawHook() : ScreenManagerDrawAll();
}

void GameApplication::EndFrame() {
  if (!drawHook) ApplicationBase::EndFrame();
}

void GameApplication::Shutdown() {
  ScreenCloseAll();
  // At least one step is made after the request to close, then as many as the closing screens
  // need, before the manager is reset.
  do ScreenManagerStep();
  while (ScreenAnyClosing());
  PortListenerShutdown();
  ScreenManagerReset();
  ApplicationBase::Shutdown();
}

}  // namespace title
