#include "title/engine/sound/sound.h"

namespace title {

void SndSetEffectsVolume(float) {}
void SndSetMusicMasterVolume(float) {}
void SndSetCodedStreamVolume(float) {}

void SndTaskCreate() {}
void SndQueueSetup() {}
bool SndIsLoading() { return false; }

void SndStopAll() {}
void SndQueueShutdown() {}
bool SndPlay(Sound) { return true; }
bool SndPlayGain(Sound, float) { return true; }
bool SndPlayFixedGains(Sound) { return true; }
SndRequest* SndPlayNoCheck(Sound) { return nullptr; }
SndRequest* SndPlayHandle(Sound, float) { return nullptr; }
void SndRelease(Ptr<SndRequest>& sound) { sound = nullptr; }
bool SndSetVolume(SndRequest*, float) { return false; }
bool SndSetParam(SndRequest*, uint32_t) { return false; }
bool SndSetPan(SndRequest*, float, float) { return false; }
bool SndSetPanFromPosition(SndRequest*, const Vec3&) { return false; }
void SndStop(Sound) {}
void SndPause(bool) {}
void SndMusicPlayIfNew(int32_t) {}
bool SndStreamPlayCode(uint32_t) { return true; }

void SndStopVoices() {}
void SndSetEffectFlag(bool) {}
void SndPlayWhilePaused(Sound) {}
static int32_t playedMusic = kNoMusic;
void SndMusicPlay(int32_t music) { playedMusic = music; }
void SndMusicStop(int32_t) {}
void SndStreamPlay(int32_t) {}
void SndStreamStopMarked() {}
/// As long as it takes to read what isn't heard.
int32_t SndCueGetLength(uint32_t) { return 150; }

void SndMusicCrossfade(int32_t music, const MusicFade&) { playedMusic = music; }
void SndMusicSetVolume(float) {}
int32_t SndMusicGetNumber() { return playedMusic; }
Sound SndDataFindId(const char*) { return kNoSound; }

}  // namespace title
