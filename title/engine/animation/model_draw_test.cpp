/*
 * Plays small models made of coloured squares and checks what drawing them leaves on the screen or
 * in the render queue. Show builds a model file, creates one instance and runs the tasks, so that
 * curves and matrices are up to date. Queue then draws the models and returns what the main scene
 * got, while tests of pixels go through DrawFrame. Each Show replaces the model of the one before,
 * so a key is good only until the next call.
 */
#include <algorithm>
#include <cmath>

#include "title/engine/animation/model_test_util.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/render/global_color.h"

namespace title {
namespace {

using sample::AnimatedNode, sample::Line;

constexpr int kCenterX = kScreenWidth / 2, kCenterY = kScreenHeight / 2;

class ModelDrawTest : public SceneTest {
 protected:
  /// The first square is red, the second one green.
  void SetUp() override {
    SceneTest::SetUp();
    // White with alpha 1, because a draw's alpha is multiplied onto this colour and AlphaOf
    // expects to find 1 again afterwards.
    GfxSetGlobalColor({1, 1, 1, 1});
    squares_.emplace(0, std::vector<SquareBank::Square>{{{1, 0, 0, 1}}, {{0, 1, 0, 1}}});
  }
  void TearDown() override {
    shown_.reset();
    squares_.reset();
    SceneTest::TearDown();
  }

  /// Plays a model with these nodes for some frames, ten metres before the camera.
  uint32_t Show(const std::vector<AnimatedNode>& nodes, int frames = 1) {
    shown_.reset();
    shown_.emplace(std::vector<sample::AnimatedModel>{{.main = {nodes, 0, 100}}});
    const uint32_t key = ModelCreate(ShownModels::Id(0), {0, 0, -10});
    ModelPlayById(key, 0, 1);
    while (frames-- > 0) TaskRunFrame();
    return key;
  }

  static void AskForDraws() {
    GfxMatrixMode(kGfxModelView);
    ModelDrawAll();
  }
  static DrawList Queue() {
    // Emptied first, so the list holds the draws of a single ModelDrawAll.
    RenderQueueReset();
    AskForDraws();
    return QueuedDraws(kSceneMain, kDefaultDrawLayer);
  }
  // A draw at full level has no callbacks. Otherwise the alpha exists only between the two: the
  // first multiplies it onto the global colour, the second puts the saved colour back, which is
  // checked too.
  static float AlphaOf(const QueuedDraw& draw) {
    if (!draw.before) return 1;
    draw.before();
    const float alpha = RenderGetGlobalColor().w;
    draw.after();
    EXPECT_EQ(RenderGetGlobalColor().w, 1);
    return alpha;
  }

 private:
  std::optional<SquareBank> squares_;
  std::optional<ShownModels> shown_;
};

AnimatedNode Square(const Vec3& place = {0, 0, 0}) { return {.resource = "square", .translation = place}; }

TEST_F(ModelDrawTest, ShowsWhatIsNotHidden) {
  AnimatedNode left = Square({-5, 0, 0});
  // Relative to its parent at -5, so it appears in the middle. Part 1 is the left square, part 2
  // this child, part 3 the right one.
  left.children = {Square({5, 0, 0})};
  const uint32_t key = Show({left, Square({5, 0, 0})});
  const auto seen = [this] {
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame(AskForDraws);
    std::string squares;
    // Ten metres away, kCenterY pixels span ten metres: x = 5 lies half of kCenterY beside the
    // middle.
    for (const int x : {-5, 0, 5}) squares += Pixel(kCenterX + x * kCenterY / 10, kCenterY) == kBlack ? '.' : '#';
    return squares;
  };
  EXPECT_EQ(seen(), "###");
  ModelSetEnabled(key, 1, false);
  EXPECT_EQ(seen(), "..#") << "with what hangs on it";
  ModelSetEnabled(key, 1, true);
  ModelSetEnabled(key, 2, false);
  EXPECT_EQ(seen(), "#.#");
  ModelSetEnabled(key, 0, false);
  EXPECT_EQ(seen(), "...");
  // Stays 0 up to time 1 and then jumps to 1. Thirty frames end before the jump, the forty after
  // them pass it.
  left.curves = {Line(kChannelVisible, {{0, 0}, {1, 0}, {1.01f, 1}})};
  Show({left, Square({5, 0, 0})}, 30);
  EXPECT_EQ(seen(), "..#");
  for (int frame = 0; frame < 40; ++frame) TaskRunFrame();
  EXPECT_EQ(seen(), "###");
}

TEST_F(ModelDrawTest, LevelsBecomeAlpha) {
  AnimatedNode parent = Square(), child = Square();
  // A transparency of 0.2 becomes an alpha of 1 - 0.2 = 0.8.
  child.curves = {Line(kChannelTransparency, {{0, 0.2f}, {1, 0.2f}})};
  parent.children = {child};
  const uint32_t key = Show({parent, Square()});
  const auto alphas = [] {
    std::vector<float> all;
    for (const QueuedDraw* draw : Queue()) all.push_back(AlphaOf(*draw));
    return all;
  };
  const auto near = [](float alpha) { return testing::FloatNear(alpha, 1e-5f); };
  EXPECT_THAT(alphas(), testing::ElementsAre(1, near(0.8f), 1));
  // Part 0 is the root, whose level reaches all nodes. The parent gets 0.5 * 0.5 = 0.25, the child
  // 0.25 * 0.8 = 0.2, and the neighbour only the root's 0.5.
  ModelSetPartLevel(key, 0, 0.5f);
  ModelSetPartLevel(key, 1, 0.5f);
  EXPECT_THAT(alphas(), testing::ElementsAre(near(0.25f), near(0.2f), near(0.5f)));
}

TEST_F(ModelDrawTest, FadesByItsAngleToTheView) {
  const float kTurns[] = {0, std::acos(0.5f)};  // cosines 1 and 0.5
  // One row for each mode, one column for each turn. With cosine 0.5 the modes 1 to 3 give 1 -
  // 0.5, 1 - 0.25 and 1 - 0.0625; mode 0 leaves the level alone.
  const float kAlphas[][2] = {{1, 1}, {0, 0.5f}, {0, 0.75f}, {0, 0.9375f}};
  for (int mode = 0; mode <= 3; ++mode) {
    for (const int turn : {0, 1}) {
      AnimatedNode node = Square();
      node.angles.y = kTurns[turn];
      ModelSetPartFadeMode(Show({node, Square()}), 1, mode);
      const DrawList draws = Queue();
      ASSERT_EQ(draws.size(), 2u);
      EXPECT_NEAR(AlphaOf(*draws[0]), kAlphas[mode][turn], 1e-5) << "mode " << mode;
      EXPECT_NEAR(AlphaOf(*draws[1]), kAlphas[mode][turn], 1e-5) << "its neighbour fades with it";
    }
    AnimatedNode flat = Square();
    // The z axis then has no length and no angle to the view, so the fade falls back to 1.
    flat.scale.z = 0;
    ModelSetPartFadeMode(Show({flat, Square()}), 1, mode);
    for (const QueuedDraw* draw : Queue()) EXPECT_EQ(AlphaOf(*draw), 1) << "flat, mode " << mode;
  }
}

TEST_F(ModelDrawTest, TurnsToTheCamera) {
  const auto matrices = [this](uint32_t flags, const Vec3& angles = {0.4f, -0.8f, 1.3f}) {
    // Off the middle of the view, so that facing the camera differs from facing against the view
    // direction.
    AnimatedNode node = Square({3, 4, 0});
    node.flags = flags;
    node.angles = angles;
    node.scale = {2, 2, 2};
    AnimatedNode child = Square({0, 1, 0});
    child.angles = {1, 1, 1};
    node.children = {child};
    Show({node});
    std::vector<Matrix> places;
    for (const QueuedDraw* draw : Queue()) places.push_back(draw->matrices[0]);
    return places;
  };
  // These matrices lead to view space, where the camera is the origin: the way to it is the
  // negated translation.
  const auto toCamera = [](const Matrix& place) { return Vec3Normalize(-place.Translation()); };

  for (const Matrix& place : matrices(kNodeFacesView)) {
    // The axes keep the scale of 2, so the product is 2 when the z axis points right at the
    // camera. The child inherits both scale and facing.
    EXPECT_NEAR(Dot(place.Column(2), toCamera(place)), 2, 1e-4) << "with its children";
  }
  const Matrix upright = matrices(kNodeTurnsYToView)[0];
  // The y axis is still vertical at its full length of 2: only the heading has changed.
  EXPECT_NEAR(upright[1][1], 2, 1e-4);
  EXPECT_NEAR(Dot(upright.Column(0), toCamera(upright)), 0, 1e-4);
  EXPECT_GT(Dot(upright.Column(2), toCamera(upright)), 0);

  // A single axis, because the roll is exact only for such nodes.
  constexpr Vec3 kAboutZ{0, 0, 1.3f};
  const Matrix rolled = matrices(kNodeRollsToView, kAboutZ)[0];
  EXPECT_NEAR(Dot(rolled.Column(0), toCamera(rolled)), 0, 1e-4);
  EXPECT_GT(Dot(rolled.Column(1), toCamera(rolled)), 0);
  EXPECT_NEAR(Length(rolled.Column(2) - matrices(0, kAboutZ)[0].Column(2)), 0, 1e-4) << "about its z axis";

  const Matrix turned = matrices(kNodeTurnsZToView)[0];
  EXPECT_NEAR(Dot(turned.Column(0), toCamera(turned)), 0, 1e-4);
  // Here the y axis points away from the camera, unlike with kNodeRollsToView.
  EXPECT_LT(Dot(turned.Column(1), toCamera(turned)), 0);
}

TEST_F(ModelDrawTest, MixesItsFrames) {
  const auto colorAt = [this](const std::vector<sample::AnimatedCurve>& curves, uint16_t frameCount,
                              const std::vector<AnimatedNode>& children = {}) {
    AnimatedNode node = Square();
    node.frameCount = frameCount;
    node.curves = curves;
    node.children = children;
    Show({node});
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame(AskForDraws);
    return Pixel(kCenterX, kCenterY) & 0xFFFFFF;
  };
  const auto weight = [](int frame, float value) { return Line(kChannelBlend + frame, {{0, value}, {1, value}}); };
  EXPECT_EQ(colorAt({weight(0, 0)}, 2), 0xFF0000u);
  EXPECT_EQ(colorAt({weight(0, 1)}, 2), 0x00FF00u);
  EXPECT_EQ(colorAt({weight(0, 1), Line(kChannelTextures, {{0, 0}, {1, 0}})}, 2), 0x00FF00u);
  // Weights 0 and 1 give position 2 + (1 - 1) = 2, one past the second of two frames, which wraps
  // round to red.
  EXPECT_EQ(colorAt({weight(0, 0), weight(1, 1)}, 2), 0xFF0000u) << "behind the last one the first one follows";
  EXPECT_EQ(colorAt({weight(0, 0)}, 3), 0u) << "one is missing";
  EXPECT_EQ(colorAt({weight(0, 0)}, 2, {{}}), 0u) << "a node with children has none";

  // The curve counts images from 1: 3.5 is cut to 3 and becomes offset 2.
  const sample::AnimatedCurve image = Line(kChannelImage, {{0, 3.5f}, {1, 3.5f}});
  colorAt({image}, 0);
  EXPECT_EQ(std::get<MixedModel>(Queue().at(0)->item).model.textureOffset, 2);
  colorAt({image, weight(0, 0.5f)}, 2);
  const MixedModel mixture = std::get<MixedModel>(Queue().at(0)->item);
  EXPECT_EQ(mixture.weight, 0.5f);
  EXPECT_EQ(mixture.model.textureOffset, 2) << "frames have other textures, too";
}

TEST_F(ModelDrawTest, WeightsTellBetweenWhichFramesItIs) {
  const struct {
    Vec3 weights;
    float frame;
  } cases[] = {{{0.25f, 0, 0}, 0.25f},
               {{0.75f, 0.25f, 0}, 1.25f},
               {{0, 0.25f, 0}, 2.75f},
               {{0, 0.75f, 0.25f}, 2.25f},
               {{0, 0, 0.25f}, 3.75f}};
  for (const auto& [weights, frame] : cases) {
    AnimatedNode node = Square();
    for (int i = 0; i < 3; ++i) node.curves.push_back(Line(kChannelBlend + i, {{0, weights[i]}, {1, weights[i]}}));
    EXPECT_EQ(ModelFindPart(*ModelFind(Show({node})), 1)->frame, frame);
  }
}

TEST_F(ModelDrawTest, AppearsInItsScenesAndLayer) {
  const uint32_t key = Show({Square()});
  EXPECT_EQ(Queue().size(), 1u);
  ModelSetPassMask(key, 1 << kSceneFlares);
  ModelSetDrawLayer(key, 3);
  // This call has also filled the queue anew, so the next line can look up the other scene without
  // drawing again.
  EXPECT_EQ(Queue().size(), 0u);
  EXPECT_EQ(QueuedDraws(kSceneFlares, 3).size(), 1u);
  EXPECT_EQ(RenderGetPassMask(), 1u << kSceneMain) << "what is drawn next appears as usual";
}

TEST_F(ModelDrawTest, OnlySoManyNodesOfAFrameCanFade) {
  const uint32_t key = Show(std::vector<AnimatedNode>(300, Square()));
  // At full level a node needs no parameters of its own, so the limit doesn't apply.
  EXPECT_EQ(Queue().size(), 300u);
  ModelSetPartLevel(key, 0, 0.5f);
  // Nodes beyond the 256 sets of parameters are left out. The second round shows that each
  // ModelDrawAll starts counting from zero.
  for (int frame = 0; frame < 2; ++frame) EXPECT_EQ(Queue().size(), 256u);
}

TEST_F(ModelDrawTest, ItsBoundsEncloseWhatItDraws) {
  // A sphere of the same radius as a square's corners lies around each.
  const float radius = ResourceGetParams(0)->radius;
  AnimatedNode parent = Square({0, 5, 0}), child = Square({10, 0, 0});
  // Written in capitals, yet its sphere must count: names match whatever their case.
  child.resource = "SQUARE";
  child.scale = {2, 2, 2};
  parent.children = {child};
  // Along x the spheres reach from -radius to 10 + 2 * radius, as the child's scale doubles its
  // own. Half the sum is the centre, half the difference the radius.
  const Sphere bounds = *ModelGetBounds(Show({parent}));
  ExpectNear(bounds.center, {(10 + radius) / 2, 5, -10});
  EXPECT_NEAR(bounds.radius, (10 + 3 * radius) / 2, 1e-4);
  EXPECT_EQ(ModelGetBounds(Show({{}}))->radius, 0) << "it draws nothing";
}

}  // namespace
}  // namespace title
