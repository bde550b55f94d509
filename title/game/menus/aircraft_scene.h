// The scene in which screens of the game's flow show an aircraft.
#pragma once

#include "title/engine/animation/model_manager.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/world/view.h"

namespace title {

/// The tasks that draw it become children of the current one.
inline void AircraftSceneOpen(float fieldOfView) {
  constexpr uint32_t kShadowSize = 1024;
  constexpr int32_t kEnvironment = 28;
  ModelManagerCreateTask(0, false);
  VertexBufferTaskCreate(0);
  ObjectManagerCreateTask(0);
  ViewSetFov(fieldOfView);
  SdclSetEntryWords(kShadowSize);
  Task55SetOverride(kEnvironment);
}

inline void AircraftSceneClose() {
  constexpr uint32_t kUsualShadowSize = 512;
  TaskKillChildren();
  SdclSetEntryWords(kUsualShadowSize);
  Task55ClearOverride();
}

}  // namespace title
