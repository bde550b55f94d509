// The scenes of the sample game: the squadron on its way to the first stage, and on its way home.
#include "sample/sample.h"
#include "sample/scene_writer.h"

namespace sample {
namespace {

using title::Vec3;

constexpr int kAircraft = 3;
const char* const kNames[kAircraft] = {"player_1", "player_3", "player_2"};  // by the aircraft's actors

/// Three aircraft come over the water, pass the camera, and climb into the light.
std::string MakeOpening(const char* aircraft) {
  SceneWriter scene(660);
  scene.SetSpeed({0, 0, -2.4f});
  scene.AddActor(aircraft, {{0, {0, 34, 0}, {0, 0, 0}},
                            {200, {2, 30, 0}, {0, 0, -8}},
                            {420, {0, 36, 0}, {4, 0, 6}},
                            {660, {0, 60, -20}, {12, 0, 0}}});
  scene.AddActor(aircraft,
                 {{0, {-17, 36, 15}, {0, 0, 5}}, {240, {-15, 33, 14}, {0, 0, -6}}, {660, {-24, 58, 6}, {11, 0, -14}}});
  scene.AddActor(aircraft,
                 {{0, {17, 37, 18}, {0, 0, -5}}, {230, {16, 34, 16}, {0, 0, 7}}, {660, {24, 57, 8}, {11, 0, 14}}});
  scene.AddCamera({{0, {26, 12, -70}, {0, 33, 0}, 50}, {220, {14, 24, -34}, {0, 31, 4}, 40}});
  scene.AddCamera({{220, {-34, 33, 10}, {-4, 32, 2}, 35}, {430, {-12, 38, 30}, {0, 35, -6}, 30}});
  scene.AddCamera({{430, {0, 41, 40}, {0, 38, -20}, 24}, {660, {0, 55, 34}, {0, 62, -60}, 30}});
  return scene.Finish();
}

const Step kScenes{"scenes", [](Folder& game) {
                     for (int i = 0; i < kAircraft; ++i) {
                       game.Write(fmt::format("data/scene{}.bin", 28 + i), MakeOpening(kNames[i]));
                     }
                   }};

}  // namespace
}  // namespace sample
