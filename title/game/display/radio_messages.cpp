/*
 * Runs one radio message at a time, kept in the work of a task that the public functions look up
 * on each call. A request only stores the message and marks it pending; the task's next update
 * opens the window, and voice and text begin once the opening animation has finished. The message
 * closes when its voice or its given number of frames has run out, while one that is only heard
 * skips the window altogether. Each request turns window and text sound back on and drops the
 * offset, so those settings must be made after it.
 */
#include "title/game/display/radio_messages.h"

#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/found/data_check.h"
#include "title/engine/input/key_names.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/text/text.h"
#include "title/game/awards/option_queries.h"
#include "title/game/display/message_tables.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

const SpriteLabel kLowWindow{0x82013958, "window_1"}, kHighWindow{0x8201394C, "window_2"};
/// Corners of the room for the text.
const SpriteLabel kLeftTop{0x8201392C, "n_msg_lt"}, kRightBottom{0x82013918, "n_msg_rb"};
const Constant<float> kLayer{0x82001FE0, 10};

constexpr int kFont = 2;
const Constant<float> kLineSpacing{0x82000F34, 2};
// Without a window.
const Constant<float> kTextX{0x82013940, 640}, kTextY{0x82013944, 580}, kOffsetY{0x82013948, -16};

// Seconds.
const Constant<float> kPause{0x820250B8, 0.5f};          ///< after the voice
constexpr float kLeastTime = 2.5f, kLetterTime = 0.05f;  ///< to read it, when the voice's length isn't known

// The texts run parallel to the cue list, which ends at the first -1, so the number of cues before
// that end also says how many entries of each text table to go through.
const DataCheck kCheck{[] {
  const auto count = int(std::find(messageCues.begin(), messageCues.end(), -1) - messageCues.begin());
  for (const Ptr<const Ptr<const char>>& texts : messageTexts) {
    for (int i = 0; KeepRecords(texts, count) && i < count; ++i) KeepText(texts[i]);
  }
}};

struct Message {
  int32_t cue;
  int32_t priority;
  Ptr<const char> texts[2];  ///< for each language class
  bool isHeardOnly;
};

// A shown message goes from Idle through Opening, Shown and Closing back to Idle; one that is only
// heard goes to HeardOnly and back. isPending stands apart from the state because a new message
// can be stored while the old state still holds, until the next Update.
struct MsgCueWork {
  enum class State { Idle, Opening, Shown, Closing, HeardOnly } state;
  bool isPending;
  Message message;
  bool hasVoice;
  bool hasWindow, hasTextSound;
  bool hasOffset;
  Vec2 offset;
  int32_t frames, shownFrames;  ///< shownFrames: for a text without a voice; 0: it stays
  int32_t voiceFrames;          ///< that are left
  Sprite window;

  bool IsBusy() const { return isPending || state != State::Idle; }
  std::string Text() const {
    const char* const text = message.texts[GameRecordGetVariant() != 0];
    return NameKeys(text ? text : "");
  }
  /// Beyond the first.
  int64_t Lines() const { return std::ranges::count(Text(), '\n'); }
};

MsgCueWork* GetWork() { return TaskFindWork<MsgCueWork>(TaskId::MessageCues); }

/// A cue that no message has is only heard.
Message FindMessage(int32_t cue) {
  const auto end = std::find(messageCues.begin(), messageCues.end(), -1);
  const auto found = std::find(messageCues.begin(), end, cue);
  // The priority is left at 0 here, so an unlisted cue can't replace a message of higher priority
  // that is still busy.
  if (found == end) return {.cue = cue, .isHeardOnly = true};
  const auto place = found - messageCues.begin();
  Message message{.cue = cue, .priority = messagePriorities[place], .isHeardOnly = messageIsHeardOnly[place] != 0};
  for (int i = 0; i < 2; ++i) {
    // A language may have no table at all; its text then stays null, which Text() turns into an
    // empty string.
    if (messageTexts[i]) message.texts[i] = messageTexts[i][place];
  }
  return message;
}

// Leaves state, voiceFrames and the window sprite of the previous message as they are; Start
// replaces them at the next Update.
void Post(MsgCueWork& work, const Message& message, bool hasVoice, int32_t frames) {
  work.isPending = true;
  work.message = message;
  work.hasVoice = hasVoice;
  work.hasWindow = work.hasTextSound = true;
  work.hasOffset = false;
  work.frames = 0;
  work.shownFrames = frames;
}

void StartVoice(MsgCueWork& work) {
  if (!GameStateTestMask(kGameOverScreen)) SndStreamPlayCode(work.message.cue);
  const int32_t length = SndCueGetLength(work.message.cue);
  // The count is set even when the game over screen kept the voice from starting, so the message
  // still ends. Without a known length, 40 characters would give 2 seconds and are raised to 2.5,
  // while 100 give 5.
  work.voiceFrames = length > 0 ? length : FrameScale(std::max(kLeastTime, kLetterTime * float(work.Text().size())));
}

bool IsTimeOver(const MsgCueWork& work) {
  // A timed message counts from its request, opening included: with shownFrames at 100 it is over
  // when frames reaches 101. With 0 it never runs out and must be cancelled or replaced.
  return work.hasVoice ? work.voiceFrames <= 0 : work.shownFrames > 0 && work.frames > work.shownFrames;
}

void PlayWindow(MsgCueWork& work, const char* animation, const SpriteSegment& segment, Sound sound) {
  SpriteAnimDestroy(work.window);
  if (!work.hasWindow) return;
  SpriteAnimCreatePlay(work.window, IdRemap(kLayoutMessages), animation, segment, kLayer);
  // Update waits for the window's animation to finish before it leaves Opening or Closing, so it
  // mustn't loop.
  SpriteAnimSetLoop(work.window, false);
  SndPlay(sound);
}

void Start(MsgCueWork& work) {
  work.isPending = false;
  if (work.message.isHeardOnly) {
    // Removes the window that an interrupted message may have left open.
    SpriteAnimDestroy(work.window);
    if (work.hasVoice) StartVoice(work);
    work.state = MsgCueWork::State::HeardOnly;
  } else {
    PlayWindow(work, work.Lines() ? kHighWindow : kLowWindow, kSpriteOpening, kSoundMessageOpens);
    work.state = MsgCueWork::State::Opening;
  }
}

void Show(MsgCueWork& work) {
  if (work.hasVoice) {
    StartVoice(work);
    // Only a shown message gets this pause, which keeps its window and text up for half a second
    // after the voice.
    work.voiceFrames += FrameScale(kPause);
  }
  if (work.hasTextSound) SndPlay(kSoundMessageText);
  work.state = MsgCueWork::State::Shown;
}

void Update(MsgCueWork* work) {
  using enum MsgCueWork::State;
  // Both counters move before anything is started below, so a voice that begins in this call keeps
  // its full count until the next one.
  if (work->state != Idle) ++work->frames;
  if (work->voiceFrames > 0) --work->voiceFrames;
  // A pending message comes first and cuts off whatever state the old one was in, without a
  // closing animation.
  if (work->isPending) {
    Start(*work);
  } else if (work->state == Shown && IsTimeOver(*work)) {
    PlayWindow(*work, kLowWindow, kSpriteClosing, kSoundMessageCloses);
    work->state = Closing;
  } else if (work->state == HeardOnly && IsTimeOver(*work)) {
    work->state = Idle;
  }
  if (work->state == Opening && SpriteAnimIsFinished(work->window)) Show(*work);
  if (work->state == Closing && SpriteAnimIsFinished(work->window)) work->state = Idle;
  SpriteAnimUpdate(work->window);
}

void PlaceText(const MsgCueWork& work) {
  const SpriteNode* const leftTop = work.hasWindow ? SpriteAnimFindNodePos(work.window, kLeftTop) : nullptr;
  const SpriteNode* const rightBottom = work.hasWindow ? SpriteAnimFindNodePos(work.window, kRightBottom) : nullptr;
  if (leftTop && rightBottom) {
    const float height = TextGetLineHeight();
    // Centres the text between the two corners. With corners at y 500 and 600 and a line height of
    // 30, a single line goes to 535 and a text with a line break to 520.
    TextSetPosition((leftTop->x + rightBottom->x) / 2,
                    (leftTop->y + rightBottom->y) / 2 - (work.Lines() ? height : height / 2));
  } else {
    TextSetPosition(kTextX, kTextY);
    // A given offset replaces the usual one instead of adding to it: without one, the text stands
    // at 580 - 16 = 564.
    if (work.hasOffset) {
      TextMovePosition(work.offset.x, work.offset.y);
    } else {
      TextMovePosition(0, kOffsetY);
    }
  }
}

void Draw(MsgCueWork* work) {
  // With this option a message that has a window isn't drawn at all, text included; one without a
  // window still is.
  if (work->hasWindow && OptIsByte10Eq4()) return;
  if (GameStateTestMask(kContinueScreen | kGameOverScreen)) return;
  if (work->hasWindow) SpriteAnimDraw(work->window);
  if (work->state != MsgCueWork::State::Shown) return;
  TextSelectFont(kFont);
  PlaceText(*work);
  TextSetSpacing(0, kLineSpacing);
  TextSetMode(kTextCentered);
  TextSetNextLayer(kLayer);
  TextPrintf("%s", work->Text().c_str());
  TextSetSpacing(0, 0);
}

}  // namespace

bool MsgCuePlay(int32_t cue) {
  MsgCueWork* const work = GetWork();
  if (!work || cue == kNoCue || GameStateTestMask(kContinueScreen)) return false;
  const Message message = FindMessage(cue);
  if (work->IsBusy()) {
    // Equal priority is enough to interrupt, so of two messages with priority 4 the later one is
    // said.
    if (message.priority < work->message.priority) return false;
    SndStreamStopMarked();
  }
  Post(*work, message, true, 0);
  return true;
}

bool MsgCuePickOf(std::initializer_list<int32_t> cues) {
  // The list must hold at least one cue, as the upper bound of the random index is its size less
  // one.
  return GetWork() && MsgCuePlay(cues.begin()[RandIntRange(0, int(cues.size()) - 1)]);
}

void MsgCuePlayTimed(int32_t cue, int32_t frames) {
  MsgCueWork* const work = GetWork();
  if (!work) return;
  Message message = FindMessage(cue);
  // Priority 0 lets any cue whose priority isn't negative replace this text, and clearing
  // isHeardOnly makes the text appear even for a message that is otherwise only heard.
  message.priority = 0;
  message.isHeardOnly = false;
  Post(*work, message, false, frames);
}

void MsgCueCancel() {
  MsgCueWork* const work = GetWork();
  if (!work) return;
  // The stream is stopped only while this message still has voice frames left; a timed text has no
  // voice of its own to stop.
  if (work->hasVoice && work->voiceFrames > 0) SndStreamStopMarked();
  work->isPending = false;
  work->voiceFrames = 0;
  work->state = MsgCueWork::State::Idle;
  SpriteAnimDestroy(work->window);
}

void MsgCueSetWindowShown(bool on) {
  // Draw heeds this at once, but the window sprite itself is only made or left out the next time
  // PlayWindow runs.
  if (MsgCueWork* const work = GetWork()) work->hasWindow = on;
}
void MsgCueSetTextSound(bool on) {
  if (MsgCueWork* const work = GetWork()) work->hasTextSound = on;
}
void MsgCueSetOffset(float x, float y) {
  MsgCueWork* const work = GetWork();
  if (!work) return;
  work->hasOffset = true;
  work->offset = {x, y};
}

int32_t MsgCueGetCurrent() {
  const MsgCueWork* const work = GetWork();
  return work && work->IsBusy() ? work->message.cue : kNoCue;
}
bool MsgCueIsPlaying(int32_t cue) {
  const MsgCueWork* const work = GetWork();
  return work && work->IsBusy() && (cue < 0 || cue == work->message.cue);
}

void MsgCueTaskCreate(uint32_t runMode) {
  TaskSetRunFlags(TaskCreateById<MsgCueWork>(TaskId::MessageCues, TaskClass::Game, {.update = Update, .draw = Draw}),
                  runMode);
}

}  // namespace title
