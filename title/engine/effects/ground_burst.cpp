// Bursts on the ground: earth, smoke and fire shoot up.
#include <vector>

#include "title/engine/effects/burst.h"
#include "title/engine/math/angle.h"

namespace title {
namespace {

// Makes the fan with its emitters first, because the ring reuses the fan's angles and the streaks
// the last velocity that was drawn.
bool SpawnInitCameraBurst(Burst* burst) {
  burst->Begin();
  const SpawnKindParams& params = burst->Params();
  const BurstFrame frame(burst->position);
  const Vec2 size{params.scale, params.scale};
  Vec3 last{};  // the last velocity, as the camera sees it
  const auto flying = [&](const Vec3& place, const Vec3& way, const Range& speeds) -> EffectParams {
    // Each call overwrites last, so the order of the groups decides what the streaks get.
    last = way * (RandomIn(speeds) * params.scale);
    return {.position = place, .direction = frame.ToWorld(last), .pair = size};
  };
  std::vector<EffectParams> parts;

  std::vector<Vec3> circle;
  for (const auto& [low, high] : FanAngles(wideFanAngles, params)) {
    const float angle = RandFloatRange(low, high);
    circle.push_back({std::cos(angle), std::sin(angle), 0});
    const float z = RandFloatRange(-1, 0.5f), x = RandFloatRange(-1, 1);
    EffectParams part = flying(frame.Behind(1), DirectionOf({x, circle.back().y, z}), params.fanSpeeds);
    const Vec3 velocity = *part.direction;
    Vec3 angles{};
    VecToAngles(velocity, &angles);
    const Vec3 start = *part.position + velocity * (params.scale * params.emitterStart);
    // Before the push, parts.size() is the index of this part, so emitter and piece share their
    // number.
    burst->emitters[parts.size()] = {start, {angles.x, angles.y}, RandomIn(params.emitterSpeeds)};
    // Only the piece loses its z. The emitter's start and angles were taken from the full velocity
    // before.
    part.direction->z = 0;
    parts.push_back(part);
  }
  burst->Show(kFan, kEffectGroundPieces, parts);

  const Vec3 center = frame.Behind(kRingPlace);
  // No more ring parts than the fan had angles: a ringCount of 12 with 8 angles gives 8.
  for (int i = 0; i < std::min<int>(params.ringCount, circle.size()); ++i) {
    parts.push_back(flying(center + circle[i] * params.ringRadius, circle[i], params.ringSpeeds));
  }
  burst->Show(kRing, kEffectGroundSmoke, parts);

  for (int i = 0; i < params.sprayCount; ++i) {
    const float y = RandFloat(), x = (RandFloat() - 0.5f) * 2;
    // x is from -1 to 1, y from 0 to 1 and z is 2, so sparks fly mainly along the camera's z axis
    // and never downwards in its view.
    parts.push_back(flying(frame.Behind(0), Vec3Normalize({x, y, 2}), params.spraySpeeds));
  }
  burst->Show(kSpray, kEffectGroundSparks, parts);

  for (int i = 0; i < params.streakCount; ++i) {
    const float length = RandomIn(params.streakLengths) * params.scale;
    // The streaks share one direction, that of the last spark, or of the last ring part if there
    // is no spray, and differ only in length.
    parts.push_back({.position = frame.Behind(0), .direction = last * length, .pair = size});
  }
  burst->Show(kStreak, kEffectGroundStreaks, parts);

  const Vec3 fire = frame.Behind(kFrontPlace);
  burst->effects[kFront] = EffectCreate(kEffectSmallBlastFire, kNoObjectList, {.position = fire, .pair = size});
  burst->ShowWave();
  BurstFlash(fire);
  return true;
}

void SpawnUpdateDriftEmitters(Burst* burst) {
  if (burst->HasFinished()) return;
  burst->Drift();
  burst->FeedEmitters();
  burst->Advance();
}

}  // namespace

const SpawnKind kGroundBurst{SpawnInitCameraBurst, SpawnUpdateDriftEmitters, nullptr, SpawnReleaseTrailFx6};

}  // namespace title
