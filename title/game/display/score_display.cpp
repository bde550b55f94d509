/*
 * Animates and draws the figures shown during play, all kept in the work of the scores task. At
 * each update the chain counter compares the player's chain with the length it last showed, the
 * icon row follows the level, and the pop-ups drift and are projected to the screen. ScorePopupAdd
 * only claims a free slot; the sprite is made when that pop-up is next updated. The score and the
 * stage's icons have no stored state and are read anew for each draw.
 */
#include "title/game/display/score_display.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "title/engine/core/task_manager.h"
#include "title/engine/found/data_check.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/sprites/sprite_names.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/game/display/radio_messages.h"
#include "title/game/display/score_tables.h"
#include "title/game/player/player.h"
#include "title/game/scores/score_task.h"
#include "title/game/session/game_state.h"

namespace title {

const Static<AnimationName[10]> chainDigits{0x820271C0};
const Static<AnimationName[10]> otherChainDigits{0x820271D4};
const Static<Ptr<const char>[6]> iconAnimations { 0x82559820 };
const Static<Ptr<const char>[5]> popupAnimations { 0x82559838 };
const Static<StageIcons[38]> stageIcons{0x82027540};
const Static<u32[10]> scoreDigits{0x82027708};

namespace {

const DataCheck kCheck{[] {
  KeepTexts(iconAnimations);
  KeepTexts(popupAnimations);
}};

constexpr int32_t kDigitSpacing = 24;
constexpr float kStageIconSpacing = 26;
constexpr uint32_t kWhite = 0xFFFFFFFF;

const Constant<float> kPanelLayer{0x82001998, 6};
const Constant<float> kFigureLayer{0x82002828, 7};
const Constant<float> kChainDigitWidth{0x820272B4, 32};
const Constant<float> kScoreX{0x82027730, 72};
const Constant<float> kScoreY{0x82027734, 44};
const Constant<float> kStageIconY{0x8202753C, 92};
const Constant<float> kPopupDepth{0x82027738, -3500};
const Constant<const char*> kFrameAnimation{0x82027304, "chain_frame"};
const Constant<const char*> kBadgeAnimation{0x820271B0, "chain_badge"};

// The title may have two names for each word.
constexpr AddressRange kPlaceOfWords{0x82027224, 0x82027304};
const SpriteNames kWords{kLayoutChain, SpriteNames::InCode, {"chain_hits", "chain_good", "chain_great"}, kPlaceOfWords},
    kPairsOfWords{
        kLayoutChain, SpriteNames::InCode, {"chain_hits", "", "chain_good", "", "chain_great", ""}, kPlaceOfWords};

template <size_t N>
using Names = std::array<const char*, N>;

/// The counter. Its layout may have another number, and either of two tables names its digits.
struct ChainLook {
  // Looked up by two of the animations it must contain. The constructor below tests the digit
  // names against this layout, so it has to be found first.
  uint32_t layout = SpriteBankFindLayout(kLayoutChain, Names<2>{kFrameAnimation, kBadgeAnimation});
  Names<10> digits = NamesIn(chainDigits);

  ChainLook() {
    const Names<10> others = NamesIn(otherChainDigits);
    // The second table is used only when the layout lacks the first one's names and has the
    // second's. If neither fits, the first table stays.
    if (!SpriteBankHasAnimations(layout, digits) && SpriteBankHasAnimations(layout, others)) digits = others;
  }
  static Names<10> NamesIn(const AnimationName* table) {
    Names<10> names;
    std::transform(table, table + names.size(), names.begin(), [](const AnimationName& name) { return name.text; });
    return names;
  }
};
const ChainLook& LookOfChain() {
  // The search runs at the first call and its result is kept from then on, so the sprite banks
  // must be ready before a counter is opened.
  static const ChainLook look;
  return look;
}

uint32_t PopupLayout() {
  static const uint32_t layout = [] {
    Names<popupAnimations.size()> names;
    std::ranges::copy(popupAnimations, names.begin());
    return SpriteBankFindLayout(kLayoutPoints, names);
  }();
  return layout;
}

/// Lengths that are celebrated: every `step` hits from `length` on, until the next one in the list holds.
struct Milestone {
  uint32_t length, step;
  Sound sound;
  uint32_t cue;  ///< 0: none
};
// Sorted from long to short, because CelebrateChain takes the first entry whose length has been
// reached. A new entry must keep this order.
constexpr Milestone kMilestones[] = {
    {999, 999, kSoundHits80},
    {250, 50, kSoundHits80},
    {80, 20, kSoundHits80},
    {60, 20, kSoundHits60},
    {50, 10, kSoundHits50},
    {40, 10, kSoundHits40, Cue("U013012")},
    {30, 10, kSoundHits30},
    {20, 10, kSoundHits20, Cue("U01C010")},
    {10, 10, kSoundHits10, Cue("U012013")},
};

bool AreScoresVisible() { return PlayerGetHudThreshold() <= 0; }

void CelebrateChain(uint32_t shown, uint32_t length) {
  const auto milestone =
      std::ranges::find_if(kMilestones, [=](const Milestone& candidate) { return length >= candidate.length; });
  // Rounds the length down to a multiple of the step and asks whether the counter was still below
  // it. Going from 8 to 12 gives 12 - 2 = 10 and is celebrated although 10 itself was never shown;
  // going from 12 to 13 gives 10 again and isn't.
  if (milestone == std::end(kMilestones) || shown >= length - length % milestone->step) return;
  SndPlay(milestone->sound);
  if (milestone->cue) MsgCuePlay(milestone->cue);
}

const char* CaptionAnimation(uint32_t length) {
  if (length >= 40) return "chain_great";
  return length >= 20 ? "chain_good" : "chain_hits";
}

// Each comparison adds one digit, up to three. A longer number would show only its last three
// digits, 1234 as 234.
int DigitCount(uint32_t number) { return 1 + (number > 9) + (number > 99); }

void ShowChainLength(ChainCounter& counter) {
  const int count = DigitCount(counter.length);
  uint32_t rest = counter.length;
  // Index 0 holds the ones, so the digits are filled from right to left.
  for (int i = 0; i < count; ++i, rest /= 10) {
    SpriteAnim* digit = counter.digits[i];
    SpriteAnimSetAnim(digit, LookOfChain().digits[rest % 10]);
    SpriteAnimPlaySegmentThen(digit, kSpriteOpening, kSpriteIdle);
    // Three digits stand at 32, 0 and -32, two at 16 and -16, starting with the ones.
    SpriteAnimSetPosition(digit, {((count - 1) * 0.5f - i) * kChainDigitWidth, 0, 0});  // centered
  }
  SpriteAnimCreateWithAnim(counter.caption, LookOfChain().layout, CaptionAnimation(counter.length), kFigureLayer);
  SpriteAnimPlaySegment(counter.caption, kSpriteOpening);
}

// The digits get no animation here. ShowChainLength names them in the same update, since a fresh
// counter has length 0 and the chain is at least 2.
void OpenChainCounter(ChainCounter& counter) {
  SpriteAnimSetup(counter.frame, {.flags = kSpriteLoops, .layout = LookOfChain().layout, .layer = kPanelLayer});
  SpriteAnimSetAnim(counter.frame, kFrameAnimation);
  SpriteAnimPlaySegmentThen(counter.frame, kSpriteOpening, kSpriteIdle);
  for (auto& digit : counter.digits) {
    SpriteAnimSetup(digit, {.flags = kSpriteLoops, .layout = LookOfChain().layout, .layer = kFigureLayer});
  }
}

void CloseChainCounter(ChainCounter& counter) {
  for (SpriteAnim* digit : counter.digits) SpriteAnimClose(digit);
  // Without the loop the frame's animation can come to its end, which ScoreChainDisplay waits for
  // before it clears the counter.
  SpriteAnimSetLoop(counter.frame, false);
  SpriteAnimPlaySegment(counter.caption, kSpriteClosing);
  SpriteAnimCreateWithAnim(counter.badge, LookOfChain().layout, kBadgeAnimation, kFigureLayer);
  SndPlay(kSoundHitsEnd);
}

template <class Visit>
void ForEachSprite(ChainCounter& counter, Visit visit) {
  visit(counter.frame);
  visit(counter.caption);
  visit(counter.badge);
  for (auto& digit : counter.digits) visit(digit);
}

void ShowIcon(ScoreIcon& icon, const char* animation) {
  SpriteAnimSetup(icon.sprite, {.layout = kLayoutIcon, .layer = kFigureLayer});
  SpriteAnimSetAnim(icon.sprite, animation);
  SpriteAnimPlaySegment(icon.sprite, kSpriteOpening);
  icon.state = ScoreIcon::kAppearing;
}

void StepIcon(ScoreIcon& icon, const char* animation, bool isWanted) {
  // The steps run in this order so that one call can pass through several states: an icon that is
  // wanted again while leaving is destroyed, becomes hidden and is shown anew at once. One that is
  // no longer wanted while appearing finishes appearing first.
  if (icon.state == ScoreIcon::kAppearing && SpriteAnimIsFinished(icon.sprite)) icon.state = ScoreIcon::kShown;
  if (icon.state == ScoreIcon::kShown && !isWanted) {
    SpriteAnimClose(icon.sprite);
    icon.state = ScoreIcon::kLeaving;
  } else if (icon.state == ScoreIcon::kLeaving && (isWanted || SpriteAnimIsFinished(icon.sprite))) {
    SpriteAnimDestroy(icon.sprite);
    icon.state = ScoreIcon::kHidden;
  }
  if (icon.state == ScoreIcon::kHidden && isWanted) ShowIcon(icon, animation);
  SpriteAnimUpdate(icon.sprite);
}

/// Where pop-ups of a kind drift in a frame.
Vec3 PopupDrift(uint8_t kind) {
  // Any kind other than 0 drifts by group 1. Kind 0 takes group 2 when the stage byte is set and
  // group 0 otherwise.
  const int group = kind ? 1 : GameStateGetStageByte() ? 2 : 0;
  return StagePointGetFor(4, group);
}

bool IsVisible(const Vec3& position, float depth) {
  // Depth must lie between -3500 and 0. The collision test between pop-up and player comes last,
  // so it is skipped for pop-ups that fail on depth.
  return depth <= 0 && depth >= kPopupDepth && !CollideTestSegmentAny(position, PlayerGetPosition());
}

void StepPopup(ScorePopup& popup) {
  // A slot just claimed by ScorePopupAdd has no sprite yet.
  if (!popup.sprite) {
    SpriteAnimSetup(popup.sprite, {.layout = PopupLayout()});
    SpriteAnimSetAnim(popup.sprite, popupAnimations[popup.kind]);
  }
  if (SpriteAnimIsFinished(popup.sprite)) {
    // Clearing the whole slot also clears isActive, which makes it free for ScorePopupAdd.
    popup = {};
    return;
  }

  popup.position += PopupDrift(popup.kind);
  const Vec3 screen = ViewProjectToScreen(popup.position).point;
  // A pop-up that can't be seen only gets alpha 0. It goes on drifting and ageing, and appears
  // again if the view to it clears in time.
  SpriteAnimSetAlpha(popup.sprite, IsVisible(popup.position, screen.z));
  SpriteAnimSetPosition(popup.sprite, {screen.x, screen.y, 0});
  SpriteAnimUpdate(popup.sprite);
}

void DrawFaded(SpriteAnim* sprite) {
  // Sets the alpha anew for every draw, so these sprites follow the global factor and keep no
  // alpha of their own.
  SpriteAnimSetAlpha(sprite, Draw2DGetGlobalFactor());
  SpriteAnimDraw(sprite);
}

void ScoreNumbersDraw() {
  Draw2DAttr attr{.color = Draw2DScaleByte(kWhite),
                  .position = {kScoreX, kScoreY},
                  .flags = kDraw2DAnchorTopLeft,
                  .layer = kPanelLayer};
  Draw2DNumber(attr, ScoreRoundedTensPlayer(-1), kScoreFormat, kDigitSpacing, scoreDigits);

  const int32_t stage = GameStateGetStage();
  attr.position = {kScoreX, kStageIconY};
  // The lesson stage borrows the icons of the opening stage. The row starts at x 72 and moves on
  // by 26, so three icons stand at 72, 98 and 124.
  for (const int32_t image : stageIcons[stage == kLessonStage ? kOpeningStage : stage].images) {
    if (image < 0) break;
    attr.image = image;
    Draw2D(attr);
    attr.position.x += kStageIconSpacing;
  }
}

void ScoreChainDraw(const ChainCounter& counter) {
  // CloseChainCounter leaves the length as it was, so the last number is still drawn while its
  // digits close. Only the reset at the end makes it 0.
  if (!counter.length) return;
  DrawFaded(counter.badge);
  DrawFaded(counter.frame);
  for (int i = 0; i < DigitCount(counter.length); ++i) DrawFaded(counter.digits[i]);
  DrawFaded(counter.caption);
}

}  // namespace

void ScoreChainDisplay(ScoreWork* work) {
  ChainCounter& counter = work->counter;
  const uint32_t length = PlayerGetSubRecord(-1).chain;
  if (counter.state == ChainCounter::kHidden && length >= 2) {
    OpenChainCounter(counter);
    counter.state = ChainCounter::kShown;
  }
  // Only growth or a fall to 0 changes the counter: if the chain went from 12 straight to 3, 12
  // would stay until it passed 12 or ended. A single hit shows nothing, as opening takes two.
  if (counter.state == ChainCounter::kShown && length > counter.length) {
    CelebrateChain(counter.length, length);
    counter.length = length;
    ShowChainLength(counter);
  } else if (counter.state == ChainCounter::kShown && length == 0) {
    CloseChainCounter(counter);
    // A chain that begins in this state has to wait until the frame has finished; the next update
    // then opens the counter with its current length.
    counter.state = ChainCounter::kLeaving;
  } else if (counter.state == ChainCounter::kLeaving && SpriteAnimIsFinished(counter.frame)) {
    counter = {};
  }
  ForEachSprite(counter, SpriteAnimUpdate);
}

void ScoreIconRow(ScoreWork* work) {
  const int32_t count = GameStateGetLevel();
  // At level 2 the icons 0 and 1 are wanted. The others are stepped as well, so that they can play
  // their leaving animation.
  for (int32_t i = 0; i < kMaxIcons; ++i) StepIcon(work->icons[i], iconAnimations[i], i < count);
}

void ScorePopupsUpdate(ScoreWork* work) {
  for (ScorePopup& popup : work->popups) {
    if (popup.isActive) StepPopup(popup);
  }
}

bool ScorePopupAdd(int player, const Vec3& position, uint8_t kind) {
  auto* work = TaskFindWork<ScoreWork>(TaskId::Scores);
  // Only players 0 and 1 are accepted. The number isn't stored, so both share the same slots and
  // pictures.
  if (!work || player < 0 || player > 1) return false;
  const auto free = std::ranges::find(work->popups, false, &ScorePopup::isActive);
  if (free == std::end(work->popups)) return false;
  *free = {.isActive = true, .kind = kind, .position = position};
  return true;
}

void ScoreTaskDraw(ScoreWork* work) {
  if (AreScoresVisible()) {
    ScoreNumbersDraw();
    ScoreChainDraw(work->counter);
    for (const ScoreIcon& icon : work->icons) DrawFaded(icon.sprite);
  }
  // Pop-ups stand outside the visibility test above and are drawn even when the figures are
  // hidden.
  for (const ScorePopup& popup : work->popups) {
    if (popup.isActive) SpriteAnimDraw(popup.sprite);
  }
}

}  // namespace title
