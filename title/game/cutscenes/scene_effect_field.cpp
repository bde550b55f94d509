// Scenes with a field of effects around a model. There is one field at most.
#include "title/engine/animation/model_objects.h"
#include "title/engine/effects/effect.h"
#include "title/engine/lighting/environment.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/matrix.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/cutscenes/scene_handlers.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/scenery/stage_objects.h"

namespace title {
namespace {

// Surrounds a model with 33 small and 5 large effects that have run for 240 frames before the
// scene shows them. Create handlers start a stage set and then build the field, update handlers
// feed its effects, and destroy handlers stop them and clear it. They all share the one `field`,
// so a second build without a release between would lose the pointers to the first effects.
// Positions come from fixed tables and are handed over together with one matrix made from
// fieldPosition and fieldAngles.
constexpr int kSmallEffects = 33, kLargeEffects = 5;
constexpr int kFramesAhead = 240;

struct LargeEffect {
  Vec3 position, direction, drift;
  u32 unused36[2];
};
// The entries are read in place at a fixed address, so the size must stay three vectors of 12
// bytes plus two words of 4. Any other size would misplace the entries after the first.
static_assert(sizeof(LargeEffect) == 44);
const Static<Vec3[kSmallEffects]> smallEffectPlaces{0x8252E2D8};
const Static<Vec3> smallEffectDrift{0x8252E464};
const Static<Vec3> fieldPosition{0x8252E470}, fieldAngles{0x8252E47C};
const Static<LargeEffect[kLargeEffects]> largeEffects{0x8252E488};
const Constant<int32_t> kFeedPause{0x8252DDF4, 3};  ///< updates between those that feed the small effects

struct FieldKinds {
  EffectKind small, large;
  uint32_t model;
};
constexpr FieldKinds kDayKinds{kEffectSmallClouds, kEffectLargeClouds, 0x2110000},
    kNightKinds{kEffectSmallCloudsAtNight, kEffectLargeCloudsAtNight, 0x22C0000};
constexpr int32_t kGameMode = 7;
constexpr uint32_t kNightClass = 2;

const Constant<float> kWind{0x820090F4, -0.7f}, kGround{0x820090F8, -50}, kCaptionLayer{0x82001400, 3};
constexpr uint32_t kCaptionLayout = 0x20004;
const Constant<const char*> kCaption23{0x820090FC, "demo_23"}, kCaption28A{0x820090DC, "demo_27a"},
    kCaption28B{0x820090E8, "demo_27b"};

struct EffectField {
  HeldObject model;
  Ptr<DisplayObject> small[kSmallEffects], large[kLargeEffects];
  int32_t pause;  ///< updates until the small effects are fed
};
EffectField field;

Matrix FieldPlace() { return MatrixPlace(*fieldPosition, *fieldAngles); }
EffectParams SmallParams(int effect, const Matrix& place) {
  return {.position = smallEffectPlaces[effect], .direction = Vec3{}, .matrix = place};
}
EffectParams LargeParams(int effect, const Matrix& place) {
  return {.position = largeEffects[effect].position, .direction = largeEffects[effect].direction, .matrix = place};
}

/// Whether the small effects are fed in this update.
bool CountPause() {
  // With a pause of 3, three calls return false while the count goes from 3 to 0. The fourth finds
  // 0, winds the count up again and returns true, so one call in four feeds.
  if (field.pause-- > 0) return false;
  field.pause = kFeedPause;
  return true;
}

void Task39EffectFieldBuild() {
  // The choice between day and night depends on the active stage set, which is why the create
  // handlers start their set before they build.
  const bool isNight = Task55StateGetEntryBits(kGameMode, StageObjGetActiveSetId()) == kNightClass;
  const FieldKinds& kinds = isNight ? kNightKinds : kDayKinds;
  const Matrix place = FieldPlace();
  field.pause = kFeedPause;
  for (int i = 0; i < kSmallEffects; ++i) {
    const EffectParams params = SmallParams(i, place);
    DisplayObject* const effect = field.small[i] = EffectCreate(kinds.small, kNoObjectList, params);
    EffectSetDrift(effect, *smallEffectDrift);
    // The 240 runs contain 60 feeds, one after each fourth run, so the shared pause is back at 3
    // for the next effect. This holds while kFramesAhead is a multiple of kFeedPause + 1.
    for (int frame = 0; frame < kFramesAhead; ++frame) {
      ObjectCallHandler(effect);
      if (CountPause()) EffectApplyParams(effect, params);
    }
  }
  field.model = ObjectCreateModel(kinds.model, place);
  for (int i = 0; i < kLargeEffects; ++i) {
    const EffectParams params = LargeParams(i, place);
    DisplayObject* const effect = field.large[i] = EffectCreate(kinds.large, kNoObjectList, params);
    EffectSetDrift(effect, largeEffects[i].drift);
    for (int frame = 0; frame < kFramesAhead; ++frame) {
      ObjectCallHandler(effect);
      // Large effects are fed after each run without a pause, the same rhythm that
      // Task39EffectFieldUpdate keeps.
      EffectApplyParams(effect, params);
    }
  }
}

// Needs a built field, since the pointers are passed on untested. The model and the drifts keep
// what the build gave them.
void Task39EffectFieldUpdate() {
  GameStateSetAnchor({kWind, 0, 0});
  const Matrix place = FieldPlace();
  if (CountPause()) {
    for (int i = 0; i < kSmallEffects; ++i) EffectApplyParams(field.small[i], SmallParams(i, place));
  }
  for (int i = 0; i < kLargeEffects; ++i) EffectApplyParams(field.large[i], LargeParams(i, place));
}

// The effects are stopped before the field is cleared, because it holds the pointers needed to
// stop them. The assignment also empties the model's holder.
void Task39EffectFieldRelease() {
  for (DisplayObject* const effect : field.small) EffectStop(effect, true);
  for (DisplayObject* const effect : field.large) EffectStop(effect, true);
  field = {};
}

/// Three actors throw their shadows.
void CreateWithShadows(Task39Work& work, const char* caption, const std::array<int32_t, 3>& actors) {
  SceneCaptionOpen(work, caption);
  StageObjStartSet(28);
  SdclSetLevel(kGround);
  // The place in the list is the number of the shadow map: with {13, 11, 12}, object 13 gets map
  // 0, object 11 map 1 and object 12 map 2.
  for (int32_t map = 0; map < std::ssize(actors); ++map) Task39EntryHold(work, actors[map], map);
  Task39EffectFieldBuild();
}

}  // namespace

void Task39HandlerEffectsCreate(Task39Work&) {
  StageObjStartSet(23);
  Task39EffectFieldBuild();
  SdclSetEnable(true);
  SdclSetLevel(kGround);
  SdclSelectEntry(0);
}
void Task39HandlerEffectsSpriteCreate(Task39Work& work) {
  Sprite& sprite = SceneMemoryCreate<SceneCaption>(work).sprite;
  SpriteAnimCreateSimple(sprite, IdRemap(kCaptionLayout), kCaptionLayer);
  SpriteAnimSetAnim(sprite, kCaption23);
  Task39HandlerEffectsCreate(work);
}
void Task39HandlerEffectsSprite28A(Task39Work& work) { CreateWithShadows(work, kCaption28A, {13, 11, 12}); }
void Task39HandlerEffectsSprite28B(Task39Work& work) { CreateWithShadows(work, kCaption28B, {15, 13, 14}); }

void Task39HandlerEffectsUpdate(Task39Work& work) {
  Task39EffectFieldUpdate();
  for (const int32_t object : {19, 24}) Task39EntryElementOff(work, object);
}
void Task39HandlerEffectsSpriteUpdate(Task39Work& work) {
  Task39HandlerSpriteUpdate(work);
  Task39HandlerEffectsUpdate(work);
}
void Task39HandlerEffectsSdclSchedule(Task39Work& work) {
  constexpr struct {
    int32_t end;  ///< frames
    int32_t map;
  } kSoftened[] = {{1010, kNoShadowMap}, {1300, 0}, {1460, 1}, {1730, 2}, {3000, 0}, {INT32_MAX, kNoShadowMap}};
  Task39HandlerSpriteUpdate(work);
  const int32_t frame = ToInt(Task39GetFloat16());
  // The first span whose end is not yet passed wins, so the ends must ascend: frame 1010 has no
  // map, 1011 has map 0 and 1301 has map 1. The closing INT32_MAX matches whatever frame comes, so
  // the result can be dereferenced without a test.
  const int32_t map = std::ranges::find_if(kSoftened, [frame](const auto& span) { return frame <= span.end; })->map;
  SdclSetEnable(map != kNoShadowMap);
  if (map != kNoShadowMap) SdclSelectEntry(map);
  Task39EffectFieldUpdate();
}

void Task39HandlerEffectsDestroy(Task39Work&) {
  Task39EffectFieldRelease();
  StageObjRestartSet();
}
void Task39HandlerEffectsSpriteDestroy(Task39Work& work) {
  Task39EffectFieldRelease();
  Task39HandlerSpriteDestroy(work);
}

}  // namespace title
