// Bursts that scatter fire, sparks, smoke and pieces to all sides, laid out as the camera sees them.
#include <vector>

#include "title/engine/effects/burst.h"
#include "title/engine/math/angle.h"

namespace title {
namespace {

// The effect that each group of a burst uses. Rows are filled by position, so the order of the
// members must match the initializers below.
struct EffectRow {
  Big<EffectKind> fan, ring, spray, streak, front, back, trails[2];
};
const EffectRow kFire{kEffectBlastPieces,
                      kEffectBlastRing,
                      kEffectBlastSparks,
                      kEffectBlastStreaks,
                      kEffectBlastFlash,
                      kEffectBlastFire,
                      {kEffectPieceFire, kEffectPieceSmoke}};
// SpawnInitScatterBurstRow chooses between these two. The second has its own fan, ring, spray,
// streak and front effects, and shares the back and trail effects with the first.
const Constant<EffectRow> kFirstRow{0x82532590, kFire}, kSecondRow{0x825325B0,
                                                                   {kEffectGroundPieces,
                                                                    kEffectGroundSmoke,
                                                                    kEffectGroundSparks,
                                                                    kEffectGroundStreaks,
                                                                    kEffectSmallBlastFire,
                                                                    kEffectBlastFire,
                                                                    {kEffectPieceFire, kEffectPieceSmoke}}};

// Added as z to a unit direction in the plane of the circle, before it is normalized. At angle 0
// the way (1, 0, -0.3) becomes about (0.958, 0, -0.287).
const Constant<float> kFanSlope{0x82013CB4, -0.3f};
const Constant<float> kFadeStart{0x82008BA8, 60};

// Starts all groups of one burst, in an order that matters because each leaves something for the
// next. The fan fills `circle_`, which the ring reuses; Speed leaves `last_` for the streaks; and
// `parts_` holds the latest group's parts for a group that has none. The groups also draw from the
// same random numbers, so another order would change how a burst looks.
class Scatter {
 public:
  /// Without `makesAll` there are no effects for groups without a part; with it they begin where the last one did.
  Scatter(Burst& burst, const EffectRow& row, bool makesAll)
      : burst_(burst),
        params_(burst.Params()),
        row_(row),
        makesAll_(makesAll),
        frame_(burst.position),
        angles_(FanAngles(fanAngles, params_)) {}

  void Make() {
    MakeFan();
    MakeRing();
    MakeSpray();
    MakeStreak();
    parts_ = {At(frame_.Behind(kFrontPlace))};
    burst_.effects[kFront] = EffectCreate(row_.front, kNoObjectList, parts_.front());
    // Stored and not just passed on, because the trails begin here when the burst has no pieces.
    parts_ = {At(frame_.Behind(-kBackPlace))};
    burst_.effects[kBack] = EffectCreate(row_.back, kNoObjectList, parts_.front());
    MakePieces();
    burst_.ShowWave();
    BurstFlash(frame_.Behind(kFrontPlace));
  }

 private:
  EffectParams At(const Vec3& place) const { return {.position = place, .pair = Vec2{params_.scale, params_.scale}}; }
  EffectParams Flying(const Vec3& place, const Vec3& velocity) const {
    EffectParams part = At(place);
    // The direction is not normalized: its length carries the speed.
    part.direction = velocity;
    return part;
  }
  // Remembers the velocity before the caller turns it to world space. Each call draws one random
  // number and replaces what the call before it left.
  Vec3 Speed(const Vec3& way, const Range& speeds) { return last_ = way * (RandomIn(speeds) * params_.scale); }

  DisplayObject* Show(EffectKind effect, std::vector<EffectParams> parts, bool always) {
    // `parts_` can be read here because it is never empty: it begins with one part and is only
    // replaced by lists that have some.
    if (parts.empty()) return always ? EffectCreate(effect, kNoObjectList, parts_.front()) : nullptr;
    parts_ = std::move(parts);
    return EffectCreateMulti(effect, kNoObjectList, parts_);
  }

  void MakeFan() {
    const Vec3 origin = frame_.Behind(kFanPlace);
    std::vector<EffectParams> parts;
    // One piece for each range of angles, at a random angle within it, so the pieces spread around
    // the circle without being regular.
    for (const auto& [low, high] : angles_) {
      const float angle = RandFloatRange(low, high);
      // Kept without the slope, because the ring spreads flat.
      circle_.push_back({std::cos(angle), std::sin(angle), 0});
      const Vec3 way = circle_.back() + Vec3{0, 0, kFanSlope};
      const Vec3 velocity = frame_.ToWorld(Speed(Vec3Normalize(way), params_.fanSpeeds));
      // The part is added at the end of the loop body, so the size is the index of the current
      // piece, and emitter and piece share it. There must be an emitter for every range of angles.
      Burst::Emitter& emitter = burst_.emitters[parts.size()];
      Vec3 angles{};
      VecToAngles(velocity, &angles);
      emitter = {origin + velocity * (params_.emitterStart * params_.scale),
                 {angles.x, angles.y},
                 RandomIn(params_.emitterSpeeds)};
      parts.push_back(Flying(origin, velocity));
    }
    burst_.effects[kFan] = Show(row_.fan, std::move(parts), makesAll_);
  }

  void MakeRing() {
    const Vec3 center = frame_.Behind(kRingPlace);
    std::vector<EffectParams> parts;
    // The ring borrows the fan's directions and cannot have more parts than the fan: a ring count
    // of 8 with 5 fan pieces makes 5.
    for (int i = 0; i < std::min<int>(params_.ringCount, circle_.size()); ++i) {
      const Vec3 velocity = frame_.ToWorld(Speed(circle_[i], params_.ringSpeeds));
      parts.push_back(Flying(center + circle_[i] * params_.ringRadius, velocity));
    }
    burst_.effects[kRing] = Show(row_.ring, std::move(parts), makesAll_);
  }

  void MakeSpray() {
    std::vector<EffectParams> parts;
    for (int i = 0; i < params_.sprayCount; ++i) {
      // y is drawn before x, and BurstAgain does the same. Both run from -0.5 to 0.5, and z stays
      // 0, so the sparks fly in the plane that the camera faces.
      const float y = RandFloat() - 0.5f, x = RandFloat() - 0.5f;
      parts.push_back(Flying(frame_.Behind(0), frame_.ToWorld(Speed(DirectionOf({x, y, 0}), params_.spraySpeeds))));
    }
    burst_.effects[kSpray] = Show(row_.spray, std::move(parts), makesAll_);
  }

  /// All along the last direction.
  void MakeStreak() {
    std::vector<EffectParams> parts;
    for (int i = 0; i < params_.streakCount; ++i) {
      const float length = RandomIn(params_.streakLengths) * params_.scale;
      // `last_` is a velocity and not a unit vector, so the length multiplies its speed: a last
      // speed of 3 and a length of 2 at scale 1 give 6. It comes from the spray, or from the ring
      // or the fan if there were no sparks.
      parts.push_back(Flying(frame_.Behind(0), last_ * length));
    }
    burst_.effects[kStreak] = Show(row_.streak, std::move(parts), makesAll_);
  }

  void MakePieces() {
    const Vec3 origin = frame_.Behind(kPiecesPlace);
    std::vector<EffectParams> parts;
    for (int i = 0; i < burst_.PieceCount(); ++i) {
      // Separate variables fix the order of the draws as z, y, x. y is not negative and z not
      // positive, so the pieces start upwards and to one side in depth.
      const float z = RandFloatRange(-1, 0), y = RandFloatRange(0, 1), x = RandFloatRange(-1, 1);
      const Vec3 way = DirectionOf({x, y, z}), &speeds = params_.pieceSpeeds;
      // Each axis has its own speed, so the final direction may differ from `way`.
      burst_.pieces[i] = {origin, {way.x * speeds.x, way.y * speeds.y, way.z * speeds.z}};
      parts.push_back(At(origin));
    }
    // Both trails start from the same parts. They are made even without pieces, whatever
    // `makesAll_` says.
    for (int i = 0; i < 2; ++i) burst_.trails[i] = Show(row_.trails[i], parts, true);
  }

  // The order of declaration is the order of construction: `params_` needs `burst_`, `angles_`
  // needs `params_`, and the first part in `parts_` is made by At from `params_` and `frame_`.
  Burst& burst_;
  const SpawnKindParams& params_;
  const EffectRow& row_;
  const bool makesAll_;
  const BurstFrame frame_;
  const std::span<const Range> angles_;
  std::vector<Vec3> circle_;                               ///< the directions of the fan
  Vec3 last_{};                                            ///< the last velocity, as the camera sees it
  std::vector<EffectParams> parts_{At(frame_.Behind(0))};  ///< of the last group
};

bool SpawnInitScatterBurst(Burst* burst) {
  burst->Begin();
  Scatter(*burst, kFire, false).Make();
  return true;
}
void SpawnUpdateScatterBurst(Burst* burst) {
  if (burst->HasFinished()) return;
  const Vec3 drift = burst->Drift();
  burst->FeedEmitters();
  burst->StepPieces(drift, kFadeStart, 3);
  burst->Advance();
}

// It goes on around the place for a while.

constexpr float kEmissionEnd = 30, kLeastAside = 1, kMostAside = 5, kLeastSize = 0.7f, kGreatestSize = 1.2f;
// Used twice: as the time between repeated bursts, and as the last argument of StepPieces, where
// the plain burst passes 3. A change affects both.
constexpr int kInterval = 5;

// Feeds more parts to the fan, spray and front effects that the burst already has, and creates
// none. That is why SpawnInitScatterBurstRow makes effects even for groups without parts.
void BurstAgain(Burst& burst) {
  const SpawnKindParams& params = burst.Params();
  const auto aside = [&] {
    // Stored before the sign is drawn, because the operands of one product may be evaluated in
    // either order. At scale 2 the result lies 2 to 10 to either side, so the new place is never
    // the old one.
    const float distance = RandFloatRange(kLeastAside, kMostAside) * params.scale;
    return distance * RandSign();
  };
  const float x = aside(), y = aside();
  const Vec3 center = burst.position + Vec3{x, y, 0};
  const float size = params.scale * RandFloatRange(kLeastSize, kGreatestSize);
  const EffectParams here{.position = center, .pair = Vec2{size, size}};
  const BurstFrame frame(center);

  EffectParams part = here;
  part.position = frame.Behind(kFanPlace);
  for (const auto& [low, high] : FanAngles(fanAngles, params)) {
    const float angle = RandFloatRange(low, high);
    const Vec3 way = Vec3Normalize({std::cos(angle), std::sin(angle), +kFanSlope});
    part.direction = frame.ToWorld(way * (RandomIn(params.fanSpeeds) * params.scale));
    EffectApplyParams(burst.effects[kFan], part);
  }
  // Starts over from the common values, so that the fan's place and last direction do not carry
  // over to the spray.
  part = here;
  for (int i = 0; i < params.sprayCount; ++i) {
    const float up = RandFloat() - 0.5f, right = RandFloat() - 0.5f;
    part.direction = frame.ToWorld(DirectionOf({right, up, 0}) * (RandomIn(params.spraySpeeds) * params.scale));
    EffectApplyParams(burst.effects[kSpray], part);
  }
  part = here;
  part.position = frame.Behind(kFrontPlace);
  EffectApplyParams(burst.effects[kFront], part);
}

bool SpawnInitScatterBurstRow(Burst* burst) {
  burst->Begin();
  // Scatter keeps a reference to the row, so Make is called in the same expression, while even a
  // temporary row still exists.
  Scatter(*burst, burst->Params().colors < 0 ? +kSecondRow : +kFirstRow, true).Make();
  return true;
}
void DebrisKindUpdate(Burst* burst) {
  if (burst->HasFinished()) return;
  const Vec3 drift = burst->Drift();
  // Moved before BurstAgain, so that new parts appear around the place the burst has now. At time
  // 0 it stays where it was created.
  if (burst->time > 0) burst->position += drift;
  // Repeats on ticks whose whole time is a multiple of 5 and below 30, so 25 is the last.
  if (burst->IsTick() && burst->time < kEmissionEnd && ToInt(burst->time) % kInterval == 0) BurstAgain(*burst);
  burst->FeedEmitters();
  burst->StepPieces(drift, kFadeStart, kInterval);
  burst->Advance();
}

}  // namespace

const SpawnKind kScatterBurst{SpawnInitScatterBurst, SpawnUpdateScatterBurst, nullptr, SpawnReleaseTrailFx6};
const SpawnKind kDebrisBurst{SpawnInitScatterBurstRow, DebrisKindUpdate, nullptr, SpawnReleaseTrailFx6};

}  // namespace title
