// Scenes with a caption over the picture, and scenes on the deck of a ship, which have one too.
#include "title/engine/lighting/shadows.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/cutscenes/scene_code.h"
#include "title/game/scenery/stage_objects.h"

namespace title {
namespace {

const Constant<float> kLayer{0x820090D8, 9}, kLowLayer{0x82001400, 3};

const Constant<float> kGround{0x820090C8, 90};

// The row has to have a caption, as the constructor dereferences it.
class CaptionScene : public SceneCode {
 public:
  CaptionScene(const OwnScene& scene, SceneCaption::Way way) : caption_(*scene.caption, way) {}
  void Update(Task39Work&) override { caption_.Update(); }
  void Draw() override { caption_.Draw(); }

 private:
  SceneCaption caption_;
};

class DeckScene : public CaptionScene {
 public:
  DeckScene(const OwnScene& scene, SceneCaption::Way way) : CaptionScene(scene, way) {
    SdclSetLevel(kGround);
    StageObjSetFlagBit30(true);
  }
  // The flag lasts as long as this object does, so destroying the scene's code is what takes it
  // back.
  ~DeckScene() override { StageObjSetFlagBit30(false); }
  void Update(Task39Work& work) override {
    CaptionScene::Update(work);
    // Task39UpdateCamera sets the same anchor to the velocity of the camera's path; here it is set
    // to zero on each update.
    GameStateSetAnchor({});
  }
};

class DeckSceneInTurns : public DeckScene {
 public:
  explicit DeckSceneInTurns(const OwnScene& scene) : DeckScene(scene, SceneCaption::kStays), cast_(scene.cast) {}
  void Update(Task39Work& work) override;

 private:
  // Refers into the scene's row, which has to outlive this object. Rows from the static table do.
  const SceneCast& cast_;
};

void DeckSceneInTurns::Update(Task39Work& work) {
  constexpr int32_t kChange = 1300, kSecondFrom = 1650, kSecondTo = 1800;  // frames
  DeckScene::Update(work);
  const int32_t frame = ToInt(Task39GetFloat16());
  // Frame 1300 still belongs to the first part and 1301 to the second.
  const bool isSecond = frame > kChange;
  // Maps are numbered from 0 by place in the list: {8, 6, 5} get 0, 1 and 2. Both lists can use
  // the same maps, because the one that isn't seen gives its maps up.
  const auto show = [&work](std::initializer_list<int32_t> actors, bool areSeen) {
    int32_t map = 0;
    for (const int32_t actor : actors) Task39EntryHold(work, actor, areSeen ? std::optional(map++) : std::nullopt);
  };
  show(cast_.shadows, !isSecond);
  show(cast_.later, isSecond);
  SdclSetEnable(isSecond);
  // Entry 1 is selected from frame 1651 to 1800, entry 0 before and after.
  SdclSelectEntry(frame > kSecondFrom && frame <= kSecondTo ? 1 : 0);
}

}  // namespace

// A caption that stays plays its opening and then goes on to the idle segment, on the higher
// layer. The other kind is just given its animation, without looping.
SceneCaption::SceneCaption(const char* animation, Way way) {
  const bool stays = way == kStays;
  SpriteAnimSetup(sprite_, {.flags = stays ? uint32_t{kSpriteLoops} : 0,
                            .layout = IdRemap(kLayoutMessages),
                            .layer = stays ? kLayer : kLowLayer});
  SpriteAnimSetAnim(sprite_, animation);
  if (stays) SpriteAnimPlaySegmentThen(sprite_, kSpriteOpening, kSpriteIdle);
}

UniquePtr<SceneCode> SceneWithCaption(Task39Work&, const OwnScene& scene) {
  return UniquePtr<SceneCode>(MemNew<CaptionScene>(scene, SceneCaption::kStays));
}
UniquePtr<SceneCode> SceneOnDeck(Task39Work&, const OwnScene& scene) {
  SdclSetEnable(true);
  SdclSelectEntry(0);
  return UniquePtr<SceneCode>(MemNew<DeckScene>(scene, SceneCaption::kPlaysOnce));
}
// Needs no setup like that of SceneOnDeck, since each update enables the shadows and selects the
// entry itself.
UniquePtr<SceneCode> SceneOnDeckInTurns(Task39Work&, const OwnScene& scene) {
  return UniquePtr<SceneCode>(MemNew<DeckSceneInTurns>(scene));
}

}  // namespace title
