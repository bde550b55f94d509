/*
 * Runs a start-up task that shows an animated title picture while it loads data that outlives the
 * task. Update takes it through a chain of states: first the picture's own banks, then everything
 * else behind the running animation, then a pause before the task kills itself. One countdown
 * serves both the short wait at the start and that pause. Destroy gives back only the picture's
 * two banks; the shared data stays until SysSharedDataRelease is called.
 */
#include "title/game/flow/system_load.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "title/engine/animation/figures.h"
#include "title/engine/animation/model_bank_file.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/system.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/frame/render_passes.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/input/pad.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/screen_effects/screen_fx.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"
#include "title/engine/text/texts.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/motion.h"
#include "title/game/stages/stage_data.h"
#include "title/game/stages/stage_placement.h"

namespace title {
namespace {

// The title picture.
constexpr int kSpriteBank = 8, kImageBank = 10;
const Constant<const char*> kAnimation{0x8208CBA4, "start_up"};
const Constant<const char*> kStart{0x8208CB84, "start"}, kStartInRegion1{0x8208CB8C, "start_2"},
    kEnd{0x8208CB98, "end"};
const Constant<float> kBackgroundLayer{0x8200179C, 14}, kPictureLayer{0x82001350, 15}, kTextLayer{0x82001378, 16};

// Its text lies between two points of the animation.
const Constant<const char*> kTextLeft{0x8208CBC0, "n_text_left"}, kTextRight{0x8208CBB0, "n_text_right"};
constexpr int kTextFont = 5;

const Constant<float> kRest{0x82001994, 5};       // seconds from the animation's end on
const Constant<float> kSkippable{0x82001400, 3};  // the last of these

// Whoever holds these buttons down hears a jingle.
constexpr uint32_t kJingleButtons = 0x6;
constexpr int kJingle = 22;
const Constant<float> kJingleFrame{0x8200172C, 18}, kJingleFrameElsewhere{0x8208CB80, 130};

constexpr int kSharedBanks[] = {39, 42, 24, 21, 22, 20, 36, 4, 3, 5, 10, 15};

// The task passes through these in order and never goes back. Init sets no state, so the task
// counts on its work starting out zeroed, which makes WaitForPictures the first.
enum class State { WaitForPictures, LoadAnimation, LoadAll, Rest, End };

struct SysLoadWork {
  State state;
  int32_t countdown;  ///< in frames
  bool jingleIsOver;
  Sprite animation;
};

// Region class 0 has its own layout and the others share the second one. Class 1 alone starts at
// start_2; the rest play from start.
void StartAnimation(SysLoadWork* work) {
  const int region = SysGetRegionClass();
  SpriteAnimCreateWithAnim(work->animation, region == 0 ? kLayoutTitlePicture : kLayoutTitlePictureAbroad, kAnimation,
                           kPictureLayer);
  SpriteAnimPlaySegment(work->animation, {region == 1 ? kStartInRegion1 : kStart, kEnd});
  SpriteAnimResume(work->animation);
}

void StartLoading() {
  SndTaskCreate();
  ScreenFxPackageLoadStart();
  TextCodeMapLoad();
  ModelBankFileStart();
  StagePlacementLoadStart();
  StrTableLoadStart();
  SndQueueSetup();
  ResourceBanksInit();
  Task45FilesLoad();
  CollideSystemInit();
  // Stays on while the shared banks load; Update turns it off once IsRestLoading returns false.
  ResourceBankSetLoadAtOnce(true);
  std::ranges::for_each(kSharedBanks, ResourceBankAcquire);
  MotionTableRequestDefault();
}

// The calls differ in what true means: TextCodeMapPoll reports busy, the other three report done.
// The chain stops at the first unfinished one, so a later one is not asked until those before it
// are through.
bool IsFirstPartLoading() {
  return !ScreenFxPackagePoll() || TextCodeMapPoll() || !ModelBankFileReady() || !StageLoadedGet();
}

bool IsRestLoading() {
  return StrTableLoadPoll() || SpriteBank2IsLoading() || SndIsLoading() || ResourceNamesIsLoading() ||
         Task45FilesBusy() || CollideCommonGroupBusy() || std::ranges::any_of(kSharedBanks, ResourceBankIsLoading);
}

// There is one chance: the first call at or past the frame settles it, whether or not the buttons
// are held. Update calls this only in LoadAll, so if loading ends before that frame, no jingle
// plays.
void PlayJingle(SysLoadWork* work) {
  const float frame = SysGetRegionClass() == 0 ? kJingleFrame : kJingleFrameElsewhere;
  if (work->jingleIsOver || SpriteAnimGetFrame(work->animation) < frame) return;
  if (PadFindButtonHeld(kJingleButtons) >= 0) SndStreamPlay(kJingle);
  work->jingleIsOver = true;
}

void Init(SysLoadWork* work) {
  work->countdown = 5;
  Draw2DStartUp();
  RenderSetClearColorRgb(0xFFFFFF);
}

void Update(SysLoadWork* work) {
  if (work->state != State::WaitForPictures) {
    SpriteAnimUpdate(work->animation);
    // Refilled on each update while the animation runs, so the rest counts from its end. It can
    // overlap the second part of the loading; if that takes longer, the countdown is already 0 and
    // Rest ends at once.
    if (!SpriteAnimIsFinished(work->animation)) work->countdown = FrameScale(kRest);
  }
  switch (work->state) {
    case State::WaitForPictures:
      if (work->countdown > 0 || !Draw2DIsReady()) break;
      for (const FramePass pass : {kBackdropPass, kElementsPass}) BrmvSetFlag(pass, true);
      SpriteBankLoad(kSpriteBank);
      ImageBankLoad(kImageBank);
      work->state = State::LoadAnimation;
      [[fallthrough]];
    case State::LoadAnimation:
      if (SpriteBankIsLoading(kSpriteBank) || ImageBankGetState(kImageBank)) break;
      StartAnimation(work);
      StartLoading();
      work->state = State::LoadAll;
      break;
    case State::LoadAll:
      PlayJingle(work);
      if (IsFirstPartLoading()) return;  // the countdown stands still
      if (IsRestLoading()) break;
      ResourceBankSetLoadAtOnce(false);
      if (!MotionTableIsLoading()) work->state = State::Rest;
      break;
    case State::Rest:
      if (!SpriteAnimIsFinished(work->animation)) break;
      // With loading done, if FrameScale gave 300 and 180 frames, Start would first work on the
      // 121st update after the animation's end, when the countdown is 179.
      if (work->countdown < FrameScale(kSkippable) && PadFindButton(kPadStart) >= 0) work->countdown = 0;
      if (work->countdown < 1) work->state = State::End;
      break;
    case State::End:
      TaskKillCurrent();
      break;
  }
  if (work->countdown > 0) --work->countdown;
}

void DrawText(const SpriteAnim* animation) {
  const SpriteNode* left = SpriteAnimFindNodePos(animation, kTextLeft);
  const SpriteNode* right = SpriteAnimFindNodePos(animation, kTextRight);
  const char* text = StrGetById(kTextSavesWhilePlaying);
  if (!left || !right || !text) return;
  TextSelectFont(kTextFont);
  TextSetNextLayer(kTextLayer);
  // The text is centred on the mean height of the two points: with y at 600 and 640 and a text 50
  // high, it runs from 595 to 645.
  const float middle = (left->y + right->y) / 2;
  const float height = TextGetHeight(text, right->x - left->x);
  const auto pixel = [](float place) { return static_cast<int32_t>(std::lround(place)); };
  TextSetPositionFromRect(pixel(left->x), pixel(middle - height / 2), pixel(right->x), pixel(middle + height / 2));
  // Black text that fades with the right point: an alpha of 0.5 gives 127, so the colour is
  // 0x7F000000.
  TextSetColor(static_cast<uint32_t>(right->alpha * 255) << 24);
  TextPrintf(kPlainText, text);
}

void Draw(SysLoadWork* work) {
  if (!Draw2DIsReady() || work->state == State::WaitForPictures) return;
  Draw2DFullScreen(0xFFFFFFFF, kBackgroundLayer);
  SpriteAnimDraw(work->animation);
  DrawText(work->animation);
}

void Destroy(SysLoadWork*) {
  SpriteBankRelease(kSpriteBank);
  ImageBankRelease(kImageBank);
}

}  // namespace

void SysLoadTaskCreate() {
  TaskCreateById<SysLoadWork>(TaskId::SystemLoad, TaskClass::Game, {Init, Update, Destroy, Draw});
}

void SysSharedDataRelease() {
  MotionTableRelease();
  // Goes backwards through the order of acquiring, so bank 15 is let go first and 39 last.
  std::ranges::for_each(kSharedBanks | std::views::reverse, ResourceBankUnref);
  ModelBankFileRelease();
}

}  // namespace title
