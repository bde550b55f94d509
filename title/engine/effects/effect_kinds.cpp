// What each kind of effect looks like. Lengths are in metres, times in frames.
#include <algorithm>
#include <array>

#include "title/engine/effects/effect_pictures.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/effect_table.h"

namespace title {
namespace {

constexpr Vec3 Grey(float light) { return {light, light, light}; }
// Three equal colors, so the two times don't matter: the particle has this color at whatever age.
constexpr ParticleColors Always(const Vec3& color) { return {{color, color, color}, {1, 2}}; }
constexpr float kFirstFrame = 1;  ///< the emission time of effects that their owners feed

/// What burns, from its hottest to its coldest light.
struct Heat {
  Vec3 white, bright, dark;
};
constexpr Vec3 kGlowing{2.5f, 1.5f, 0.8f};
// Flash, Ring, Sparks and others take a Heat, so a change here recolors many kinds at once, and
// that of kFire also the torch, the wreck and the muzzle fire.
constexpr Heat kFire{{1, 0.9f, 0.7f}, {1, 0.5f, 0.15f}, {0.8f, 0.15f, 0.05f}};
constexpr Heat kPlasma{{0.85f, 1, 1}, {0.3f, 0.75f, 1}, {0.2f, 0.25f, 0.9f}};
constexpr Heat kMine{{1, 0.8f, 1}, {0.75f, 0.1f, 0.9f}, {0.35f, 0, 0.6f}};

// What follows an aircraft.

EffectKindParams Exhaust() {
  // Growth has three phases, here ending at frames 4, 8 and 11, each with its own change per
  // frame. Alpha runs 85 - 4 * 4 - 4 * 8 - 3 * 11 = 4, so the particle has nearly vanished when
  // its lifetime is over. Whoever changes the lifetime has to change the ends and rates with it.
  // Height starts like size and shrinks at the same rates, which keeps the picture square.
  return {.lifetime = 11,
          .growth = {.size = 3.2f,
                     .alpha = 85,
                     .ends = {4, 8, 11},
                     .sizeRates = {-0.05f, -0.1f, -0.1f},
                     .alphaRates = {-4, -8, -11}},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .style = ShapeParams{.colors = {{{0.7f, 0.8f, 1}, {1, 0.55f, 0.25f}, {0.9f, 0.2f, 0.1f}}, {3, 10}},
                               .height = 3.2f,
                               .heightRates = {-0.05f, -0.1f, -0.1f}}};
}

/// Hangs at the wings in level flight.
EffectKindParams WingMist() {
  // Size and height double from 0.5 to 1 in six frames, while alpha sinks from 14 to 14 - 2 * 2 -
  // 2 * 4 = 2. It is faint from the start, and so can appear without a fade.
  return {.lifetime = 6,
          .growth = {.size = 0.5f,
                     .alpha = 14,
                     .ends = {2, 4, 6},
                     .sizeRates = {0.05f, 0.1f, 0.1f},
                     .alphaRates = {0, -2, -4}},
          .pictures = kSmokeImage,
          .hasRandomSize = true,
          .hasRandomAngle = true,
          .style = ShapeParams{.colors = Always(Grey(1)), .height = 0.5f, .heightRates = {0.05f, 0.1f, 0.1f}}};
}

EffectKindParams MuzzleFire() {
  // Each phase lasts one frame. Alpha is still 230 - 20 - 60 - 80 = 70 when the lifetime ends, so
  // it goes out abruptly.
  return {.lifetime = 3,
          .growth = {.size = 1.5f,
                     .alpha = 230,
                     .ends = {1, 2, 3},
                     .sizeRates = {0.3f, -0.4f, -0.5f},
                     .alphaRates = {-20, -60, -80}},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .hasRandomAngle = true,
          .style = ShapeParams{.colors = {{kFire.white, kFire.bright, kFire.dark}, {1, 3}}, .height = 1.5f}};
}

/// Hot air behind an engine.
EffectKindParams Haze() {
  // Bends what lies behind it instead of adding light. Alpha falls to 150 - 4 * 6 - 8 * 14 = 14 by
  // the end, while size grows from 1.2 to 3. The corner reach bounds how far the waves shift the
  // texture coordinates, as small as 0.012 here.
  return {.lifetime = 16,
          .emissionTime = kFirstFrame,
          .growth = {.size = 1.2f,
                     .alpha = 150,
                     .ends = {4, 8, 16},
                     .sizeRates = {0.15f, 0.1f, 0.1f},
                     .alphaRates = {0, -6, -14}},
          .pictures = kWavesImage,
          .drawFlags = kGeomStreamRefracts,
          .nearFade = 6,
          .hasRandomAngle = true,
          .style = SpriteParams{.isWave = true, .waveSpeed = 0.25f, .cornerReach = 0.012f}};
}

constexpr Vec3 kRed{1, 0.25f, 0.2f}, kGreen{0.3f, 1, 0.45f}, kWhite{1, 1, 1};

/// Shines for one frame, so that it stays at its place on the aircraft.
EffectKindParams Light(const Vec3& color, float size, float alpha, bool isInViewSpace = false) {
  // Needs no phases, since it is gone after one frame. Its owner has to feed it in each frame that
  // it should shine. As it is no ribbon, its particles are drawn as separate billboards; otherwise
  // a strip would join the lights to one another.
  return {.lifetime = 1,
          .emissionTime = kFirstFrame,
          .growth = {.size = size, .alpha = alpha},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .isInViewSpace = isInViewSpace,
          .style = StripParams{.colors = {color, color}, .isRibbon = false}};
}

// The parts of a blast.

EffectKindParams Flash(const Heat& heat) {
  // Keeps full alpha for three frames, then loses 3 * 40 + 4 * 34 = 256, one more than it has, so
  // nothing is left at frame 10. Size goes from 14 to 42 meanwhile, and height with it.
  return {.lifetime = 10,
          .growth = {.size = 14, .alpha = 255, .ends = {3, 6, 10}, .sizeRates = {6, 2, 1}, .alphaRates = {0, -40, -34}},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .hasRandomAngle = true,
          .style = ShapeParams{
              .colors = {{heat.white, heat.white, heat.bright}, {4, 10}}, .height = 14, .heightRates = {6, 2, 1}}};
}

EffectKindParams Fireball(float size, float lifetime) {
  // The phases take 0.2, 0.5 and 0.3 of the lifetime, so size grows by 0.6 + 0.5 + 0.15 = 1.25
  // times itself, to 2.25 times what it was, however long it lives.
  const float growth = size / lifetime;
  // No rates are given for alpha: the pictures show how the fire burns out. They are spread over
  // one frame more than the lifetime, so that the index stays below their count. At age 50 of 50
  // it is 50/51 of the count. An index equal to the count would draw nothing.
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 255,
                     .ends = {lifetime * 0.2f, lifetime * 0.7f, lifetime},
                     .sizeRates = {3 * growth, growth, growth / 2}},
          .pictures = kFireImages,
          .nearFade = 40,
          .isSorted = true,
          .isGated = true,
          .hasRandomSize = true,
          .hasRandomAngle = true,
          .style = ShapeParams{.colors = Always(Grey(1)),
                               .height = size,
                               .heightRates = {3 * growth, growth, growth / 2},
                               .spin = 0.004f,
                               .drag = 3,
                               .pictureRate = float(kFireImages.count) / (lifetime + 1)}};
}

EffectKindParams Ring(const Heat& heat) {
  // Spreads from 4 to 4 + 8 * 4 + 6 * 2.5 + 8 * 1.5 = 63 and thins out on the way: 170 - 6 * 8 - 8
  // * 15 = 2 remains of its alpha. Height must have the same rates as size, or the ring becomes an
  // oval.
  return {.lifetime = 22,
          .growth =
              {.size = 4, .alpha = 170, .ends = {8, 14, 22}, .sizeRates = {4, 2.5f, 1.5f}, .alphaRates = {0, -8, -15}},
          .pictures = kRingImage,
          .drawFlags = kGeomStreamAdds,
          .style = ShapeParams{
              .colors = {{heat.white, heat.bright, heat.dark}, {8, 22}}, .height = 4, .heightRates = {4, 2.5f, 1.5f}}};
}

/// Lines of light, `size` to each side.
EffectKindParams Sparks(const Heat& heat, float size, float lifetime) {
  // The last phase is 0.3 of the lifetime, and the rate divides 255 by just that, so alpha reaches
  // zero at the end for any lifetime. With 45 frames it loses about 18.9 in each of the last 13.5.
  // The lifetime must not be zero. A line is 16 sizes long before the particle's own scale, 3.2
  // for a size of 0.2.
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 255,
                     .ends = {lifetime * 0.4f, lifetime * 0.7f, lifetime},
                     .alphaRates = {0, 0, -255 / (0.3f * lifetime)}},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .style = SparkParams{
              .colors = {heat.white, heat.bright}, .longestDelay = 4, .falls = true, .segmentLength = 16 * size}};
}

/// Pieces that fly out in a bow, each with a tail.
EffectKindParams BurningPieces(const Heat& heat, float size, float lifetime) {
  // Shrinks to 1 - 0.3 * 0.5 - 0.4 = 0.45 of its size. Alpha loses 2 per frame in the second phase
  // and 200 in the last: with 50 frames 255 - 30 - 200 = 25 is left. The limit caps the quads
  // drawn for one effect, and those beyond it are left out.
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 255,
                     .ends = {lifetime * 0.3f, lifetime * 0.6f, lifetime},
                     .sizeRates = {0, -0.5f * size / lifetime, -size / lifetime},
                     .alphaRates = {0, -2, -500 / lifetime}},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .limit = 400,
          .style = SparkParams{.colors = {heat.bright, heat.dark}, .falls = true}};
}

/// What burning pieces leave behind them.
EffectKindParams BurningTrail(float size, float lifetime) {
  // Equal rates in all phases bring it to three times its size. The last phase takes 200 from
  // alpha and the one before 1 per frame, so 30 - 0.3 * lifetime is left: 6 after 80 frames. From
  // 100 frames on it would vanish before its time.
  const float growth = 2 * size / lifetime;
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 230,
                     .ends = {lifetime * 0.2f, lifetime * 0.5f, lifetime},
                     .sizeRates = {growth, growth, growth},
                     .alphaRates = {0, -1, -400 / lifetime}},
          .pictures = kSmokeImage,
          .nearFade = 12,
          .hasRandomSize = true,
          .style = SmokeParams{
              .colors = {{{2, 0.7f, 0.15f}, {0.6f, 0.2f, 0.08f}, Grey(0.16f)}, {lifetime * 0.12f, lifetime * 0.3f}},
              .lowestFactor = 0.6f,
              .highestFactor = 1.6f,
              .fadeRate = 3,
              .spacing = 0.45f,
              .turnBetween = 1.3f}};
}

/// For effects that trail several pieces at once.
EffectKindParams BurningPuffs(float size, float lifetime) {
  // Has ShapeParams and not SmokeParams, as smoke fills the gaps between successive particles, and
  // would draw bridges from one piece to another where several feed the same effect. It fades like
  // BurningTrail but only doubles in size, and gets a random angle, as single puffs would
  // otherwise look alike.
  const float growth = size / lifetime;
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 230,
                     .ends = {lifetime * 0.2f, lifetime * 0.5f, lifetime},
                     .sizeRates = {growth, growth, growth},
                     .alphaRates = {0, -1, -400 / lifetime}},
          .pictures = kSmokeImage,
          .nearFade = 12,
          .hasRandomSize = true,
          .hasRandomAngle = true,
          .style = ShapeParams{
              .colors = {{{3, 1.6f, 0.5f}, {0.6f, 0.2f, 0.08f}, Grey(0.16f)}, {lifetime * 0.12f, lifetime * 0.3f}},
              .height = size,
              .heightRates = {growth, growth, growth}}};
}

/// From the color that it comes out with to the one that it keeps.
EffectKindParams SmokeTrail(float size, float lifetime, float alpha, const Vec3& first, const Vec3& color) {
  // Size grows to 1 + 2.5 * (0.4 + 0.3 + 0.25) = 3.375 times the first, fastest at the start.
  // Alpha loses 0.3 of itself in the second phase and 0.5 * 1.4 = 0.7 in the third, so it ends at
  // zero for any values: 170 - 51 - 119 with a lifetime of 100.
  const float growth = 2.5f * size / lifetime;
  // The relief picture and the two flags belong together, as normals are written only for keys
  // that ask for them. A size of exactly 1 still counts as thin.
  const bool hasRelief = size > 1;  // nobody sees that of thinner ones
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = alpha,
                     .ends = {lifetime * 0.2f, lifetime * 0.5f, lifetime},
                     .sizeRates = {2 * growth, growth, growth / 2},
                     .alphaRates = {0, -alpha / lifetime, -alpha * 1.4f / lifetime}},
          .pictures = kSmokeImage,
          .secondPictures = hasRelief ? kSmokeReliefImage : EffectImages{},
          .drawFlags = hasRelief ? kGeomStreamNormals | kGeomStreamTangents : 0u,
          .nearFade = 45,
          .hasRandomSize = true,
          .style = SmokeParams{.colors = {{first, color, color}, {5, lifetime}},
                               .lowestFactor = 0.7f,
                               .highestFactor = 1.4f,
                               .fadeRate = 3,
                               .spacing = 0.5f,
                               .turnBetween = 1.3f}};
}

EffectKindParams PlasmaTrail() {
  // Narrows instead of spreading, from 1.4 to 1.4 - 0.08 - 0.24 - 0.6 = 0.48. Alpha is down to 120
  // - 24 - 80 = 16 at its end.
  return {.lifetime = 40,
          .growth = {.size = 1.4f,
                     .alpha = 120,
                     .ends = {8, 20, 40},
                     .sizeRates = {-0.01f, -0.02f, -0.03f},
                     .alphaRates = {0, -2, -4}},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .style = SmokeParams{
              .colors = {{kPlasma.white, kPlasma.bright, kPlasma.dark}, {6, 40}}, .fadeRate = 6, .spacing = 0.4f}};
}

// Hits. They stop when the bundle they belong to holds.

EffectKindParams HitSparks(const Heat& heat) {
  // Takes over the fade and the fall from Sparks. These are small and short-lived: with size 0.08
  // the lines are 1.28 long before scaling.
  EffectKindParams sparks = Sparks(heat, 0.08f, 16);
  sparks.isGated = true;
  return sparks;
}

// Alpha is 255 - 60 - 140 = 55 after four frames, and the 80 of the last one take it below zero.
// Particles without alpha aren't drawn, so that does no harm.
EffectKindParams HitFlash(const Heat& heat) {
  return {
      .lifetime = 5,
      .growth =
          {.size = 2.4f, .alpha = 255, .ends = {2, 4, 5}, .sizeRates = {0.8f, 0.2f, 0}, .alphaRates = {-30, -70, -80}},
      .pictures = kGlowImage,
      .drawFlags = kGeomStreamAdds,
      .isGated = true,
      .hasRandomAngle = true,
      .style = ShapeParams{
          .colors = {{heat.white, heat.bright, heat.dark}, {2, 5}}, .height = 2.4f, .heightRates = {0.8f, 0.2f, 0}}};
}

/// Pieces of stone, small and dark, that fall down.
EffectKindParams HitChips(const Vec3& color, float size) {
  // Only the lifetime, growth and picture of Sparks remain. The heat passed here has no effect, as
  // the new style replaces the old one with its colors; that is also why falling has to be set
  // again.
  EffectKindParams chips = Sparks(kFire, size, 34);
  // Added light can only brighten, so dark stones would be invisible with the flag that Sparks
  // sets.
  chips.drawFlags = 0;
  chips.isGated = true;
  chips.style = ShapeParams{.colors = Always(color), .height = size, .falls = true};
  return chips;
}

EffectKindParams Puff(float size, float lifetime, const Vec3& color) {
  // Swells to 1 + 1.2 + 0.6 + 0.4 = 3.2 times its size, mostly in the beginning. Since the rates
  // are divided by the lifetime, alpha ends at 190 - 27 - 160 = 3 whether it lives for 36 frames
  // or 60.
  const float growth = size / lifetime;
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 190,
                     .ends = {lifetime * 0.3f, lifetime * 0.6f, lifetime},
                     .sizeRates = {4 * growth, 2 * growth, growth},
                     .alphaRates = {0, -90 / lifetime, -400 / lifetime}},
          .pictures = kSmokeImage,
          .nearFade = 12,
          .isGated = true,
          .hasRandomSize = true,
          .hasRandomAngle = true,
          .style = ShapeParams{.colors = Always(color),
                               .height = size,
                               .heightRates = {4 * growth, 2 * growth, growth},
                               .spin = 0.01f,
                               .drag = 2.4f}};
}

// What hangs over the scenery.

/// Gated kinds are fed slowly.
EffectKindParams Vapour(float size, float lifetime, float level, bool isGated = true) {
  // Fades in from nothing, holds, and fades out, so that no cloud pops up. A level of 0.22 gives
  // 56.1 at most: over 480 frames it is reached at frame 96, kept until 360 and back at zero at
  // the end. The factors 5 and 4 are one divided by the shares of the first and last phase, 0.2
  // and 0.25, and must change with them.
  const float alpha = 255 * level, growth = 0.6f * size / lifetime;
  // Half as high as wide, and height grows half as fast, so the cloud keeps its flat shape. The
  // fade before the camera starts at 1.5 sizes, 300 for a cloud of 200, so that flying into one
  // doesn't show its quad.
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 0,
                     .ends = {lifetime * 0.2f, lifetime * 0.75f, lifetime},
                     .sizeRates = {growth, growth, growth},
                     .alphaRates = {5 * alpha / lifetime, 0, -4 * alpha / lifetime}},
          .pictures = kCloudImages,
          .secondPictures = kCloudReliefImages,
          .drawFlags = kGeomStreamNormals | kGeomStreamTangents,
          .nearFade = 1.5f * size,
          .isSorted = true,
          .isGated = isGated,
          .hasRandomSize = true,
          .style = ShapeParams{
              .colors = Always(Grey(1)), .height = 0.5f * size, .heightRates = {growth / 2, growth / 2, growth / 2}}};
}

/// All of them come at once, and stay as they are.
EffectKindParams DistantClouds() {
  constexpr float kSize = 2200;
  EffectKindParams clouds = Vapour(kSize, 2600, 0.5f);
  clouds.startsOver = true;
  // Vapour begins with an alpha of zero, which would keep these invisible once the rates are gone.
  // 127 is what its level of 0.5 would have risen to.
  clouds.growth = {.size = kSize, .alpha = 127};
  // Height has its rates in the style, so replacing the growth doesn't stop it. Left alone, the
  // clouds would become taller at a constant width.
  std::ranges::fill(std::get<ShapeParams>(clouds.style).heightRates, 0.f);
  return clouds;
}

EffectKindParams Chimney() {
  // Widens from 9 to 9 + 18 + 22.5 + 30 = 79.5 while alpha goes 105 - 6 - 31.5 - 67.5 = 0. The
  // spacing of 6, against 0.5 for the trails, puts far fewer quads between its particles, which
  // suits a plume that becomes this wide.
  return {.lifetime = 300,
          .growth = {.size = 9,
                     .alpha = 105,
                     .ends = {60, 150, 300},
                     .sizeRates = {0.3f, 0.25f, 0.2f},
                     .alphaRates = {-0.1f, -0.35f, -0.45f}},
          .pictures = kSmokeImage,
          .secondPictures = kSmokeReliefImage,
          .drawFlags = kGeomStreamNormals | kGeomStreamTangents,
          .nearFade = 60,
          .isGated = true,
          .hasRandomSize = true,
          .style = SmokeParams{.colors = {{Grey(0.3f), Grey(0.45f), Grey(0.6f)}, {80, 300}},
                               .lowestFactor = 0.7f,
                               .highestFactor = 1.4f,
                               .spacing = 6,
                               .turnBetween = 1.3f}};
}

EffectKindParams Torch() {
  // A tall flame, 14 by 9 at first. It stretches for 12 frames and then draws in, to 11.2 by 6.1.
  // Alpha loses 16 * 2 + 22 * 4.5 = 131 of 130, so it is gone at frame 50.
  return {.lifetime = 50,
          .growth = {.size = 9,
                     .alpha = 130,
                     .ends = {12, 28, 50},
                     .sizeRates = {0.1f, -0.05f, -0.15f},
                     .alphaRates = {0, -2, -4.5f}},
          .pictures = kGlowImage,
          .drawFlags = kGeomStreamAdds,
          .isGated = true,
          .hasRandomSize = true,
          .hasRandomAngle = true,
          .style = ShapeParams{.colors = {{kFire.white, kFire.bright, kFire.dark}, {12, 50}},
                               .height = 14,
                               .heightRates = {0.2f, -0.05f, -0.2f}}};
}

/// Burns on where it lies.
EffectKindParams BurningWreck() {
  // Height rates and color times stay those of the torch, but the rates now run over longer
  // phases: 5 + 15 * 0.2 - 25 * 0.05 - 30 * 0.2 = 0.75. That is barely above zero, so a longer
  // life or a lower start needs new rates as well.
  EffectKindParams wreck = Torch();
  wreck.lifetime = 70;
  // A wreck has to go on burning, while gated kinds stop when what they belong to holds.
  wreck.isGated = false;
  wreck.growth = {
      .size = 3.5f, .alpha = 140, .ends = {15, 40, 70}, .sizeRates = {0.03f, 0, -0.04f}, .alphaRates = {0, -1.6f, -3}};
  std::get<ShapeParams>(wreck.style).height = 5;
  return wreck;
}

// Water.

/// Shoots up where nothing gives it a way, and falls back.
EffectKindParams Spray(float size, float height, float lifetime) {
  // Starts at a quarter of the height, so that it shoots up: with 40 it goes from 10 to 40 in the
  // first 0.3 of its life, to 43.6 at its peak, and sinks to 34. Drawn along its velocity, it
  // stands on its particle, and the foot stays on the water as it grows. Alpha ends at 12 after 60
  // frames.
  const float growth = size / lifetime;
  return {.lifetime = lifetime,
          .growth = {.size = size,
                     .alpha = 230,
                     .ends = {lifetime * 0.3f, lifetime * 0.6f, lifetime},
                     .sizeRates = {growth, growth, 2 * growth},
                     .alphaRates = {0, -1, -500 / lifetime}},
          .pictures = kSprayImage,
          .isGated = true,
          .hasRandomSize = true,
          .style = ShapeParams{
              .shape = ShapeParams::kAlongVelocity,
              .colors = Always({0.9f, 0.97f, 1}),
              .height = height / 4,
              .heightRates = {2.5f * height / lifetime, 0.3f * height / lifetime, -0.6f * height / lifetime},
              .falls = true,
              .drag = 0.6f}};
}

// Open mines.

/// Hangs there for as long as its owner wants, and pulses. Dark enough to be seen before clouds.
EffectKindParams MineField(const EffectImages& picture, float size, float alpha, const Vec3& color) {
  // Size gains 0.6 percent of its first value per frame while alpha loses 1 percent, until frame
  // 15; then both turn round. A size of 95 swells to about 103.6. The third phase has no length,
  // as the second one already ends with the lifetime, and then the effect starts over.
  constexpr float kPulse = 16, kGrowth = 0.006f;  // frames, in each of them
  const float growth = kGrowth * size, fading = 0.01f * alpha;
  return {.lifetime = 2 * kPulse,
          .startsOver = true,
          .growth = {.size = size,
                     .alpha = alpha,
                     .ends = {kPulse - 1, 2 * kPulse, 2 * kPulse},
                     .sizeRates = {growth, -growth, 0},
                     .alphaRates = {-fading, fading, 0}},
          .pictures = picture,
          .isGated = true,
          .style = ShapeParams{.colors = Always(color), .height = size, .heightRates = {growth, -growth, 0}}};
}

struct Row {
  EffectKind kind;
  EffectKindParams params;
};

// Rows may stand in any order, as each names its kind. If a kind is listed twice, the later row
// wins. Similar effects share a function and differ in size, lifetime and color, so a change to
// the function alters all rows that call it.
const Row kRows[] = {
    // Missiles, and what falls.
    {kEffectMissileSmoke, SmokeTrail(0.9f, 100, 170, kGlowing, Grey(0.95f))},
    {kEffectMissileSmokeInStage, SmokeTrail(1, 70, 120, kGlowing, {0.72f, 0.6f, 0.56f})},
    {kEffectPieceTrail, BurningTrail(1.8f, 22)},
    {kEffectCarriedTrail, SmokeTrail(1.2f, 50, 140, Grey(0.9f), Grey(0.9f))},
    {kEffectMuzzleFire, MuzzleFire()},
    {kEffectBurningTrail, BurningTrail(2.2f, 80)},
    {kEffectWreckFire, BurningWreck()},

    // What hangs over the scenery: clouds in the distance and near, flames, the smoke of chimneys, mist.
    {kEffectDistantClouds, DistantClouds()},
    {kEffectClouds, Vapour(200, 480, 0.22f)},
    {kEffectTorch, Torch()},
    {kEffectChimney, Chimney()},
    {kEffectMist, Vapour(50, 45, 0.05f, false)},

    // Aircraft.
    {kEffectExhaust, Exhaust()},
    {kEffectWingMist, WingMist()},
    // Its lights: towards the camera, around them by day, and in the dark.
    {kEffectRedLightInView, Light(kRed, 0.9f, 60, true)},
    {kEffectWhiteLightInView, Light(kWhite, 0.9f, 60, true)},
    {kEffectGreenLightInView, Light(kGreen, 0.9f, 60, true)},
    {kEffectRedLight, Light(kRed, 0.5f, 220)},
    {kEffectGreenLight, Light(kGreen, 0.5f, 220)},
    {kEffectWhiteLight, Light(kWhite, 0.5f, 220)},
    {kEffectRedNightLight, Light(kRed, 1.2f, 255)},
    {kEffectGreenNightLight, Light(kGreen, 1.2f, 255)},
    {kEffectWhiteNightLight, Light(kWhite, 1.2f, 255)},
    {kEffectHaze, Haze()},
    {kEffectWingTrail,
     {.lifetime = 36,
      .emissionTime = kFirstFrame,
      .growth = {.size = 0.4f,
                 .alpha = 120,
                 .ends = {12, 24, 36},
                 .sizeRates = {0.008f, 0.012f, 0.012f},
                 .alphaRates = {0, -3, -7}},
      .pictures = kBandImage,
      .style = StripParams{.colors = {Grey(1), Grey(1)}}}},

    // Blasts: what flies out, its trails, the flash, the fire, the wave.
    {kEffectBlastSparks, Sparks(kFire, 0.2f, 45)},
    {kEffectBlastPieces, BurningPieces(kFire, 2.2f, 50)},
    {kEffectBlastStreaks, Sparks(kFire, 0.3f, 24)},
    {kEffectBlastFlash, Flash(kFire)},
    {kEffectBlastFire, Fireball(11, 50)},
    {kEffectBlastRing, Ring(kFire)},
    {kEffectPieceSmoke, Puff(1.6f, 60, Grey(0.25f))},
    {kEffectPieceFire, BurningPuffs(1.8f, 44)},
    {kEffectLargeBlastFire, Fireball(22, 70)},
    {kEffectPlasmaSparks, Sparks(kPlasma, 0.2f, 40)},
    {kEffectPlasmaPieces, BurningPieces(kPlasma, 1.4f, 40)},
    {kEffectPlasmaFlash, Flash(kPlasma)},
    {kEffectPlasmaTrail, PlasmaTrail()},
    {kEffectPlasmaRing, Ring(kPlasma)},
    {kEffectGroundStreaks, Sparks(kFire, 0.15f, 30)},
    {kEffectGroundSparks, Sparks(kFire, 0.25f, 16)},
    {kEffectGroundPieces, BurningPieces(kFire, 1.2f, 36)},
    {kEffectSmallBlastFire, Fireball(6, 32)},
    {kEffectGroundSmoke, Puff(3, 50, Grey(0.3f))},
    {kEffectSpreadSparks, HitSparks(kFire)},

    // What is hit: metal, earth, what glows, rock, ice.
    {kEffectHitSparks, HitSparks(kFire)},
    {kEffectHitFlash, HitFlash(kFire)},
    {kEffectHitDust, Puff(2.5f, 36, {0.55f, 0.48f, 0.4f})},
    {kEffectHitPlasma, HitSparks(kPlasma)},
    {kEffectHitPlasmaFlash, HitFlash(kPlasma)},
    {kEffectHitSmoke, Puff(3, 50, Grey(0.3f))},
    {kEffectHitChips, HitChips({0.32f, 0.27f, 0.22f}, 0.35f)},
    {kEffectHitIceChips, HitChips({0.8f, 0.93f, 1}, 0.3f)},
    {kEffectHitFrost, Puff(2.2f, 44, {0.88f, 0.94f, 1})},

    // Water that is hit: the column, its drops, the foam around it.
    {kEffectWaterColumn, Spray(9, 40, 60)},
    {kEffectWaterDrops, Spray(4, 9, 50)},
    {kEffectWaterFoam,
     {.lifetime = 60,
      .growth =
          {.size = 14, .alpha = 170, .ends = {12, 25, 60}, .sizeRates = {2, 0.8f, 0.3f}, .alphaRates = {0, -2, -5}},
      .pictures = kRingImage,
      .isGated = true,
      .style = ShapeParams{.colors = Always(Grey(0.95f)), .height = 3, .heightRates = {0.4f, 0.15f, 0.05f}}}},

    // Open mines.
    {kEffectMineGlow, MineField(kGlowImage, 95, 200, kMine.dark)},
    {kEffectMineRing, MineField(kRingImage, 54, 235, kMine.bright)},
    {kEffectMineCore,
     {.lifetime = 16,
      .growth =
          {.size = 9, .alpha = 255, .ends = {4, 10, 16}, .sizeRates = {1, 0.3f, -0.6f}, .alphaRates = {0, -10, -32}},
      .pictures = kGlowImage,
      .drawFlags = kGeomStreamAdds,
      .isGated = true,
      .hasRandomSize = true,
      .style = ShapeParams{.colors = Always(kMine.white), .height = 9, .heightRates = {1, 0.3f, -0.6f}}}},
    {kEffectMineSparks,
     {.lifetime = 18,
      .growth = {.size = 1.6f, .alpha = 255, .ends = {3, 10, 18}, .alphaRates = {0, -12, -22}},
      .pictures = kGlowImage,
      .drawFlags = kGeomStreamAdds,
      .isGated = true,
      .hasRandomSize = true,
      .hasRandomAngle = true,
      .style = ShapeParams{.colors = Always(kMine.white), .height = 22, .spin = 0.05f}}},

    // Scenes: engines, hatches and fires; the smoke of a wreck by day and in the dark; a blast; spray behind low
    // aircraft.
    {kEffectSceneExhaust, Exhaust()},
    {kEffectSceneHatch, SmokeTrail(1.5f, 70, 120, Grey(0.85f), Grey(0.85f))},
    {kEffectSceneFire, BurningTrail(2, 60)},
    {kEffectSmallClouds, SmokeTrail(9, 130, 70, Grey(0.2f), Grey(0.5f))},
    {kEffectSmallCloudsAtNight, SmokeTrail(9, 130, 70, {0.1f, 0.1f, 0.14f}, {0.25f, 0.25f, 0.35f})},
    {kEffectLargeClouds, SmokeTrail(22, 220, 90, Grey(0.15f), Grey(0.45f))},
    {kEffectLargeCloudsAtNight, SmokeTrail(22, 220, 90, {0.08f, 0.08f, 0.12f}, {0.22f, 0.22f, 0.32f})},
    {kEffectSceneBlast, Fireball(16, 60)},
    {kEffectSceneSpray, SmokeTrail(1.6f, 42, 130, {0.92f, 0.97f, 1}, {0.92f, 0.97f, 1})},
};

/// Where a game shows a kind that has no row.
const EffectKindParams kAnyKind = SmokeTrail(0.6f, 30, 90, Grey(0.8f), Grey(0.8f));

// Fills the whole array with the plain smoke first, so that a kind without a row still shows
// something and has valid pictures, and then puts the rows over it by their kind.
std::array<EffectKindParams, kEffectKinds> MakeKinds() {
  std::array<EffectKindParams, kEffectKinds> kinds;
  kinds.fill(kAnyKind);
  for (const auto& [kind, params] : kRows) kinds[kind] = params;
  return kinds;
}

}  // namespace

// The array is built by the first call and lives until the program ends, so the reference may be
// kept. The index isn't checked: the kind must be from 0 to kEffectKinds - 1. It reads tables that
// are filled before main, so the initializers of globals in other places must not call it.
const EffectKindParams& EffectStandIn(int32_t kind) {
  static const std::array<EffectKindParams, kEffectKinds> kinds = MakeKinds();
  return kinds[kind];
}

}  // namespace title
