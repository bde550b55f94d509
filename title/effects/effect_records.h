// Effects and their particles, for the modules that keep, move and draw them. Each kind of effect is a row of
// parameters; the style among them says how its particles live, and which shape they are drawn with.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <variant>

#include "title/core/containers.h"
#include "title/effects/effect.h"
#include "title/models/quads.h"

namespace title {

// The kinds. Times are in frames.

/// How a particle changes in three stretches of its life. Behind the last one it stays as it is.
struct ParticleGrowth {
  float size = 1, alpha = 255;  ///< at its start; an alpha of 255 is opaque
  float ends[3] = {};
  float sizeRates[3] = {}, alphaRates[3] = {};  ///< by frame
};

/// From the first colour to the second until the first time, then to the third until the second one.
struct ParticleColours {
  Vec3 colours[3];
  float times[2];
};

/// Smoke: quads that close the gaps between them, so that they make a trail.
struct SmokeParams {
  ParticleColours colours;
  float lowestFactor = 1, highestFactor = 1;  ///< for the growth of kinds with a random size
  float fadeRate = 0;                         ///< once the effect has been stopped
  int32_t thinning = 0;                       ///< above 1: only one particle in so many stays
  // How far apart the quads of a trail lie: from the first spacing to the last one, while the particles age.
  float firstSpacing = 1, lastSpacing = 1;
  float firstAge = 0, lastAge = 0;
  float turnBetween = 0;  ///< radians from one quad to the next
  float lowestAlpha = 0;  ///< of a quad that is still drawn
};

/// Ribbons that join the particles, or single quads.
struct StripParams {
  Vec4 colours[2];         ///< in the first two stretches of the growth
  bool isRibbon = true;    ///< otherwise each particle is a quad
  float textureStart = 0;  ///< where the newest particle lies on the picture
};

/// Heat and water: quads whose corners bend the picture behind them.
struct SpriteParams {
  bool isWave = false;  ///< the corners swing; otherwise they jump
  float waveSpeed = 0;
  float cornerReach = 0;
};

/// Sparks, which may bounce off the ground and draw trails behind them.
struct SparkParams {
  Vec4 colours[2];  ///< each takes one of them after the first stretch
  float longestDelay = 0;
  bool falls = false;
  float bounce = 0;         ///< the share of its speed that it keeps; 0: it falls through the ground
  float trailSpeed = 0;     ///< not 0: what it leaves behind flies on in all directions
  float segmentLength = 0;  ///< not 0: a line along its way; otherwise a quad
};

/// Flames and pieces: quads of four shapes.
struct ShapeParams {
  enum Shape : uint8_t { kFacing, kAlongVelocity, kUpright, kAcrossVelocity };

  Shape shape = kFacing;
  ParticleColours colours;
  Vec4 birthColour{};  ///< added to the first colour in the first frame
  float height = 1, heightRates[3] = {};
  float spin = 0;  ///< radians by frame, for kinds that turn
  bool falls = false;
  float drag = 0;
  float pictureRate = 0;  ///< by frame
  enum Pictures : uint8_t { kInOrder, kRandom, kRandomStart } pictures = kInOrder;
};

struct EffectKindParams {
  float lifetime = 60;       ///< of a particle
  float emissionWindow = 0;  ///< how long the effect makes new ones by itself. Styles differ in what 0 means
  Vec2 spread{};             ///< of the direction: pitch and yaw, in radians
  ParticleGrowth growth;

  std::span<const int32_t> pictures, secondPictures;  ///< images, one for each frame of the animation
  uint32_t drawFlags = 0;                             ///< GeomStreamFlag bits
  int32_t layer = 16;
  int32_t limit = 1000;   ///< of particles that are moved and drawn
  float nearFade = 0;     ///< nearer to the camera they fade
  bool isSorted = false;  ///< each particle by its own depth, not the effect as a whole

  bool isGated = false;        ///< no new particles while it is told kEffectHolds
  bool isInViewSpace = false;  ///< moves with the camera
  bool hasJitter = false;      ///< particles start around the place, not at it
  bool hasRandomSize = false;
  bool hasRandomAngle = false;

  std::variant<SmokeParams, StripParams, SpriteParams, SparkParams, ShapeParams> style;
};

constexpr int32_t kEffectKinds = 90;
const EffectKindParams& EffectGetKind(int32_t kind);

/// What a quad of an effect shows.
struct EffectPicture {
  const GeomStreamHeader* key;
  QuadTexCoords coordinates;
};
/// Those of a kind's animation, as EffectSystemInit has prepared them.
std::span<const EffectPicture> EffectGetPictures(int32_t kind);

// Particles. The worker threads move them while the main thread does other work: see EffectFrameUpdate.

struct ParticleRecord {
  const EffectKindParams* kind = nullptr;  ///< null: it stands still
  bool isReady = false;                    ///< it was set up
  bool isTrail = false;                    ///< a spark has left it behind
  float life = 0;                          ///< frames left
  Vec3 position{};
  Vec4 velocity{};  ///< w above 0: it moves
  float angle = 0;
  float size = 0, height = 0;
  Vec2 scale{1, 1};  ///< what its maker made of the kind's size and height
  float alpha = 0;
  Vec4 colour{};
  int32_t firstPicture = 0, picture = 0;
  float age = 0, spacing = 0;  ///< for the trails of smoke
  Vec2 corners[4]{};           ///< the phases in which they swing
};

/// Null when all 40,000 are in use.
ParticleRecord* ParticleAlloc();
void ParticleFree(ParticleRecord* particle);
void ParticleFreeAll();
/// Starts a particle of its kind's style.
void ParticleSetup(ParticleRecord& particle, const EffectKindParams& kind, const Vec3& position, const Vec3& velocity,
                   float intensity);
/// Moves every other particle, from the first or the second one on, by the current step.
void ParticleUpdateAll(int32_t first);

// Effects that are under way.

constexpr size_t kEffectParticles = 1000;

struct EffectSlot {
  DisplayObject* owner = nullptr;  ///< null: the slot is free
  int32_t kind = 0;
  int32_t objectList = kNoObjectList;
  Vector<ParticleRecord*> particles;  ///< from the oldest to the newest, at most kEffectParticles
  float age = 0;
  Vec3 drift{};  ///< of its particles, by frame
  bool driftsWithScenery = false;
  Matrix matrix = Matrix::Identity();
  float intensity = 1;
  bool isActive = false;   ///< makes new particles
  bool isStopped = false;  ///< never again
  Fn<void(void*)> ended;   ///< called once with `argument`
  void* argument = nullptr;
};

/// A new particle; when there is no room, in place of the oldest one. Null when all particles are in use.
ParticleRecord* EffectNodeEmit(EffectSlot& slot, const Vec3& position, const Vec3& velocity, const Vec2& scale);
void EffectNodeRelease(EffectSlot& slot, ParticleRecord* particle);

/// By how many frames the effect that is updated moves on.
float EffectGetStep();
/// How the camera rolls.
float EffectGetViewRoll();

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
class EffectDrawFrame {
 public:
  explicit EffectDrawFrame(const EffectSlot& slot);
  /// Queues what waits, when the kind isn't sorted.
  ~EffectDrawFrame();
  EffectDrawFrame(const EffectDrawFrame&) = delete;

  /// From the particles' space to the camera's.
  const Matrix& ToView() const { return toView_; }
  /// As it looks at that place in front of the camera. `alpha` is that of a particle.
  Vec4 Colour(const Vec4& colour, float alpha, const Vec3& inView) const;
  /// Room for a quad with that picture. Nothing without room, or when the limit is reached.
  std::optional<StreamRecord> Reserve(int32_t picture);
  /// Draws it, now or with the others.
  void Queue(const StreamRecord& vertices, const Vec3& inView);

 private:
  const EffectKindParams& kind_;
  std::span<const EffectPicture> pictures_;
  Matrix toView_;
  GeomStreamBatch batch_{};  ///< of all quads, when the kind isn't sorted
  int32_t quads_ = 0;
};

}  // namespace title
