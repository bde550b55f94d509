/*
 * Tests figures through whole frames: the tasks run, the scene is drawn, and the pixels of a
 * wanted colour are counted. Where a picture would say too little, the tests read the state of the
 * element instead. Requests and changes must be made before a picture is taken, because taking it
 * runs the update that reads them. The fixture adds the models of the crew to the files and tasks
 * that its base class sets up.
 */
#include "title/engine/animation/figures.h"

#include "title/engine/animation/crew_test_util.h"
#include "title/engine/models/program_selection.h"
#include "title/engine/render/picture_test_util.h"

namespace title {
namespace {

constexpr int kCrewBank = 33;
constexpr uint32_t kGroundLight = 5;

class FiguresTest : public CrewTest {
 protected:
  void SetUp() override {
    CrewTest::SetUp();
    ResourceBanksInit();
    // Has to follow the base class's set-up and ResourceBanksInit. TearDown gives back this one
    // reference.
    ASSERT_TRUE(ResourceBankLoadNow(kCrewBank));
  }
  void TearDown() override {
    ResourceBankUnref(kCrewBank);
    CrewTest::TearDown();
  }

  /// The next frame.
  Picture Look() {
    // The tasks run before the drawing, so the picture shows this frame's state. Each call
    // therefore also moves running motions on.
    TaskRunFrame();
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame(TaskDrawFrame);
    return {Pixels(0, 0, kScreenWidth, kScreenHeight)};
  }
  static bool IsSeen(int red, int green, int blue) { return red + green + blue > 0; }
  static bool IsYellow(int red, int green, int blue) { return red > 150 && green > 100 && blue < 40; }
  static bool IsRed(int red, int green, int blue) { return red > 100 && green < 50 && blue < 50; }
  static int Count(const Picture& picture, Picture::Wanted* wanted = IsSeen) {
    return picture.Count(0, 0, kScreenWidth, kScreenHeight, wanted);
  }
};

TEST_F(FiguresTest, TwentyFourStandInTheScene) {
  std::vector<Task45Element*> crew;
  int seen = 0;
  for (int i = 0; i < 24; ++i) {
    // Three rows of eight: number 9 stands at x = -5.5 + 1.5 = -4 and y = -4 + 2.5 = -1.
    crew.push_back(Create("mechanic", {-5.5f + 1.5f * float(i % 8), -4 + 2.5f * float(i / 8), -8}));
    ASSERT_TRUE(crew.back());
    const int now = Count(Look());
    // Each figure has to add pixels of its own, so one that failed to draw or stood hidden behind
    // another would be noticed.
    EXPECT_GT(now, seen + 500) << i;
    seen = now;
  }
  EXPECT_FALSE(Task45ElementCreate());
  Task45ElementDestroy(crew[7]);
  EXPECT_LT(Count(Look()), seen - 500);
  // Destroying one frees one place: the first call takes it, and the next finds none.
  EXPECT_TRUE(Task45ElementCreate());
  EXPECT_FALSE(Task45ElementCreate());
  for (Task45Element* element : crew) {
    // This one is already destroyed. The element made in its place stays for the last check.
    if (element != crew[7]) Task45ElementDestroy(element);
  }
  EXPECT_EQ(Count(Look()), 0) << "the last one has neither a kind nor a motion";
}

TEST_F(FiguresTest, StandOnTheirFeet) {
  // Half the screen's height spans one metre at distance 1, and so four at distance 4. On a height
  // of 720 a metre is 90 pixels, and feet one metre below the middle are at row 450.
  constexpr int kMetre = kScreenHeight / 2 / 4;  // at this distance
  constexpr int kFeet = kScreenHeight / 2 + kMetre, kMiddle = kScreenWidth / 2;
  Create("mechanic", {0, -1, -4});
  const Picture picture = Look();
  const auto count = [&](float low, float high) {
    // Takes heights above the feet. Rows grow downwards, so the higher end gives the upper edge.
    return picture.Count(kMiddle - kMetre, kFeet - int(high * kMetre), kMiddle + kMetre, kFeet - int(low * kMetre),
                         IsSeen);
  };
  for (const float height : {0.1f, 0.5f, 1.f, 1.3f, 1.6f}) EXPECT_GT(count(height, height + 0.1f), 50) << height;
  EXPECT_EQ(Count(picture), count(-0.2f, 2.1f)) << "all of it";
}

TEST_F(FiguresTest, BendTheirArms) {
  // The bank is released and loaded again around the building of the sets, which leaves one
  // reference for TearDown.
  ResourceBankUnref(kCrewBank);
  ResourceSetsBuild();
  ASSERT_TRUE(ResourceBankLoadNow(kCrewBank));
  GfxSetProgramParam4f(kGfxVertexProgram, kGroundLight, {1, 1, 1, 1});
  GfxSetProgramParam4f(kGfxFragmentProgram, 0, {1, 1, 1, 1});
  Task45Element& element = *Create("director", {0, -1, -4}, kAhead);
  for (int frame = 0; frame < 30; ++frame) TaskRunFrame();
  const Picture picture = Look();
  const auto placeOf = [&](sample::CrewJoint joint) {
    const Vec3 place = element.rig.placedSlots[joint].Translation();
    // Projects by hand: divided by the distance, with y turned over because rows grow downwards. A
    // joint at (1, 1, -4) on a height of 720 lies 90 pixels right of the middle and 90 above it.
    return Vec2{place.x / -place.z, -place.y / -place.z} * (kScreenHeight / 2);
  };
  for (const auto& [elbow, wrist] :
       {std::pair{sample::kLeftElbow, sample::kLeftWrist}, {sample::kRightElbow, sample::kRightWrist}}) {
    const Vec2 middle = (placeOf(elbow) + placeOf(wrist)) * 0.5f;
    const int x = kScreenWidth / 2 + int(middle.x), y = kScreenHeight / 2 + int(middle.y);
    // More than half of a square of 4 by 4 pixels has to be covered midway between elbow and
    // wrist, which fails if the forearm doesn't follow both joints.
    EXPECT_GT(picture.Count(x - 2, y - 2, x + 2, y + 2, IsSeen), 8);
  }
}

TEST_F(FiguresTest, RunAndShowOnlyWhenAskedOnceTheyAreActive) {
  Task45Element& element = *Create("director", {0, -1, -4}, kAhead);
  EXPECT_GT(Count(Look()), 0);
  element.SetActive(true);
  // Covers the four combinations and returns to the first, so that a request left over from an
  // earlier frame would show.
  const struct {
    bool runs, shows;
  } kRequests[] = {{false, false}, {true, true}, {false, true}, {true, false}, {false, false}};
  for (const auto& [runs, shows] : kRequests) {
    // Read before the picture, whose frame moves the motion on if the figure runs.
    const float time = element.rig.layers[0].time;
    element.SetRunRequest(runs);
    element.SetShowRequest(shows);
    EXPECT_EQ(Count(Look()) > 0, shows);
    EXPECT_EQ(element.rig.layers[0].time != time, runs);
  }
}

TEST_F(FiguresTest, ShowWhatIsChosen) {
  Task45Element& element = *Create("director", {0, -1, -4});
  const Picture first = Look();
  EXPECT_GT(Count(first, IsYellow), 1000);
  EXPECT_EQ(Count(first, IsRed), 0);
  element.SetVariant(0, 2);
  // There is no group 2, so this must change nothing.
  element.SetVariant(2, 1);
  EXPECT_GT(Count(Look(), IsRed), 1000);
  const int all = Count(Look());
  element.hiddenParts = 1 << 5;
  EXPECT_LT(Count(Look()), all - 200) << "without its head";
}

TEST_F(FiguresTest, AreLeftOutWhenTheyAreOutOfSight) {
  Task45Element& element = *Create("loader", {0, -1, -4});
  const auto isInViewAt = [&](const Vec3& position) {
    // Writes the translation straight into the rig's placement; the next frame poses the figure
    // there and tests the view.
    for (int axis = 0; axis < 3; ++axis) element.rig.placement[axis][3] = position[axis];
    TaskRunFrame();
    return element.isInView;
  };
  EXPECT_TRUE(isInViewAt({0, -1, -4}));
  EXPECT_TRUE(isInViewAt({7.5f, -1, -4})) << "partly";
  EXPECT_FALSE(isInViewAt({9, -1, -4}));
  EXPECT_FALSE(isInViewAt({0, 6, -4}));
  EXPECT_FALSE(isInViewAt({0, -1, 4})) << "behind the camera";
}

TEST_F(FiguresTest, KindsAreFoundByTheirNames) {
  EXPECT_EQ(Task45KindFind("loader"), 2);
  EXPECT_EQ(Task45KindFind("Loader"), kNoFigure);
  EXPECT_EQ(Task45KindFind(nullptr), kNoFigure);
  Task45Element& element = *Task45ElementCreate();
  // Six kinds: -3 is raised to 0 and 9 lowered to 5.
  element.SetKind(-3);
  EXPECT_EQ(element.kind, &figureKinds[0]);
  element.SetKind(9);
  EXPECT_EQ(element.kind, &figureKinds[5]);
}

TEST_F(FiguresTest, CarryWhatIsAttached) {
  Task45Element& element = *Create("loader", {0, -1, -4});
  // Static because the callback is a plain function pointer, which a lambda that captures can't
  // become. It is reset since its value outlives the test.
  static int draws;
  draws = 0;
  FigureAttachment attachment{.key = 1, .order = RotationOrder::Yxz, .offset = {1, 2, 3}, .angles = {0, 1, 0}};
  attachment.draw = [](const FigureAttachment&) { ++draws; };
  for (attachment.key = 1; attachment.key <= 3; ++attachment.key) EXPECT_TRUE(element.Attach(attachment));
  // All three places are taken, so the fourth, with key 4, is refused.
  EXPECT_FALSE(element.Attach(attachment));
  element.attachments[0].isAlive = false;
  element.attachments[1].isDrawn = false;
  Look();
  EXPECT_EQ(draws, 1);
  // The dead one is gone and the last took its place, so key 3 comes first and key 2 second.
  ASSERT_EQ(element.attachments.size(), 2u);
  // This is the hidden one: it is updated though not drawn. Its base is the identity, and the turn
  // comes after the offset, so the position is the offset itself.
  EXPECT_EQ(element.attachments[1].position, (Vec3{1, 2, 3}));
  EXPECT_FALSE(element.Detach(1));
  EXPECT_TRUE(element.Detach(2));
  EXPECT_EQ(element.attachments[0].key, 3u);
}

}  // namespace
}  // namespace title
