/*
 * Flies the model of the select screen through its phases. Fly starts a phase with its frame count
 * at 0; Update counts on, begins the next phase when the time is up, and passes the new matrix to
 * the actor. Waiting and leaving both lead to entering, and entering leads to hovering. Draw
 * relies on the matrix and entry that Update and Show have left.
 */
#include "title/game/menus/select_model.h"

#include "title/engine/lighting/lights.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/menus/select_tables.h"

namespace title {

const Static<SelectEntry[kSelectEntries]> selectEntries{0x82559880};
const Static<s32[kSelectEntries]> selectLights{0x820279C4};

namespace {

constexpr int32_t kWaitFrames = 68;
const Constant<float> kFlightStep{0x82024F3C, 0.125f};
const Constant<Sways> kSways{0x8255985C, {{{0.1f, 60}, {0.15f, 80}, {0.03f, 100}, {0.05f, 70}}}};

}  // namespace

void SelectModel::Fly(Phase phase) {
  phase_ = phase;
  frames_ = 0;
}

// entry_ changes only here, so a model that leaves keeps its own path although the screen is
// already at another entry.
void SelectModel::Show(int32_t entry, int32_t variant) {
  entry_ = entry;
  variant_ = variant;
  ActorDestroy(actor_);
  actor_ = ActorCreate(selectEntries[entry].actorKind, selectVariants[variant], 0, kActorForPlayer, -1);
  ActorClearFlags(actor_, kActorTrails);
}

Vec3 SelectModel::Position() const {
  const SelectEntry& entry = selectEntries[entry_];
  const float t = frames_ * kFlightStep;
  switch (phase_) {
    case kEntering:
      return Vec3Lerp(entry.start, entry.place, t);
    case kLeaving:
      return Vec3Lerp(entry.place, entry.exit, t);
    case kTakingOff:
      return Vec3Lerp(entry.place, entry.takeOff, t);
    default:
      return entry.place;
  }
}

void SelectModel::Update(int32_t entry, int32_t variant) {
  if (phase_ == kHidden) return;
  ++frames_;
  // Above 1, not from 1 on, so the end point is shown too: at 0.125 a frame, frame 8 stands at t =
  // 1 and frame 9 ends the flight.
  const bool hasFlown = frames_ * kFlightStep > 1;
  if ((phase_ == kWaiting && frames_ > kWaitFrames) || (phase_ == kLeaving && hasFlown)) {
    Fly(kEntering);
    Show(entry, variant);
  } else if (phase_ == kEntering && hasFlown) {
    Fly(kHovering);
  } else if (phase_ == kWaiting) {
    return;
  }
  // With entry_, not entry: new colors during the leaving must not bring the next aircraft early.
  if (variant_ != variant) Show(entry_, variant);
  phase_ == kHovering ? hover_.Step(kSways) : hover_.Stop();

  matrix_ = hover_.Place(Position(), selectEntries[entry_].angles * kRadiansPerDegree);
  ActorUpdate(actor_, {.paramFlags = kActorShown, .worldMatrix = matrix_});
}

void SelectModel::Draw() {
  MatrixPushLoad(matrix_);
  SdclPushState(0, matrix_.Translation());
  LightSelectPushSet(selectLights[entry_]);
  MatrixSubmit();
  ActorDraw(actor_, 0);
  LightSelectPop();
  SdclPopState();
  MatrixPop();
}

void SelectModel::Release() {
  ActorDestroy(actor_);
  actor_ = nullptr;
}

}  // namespace title
