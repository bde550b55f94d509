/*
 * Shows models that come up, grow, turn and fade out over a short life. AttachCreateInto checks
 * its arguments, takes a display object, fills it from its kind and the caller's parameters, and
 * sets AttachObjectUpdate and AttachObjectDraw as its callbacks. The update steps the state and
 * hands an expired object to AttachRelease; the draw only reads it. attachedCount is raised at
 * creation and lowered at release. The object also keeps the address of the owner's handle, so
 * that memory has to outlive it.
 */
#include "title/engine/effects/attached.h"

#include <algorithm>
#include <array>
#include <numbers>

#include "title/engine/core/pause.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/effects/effect_table.h"
#include "title/engine/effects/screen_copy.h"
#include "title/engine/found/found_table.h"
#include "title/engine/math/matrix.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr int32_t kRingModel = 0x150014;
constexpr int kKinds = 2;
const std::array<AttachKind, kKinds> kStandIns{{
    {.lifetime = 26,
     .scale = {4, 4, 4},
     .growth = {2.4f, 2.4f, 2.4f},
     .strength = 10,
     .expires = 1,
     .bentModel = kRingModel,
     .turn = {0, 0, 0.05f}},
    // Its owner lets it grow. It lies flat, and is one metre wide.
    {.lifetime = 40,
     .scale = {0.5f, 0.5f, 0.5f},
     .strength = 10,
     .expires = 1,
     .bentModel = kRingModel,
     .angles = {-std::numbers::pi_v<float> / 2, 0, 0}},
}};

// The negated comparison turns away a lifetime that isn't a number as well as one of zero, which
// Move would divide by. A row also needs at least one model, and a scale or growth other than
// zero.
bool IsKind(const Ptr<const AttachKind>& row) {
  const AttachKind* const kind = EffectRecordAt(row);
  if (!kind || !(kind->lifetime > 0) || !IsSensible(kind->lifetime) || !IsSensible(kind->strength)) return false;
  const auto isModel = [](int32_t model) {
    return model == kNoResource || (model > 0xFFFF && IsModelId(uint32_t(model)));  // bank 0 has no models
  };
  return kind->expires <= 1 && isModel(kind->bentModel) && isModel(kind->model) &&
         (kind->bentModel != kNoResource || kind->model != kNoResource) && IsSensible(kind->scale) &&
         (kind->scale != Vec3{} || kind->growth != Vec3{}) && IsSensible(kind->growth) && IsSensible(kind->angles) &&
         IsSensible(kind->turn);
}
const FoundTable<Ptr<const AttachKind>> kTable{
    {.name = "rings", .rows = kKinds, .fits = IsKind, .near = kEffectTables}};

/// Null: it isn't known.
const AttachKind* KindOf(int32_t kind) {
  if (kind < 0 || kind >= kKinds) return nullptr;
  if (!IsGameLoaded()) return &kStandIns[size_t(kind)];
  const auto rows = kTable.Rows();
  return rows.empty() ? nullptr : rows[size_t(kind)].get();
}

constexpr int kMostAttached = 32;
int attachedCount = 0;

constexpr int kBentLayer = 31;

struct Attached : DisplayObject {
  static constexpr ObjectType kType = kObjectAttached;

  // Dereferences without a check: AttachCreateInto lets in known kinds only.
  const AttachKind& Kind() const { return *KindOf(kind); }
  Matrix Place() const;

  s32 kind, list;
  Vec3 position;  ///< in the space of the list
  Matrix matrix;
  Vec3 scale;
  // growth is the present size, not a rate: it starts as the scale of the kind and gains the
  // growth of the kind in each step. For kind 0 without a loaded game that is 4, 6.4, 8.8. Drawing
  // multiplies it by scale, the caller's factor.
  Vec3 angles, growth;  ///< so far
  Vec3 motion;
  f32 age, lifetime;
  f32 fade;
  bool drifts;
  Ptr<Ptr<DisplayObject>> handle;  ///< the owner's
};

Matrix Attached::Place() const {
  Matrix place = Matrix::Identity();
  MatrixApplyTranslate(place, position);
  place = MatrixProduct(place, matrix);
  const ObjectList* const frame = ObjectGetList(list);
  return frame ? MatrixProduct(frame->matrix, place) : place;
}

// The direction of the two movements counts, not their size: an anchor of {0, 0, 9} with no
// vertical move gives {0, 0, -1} at a factor and time scale of 1. The zero vector has no direction
// to normalize, hence the early return.
Vec3 Drift() {
  const Vec3 way = GameStateGetAnchor();
  const Vec3 direction{way.x, PlayerGetMove().y, way.z};
  if (direction == Vec3{}) return {};
  return Vec3Normalize(direction) * (-ObjectGetManagerFactor() * TimeScaleGet());
}

void Move(Attached& attached) {
  attached.growth += attached.Kind().growth;
  attached.angles += attached.Kind().turn;
  attached.position += attached.motion;
  if (attached.drifts) attached.position += Drift();
  // With a lifetime of 10 and a time scale of 1 this takes off 0.1 in each step. A lifetime that
  // is changed later alters the pace from there on, since the fade isn't worked out from the age.
  attached.fade = std::max(attached.fade - TimeScaleGet() / attached.lifetime, 0.f);
}

void AttachObjectUpdate(Attached* attached) {
  if (attached->age > 0) Move(*attached);  // it is shown once as it begins
  attached->age += TimeScaleGet();
  // A kind that doesn't expire stays until it is released, although its fade reaches 0 and the
  // draw then shows nothing.
  if (attached->age < attached->lifetime || !attached->Kind().expires) return;
  attached->flags |= kObjectFinished;
  AttachRelease(attached);
}

void AttachObjectDraw(const Attached* attached) {
  if (!(attached->fade > 0)) return;
  const AttachKind& kind = attached->Kind();
  const Matrix place = attached->Place();
  const Vec3 inView = ViewGetViewMatrix().TransformPoint(place.Translation());
  // The product of the two lengths can't be smaller than the length of the scaled vector, so the
  // sphere errs on the large side: {1, 1, 1} and {4, 4, 4} give 12 instead of 6.9.
  if (!ViewSphereVisibleSized(inView, Length(attached->scale) * Length(attached->growth))) return;

  const Vec3 &scale = attached->scale, &growth = attached->growth;
  MatrixPushLoad(place);
  MatrixRotateAngles(attached->angles);
  MatrixScale({scale.x * growth.x, scale.y * growth.y, scale.z * growth.z});
  MatrixSubmit();
  if (kind.bentModel != kNoResource) {
    RenderSetDrawLayer(kBentLayer);
    const ScreenCopyDrawRecord bent{
        .model = uint32_t(kind.bentModel), .alpha = attached->fade, .strength = kind.strength};
    RenderQueueDrawCustom({.draw = [bent] { ScreenCopyDraw(bent); }, .blended = true, .depth = inView.z});
    RenderSetDrawLayer(kDefaultDrawLayer);
  }
  if (kind.model != kNoResource) RenderDrawModelByIdAlpha(kind.model, false, attached->fade);
  MatrixPop();
}

}  // namespace

std::span<const AttachKind> AttachStandIns() { return kStandIns; }

void AttachSlotsAlloc() { attachedCount = 0; }
void AttachSlotsFree() { attachedCount = 0; }

void AttachCreateInto(int32_t kind, int32_t objectList, const AttachParams& params, Ptr<DisplayObject>& handle) {
  // Cleared before the checks, so that each refusal below leaves it null.
  handle = nullptr;
  if (!KindOf(kind) || objectList < kNoObjectList || objectList >= kObjectListCount) return;
  if (PauseIsActive() || attachedCount == kMostAttached) return;
  auto* const attached = ObjectAlloc<Attached>();
  if (!attached) return;
  ++attachedCount;

  attached->kind = kind;
  attached->list = objectList;
  attached->position = params.position.value_or(Vec3{});
  if (const ObjectList* const frame = ObjectGetList(objectList)) {
    // The caller's position is brought into the space of the list here; Place applies the list's
    // matrix to it again.
    attached->position = frame->inverse.TransformPoint(attached->position);
  }
  attached->matrix = params.matrix.value_or(Matrix::Identity());
  attached->scale = params.scale.value_or(Vec3{1, 1, 1});
  attached->growth = attached->Kind().scale;
  attached->angles = attached->Kind().angles;
  const float lifetime = params.lifetime.value_or(0);
  attached->lifetime = lifetime > 0 ? lifetime : +attached->Kind().lifetime;
  attached->fade = 1;
  attached->update = AttachObjectUpdate;
  attached->draw = AttachObjectDraw;
  attached->handle = &handle;
  handle = attached;
}

void AttachRelease(DisplayObject* object) {
  auto* const attached = ObjectAs<Attached>(object);
  // An object that is no longer in use is left alone, or attachedCount would fall twice for one
  // model.
  if (!attached || !(attached->flags & kObjectInUse)) return;
  --attachedCount;
  // The owner may have used its handle for another object by now, and that one must stay.
  if (*attached->handle == object) *attached->handle = nullptr;
  Ptr<DisplayObject> released = object;
  ObjectRelease(released);
}

void AttachApplyParams(DisplayObject* object, const AttachParams& params) {
  auto* const attached = ObjectAs<Attached>(object);
  if (!attached) return;
  attached->matrix = params.matrix.value_or(attached->matrix);
  attached->scale = params.scale.value_or(attached->scale);
  attached->lifetime = params.lifetime.value_or(attached->lifetime);
}
void AttachSetMotion(DisplayObject* object, const Vec3& motion) {
  if (auto* const attached = ObjectAs<Attached>(object)) attached->motion = motion;
}
void AttachSetDrift(DisplayObject* object, bool drifts) {
  if (auto* const attached = ObjectAs<Attached>(object)) attached->drifts = drifts;
}

}  // namespace title
