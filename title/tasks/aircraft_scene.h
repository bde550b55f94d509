// The scene in which screens of the game's flow show an aircraft.
#pragma once

#include "title/models/model_manager.h"
#include "title/models/scene_objects.h"
#include "title/pipeline/geometry_streams.h"
#include "title/stageobjects/sdcl_shadow.h"
#include "title/stagestate/view.h"
#include "title/tasks/environment.h"
#include "title/tasks/task_manager.h"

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
