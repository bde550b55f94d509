// What feeds the title's controllers: SDL's game controllers and the keyboard, from the UI thread's events.
#pragma once

#include "runtime/app/rex_app.h"
#include "runtime/console/input.h"

namespace console {

/// There is one. It lives on the UI thread.
class InputSystem final : public rex::input::InputSystem {
 public:
  InputSystem();
  ~InputSystem() override;

  void SetActiveCallback(std::function<bool()> isActive) override;
  void HandleEvent(const SDL_Event& event) override;
};

/// All controllers and the keyboard as one, whoever gets the input. From any thread.
InputGamepad ReadAllControllers();

}  // namespace console
