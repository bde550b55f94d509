/*
 * Once in each update the music is started, crossfaded or left as it is, depending on the stage
 * record, and then its volume is set anew. A radio message goes to the message code, and the
 * record's lastCue keeps what came of it: the cue, or kNoCue after a refusal.
 */
#include "title/game/stages/stage_sound.h"

#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/game/display/radio_messages.h"
#include "title/game/saves/progress_record.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"

namespace title {

const Static<s32[kStageCount]> stageMusic{0x82020610}, otherStageMusic{0x820206A8};

namespace {

constexpr float kVolume = 1, kSpecialModeVolume = 0.7f, kGameOverVolume = 0.5f;

/// A stage without music of its own goes on with that of the one before.
int32_t FirstMusic(const StageRecord& record) {
  const int32_t music = record.music[record.stage];
  if (music != kNoMusic) return music;
  if (record.stage == kMiddleStage && ModeScreenGetKind() == kStageSelect) return record.music[3];
  const int32_t stepsEnded = record.steps.restart;
  // The last step that was ended is the one before restart: with restart at 2 it is steps[1]. At 0
  // there is none to go on from.
  return stepsEnded > 0 ? +record.music[record.steps.steps[stepsEnded - 1].stage] : kNoMusic;
}

float MusicVolume() {
  if (GameStateGetStep() == kStepGameOver) return kGameOverVolume;
  return PlayerIsSpecialMode() ? kSpecialModeVolume : kVolume;
}

}  // namespace

void StageMusicStep(const StageRecord& record) {
  const int32_t music = record.music[record.stage];
  if (record.isFirstUpdate) {
    // A demo gets only the stage's own music, without the fallback of FirstMusic, and only with
    // that flag.
    if (FlowGetMode() != kFlowDemo) {
      SndMusicPlay(FirstMusic(record));
    } else if (ProgressGetFlagE()) {
      SndMusicPlay(music);
    }
  }
  // A stage without music lets the old one play on, and music that plays already isn't faded into
  // itself.
  if (record.hasAdvanced && music != kNoMusic && music != SndMusicGetNumber()) {
    SndMusicCrossfade(music, {.fadeOut = 60, .fadeIn = 30});
  }
  SndMusicSetVolume(MusicVolume());
}

bool StageCuePost(StageRecord& record, int32_t cue) {
  const bool isPosted = MsgCuePlay(cue);
  record.lastCue = isPosted ? cue : kNoCue;
  return isPosted;
}
bool StageCuePostOneOf(StageRecord& record, std::initializer_list<int32_t> cues) {
  const bool isPosted = MsgCuePickOf(cues);
  record.lastCue = isPosted ? MsgCueGetCurrent() : kNoCue;
  return isPosted;
}

}  // namespace title
