/*
 * Plays a fixed script of overlays and sounds along with the frames of a demo. Each step performs
 * the cues of the given frame on their sprites, then removes the sprites that have finished and
 * updates them all. No position in the script is kept, so a frame that is left out loses its cues,
 * and one that is given twice performs them twice.
 */
#include "title/game/cutscenes/demo_overlays.h"

#include "title/engine/sound/sound.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/layouts.h"

namespace title {
namespace {

const Constant<float> kLayer{0x82002828, 7};
const Constant<float> kExampleX{0x82005AC4, 660}, kExampleY{0x82005AC0, 360};

// A second opening and idle loop inside one animation. OpenSecond moves on to them while captions
// 3 to 6 are shown.
const SpriteSegment kSecondOpening{SpriteLabel{0x820059A0, "in2_s"}, SpriteLabel{0x820059AC, "in2_e"}};
const SpriteSegment kSecondIdle{SpriteLabel{0x820059B8, "loop2_s"}, SpriteLabel{0x820059C0, "loop2_e"}};

const SpriteLabel kFrame{0x82005980, "frame"};
const SpriteLabel kCaptions[] = {{0x820059EC, "caption_1"}, {0x820059E0, "caption_2"}, {0x820059D4, "caption_3"},
                                 {0x820059C8, "caption_4"}, {0x82005994, "caption_5"}, {0x82005988, "caption_6"}};
const SpriteLabel kStickIdle{0x82005A84, "stick_idle"};
const SpriteLabel kSticks[] = {
    {0x82005A78, "stick_1"}, {0x82005A60, "stick_2"}, {0x82005A58, "stick_3"}, {0x82005A50, "stick_4"}};
const SpriteLabel kPadIn{0x82005A6C, "pad_in"}, kPadOut{0x82005A44, "pad_out"}, kPadIn2{0x82005A20, "pad_in2"},
    kPadWait{0x82005A0C, "pad_wait"}, kPadRest{0x820059F8, "pad_rest"};
const SpriteLabel kPads[] = {
    {0x82005A3C, "pad_1"}, {0x82005A34, "pad_2"}, {0x82005A28, "pad_3"}, {0x82005A18, "pad_4"}, {0x82005A04, "pad_5"}};
const SpriteLabel kExamples[] = {{0x82005AA0, "example_1"}, {0x82005AB0, "example_2"}, {0x82005A90, "example_3"}};

// What a cue does to its sprite. Those that show or create start it anew, while the others work on
// what an earlier cue has created, so their order in time matters.
enum class Act {
  Show,        ///< opens it, then idles
  ShowPlaced,  ///< the same at the place of examples
  Hide,
  Create,
  CreateLooping,
  Change,
  ChangeLooping,
  ChangeOnce,
  ChangeAndOpen,
  OpenSecond,
  Pause,
  Resume,
};

struct OverlayCue {
  int sprite;
  int32_t frame;
  Act act;
  // Needed by the acts that show, create or change. The others leave it null.
  const SpriteLabel* animation = nullptr;
  Sound sound = kNoSound;
};

// Cues are grouped by sprite: 0 is the frame, 1 the captions, 2 the sticks and pads, 3 the
// examples. The whole table is searched for each frame, so its order matters only among cues of
// the same frame. At 1710, for instance, caption 5 is shown first, then example 2.
const OverlayCue kCues[] = {
    {0, 30, Act::Show, &kFrame, kSoundLessonOpens},
    {0, 3250, Act::Hide, nullptr, kSoundLessonCloses},

    {1, 120, Act::Show, &kCaptions[0], kSoundLessonCaption},
    {1, 620, Act::Hide, nullptr, kSoundCancel},
    {1, 650, Act::Show, &kCaptions[1], kSoundLessonCaption},
    {1, 900, Act::Hide, nullptr, kSoundCancel},
    {1, 930, Act::Show, &kCaptions[2], kSoundLessonCaption},
    {1, 1220, Act::OpenSecond},
    {1, 1400, Act::Hide, nullptr, kSoundCancel},
    {1, 1430, Act::Show, &kCaptions[3], kSoundLessonCaption},
    {1, 1560, Act::OpenSecond},
    {1, 1680, Act::Hide, nullptr, kSoundCancel},
    {1, 1710, Act::Show, &kCaptions[4], kSoundLessonCaption},
    {1, 1930, Act::OpenSecond},
    {1, 2300, Act::Hide, nullptr, kSoundCancel},
    {1, 2330, Act::Show, &kCaptions[5], kSoundLessonCaption},
    {1, 2660, Act::OpenSecond},
    {1, 3030, Act::Hide, nullptr, kSoundCancel},

    {2, 165, Act::Create, &kPadIn},
    {2, 180, Act::Change, &kSticks[0]},
    {2, 239, Act::ChangeLooping, &kStickIdle},
    {2, 280, Act::ChangeOnce, &kSticks[1]},
    {2, 339, Act::ChangeLooping, &kStickIdle},
    {2, 400, Act::ChangeOnce, &kSticks[2]},
    {2, 459, Act::ChangeLooping, &kStickIdle},
    {2, 520, Act::ChangeOnce, &kSticks[3]},
    {2, 564, Act::Pause},
    {2, 574, Act::Resume},
    {2, 589, Act::ChangeLooping, &kStickIdle},
    {2, 620, Act::ChangeOnce, &kPadOut},
    {2, 705, Act::Create, &kPadIn},
    {2, 720, Act::Change, &kSticks[2]},
    {2, 775, Act::Change, &kSticks[3]},
    {2, 834, Act::ChangeLooping, &kStickIdle},
    {2, 900, Act::ChangeOnce, &kPadOut},
    {2, 1160, Act::Show, &kPads[0]},
    {2, 1400, Act::Hide},
    {2, 1440, Act::Show, &kPads[1]},
    {2, 1680, Act::Hide},
    {2, 1800, Act::Create, &kPadIn2},
    {2, 1815, Act::ChangeAndOpen, &kPads[2]},
    {2, 1950, Act::Hide},
    {2, 1964, Act::CreateLooping, &kPadWait},
    {2, 2040, Act::ChangeAndOpen, &kPads[3]},
    {2, 2220, Act::Hide},
    {2, 2234, Act::CreateLooping, &kPadWait},
    {2, 2300, Act::ChangeOnce, &kPadRest},
    {2, 2550, Act::Show, &kPads[4]},
    {2, 3030, Act::Hide},

    {3, 930, Act::ShowPlaced, &kExamples[0], kSoundLessonExample},
    {3, 1150, Act::Hide},
    {3, 1710, Act::Show, &kExamples[1], kSoundLessonExample},
    {3, 2300, Act::Hide},
    {3, 2330, Act::Show, &kExamples[2], kSoundLessonExample},
    {3, 3030, Act::Hide},
};

// Plays the opening once and then idles. The loop keeps the sprite there until a later cue hides
// or changes it.
void Open(SpriteAnim* sprite) {
  SpriteAnimPlaySegmentThen(sprite, kSpriteOpening, kSpriteIdle);
  SpriteAnimSetLoop(sprite, true);
}

void Perform(const OverlayCue& cue, Sprite& sprite) {
  // Cues such as Hide have no animation, so the pointer is checked before the label is read.
  const char* const animation = cue.animation ? static_cast<const char*>(*cue.animation) : nullptr;
  const auto create = [&] { SpriteAnimCreateWithAnim(sprite, IdRemap(kLayoutLesson), animation, kLayer); };
  const auto change = [&] { SpriteAnimSetAnim(sprite, animation); };
  switch (cue.act) {
    case Act::Show:
      create(), Open(sprite);
      break;
    case Act::ShowPlaced:
      create();
      // The sprite has to exist before it can be placed, and is placed before its opening starts.
      SpriteAnimSetPosition(sprite, {float{kExampleX}, float{kExampleY}, 1});
      Open(sprite);
      break;
    case Act::Hide:
      // This only starts the closing. DemoOverlaysStep destroys the sprite once it has finished.
      SpriteAnimClose(sprite);
      break;
    case Act::Create:
      create();
      break;
    case Act::CreateLooping:
      create(), SpriteAnimSetLoop(sprite, true);
      break;
    case Act::Change:
      change();
      break;
    case Act::ChangeLooping:
      // The idle has to fill the time to the next cue, such as the 41 frames from 239 to 280.
      change(), SpriteAnimSetLoop(sprite, true);
      break;
    case Act::ChangeOnce:
      // The idle before may have left the loop on. It is turned off so that the new animation can
      // end, as the pad's way out at 620 must before the next one is created at 705.
      SpriteAnimSetLoop(sprite, false), change();
      break;
    case Act::ChangeAndOpen:
      change(), Open(sprite);
      break;
    case Act::OpenSecond:
      // Stays in the current animation and moves on to its second part, so the cue needs no label.
      SpriteAnimPlaySegmentThen(sprite, kSecondOpening, kSecondIdle);
      break;
    case Act::Pause:
      // The only pause holds the fourth stick animation for ten frames, from 564 to 574.
      SpriteAnimPause(sprite);
      break;
    case Act::Resume:
      SpriteAnimResume(sprite);
      break;
  }
  SndPlay(cue.sound);
}

}  // namespace

void DemoOverlaysStep(DemoOverlays& sprites, int32_t frame) {
  for (const OverlayCue& cue : kCues) {
    // The frame has to match exactly, and several cues may share it.
    if (cue.frame == frame) Perform(cue, sprites[cue.sprite]);
  }
  for (Sprite& sprite : sprites) {
    // Cues come first, so a sprite that one of them has just restarted is judged by its new
    // animation, not by the one that ended.
    if (SpriteAnimIsFinished(sprite)) SpriteAnimDestroy(sprite);
    SpriteAnimUpdate(sprite);
  }
}

}  // namespace title
