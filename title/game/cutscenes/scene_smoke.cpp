// Scenes with something large that lies in its smoke.
#include <algorithm>
#include <optional>

#include "title/engine/animation/model_objects.h"
#include "title/engine/animation/models.h"
#include "title/engine/effects/effect.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/cutscenes/scene_code.h"
#include "title/game/cutscenes/scene_props.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

constexpr int kFramesAhead = 240;                   ///< that the smoke has risen before the scene
const Constant<int32_t> kFeedPause{0x8252DDF4, 3};  ///< updates between those that feed the small smoke
const Constant<float> kWind{0x820090F4, -0.7f}, kGround{0x820090F8, -50};

struct SmokeKinds {
  EffectKind small, large;
  uint32_t model;
};
constexpr SmokeKinds kByDay{kEffectSmallClouds, kEffectLargeClouds, kModelWreck},
    kAtNight{kEffectSmallCloudsAtNight, kEffectLargeCloudsAtNight, kModelWreckAtNight};

// Goes by the class of the active object set: 2 gives the night kinds, any other value those of
// the day.
SmokeKinds KindsNow() {
  constexpr uint32_t kNightClass = 2;
  return Task55StateGetEntryBits(kFlowPlay, StageObjGetActiveSetId()) == kNightClass ? kAtNight : kByDay;
}

// Holds the smoke and the model in it for as long as the scene's code lives. It can't be copied,
// as the destructor of a copy would stop the same effects again.
class SmokeField {
 public:
  SmokeField();
  ~SmokeField();
  SmokeField(const SmokeField&) = delete;
  SmokeField& operator=(const SmokeField&) = delete;
  void Update();

 private:
  EffectParams SmallParams(int i) const {
    return {.position = smallSmokePlaces[i], .direction = Vec3{}, .matrix = place_};
  }
  EffectParams LargeParams(int i) const {
    return {.position = largeSmoke[i].position, .direction = largeSmoke[i].direction, .matrix = place_};
  }
  /// Whether the small smoke is fed in this update.
  bool CountPause() {
    // With a pause of 3, three calls find 3, 2 and 1 and return false. The fourth finds 0, sets
    // the count back to 3 and returns true.
    if (pause_-- > 0) return false;
    pause_ = kFeedPause;
    return true;
  }

  // Worked out once, when the field is made. The model and all the effects get the same matrix,
  // which keeps them together.
  const Matrix place_ = MatrixPlace(*smokePosition, *smokeAngles);
  HeldObject model_;
  // One effect for each row of its table, so that one index serves both.
  Ptr<DisplayObject> small_[smallSmokePlaces.size()], large_[largeSmoke.size()];
  int32_t pause_ = kFeedPause;  ///< updates until the small smoke is fed
};

// Lets each effect run ahead by itself, which takes 240 steps for every one of them before the
// scene's first update.
SmokeField::SmokeField() {
  const SmokeKinds kinds = KindsNow();
  for (int i = 0; i < std::ssize(small_); ++i) {
    small_[i] = EffectCreate(kinds.small, kNoObjectList, SmallParams(i));
    // The drift is set before the run ahead, so that it applies to those 240 frames too.
    EffectSetDrift(small_[i], *smallSmokeDrift);
    for (int frame = 0; frame < kFramesAhead; ++frame) {
      EffectRunFrame(small_[i]);
      // All small effects share one count. 240 calls are 60 full rounds of four, so each effect
      // begins with the same count, is fed 60 times and leaves the count at 3 for Update.
      if (CountPause()) EffectApplyParams(small_[i], SmallParams(i));
    }
  }
  model_ = ObjectCreateModel(kinds.model, place_);
  for (int i = 0; i < std::ssize(large_); ++i) {
    large_[i] = EffectCreate(kinds.large, kNoObjectList, LargeParams(i));
    EffectSetDrift(large_[i], largeSmoke[i].drift);
    for (int frame = 0; frame < kFramesAhead; ++frame) {
      EffectRunFrame(large_[i]);
      // The large smoke has no pause: it is fed after each frame here, and in each call of Update.
      EffectApplyParams(large_[i], LargeParams(i));
    }
  }
}

SmokeField::~SmokeField() {
  for (DisplayObject* const smoke : small_) EffectStop(smoke, true);
  for (DisplayObject* const smoke : large_) EffectStop(smoke, true);
}

void SmokeField::Update() {
  GameStateSetAnchor({kWind, 0, 0});
  // Counted once for the whole update, outside the loop. A count for each effect would feed
  // different ones at different times.
  if (CountPause()) {
    for (int i = 0; i < std::ssize(small_); ++i) EffectApplyParams(small_[i], SmallParams(i));
  }
  for (int i = 0; i < std::ssize(large_); ++i) EffectApplyParams(large_[i], LargeParams(i));
}

// What both kinds of smoke scene share: the field, the level of the ground and a caption if the
// scene has one. The derived classes add the choice of the shadow map.
class SmokeScene : public SceneCode {
 public:
  // `smoke_` is a member, so its whole run ahead is over before this body makes the caption and
  // sets the level.
  SmokeScene(const OwnScene& scene, SceneCaption::Way way) {
    if (scene.caption) caption_.emplace(*scene.caption, way);
    SdclSetLevel(kGround);
  }
  void Update(Task39Work&) override {
    if (caption_) caption_->Update();
    smoke_.Update();
  }
  void Draw() override {
    if (caption_) caption_->Draw();
  }

 private:
  // Empty when the scene has no caption, so Update and Draw test it first.
  std::optional<SceneCaption> caption_;
  SmokeField smoke_;
};

// Keeps to shadow map 0 for its whole length: it is chosen once, in the constructor, and no update
// changes it.
class LonelySmokeScene : public SmokeScene {
 public:
  explicit LonelySmokeScene(const OwnScene& scene) : SmokeScene(scene, SceneCaption::kPlaysOnce) {
    SdclSetEnable(true);
    SdclSelectEntry(0);
  }
  void Update(Task39Work& work) override {
    SmokeScene::Update(work);
    // Switched off in each update, not just once at the start.
    for (const int32_t bystander : {19, 24}) Task39EntryElementOff(work, bystander);
  }
};

// Changes the shadow map with the position of the scene, and does without one at its beginning and
// its end.
class SmokeSceneInTurns : public SmokeScene {
 public:
  explicit SmokeSceneInTurns(const OwnScene& scene) : SmokeScene(scene, SceneCaption::kStays) {}
  void Update(Task39Work& work) override {
    // The spans must stay in rising order, and each includes its end. Frame 1010 has no map, 1011
    // to 1300 have map 0, 1301 to 1460 map 1, and from 3001 on there is none again.
    constexpr struct {
      int32_t end;  ///< frames
      int32_t map;
    } kSoftened[] = {{1010, kNoShadowMap}, {1300, 0}, {1460, 1}, {1730, 2}, {3000, 0}, {INT32_MAX, kNoShadowMap}};
    SmokeScene::Update(work);
    const int32_t frame = ToInt(Task39GetFloat16());
    // The last span ends at INT32_MAX, so one is always found and the result can be read without a
    // test.
    const int32_t map = std::ranges::find_if(kSoftened, [frame](const auto& span) { return frame <= span.end; })->map;
    SdclSetEnable(map != kNoShadowMap);
    // kNoShadowMap is no entry to select; it only turns the shadows off.
    if (map != kNoShadowMap) SdclSelectEntry(map);
  }
};

}  // namespace

// The caller owns the new code and ends the smoke by destroying it.
UniquePtr<SceneCode> SceneWithSmoke(Task39Work&, const OwnScene& scene) {
  return UniquePtr<SceneCode>(MemNew<LonelySmokeScene>(scene));
}
UniquePtr<SceneCode> SceneWithSmokeInTurns(Task39Work&, const OwnScene& scene) {
  return UniquePtr<SceneCode>(MemNew<SmokeSceneInTurns>(scene));
}

}  // namespace title
