// What the player doesn't want to see. The game says so before each frame.
#pragma once

namespace title {

struct HiddenEffects {
  bool trails = false, debris = false;
  bool all = false;  ///< but engines, lights, open mines and distant clouds
};
inline HiddenEffects hiddenEffects;

}  // namespace title
