/*
 * Keeps a list of markers and runs them through the callbacks of one task. Other code gets a
 * marker from Task9AddMarker, sets its position and level with Task9MarkerSet and gives it back
 * with SetFlagByte8. The update then turns a change of level into animation, projects the position
 * onto the screen and drops the markers that were given back. The task must exist before a marker
 * can be added.
 */
#include "title/game/display/markers.h"

#include <cmath>

#include "title/engine/core/containers.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/projection.h"

namespace title {

struct Task9Marker {
  enum class State { Idle, Rises, Falls, Settles } state = State::Idle;
  bool isRemoved = false;
  Vec3 position{};
  // Starting at -1 makes the first update see a change even at level 0.
  int32_t level = 0, previousLevel = -1;
  Sprite sprite;
};

namespace {

using State = Task9Marker::State;

constexpr size_t kMarkerLimit = 32;
constexpr int32_t kLevels = 4;
const SpriteLabel kAnimations[kLevels] = {
    {0x8208C938, "level_0"}, {0x82009290, "level_1"}, {0x8208C910, "level_2"}, {0x8208C91C, "level_3"}};
const SpriteSegment kRest{SpriteLabel{0x8208C928, "rest_s"}, SpriteLabel{0x8208C930, "rest_e"}};

List<Task9Marker> markers;

void Rise(Task9Marker& marker) {
  // Level 0 has no opening, so a new marker at level 0 gets no animation here.
  if (marker.level < 1 || marker.level >= kLevels) return;
  SpriteAnimSetAnim(marker.sprite, kAnimations[marker.level]);
  SpriteAnimPlaySegmentThen(marker.sprite, kSpriteOpening, kSpriteIdle);
  SpriteAnimSetLoop(marker.sprite, true);
  marker.state = State::Idle;
}

/// First closes the level that it leaves.
void Fall(Task9Marker& marker) {
  // The top level is left out because level + 1 must stay within the table. A fall from 2 to 1
  // plays the closing of "level_2".
  if (marker.level < 0 || marker.level >= kLevels - 1) return;
  SpriteAnimSetAnim(marker.sprite, kAnimations[marker.level + 1]);
  SpriteAnimPlaySegment(marker.sprite, kSpriteClosing);
  SpriteAnimSetLoop(marker.sprite, false);
  marker.state = State::Settles;
}

void Settle(Task9Marker& marker) {
  // Waits here, call after call, until the closing has ended. Then level 0 plays its rest once,
  // and a higher level loops its idle segment.
  if (!SpriteAnimIsFinished(marker.sprite)) return;
  SpriteAnimSetAnim(marker.sprite, kAnimations[marker.level]);
  SpriteAnimPlaySegment(marker.sprite, marker.level ? kSpriteIdle : kRest);
  SpriteAnimSetLoop(marker.sprite, marker.level > 0);
  marker.state = State::Idle;
}

void Update(Task9Marker& marker) {
  // A new change replaces whatever state is under way, so a marker that rises again while it
  // closes doesn't wait for the end.
  if (marker.level != marker.previousLevel) {
    marker.state = marker.level > marker.previousLevel ? State::Rises : State::Falls;
  }
  if (marker.state == State::Rises) Rise(marker);
  if (marker.state == State::Falls) Fall(marker);
  if (marker.state == State::Settles) Settle(marker);
  const Vec3 place = ViewProjectToScreen(marker.position).point;
  // Cuts to whole pixels, towards zero: 10.7 becomes 10.
  SpriteAnimSetPosition(marker.sprite, {std::trunc(place.x), std::trunc(place.y), 0});
  SpriteAnimUpdate(marker.sprite);
  marker.previousLevel = marker.level;
}

void UpdateAll(void*) {
  for (Task9Marker& marker : markers) Update(marker);
  // Markers leave the list only after the loop, so nothing is erased while it runs.
  markers.remove_if([](const Task9Marker& marker) { return marker.isRemoved; });
}

void DrawAll(void*) {
  for (const Task9Marker& marker : markers) SpriteAnimDraw(marker.sprite);
}

// Ends all markers at once; pointers handed out before must not be used after this.
void Destroy(void*) { markers.clear(); }

}  // namespace

void Task9Create(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById(TaskId::TargetMarkers, 0, TaskClass::Stage);
  TaskSetCallbacks(task, {nullptr, UpdateAll, Destroy, DrawAll});
  TaskSetRunFlags(task, runMode);
}

Task9Marker* Task9AddMarker() {
  // Markers that were given back count towards the 32 until the next update removes them.
  if (!TaskFindById(TaskId::TargetMarkers) || markers.size() == kMarkerLimit) return nullptr;
  // The caller keeps the address of this entry, so the list must not move its entries when it
  // grows or shrinks.
  Task9Marker& marker = markers.emplace_back();
  SpriteAnimSetup(marker.sprite, {.flags = kSpriteLoops | kSpritePivotCenter, .layout = kLayoutLocks});
  return &marker;
}

void Task9MarkerSet(Task9Marker* marker, const Vec3& position, int32_t level) {
  if (!marker) return;
  marker->position = position;
  marker->level = level;
}

void SetFlagByte8(Ptr<Task9Marker>& marker) {
  if (marker) marker->isRemoved = true;
  marker = nullptr;
}

}  // namespace title
