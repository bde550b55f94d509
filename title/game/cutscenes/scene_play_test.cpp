/*
 * Plays the scenes of the sample data through the real tasks and checks that they give back what
 * they take. One test lets each scene reach its end and then breaks it off at random frames, with
 * a pause before each stop; the other destroys the tasks in the middle of a scene. Count takes
 * stock of heap blocks, particles, pools and the time scale, and two such counts must be equal
 * once the particles have died out. The fixture finds the scenes by their files, and CreateTasks
 * must have run before one is started.
 */
#include <fmt/format.h>

#include "title/engine/animation/crew_test_util.h"
#include "title/engine/animation/model_manager.h"
#include "title/engine/core/pause.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/left_behind_test_util.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/file.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/geometry_streams.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

/// The sample game's scenes, with nothing else around them.
class AllScenes : public CrewTest {
 protected:
  void SetUp() override {
    CrewTest::SetUp();
    StagePlaceReset(0);  // without scenery
    CreateTasks();
    for (int32_t scene = 1; scene < kSceneLimit; ++scene) {
      // The number has at least two digits, so scene 9 is looked for as data/scene09.bin. Numbers
      // without a file are left out.
      if (!FileResolvePath(fmt::format("data/scene{:02}.bin", scene)).empty()) scenes_.push_back(scene);
    }
  }
  // Also called after TaskDestroyAll, so it has to create everything of this fixture that runs as
  // a task.
  static void CreateTasks() {
    ModelManagerCreateTask(0);
    VertexBufferTaskCreate(0);
    ObjectManagerCreateTask(0);
    Task22Create(0);
    Task39Create(0);
    StageObjMgrCreate(0);
    PauseTaskCreate();
    TaskRunFrame();
    PauseStateAllow();
  }

  /// All that is taken while they are played.
  struct Taken {
    uint32_t blocks;
    int particles;
    int freeTasks, freeFigures, freeLights, freeObjects;
    float timeScale;
    bool operator==(const Taken&) const = default;
    friend void PrintTo(const Taken& taken, std::ostream* out) {
      *out << taken.blocks << " blocks, " << taken.particles << " particles; free: " << taken.freeTasks << " tasks, "
           << taken.freeFigures << " figures, " << taken.freeLights << " lights, " << taken.freeObjects << " objects";
    }
  };
  static Taken Count() {
    // The free figures are counted by taking them until there are none. They go back before the
    // other values are read, so the count itself leaves no trace in them.
    std::vector<Task45Element*> figures;
    while (Task45Element* const figure = Task45ElementCreate()) figures.push_back(figure);
    std::ranges::for_each(figures, Task45ElementDestroy);
    return {.blocks = MemHeapStats(kHeapMain).usedBlocks,
            .particles = ParticleCount(),
            .freeTasks = FreeTasks(),
            .freeFigures = int(figures.size()),
            .freeLights = FreeLights(),
            .freeObjects = FreeObjects(),
            .timeScale = TimeScaleGet()};
  }
  static void Play(int32_t scene, int frames) {
    Task39Start(scene);
    // A frame is run before the first look at the target, because the scene is set up in an
    // update. The loop ends early when the scene does.
    for (; frames > 0 && (TaskRunFrame(), Task39HasTarget()); --frames) continue;
  }
  /// In a pause.
  static void StandStill() {
    ASSERT_TRUE(PauseRequest(PauseCommand::Pause));
    // The pause gets a frame to take effect; what must stand still is noted after that.
    TaskRunFrame();
    const float position = Task39GetFloat16();
    const Vec3 eye = ViewGetMain().position;
    const int particles = ParticleCount();
    RunFrames(100);
    EXPECT_EQ(Task39GetFloat16(), position);
    EXPECT_EQ(ViewGetMain().position, eye);
    EXPECT_EQ(ParticleCount(), particles);
    ASSERT_TRUE(PauseRequest(PauseCommand::Resume));
    RunFrames(2);
    EXPECT_GT(Task39GetFloat16(), position);
  }
  static void RunFrames(int count) {
    for (; count > 0; --count) TaskRunFrame();
  }

  std::vector<int32_t> scenes_;
};

TEST_F(AllScenes, PlayToTheirEndsOrAreStoppedAndLeaveNothing) {
  constexpr int kDyingOut = 300;              // frames that particles live on
  std::vector<int32_t> asked{9, 24, 25, 26};  // by the game
  for (int32_t scene = 28; scene < kSceneLimit; ++scene) asked.push_back(scene);
  // Fails when the data lacks a scene that the game asks for, so that the loops below cannot pass
  // by playing too few.
  ASSERT_EQ(scenes_, asked);
  for (const int32_t scene : scenes_) {
    SCOPED_TRACE(scene);
    // Each scene runs briefly before the count, so that something kept from a first run is already
    // part of the number compared with.
    Play(scene, 1);
    ASSERT_EQ(Task39GetTarget(), scene);
    const int length = int(Task39GetFloat24());
    // A request counts only while a scene plays or holds, which is why a frame had to run first.
    // The next update carries it out.
    Task39RequestStop();
    RunFrames(kDyingOut);
    const Taken before = Count();
    // The number is an upper limit that covers a whole chain of scenes; Play returns as soon as
    // nothing is played.
    Play(scene, 5000);  // some lead on to another one
    EXPECT_FALSE(Task39HasTarget()) << "it has come to its end";
    RunFrames(kDyingOut);
    EXPECT_EQ(Count(), before);
    for (int i = 0; i < 4; ++i) {
      // Stops short of the end, since StandStill lets the scene go on for some frames after the
      // pause and it must still be running when it is stopped.
      const int frame = RandIntRange(1, length - 4);
      SCOPED_TRACE(frame);
      Play(scene, frame);
      EXPECT_TRUE(Task39HasTarget());
      StandStill();
      Task39RequestStop();
      TaskRunFrame();
      EXPECT_FALSE(Task39HasTarget());
      RunFrames(kDyingOut);
      EXPECT_EQ(Count(), before);
    }
  }
}

/// Somebody leaves the game while they are played.
TEST_F(AllScenes, EndWithTheirTask) {
  uint32_t blocks = 0;
  for (const int32_t scene : scenes_) {
    SCOPED_TRACE(scene);
    Play(scene, 100);
    EXPECT_TRUE(Task39HasTarget());
    TaskDestroyAll();
    EXPECT_FALSE(Task39HasTarget());
    // The first scene has nothing to be compared with and sets the mark. From then on each scene
    // must leave as many blocks as the one before it.
    const uint32_t left = MemHeapStats(kHeapMain).usedBlocks;
    EXPECT_EQ(left, blocks ? blocks : left);
    blocks = left;
    // The tasks are all gone, so the next scene needs the view, the time scale and the figures
    // again before those of CreateTasks.
    TaskSystemInit(nullptr, nullptr);
    ViewTaskCreate();
    TimeScaleCreateTask();
    Task45Create();
    CreateTasks();
  }
}

}  // namespace
}  // namespace title
