// What bursts of many effects have in common: an object that feeds them, and ends with them.
#pragma once

#include <span>
#include <vector>

#include "title/engine/effects/effect.h"
#include "title/engine/effects/spawn_kinds.h"
#include "title/engine/math/random.h"

namespace title {

// Where the parts of large bursts begin: distances from the place, away from the camera.
inline const Constant<float> kFanPlace{0x82008C0C, 0.4f}, kRingPlace{0x820030C4, 0.2f}, kFrontPlace{0x8200238C, 1.5f},
    kBackPlace{0x820030C4, 0.2f}, kPiecesPlace{0x820030C0, 0.8f};

enum BurstEffect { kFan, kSpray, kStreak, kFront, kBack, kRing, kBurstEffects };

/// The frame in which a burst is made, as the main view sees it: x to the right, y up, z towards the camera.
class BurstFrame {
 public:
  explicit BurstFrame(const Vec3& place);

  /// Behind the place, or before it below 0, as the camera sees it.
  Vec3 Behind(float distance) const { return place_ + way_ * distance; }
  Vec3 ToWorld(const Vec3& direction) const { return camera_.TransformVector(direction); }

 private:
  Vec3 place_, way_;
  Matrix camera_;
};

struct Burst : SpawnObject {
  static constexpr int kEmitters = 8, kPieces = 3;

  Ptr<DisplayObject> effects[kBurstEffects];
  Ptr<DisplayObject> trails[2];  ///< of the pieces
  Ptr<DisplayObject> wave;
  struct Emitter {
    Vec3 position;
    Vec2 angles;  ///< pitch and yaw
    f32 speed;
  } emitters[kEmitters];
  struct Piece {
    Vec3 position, velocity;
  } pieces[kPieces];
  f32 time, previousTime;
  f32 jumpScale;

  const SpawnKindParams& Params() const { return SpawnParamsOf(*this); }
  int EmitterCount() const;
  int PieceCount() const;

  // For the first frame.

  /// Ends when it has finished, and has moved with the scenery since it was asked for.
  void Begin();
  /// Makes an effect with a particle for each of the parts, if there are any, and empties the list.
  void Show(BurstEffect part, EffectKind effect, std::vector<EffectParams>& parts);
  void ShowWave();

  // For each update.

  /// Whether its effects are over. It is finished then.
  bool HasFinished();
  /// Where the scenery drifts in this update. Emitters and effects drift along.
  Vec3 Drift();
  /// A whole number of frames has passed.
  bool IsTick() const { return ToInt(time) != ToInt(previousTime); }
  /// Emitters fly on, and leave particles of the fan behind.
  void FeedEmitters();
  /// Pieces fall and leave trails, which fade from that time on.
  void StepPieces(const Vec3& drift, float fadeStart, int secondTrailInterval);
  void Advance();
};

/// What a burst is to the picture's brightness.
void BurstFlash(const Vec3& place);

/// Stops all at once.
void SpawnReleaseTrailFx6(Burst* burst);

/// How far the scenery has moved since the last update, for what was made with this argument.
Vec3 SpawnGetDrift(const SpawnObject& object);
/// A drift as a speed in the game's time, for EffectSetDrift. None while time stands still.
Vec3 SpawnDriftSpeed(const Vec3& drift);

/// The vector with a length of one. Up for a vector without a length.
Vec3 DirectionOf(const Vec3& vector);

/// For a fan of so many parts, the angles between which each one lies.
using AngleRanges = Static<Ptr<const Range>[8]>;
inline const AngleRanges fanAngles{0x8253252C}, wideFanAngles{0x8253254C};
std::span<const Range> FanAngles(const AngleRanges& ranges, const SpawnKindParams& params);

inline float RandomIn(const Range& range) { return RandFloatRange(range.low, range.high); }

}  // namespace title
