// The scripted scene that is played, for all that it isn't made of: whether there is one, and how far it is.
#pragma once

#include <cstdint>

namespace title {

enum class SceneState { Idle, Starts, Repeats, Loads, Plays, Holds, Chains, Skips, Ends };

struct PlayedScene {
  SceneState state = SceneState::Idle;
  int32_t scene = 0;  ///< from 1 on
  bool isActive, isStopping;
  float position, endPosition;  ///< frames
  int32_t view;                 ///< that it is seen through
};
/// Belongs to whoever plays the scenes; null while nobody does.
extern const PlayedScene* playedScene;

/// The scene that is played; 0: none.
int32_t Task39GetTarget();
/// Whether a scene is played.
bool Task39HasTarget();

// Frames; -1 while there is no scene.
float Task39GetFloat16();  ///< that the scene has run
float Task39GetFloat24();  ///< that it takes

/// The view that it is seen through.
int32_t Task39GetViewId();

}  // namespace title
