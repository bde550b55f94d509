// Lets squares throw shadows on a plane behind or below them, and looks at the plane.
#include "title/engine/lighting/shadow_maps.h"

#include <cstring>

#include "title/engine/lighting/environment_test_util.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/models/model_programs.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/passes/screen_pass.h"

namespace title {
namespace {

// Both programs come from this one text: with VERTEX_PROGRAM defined it yields the main that
// places a corner and finds it in both maps, without it the main that colors a pixel. Red holds
// the light that the plain shadow leaves, green that of the softened one; LightAt and SoftLightAt
// read them back.
constexpr char kReceiver[] = R"(
struct Receiver {
#if VERTEX_PROGRAM
  float4 position : POSITION;
#endif
  float3 inShadows : TEXCOORD0;
  float2 inSoftShadows : TEXCOORD1;
};
#if VERTEX_PROGRAM
Receiver main(float3 position : POSITION) {
  Receiver receiver;
  receiver.position = ToClip(position);
  receiver.inShadows = Multiply(position, worldToShadows).xyz;
  receiver.inSoftShadows = Multiply(position, worldToSoftShadows).xy;
  return receiver;
}
#else
float4 main(Receiver receiver) : COLOR0 {
  return float4(Unshadowed(receiver.inShadows), SoftlyUnshadowed(receiver.inSoftShadows), 0, 1);
}
#endif
)";

// Draws a frame through the same passes in each test: Draw queues the squares, fills the shadow
// maps and then paints a plane whose colors tell how much light reaches it. Places are in metres,
// with the camera at the origin looking along -z.
class ShadowMapsTest : public SceneTest {
 protected:
  void SetUp() override {
    SceneTest::SetUp();
    bank_.emplace(0, std::vector<SquareBank::Square>{{{1, 1, 1, 1}}});
    SdclRecordCreate();
    const std::string source = std::string(kProgramRegisters) + kReceiver;
    // The define has to stand before the registers and the receiver, since their #if lines are
    // decided from top to bottom.
    vertexProgram_ = PassProgramCreate("#define VERTEX_PROGRAM 1\n" + source, kGfxVertexProgram);
    fragmentProgram_ = PassProgramCreate(source, kGfxFragmentProgram);
  }
  void TearDown() override {
    SdclDestroy();
    SceneTest::TearDown();
  }

  // The direction leads towards the sun, so a shadow lies at the square minus a multiple of it:
  // under {0.5, 0, 1} a square at z = -10 darkens the wall at z = -20 five metres further left.
  static void SetSun(const Vec3& direction) {
    LightGetParams(0).direction = direction;
    SdclSetEntryLights(0);
  }

  /// A frame with a plane through these corners, and squares of two metres that throw their shadows on it.
  void Draw(const std::vector<Vec3>& squares, const Vec3 (&plane)[4]) {
    RenderQueueReset();
    RenderQueueBeginBatch();
    // Without squares no map is chosen here, so this frame asks for none.
    if (!squares.empty()) {
      SdclPushState(0, squares.front());
      // The squares must be queued between push and pop, because the pass mask of that moment
      // decides which shadow map they are drawn into.
      for (const Vec3& place : squares) {
        PlaceAt(place);
        RenderDrawModelById(0);
      }
      SdclPopState();
    }
    RenderQueueMergeBatchLists();
    RenderBindTargetRecord(nullptr);
    SdclPrepareFrame();
    for (int map = 0; map < kShadowMapCount; ++map) {
      if (!SdclBeginShadowMap(map)) continue;
      // The same sum gives the bit that choosing a map sets in the pass mask, so each map gets the
      // models queued for it.
      RenderDrawQueuedScene(kSceneShadowMap0 + map);
      SdclEndShadowMap(map);
    }

    RenderBindTargetRecord(RenderPassGet(kSceneRecord));
    // Blue leaves red and green at 0, so a place that the plane misses reads as dark and fails the
    // checks for light.
    GfxClearColor(0, 0, 1, 1);
    GfxClear(kGfxColor | kGfxDepth);
    ViewApply(kMainView);
    SdclBindShadowsForScene();
    GfxDisable(kGfxCullFace);
    PassProgramsEnable({vertexProgram_, fragmentProgram_});
    GfxBegin(kGfxQuads);
    for (const Vec3& corner : plane) GfxVertex3f(corner.x, corner.y, corner.z);
    GfxEnd();
    PassProgramsDisable();
    SdclUnbindShadows();
  }

  /// How much light reaches a place in front of the camera: 0 to 255.
  int LightAt(const Vec3& place) { return PixelAt(place) >> 16 & 0xFF; }
  int SoftLightAt(const Vec3& place) { return PixelAt(place) >> 8 & 0xFF; }

 private:
  // Projects by hand with a focal length of half the screen's height. At z = -20 a metre is a
  // fortieth of that height, so y = 10 lies a quarter of the screen from the top. The place must
  // have a z below 0.
  uint32_t PixelAt(const Vec3& place) {
    const float scale = kScreenHeight / 2 / -place.z;
    return Pixel(ToInt(kScreenWidth / 2 + scale * place.x), ToInt(kScreenHeight / 2 - scale * place.y));
  }

  std::optional<SquareBank> bank_;
  uint32_t vertexProgram_, fragmentProgram_;
};

constexpr Vec3 kWall[] = {{-20, -10, -20}, {20, -10, -20}, {20, 10, -20}, {-20, 10, -20}};

TEST_F(ShadowMapsTest, EachModelHasAShadowWithASoftEdge) {
  SetSun({0.5f, 0, 1});
  // The wall is ten metres behind the squares, so their shadows are centred on {-5, 0} and {1, 2}
  // and reach a metre to each side.
  Draw({{0, 0, -10}, {6, 2, -10}}, kWall);  // the same model twice: they are drawn together
  EXPECT_EQ(LightAt({-5, 0, -20}), 0);
  EXPECT_EQ(LightAt({1, 2, -20}), 0);
  // SdclPopState went back to no map and so left the focus of map 0 as it was; a later step of
  // Draw has to clear it.
  EXPECT_FALSE(shadowRequests.maps[0].focus) << "from now on the map looks at the player again";
  for (const Vec3& lit : {Vec3{-2, 0, -20}, {-8, 0, -20}, {-5, 3, -20}, {1, -1, -20}, {12, 0, -20}}) {
    EXPECT_EQ(LightAt(lit), 255) << lit.x << ", " << lit.y;
  }
  int last = 0, steps = 0;
  // Climbs over the upper edge of the first shadow, at y = 1. The light may not fall on the way
  // and must rise at least three times, which a hard edge would not do.
  for (float y = 0.5f; y < 1.6f; y += 0.02f) {
    const int light = LightAt({-5, y, -20});
    EXPECT_GE(light, last);
    steps += light > last;
    last = light;
  }
  EXPECT_GE(steps, 3);
  EXPECT_EQ(last, 255);

  Draw({}, kWall);
  EXPECT_EQ(LightAt({-5, 0, -20}), 255) << "the shadow went with the model";

  // This changes the model itself for the rest of the test, so it comes after the checks that need
  // its shadow.
  ResourceLookup(0)->parts->groups->flags = 0;
  Draw({{0, 0, -10}}, kWall);
  EXPECT_EQ(LightAt({-5, 0, -20}), 255) << "what shines has none";
}

TEST_F(ShadowMapsTest, ASmallMapShowsTheSame) {
  SetSun({0.5f, 0, 1});
  // 200 is no power of two, and the shadow has to land in the same place with it.
  for (const uint32_t size : {1024, 512, 200}) {
    SdclSetEntryWords(size);
    Draw({{0, 3, -10}}, kWall);
    EXPECT_EQ(LightAt({-5, 3, -20}), 0) << size;
    EXPECT_EQ(LightAt({-5, -3, -20}), 255) << size;
  }
}

TEST_F(ShadowMapsTest, OneMapIsBlurredOnLevelGround) {
  constexpr Vec3 kGround[] = {{-20, -5, -4}, {20, -5, -4}, {20, -5, -40}, {-20, -5, -40}};
  SetSun({0, 1, 1});
  SdclSetEnable(true);
  SdclSelectEntry(0);
  // The height has to be that of kGround. From there the sun moves the shadow five metres back, to
  // z = -15.
  SdclSetLevel(-5);
  OnlyEnvironment().shadowBlur = 0.4f;
  int width[2];
  for (const int passes : {0, 3}) {
    OnlyEnvironment().shadowBlurPasses = passes;
    Task55Reset();
    Draw({{0, 0, -10}}, kGround);
    EXPECT_LT(SoftLightAt({0, -5, -15}), 8);
    EXPECT_GT(SoftLightAt({4, -5, -15}), 250);
    EXPECT_GT(SoftLightAt({0, -5, -20}), 250);
    // Counts the samples that are neither dark nor lit from the middle of the shadow across its
    // edge at x = 1. They are 0.05 apart, so more than five extra ones mean an edge at least 0.3
    // metres wider.
    int& partly = width[passes > 0] = 0;
    for (float x = 0; x < 4; x += 0.05f) {
      const int light = SoftLightAt({x, -5, -15});
      partly += light > 20 && light < 235;
    }
  }
  EXPECT_GT(width[1], width[0] + 5) << "blurred";

  SdclSetLevel(3);  // the ground is above the square
  Draw({{0, 0, -10}}, kGround);
  EXPECT_GT(SoftLightAt({0, -5, -15}), 250);
}

TEST_F(ShadowMapsTest, SoftShadowsLieWhereTheyFallUnderALowSun) {
  constexpr Vec3 kGround[] = {{-20, -5, -4}, {20, -5, -4}, {20, -5, -40}, {-20, -5, -40}};
  constexpr Vec3 kSquares[] = {{0, -3, -20}, {4, -3, -22}};
  OnlyEnvironment().shadowBlurPasses = 0;
  Task55Reset();
  for (const Vec3& sun : {Vec3{0, 0.21f, 1}, {0.5f, 0.29f, 0.87f}, {0.71f, 0.36f, 0.71f}}) {  // 12 to 20 degrees high
    SdclRecordCreate();  // with programs that haven't drawn yet
    SetSun(sun);
    SdclSetEnable(true);
    SdclSelectEntry(0);
    SdclSetLevel(-5);
    Draw({std::begin(kSquares), std::end(kSquares)}, kGround);
    for (const Vec3& square : kSquares) {
      // The squares hang two metres above the ground, so the ray is followed until it has sunk by
      // two: with sun.y = 0.21 the shadow's middle lies about 9.5 metres further back.
      const Vec3 shadow = square - sun * (2 / sun.y);
      EXPECT_EQ(SoftLightAt(shadow), 0) << sun.y;
      // Eight metres nearer and four to the left is light again. For the second square under the
      // first sun that is {0, -5, -23.5}, just before the first square's shadow begins at about z
      // = -24.8.
      EXPECT_EQ(SoftLightAt(shadow + Vec3{-4, 0, 8}), 255) << sun.y;
    }
  }
}

/// A vertex program of a pass that counts the rows of pictures from below.
std::string CountingFromBelow(int pictures) {
  // The number of pictures is pasted in front as a define, because it sets the size of the array.
  // Each row is turned over, so 0.25 becomes 0.75.
  return "#define PICTURES " + std::to_string(pictures) + R"(
float4 toClip[4] : register(c72);
struct Vertex {
  float4 clip : POSITION;
  float2 at[PICTURES] : TEXCOORD0;
};
Vertex main(Vertex vertex) {
  vertex.clip = vertex.clip.x * toClip[0] + vertex.clip.y * toClip[1] + toClip[3];
  for (int i = 0; i < PICTURES; ++i) vertex.at[i].y = 1 - vertex.at[i].y;
  return vertex;
}
)";
}

TEST_F(ShadowMapsTest, SoftShadowsLieWhereTheyFallHoweverOftenTheyAreBlurred) {
  constexpr uint32_t kMaskVertexProgram = 0x8208B958, kBlurVertexProgram = 0x8208BEE0;
  constexpr Vec3 kGround[] = {{-20, -5, -4}, {20, -5, -4}, {20, -5, -40}, {-20, -5, -40}};
  SetSun({0, 1, 1});
  OnlyEnvironment().shadowBlur = 0.4f;
  // The plain programs come first, as the loop doesn't put their texts back once it has
  // overwritten them.
  for (const bool countsFromBelow : {false, true}) {
    if (countsFromBelow) {
      std::strcpy(static_cast<char*>(HostPointer(kMaskVertexProgram)), CountingFromBelow(1).c_str());
      std::strcpy(static_cast<char*>(HostPointer(kBlurVertexProgram)), CountingFromBelow(5).c_str());
      // The records are made anew after the texts have changed, and the sun is set again after
      // that, as in SetUp and the first lines of the test.
      SdclRecordCreate();
      SetSun({0, 1, 1});
    }
    SdclSetEnable(true);
    SdclSelectEntry(0);
    SdclSetLevel(-5);
    // None, an odd and an even number: a picture turned over in each pass would be upright again
    // after an even number, so one count alone could hide it.
    for (const int passes : {0, 5, 6}) {
      OnlyEnvironment().shadowBlurPasses = passes;
      Task55Reset();
      Draw({{0, 0, -10}, {6, 0, -16}}, kGround);
      SCOPED_TRACE(passes);
      EXPECT_LT(SoftLightAt({0, -5, -15}), 20) << countsFromBelow;
      EXPECT_LT(SoftLightAt({6, -5, -21}), 20) << countsFromBelow;
      // The first place and the last have the two shadows' rows exchanged, so a picture that is
      // upside down can darken them.
      for (const Vec3& lit : {Vec3{6, -5, -15}, {6, -5, -9}, {-6, -5, -9}, {-6, -5, -21}, {0, -5, -21}}) {
        EXPECT_GT(SoftLightAt(lit), 250) << countsFromBelow << ", " << lit.x << ", " << lit.z;
      }
    }
  }
}

TEST_F(ShadowMapsTest, EachModelTakesTheShadowsOfItsMap) {
  constexpr int kUnit = 7;
  std::vector<const graphics::Texture*> maps;
  SdclPrepareFrame();
  DrawFrame([&maps] {
    float depth = 0;
    // The order reads the same from both ends, so the checks below hold whether the queue draws
    // from the front or from the back.
    for (const int map : {1, 2, 2, 1}) {
      SdclPushState(map, {0, 0, -10});
      // The texture is looked up when the queue draws, not here, so it shows what was bound for
      // this entry. Each entry gets its own depth, from -1 down to -4.
      RenderQueueDrawCustom({[&maps] { maps.push_back(device->GetTexture(kUnit)); }, false, --depth});
      SdclPopState();
    }
  });
  ASSERT_EQ(maps.size(), 4u);
  EXPECT_NE(maps[0], maps[1]);
  EXPECT_EQ(maps[1], maps[2]);
  EXPECT_EQ(maps[0], maps[3]);
}

TEST_F(ShadowMapsTest, ChoicesOfMapsNest) {
  // Shifts away the scenes below the shadow maps, so that map n is bit n.
  const auto maps = [] { return RenderGetPassMask() >> kSceneShadowMap0; };
  RenderQueueReset();
  EXPECT_EQ(SdclGetMode(), kNoShadowMap);
  SdclPushState(0, {1, 2, 3});
  SdclPushState(2, {4, 5, 6});
  EXPECT_EQ(maps(), 1u << 2);
  SdclPushState(0, {7, 8, 9});
  SdclPushMode(5);
  EXPECT_EQ(maps(), 0u);
  // Three pops undo mode 5, the second choice of map 0 and that of map 2. The first choice of map
  // 0 is back then, with the focus {1, 2, 3} that {7, 8, 9} had replaced.
  SdclPopState();
  SdclPopState();
  SdclPopState();
  EXPECT_EQ(maps(), 1u);
  EXPECT_EQ(shadowRequests.maps[0].focus, (Vec3{1, 2, 3}));
  SdclPopState();
  EXPECT_EQ(SdclGetMode(), kNoShadowMap);
  EXPECT_EQ(RenderGetPassMask(), 1u << kSceneMain);
}

}  // namespace
}  // namespace title
