// Models beside those of an actor, which turn towards the camera.
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor_bodies.h"

namespace title {
namespace {

// A list with the mount alone, at rest, closed by index -1. It stands in for the pose of an actor
// that its owner hasn't posed.
constexpr ActorPartSlot kUnmovedMount[] = {{.index = kPartMount}, {.index = -1}};

constexpr Vec3 kRotorPlace{0, 8, 0};
constexpr float kRotorSpeed = 0.3f;  // radians per frame
constexpr float kRotorEnd = 6.2831855f;

/// The place, turned about its z axis towards a point in its own space.
Matrix TurnedTo(const Matrix& place, const Vec3& point) {
  Vec3 angles{};
  // The axes are swapped so that the y angle of the result measures the direction in the place's
  // x-y plane, which is what a turn about z needs.
  VecToAngles({point.x, -point.z, -point.y}, &angles);
  Matrix turned = place;
  MatrixApplyRotateZ(turned, angles.y);
  return turned;
}

Vec3 LocalCamera(const Matrix& place) { return MatrixInverse(place).TransformPoint(ViewGetMain().position); }

}  // namespace

void ActorNodeExtrasUpdate(Actor& actor, const ActorUpdateParams& params) {
  ActorExtraModels& extra = actor.extra;
  const ActorPartSlot* slots = actor.flags & kActorPosed ? params.poseList.get() : kUnmovedMount;
  const std::optional<Matrix> mount = ActorPartMatrix(actor, params.worldMatrix, slots, kPartMount);
  // What is drawn when the model has no mount: both glows at the body, at full opacity.
  extra.matrixA = extra.matrixB = params.worldMatrix;
  extra.opacity = 1;
  if (!mount) return;

  const Vec3 camera = LocalCamera(*mount);
  extra.matrixA = *mount;
  extra.matrixB = TurnedTo(*mount, camera);
  // This is the cosine between the mount's negative z axis and the direction to the camera. A
  // camera at (0, 3, -4) in the mount's space gives 0.8; one on the positive z side gives 0.
  const float behind = -Vec3Normalize(camera).z;
  extra.opacity = behind >= 0 ? behind : 0;
}

void ActorSpinExtrasUpdate(Actor& actor, const ActorUpdateParams& params) {
  ActorExtraModels& extra = actor.extra;
  extra.spinAngle += kRotorSpeed;
  // Starting at 0, the 21st step reaches 6.3, just over a full turn, and begins again at 0.
  if (extra.spinAngle > kRotorEnd) extra.spinAngle = 0;

  extra.matrixA = params.worldMatrix;
  // The shift comes before the spin, so that the rotor turns about its own axis and not about the
  // actor's.
  MatrixApplyTranslate(extra.matrixA, kRotorPlace);
  MatrixApplyRotateY(extra.matrixA, extra.spinAngle);
  extra.matrixB = TurnedTo(extra.matrixA, LocalCamera(extra.matrixA));

  const Vec3 place = extra.matrixA.Translation();
  Vec3 angles{};
  VecToAngles(place - ViewGetMain().position, &angles);
  // Built from the identity: the glow takes over the rotor's place but none of the actor's
  // rotation.
  extra.matrixC = Matrix::Identity();
  MatrixApplyTranslate(extra.matrixC, place);
  MatrixApplyRotateY(extra.matrixC, angles.y);
  MatrixApplyRotateX(extra.matrixC, angles.x);

  extra.opacity = params.paramFlags & kActorShowsExtras ? 1 : 0;
}

}  // namespace title
