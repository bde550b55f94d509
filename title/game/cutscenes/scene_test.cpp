/*
 * Plays scenes in the sample title and checks what can be seen from outside: position, camera,
 * picture, scenery and memory. Most tests start from a running stage, replace rows of `sceneRows`
 * where they need a special scene, and step frame by frame. Others build nodes, curves and events
 * by hand; these are read through pointers, so the vectors behind them must live and stay in place
 * while they are used. The node and effect tests call single steps of the player on a work of
 * their own.
 */
#include "sample/scenes/scenes.h"
#include "title/engine/core/pause.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor_places.h"
#include "title/game/cutscenes/scene_code.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/pause_screen.h"
#include "title/game/player/player.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/scenery/stage_objects_test_util.h"
#include "title/game/stages/stage_sequence.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

// With the aircraft that is chosen at first.
constexpr int32_t kScene = kSecondArrivalScene + 1;
// By the count in EndTheGameInTheirWay this is 40 + 1 + 3: the second scene of ending 0 with
// aircraft 1.
constexpr int32_t kLastScene = 44;

// A root that moves has two children, and the second of them has a leaf and is hidden after 50.
// The matrices in the slots show which nodes were animated.
TEST(SceneNodes, MoveWithTheirParents) {
  // The slopes of 1 make a straight line, so x equals the time. The two keys at 50 in `hidden`
  // make a step from 1 to 0.
  Vector<CurveKey> way{{0, 0, 1, 1}, {100, 100, 1, 1}},
      hidden{{0, 1, 0, 0}, {50, 1, 0, 0}, {50, 0, 0, 0}, {100, 0, 0, 0}};
  Vector<KeyframeCurve> moves(kNodeChannels), hides(kNodeChannels);
  moves[0] = {2, way.data()};
  hides[kChannelShown] = {4, hidden.data()};
  const auto node = [](uint32_t id, int32_t slot, const Vec3& place) {
    return Task39NodeDesc{.id = id, .model = -1, .translation = place, .scale = {1, 1, 1}, .slot = slot};
  };
  Vector<Task39NodeDesc> leaf{node(3, 2, {0, 0, 5})}, children{node(1, 0, {0, 1, 0}), node(2, 1, {0, 2, 0})};
  Vector<Task39NodeDesc> root{node(0, -1, {})};
  // The root has slot -1 and takes no matrix, so the three other nodes make three slots.
  children[1].childCount = 1;
  children[1].children = leaf.data();
  children[1].curves = hides.data();
  root[0].childCount = 2;
  root[0].children = children.data();
  root[0].curves = moves.data();

  Task39Work work{.curveTime = 30};
  Vector<Task39NodeState> states = Task39NodeTreeBuild(work, root[0]);
  ASSERT_EQ(work.matrixSlots.size(), 3u);
  // The tree is placed relative to the top of the stack; with the identity there, the results are
  // plain sums of the translations.
  MatrixPushIdentity();
  Task39NodeTreeAnimate(work, states[0]);
  // The root's x of 30 is added to the child's (0, 1, 0). The leaf adds up two levels: (0, 2, 0)
  // and (0, 0, 5) below the same 30.
  EXPECT_EQ(work.matrixSlots[0].Translation(), (Vec3{30, 1, 0}));
  EXPECT_EQ(work.matrixSlots[2].Translation(), (Vec3{30, 2, 5}));
  work.curveTime = 60;
  Task39NodeTreeAnimate(work, states[0]);
  EXPECT_EQ(work.matrixSlots[0].Translation(), (Vec3{60, 1, 0}));
  EXPECT_EQ(work.matrixSlots[2].Translation(), (Vec3{30, 2, 5})) << "what is hidden stays where it was";
  // The search by id works the place out anew from the tree, so it gives 60 even for the hidden
  // leaf, whose slot still holds 30.
  EXPECT_EQ(Task39NodeFindById(states[0], 3)->Translation(), (Vec3{60, 2, 5}));
  MatrixPop();
}

// Brings the sample to a running stage. Tests that play several scenes must let each one end, or
// stop it, before they rely on the next.
class Scenes : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    PadScreenClose();  // START is to skip the scenes only
    RunFrames(60);
  }
  void Play(int32_t scene) {
    // A start takes effect within one frame, and the position read after Play is that of the
    // scene's first frame.
    Task39Start(scene);
    RunFrame();
    ASSERT_EQ(Task39GetTarget(), scene);
  }
  bool RunToEnd() {
    return RunUntil([] { return !Task39HasTarget(); });
  }
};

TEST_F(Scenes, PlayAndGiveAllBack) {
  StageTaskWork& stage = *StageTaskGetWork();
  // An empty stage keeps other actors from changing the count of blocks between the runs.
  StageRemoveAll(stage);
  stage.command = nullptr;  // nobody else comes
  uint32_t blocks = 0;
  for (int run = 0; run < 3; ++run) {
    for (const int32_t scene : {kScene, kLastScene}) {
      Play(scene);
      EXPECT_EQ(ViewGetMain().index, Task39GetViewId());
      const Vec3 eye = ViewGetMain().position;
      RunFrames(100);
      EXPECT_GT(Length(ViewGetMain().position - eye), 100) << "the scene moves over the land";
      ASSERT_TRUE(RunToEnd());
      RunFrames(120);  // the last particles die out
      EXPECT_NE(ViewGetMain().index, Task39GetViewId());
    }
    const uint32_t left = MemHeapStats(kHeapMain).usedBlocks;
    // Only the last run is compared, with the one before it. The first two compare `left` with
    // itself, so blocks that are made once and then kept don't count as left over.
    EXPECT_LE(left, run == 2 ? blocks : left) << "blocks are left";
    blocks = left;
  }
  EXPECT_EQ(TimeScaleGet(), 1);
}

/// The ends of their nodes' names are only found in the title's data by their lengths.
TEST_F(Scenes, SpreadTheWingsOfAnAircraftThatTakesOff) {
  Play(kTakeOffScene + 1);
  const auto& objects = TaskFindWork<Task39Work>(TaskId::Scenes)->objects;
  // The first object whose actor has really been made; others have no actor, or an entry without
  // one.
  const auto aircraft =
      std::ranges::find_if(objects, [](const Task39Object& object) { return object.actor && object.actor->actor; });
  ASSERT_NE(aircraft, objects.end());
  const auto& wings = aircraft->actor->actor->partSlots;
  RunFrames(100);
  // The wings turn in opposite directions, so the signs differ. After 340 frames the left one must
  // be back near 0.
  EXPECT_GT(wings[kPartLeftWing].rotation.y, 50);
  EXPECT_LT(wings[kPartRightWing].rotation.y, -50);
  RunFrames(240);
  EXPECT_NEAR(wings[kPartLeftWing].rotation.y, 0, 10);
}

// START works only after the scene's beginning. A press at 0 or 30 is lost, not kept for later, so
// the scene runs to its end; from 61 on it ends within two frames.
TEST_F(Scenes, AreSkippedAtAnyFrame) {
  for (const int frame : {0, 30, 61, 219, 220, 431, 655}) {
    SCOPED_TRACE(frame);
    Play(kScene);
    RunFrames(frame);
    Press(kStart);
    RunFrames(2);
    if (frame < 59) {
      EXPECT_TRUE(Task39GetTarget()) << "too early";
      ASSERT_TRUE(RunToEnd());
    } else {
      EXPECT_FALSE(Task39HasTarget());
    }
  }
}

TEST_F(Scenes, SayThatTheyCanBeSkipped) {
  const auto writing = [this] {
    // Counts the pixels that aren't dark in the lower right corner, where the words appear over
    // the black bar.
    return Look().Count(1080, 650, 1200, 710, [](int red, int, int) { return red > 40; });
  };
  Play(kScene);
  RunFrames(40);  // the black bars are there
  EXPECT_EQ(writing(), 0);
  RunFrames(40);
  EXPECT_GT(writing(), 50);
}

TEST_F(Scenes, FollowEachOtherRepeatAndHold) {
  // One repeat means two passes: after the first length the position is small again, and after the
  // second the follower takes over.
  sceneRows[kScene] = {.next = kLastScene, .repeats = 1};
  sceneRows[kLastScene].holds = true;
  Play(kScene);
  const float length = Task39GetFloat24();
  RunFrames(int(length));
  EXPECT_LT(Task39GetFloat16(), 10) << "again from its beginning";
  EXPECT_EQ(Task39GetTarget(), kScene);
  RunFrames(int(length) + 2);
  EXPECT_EQ(Task39GetTarget(), kLastScene);
  // A scene that holds stays at its last position 100 frames after its length, still as the
  // target.
  RunFrames(int(Task39GetFloat24()) + 100);
  EXPECT_EQ(Task39GetFloat16(), Task39GetFloat24()) << "it holds at its end";
  // A new start replaces even a scene that holds.
  Task39Start(kScene);
  RunFrame();
  EXPECT_EQ(Task39GetTarget(), kScene);
}

TEST_F(Scenes, WaitWhileTheGameIsPaused) {
  Play(kScene);
  RunFrames(20);
  PauseRequest(PauseCommand::Pause);
  RunFrame();
  const float position = Task39GetFloat16();
  const Picture picture = Look();
  RunFrames(20);
  EXPECT_EQ(Task39GetFloat16(), position);
  // The whole picture must stay the same to the pixel, not only the position.
  EXPECT_TRUE(Look().pixels == picture.pixels) << "the picture moves";
  PauseRequest(PauseCommand::Resume);
  // One frame more than the 20 that are checked, as the scene needn't move in the frame that
  // resumes it.
  RunFrames(21);
  EXPECT_GE(Task39GetFloat16(), position + 20);
}

// Row 1 borrows the data of kScene and moves it by 1000 along x. Both eyes are read one frame
// after the start, so the shift is the only difference.
TEST_F(Scenes, StandElsewhere) {
  const ScenePlacement placement{.scene = kScene, .position = {1000, 0, 0}, .yaw = 0};
  Play(kScene);
  const Vec3 eye = ViewGetMain().position;
  ASSERT_TRUE(RunToEnd());
  sceneRows[1].placement = &placement;
  Play(1);
  EXPECT_NEAR(ViewGetMain().position.x, eye.x + 1000, 0.01f);
}

/// Each runs with the data of the opening, in scenery of its own or in that of the stage.
TEST_F(Scenes, RunTheirOwnCode) {
  const int32_t stageSet = StageObjGetActiveSetId();
  const ScenePlacement placement{.scene = kScene};
  for (int32_t scene = 1; scene < kSceneLimit; ++scene) {
    SCOPED_TRACE(scene);
    // The repeat keeps the scene going past its first length, which the check of the target below
    // relies on.
    sceneRows[scene] = {.next = 0, .repeats = 1, .placement = &placement};
    Play(scene);
    const int32_t own = SceneGetScenery(scene);
    // While a scene with scenery of its own runs, that set is the active one; otherwise the
    // stage's set stays. Two frames after the stop the stage's set must be back in either case.
    EXPECT_EQ(StageObjGetActiveSetId(), own == kStagesScenery ? stageSet : own);
    Look();
    RunFrames(int(Task39GetFloat24()));
    EXPECT_EQ(Task39GetTarget(), scene) << "it repeats";
    Task39RequestStop();
    RunFrames(2);
    EXPECT_FALSE(Task39HasTarget());
    EXPECT_EQ(StageObjGetActiveSetId(), stageSet);
  }
}

TEST_F(Scenes, ShowWhatTheirRoutinesAreFor) {
  const auto isFirst = [](const SceneRoutines& row) {
    return row.scene >= EndingScene(0, 0) && row.scene < EndingScene(0, 1);
  };
  // remove_if moves the rows to keep to the front and returns the rest, which is emptied. The
  // first scenes of ending 0 then run without routines of their own.
  const auto left = std::ranges::remove_if(sceneRoutines, isFirst);
  std::ranges::fill(left, SceneRoutines{});
  stageRecord.phase = StagePhase::Ending;
  ASSERT_TRUE(RunUntil([] { return Task39GetFloat16() > 100; }));
  EXPECT_LT(Task39GetTarget(), EndingScene(0, 1));
  EXPECT_TRUE(CurrentSet().flags & kSetRunning) << "no land below it";

  Task39RequestStop();
  ASSERT_TRUE(RunUntil([] { return Task39GetTarget() >= EndingScene(0, 1) && Task39GetFloat16() > 700; }));
  const auto writing = [this] { return Look().Count(340, 290, 940, 370, IsBright); };
  const int captioned = writing();
  // Without the draw routines the caption goes, and what is still bright there must be less than
  // half.
  for (SceneRoutines& row : sceneRoutines) row.draw = 0;
  EXPECT_LT(writing(), captioned / 2);
}

/// It runs at twice the speed, changes from one camera to another at 50, and gets dark from 60 to 100.
TEST_F(Scenes, KeepTheirPaceCutAndFade) {
  // Owns the keys of the constant curves, so it has to outlive the scenes played with them.
  List<Vector<CurveKey>> keys;
  const auto stay = [&](float value) {
    return KeyframeCurve{1, keys.emplace_back(Vector<CurveKey>{{0, value, 0, 0}}).data()};
  };
  const auto film = [&](float x) {
    // The cameras differ only in x, 0 or 90, so the position of the view tells which one is in
    // use.
    return Vector<KeyframeCurve>{stay(x), stay(150), stay(0), stay(x), stay(100), stay(-200), stay(0), stay(35)};
  };
  Vector<KeyframeCurve> first = film(0), second = film(90);
  Vector<SceneCameraDesc> cameras{{.id = 1, .aperture = 1, .curveCount = kCameraCurves, .curves = first.data()},
                                  {.id = 2, .aperture = 1, .curveCount = kCameraCurves, .curves = second.data()}};
  // The keys count 60 frames to a unit, so 50 / 60 is position 50. Two keys there make a hard cut
  // from camera id 1 to id 2.
  Vector<CurveKey> cutKeys{{0, 1, 0, 0}, {50 / 60.f, 1, 0, 0}, {50 / 60.f, 2, 0, 0}};
  Vector<KeyframeCurve> cut{{3, cutKeys.data()}};
  Vector<SceneSpeedDesc> speed{{.speed = stay(2)}};
  Vector<SceneCurvePair> noPairs{{.id = 0xFFFFFFFF}};
  constexpr uint32_t kToBlack = 6;
  // The fade begins at 60 and lasts 40, so the picture is half dark at 80. The last word ends the
  // script.
  Vector<u32> script{60, kEventFade, 40, 5, kToBlack, 0xFFFFFFFF};
  Vector<Task39EntryDef> entries{{kSceneCamera, &cameras[0]},
                                 {kSceneCamera, &cameras[1]},
                                 {kSceneSpeed, speed.data()},
                                 {kSceneCut, cut.data()},
                                 {kSceneEvents, noPairs.data(), Ptr<SceneEvent>::At(GuestAddress(script.data()))}};
  Vector<SceneHeader> header{{}};
  Vector<SceneData> data{{.length = 100, .rate = 1, .entryCount = int32_t(entries.size())}};
  data[0].entries = entries.data();
  data[0].header = header.data();

  constexpr int32_t kOwnScene = 23;  // has no code of its own
  sceneRows[kOwnScene].data = data.data();
  Play(kOwnScene);
  const auto runTo = [this](float position) {
    while (Task39GetFloat16() < position) RunFrame();
  };
  // Sums one colour channel over a strip at the left, as a measure of brightness to compare.
  const auto light = [this] {  // beside the words with which the stage begins
    uint64_t sum = 0;
    for (const uint32_t pixel : Redraw().Cut(0, 110, 250, 620)) sum += pixel >> 8 & 0xFF;
    return float(sum);
  };
  const float start = Task39GetFloat16();
  RunFrames(10);
  // Ten frames at twice the speed are 20 positions.
  EXPECT_EQ(Task39GetFloat16(), start + 20);
  EXPECT_EQ(ViewGetMain().position.x, 0);
  // Past the cut at 50, but before the fade at 60, so this light is the full one.
  runTo(56);
  EXPECT_EQ(ViewGetMain().position.x, 90);
  const float before = light();
  runTo(80);
  EXPECT_NEAR(light() / before, 0.5f, 0.1f);
  ASSERT_TRUE(RunToEnd());
  RunFrame();
  EXPECT_EQ(TimeScaleGet(), 1);

  // The curves point at these keys, so changing them in place is enough. No camera is chosen until
  // 50, and the second one must then show at full light.
  for (CurveKey& key : std::span(cutKeys).first(2)) key.value = 0;
  Play(kOwnScene);
  runTo(56);
  EXPECT_NEAR(light() / before, 1, 0.1f) << "its first camera comes late";
  EXPECT_TRUE(RunToEnd());
}

// What the slot should hold just after the start. Some kinds make only an object or only an
// effect, and 33 makes neither but still takes its slot.
struct EffectCase {
  int32_t kind;
  bool hasObject, hasEffect;
};
TEST_F(Scenes, ShowEffectsForTheirTime) {
  Vector<CurveKey> way{{0, 0, 0, 0}, {100, -50, 0, 0}};
  // Every channel of the point shares this one curve, from 0 to -50.
  Vector<KeyframeCurve> curves(kPointCurves, {2, way.data()});
  Vector<Task39Point> points{{kPointMoves, kPointCurves, curves.data()}};
  Vector<SceneHeader> header{{.pointCount = 1, .points = points.data()}};
  Vector<SceneData> data{{.header = header.data()}};
  Vector<u32> words{0, kEventEffect, 10, 9, 0, 0, 0, 0, 0};
  // A view of `words`, not a copy: writing words[4] in the loop changes the kind of the event.
  const auto& event = reinterpret_cast<const SceneEvent&>(words[0]);
  for (const auto& [kind, hasObject, hasEffect] : {EffectCase{32, true, true},
                                                   {33, false, false},
                                                   {35, true, true},
                                                   {40, true, true},
                                                   {42, false, true},
                                                   {46, true, true},
                                                   {100, true, false},
                                                   {101, false, true}}) {
    SCOPED_TRACE(kind);
    // A new work for each kind, with just the fields set here, so the event lands in slot 0 each
    // time.
    const UniquePtr<Task39Work> work{MemNew<Task39Work>()};
    work->data = data.data();
    work->step = 1;
    work->baseMatrix = Matrix::Identity();
    words[4] = uint32_t(kind);
    Task39StartEffectSlot(*work, event);
    const Task39EffectSlot& slot = work->effectSlots[0];
    EXPECT_TRUE(slot.inUse);
    EXPECT_EQ(bool(slot.object), hasObject);
    EXPECT_EQ(bool(slot.effects[0]), hasEffect);
    // The event lasts 10: the slot is still in use after ten updates, and the eleventh clears it.
    for (int frame = 0; frame < 10; ++frame) Task39UpdateEffectSlots(*work);
    EXPECT_TRUE(slot.inUse);
    Task39UpdateEffectSlots(*work);
    EXPECT_FALSE(slot.inUse || slot.object || slot.effects[0]) << "they have gone back";
  }
}

// Each ending plays two scenes for the chosen aircraft, the second three numbers after the first.
// Ending 2 with aircraft 1 gives 40 + 12 + 1 = 53, then 56.
TEST_F(Scenes, EndTheGameInTheirWay) {
  for (int32_t ending = 0; ending < 3; ++ending) {
    for (int32_t aircraft = 0; aircraft < 3; ++aircraft) {
      SCOPED_TRACE(ending * 10 + aircraft);
      PlayerSetAircraftChoice(0, aircraft);
      StageRecord record{.phase = StagePhase::Ending, .ending = ending};
      std::set<int32_t> scenes;
      // Runs until two scenes have been seen and the second is over; 2000 frames are the limit if
      // that never happens.
      for (int frame = 0; frame < 2000 && (scenes.size() < 2 || Task39HasTarget()); ++frame) {
        // The record is the test's own, so its steps are called here by hand before each frame.
        EndingStep(record);
        StageKindZeroStep(record);
        RunFrame();
        if (Task39GetTarget()) scenes.insert(Task39GetTarget());
        // Cuts each scene short after 30, so that the next one comes soon.
        if (Task39GetFloat16() > 30) Task39RequestStop();
      }
      const int32_t first = 40 + 6 * ending + aircraft;
      EXPECT_EQ(scenes, (std::set<int32_t>{first, first + 3}));
      EXPECT_FALSE(Task39HasTarget());
    }
  }
}

// Starting a scene that has nothing to play is no error: a frame later there is simply none.
TEST_F(Scenes, WithoutAFileAreLeftOut) {
  Task39Start(11);
  RunFrame();
  EXPECT_FALSE(Task39HasTarget());
}

}  // namespace
}  // namespace title
