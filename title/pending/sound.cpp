/*
 * Plays nothing, yet the calls that return a bool for playing report success. Those that return a
 * request give null, and the setters for a request report false.
 */
#include "title/engine/sound/sound.h"

namespace title {

void SndSetEffectsVolume(float) {}

bool SndPlay(Sound) { return true; }
bool SndPlayGain(Sound, float) { return true; }
bool SndPlayFixedGains(Sound) { return true; }
SndRequest* SndPlayNoCheck(Sound) { return nullptr; }
SndRequest* SndPlayHandle(Sound, float) { return nullptr; }
// Only clears the caller's pointer, as no request was handed out that would need stopping.
void SndRelease(Ptr<SndRequest>& sound) { sound = nullptr; }
bool SndSetVolume(SndRequest*, float) { return false; }
bool SndSetParam(SndRequest*, uint32_t) { return false; }
bool SndSetPan(SndRequest*, float, float) { return false; }
bool SndSetPanFromPosition(SndRequest*, const Vec3&) { return false; }
void SndStop(Sound) {}

void SndStopVoices() {}
void SndSetEffectFlag(bool) {}
void SndPlayWhilePaused(Sound) {}

Sound SndDataFindId(const char*) { return kNoSound; }

}  // namespace title
