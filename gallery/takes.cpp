/*
 * Shows effects at three ages side by side. A take's begin function makes its display objects and
 * returns a Life, which sets their parameters for a given age; Draw(const Take&) renders the
 * islands with it, lets tasks run between the pictures and copies the middle of each into one
 * result. A Life is called just when a picture is drawn, not for each frame between, so it has to
 * work everything out from the age and can't add up steps.
 */
#include "gallery/takes.h"

#include <algorithm>

#include "gallery/effects.h"
#include "sample/animated_models.h"
#include "sample/banks.h"
#include "sample/writers/mesh_builder.h"
#include "title/engine/animation/model_objects.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/view.h"
#include "title/game/player/player_record.h"

using namespace title;

namespace gallery {
namespace {

// The sample game has no models of its own for these.
constexpr int kBank = 48;

/// The outline of an aircraft.
sample::Model MakeGroundShadow() {
  sample::MeshBuilder shadow(0);
  // Both halves share the middle line from nose to tail. Mirroring by side reverses the order of
  // the corners, and the material is two-sided.
  for (const float side : {-1.f, 1.f}) {
    const Vec3 corners[] = {{0, 0, -2}, {side * 2, 0, 0.8f}, {side * 1.8f, 0, 1.3f}, {0, 0, 1}};
    shadow.AddFace(corners, {0, 1, 0});
  }
  shadow.MapColor([](const sample::MeshVertex&) -> Vec4 { return {0, 0, 0, 0.6f}; });
  const uint32_t flags = sample::kCovers | kMaterialTwoSided | kMaterialNoFog;
  return {"ground_shadow", {sample::MakeUnlit("basic", -1, flags)}, {shadow.Finish()}};
}
const sample::Banks kBanks{{kBank, {"gallery", [] { return sample::Bank{{MakeGroundShadow()}, {}}; }}}};

sample::AnimatedModel Showing(const char* mesh, const std::vector<sample::AnimatedCurve>& curves = {}) {
  return {.main = {{{.resource = mesh, .flags = kNodeClipLoops, .curves = curves}}, 0, 1}};
}
const sample::AnimatedModels kModels{
    {kModelGroundShadow, [] { return Showing("ground_shadow"); }},
    {kModelStreaks, [] {
       // The curve runs from 0 at time 0 to 60 at time 1 on the third translation channel, and the
       // clip loops.
       return Showing("mode_streaks", {sample::Line(kChannelTranslation + 2, {{0, 0}, {1, 60}})});
     }}};

/// Throws its shadow on what is drawn with it.
void DrawAircraft(const char* name, const Matrix& place) {
  RenderSetPassMask(1 << kSceneMain);
  SdclPushState(0, place.Translation());
  DrawModel(name, place);
  SdclPopState();
}

/// An aircraft rolls while it flies on, below another one.
Life BeginShadows() {
  // Both the shadow and the aircraft take their place from this one function, which keeps them
  // together at any age.
  const auto placeAt = [](int age) {
    Matrix place = Matrix::Identity();
    MatrixApplyTranslate(place, {0, 22, -60 - 0.1f * float(age)});
    MatrixApplyRotateY(place, 0.02f * float(age));
    return place;
  };
  DisplayObject* const shadow = ObjectCreateTypedB(placeAt(0), 0, 1);
  return [=](int age) {
    const Matrix place = placeAt(age);
    // The strength falls from 1 to 0.75 and 0.5 at ages 0, 30 and 60.
    ObjectSetParams(shadow, GroundShadowParams{place, 1 - float(age) / 120});
    DrawAircraft("swallow", place);
    Matrix above = place;
    MatrixApplyTranslate(above, {3, 5, -6});
    DrawAircraft("tern", above);
  };
}

/// They get stronger.
Life BeginStreaks() {
  playerRecords[0].position = kFocus;
  DisplayObject* const streaks = ObjectCreateKind12(0);
  // At ages 0, 20 and 40 this gives 0, 0.5 and 1.
  return [streaks](int age) { ObjectSetParams(streaks, ViewModelParams{float(age) / 40}); };
}

/// Two rise out of the sea, and birds pass between them.
Life BeginPlaced() {
  // They start 240 below the sea's level and climb 4 for each step of age: -120 at age 30, and 0
  // at age 60, where min stops them.
  const auto placeAt = [](float x, int age) { return Vec3{x, std::min(0.f, 4 * float(age) - 240), -1300}; };
  DisplayObject* const left = ObjectCreateModelAlt(kModelLighthouse, placeAt(-200, 0));
  DisplayObject* const right = ObjectCreateModelAlt(kModelWindWheel, placeAt(200, 0));
  ObjectCreateKind15({0, 0, -600});
  return [=](int age) {
    ObjectSetParams(left, StageModelParams{.position = placeAt(-200, age)});
    ObjectSetParams(right, StageModelParams{.position = placeAt(200, age)});
  };
}

Life BeginNearBurst() {
  // The burst lies 25 units from the eye on the line to the focus, so it is in the middle of the
  // picture.
  const Vec3 place = kEye + Vec3Normalize(kFocus - kEye) * 25;
  GameStateSetPosition(place);
  SpawnCreate(kBurstNearCamera, place, {0, 1, 0});
  // There is nothing to update, but the function can't be left empty: Draw takes an empty Life for
  // one that hasn't begun and would spawn the burst again.
  return [](int) {};
}

}  // namespace

std::span<const Take> Takes() {
  // The list is static because the returned span only refers to it.
  static const Take takes[] = {{"ground_shadow", 30, {0, 50, -25}, {0, 15, -62}, BeginShadows},
                               {"streaks", 20, kEye, kFocus, BeginStreaks},
                               {"placed_models", 30, {0, 150, 0}, {0, 150, -100}, BeginPlaced},
                               {"near_burst", 8, kEye, kFocus, BeginNearBurst}};
  return takes;
}

Picture Draw(const Take& take) {
  Archipelago scene = MakeArchipelago();
  std::erase_if(scene.models, [](const PlacedModel& model) { return model.step != Vec3{}; });  // aircraft
  Draw(kPlainScene, scene);                                                                    // for the camera
  ViewSetLookAt(take.eye, take.focus, 0);

  // In a picture 1280 wide a part is 426 wide, and the three parts cover 1278 columns.
  constexpr int kPictures = 3, kPart = kWidth / kPictures;
  Life life;
  int age = 0;
  const auto draw = [&](int) {
    scene.Draw(0);
    // The take begins inside the first picture, after the islands are drawn, and not again for the
    // later ones.
    if (!life) life = take.begin();
    life(age++);
  };
  Picture result;
  for (int i = 0; i < kPictures; ++i) {
    Picture picture = Draw(kPlainScene, draw);
    for (int y = 0; y < kHeight; ++y) {
      std::copy_n(&picture.At((kWidth - kPart) / 2, y), kPart, &result.At(i * kPart, y));
    }
    // Drawing has already counted the age up by one. If a picture calls draw once, 30 frames
    // between pictures mean ages 0, 30 and 60, with 29 task frames run here after each.
    for (; age < (i + 1) * take.frames; ++age) TaskRunFrame();
  }
  ClearScene();
  // The view is global, so the usual one is put back for whatever is drawn next.
  ViewSetLookAt(kEye, kFocus, 0);
  return result;
}

}  // namespace gallery
