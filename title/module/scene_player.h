// Plays scenes with a moving camera.
#pragma once

#include <cstdint>

namespace title {

/// Task 39.
void Task39Create(uint32_t runMode);
/// Plays a scene, from 1 on.
void Task39Start(int32_t scene);
/// The scene that is played; 0: none.
int32_t Task39GetTarget();
/// Whether a scene is played.
bool Task39HasTarget();

// Frames; 1 while there is no scene.
float Task39GetFloat16();  ///< that the scene has run
float Task39GetFloat24();  ///< that it takes

}  // namespace title
