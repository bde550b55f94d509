// Effects and their particles, for the modules that keep, move and draw them. Each kind of effect is a row of
// parameters; the style among them says how its particles live, and which shape they are drawn with.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <variant>

#include "title/engine/core/containers.h"
#include "title/engine/effects/effect.h"
#include "title/engine/effects/quads.h"

namespace title {

// The kinds. Times are in frames.

constexpr float kOpaque = 255;  ///< an alpha

/// How a particle changes in three stretches of its life. Behind the last one it stays as it is.
struct ParticleGrowth {
  float size = 1, alpha = kOpaque;  ///< at its start
  float ends[3] = {};
  float sizeRates[3] = {}, alphaRates[3] = {};  ///< by frame

  bool operator==(const ParticleGrowth&) const = default;
};

/// From the first color to the second until the first time, then to the third until the second one.
struct ParticleColors {
  Vec3 colors[3];
  float times[2];

  bool operator==(const ParticleColors&) const = default;
};

/// Smoke: quads that close the gaps between them, so that they make a trail.
struct SmokeParams {
  ParticleColors colors;
  float lowestFactor = 1, highestFactor = 1;  ///< for the growth of kinds with a random size
  float fadeRate = 0;                         ///< once the effect has been stopped
  int32_t thinning = 0;                       ///< above 1: only one particle in so many stays
  float spacing = 1;                          ///< of a trail's quads, in parts of their size
  float turnBetween = 0;                      ///< radians from one quad to the next
  float lowestAlpha = 0;                      ///< of a quad that is still drawn

  bool operator==(const SmokeParams&) const = default;
};

/// Ribbons that join the particles, or single quads.
struct StripParams {
  Vec3 colors[2];          ///< in the first two stretches of the growth
  bool isRibbon = true;    ///< otherwise each particle is a quad
  float textureStart = 0;  ///< where the newest particle lies on the picture

  bool operator==(const StripParams&) const = default;
};

/// Heat and water: quads whose corners bend the picture behind them.
struct SpriteParams {
  bool isWave = false;  ///< the corners swing; otherwise they jump
  float waveSpeed = 0;
  float cornerReach = 0;

  bool operator==(const SpriteParams&) const = default;
};

/// Sparks, which may bounce off the ground and draw trails behind them.
struct SparkParams {
  Vec3 colors[2];  ///< at the start the first one; in the last stretch each has one of them
  float longestDelay = 0;
  bool falls = false;
  float bounce = 0;         ///< the share of its speed that it keeps; 0: it falls through the ground
  float trailSpeed = 0;     ///< not 0: the paler sparks that it leaves behind fly on in all directions
  float segmentLength = 0;  ///< not 0: a line along its way; otherwise a quad

  bool operator==(const SparkParams&) const = default;
};

/// Flames and pieces: quads of four shapes.
struct ShapeParams {
  enum Shape : uint8_t { kFacing, kAlongVelocity, kUpright, kAcrossVelocity };

  Shape shape = kFacing;
  ParticleColors colors;
  Vec3 birthColor{};  ///< added to the first color in the first frame
  float height = 1, heightRates[3] = {};
  float spin = 0;  ///< radians by frame, for kinds that turn
  bool falls = false;
  float drag = 0;         ///< the share of its speed that it loses in a second
  float pictureRate = 0;  ///< by frame
  enum Pictures : uint8_t { kInOrder, kRandom, kRandomStart } pictures = kInOrder;

  bool operator==(const ShapeParams&) const = default;
};

/// One image for each frame of an animation.
struct EffectImages {
  int32_t first = kNoImage;  ///< the others follow it
  int32_t count = 0;
  const u32* list = nullptr;  ///< not null: these

  int32_t operator[](int32_t i) const { return list ? static_cast<int32_t>(+list[i]) : first + i; }
  bool operator==(const EffectImages& other) const {
    for (int32_t i = 0; i < count && count == other.count; ++i) {
      if ((*this)[i] != other[i]) return false;
    }
    return count == other.count;
  }
};

constexpr int32_t kEffectParticles = 999;
constexpr float kForever = std::numeric_limits<float>::infinity();

struct EffectKindParams {
  float lifetime = 60;      ///< of a particle
  bool startsOver = false;  ///< as long as the effect isn't stopped, its particles live again and again
  float emissionTime = 0;   ///< for how long ribbons, lights and haze make new ones by themselves, one in each frame
  Vec2 spread{};            ///< how far they leave the direction to each side: pitch and yaw, in radians
  ParticleGrowth growth;

  EffectImages pictures, secondPictures;
  uint32_t drawFlags = 0;  ///< GeomStreamFlag bits
  int32_t layer = 16;
  int32_t limit = kEffectParticles;  ///< of quads, and so of particles
  float nearFade = 0;                ///< nearer to the camera they fade
  bool isSorted = false;             ///< each particle by its own depth, not the effect as a whole

  bool isGated = false;        ///< no new particles while its owner tells it kEffectHolds
  bool startsAnyway = false;   ///< even then it begins with some
  bool isInViewSpace = false;  ///< moves with the camera
  float jitter = 0;            ///< how far away from the place particles start, along each axis
  bool hasRandomSize = false;
  bool hasRandomAngle = false;

  std::variant<SmokeParams, StripParams, SpriteParams, SparkParams, ShapeParams> style;

  bool operator==(const EffectKindParams&) const = default;
};

constexpr int32_t kEffectKinds = 90;  ///< games have more than EffectKind names
const EffectKindParams& EffectGetKind(int32_t kind);
/// The alpha that is opaque in the title's data. The kinds of effects are converted, so that theirs is kOpaque.
float EffectGetFullAlpha();

/// Those of a kind's animation, as EffectSystemInit has prepared them.
std::span<const QuadPicture> EffectGetPictures(int32_t kind);

// Particles. The worker threads move them while the main thread does other work: see EffectFrameUpdate.

struct alignas(64) ParticleRecord {
  /// Below 0 before it begins.
  float Age() const { return kind->lifetime - life; }

  const EffectKindParams* kind;
  float life = 0;  ///< frames left
  float step = 0;  ///< frames by which the workers move it next
  float angle = 0;
  float size = 0, height = 0;
  float alpha = 0;            ///< up to kOpaque
  Vec2 scale{1, 1};           ///< what its maker made of the kind's size and height
  Vec3 position{};            ///< where the effect's matrix places it
  Vec3 velocity{};            ///< by frame
  bool moves = true;          ///< otherwise the velocity is only its direction
  bool isLeftBehind = false;  ///< by a spark
  Vec3 color{};
  int32_t firstPicture = 0, picture = 0;
  Vec2 corners[4]{};  ///< the phases in which they swing
};

/// Asks for one that is needed soon: they lie far apart in memory.
inline void ParticleFetch(const ParticleRecord* particle) {
  __builtin_prefetch(particle);
  __builtin_prefetch(&particle->color);
}

/// Null when all 40,000 are in use.
ParticleRecord* ParticleAlloc();
void ParticleFree(ParticleRecord* particle);
void ParticleFreeAll();
int32_t ParticleCount();
/// Starts a particle in the way of its kind.
void ParticleSetup(ParticleRecord& particle, const EffectKindParams& kind, const Vec3& position, const Vec3& velocity,
                   float intensity);
/// Moves one half of the particles, 0 or 1, by their steps. The halves can be moved at the same time.
void ParticleUpdateAll(int half);

// Effects that are under way.

struct EffectSlot {
  bool isUsed = false;
  int32_t kind = 0;
  int32_t objectList = kNoObjectList;
  Vector<ParticleRecord*> particles;  ///< from the oldest to the newest, at most kEffectParticles
  int32_t emissions = 0;              ///< of new particles, so far
  float age = 0;
  Vec3 drift{};  ///< of its particles, by frame
  bool driftsWithScenery = false;
  Matrix matrix = Matrix::Identity();  ///< places the particles
  float intensity = 1;
  bool isStopped = false;  ///< makes no new particles any more
  Fn<void(void*)> ended;   ///< called once with `argument`
  void* argument = nullptr;
};

/// What the owner's handle leads to.
struct Effect : DisplayObject {
  static constexpr ObjectType kType = kObjectEffect;

  EffectSlot& Slot() const;

  s32 slot;
  Vec3 position, direction;  ///< of new particles
  f32 strength;
  Matrix matrix;
  Vec2 pair;
  u32 effectFlags;  ///< EffectFlag bits
};

/// New particles of an effect whose age is a whole number, where and how its owner wants them now.
void EffectSlotEmit(const Effect& effect);
/// A new particle; when there is no room, in place of the oldest one. Null when all particles are in use.
ParticleRecord* EffectNodeEmit(EffectSlot& slot, const Vec3& position, const Vec3& velocity, const Vec2& scale);
/// Ages the particles by `step` frames, and takes away those whose life is over.
void EffectUpdateParticles(const Effect& effect, float step);

/// How the camera rolls.
float EffectGetViewRoll();
/// Counts the frames that weren't paused.
uint32_t EffectGetFrame();

// Drawing.

/// Draws the particles as their style does.
void EffectDrawSlot(const EffectSlot& slot);

void EffectDrawQuads(const EffectSlot& slot, const SmokeParams& style);
void EffectDrawStrip(const EffectSlot& slot, const StripParams& style);
void EffectDrawBillboards(const EffectSlot& slot, const StripParams& style);
void EffectDrawSprites(const EffectSlot& slot, const SpriteParams& style);
void EffectDrawMainViewQuads(const EffectSlot& slot, const SparkParams& style);
void EffectDrawModeQuads(const EffectSlot& slot, const ShapeParams& style);

/// What they have in common: where the particles lie, how they fade, and how their quads reach the queue.
///
///   EffectDrawFrame frame(slot);
///   for (const ParticleRecord* particle : slot.particles | std::views::reverse) {
///     const auto center = frame.Place(*particle);
///     const auto vertices = center ? frame.Reserve(particle->picture) : std::nullopt;
///     if (!vertices) continue;
///     const Vec3 normal = FacingQuadBuild(*vertices, {*center, size, angle, frame.Color(*particle, *center)});
///     frame.Queue(*vertices, normal, center->z);
///   }
class EffectDrawFrame {
 public:
  /// For the current view.
  explicit EffectDrawFrame(const EffectSlot& slot);
  /// Queues what waits.
  ~EffectDrawFrame() { Flush(); }
  EffectDrawFrame(const EffectDrawFrame&) = delete;

  /// From the particles' space to the camera's.
  const Matrix& ToView() const { return toView_; }
  Vec3 ToView(const Vec3& point) const {
    const float x = point.x, y = point.y, z = point.z;
    const auto along = [=](const float(&row)[4]) { return row[0] * x + row[1] * y + row[2] * z + row[3]; };
    return {along(rows_[0]), along(rows_[1]), along(rows_[2])};
  }
  /// Where a particle lies in front of the camera. Nothing when nobody sees it, however long it is beside its size.
  std::optional<Vec3> Place(const ParticleRecord& particle, float length = 0) const;
  /// As a particle looks at a place in front of the camera. `alpha` is its own, or what the effect makes of it.
  Vec4 Color(const Vec3& color, float alpha, const Vec3& inView) const {
    const float fade = kind_.nearFade > 0 ? std::clamp(-inView.z / kind_.nearFade, 0.f, 1.f) : 1;
    return {color.x, color.y, color.z, fade * alpha / kOpaque};
  }
  Vec4 Color(const ParticleRecord& particle, const Vec3& inView) const {
    return Color(particle.color, particle.alpha, inView);
  }
  /// Four vertices that show a picture of the kind. Nothing without room, or when the kind's limit is reached.
  std::optional<StreamRecord> Reserve(int32_t picture);
  /// Draws the quad that was reserved last, by itself if the kind is sorted, else with the others. The light falls on
  /// it as on its `normal`.
  void Queue(const StreamRecord& vertices, const Vec3& normal, float depth);

 private:
  void Flush();

  const EffectKindParams& kind_;
  const std::span<const QuadPicture> pictures_;
  Matrix toView_;
  float rows_[3][4];  ///< its own, as plain numbers: there are tens of thousands of points in a frame
  const GeomStreamHeader* key_ = nullptr;  ///< of the quad that was reserved last
  GeomStreamBatch batch_{};                ///< quads that wait
  int32_t quads_ = 0;
};

}  // namespace title
