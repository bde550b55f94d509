// The first scene of a game: the crew of the ship sends the player's aircraft off.
#include <algorithm>

#include "sample/machines/players.h"
#include "sample/sample.h"
#include "sample/scenes/crew.h"
#include "sample/scenes/scenes.h"
#include "sample/writers/scene_writer.h"
#include "title/game/cutscenes/scene_player.h"

namespace sample {
namespace {

using title::Vec3;
using PlaceKey = SceneWriter::PlaceKey;

constexpr int kLength = 640;
// The frames at which the crewman kneels, the catapult starts and the aircraft leaves the bow. The
// path, the wings, the cameras and the sounds are timed by them, so they must stay in this order.
constexpr int kKneels = 200, kStarts = 345, kLeavesDeck = 490;
constexpr float kStand = 14, kWheels = 1.9f;

/// Rolls to the catapult, waits, and is thrown off the bow.
Vec3 AircraftAt(int frame) {
  const float y = kDeckHeight + kWheels;
  if (frame <= kStarts) {
    // The square makes the aircraft slow down until it stands: z is 44 at first, 21.5 at frame 90,
    // and 14 from frame 180 until the start.
    const float left = std::max(0.f, 1 - float(frame) / 180);
    return {0, y, kStand + 30 * left * left};
  }
  // Time stops counting at the bow, and from there flown takes over. The run grows with the square
  // of time, so its speed at the end is twice the run divided by the 145 frames. The flight goes
  // on at just that speed, without a jolt.
  const float time = float(std::min(frame, kLeavesDeck) - kStarts), whole = kLeavesDeck - kStarts;
  const float run = kStand - kBow, flown = std::max(0.f, float(frame - kLeavesDeck));
  return {0, y + 0.0032f * flown * flown, kStand - run * time * time / (whole * whole) - 2 * run / whole * flown};
}
std::vector<PlaceKey> AircraftKeys(float lift = 0) {
  std::vector<PlaceKey> keys;
  for (int frame = 0; frame <= kLength; frame += 10) {
    // Goes from 0 at frame 470 to 1 at 530, so the nose begins to rise 20 frames before the bow.
    // The same share raises whatever is given a lift.
    const float up = std::clamp(float(frame - kLeavesDeck + 20) / 60, 0.f, 1.f);
    const Vec3 place = AircraftAt(frame);
    keys.push_back({float(frame), {place.x, place.y + lift * up, place.z}, {13 * up, 0, 0}});
  }
  return keys;
}

std::string MakeTakeOff(const char* aircraft, int next) {
  constexpr float kDeck = kDeckHeight;
  const auto stand = [](float x, float z, float heading) -> std::vector<PlaceKey> {
    // Two equal keys hold a figure in its place for the whole scene.
    return {{0, {x, kDeck, z}, {0, heading, 0}}, {kLength, {x, kDeck, z}, {0, heading, 0}}};
  };
  const auto motion = [](int from, CrewMotionNumber number) -> SceneWriter::FigureMotion {
    return {from, number, kCrewMotionFrames[number]};
  };
  SceneWriter scene(kLength);
  scene.SetSpeed({0, 0, -0.25f});  // of the ship
  scene.AddActor("carrier", stand(0, 0, 0));
  scene.AddActor("shield", {{0, {0, kDeck, 22}},
                            {185, {0, kDeck, 22}},
                            {235, {0, kDeck, 22}, {-52, 0, 0}},
                            {kLength, {0, kDeck, 22}, {-52, 0, 0}}});
  // Its wings are swept back until it waits at the catapult.
  scene.AddPosed(aircraft, AircraftKeys(),
                 {{0, 62, 0.5f}, {kKneels, 62, 0.4f}, {kKneels + 90, 0, 0.4f}, {kStarts, 0, 1}, {kLength, 12, 1}});
  // The wheels follow the same path as a separate actor, and rise by 1.3 against the aircraft
  // after the start, as if drawn in.
  scene.AddActor("wheels", AircraftKeys(1.3f));

  scene.AddFigure("director", stand(0.8f, -3, 180),
                  {motion(0, kCrewCallsAhead), motion(144, kCrewLowersArms), motion(184, kCrewStands)});
  // The launch gets the length of the scene as its frames, more than the 440 that are left after
  // he kneels.
  scene.AddFigure("mechanic", stand(-6.5f, 4, 0), {motion(0, kCrewStands), {kKneels, kCrewLaunches, kLength}});
  scene.AddFigure("loader", stand(9.5f, 6, 100), {motion(0, kCrewStands)});
  scene.AddFigure("mechanic", stand(10.5f, 8.5f, 60), {motion(0, kCrewStands)});
  scene.AddFigure("loader", {{0, {12, kDeck, 22}}, {kLength, {12, kDeck, -1}}}, {motion(0, kCrewMarches)});

  scene.AddCamera({{0, {-3.4f, kDeck + 1.5f, -9}, {1.6f, kDeck + 1.8f, 12}, 30},
                   {kKneels, {-2.2f, kDeck + 1.9f, -8.2f}, {1.2f, kDeck + 1.9f, 12}, 34}});
  // The cut comes on the frame at which the mechanic kneels, and this view stays until 12 frames
  // after the catapult has started.
  scene.AddCamera({{kKneels, {-8.6f, kDeck + 1.2f, -7}, {-4, kDeck + 1.6f, 5}, 24},
                   {kStarts + 12, {-8.4f, kDeck + 1.1f, -6.4f}, {-3.8f, kDeck + 1.5f, 5}, 27}});
  std::vector<SceneWriter::CameraKey> bow, after;
  // These shots take their aim from AircraftAt, the source of the aircraft's own keys, so the
  // camera can't lose it when the path changes.
  for (int frame = kStarts + 12; frame <= kLeavesDeck + 10; frame += 10) {
    // The lens value falls from 80 at frame 357 to 24 at 457 while the aircraft comes closer. In
    // the next shot it rises again, from 41 to 139, as the aircraft flies away.
    const float near = std::clamp(float(frame - kStarts - 12) / 100, 0.f, 1.f);
    bow.push_back({float(frame), {-13, kDeck + 1.8f, -66}, AircraftAt(frame), 80 - 56 * near});
  }
  for (int frame = kLeavesDeck + 10; frame <= kLength; frame += 10) {
    after.push_back({float(frame), {9, kDeck + 7, -112}, AircraftAt(frame), 34 + 0.7f * float(frame - kLeavesDeck)});
  }
  scene.AddCamera(bow);
  scene.AddCamera(after);
  scene.AddSound(0, "deck");
  scene.AddSound(kStarts, "launch");
  scene.AddFade(SceneWriter::kFromWhite, 40);
  scene.AddFade(SceneWriter::kToBlack, 30);
  // The next scene is named at frame 0 although it follows the end. Here it is the second arrival
  // of the same aircraft.
  scene.AddEvent(0, title::kEventNextScene, 0, {uint32_t(next)});
  return scene.Finish();
}

const Step kTakeOff{"take-off", [](Folder& game) {
                      for (int i = 0; i < title::kAircraftCount; ++i) {
                        game.Write(AddScene(title::kTakeOffScene + i),
                                   MakeTakeOff(kPlayerAircraft[i].actor, title::kSecondArrivalScene + i));
                      }
                    }};

}  // namespace
}  // namespace sample
