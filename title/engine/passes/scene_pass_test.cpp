// Queues draws in every way that callers have, and looks at what reaches the picture, and in which order.
#include <random>

#include "title/engine/lighting/lights.h"
#include "title/engine/models/model_draw.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {
namespace {

using ScenePassTest = SceneTest;

constexpr int kCenterX = kScreenWidth / 2, kCenterY = kScreenHeight / 2;

TEST_F(ScenePassTest, EveryRequestDrawsTheModel) {
  constexpr int32_t kListed = 0, kUnlisted = 1;
  const SquareBank bank(0, {{{0, 0, 1, 1}}, {{0, 0, 1, 1}}});
  // Takes the display lists away while the cache entry stays, so this model has to be drawn in
  // another way.
  GfxDeleteLists(ResourceGetEntry(kUnlisted)->opaqueLists[0], 2);

  const std::pair<const char*, void (*)()> requests[] = {
      {"with lists", [] { RenderDrawModelById(kListed); }},
      {"without lists", [] { RenderDrawModelById(kUnlisted); }},
      {"with its own matrix",
       [] {
         Matrix place = Matrix::Identity();
         place[2][3] = -10;
         // Moves the modelview placement behind the camera, so the square shows only if the given
         // matrix is used in its stead.
         PlaceAt({0, 0, 10});
         RenderDrawModelByIdMatrices(kListed, {&place, 1});
       }},
      {"by its description", [] { RenderDrawModelDescById(kListed); }},
      {"faded", [] { RenderDrawModelByIdAlpha(kListed, true, 0.5f); }},
      {"mixed",
       [] {
         const s32 ids[] = {kListed, kUnlisted};
         // The sign is dropped and 2 wraps to 0 among two ids, so this mixes a quarter of
         // kUnlisted into kListed.
         RenderDrawDisplayObject(ids, -2.25f);
       }},
      {"by groups", [] { ModelDraw(ModelDrawMode::Queue, kAllPasses, DescribeModel(kListed), 1); }},
      {"at once", [] { RenderQueueDrawCustom({[] { ModelDrawImmediate(kListed); }}); }},
  };
  for (const auto& [name, request] : requests) {
    SCOPED_TRACE(name);
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame([&request = request] {
      PlaceAt({0, 0, -10});
      request();
    });
    // The top byte is masked out, since passes differ in whether they write alpha.
    EXPECT_EQ(Pixel(kCenterX, kCenterY) & 0xFFFFFF, kBlue & 0xFFFFFF);
    EXPECT_EQ(Pixel(), kBlack);
  }
}

TEST_F(ScenePassTest, EverySceneDrawsItsModels) {
  const SquareBank bank(0, {{{0, 0, 1, 1}}});
  for (const int scene : {kSceneMain, kSceneSky, kSceneFlares, kSceneMirrored}) {
    GfxClear(kGfxColor | kGfxDepth);
    const auto queue = [scene] {
      RenderSetPassMask(1 << scene);
      PlaceAt({0, 0, -10});
      RenderDrawModelById(0);
    };
    // The other scene goes first, while the picture is still black: a draw that strays into it
    // would show. The mirrored scene, 3, wraps to the main scene, 0.
    DrawFrame(queue, (scene + 1) % kSceneAlpha);
    EXPECT_EQ(Pixel(kCenterX, kCenterY), kBlack) << "the scene after " << scene;
    DrawFrame(queue, scene);
    EXPECT_EQ(Pixel(kCenterX, kCenterY) & 0xFFFFFF, kBlue & 0xFFFFFF) << "scene " << scene;
  }
}

TEST_F(ScenePassTest, NearModelsHideFarOnesAndBlendedOnesShowThem) {
  constexpr uint32_t kMix = kMaterialBlended | 4 << kMaterialSourceShift | 5 << kMaterialDestinationShift;
  enum { kRedModel, kGreenModel, kGlassModel };
  const SquareBank bank(0, {{{1, 0, 0, 1}}, {{0, 1, 0, 1}}, {{0, 0, 1, 0.5f}, kMix}});
  const auto drawAt = [](int32_t id, const Vec3& position) {
    PlaceAt(position);
    RenderDrawModelDescById(id);
  };
  // The glass is queued first although it has to be drawn last.
  DrawFrame([&drawAt] {
    drawAt(kGlassModel, {0.5f, 0, -9});
    drawAt(kGreenModel, {0, 0, -10});
    drawAt(kRedModel, {1, 0, -11});
    drawAt(kRedModel, {0, 0, 20});  // behind the camera
  });
  // Turns an x at a distance of 10 into a pixel. There green spans -1 to 1, the nearer glass about
  // -0.56 to 1.67, and red about 0 to 1.82, so the four samples meet green, glass on green, glass
  // on red, and red alone.
  const auto pixelAt = [this](float x) { return Pixel(kCenterX + int(x * kCenterY / 10), kCenterY) & 0xFFFFFF; };
  EXPECT_EQ(pixelAt(-0.9f), 0x00FF00u);
  EXPECT_EQ(pixelAt(0.5f), 0x007F80u);
  EXPECT_EQ(pixelAt(1.3f), 0x7F0080u);
  EXPECT_EQ(pixelAt(1.75f), 0xFF0000u);
  // The reset moves the counters to the last frame. The square behind the camera isn't among the
  // three, and each of those has two triangles.
  RenderQueueReset();
  EXPECT_EQ(RenderQueueLastFrame().queued, 3u);
  EXPECT_EQ(RenderQueueLastFrame().drawn.triangles, 6u);
}

/// What RenderDrawQueuedScene promises, said in the plainest way.
struct OrderedDraw {
  int number, layer;
  bool blended;
  float depth;
};
// Keys are distances, so walking forward gives nearest first. Equal keys keep the order of
// insertion, and walking backward reverses them: two blended draws 0 and 1 of one depth come out
// as 1, 0, just as reversing the sorted list does.
std::vector<int> ExpectedOrder(const std::vector<OrderedDraw>& draws) {
  std::vector<int> order;
  for (int layer = 0; layer < kDrawLayerCount; ++layer) {
    for (const bool blended : {false, true}) {
      std::multimap<float, int> byDistance;
      for (const OrderedDraw& draw : draws) {
        if (draw.layer == layer && draw.blended == blended) byDistance.emplace(-draw.depth, draw.number);
      }
      if (blended) {
        for (auto it = byDistance.rbegin(); it != byDistance.rend(); ++it) order.push_back(it->second);
      } else {
        for (const auto& [distance, number] : byDistance) order.push_back(number);
      }
    }
  }
  return order;
}

TEST_F(ScenePassTest, DrawsByLayerAndDepth) {
  std::mt19937 random(1);
  std::vector<OrderedDraw> draws;
  for (int i = 0; i < 1000; ++i) {
    draws.push_back({i, int(random() % kDrawLayerCount), random() % 2 == 0, -float(random() % 100000)});
  }
  std::vector<int> order;
  for (const int scene : {kSceneMain, kSceneSky, kSceneFlares, kSceneMirrored}) {
    order.clear();
    DrawFrame(
        [&draws, &order, scene] {
          RenderSetPassMask(1 << scene);
          for (const OrderedDraw& draw : draws) {
            RenderSetDrawLayer(draw.layer);
            // The callbacks run after this loop has ended, so they refer to elements of draws,
            // which outlives the frame.
            RenderQueueDrawCustom({[&order, &draw] { order.push_back(draw.number); }, draw.blended, draw.depth});
          }
        },
        scene);
    EXPECT_EQ(order, ExpectedOrder(draws)) << "scene " << scene;
  }
}

TEST_F(ScenePassTest, GlassHidesNothingThatIsDrawnLater) {
  constexpr uint32_t kMix = kMaterialBlended | 4 << kMaterialSourceShift | 5 << kMaterialDestinationShift;
  const SquareBank bank(0, {{{0, 0, 1, 0.5f}, kMix}, {{1, 0, 0, 1}}});
  DrawFrame([] {
    for (const int model : {0, 1}) {
      // The glass, in layer 0, is drawn before the red square behind it. It writes no depth, so
      // the red one passes the depth test and covers it.
      RenderSetDrawLayer(model);
      PlaceAt({0, 0, -9.f - float(model)});
      RenderDrawModelById(model);
    }
  });
  EXPECT_EQ(Pixel(kCenterX, kCenterY) & 0xFFFFFF, kRed & 0xFFFFFF);
  EXPECT_EQ(Pixel(kCenterX + 38, kCenterY) & 0xFFFFFF, 0x000080u) << "it is nearer, and so it looks larger";
}

TEST_F(ScenePassTest, LargeModelsReachIntoThePictureFromOutside) {
  const SquareBank bank(0, {{{1, 0, 0, 1}}});
  DrawFrame([] {
    PlaceAt({25, 0, -10});
    // The center, at 25, is out of sight, but scaling brings the left edge to 15. A test with the
    // unscaled radius would drop the model.
    GfxScale({10, 10, 10});
    RenderDrawModelById(0);
  });
  EXPECT_EQ(Pixel(kScreenWidth - 10, kCenterY) & 0xFFFFFF, kRed & 0xFFFFFF);
}

TEST_F(ScenePassTest, FadedModelsHideWhatIsBlendedBehindThem) {
  // An added blue light would turn red into magenta wherever it got through.
  constexpr uint32_t kAdds = kMaterialBlended | 1 << kMaterialSourceShift | 1 << kMaterialDestinationShift;
  enum { kListed, kUnlisted, kLight };
  const SquareBank bank(0, {{{1, 0, 0, 1}}, {{1, 0, 0, 1}}, {{0, 0, 1, 1}, kAdds}});
  GfxDeleteLists(ResourceGetEntry(kUnlisted)->opaqueLists[0], 2);
  for (const int32_t faded : {kListed, kUnlisted}) {
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame([faded] {
      PlaceAt({0, 0, -10});
      RenderDrawModelDescById(kLight);
      PlaceAt({0, 0, -9});
      // Writes depth before the blended pass runs, so the light behind it fails the depth test.
      RenderDrawModelByIdAlpha(faded, true, 0.5f);
    });
    EXPECT_EQ(Pixel(kCenterX, kCenterY) & 0xFFFFFF, kRed & 0xFFFFFF) << faded;
  }
}

TEST_F(ScenePassTest, MixedModelsLieBetweenTheirTwo) {
  const SquareBank bank(0, {{{1, 1, 1, 1}}, {{1, 1, 1, 1}}});
  // Shows the weights as a color: constant 48 still holds 0.75 and 0.25 after the frame, and these
  // give 0xBF and 0x40.
  const uint32_t program = PassProgramCreate(
      "float4 mixture : register(c48); void main(inout float4 at : POSITION, out float4 color : COLOR0) "
      "{ color = float4(mixture.xyz, 1); }",
      kGfxVertexProgram);
  DrawFrame([] {
    const s32 ids[] = {0, 1};
    PlaceAt({0, 0, -10});
    RenderDrawDisplayObject(ids, 0.25f);
  });
  // State left over from the frame mustn't keep the quad from covering the picture.
  for (const uint32_t capability : {kGfxDepthTest, kGfxBlend, kGfxCullFace}) GfxDisable(capability);
  GfxEnable(kGfxVertexProgram);
  GfxBindProgram(kGfxVertexProgram, program);
  DrawQuad({});
  EXPECT_EQ(Pixel() & 0xFFFFFF, 0xBF4000u) << "three quarters of the first and one of the second";
}

/// Programs place each one by its own matrix.
TEST_F(ScenePassTest, ModelsThatAreDrawnTogetherKeepTheirPlaces) {
  const SquareBank bank(0, {{{1, 0, 0, 1}}});
  // The instance number is used directly as a row, with three rows to a matrix, and the w of the
  // first two rows is the place in x and y. An x of -5 becomes -0.5, a quarter of the screen's
  // width left of the center.
  const uint32_t program = PassProgramCreate(R"(
float4 matrices[24] : register(c24);
void main(float3 position : POSITION0, float instance : BLENDINDICES0, out float4 place : POSITION,
          out float4 color : COLOR0) {
  int row = int(instance);
  place = float4(position.xy * 0.1 + float2(matrices[row].w, matrices[row + 1].w) / 10, 0, 1);
  color = float4(1, 0, 0, 1);
})",
                                             kGfxVertexProgram);
  GfxBindProgram(kGfxVertexProgram, program);
  GfxEnable(kGfxVertexProgram);
  ModelDrawSetProgramOverride("");
  DrawFrame([] {
    for (const float x : {-5.f, 0.f, 5.f}) {
      PlaceAt({x, 0, -10});
      RenderDrawModelDescById(0);
    }
  });
  ModelDrawSetProgramOverride(nullptr);
  for (const int x : {-kCenterX / 2, 0, kCenterX / 2}) {
    EXPECT_EQ(Pixel(kCenterX + x, kCenterY) & 0xFFFFFF, kRed & 0xFFFFFF) << x;
  }
}

TEST_F(ScenePassTest, EachDrawHasTheLightsThatWereSelectedForIt) {
  for (const int light : {1, 2}) {
    // The red part serves as a label: 1 or 2 tells which light was applied.
    LightGetParams(light) = {.type = kDirectionalLight, .direction = {0, 1, 0}, .diffuse = {float(light), 0, 0, 1}};
  }
  std::vector<float> lights;
  DrawFrame([&lights] {
    // Falling depths make nearest first the same as the order of queueing. The repeated 2 covers
    // the case where the lights aren't applied again.
    float depth = 0;
    for (const int light : {1, 2, 2, 1}) {
      LightSelect(light);
      RenderQueueDrawCustom({[&] { lights.push_back(attribState.lighting.lights[0].diffuse.x); }, false, --depth});
    }
  });
  EXPECT_THAT(lights, testing::ElementsAre(1, 2, 2, 1));
}

TEST_F(ScenePassTest, CallbacksBelongToOneRequest) {
  const SquareBank bank(0, {{{1, 0, 0, 1}}});
  std::string calls;
  const auto setCallbacks = [&calls](char before, char after) {
    RenderSetPreDrawCallback([&calls, before] { calls += before; });
    RenderSetPostDrawCallback([&calls, after] { calls += after; });
  };
  DrawFrame([&] {
    PlaceAt({0, 0, -10});
    setCallbacks('a', 'b');
    RenderDrawModelDescById(0);
    RenderDrawModelDescById(0);
    setCallbacks('c', 'd');
    // Nothing is drawn, but the request still uses up c and d, so the next model goes without
    // callbacks.
    RenderDrawModelById(kNoResource);
    RenderDrawModelDescById(0);
  });
  EXPECT_EQ(calls, "abab");  // in the passes of opaque and of blended groups
}

}  // namespace
}  // namespace title
