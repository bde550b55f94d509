// For tests: looks at where the camera stands while the game is played.
#pragma once

#include <gtest/gtest.h>

#include <optional>
#include <utility>

#include "title/engine/world/collision.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/view.h"
#include "title/game/player/chase_camera.h"
#include "title/game/player/player_record.h"

namespace title {

class CameraWatch {
 public:
  /// After each frame. Scenes have cameras of their own.
  void Look() {
    const std::optional<Place> last = std::exchange(last_, std::nullopt);
    const PlayerRecord& player = PlayerCurrent();
    const ChaseCamera* const camera = ChaseCameraGet();
    framesOfEntry_ = player.mode == PlayerMode::FliesIn ? framesOfEntry_ + 1 : 0;
    const bool isCut = player.mode == PlayerMode::IsLost || framesOfEntry_ == 1 || framesOfEntry_ == 2;
    if (Task39HasTarget() || !camera || isCut) return;  // to a new aircraft
    const ViewRecord& view = ViewGetMain();
    const Vec3 eye = view.position;
    ASSERT_GT(eye.y, 0) << "in the sea";
    ASSERT_FALSE(CollideTestSphere(eye, view.nearClip)) << "in a wall";
    ASSERT_FALSE(CollideTestSegment(eye, player.position)) << "behind a wall";

    const bool wasShaken = std::exchange(isShaken_, camera->shake != Vec3{} || camera->pulse.offset != 0);
    if (isShaken_ || wasShaken) return;
    last_ = {eye - player.position, view.direction};
    // It may only jump out of the way of a wall, which an aircraft that scrapes along a rock brings between them.
    if (!last || CollideTestSegment(player.position + last->fromAircraft, player.position)) return;
    ASSERT_LT(Length(last_->fromAircraft - last->fromAircraft), 5) << "faster than the aircraft";
    ASSERT_LT(Length(last_->direction - last->direction), 0.06f) << "radians within a frame";
  }

 private:
  struct Place {
    Vec3 fromAircraft, direction;
  };
  std::optional<Place> last_;
  int framesOfEntry_ = 0;
  bool isShaken_ = false;
};

}  // namespace title
