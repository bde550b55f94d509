// The scenes of the sample game: the squadron on its way to the first stage, and on its way home.
#include "sample/scenes/scenes.h"

#include "sample/machines/players.h"
#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/scenes/endings.h"
#include "sample/scenes/squadron.h"
#include "sample/screens/screen_parts.h"
#include "sample/tables.h"
#include "sample/writers/scene_writer.h"
#include "title/game/cutscenes/scene_code.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_table.h"
#include "title/game/scenery/set_tables.h"
#include "title/title.h"

namespace sample {
namespace {

using title::Vec3;

/// Water flies up behind an aircraft that comes as low as this.
void AddSpray(SceneWriter& scene, int32_t frame, int32_t length, const Places& aircraft) {
  constexpr uint32_t kSpray = 101;
  Places wake = aircraft;
  // Ahead is towards negative z, so the wake lies 12 behind the aircraft. It stays on the water at
  // y 0 however high the aircraft is, while the times and angles remain those of its keys.
  for (SceneWriter::PlaceKey& key : wake) key.position = {key.position.x, 0, key.position.z + 12};
  scene.AddEvent(frame, title::kEventEffect, length, {kSpray, 0, 0, 0, uint32_t(scene.AddPoint(wake))});
  scene.AddSound(frame, "spray");
}

/// Its guns fire ahead.
void AddFire(SceneWriter& scene, int32_t frame, int32_t length, const Places& aircraft) {
  constexpr uint32_t kBetweenPoints = 5;
  // Both are copies of the whole path, so the guns and what they aim at move along with the
  // aircraft: one point 8 ahead of it, the other 900 ahead.
  Places muzzle = aircraft, target = aircraft;
  for (SceneWriter::PlaceKey& key : muzzle) key.position.z -= 8;
  for (SceneWriter::PlaceKey& key : target) key.position.z -= 900;
  scene.AddEvent(frame, title::kEventEmitter, length,
                 {kBetweenPoints << 16, uint32_t(scene.AddPoint(muzzle)), uint32_t(scene.AddPoint(target))});
  scene.AddSound(frame, "guns");
}

/// Three aircraft come over the water, pass the camera, and climb into the light.
std::string MakeSquadron(const char* aircraft) {
  SceneWriter scene(660);
  // The leader's keys stay at z 0 until frame 440, so the flight over the water comes from this
  // speed and not from the keys.
  scene.SetSpeed({0, 0, -2.4f});
  const Places leader{{0, {0, 34, 0}, {0, 0, 0}},     {200, {2, 20, 0}, {0, 0, -10}}, {300, {0, 5, 0}, {0, 0, 0}},
                      {400, {0, 7, 0}, {2, 0, 4}},    {440, {0, 22, 0}, {5, 0, 8}},   {560, {0, 48, -12}, {10, 0, 0}},
                      {660, {0, 74, -30}, {16, 0, 0}}};
  scene.AddActor(aircraft, leader);
  // Kept by name because this aircraft also fires later. The one on the right sways the other way,
  // so that the two don't move in step.
  const Places left = Beside(leader, {-17, 2, 15}, 1.6f);
  scene.AddActor(aircraft, left);
  scene.AddActor(aircraft, Beside(leader, {17, 3, 18}, -1.6f));
  // Frames 240 to 420 enclose the leader's lowest keys, y 5 at frame 300 and 7 at 400. Whoever
  // changes his path has to move the spray too.
  AddSpray(scene, 240, 180, leader);
  AddFire(scene, 500, 60, left);
  scene.AddSound(0, "approach");
  scene.AddSound(215, "fly-by");
  scene.AddSound(425, "climb");
  // Each camera starts on the frame where the one before ends, 220 and then 430, and the last one
  // reaches the end at 660. The sounds at 215 and 425 come five frames ahead of these cuts.
  scene.AddCamera({{0, {30, 22, -92}, {0, 31, 0}, 60}, {220, {12, 16, -30}, {0, 19, 4}, 34}});
  scene.AddCamera({{220, {-34, 18, -14}, {-4, 16, 2}, 28},
                   {320, {-36, 11, 4}, {-4, 6, 8}, 26},
                   {430, {-24, 16, 40}, {0, 19, -8}, 26}});
  scene.AddCamera({{430, {3, 27, 44}, {0, 26, -20}, 22},
                   {560, {-3, 46, 40}, {0, 50, -60}, 24},
                   {660, {-6, 52, 42}, {0, 74, -60}, 28}});
  scene.AddFade(SceneWriter::kFromBlack, 40);
  scene.AddFade(SceneWriter::kToWhite, 30);
  return scene.Finish();
}

// Its time equals the length of the arrival, so the scene ends on exactly this view. A change of
// either number has to reach the other.
constexpr SceneWriter::CameraKey kBehind{180, {0, 4.3f, 22.6f}, {0, 1.5f, -6}, 19.7f};  ///< as in the game

/// The camera goes round the player's aircraft until it is where it stays in the game.
std::string MakeArrival(const char* aircraft) {
  SceneWriter scene(180);
  scene.AddSound(15, "fly-by");
  // The aircraft rolls from -14 to 12 degrees and is level from frame 150 on, so that it lies
  // still when the scene ends.
  scene.AddActor(aircraft, {{0, {0, 0, 0}, {0, 0, -14}}, {60, {0, 0, 0}, {0, 0, 12}}, {150, {}}, {180, {}}});
  scene.AddCamera({{0, {9, -1, -20}, {0, 0.5f, 0}, 40},
                   {70, {20, 3, -4}, {0, 0.5f, 0}, 34},
                   {130, {12, 5, 17}, {0, 1, -3}, 24},
                   kBehind});
  scene.AddFade(SceneWriter::kFromWhite, 24);
  return scene.Finish();
}

/// Below the chart of the stages, and then beside the result of the game so far, which covers the middle; or behind the
/// credits.
std::string MakeCruise(const char* aircraft, float length, bool hasResult) {
  // The times below are written for 1020 frames and stretched to the real length. With 4000 frames
  // the cut at 480 comes at about 1882.
  const float part = length / 1020;
  SceneWriter scene{int32_t(length)};
  if (!hasResult) scene.SetHeight(430);  // above all towers
  Places sway;
  // Seven keys, 170 apart before stretching, end exactly at 1020. The side changes with each key,
  // and the roll of 6 degrees goes with it.
  for (int i = 0; i <= 6; ++i) {
    const float side = i % 2 ? -1.f : 1.f;
    sway.push_back({170 * part * float(i), {1.5f * side, side, 0}, {side, 0, 6 * side}});
  }
  scene.AddActor(aircraft, sway);
  scene.AddCamera({{0, {-16, 3, 20}, {0, 4, -4}, 24},
                   {240 * part, {-24, 6, -2}, {0, 3, -2}, 26},
                   {480 * part, {-14, 2, -24}, {0, 4, 0}, 30}});
  // Both branches take over at 480, where the first camera stops. With the result in the middle,
  // the camera looks well past the aircraft, at x from -14 to 24, while the aircraft sways by 1.5
  // at most. Behind the credits it looks straight at x 0, and there are no fades.
  if (hasResult) {
    scene.AddCamera({{480 * part, {38, -2, -38}, {-14, 3, -14}, 30},
                     {750 * part, {49, 9, 8}, {3, 3, -20}, 28},
                     {length, {23, 11, 49}, {24, 3, -11}, 24}});
    scene.AddFade(SceneWriter::kFromWhite, 24);
    scene.AddFade(SceneWriter::kToWhite, 30);
  } else {
    scene.AddCamera({{480 * part, {20, -2, -20}, {0, 2, 0}, 30},
                     {750 * part, {26, 5, 4}, {0, 2, -2}, 28},
                     {length, {12, 6, 26}, {0, 2, -6}, 24}});
  }
  return scene.Finish();
}

/// The aircraft leaves the camera behind.
std::string MakeClosing(const char* aircraft) {
  SceneWriter scene(240);
  scene.SetSpeed({0, 0, -2.4f});
  scene.AddSound(60, "climb");
  constexpr int kSteps = 5, kWaits = 40, kFlies = 200;  // frames
  // The first step of the loop repeats this place at frame 40, so the aircraft waits that long
  // before it goes.
  Places leaves{{0, {0, 40, 0}}};
  std::vector<SceneWriter::CameraKey> watches{{0, {-10, 41, 24}, {0, 40, -4}, 24}};
  for (int i = 0; i <= kSteps; ++i) {
    // Time runs evenly while the way grows with its square, so the aircraft gathers speed. At step
    // 3 part is 0.6 and way 0.36: frame 160, with the aircraft 93.6 ahead and at height 61.6. The
    // last step falls on frame 240, the length of the scene.
    const float part = float(i) / kSteps, way = part * part, frame = kWaits + kFlies * part;
    const Vec3 place = Vec3{0, 40, 0} + Vec3{20, 60, -260} * way;
    leaves.push_back({frame, place, {14 * part, 0, -50 * way}});
    // The lens value grows from 24 to 94 by the same square as the distance.
    watches.push_back({frame, {-12, 38, 26}, place + Vec3{0, 0, -4}, 24 + 70 * way});
  }
  scene.AddActor(aircraft, leaves);
  scene.AddCamera(watches);
  scene.AddFade(SceneWriter::kFromWhite, 24);
  scene.AddFade(SceneWriter::kToWhite, 35);
  return scene.Finish();
}

/// All aircraft fly by night, behind the table of records.
std::string MakeParade() {
  // Four shots of 700 frames fill the 2800, as the loop over the shots below assumes.
  constexpr float kFrames = 2800, kShot = 700;
  SceneWriter scene{int32_t(kFrames)};
  scene.SetSpeed({0, 0, -1.8f});
  for (int i = 0; i < title::kAircraftCount; ++i) {
    Places sway;
    for (int k = 0; k <= 10; ++k) {
      // Adding the aircraft's number makes neighbours sway in opposite directions. They fly 22
      // apart, with number 1 in the middle and 12 ahead of the others.
      const float side = (k + i) % 2 ? -1.f : 1.f;
      sway.push_back({kFrames / 10 * float(k),
                      {22 * float(i - 1) + 3 * side, 60 + 2 * side, 12 * float(i == 1 ? 0 : 1)},
                      {0, 0, 9 * side}});
    }
    scene.AddActor(kPlayerAircraft[i].actor, sway);
  }
  // Five places serve four shots, because each shot also needs the next one: it moves three tenths
  // of the way there, and then the picture cuts to that place itself.
  const Vec3 eyes[] = {{-60, 66, 46}, {52, 52, -58}, {-8, 92, 70}, {66, 64, 20}, {-40, 54, -50}};
  for (int shot = 0; shot < 4; ++shot) {
    const float start = kShot * float(shot);
    scene.AddCamera({{start, eyes[shot], {0, 54, 0}, 32},
                     {start + kShot, eyes[shot] * 0.7f + eyes[shot + 1] * 0.3f, {0, 52, 0}, 32}});
  }
  return scene.Finish();
}

/// The endings take place over the same islands as the first stage.
void FillEndingSet() {
  constexpr int kLandBank = 29, kSquares = 9;
  // The bank sits in the upper 16 bits and the square in the lower ones. As 5 and 9 have no common
  // factor, nine cells in a row use all nine squares: 0, 5, 1, 6, 2, 7, 3, 8, 4.
  const auto square = [](size_t i) { return kLandBank << 16 | int32_t(i * 5 % kSquares); };
  for (size_t i = 0; i < title::effectsModelCells.size(); ++i) {
    title::effectsModelCells[i] = {{square(i), square(i)}, square(i), 0};
  }
  for (size_t i = 0; i < title::effectsModelGrid.size(); ++i) {
    // Squares of the index scatter the cells without chance, so the set comes out the same each
    // time. The remainder keeps each number within the cells.
    title::effectsModelGrid[i] = uint32_t(i * i % title::effectsModelCells.size());
  }
}

void FillSceneRoutines() {
  title::SceneRoutines* next = title::sceneRoutines;
  size_t code = 0;
  // Each call hands out the next number, so the address of a routine depends on the order of
  // OwnScenes and on the four calls for each of them.
  const auto routine = [&code] { return AddressOf(CodeOf::Scenes, code++); };
  for (const title::OwnScene& own : title::OwnScenes()) {
    // Values in braces are evaluated from left to right, so the four routines get their numbers in
    // the order of the fields. A call with parentheses would not promise that.
    const title::SceneRoutines routines{own.scene, routine(), routine(), routine(), routine(), 0};
    // Copies the row and then changes the scene in the copy, so all scenes of a group share one
    // set of four routines. The table needs as many rows as all counts together.
    for (int i = 0; i < own.count; ++i) (*next++ = routines).scene = own.scene + i;
  }
}

/// Two players leave all but the credits and the demos together, whichever aircraft each of them sees.
uint32_t SharedFlags(int scene) {
  if (scene < title::kEndScene || scene >= title::kSoloRecordsScene) return 0;
  if (scene < title::kTakeOffScene) return title::SceneSharedAs(1);
  // The second player arrives in his own way.
  if (scene >= title::kSecondArrivalScene) scene -= title::kSceneAircraft;
  // Whole division drops the aircraft: the scenes that differ only by it get one number. They
  // start at 2, since 1 belongs to the scenes before the take-off.
  return title::SceneSharedAs(2 + (scene - title::kTakeOffScene) / title::kSceneAircraft);
}

void WriteScenes(Folder& game) {
  const auto write = [&game](int first, int aircraft, const std::string& scene) {
    // AddScene enters the scene in the table and also gives the path, so no file is written
    // without its row.
    game.Write(AddScene(first + aircraft), scene);
  };
  for (int i = 0; i < title::kAircraftCount; ++i) {
    write(title::kEndScene, i, MakeCruise(kPlayerAircraft[i].actor, 1020, true));
    write(title::kSecondArrivalScene, i, MakeSquadron(kPlayerAircraft[i].actor));
    write(title::kArrivalScene, i, MakeArrival(kPlayerAircraft[i].actor));
    write(title::kClosingScene, i, MakeClosing(kPlayerAircraft[i].actor));
  }
  write(title::kCreditsScene, 0, MakeCruise(kPlayerAircraft[0].actor, 4000, false));  // longer than the credits
  // Both scenes of the records get the same parade, each in its own file.
  for (const int scene : {title::kSoloRecordsScene, title::kPairRecordsScene}) write(scene, 0, MakeParade());
  WriteEndings(game);
  FillEndingSet();
  FillSceneRoutines();
}
const Step kScenes{"scenes", WriteScenes};

}  // namespace

std::string AddScene(int number) {
  // Made at the first call and then shared by all steps that add scenes. The number is used as the
  // index, so it must be below kSceneLimit.
  static const auto rows = AddTable<title::SceneRowRecord>(TablePlace::Scenes, title::kSceneLimit);
  const std::string name = fmt::format("scene{:02}", number);
  // The row holds only 16 bits of the flags, so both parts have to fit into them.
  const uint32_t flags = title::kSceneSkippable | SharedFlags(number);
  rows[number] = {title::kSceneInFile, uint16_t(flags), AddText(name), nullptr, 0};
  // Number 7 gives the name scene07 in the row, and the path data/scene07.bin for the file.
  return "data/" + name + ".bin";
}

Animations MakeSceneCaptions() {
  const ScreenParts parts(kScoreBank);
  // Each comes when the aircraft are far away, or stand still.
  const auto end = [&parts](const char* name, float comes) -> Animation {
    // The words fade in within 60 frames. For demo_13 they come at 560 and stand at 620, so the
    // opening runs from 0 to 621 and the loop from 620 to 681. Each closing label lies one frame
    // behind the last one shown.
    const float stands = comes + 60;
    return {.name = name,
            .labels = {{"in_s", 0}, {"in_e", stands + 1}, {"loop_s", stands}, {"loop_e", stands + 61}},
            .group = {parts.Write("THE END", 640, 330, 1), parts.Show(Shape::Spark, 640, 392, 620, 10)},
            .opacity = {{0, 0}, {comes, 0}, {stands, 1}}};
  };
  Animation skip{.name = "skip", .end = 121, .group = {parts.Write("START > SKIP", 1120, 678, 0.24f)}};
  // Starts and ends at the same opacity, so the words pulse without a jump when they are played
  // again.
  skip.opacity = {{0, 0.25f}, {60, 0.8f}, {120, 0.25f}};
  return {end("demo_13", 560),   end("demo_23", 760),   end("demo_24", 1720),
          end("demo_27a", 1720), end("demo_27b", 1720), skip};
}

}  // namespace sample
