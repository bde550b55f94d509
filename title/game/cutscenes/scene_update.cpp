// One frame of a scene: how fast it runs, and what follows at its end.
#include <algorithm>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/input/game_input.h"
#include "title/engine/sound/sound.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/cutscenes/scene_steps.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

constexpr float kSkipDelay = 1;  ///< seconds from its start

// A scene to skip to comes first, then the run to the end, then a plain stop. wasSkipped is set in
// each case, and from then on UpdateSpeed leaves the time scale alone.
void Skip(Task39Work& work) {
  SndPlay(kSoundSceneSkipped);
  if (work.skipScene) {
    work.state = SceneState::Skips;
  } else if (work.skipsToEnd || (work.row->flags & kSceneSkipsToEnd)) {
    work.isSkipping = true;
  } else {
    work.isStopping = true;
  }
  work.wasSkipped = true;
}

// A curve without keys doesn't set its factor: the speed factor then stays as it was, and the rate
// factor follows the speed factor. With a base speed of 1, a speed curve at 0.5 and no rate keys,
// the speed is 0.5 and the time scale 0.5 * 0.5 = 0.25.
void UpdateSpeed(Task39Work& work) {
  float factor = 1;
  if (const SceneSpeedDesc* const curves = work.speedCurves) {
    if (curves->speed.count) work.speedFactor = CurveEvaluate(&curves->speed, work.curveTime);
    work.rateFactor = work.speedFactor;
    if (curves->rate.count) work.rateFactor = CurveEvaluate(&curves->rate, work.curveTime);
    factor = work.speedFactor;
  }
  work.speed = work.baseSpeed * factor;
  if (!work.wasSkipped) TimeScaleSet(work.rateFactor * work.speed);
}

/// The last one of the scenes that follow each other.
int32_t LastOfChain(int32_t scene) {
  if (scene < 0 || scene >= kSceneLimit) return 0;
  // The count ends the walk even when the rows lead in a circle.
  for (int i = 0; i < kSceneLimit && sceneRows[scene].next; ++i) scene = sceneRows[scene].next;
  return scene;
}

// The step is taken before UpdateSpeed runs, so a new speed counts from the next frame on.
float NextStep(Task39Work& work) {
  float step = work.speed;  // of the last frame
  if (!work.isFrozen) UpdateSpeed(work);
  if (work.isSkipping && work.nextScene) {
    work.nextScene = LastOfChain(work.nextScene);
    work.hasEnded = true;
  } else if (work.isSkipping) {
    // Stops one frame before the end, then takes that last frame by itself: from 120 of 300 the
    // step is 179, and at 299 it is the least one, 1.
    step = std::max(work.endPosition - work.position - 1, 1.f);
  }
  return work.isFrozen || work.state == SceneState::Holds ? 0 : step;
}

// The position stops at the end, but work.step keeps the full step: from 298 of 300 with a step of
// 5 the position is 300 and the step still 5.
void Advance(Task39Work& work, float step) {
  work.step = step;
  SceneSetPosition(work, std::min(work.position + step, work.endPosition));
  if (work.position >= work.endPosition) work.hasEnded = true;
}

// Later choices overrule earlier ones: repeating goes before chaining, chaining before holding,
// holding before ending. A count of 1 becomes 0 and gives one more round; a negative count is
// never lowered.
void ChooseNextState(Task39Work& work) {
  work.state = SceneState::Ends;
  if (work.holdsAtEnd) work.state = SceneState::Holds;
  if (work.chains && work.nextScene) work.state = SceneState::Chains;
  if (!work.repeatCount) return;
  if (work.repeatCount > 0) --work.repeatCount;
  work.state = SceneState::Repeats;
  SceneCodeEnd(work);
  SceneCodeStart(work);
}

/// Who skips a scene tells the other one, and both leave it a moment later.
bool SkipTogether(Task39Work& work, bool isSkipped) {
  constexpr int32_t kMoment = 2;
  const bool isShared = FlowTask31AllHave(kPartnerCanPlay) && !GameStateCheckTask31Any();
  if (!isShared) return isSkipped || work.framesToSkip > 0;
  // Set to 2 in one frame, the count is 1 in the next and lets go in the one after that.
  if (work.framesToSkip > 0) return --work.framesToSkip == 0;

  const SharedProgress& partners = PartnerGetProgress();
  const bool isPartnerHere = partners.scene == work.sharedNumber;
  const bool isAboutToEnd = work.endPosition - work.position < float(FrameScale(1));  // as it just did for him
  // A partner in this scene decides by his skip flag. One who was here and has gone on takes this
  // player along, unless the scene is about to end by itself.
  if (isPartnerHere ? partners.isSceneSkipped : work.isPartnerHere && !isAboutToEnd) return true;
  work.isPartnerHere |= isPartnerHere;
  if (!isSkipped) return false;
  // The partner gets to know of the skip here, while this side returns false and waits for its
  // count.
  PartnerOwnProgress().isSceneSkipped = true;
  work.framesToSkip = kMoment;
  return false;
}

}  // namespace

// Position, curve time and whole frame must change together, so set the position through here. At
// 1/30 per frame, position 90 gives curve time 3.
void SceneSetPosition(Task39Work& work, float position) {
  work.position = position;
  work.curveTime = position * work.curveTimePerFrame;
  work.frame = ToInt(position);
}

void SceneShare(Task39Work& work, uint32_t flags) {
  const int32_t number = SceneSharedNumber(flags);
  work.sharedNumber = flags & kSceneIsShared ? number : 0;
  work.framesToSkip = 0;
  work.isPartnerHere = false;
  PartnerOwnProgress().scene = number;
  // An old skip must not carry over into the scene that starts now.
  PartnerOwnProgress().isSceneSkipped = false;
}

bool Task39SkipCheck(Task39Work& work) {
  // Set anew at each check: a scene can't be skipped in its first second, unless its letterbox
  // snaps.
  work.isOverlayPaused = !work.letterboxSnaps && work.position < static_cast<float>(FrameScale(kSkipDelay));
  const bool isSkipped = work.isSkippable && !work.isOverlayPaused &&
                         !GameStateTestMask(kContinueScreen | kGameOverScreen) &&
                         (GameInputGetRecord(0).pressed & kGameButtonStart);
  return work.sharedNumber ? SkipTogether(work, isSkipped) : isSkipped;
}

// The skip is checked first so that it already shapes this frame's step, and the position is set
// before the camera, the objects and the rest are updated for it.
void Task39UpdateSequence(Task39Work& work) {
  if (Task39SkipCheck(work)) Skip(work);
  Advance(work, NextStep(work));
  work.focus = Task39FindTimedEntry(work.scene, work.position);

  Task39UpdateCamera(work);
  Task39UpdateObjects(work);
  Task39UpdateEffectSlots(work);
  Task39FadesStep(work);
  Task39UpdateEmitters(work);

  // A frozen scene still updates its picture, but its own code, the first frame mark and the
  // choice at the end wait until it runs again.
  if (work.isFrozen) return;
  if (work.code) work.code->Update(work);
  work.isFirstFrame = false;
  if (work.hasEnded) ChooseNextState(work);
}

}  // namespace title
