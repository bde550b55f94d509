// Plays scenes with a moving camera. What runs is told by title/engine/world/played_scene.h.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

/// Task 39.
void Task39Create(uint32_t runMode);
/// Reads what a scene needs in the background. One that nobody has prepared stands still for it at its start.
void ScenePrepare(int32_t scene);
/// Plays a scene, from 1 on. Does nothing while another one is played.
void Task39Start(int32_t scene);
/// Ends it in the next update.
void Task39RequestStop();

/// Where the scene stands in the world.
void Task39SetBaseMatrix(const Matrix& matrix);
/// Whether there are black bars above and below the picture.
void Task39SetFlag200(bool on);

/// Whether the picture is sharp only where the camera looks.
bool Task39GetScreenFxOn();

}  // namespace title
