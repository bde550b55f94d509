// The player's aircraft on the pre-stage screen. It glides to its place and hovers there, and fires its engines while
// the player asks for it.
#pragma once

#include "title/engine/world/display_object.h"
#include "title/game/actors/actor.h"
#include "title/game/menus/hover.h"

namespace title {

/// Starts as zeros.
class PreStageAircraft {
 public:
  void Update();
  void Draw();
  void Release();

  bool IsBoosting() const { return isBoosting_; }

 private:
  void Create();
  void Move();
  void Boost();

  Ptr<Actor> actor_;
  int light_;
  float progress_;  ///< of the glide, 0 to 1
  Hover hover_;
  Matrix matrix_;

  bool isBoosting_;
  int32_t boostFrames_;
  float boostStrength_;
  HeldObject flames_[2];
};

}  // namespace title
