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
bool SndPlay(uint32_t) { return true; }
bool SndPlayGain(uint32_t, float) { return true; }
bool SndPlayFixedGains(uint32_t) { return true; }
SndRequest* SndPlayNoCheck(uint32_t) { return nullptr; }
SndRequest* SndPlayHandle(uint32_t, float) { return nullptr; }
void SndRelease(Ptr<SndRequest>& sound) { sound = nullptr; }
bool SndSetVolume(SndRequest*, float) { return false; }
bool SndSetParam(SndRequest*, uint32_t) { return false; }
bool SndSetPan(SndRequest*, float, float) { return false; }
bool SndSetPanFromPosition(SndRequest*, const Vec3&) { return false; }
void SndStop(uint32_t) {}
void SndPause(bool) {}
void SndMusicPlayIfNew(int32_t) {}
bool SndStreamPlayCode(uint32_t) { return true; }

void SndStopVoices() {}
void SndSetEffectFlag(bool) {}
void SndPlayWhilePaused(uint32_t) {}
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
int32_t SndDataFindId(const char*) { return -1; }

}  // namespace title
