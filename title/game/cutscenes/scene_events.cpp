// The scripts of a scene's objects.
#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/game/actors/actor.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/display/radio_messages.h"

namespace title {
namespace {

// Carries out the scripts of a scene's objects. For each object Task39RunObjectEvents walks on
// from `next` through the events whose frame has come, and RunEvent checks their size before it
// reads an argument. Motions, sounds and actor changes take effect here, while effects, emitters,
// fades and markers are just set up in the scene's work for their own update steps. The scene's
// own code gets each event after that.
constexpr float kVoiceTextRise = -40;  ///< above the lower black bar

const Static<u32[12]> figureVariants{0x8252435C};  ///< by the numbers that events have for them

constexpr int32_t kNearModels = 1;  ///< the level of an actor's models

/// An event with fewer arguments does nothing.
uint32_t CountArguments(int32_t type) {
  switch (type) {
    // Five, because the last argument read is number 4: the speed of a motion, the point of an
    // effect.
    case kEventMotion:
    case kEventEffect:
      return 5;
    // A lower limit for all forms; StartEmitter asks for more where a form needs it.
    case kEventEmitter:
      return 3;
    case kEventMessage:
      return 2;
    case kEventSound:
    case kEventVoice:
    case kEventVariant:
    case kEventEndOther:
    case kEventNextScene:
    case kEventActorTag:
    case kEventFade:
      return 1;
    default:
      return 0;
  }
}

// The flag also tells the file's conversion that the first argument is a text. Without it that
// argument must not be read as one.
bool CanPlaySounds(const Task39Work& work) {
  return !work.isLastUpdate && !work.wasSkipped && !work.isSkipping && (work.data->flags & kSceneHasSounds);
}

void PlayMotion(const Task39Work& work, const Task39Object& object, const SceneEvent& event) {
  Task45Element* const figure = object.figure ? object.figure->element : nullptr;
  if (!figure) return;
  const u32* const arguments = event.Arguments();
  const int32_t motion =
      work.data->flags & kSceneNamesMotions ? Task45FindBlockEntry(event.Text(0)) : static_cast<int32_t>(arguments[0]);
  if (motion == kNoMotionId) return;
  const int32_t first = static_cast<int32_t>(arguments[1]) - 1, last = static_cast<int32_t>(arguments[2]) - 1;
  figure->PlayMotion(motion);
  // Frames in events count from 1, in motions from 0. An event that runs late catches up: with
  // frame 100, run at 103 and a first frame of 11, the motion starts at 103 - 100 + 10 = 13.
  figure->SetSeek(static_cast<float>(work.frame - event.frame + first));
  figure->SetEndPoint(static_cast<float>(last));
  // The argument stretches the motion, so 2 plays it at half speed.
  figure->SetMotionSpeed(1 / event.Number(4));
  figure->SetRootMotion(false);
}

// Numbers outside the table take its nearest end, so 12 and above give the last entry.
int32_t VariantOf(const SceneEvent& event) {
  return figureVariants[std::clamp(event.First(0), 0, int32_t(figureVariants.size()) - 1)];
}

void SpeakMessage(Task39Work& work, const SceneEvent& event) {
  MsgCuePlay(SndCueCodeParse(event.Text(0)));
  MsgCueSetOffset(0, Draw2DGetDerivedExtent() + kVoiceTextRise);
  MsgCueSetWindowShown(false);
  MsgCueSetTextSound(false);
  // A shorter message doesn't cut the wait for a longer one: 120 frames left and a new length of
  // 90 stay 120.
  work.voiceFrames = std::max(work.voiceFrames, +event.length);
}

void ChangeActor(Task39ActorEntry& entry, uint32_t tag) {
  switch (tag) {
    case TaskTag("ACON"):
      entry.hasPartList = false;
      break;
    case TaskTag("ACOF"):
      entry.hasPartList = true;
      break;
    case TaskTag("ACVD"):
      entry.hasTrails = false;
      break;
    case TaskTag("ACVE"):
      entry.hasTrails = true;
      break;
    case TaskTag("ACOM"):
      entry.drawLevel = kNearModels;
      break;
    case TaskTag("ACOL"):
      entry.drawLevel = kActorOwnLevel;
      break;
  }
}

void StartEmitter(Task39Work& work, const SceneEvent& event) {
  // Sizes count the whole event with its head, as `size` does. The form with points needs seven
  // arguments, the other exactly three.
  constexpr uint32_t kPointsSize = 11, kNumbersSize = 7;  // words
  SegmentEmitter emitter{.endTime = static_cast<float>(event.length)};
  const int32_t form = event.First(0);
  if (form == 1 && event.size >= kPointsSize) {
    emitter.pointA = {event.Number(1), event.Number(2), event.Number(3)};
    emitter.pointB = {event.Number(4), event.Number(5), event.Number(6)};
  } else if ((form == 5 || form == 6) && event.size == kNumbersSize) {
    // Form 5 becomes kind 1 and form 6 kind 2, the kinds for which UpdateEmitter looks up points
    // by their number.
    emitter.kind = form - 4;
    emitter.pointIndexA = static_cast<int32_t>(event.Arguments()[1]);
    emitter.pointIndexB = static_cast<int32_t>(event.Arguments()[2]);
  } else {
    return;
  }
  Task39RequestAdd(work, emitter);
}

void StartFade(Task39Work& work, const SceneEvent& event) {
  const auto fade = std::ranges::find(work.fades, false, &Task39Fade::isActive);
  if (fade == std::end(work.fades)) return;
  *fade = {.isActive = true,
           .kind = static_cast<int32_t>(event.Arguments()[0]),
           .endTime = static_cast<float>(event.length) + 1};
}

void RunEvent(Task39Work& work, Task39Object& object, const SceneEvent& event) {
  // The size counts words and includes the head, so the needed arguments are added to the head's
  // words.
  if (event.size < sizeof(SceneEvent) / 4 + CountArguments(event.type)) return;
  const u32* const arguments = event.Arguments();
  switch (event.type) {
    case kEventMotion:
      return PlayMotion(work, object, event);
    case kEventSound:
      if (CanPlaySounds(work)) SndPlayFixedGains(SndDataFindId(event.Text(0)));
      return;
    case kEventVoice:
      if (CanPlaySounds(work)) SpeakMessage(work, event);
      return;
    case kEventVariant:
      if (!object.figure || !object.figure->element) return;
      return object.figure->element->SetVariant(std::clamp(event.Second(0), 0, 2), VariantOf(event));
    case kEventEffect:
      // Emitters and fades lack this test and start even while the scene is being skipped.
      if (!work.wasSkipped && !work.isSkipping) Task39StartEffectSlot(work, event);
      return;
    case kEventEnd:
      if (object.source->kind != kSceneEndless) object.isActive = false;
      return;
    case kEventEndOther:
      // The number is unsigned, so a negative one from the script becomes huge and fails this test
      // too.
      if (arguments[0] < work.objects.size()) work.objects[arguments[0]].isActive = false;
      return;
    case kEventMessage:
      return MsgCuePlayTimed(static_cast<int32_t>(arguments[0]), static_cast<int32_t>(arguments[1]));
    case kEventNextScene:
      work.nextScene = static_cast<int32_t>(arguments[0]);
      return;
    case kEventActorTag:
      if (object.actor && object.actor->actor) ChangeActor(*object.actor, arguments[0]);
      return;
    case kEventEmitter:
      return StartEmitter(work, event);
    case kEventFade:
      return StartFade(work, event);
    case kEventMarker:
      if (!object.sprite) return;
      // Just a request; Task39MarkerUpdate sets up the sprite and counts the time down.
      object.sprite->starts = true;
      object.sprite->timeLeft = static_cast<float>(event.length);
      return;
    default:
      return;
  }
}

}  // namespace

void Task39RunObjectEvents(Task39Work& work, Task39Object& object) {
  if (object.source->kind == kSceneUnscripted || !object.next) return;
  // Frame -1 closes the script and must be tested first, since any scene frame from 0 up would
  // count it as due. After a jump in time the loop runs all events that were passed, in order. It
  // doesn't look at isActive, so events due after an end event still run.
  while (object.next->frame != -1 && work.frame >= object.next->frame) {
    const SceneEvent& event = *object.next;
    RunEvent(work, object, event);
    if (work.code) work.code->Event(object, event);
    object.next = event.Next();
  }
}

}  // namespace title
