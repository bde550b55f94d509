/*
 * Checks how particles grow, change color, bounce, wait, slow down and play their pictures. Most
 * tests use Moving, which calls ParticleSetup and ParticleMove on a particle of its own, without
 * the pool, and compare it at chosen ages with numbers worked out by hand. A particle can't go
 * back, so a test must ask for its ages in rising order. Some kinds are read from a record first,
 * which tests that reading too.
 */
#include <array>
#include <bit>

#include <gmock/gmock.h>

#include "title/engine/effects/effect_table.h"
#include "title/engine/effects/particle_styles.h"
#include "title/engine/math/random.h"

namespace title {
namespace {

/// A particle of a kind of its own, moved as effects move it.
class Moving {
 public:
  // The particle points at kind_, so a Moving must not be copied: the copy would still use the
  // first one's kind. Kind and scale are set before ParticleSetup, which needs them.
  explicit Moving(const EffectKindParams& kind, const Vec3& velocity = {}, const Vec2& scale = {1, 1}) : kind_(kind) {
    particle_ = {.kind = &kind_, .scale = scale};
    ParticleSetup(particle_, kind_, {}, velocity, 1);
  }

  /// As it is at an age of so many frames.
  const ParticleRecord& At(float age) {
    // The life falls before the move, as ParticleMove expects. An age already behind, such as
    // -1000, leaves the particle as it is.
    while (particle_.Age() < age) {
      --particle_.life;
      ParticleMove(particle_, 1);
    }
    return particle_;
  }

 private:
  const EffectKindParams kind_;
  ParticleRecord particle_{};
};

constexpr ParticleGrowth kGrowth{
    .size = 2, .alpha = 100, .ends = {10, 20, 30}, .sizeRates = {1, 0, 0.5f}, .alphaRates = {10, 0, -20}};
constexpr ParticleColors kColors{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}, {10, 30}};

struct GrowthCase {
  const char* name;
  decltype(EffectKindParams::style) style;
  int atBirth;  ///< frames in which it grows before its age is above 0
};
class ParticleGrowthTest : public testing::TestWithParam<GrowthCase> {};

TEST_P(ParticleGrowthTest, ChangesInThreeStretches) {
  Moving particle({.lifetime = 99, .growth = kGrowth, .pictures = {0, 1}, .style = GetParam().style});
  const float early = float(GetParam().atBirth);
  // Size 2 grows by 1 a frame to 7 at age 5 and 12 at age 10, rests until 20, then gains 0.5 in
  // each of 10 frames, up to 17. Alpha goes from 100 to 200 and back to 0.
  EXPECT_EQ(particle.At(5).size, 7 + early);
  EXPECT_EQ(particle.At(5).alpha, 150 + 10 * early);
  EXPECT_EQ(particle.At(20).size, 12 + early);
  EXPECT_EQ(particle.At(20).alpha, 200 + 10 * early);
  EXPECT_EQ(particle.At(40).size, 17 + early);
  EXPECT_EQ(particle.At(40).alpha, std::max(0.f, 10 * early)) << "it never is below 0";
}

INSTANTIATE_TEST_SUITE_P(Styles, ParticleGrowthTest,
                         testing::Values(GrowthCase{"Smoke", SmokeParams{}, 0}, GrowthCase{"Strips", StripParams{}, 1},
                                         GrowthCase{"Sprites", SpriteParams{}, 1},
                                         GrowthCase{"Sparks", SparkParams{}, 0},
                                         GrowthCase{"Shapes", ShapeParams{}, 1}),
                         [](const auto& info) { return info.param.name; });

TEST(ParticleTest, HaveTheColorsOfTheirTimes) {
  Moving particle({.lifetime = 99, .style = ShapeParams{.colors = kColors, .birthColor = {0, 0, 0.5f}}});
  const auto color = [&particle](float age) {
    const Vec3& at = particle.At(age).color;
    return std::array<float, 3>{at.x, at.y, at.z};
  };
  using Color = std::array<float, 3>;
  // The birth color lasts until the first move, at age 0, which takes the color from the ramp
  // alone.
  EXPECT_EQ(color(-1), (Color{1, 0, 0.5f}));
  EXPECT_EQ(color(0), (Color{1, 0, 0}));
  EXPECT_EQ(color(5), (Color{0.5f, 0.5f, 0}));
  EXPECT_EQ(color(10), (Color{0, 1, 0}));
  EXPECT_EQ(color(25), (Color{0, 0.25f, 0.75f}));
  EXPECT_EQ(color(50), (Color{0, 0, 1}));
}

TEST(ParticleTest, SparksFallAndBounceLowerEachTime) {
  Moving spark({.lifetime = 999, .style = SparkParams{.falls = true, .bounce = 0.5f}}, {0, 0.2f, 0});
  std::vector<float> heights;
  float highest = 0;
  for (float age = 1; age < 600 && heights.size() < 3; ++age) {
    const ParticleRecord& particle = spark.At(age);
    EXPECT_GE(particle.position.y, 0);
    if (particle.velocity.y > 0) highest = std::max(highest, +particle.position.y);
    // A height is taken once per flight, when the spark has stopped rising; the exchange clears it
    // for the next one.
    if (particle.velocity.y <= 0 && highest) heights.push_back(std::exchange(highest, 0));
  }
  ASSERT_EQ(heights.size(), 3u);
  EXPECT_NEAR(heights[0], 0.2f * 0.2f * 3600 / (2 * 9.81f), 0.2f) << "as a stone thrown with 12 m/s";
  // Half the speed gives a quarter of the height: about 7.3, 1.8 and 0.5 metres.
  for (int i = 0; i < 2; ++i) EXPECT_NEAR(heights[i + 1], heights[i] / 4, 0.15f);
}

TEST(ParticleTest, SparksWaitForTheirStart) {
  // The seed is fixed, since a random delay may also come out as 0.
  RandSeed(12345);
  Moving spark({.lifetime = 50, .style = SparkParams{.longestDelay = 100}}, {1, 0, 0});
  const float delay = -1 - spark.At(-1000).Age();
  EXPECT_GT(delay, 0);
  EXPECT_EQ(delay, std::trunc(delay));
  EXPECT_EQ(spark.At(0).position.x, 0);
  EXPECT_EQ(spark.At(4).position.x, 4);
}

TEST(ParticleTest, ShapesLoseTheirSpeedBySeconds) {
  constexpr uint32_t kHasDrag = 0x2;
  constexpr size_t kShapes = 4;
  const EffectKindRecord record{.flags = kHasDrag, .lifetime = 99, .drag = 3};
  Moving piece(EffectKindRead(record, kShapes), {1, 0, 0});
  EXPECT_NEAR(piece.At(60).velocity.x, 0.05f, 0.01f);
}

TEST(ParticleTest, SmokeKeepsItsSpacing) {
  EffectKindRecord record;
  EffectKindWrite({.style = SmokeParams{.spacing = 0.5f}}, record);
  constexpr int kLaterSpacing = 3;
  // Another number goes into others[3], and the spacing must still come back as written.
  record.others[kLaterSpacing] = std::bit_cast<uint32_t>(9.f);
  EXPECT_EQ(std::get<SmokeParams>(EffectKindRead(record, 0).style).spacing, 0.5f);
}

TEST(ParticleTest, ShapesPlayTheirPictures) {
  Moving ordered({.lifetime = 99, .pictures = {0, 8}, .style = ShapeParams{.pictureRate = 0.5f}});
  // At half a picture by frame, age 7 gives 3.5 and so picture 3; age 20 gives 10, which wraps
  // around 8 to 2.
  EXPECT_EQ(ordered.At(7).picture, 3);
  EXPECT_EQ(ordered.At(20).picture, 2);
  for (int i = 0; i < 20; ++i) {
    Moving later({.lifetime = 99,
                  .pictures = {0, 8},
                  .style = ShapeParams{.pictureRate = 1, .pictures = ShapeParams::kRandomStart}});
    const ParticleRecord& particle = later.At(-1000);
    EXPECT_EQ(particle.Age(), float(particle.picture) - 1) << "it is as old as its picture";
  }
}

TEST(ParticleTest, ShapesWithoutSpeedStandUpright) {
  Moving still({.lifetime = 99, .style = ShapeParams{.height = 3}}, {}, {2, 5});
  const ParticleRecord& particle = still.At(10);
  EXPECT_EQ(particle.velocity, (Vec3{0, 1, 0}));
  EXPECT_EQ(particle.position, (Vec3{}));
  EXPECT_EQ(particle.size, 2);
  EXPECT_EQ(particle.height, 15);

  Moving narrow({.lifetime = 99, .style = ShapeParams{.height = 3}}, {}, {0, 5});
  // A width of 0 must not take the height with it: 3 * 5 stays 15.
  EXPECT_EQ(narrow.At(10).height, 15);
}

}  // namespace
}  // namespace title
