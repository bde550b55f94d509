/*
 * Builds small scenes in memory and steps them to check event scripts, figures that follow nodes,
 * and actors made from node trees. The fixture owns the scripts, entries and texts that the
 * objects point into, and its helpers turn a list of events into the words of a script. A test
 * adds its objects first and then calls RunTo, which sets the scene's frame directly, updates the
 * objects and runs the tasks once. A test can therefore jump ahead, or stay on one frame for many
 * runs.
 */
#include "title/engine/animation/crew_test_util.h"

#include <bit>
#include <numbers>

#include "sample/scenes/aircraft_parts.h"
#include "title/game/actors/actor_places.h"
#include "title/game/cutscenes/scene_steps.h"

namespace title {
namespace {

/// A scene without a file. Its objects are added one by one.
class SceneObjectsTest : public CrewTest {
 protected:
  void SetUp() override {
    CrewTest::SetUp();
    work_.data = &data_;
    work_.sourceRow = &row_;
    work_.baseMatrix = Matrix::Identity();
    // Add hands out references to objects and stores pointers to entries, so neither vector may
    // grow beyond this room: a test can add up to eight objects.
    work_.objects.reserve(8);
    entries_.reserve(8);
  }
  void TearDown() override {
    for (Task39Object& object : work_.objects) {
      if (object.actor) ActorDestroy(object.actor->actor);
      if (object.figure) Task45ElementDestroy(object.figure->element);
    }
    CrewTest::TearDown();
  }

  struct Event {
    int32_t frame, type, length;
    std::vector<uint32_t> arguments;
  };
  Task39Object& Add(int32_t kind, void* data, const std::vector<Event>& events = {}) {
    // The script has to be complete before object.next takes the address of its words, since
    // adding more could move them.
    Vector<u32>& script = scripts_.emplace_back();
    for (const auto& [frame, type, length, arguments] : events) {
      // The fourth word is the size of the whole event, its four leading words included. The fade
      // below has five arguments and so gets 4 + 5 = 9.
      for (const int32_t word : {frame, type, length, 4 + int32_t(arguments.size())}) script.push_back(word);
      script.insert(script.end(), arguments.begin(), arguments.end());
    }
    // Stands where the frame of a further event would be and ends the script.
    script.push_back(0xFFFFFFFF);
    entries_.push_back({.kind = kind, .data = data});
    Task39Object& object = work_.objects.emplace_back();
    object.source = &entries_.back();
    object.index = int32_t(work_.objects.size()) - 1;
    object.next = Ptr<SceneEvent>::At(GuestAddress(script.data()));
    return object;
  }
  Task39Object& AddFigure(Task39Task45Desc& desc, const std::vector<Event>& events = {}) {
    Task39Object& object = Add(kSceneFigure, &desc, events);
    Task39EntryElementCreate(object);
    // Task39EntryElementCreate leaves this flag alone. In a real scene BuildObject sets it, so it
    // is repeated here to let figures run in a freeze.
    object.runsFrozen = true;
    return object;
  }
  // Takes the same order as BuildActor, the node tree before the actor, but needs no description
  // and leaves the lighting out. The caller's nodes must outlive the object.
  Task39ActorEntry& AddActor(Task39NodeDesc& root) {
    Task39Object& object = Add(kSceneActor, nullptr);
    object.actor.reset(MemNew<Task39ActorEntry>());
    object.actor->nodes = Task39NodeTreeBuild(work_, root);
    Task39ActorCreateForObject(work_, object);
    return *object.actor;
  }
  // The list keeps its strings in place, so the pointer holds until the fixture is gone, even when
  // more texts are added.
  const char* Text(const char* text) { return texts_.emplace_back(text).c_str(); }
  // Frames in between are not played, so one call can make several events due. The tasks run last,
  // so that figures take up the matrix and the requests that the update has just given them.
  void RunTo(int32_t frame) {
    work_.frame = frame;
    work_.curveTime = float(frame);
    Task39UpdateObjects(work_);
    TaskRunFrame();
  }

  SceneData data_{};
  SceneRow row_;
  Task39Work work_{};
  Vector<Task39EntryDef> entries_;
  List<Vector<u32>> scripts_;
  List<String> texts_;
};

std::vector<int32_t> seen;

TEST_F(SceneObjectsTest, RunTheirScriptsInOrder) {
  seen.clear();
  struct Watch : SceneCode {
    void Event(Task39Object& object, const SceneEvent& event) override {
      // Puts the object and the event type into one number: 309 is type 9 at object 3, and a plain
      // 14 is type 14 at object 0.
      seen.push_back(100 * object.index + event.type);
    }
  };
  work_.code.reset(MemNew<Watch>());
  Add(kSceneEvents, nullptr, {{2, kEventNextScene, 0, {7}}, {2, kEventFade, 30, {5, 0, 0, 0, 0}}, {9, 3, 0, {}}});
  Task39Object& second =
      Add(kSceneEvents, nullptr, {{5, kEventEndOther, 0, {0}}, {6, kEventEnd, 0, {}}, {20, 3, 0, {}}});
  Add(kSceneUnscripted, nullptr, {{0, kEventNextScene, 0, {9}}});
  // Kind kSceneEndless must outlast its own end event. The other two events name an object that is
  // not there and leave out the argument.
  Add(kSceneEndless, nullptr, {{1, kEventEnd, 0, {}}, {1, kEventEndOther, 0, {99}}, {1, kEventNextScene, 0, {}}});
  RunTo(1);
  // Object 2 had an event due at frame 0, yet no number from 200 on appears: its kind runs no
  // script.
  EXPECT_EQ(seen, (std::vector{309, 310, 314}));
  EXPECT_TRUE(work_.objects[3].isActive);
  EXPECT_EQ(work_.nextScene, 0) << "an event without its argument";
  RunTo(5);
  // Object 0 catches up on its two events of frame 2, then object 1 ends it at frame 5. Its event
  // of frame 9 therefore stays out for good.
  EXPECT_EQ(seen, (std::vector{309, 310, 314, 14, 17, 110}));
  EXPECT_EQ(work_.nextScene, 7);
  EXPECT_TRUE(work_.fades[0].isActive);
  // Counted from the frame of the event, not from frame 5 when it ran: 2 + 30 - 1 = 31.
  EXPECT_EQ(work_.fades[0].endTime, 31);
  RunTo(100);
  // Adds 109 and 103 to the six before. The end event of frame 6 does not hold back the one of
  // frame 20, as both are due in the same update.
  EXPECT_EQ(seen.size(), 8u) << "the first object had ended; the second one does all that is due";
  EXPECT_FALSE(second.isActive);
}

TEST_F(SceneObjectsTest, FiguresFollowTheirNodes) {
  // The first curve gives its own frame as the value, so x can be read off the frame. The second
  // falls from 1 to 0 between frames 49 and 50.
  CurveKey keys[] = {{0, 0, 1, 1}, {100, 100, 1, 1}}, shownKeys[] = {{0, 1}, {49, 1}, {50, 0}};
  KeyframeCurve curves[kNodeChannels]{};
  curves[0] = {2, keys};
  curves[kChannelShown] = {3, shownKeys};
  Task45TransformNode second{.translation = {0, 5, 0}, .scale = {1, 1, 1}};
  Task45TransformNode first{.scale = {1, 1, 1}, .curves = curves, .next = &second};
  Task39Task45Desc desc{.flags = 3, .kind = Text("loader"), .firstNode = &first};
  const Task39Object& object =
      AddFigure(desc, {{0, kEventMotion, 0, {kAhead, 11, 41, 0, std::bit_cast<uint32_t>(2.f)}}});
  Task45Element& element = *object.figure->element;
  // Translations are in the last column, so this moves the whole scene to z = -8.
  work_.baseMatrix[2][3] = -8;

  RunTo(10);
  // x comes from the curve at frame 10, y from the second node, which is placed within the first,
  // and z from the base matrix.
  EXPECT_NEAR(Length(element.rig.placement.Translation() - Vec3{10, 5, -8}), 0, 1e-4f);
  EXPECT_TRUE(element.isShown);
  EXPECT_EQ(element.rig.layers[0].motion, kAhead);
  // The event was due at frame 0 and runs at frame 10. Its first frame 11 means time 10, and the
  // ten frames missed are added: 20.
  EXPECT_EQ(element.rig.layers[0].time, 20) << "ten frames late";
  RunTo(12);
  // The motion goes on by half a frame for each run of the tasks, even though the scene has jumped
  // by two.
  EXPECT_EQ(element.rig.layers[0].time, 20.5f);
  for (int frame = 0; frame < 60; ++frame) RunTo(13);
  // Sixty more runs would lead to 50.5, but the motion stops at 40, the time of its last frame 41.
  EXPECT_EQ(element.rig.layers[0].time, 40);

  // The flags of the figure are 3, which puts it on layer 3. Bit 4, set further down, leaves it
  // alone.
  work_.hiddenLayers = 1 << 3;
  RunTo(14);
  EXPECT_FALSE(element.isShown);
  work_.hiddenLayers = 1 << 4;
  RunTo(15);
  EXPECT_TRUE(element.isShown);
  work_.isFrozen = true;
  RunTo(60);
  EXPECT_TRUE(element.isShown);
  // In a freeze the nodes are not evaluated, so x is still that of frame 15, and the curve that
  // hides the figure from frame 50 on has no effect yet.
  EXPECT_NEAR(element.rig.placement.Translation().x, 15, 1e-4f);
  work_.isFrozen = false;
  RunTo(60);
  EXPECT_FALSE(element.isShown);
}

TEST_F(SceneObjectsTest, LiveWithoutRoomForAFigure) {
  while (Task45ElementCreate()) continue;
  // With no element left, the entry is made without one. The unknown name must still give a usable
  // kind, which FigureKind makes 0.
  Task39Task45Desc desc{.kind = Text("nobody")};
  const Task39Object& object = AddFigure(desc, {{0, kEventMotion, 0, {0, 1, 1, 0, 0}}, {0, kEventVariant, 0, {0}}});
  EXPECT_EQ(object.figure->kind, 0);
  RunTo(1);
  work_.isFrozen = true;
  RunTo(2);
  // A figure that finds no room keeps its object active, unlike one whose description marks it as
  // absent.
  EXPECT_TRUE(object.isActive);
}

TEST_F(SceneObjectsTest, AircraftTakeTheirPartsFromNodes) {
  const float kQuarter = std::numbers::pi_v<float> / 2;
  Task39NodeDesc nodes[4]{};
  for (Task39NodeDesc& node : nodes) {
    node.scale = {1, 1, 1};
    node.slot = -1;
  }
  nodes[0].name = Text("player_1");
  nodes[0].translation = {1, 2, 3};
  nodes[0].childCount = 3;
  nodes[0].children = &nodes[1];
  nodes[1].name = Text(("x" + sample::NameOf(sample::kSceneLeftWing)).c_str());
  // The turns of the nodes are in radians and those of the part slots in degrees. The wing takes
  // over y alone, so the 1 in x has to vanish; the gear below takes over x.
  nodes[1].rotation = {1, kQuarter, 0};
  nodes[2].name = Text(("x" + sample::NameOf(sample::kSceneLeftGear)).c_str());
  nodes[2].rotation = {-kQuarter, 1, 1};
  nodes[3].name = Text(sample::NameOf(sample::kSceneFlame).c_str());
  nodes[3].flags = kNodeKeepsModel;
  Task39ActorEntry& entry = AddActor(nodes[0]);
  ASSERT_TRUE(entry.actor);
  EXPECT_EQ(entry.actor->kind, 1);
  work_.baseMatrix[0][3] = 10;
  RunTo(1);
  // The root's own 1 plus the 10 of the base matrix.
  EXPECT_EQ(entry.actor->position, (Vec3{11, 2, 3}));
  EXPECT_FALSE(entry.actor->flags & kActorPosed);
  EXPECT_FALSE(entry.actor->flags & kActorExhausts) << "its engines are off";

  nodes[3].scale.y = 0;
  entry.hasPartList = true;
  entry.hasTrails = false;
  // A node that is not shown has to end up as a hidden part of the aircraft.
  nodes[2].flags &= ~kNodeShown;
  RunTo(2);
  EXPECT_TRUE(entry.actor->flags & kActorPosed);
  EXPECT_FALSE(entry.actor->flags & kActorTrails);
  EXPECT_TRUE(entry.actor->flags & kActorExhausts);
  const ActorPartSlot& wing = entry.actor->partSlots[kPartLeftWing];
  EXPECT_NEAR(wing.rotation.y, 90, 1e-3f);
  EXPECT_EQ(wing.rotation.x, 0);
  const ActorPartSlot& gear = entry.actor->partSlots[45];
  EXPECT_NEAR(gear.rotation.x, -90, 1e-3f);
  EXPECT_EQ(gear.rotation.y, 0);
  EXPECT_TRUE(gear.slotFlags & kPartHidden);
}

TEST_F(SceneObjectsTest, OtherNamesAreNoAircraft) {
  constexpr const char* kNames[] = {"player_9", "Player_1", ""};
  Task39NodeDesc nodes[std::size(kNames)];
  for (size_t i = 0; i < std::size(kNames); ++i) {
    nodes[i] = {.name = Text(kNames[i]), .scale = {1, 1, 1}, .slot = -1};
    EXPECT_FALSE(AddActor(nodes[i]).actor) << kNames[i];
  }
  // The objects have node trees but no actor, and an update has to cope with that.
  RunTo(1);
}

}  // namespace
}  // namespace title
