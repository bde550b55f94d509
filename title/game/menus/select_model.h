// The aircraft on the select screen: it flies in, hovers at its place, and makes room for the next one.
#pragma once

#include "title/game/actors/actor.h"
#include "title/game/menus/hover.h"

namespace title {

/// Starts as zeros.
class SelectModel {
 public:
  /// Comes in after a while.
  void Enter() { Fly(kWaiting); }
  /// Another entry is looked at.
  void Change() { Fly(kLeaving); }
  /// The entry is chosen.
  void TakeOff() { Fly(kTakingOff); }

  void Update(int32_t entry, int32_t variant);
  void Draw();
  void Release();

 private:
  enum Phase : int32_t { kHidden, kWaiting, kEntering, kHovering, kLeaving, kTakingOff };

  void Fly(Phase phase);
  void Show(int32_t entry, int32_t variant);
  Vec3 Position() const;

  Phase phase_;
  int32_t frames_;  ///< of the phase
  int32_t entry_, variant_;
  Ptr<Actor> actor_;
  Hover hover_;
  Matrix matrix_;
};

}  // namespace title
