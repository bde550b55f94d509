/*
 * Answers questions about the scene behind a shared pointer, with 0 or -1 as the answer when there
 * is nothing to tell.
 */
#include "title/engine/world/played_scene.h"

#include "title/engine/core/guest.h"

namespace title {

const PlayedScene* playedScene = nullptr;

namespace {

const Constant<float> kNoTime{0x820012DC, -1};

}  // namespace

int32_t Task39GetTarget() {
  // Stricter than Task39HasTarget: a scene that is stopping or in its Ends state no longer counts
  // here, though it may still be active.
  const bool goesOn = Task39HasTarget() && playedScene->state != SceneState::Ends && !playedScene->isStopping;
  return goesOn ? playedScene->scene : 0;
}
bool Task39HasTarget() { return playedScene && playedScene->isActive; }

float Task39GetFloat16() { return Task39HasTarget() ? playedScene->position : kNoTime; }
float Task39GetFloat24() { return Task39HasTarget() ? playedScene->endPosition : kNoTime; }

// Needs only the record, so an inactive scene still gives its view.
int32_t Task39GetViewId() { return playedScene ? playedScene->view : 0; }

}  // namespace title
