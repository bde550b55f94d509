// Large bursts that go on, each higher than the one before.
#include <algorithm>
#include <array>
#include <vector>

#include "title/engine/effects/burst.h"

namespace title {
namespace {

const Constant<std::array<s32, 5>> kFanTimes{0x8253313C, {4, 8, 12, 16, 20}};
const Constant<float> kFanRise{0x82532CA4, 0.1f};  ///< how much later fans turn to the front
const Constant<float> kSmallest{0x82532DD8, 0.8f}, kLargest{0x82532DDC, 1.2f};
const Constant<float> kJumpFactor{0x8253263C, 1}, kLowestJump{0x83C520BC, 1}, kHighestJump{0x83C520C0, 4};
const Constant<float> kJumpBack{0x83C520B8, 2};
const Constant<float> kFirstStep{0x82013CBC, -4}, kLastStep{0x82001784, 4}, kNearestPiece{0x82013CC0, -0.5f};
const Constant<float> kFadeStart{0x82009920, 240};

/// The angles of a fan as directions, as the camera sees them.
template <class Use>
void ForFan(const SpawnKindParams& params, const Use& use) {
  for (const auto& [low, high] : FanAngles(fanAngles, params)) {
    const float angle = RandFloatRange(low, high);
    use(Vec3{std::cos(angle), std::sin(angle), 0} * RandomIn(params.fanSpeeds));
  }
}

// Prepares the next burst: its size factor and its higher place. With the values here, a scale of
// 2 lifts it by 2 to 8.
void Jump(Burst& burst) {
  burst.jumpScale = RandFloatRange(kSmallest, kLargest);
  burst.position.y += RandFloatRange(kLowestJump, kHighestJump) * kJumpFactor * burst.Params().scale;
}

void MakePieces(Burst& burst, Vec3 place) {
  const SpawnKindParams& params = burst.Params();
  for (int i = 0; i < burst.PieceCount(); ++i) {
    const float up = RandFloatRange(kFirstStep, kLastStep), right = RandFloatRange(kFirstStep, kLastStep);
    // The steps add up, so each piece starts beside the one before, up to 4 times the scale away
    // along either axis. As place is a copy, the caller's stays as it was.
    place += Vec3{right, up, 0} * params.scale;
    const float z = RandFloatRange(-1, kNearestPiece), y = RandFloatRange(0, 1), x = RandFloatRange(-1, 1);
    const Vec3 way = DirectionOf({x, y, z}), &speeds = params.pieceSpeeds;
    // Speeds differ by axis. z is negative and y isn't, before they are multiplied.
    burst.pieces[i] = {place, {way.x * speeds.x, way.y * speeds.y, way.z * speeds.z}};
  }
  // At least one part, so that both trails are asked for even without pieces. The parts all start
  // at the place of the last piece.
  const std::vector<EffectParams> parts(std::max(burst.PieceCount(), 1),
                                        {.position = place, .pair = Vec2{params.scale, params.scale}});
  burst.trails[0] = EffectCreateMulti(kEffectPieceFire, kNoObjectList, parts);
  burst.trails[1] = EffectCreateMulti(kEffectPlasmaTrail, kNoObjectList, parts);
}

// Shows the first burst and already moves the position for the next one. The frame was made before
// the move, so the spray, the flash, the fire and the pieces still appear at the old place.
bool SpawnInitJumpBurst(Burst* burst) {
  burst->Begin();
  const SpawnKindParams& params = burst->Params();
  const BurstFrame frame(burst->position);
  const Vec2 size{params.scale, params.scale};
  std::vector<EffectParams> parts;
  ForFan(params, [&](const Vec3& velocity) {
    parts.push_back({.position = frame.Behind(kFanPlace), .direction = frame.ToWorld(velocity), .pair = size});
  });
  burst->Show(kFan, kEffectPlasmaPieces, parts);

  Jump(*burst);
  // Uses the jumpScale that Jump has just drawn, so it must follow it. A factor of 1.1 at scale 1
  // gives 2.2 towards negative z.
  burst->position.z -= burst->jumpScale * kJumpBack * params.scale;

  for (int i = 0; i < params.sprayCount; ++i) {
    const float y = RandFloat() - 0.5f, x = RandFloat() - 0.5f;
    const Vec3 velocity = DirectionOf({x, y, 0}) * RandomIn(params.spraySpeeds);
    parts.push_back({.position = frame.Behind(0), .direction = frame.ToWorld(velocity), .pair = size});
  }
  burst->Show(kSpray, kEffectPlasmaSparks, parts);

  const auto showOne = [&](BurstEffect part, EffectKind effect, float place) {
    burst->effects[part] = EffectCreate(effect, kNoObjectList, {.position = frame.Behind(place), .pair = size});
  };
  showOne(kFront, kEffectPlasmaFlash, kFrontPlace);
  showOne(kBack, kEffectBlastFire, -kBackPlace);
  MakePieces(*burst, frame.Behind(kPiecesPlace));
  burst->ShowWave();
  return true;
}

// Feeds the effects that the first burst created with new parameters instead of making others. The
// size and place come from the Jump before.
void BurstAgain(Burst& burst, int number) {
  const SpawnKindParams& params = burst.Params();
  const BurstFrame frame(burst.position);
  const float size = burst.jumpScale * params.scale;
  std::vector<EffectParams> parts;
  ForFan(params, [&](const Vec3& velocity) {
    Vec3 way = frame.ToWorld(velocity);
    // Later fans lean further towards negative z: with the values here, number 0 loses 4 * 0.1 =
    // 0.4 and number 4 loses 2, before the scale is applied.
    way.z -= kFanTimes->at(number) * kFanRise;
    parts.push_back(
        {.position = frame.Behind(number * kFanPlace), .direction = way * params.scale, .pair = Vec2{size, size}});
  });
  // A fan without angles leaves no first part for the spray and the front to take.
  if (!parts.empty()) {
    EffectApplyParamsMulti(burst.effects[kFan], parts);
    EffectApplyParams(burst.effects[kSpray], parts.front());
    EffectApplyParams(burst.effects[kFront], parts.front());
  }
  // Comes last, as this burst still needed the old size factor.
  Jump(burst);
}

void SpawnUpdateFanTrail(Burst* burst) {
  if (burst->HasFinished()) return;
  const Vec3 drift = burst->Drift();
  const std::array<s32, 5> times = kFanTimes;
  const auto isNow = [frame = ToInt(burst->time)](int32_t time) { return time == frame; };
  const auto now = std::ranges::find_if(times, isNow);
  // The place in the list is the burst's number: frame 12 gives number 2. Times that differ by a
  // fraction can give the same whole frame, so the match alone could hold in more than one update.
  if (burst->IsTick() && now != times.end()) BurstAgain(*burst, int(now - times.begin()));
  // Needs the drift of this update, so Drift has to run before it.
  burst->StepPieces(drift, kFadeStart, 3);
  burst->Advance();
}

}  // namespace

const SpawnKind kJumpBurst{SpawnInitJumpBurst, SpawnUpdateFanTrail, nullptr, SpawnReleaseTrailFx6};

}  // namespace title
