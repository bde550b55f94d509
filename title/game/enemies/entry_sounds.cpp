// Sounds of the stage, which are silent when the game is over; and which shots the options forbid enemies.
#include "title/engine/sound/sound.h"
#include "title/game/awards/option_queries.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/weapons/shots.h"

namespace title {

bool StageIsCovered() { return GameStateTestMask(kGameOverScreen) || StageRecGetFlag28(); }

bool StagePlaySound(Sound sound) { return StagePlaySoundGain(sound, 1); }
bool StagePlaySoundGain(Sound sound, float gain) { return !StageIsCovered() && SndPlayGain(sound, gain); }
SndRequest* StagePlaySoundHandle(Sound sound, float gain) {
  return StageIsCovered() ? nullptr : SndPlayHandle(sound, gain);
}

bool StageKindOptionGate(int32_t shotKind) {
  const uint32_t flags = Task22GetKindWord52(shotKind);
  return (flags & kShotIsBullet && OptIsByte9In1To5()) || (flags & (kShotIsMine | kShotStays) && OptIsByte9In2To5()) ||
         (flags & kShotIsSteered && OptIsByte9In3To5()) || (flags & kShotIsMissile && OptIsByte9In4To5());
}

}  // namespace title
