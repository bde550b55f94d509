/*
 * Builds a scene file in memory and checks how SceneConvert takes it. MakeFile links plain
 * structures by pointers and then writes them out piece by piece. One test hands those bytes to
 * the damage check, with Use to read what a playing scene would read; the other converts them
 * undamaged and follows the pointers to a few values that were written.
 */
#include <gtest/gtest.h>

#include "sample/scene_writer.h"
#include "title/core/damage_test_util.h"
#include "title/module/scene_steps.h"

namespace title {
namespace {

const std::string kName = "a_name";
// Volatile, so that the compiler can't drop the reads of script arguments, whose values nothing
// uses.
volatile uint32_t lastRead;

/// One object of each kind, with all that its file can hold.
std::string MakeFile() {
  // Curves point into the keys and nodes into the curves, so both have to stay in place until the
  // file is written.
  List<Vector<CurveKey>> keys;
  List<Vector<KeyframeCurve>> curves;
  const auto makeCurves = [&](size_t count) {
    Vector<KeyframeCurve>& list = curves.emplace_back(count);
    // Each curve runs from 1 at frame 0 to 5 at frame 100; halfway, at frame 50, the test below
    // expects 3.
    for (KeyframeCurve& curve : list) curve = {2, keys.emplace_back(Vector<CurveKey>{{0, 1}, {100, 5}}).data()};
    return list.data();
  };
  const auto makeSpeeds = [&]() -> Vector<SceneSpeedDesc> { return {{makeCurves(1)[0], makeCurves(1)[0]}}; };
  Vector<char> name(kName.begin(), kName.end());
  name.push_back('\0');

  const auto node = [&] {
    return Task39NodeDesc{.name = name.data(), .scale = {1, 1, 1}, .slot = -1, .curves = makeCurves(kNodeChannels)};
  };
  Vector<Task39NodeDesc> children{node(), node()}, root{node()};
  root[0].childCount = 2;
  root[0].children = children.data();
  Vector<Task45TransformNode> places{{.link = &root[0], .curves = makeCurves(kNodeChannels)}, {}}, mark{{}};
  places[0].next = &places[1];
  // Two events and the end mark: the first is 9 words long, 4 of header and 5 arguments, the
  // second 5 words with the single argument 6.
  Vector<u32> script{5, kEventMotion, 10, 9, 0, 0, 0, 0, 0, 7, kEventFade, 20, 5, 6, 0xFFFFFFFF};
  script[4] = GuestAddress(name.data());

  Vector<Task39CameraDesc> camera{
      {.id = 1, .aperture = 1, .curveCount = kCameraCurves, .curves = makeCurves(kCameraCurves)}};
  Vector<SceneActorDesc> actor{{.root = root.data(), .nodeCount = 3}};
  Vector<Task39Task45Desc> figure{{.kind = name.data(), .firstNode = places.data()}};
  Vector<SceneSpeedDesc> speeds = makeSpeeds(), pairSpeeds = makeSpeeds();
  Vector<SceneCurvePair> pairs{{4, pairSpeeds.data()}, {0xFFFFFFFF}};
  Vector<SceneSpriteDesc> sprite{{.place = mark.data()}};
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
  Vector<SceneData> data{{.flags = kSceneNamesMotions, .length = 100, .rate = 1, .entryCount = 7}};
  data[0].entries = entries.data();
  data[0].header = header.data();

  sample::FileWriter file;
  const auto add = [&file](const auto&... lists) { (file.Add(lists), ...); };
  add(data, header, entries, camera, actor, root, children, figure, places, mark);
  add(speeds, pairSpeeds, pairs, sprite, named, points, place);
  // The first event's first argument is a text.
  file.Add(script.data(), 4);
  // Word 4 goes in as a pointer, not as a number like the words around it; the three calls
  // together cover the script in order.
  file.Add(reinterpret_cast<const Ptr<const char>*>(&script[4]), 1);
  file.Add(&script[5], script.size() - 5);
  for (const auto& list : curves) add(list);
  for (const auto& list : keys) add(list);
  // Added once, though the nodes, the actor, the figure, the script and the named entry all point
  // to it.
  add(name);
  return file.Finish();
}

void UseNodes(const Task39NodeDesc& node) {
  // A name has to end within its file, since strlen reads on to the zero; the one written here has
  // 6 letters, far below the limit.
  EXPECT_LT(node.name ? std::strlen(node.name) : 0, 100u);
  for (int i = 0; node.curves && i < kNodeChannels; ++i) CurveEvaluate(&node.curves[i], 50);
  for (int i = 0; i < node.childCount; ++i) UseNodes(node.children[i]);
}

/// Reads what a scene reads while it is played.
void Use(void* bytes) {
  Task39Work work{.curveTime = 50};
  work.data = static_cast<const SceneData*>(bytes);
  for (int i = 0; i < work.data->entryCount; ++i) {
    const Task39EntryDef& entry = work.data->entries[i];
    for (const SceneEvent* event = entry.script; event && event->frame != -1; event = event->Next()) {
      // The size counts the 4 words of the header, so 9 leaves 5 arguments. The loop needs a size
      // of at least 4, as the difference is unsigned.
      for (uint32_t word = 0; word < event->size - 4; ++word) lastRead = event->Arguments()[word];
    }
    if (entry.kind == kSceneActor) {
      if (const auto& actor = *static_cast<const SceneActorDesc*>(entry.data.get()); actor.root) UseNodes(*actor.root);
    }
    if (entry.kind != kSceneCamera) continue;
    work.shot.camera = static_cast<const Task39CameraDesc*>(entry.data.get());
    Task39CameraEvaluate(work);
  }
  for (int i = 0; i < work.data->header->pointCount; ++i) Task39PointGet(work, i);
}

TEST(SceneFile, DamagedOnesAreRefused) { ExpectSurvivesDamage(MakeFile(), SceneConvert, Use); }

TEST(SceneFile, HoldsWhatWasWritten) {
  const LoadedBytes bytes(MakeFile());
  LoadedFile file("scene", bytes.Data(), bytes.Size());
  ASSERT_TRUE(SceneConvert(file));
  const SceneData& data = *static_cast<const SceneData*>(bytes.Data());
  const SceneEvent* const event = data.entries[2].script;
  EXPECT_EQ(event->Text(0), kName);
  // Next steps over the 9 words of the first event.
  EXPECT_EQ(event->Next()->Arguments()[0], 6u);
  const auto& actor = *static_cast<const SceneActorDesc*>(data.entries[1].data.get());
  EXPECT_EQ(actor.root->children[1].name.get(), kName);
  EXPECT_EQ(CurveEvaluate(&actor.root->curves[0], 50), 3);
}

}  // namespace
}  // namespace title
