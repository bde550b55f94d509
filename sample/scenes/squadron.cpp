/*
 * Turns the path of one leader into paths for a group and into keys for a camera. Places are
 * copied and changed key by key, so the results keep the times of the leader and stay in step with
 * him.
 */
#include "sample/scenes/squadron.h"

#include <algorithm>
#include <cmath>

namespace sample {

using title::Vec3;

Places Heading(Places places) {
  constexpr float kDegrees = 57.29578f;
  for (size_t i = 0; i < places.size(); ++i) {
    // The last place has no next one and takes the direction of the step before. A path needs two
    // places at least, while an empty one comes back as it is.
    const size_t next = std::min(i + 1, places.size() - 1), before = next - 1;
    const Vec3 way = places[next].position - places[before].position;
    // Added to the angles that are there already, so a place can keep a tilt of its own. Straight
    // ahead, towards negative z, adds 0 to both.
    places[i].angles.x += kDegrees * std::atan2(+way.y, std::hypot(+way.x, +way.z));
    places[i].angles.y += kDegrees * std::atan2(-way.x, -way.z);
  }
  return places;
}

Places Beside(const Places& leader, const Vec3& offset, float sway) {
  Places places = leader;
  for (SceneWriter::PlaceKey& key : places) {
    key.position += offset + Vec3{sway, 0.6f * std::abs(sway), 0};
    key.angles.z += 4 * sway;
    // Changes sides with each key: a sway of 1.6 gives x +1.6 and a roll of 6.4 degrees, then both
    // negative. The height uses the absolute value and stays 0.96 up.
    sway = -sway;
  }
  return places;
}

Places Wing(const Places& leader, int side) {
  return side ? Beside(leader, {20, 2, 17}, -1.2f) : Beside(leader, {-19, 1, 14}, 1.2f);
}

void AddSquadron(SceneWriter& scene, const char* aircraft, const Places& leader, int others) {
  scene.AddActor(aircraft, leader);
  for (int side = 0; side < others; ++side) scene.AddActor(aircraft, Wing(leader, side));
}

std::vector<SceneWriter::CameraKey> FlyAlong(const Places& places, size_t first, size_t last, const Vec3& from,
                                             const Vec3& to, const Vec3& look, float lens) {
  std::vector<SceneWriter::CameraKey> keys;
  for (size_t i = first; i <= last; ++i) {
    const SceneWriter::PlaceKey& place = places[i];
    // Runs from 0 to 1 by time, not by index, so uneven keys don't make the camera jerk. The first
    // and last place must have different times.
    const float part = (place.time - places[first].time) / (places[last].time - places[first].time);
    keys.push_back({place.time, place.position + from + (to - from) * part, place.position + look, lens});
  }
  return keys;
}

}  // namespace sample
