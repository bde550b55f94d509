// The last scenes of a game. Each ending has two, and they differ with the player's aircraft.
#include "sample/scenes/endings.h"

#include <cmath>
#include <numbers>

#include "sample/machines/players.h"
#include "sample/sample.h"
#include "sample/scenes/crew.h"
#include "sample/scenes/scenes.h"
#include "sample/scenes/squadron.h"
#include "sample/writers/scene_writer.h"
#include "title/game/cutscenes/scene_player.h"

namespace sample {
namespace {

using title::Vec3;
using CameraKeys = std::vector<SceneWriter::CameraKey>;

// The result of the game covers the right of the first scenes. The second ones end in the dark.

constexpr int kFirstLength = 840;
// Call this last, after the actors, cameras and sounds, since it returns the finished scene. The
// white at the end leads over to the second scene, which opens from white.
std::string FinishFirst(SceneWriter& scene) {
  scene.AddSound(20, "approach");
  scene.AddFade(SceneWriter::kFromWhite, 50);
  scene.AddFade(SceneWriter::kToWhite, 40);
  return scene.Finish();
}
// Like FinishFirst it ends the writing of a scene, but closes in black, as nothing follows.
std::string FinishSecond(SceneWriter& scene) {
  scene.AddFade(SceneWriter::kFromWhite, 60);
  scene.AddFade(SceneWriter::kToBlack, 100);
  return scene.Finish();
}

/// Low over the sea, a roll for those who watch, and up.
std::string MakeVictory(const char* aircraft, int others, float sea = 0) {
  // The keys below hardly move forward, because the speed does that: 840 frames at 2.6 make 2184
  // toward -z. Scenes that call StayInPlace write the whole path in their keys instead.
  SceneWriter scene(kFirstLength);
  scene.SetSpeed({0, 0, -2.6f});
  scene.SetHeight(sea);
  // Each key has a frame, a place and angles in degrees, the last of them the roll. The roll goes
  // on from 180 to 360 and 366 rather than back to 0, which would turn the aircraft back the way
  // it came.
  AddSquadron(scene, aircraft,
              {{0, {0, 40, 0}, {0, 0, 4}},
               {150, {0, 30, 0}, {-2, 0, -6}},
               {330, {0, 26, 0}, {0, 0, 0}},
               {420, {0, 30, -4}, {4, 0, 180}},
               {510, {0, 36, -6}, {4, 0, 360}},
               {700, {0, 46, -4}, {4, 0, 366}},
               {840, {0, 90, -50}, {18, 0, 360}}},
              others);
  // A camera's key has a frame, where it stands, what it looks at and its angle of view. Each shot
  // starts on the frame where the one before ends, here 270 and then 540, so a changed cut must be
  // changed in both.
  scene.AddCamera({{0, {-26, 46, 34}, {12, 38, -4}, 22}, {270, {-16, 28, -34}, {-5, 29, 8}, 28}});
  scene.AddCamera({{270, {14, 15, -66}, {-10, 27, -2}, 45}, {540, {20, 21, -42}, {-8, 34, -4}, 34}});
  scene.AddCamera({{540, {6, 40, 40}, {14, 40, -30}, 21},
                   {700, {0, 46, 46}, {20, 50, -60}, 22},
                   {840, {-4, 52, 46}, {22, 90, -90}, 26}});
  scene.AddSound(275, "fly-by");
  scene.AddSound(360, "rolls");
  scene.AddSound(690, "climb");
  return FinishFirst(scene);
}

/// Away over the sea, until nothing is left but the evening.
std::string MakeFarewell(const char* aircraft, int others) {
  SceneWriter scene(1080);
  scene.SetSpeed({0, 0, -2.2f});
  // The leader draws 380 ahead in the last part while the camera stays near its place, so the
  // aircraft shrink into the distance.
  AddSquadron(scene, aircraft,
              {{0, {0, 50, 0}, {0, 0, -5}},
               {240, {2, 52, 0}, {1, 0, 6}},
               {480, {0, 50, 0}, {0, 0, -4}},
               {720, {0, 55, -60}, {3, 0, 0}},
               {1080, {40, 100, -380}, {7, 0, -20}}},
              others);
  scene.AddCamera(
      {{0, {24, 49, -22}, {0, 50, 0}, 38}, {240, {30, 53, 6}, {2, 51, 0}, 34}, {470, {20, 58, 34}, {0, 50, -14}, 26}});
  scene.AddCamera({{470, {-8, 54, 40}, {0, 52, -30}, 22},
                   {720, {-10, 57, 44}, {0, 60, -90}, 24},
                   {1080, {-10, 64, 44}, {20, 120, -600}, 30}});
  scene.AddSound(470, "fly-by");
  return FinishSecond(scene);
}

/// Past the cruiser that has come down, and away over the clouds.
std::string MakeWreck(const char* aircraft) {
  SceneWriter scene(kFirstLength);
  scene.StayInPlace();
  // The wreck lies at (0, 84, -420). Between the keys at 300 and 400 the leader passes it, about
  // 95 to the side and 35 higher.
  const Places leader = Heading({{0, {-190, 176, 330}, {0, 0, 6}},
                                 {160, {-152, 146, -10}, {0, 0, -6}},
                                 {300, {-112, 122, -290}, {0, 0, -12}},
                                 {400, {-84, 118, -500}, {0, 0, 10}},
                                 {560, {-40, 150, -850}, {0, 0, -10}},
                                 {700, {20, 210, -1160}, {0, 0, -20}},
                                 {840, {120, 310, -1460}, {0, 0, 0}}});
  AddSquadron(scene, aircraft, leader, 1);
  // The two numbers are indices of the leader's keys, not frames: 0 to 2 covers frames 0 to 300,
  // then 2 to 4 up to 560 and 4 to 6 up to 840. A key added to the path shifts them, here and in
  // the other scenes that use FlyAlong.
  scene.AddCamera(FlyAlong(leader, 0, 2, {12, 9, 36}, {6, 7, 30}, {18, -2, -26}, 27));
  scene.AddCamera(FlyAlong(leader, 2, 4, {-34, 8, -14}, {-26, 4, 12}, {6, -2, 16}, 28));
  scene.AddCamera(FlyAlong(leader, 4, 6, {-4, -2, 32}, {-10, 0, 44}, {25, 6, -24}, 26));
  scene.AddSound(290, "fly-by");
  scene.AddSound(660, "climb");
  return FinishFirst(scene);
}

/// Once round the cruiser, and away from it.
std::string MakeWreckFarewell(const char* aircraft) {
  constexpr float kRound = 480, kTurn = 5.2f;  // frames, radians
  constexpr int kSteps = 8;
  SceneWriter scene(1080);
  scene.StayInPlace();
  const auto onCircle = [](float part, float radius, float height) {
    // Counted back from pi, so that the circle ends at part 1 on the -x side of the wreck, where
    // the way round points straight to -z. The flight away goes on in that direction without a
    // kink. 5.2 radians are about 298 degrees.
    const float angle = std::numbers::pi_v<float> - kTurn * (1 - part);
    return kWreckPlace + Vec3{radius * std::cos(angle), height, radius * std::sin(angle)};
  };
  const auto fly = [&](float behind, float radius, float height) {
    Places places;
    for (int i = 0; i <= kSteps; ++i) {
      const float part = float(i) / kSteps;
      // `behind` is a share of the round: 0.035 of 480 frames puts the second aircraft some 17
      // frames back. The part then starts below 0, which just extends the circle backward. The
      // roll of 34 is the bank for the turn.
      places.push_back({kRound * part, onCircle(part - behind, radius, height), {0, 0, 34}});
    }
    const Vec3 end = places.back().position;
    // Frames after the round; the last, 480 + 600, is the end of the scene. The height grows with
    // the square, to 8, 35 and 108, so the climb begins gently.
    for (const float flown : {160.f, 340.f, 600.f}) {
      places.push_back({kRound + flown, end + Vec3{-0.1f * flown, 0.0003f * flown * flown, -2.5f * flown}});
    }
    return Heading(places);
  };
  const Places leader = fly(0, 165, 40);
  scene.AddActor(aircraft, leader);
  scene.AddActor(aircraft, fly(0.035f, 152, 46));
  CameraKeys around;
  for (int i = 0; i <= kSteps; ++i) {
    const float part = float(i) / kSteps;
    // The camera runs round at the same angle as the leader but 40 to 32 farther out, which keeps
    // the aircraft between it and the wreck.
    around.push_back({kRound * part, onCircle(part, 205 - 8 * part, 47), onCircle(part, 165, 38), 27});
  }
  scene.AddCamera(around);
  // Starts at the last key of the round. The camera falls back from 22 to 150 behind, and lets the
  // aircraft go.
  scene.AddCamera(FlyAlong(leader, kSteps, kSteps + 3, {-17, 4, 22}, {-12, 14, 150}, {3, 4, -20}, 25));
  scene.AddSound(150, "fly-by");
  scene.AddSound(int(kRound), "climb");
  return FinishSecond(scene);
}

/// Boats come for those who were on board. Three aircraft fly over them, each seen by itself. The title knows them by
/// their places among the objects: behind the cameras and the boats.
std::string MakeRescue(const char* aircraft, int boats) {
  SceneWriter scene(1920);
  scene.StayInPlace();
  const Places leader = Heading({{0, {-900, 190, 1500}},
                                 {500, {-420, 150, 460}, {0, 0, -8}},
                                 {760, {-150, 126, -40}, {0, 0, -8}},
                                 {1010, {70, 120, -560}, {0, 0, 10}},
                                 {1300, {190, 124, -1200}, {0, 0, -6}},
                                 {1460, {230, 128, -1560}, {0, 0, 8}},
                                 {1640, {250, 140, -1960}, {0, 0, 0}},
                                 {1920, {200, 250, -2600}, {0, 0, 0}}});
  // Made before the cameras, because one of the shots follows the left aircraft.
  const Places left = Wing(leader, 0), right = Wing(leader, 1);
  scene.AddCamera({{0, {150, 82, -190}, {0, 96, -420}, 24}, {715, {60, 90, -150}, {0, 100, -420}, 26}});
  // The camera stands still and only turns: its target moves along with the leader, who is at (70,
  // 120, -560) in frame 1010.
  scene.AddCamera({{715, {-70, 82, -210}, {-140, 120, -20}, 24},
                   {790, {-70, 82, -210}, {-110, 120, -100}, 24},
                   {900, {-70, 82, -210}, {-20, 112, -330}, 26},
                   {1010, {-70, 82, -210}, {70, 116, -560}, 30}});
  scene.AddCamera(FlyAlong(leader, 3, 4, {16, 4, 26}, {-6, 5, 24}, {0, 0, -20}, 26));
  scene.AddCamera(FlyAlong(left, 4, 6, {-19, 2, 6}, {-15, 3, 20}, {3, 0, -2}, 28));
  scene.AddCamera({{1640, {240, 138, -1900}, {250, 142, -2000}, 24}, {1920, {240, 150, -1960}, {205, 240, -2560}, 28}});
  for (int i = 0; i < boats; ++i) {
    // Three steps of 2.1 radians are nearly a full turn, so boat 3 lies in almost the same
    // direction as boat 0, but 72 farther out and clear of it.
    const float turn = 0.6f + 2.1f * float(i), reach = 120 + 24 * float(i);
    const auto at = [&](float away) -> Vec3 { return {away * std::cos(turn), kHighSea, -420 + away * std::sin(turn)}; };
    // The boats close in by 230 until frame 1100 and then by just 15 more, so they seem to stop
    // around the place of the wreck.
    scene.AddActor("patrol_boat", Heading({{0, at(reach + 230)}, {1100, at(reach)}, {1920, at(reach - 15)}}));
  }
  // Keep these three after the boats and in this order: left, right, leader. Another actor added
  // before them would move their places in the list.
  scene.AddActor(aircraft, left);
  scene.AddActor(aircraft, right);
  scene.AddActor(aircraft, leader);
  scene.AddSound(700, "fly-by");
  scene.AddSound(1640, "climb");
  return FinishSecond(scene);
}

/// Blasts run over the cruiser until it bursts. The title moves the clouds past all of them, to this side.
std::string MakeDownfall(const char* aircraft) {
  constexpr float kSide = 20;
  SceneWriter scene(kFirstLength);
  scene.StayInPlace();
  // The heading is written by hand instead of coming from Heading: the aircraft keep 20 degrees
  // aside from the way they fly.
  const Places leader{{0, {-20, 124, 110}, {0, kSide, -8}},  {210, {-6, 108, 20}, {0, kSide, 10}},
                      {350, {0, 102, -20}, {0, kSide, 0}},   {450, {-4, 106, -50}, {4, kSide, 24}},
                      {640, {-30, 130, -90}, {8, kSide, 0}}, {840, {-150, 240, -400}, {16, kSide, -10}}};
  AddSquadron(scene, aircraft, leader, 2);
  scene.AddCamera(FlyAlong(leader, 0, 1, {16, 9, 42}, {10, 7, 36}, {16, 0, -26}, 26));
  // A standing camera that looks close to kCruiserPlace. It covers the blasts at 242, 280 and 350,
  // and the frame 358 in which the cruiser disappears.
  scene.AddCamera({{210, {10, 74, -170}, {100, 84, -320}, 23}, {450, {0, 80, -140}, {108, 90, -318}, 21}});
  scene.AddCamera(FlyAlong(leader, 3, 5, {-22, 4, 26}, {-10, 0, 48}, {14, 2, -24}, 26));
  // `blast` must be a reference, since its address tells whether it is the last in the array.
  // FillCues starts the fireballs from the same frames, so sound and picture stay together.
  for (const int& blast : kBlasts) scene.AddSound(blast, &blast == std::end(kBlasts) - 1 ? "last-blast" : "blast");
  scene.AddSound(450, "fly-by");
  scene.AddSound(660, "climb");
  return FinishFirst(scene);
}

/// Balloons rise from the clouds on both sides of the way home.
std::string MakeWelcome(const char* aircraft) {
  SceneWriter scene(kFirstLength);
  scene.StayInPlace();
  // The path leads along -z through the balloons that AnimateBalloons sets up on both sides.
  const Places leader = Heading({{0, {40, 78, 260}, {0, 0, 6}},
                                 {280, {10, 80, -180}, {0, 0, -10}},
                                 {560, {-20, 92, -620}, {0, 0, 10}},
                                 {840, {0, 190, -1080}, {0, 0, 0}}});
  AddSquadron(scene, aircraft, leader, 2);
  scene.AddCamera(FlyAlong(leader, 0, 1, {16, 8, 40}, {10, 6, 34}, {16, 0, -26}, 26));
  scene.AddCamera(FlyAlong(leader, 1, 2, {-30, 3, -20}, {-28, 8, 20}, {-4, 0, 20}, 26));
  scene.AddCamera(FlyAlong(leader, 2, 3, {-14, 6, 36}, {-8, 2, 60}, {14, 2, -26}, 24));
  scene.AddSound(280, "fly-by");
  scene.AddSound(620, "climb");
  return FinishFirst(scene);
}

/// On the deck of the ship, with the crew, while the last aircraft fly past. At first three parked ones are seen, then
/// the two behind them. The title finds them by their places in the list of objects. `hasCloseUp`: one camera more.
std::string MakeHomecoming(const PlayerAircraft& aircraft, bool hasCloseUp) {
  constexpr float kWheels = 1.9f;
  constexpr int kLength = 1980;
  SceneWriter scene(kLength);
  scene.StayInPlace();
  // Places are counted from the deck from here on, so the crew stand at height 0.
  scene.SetHeight(kHighDeck);
  constexpr struct {
    float x, z, heading;
  } kParked[] = {{-13, 66, 24}, {15, -34, 18}, {-17, -30, 18}, {6, 78, 24}, {-1, -54, 18}};
  scene.AddCamera({{0, {-19, 2.2f, -74}, {0, 3, -50}, 27}, {600, {-8, 1.8f, -77}, {1, 3.2f, -48}, 25}});
  if (hasCloseUp) scene.AddCamera({{600, {32, 5, -48}, {10, 2, -36}, 27}, {750, {30, 3, -58}, {10, 2, -36}, 27}});
  // The next shot begins where the close-up ends, or at 600 where there is none, so the shots join
  // in both cases.
  const float second = hasCloseUp ? 750 : 600;
  scene.AddCamera({{second, {34, 14, -90}, {0, 2, -30}, 26}, {1300, {8, 9, -104}, {-2, 3, -30}, 24}});
  scene.AddCamera({{1300, {22, 3, 60}, {4, 2.6f, 76}, 27}, {1475, {14, 2.4f, 57}, {4, 3, 78}, 25}});
  scene.AddCamera({{1475, {-26, 4, 48}, {-8, 2, 70}, 26}, {kLength, {-74, 30, 150}, {-6, 4, 0}, 24}});
  // All aircraft come first and their wheels in a loop of their own. One loop for both would put
  // wheels between the aircraft and change the places by which the title finds them. The order of
  // kParked counts for the same reason.
  for (const auto& parked : kParked) {
    scene.AddParked(aircraft.actor, aircraft.name, {{0, {parked.x, kWheels, parked.z}, {0, parked.heading, 0}}});
  }
  for (const auto& parked : kParked) {
    scene.AddActor("parked_wheels", {{0, {parked.x, kWheels, parked.z}, {0, parked.heading, 0}}});
  }
  scene.AddActor("carrier", {{0, {}}});
  const struct {
    const char* kind;
    float x, z, heading;
  } kCrew[] = {{"director", -7, -66, 200},   {"mechanic", -9.5f, -63, 215}, {"loader", 6, -64, 160},
               {"mechanic", 8.5f, -60, 150}, {"loader", 1, 62, 190},        {"director", -4, 60, 170}};
  for (const auto& [kind, x, z, heading] : kCrew) {
    scene.AddFigure(kind, {{0, {x, 0, z}, {0, heading, 0}}}, {{0, kCrewStands, kCrewMotionFrames[kCrewStands]}});
  }
  scene.AddFigure("mechanic", {{0, {24, 0, 10}}, {1300, {24, 0, -80}}},
                  {{0, kCrewMarches, kCrewMotionFrames[kCrewMarches]}});
  // The leader comes from behind the camera: both are near z = -104 around frame 960, after which
  // the aircraft fly over the deck and into the picture. The sound follows at 980.
  const Places last =
      Heading({{700, {30, 40, -560}}, {960, {12, 24, -104}}, {1200, {-6, 28, 300}}, {1980, {-200, 260, 1900}}});
  scene.AddActor(aircraft.actor, last);
  scene.AddActor(aircraft.actor, Wing(last, 0));
  scene.AddSound(0, "deck");
  scene.AddSound(980, "fly-by");
  return FinishSecond(scene);
}

}  // namespace

// Writes three endings of two scenes for each aircraft. AddScene turns the title's number for a
// scene into the name to write under, so ending, part and aircraft must be passed in the order
// that EndingScene expects.
void WriteEndings(Folder& game) {
  for (int i = 0; i < title::kAircraftCount; ++i) {
    const char* const aircraft = kPlayerAircraft[i].actor;
    const auto write = [&](int ending, int part, const std::string& scene) {
      game.Write(AddScene(title::EndingScene(ending, part, i)), scene);
    };
    const bool isLast = i == title::kAircraftCount - 1;
    write(0, 0, MakeVictory(aircraft, 0));
    write(0, 1, MakeFarewell(aircraft, 0));
    // The last aircraft has no wreck here, but flies over the sea at the height where the boats of
    // its second scene lie.
    write(1, 0, isLast ? MakeVictory(aircraft, 1, kHighSea) : MakeWreck(aircraft));
    // Aircraft 0 circles the wreck that it passed in the scene before. The others see the rescue,
    // with 6 boats for aircraft 1 and 8 after that; the number of boats shifts the places of the
    // aircraft in the list.
    write(1, 1, i ? MakeRescue(aircraft, i == 1 ? 6 : 8) : MakeWreckFarewell(aircraft));
    write(2, 0, isLast ? MakeWelcome(aircraft) : MakeDownfall(aircraft));
    write(2, 1, MakeHomecoming(kPlayerAircraft[i], i == 1));
  }
}

}  // namespace sample
