/*
 * Gives particles their first state and changes them from frame to frame. ParticleSetup fills in
 * what the styles share and ParticleMove changes the position; both then let std::visit pick the
 * Setup or Move overload for the style that the kind holds. A particle's age follows from its
 * life, which the caller counts down before ParticleMove. Below age 0 a particle waits unchanged,
 * and growth, colors and pictures all go by that age.
 */
#include "title/engine/effects/particle_styles.h"

#include <algorithm>
#include <numbers>

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/random.h"

namespace title {
namespace {

constexpr float kHalfTurn = std::numbers::pi_v<float>;
constexpr float kSmallest = 0.5f, kLargest = 1.5f;  // of those with a random size
constexpr float kGravity = 9.81f / (60 * 60);       // by frame, of speeds by frame
constexpr float kFriction = 0.7f;                   // of the ground
constexpr float kFadeOfTrails = 4;

Vec3 RandomAround(float extent) {
  const float x = RandFloatRange(-extent, extent), y = RandFloatRange(-extent, extent);
  return {x, y, RandFloatRange(-extent, extent)};
}

// With times 10 and 30, an age of 25 lies 0.75 of the way from the second color to the third. The
// order of the tests also keeps out a division by zero: no age gets between two equal times.
Vec3 ColorAt(const ParticleColors& ramp, float age) {
  const auto& [colors, times] = ramp;
  const auto mix = [&](int i, float part) { return colors[i] + (colors[i + 1] - colors[i]) * part; };
  if (age <= 0) return colors[0];
  if (age <= times[0]) return mix(0, age / times[0]);
  if (age <= times[1]) return mix(1, (age - times[0]) / (times[1] - times[0]));
  return colors[2];
}

// What each style adds to the start that all have in common. `size` is the random factor of its size.

void Setup(ParticleRecord& particle, const SmokeParams& style, float, float) {
  constexpr int kPlainPictures = 30, kFirst = 4;  // longer animations start somewhere among these
  particle.angle = RandFloatRange(-kHalfTurn, kHalfTurn);
  particle.color = style.colors.colors[0];
  if (particle.kind->pictures.count > kPlainPictures) {
    particle.firstPicture = particle.picture = RandIntRange(kFirst, kPlainPictures - 1);
  }
}

void Setup(ParticleRecord& particle, const StripParams& style, float intensity, float) {
  particle.alpha *= intensity;
  particle.color = style.colors[0];
}

void Setup(ParticleRecord& particle, const SpriteParams& style, float intensity, float) {
  particle.alpha *= intensity;
  if (!style.isWave) return;
  for (Vec2& corner : particle.corners) {
    const float angle = RandFloatRange(-kHalfTurn, kHalfTurn);
    corner = {std::cos(angle), std::sin(angle)};
  }
}

void Setup(ParticleRecord& particle, const SparkParams& style, float, float) {
  // A longer life makes the age start further below 0, and ParticleMove leaves the particle alone
  // until it gets there. Whole frames keep the ages whole: 37.6 gives a delay of 37.
  particle.life += std::trunc(style.longestDelay * RandFloat());
  particle.angle = RandFloatRange(0, 2 * kHalfTurn);
  particle.color = style.colors[0];
}

void Setup(ParticleRecord& particle, const ShapeParams& style, float, float size) {
  particle.height = style.height * particle.scale.y * size;
  particle.color = style.colors.colors[0] + style.birthColor;
  if (style.pictures != ShapeParams::kInOrder) {
    particle.picture = RandIntRange(0, particle.kind->pictures.count - 1);
  }
  // A shape that starts with picture 5 also starts 5 frames older, so that pictures, colors and
  // growth go on from there.
  if (style.pictures == ShapeParams::kRandomStart) particle.life -= float(particle.picture);
  // A shape without speed gets an upward velocity, and `moves` keeps that from carrying it off.
  if (particle.velocity == Vec3{}) {
    particle.velocity = {0, 1, 0};
    particle.moves = false;
  }
}

/// The stretch of its growth that a particle is in; 3 behind the last one.
int StretchAt(const ParticleGrowth& growth, float age) {
  // An end belongs to the stretch before it: with ends 10, 20 and 30, an age of 10 gives 0, 10.5
  // gives 1 and 31 gives 3.
  return int(std::ranges::find_if(growth.ends, [age](float end) { return age <= end; }) - growth.ends);
}

void Grow(ParticleRecord& particle, float step, float factor = 1) {
  const ParticleGrowth& growth = particle.kind->growth;
  const int stretch = StretchAt(growth, particle.Age());
  if (stretch == std::ssize(growth.ends)) return;
  particle.size += growth.sizeRates[stretch] * step * factor;
  particle.alpha += growth.alphaRates[stretch] * step;
}

/// Those that start over have their first size again.
void GrowAnew(ParticleRecord& particle, float step, float factor = 1) {
  // At age 0 the first values are set, without growth and without the random factor from
  // ParticleSetup. Styles that call Grow directly already grow at age 0, so they are one step
  // ahead.
  if (particle.Age() > 0) return Grow(particle, step, factor);
  particle.size = particle.kind->growth.size * particle.scale.x;
  particle.alpha = particle.kind->growth.alpha;
}

// What happens in a frame besides its movement.

void Move(ParticleRecord& particle, const SmokeParams& style, float step) {
  const EffectKindParams& kind = *particle.kind;
  GrowAnew(particle, step, kind.hasRandomSize ? RandFloatRange(style.lowestFactor, style.highestFactor) : 1);
  particle.color = ColorAt(style.colors, particle.Age());
  if (kind.pictures.count) {
    particle.picture = (particle.firstPicture + ToInt(particle.Age())) % kind.pictures.count;
  }
}

void Move(ParticleRecord& particle, const StripParams& style, float step) {
  Grow(particle, step);
  const int stretch = StretchAt(particle.kind->growth, particle.Age());
  if (stretch < std::ssize(style.colors)) particle.color = style.colors[stretch];
}

void Move(ParticleRecord& particle, const SpriteParams& style, float step) {
  Grow(particle, step);
  if (!style.isWave) return;
  constexpr float kSpeeds[] = {1, 0.7f, 0.55f, 0.9f, 0.8f, 0.6f, 0.95f, 0.75f};
  const float* speed = kSpeeds;
  for (Vec2& corner : particle.corners) {
    // The sign of a phase decides its direction, so it runs on away from 0. kSpeeds needs a number
    // for both x and y of each corner, as the pointer goes on unchecked.
    for (f32* const phase : {&corner.x, &corner.y}) *phase += std::copysign(*speed++ * style.waveSpeed * step, *phase);
  }
}

void Move(ParticleRecord& particle, const SparkParams& style, float step) {
  GrowAnew(particle, step);
  const float lastStretch = particle.kind->growth.ends[1], age = particle.Age();
  // True in the one update that reaches the end: with an end of 20 and a step of 1, at age 20 but
  // not at 21. Without the second test the color would change in later updates too.
  if (age >= lastStretch && age - step < lastStretch) particle.color = style.colors[RandIntRange(0, 1)];
  if (style.bounce && particle.position.y < 0) {
    // Mirrors the spark at the ground, y = 0. With a bounce of 0.5, a height of -0.2 becomes 0.1,
    // and a fall of 0.2 becomes a rise of 0.1. A bounce of 0 turns this off.
    particle.position.y = -style.bounce * particle.position.y;
    particle.velocity = {kFriction * particle.velocity.x, -style.bounce * particle.velocity.y,
                         kFriction * particle.velocity.z};
  }
  if (style.falls) particle.velocity.y = particle.velocity.y - kGravity * step;
  if (particle.isLeftBehind) particle.alpha -= kFadeOfTrails;
}

void Move(ParticleRecord& particle, const ShapeParams& style, float step) {
  const EffectKindParams& kind = *particle.kind;
  const float age = particle.Age();
  Grow(particle, step, particle.scale.x);
  const int stretch = StretchAt(kind.growth, age);
  if (stretch < std::ssize(style.heightRates)) {
    particle.height += style.heightRates[stretch] * particle.scale.y * step;
  }
  particle.color = ColorAt(style.colors, age);
  particle.angle += std::copysign(style.spin * step, particle.angle);
  if (kind.pictures.count) {
    const int count = kind.pictures.count;
    particle.picture =
        style.pictures == ShapeParams::kRandom ? RandIntRange(0, count - 1) : ToInt(style.pictureRate * age) % count;
  }
  if (style.falls) particle.velocity.y = particle.velocity.y - kGravity * step;
  // The drag counts by second, hence kFrameTime: a drag of 3 leaves about 0.05 of the speed after
  // 60 frames.
  particle.velocity *= 1 - style.drag * kFrameTime * step;
}

}  // namespace

void ParticleSetup(ParticleRecord& particle, const EffectKindParams& kind, const Vec3& position, const Vec3& velocity,
                   float intensity) {
  particle.life = kind.lifetime + 1;  // the first update takes the one away
  particle.position = position + RandomAround(kind.jitter);
  particle.velocity = velocity;
  particle.angle = kind.hasRandomAngle ? RandFloatRange(-kHalfTurn, kHalfTurn) : 0;
  const float size = kind.hasRandomSize ? RandFloatRange(kSmallest, kLargest) : 1;
  particle.size = kind.growth.size * particle.scale.x * size;
  particle.alpha = kind.growth.alpha;
  // Comes last, since styles change the life, angle and alpha set above. They read particle.kind
  // and particle.scale, which the caller must have set.
  std::visit([&](const auto& style) { Setup(particle, style, intensity, size); }, kind.style);
}

void ParticleMove(ParticleRecord& particle, float step) {
  const float age = particle.Age();
  if (age < 0) return;
  if (age > 0 && particle.moves) particle.position += particle.velocity * step;
  std::visit([&](const auto& style) { Move(particle, style, step); }, particle.kind->style);
  particle.alpha = std::clamp(particle.alpha, 0.f, kOpaque);
}

}  // namespace title
