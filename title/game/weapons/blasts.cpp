/*
 * Up to 64 blasts are kept in the work of a tagged task, which is looked up by its tag, so that
 * without the task nothing is spawned or hit. SkwvSpawn fills a free record and asks for a model
 * to go with it. Each update lets the radius grow until the blast has reached its full extent and
 * its record is freed. SkwvFindHit compares spheres with the radius of that moment, and the model
 * has no part in it.
 */
#include "title/game/weapons/blasts.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/effects/attached.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr uint32_t kTag = TaskTag("SKWV");
constexpr int kBlastCount = 64;

// How far a blast of size 1 reaches, and how it grows.
const Constant<float> kReach{0x82008BA8, 60}, kGrowth{0x8200238C, 1.5f};
const Constant<float> kInCanyons{0x82001FE0, 10};  ///< how much larger they are where the player flies through

const Constant<float> kModelScale{0x82000F34, 2};
const Constant<float> kModelTilt{0x820023A0, 1.57079633f};
constexpr int32_t kModelKind = 1;
constexpr int kDriftPoint = 4;

struct Blast {
  u32 number;  ///< they are numbered from 1 on; 0: the record is free
  Vec3 center;
  s32 group, player;
  f32 radius, reach, growth;
  s32 driftGroup;
  Ptr<DisplayObject> model;
};
struct SkwvWork {
  Blast blasts[kBlastCount];
  u32 lastNumber;
};
SkwvWork* FindWork() { return TaskGetWork<SkwvWork>(TaskFindByTag(kTag)); }

void Drift(const Blast& blast) {
  const float rate = TimeScaleGet();
  const Vec3 drift = StagePointGetFor(kDriftPoint, blast.driftGroup);
  // At a time scale of 0.5 the drift is passed on doubled. At 0 there is no motion, which avoids a
  // division by zero.
  AttachSetMotion(blast.model, rate > 0 ? drift * (1 / rate) : Vec3{});
}

Matrix PlaceOf(const BlastParams& params) {
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(place, params.center);
  if (!params.facesCamera) return place;
  // The main view is pushed just to read the camera's position, and popped at once so that the
  // caller's view is current again.
  ViewPush(kMainView);
  const Vec3 camera = ViewGetPosition();
  ViewPop();
  Vec3 angles{};
  VecToAngles(params.center - camera, &angles);
  MatrixApplyRotateY(place, angles.y);
  // The model is turned a quarter further about X than the line from the camera to the blast.
  MatrixApplyRotateX(place, angles.x + kModelTilt);
  return place;
}

void Free(Blast& blast) {
  // The model has to be released first, since clearing the record drops the only pointer to it
  // kept here. Clearing also sets number to 0, which makes the record free.
  if (blast.model) AttachRelease(blast.model);
  blast = {};
}

void Grow(Blast& blast) {
  // At size 1 and a time scale of 1 the radius grows by 1.5 in each update and would be 60 in the
  // 40th, which frees the blast. Size scales both growth and reach, so larger blasts last just as
  // long.
  blast.radius = std::fma(blast.growth, TimeScaleGet(), blast.radius);
  if (blast.radius >= blast.reach) return Free(blast);
  if (!blast.model) return;
  const float scale = blast.radius * kModelScale;
  AttachApplyParams(blast.model, {.scale = Vec3{scale, scale, scale}});
  Drift(blast);
}

void SkwvUpdate(SkwvWork* work) {
  for (Blast& blast : work->blasts) {
    if (blast.number) Grow(blast);
  }
}
void SkwvDestroy(SkwvWork* work) { std::ranges::for_each(work->blasts, Free); }

}  // namespace

void SkwvCreate() { TaskCreateTagged<SkwvWork>(kTag, TaskClass::Game, {nullptr, SkwvUpdate, SkwvDestroy}); }

bool SkwvSpawn(const BlastParams& params) {
  SkwvWork* const work = FindWork();
  if (!work) return false;
  Blast* const blast = std::ranges::find_if(work->blasts, [](const Blast& one) { return !one.number; });
  if (blast == std::end(work->blasts)) return false;

  const bool isInCanyon = GameStateGetStageByte();
  // A size of 2 becomes 20 there: the blast reaches 1200 and grows by 30.
  const float size = isInCanyon ? params.size * kInCanyons : params.size;
  *blast = {.number = ++work->lastNumber,
            .center = params.center,
            .group = params.group,
            .player = params.player,
            .reach = size * kReach,
            .growth = size * kGrowth,
            .driftGroup = !params.facesCamera};
  // This scale lasts only until the first Grow, which derives it from the radius: 1.5 gives 3.
  const float scale = isInCanyon ? 0 : +kModelScale;
  AttachCreateInto(kModelKind, kNoObjectList,
                   {.matrix = PlaceOf(params), .scale = Vec3{scale, scale, scale}, .lifetime = kReach / kGrowth},
                   blast->model);
  // Without a model the blast still counts, and can hit.
  if (blast->model) Drift(*blast);
  return true;
}

std::optional<int32_t> SkwvFindHit(const Sphere& sphere, int32_t group) {
  const SkwvWork* const work = FindWork();
  if (!work) return {};
  const Blast* oldest = nullptr;
  for (const Blast& blast : work->blasts) {
    if (!blast.number || (group >= 0 && blast.group != group)) continue;
    // The lowest number is the oldest blast. Records are used again, so their order says nothing
    // about age: number 12 in a later record goes before number 70 in the first.
    if (oldest && oldest->number < blast.number) continue;
    if (SphereOverlap(sphere, {blast.center, blast.radius})) oldest = &blast;
  }
  if (!oldest) return {};
  return +oldest->player;
}

}  // namespace title
