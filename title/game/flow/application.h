// The title's main loop, and the hooks by which the game takes part in it.
#pragma once

namespace title {

using AppHook = void (*)();

/// Starts the game, which then sets the other hooks.
void AppSetStartHook(AppHook hook);
/// Runs one frame of the game. The title ends when there is no such hook any more.
void AppSetFrameHook(AppHook hook);
/// Draws the game's frame with the screens, and shows it. Without it the application does that, and only the screens
/// are drawn.
void AppSetDrawHook(AppHook hook);

/// Starts the game by this function. When that fails the title goes on with its screens alone.
void LiveTitleStart(AppHook start);

/// Starts and ends what the title stands on, and shows an empty picture.
class ApplicationBase {
 public:
  virtual ~ApplicationBase() = default;

  /// Runs from start to end.
  void RunLoop();

 protected:
  virtual void Init();
  virtual void BeginFrame();
  virtual bool Tick();  ///< false: the title ends
  virtual void Update() {}
  virtual void EndFrame();
  virtual void Shutdown();
};

class GameApplication : public ApplicationBase {
 protected:
  void Init() override;
  void BeginFrame() override;
  bool Tick() override;
  void Update() override;
  void EndFrame() override;
  void Shutdown() override;
};

}  // namespace title
