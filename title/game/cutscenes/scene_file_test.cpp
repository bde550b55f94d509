/*
 * Builds a complete scene file in memory and puts it through SceneConvert, once whole and once by
 * way of the damage helper. MakeFile fills linked tables, then hands them to a FileWriter that
 * returns the bytes. One test reads the converted bytes back and compares texts, tree and curve
 * values. The other uses a fixture that starts the scene tasks, hangs the bytes in a row of
 * sceneRows and runs, draws and stops the scene. That row is shared state, so it has to be filled
 * before Task39Start and emptied afterwards.
 */
#include <gtest/gtest.h>

#include "sample/writers/scene_writer.h"
#include "title/engine/animation/crew_test_util.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/world/played_scene.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

const std::string kName = "player_1";  // an aircraft

/// One object of each kind, with all that its file can hold.
std::string MakeFile() {
  // The tables below keep bare pointers into these vectors, so adding another one must not move
  // those that are there already.
  List<Vector<CurveKey>> keys;
  List<Vector<KeyframeCurve>> curves;
  const auto makeCurves = [&](size_t count) {
    Vector<KeyframeCurve>& list = curves.emplace_back(count);
    // Two keys per curve: 1 at time 0 and 5 at time 100. Halfway between them lies 3, which the
    // last check of HoldsWhatWasWritten relies on.
    for (KeyframeCurve& curve : list) curve = {2, keys.emplace_back(Vector<CurveKey>{{0, 1}, {100, 5}}).data()};
    return list.data();
  };
  const auto makeSpeeds = [&]() -> Vector<SceneSpeedDesc> { return {{makeCurves(1)[0], makeCurves(1)[0]}}; };
  Vector<char> name(kName.begin(), kName.end());
  // The string's range leaves out its terminator, but the name is read as a C string.
  name.push_back('\0');

  // Each call makes new curves, so no two nodes share theirs. A slot of -1 asks for no matrix
  // slot.
  const auto node = [&] {
    return Task39NodeDesc{.name = name.data(), .scale = {1, 1, 1}, .slot = -1, .curves = makeCurves(kNodeChannels)};
  };
  Vector<Task39NodeDesc> children{node(), node()}, root{node()};
  root[0].childCount = 2;
  root[0].children = children.data();
  Vector<Task45TransformNode> places{{.link = &root[0], .curves = makeCurves(kNodeChannels)}, {}}, mark{{}};
  places[0].next = &places[1];
  // The script consists of 32-bit words, so the text's address and the float go in as raw bits.
  // The fourth word of an event is its length in words, these four included.
  const uint32_t text = GuestAddress(name.data()), one = std::bit_cast<uint32_t>(1.f);
  // clang-format off
  Vector<u32> script{1,  kEventMotion,   10, 9, text, 1, 9, 0, one,  // a figure moves
                     1,  kEventSound,    0,  5, text,                // it is heard
                     2,  kEventVoice,    20, 5, text,                // and speaks
                     2,  kEventVariant,  0,  5, 0x10000,             // it changes
                     2,  kEventFade,     20, 9, 5, 0, 0, 0, 0,       // it gets dark
                     2,  kEventEffect,   20, 9, 34, 0, 0, 0, 0,      // something burns
                     2,  kEventEmitter,  9,  7, 0x50000, 0, 1,       // somebody shoots
                     9,  kEventEndOther, 0,  5, 6,                   // the mark goes
                     90, kEventEnd,      0,  5, 0, 0xFFFFFFFF};
  // clang-format on
  constexpr size_t kTexts[] = {4, 13, 18};  // their places

  Vector<SceneCameraDesc> camera{
      {.id = 1, .aperture = 1, .curveCount = kCameraCurves, .curves = makeCurves(kCameraCurves)}};
  // The root and its two children make 3.
  Vector<SceneActorDesc> actor{{.root = root.data(), .nodeCount = 3}};
  Vector<Task39Task45Desc> figure{{.kind = name.data(), .firstNode = places.data()}};
  Vector<SceneSpeedDesc> speeds = makeSpeeds(), pairSpeeds = makeSpeeds();
  Vector<SceneCurvePair> pairs{{4, pairSpeeds.data()}, {0xFFFFFFFF}};
  Vector<SceneSpriteDesc> sprite{{.place = mark.data()}};
  // The order counts: HoldsWhatWasWritten looks for the actor at 1 and for the script at 2. The
  // number of rows must agree with entryCount below.
  Vector<Task39EntryDef> entries{{kSceneCamera, camera.data()},
                                 {kSceneActor, actor.data(), nullptr, name.data()},
                                 {kSceneFigure, figure.data(), Ptr<SceneEvent>::At(GuestAddress(script.data()))},
                                 {kSceneSpeed, speeds.data()},
                                 {kSceneEvents, pairs.data()},
                                 {kSceneCut, makeCurves(1)},
                                 {kSceneSprite, sprite.data()}};
  Vector<SceneNamedEntry> named{{.name = name.data()}};
  Vector<Vec3> place{{1, 2, 3}};
  Vector<Task39Point> points{{kPointMoves, kPointCurves, makeCurves(kPointCurves)}, {kPointStands, 0, place.data()}};
  Vector<SceneHeader> header{{1, named.data(), 2, points.data(), makeCurves(kPathCurves)}};
  Vector<SceneData> data{{.flags = kSceneNamesMotions | kSceneHasSounds, .length = 100, .rate = 1, .entryCount = 7}};
  data[0].entries = entries.data();
  data[0].header = header.data();

  sample::FileWriter file;
  // Takes any number of lists and adds them from left to right.
  const auto add = [&file](const auto&... lists) { (file.Add(lists), ...); };
  add(data, header, entries, camera, actor, root, children, figure, places, mark);
  add(speeds, pairSpeeds, pairs, sprite, named, points, place);
  size_t written = 0;
  // The text words must reach the writer as pointers and the rest as plain words, so the script
  // goes in as pieces. Words 0 to 3 are plain, 4 is a pointer, 5 to 12 are plain, 13 is a pointer,
  // and so on. Nothing else may be added in between, as the events follow one another.
  for (const size_t place : kTexts) {
    file.Add(&script[written], place - written);
    file.Add(reinterpret_cast<const Ptr<const char>*>(&script[place]), 1);
    written = place + 1;
  }
  // What follows the last text: word 19 up to the end.
  file.Add(&script[written], script.size() - written);
  for (const auto& list : curves) add(list);
  for (const auto& list : keys) add(list);
  add(name);
  return file.Finish();
}

class SceneFiles : public CrewTest {
 protected:
  static constexpr int32_t kScene = 23;  ///< without code of its own

  // The object manager comes before the scene task, and one frame runs before a test starts its
  // scene.
  void SetUp() override {
    CrewTest::SetUp();
    ObjectManagerCreateTask(0);
    Task39Create(0);
    TaskRunFrame();
  }
  void TearDown() override {
    // The row outlives the test, while the bytes it points to do not.
    sceneRows[kScene] = {};
    CrewTest::TearDown();
  }
  /// Its beginning, with its picture, and its end.
  static void Play(void* bytes) {
    sceneRows[kScene].data = static_cast<const SceneData*>(bytes);
    Task39Start(kScene);
    // Queue and layers are emptied before each drawing, so that no frame adds to what the last one
    // left.
    for (int frame = 0; frame < 5; ++frame) {
      TaskRunFrame();
      RenderQueueReset();
      RenderQueueBeginBatch();
      Draw2DLayersReset();
      TaskDrawFrame();
    }
    // The request is carried out by the next frame, after which no scene may be left. One more
    // frame, and time must run at its usual rate again.
    Task39RequestStop();
    TaskRunFrame();
    ASSERT_FALSE(Task39HasTarget());
    TaskRunFrame();
    ASSERT_EQ(TimeScaleGet(), 1) << "the scene has its own";
  }
};

TEST_F(SceneFiles, DamagedOnesAreRefusedOrPlayed) {
  const std::string file = MakeFile();
  ExpectSurvivesDamage(file, SceneConvert, Play);
}

TEST(SceneFile, HoldsWhatWasWritten) {
  // These bytes must outlive all that is read below: the conversion works in place, and data
  // points into them.
  const LoadedBytes bytes(MakeFile());
  LoadedFile file("scene", bytes.Data(), bytes.Size());
  ASSERT_TRUE(SceneConvert(file));
  const SceneData& data = *static_cast<const SceneData*>(bytes.Data());
  // Entry 2 is the figure. Its first event is nine words long, so the next begins at word 9 and
  // has its text at word 13.
  const SceneEvent* const event = data.entries[2].script;
  EXPECT_EQ(event->Text(0), kName);
  EXPECT_EQ(event->Next()->Text(0), kName);
  const auto& actor = *static_cast<const SceneActorDesc*>(data.entries[1].data.get());
  EXPECT_EQ(actor.root->children[1].name.get(), kName);
  // 1 + (5 - 1) * 50 / 100 = 3.
  EXPECT_EQ(CurveEvaluate(&actor.root->curves[0], 50), 3);
}

}  // namespace
}  // namespace title
