// The sound front end as a whole.
#pragma once

#include <cstdint>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/core/held.h"
#include "title/engine/math/vector.h"
#include "title/engine/sound/sounds.h"

namespace title {

void SoundStartUp();
void SoundShutDown();

// How loud the player wants it: 0 to 1.
void SndSetEffectsVolume(float volume);
void SndSetMusicMasterVolume(float volume);
void SndSetCodedStreamVolume(float volume);  ///< of speech
/// Speech comes from the loudspeaker in the center, where there is one.
void SndSetSpeechInCenter(bool isInCenter);

/// Task 18, which plays what the queue asks for.
void SndTaskCreate();
/// Loads the sounds that all of the game uses.
void SndQueueSetup();
bool SndIsLoading();

/// Ends voices, music and streams.
void SndStopAll();
void SndQueueShutdown();

void SndStopVoices();
/// Mutes the effects of the game. Returns whether they were.
bool SndSetEffectFlag(bool on);

/// Plays a sound; false when it can't be played.
bool SndPlay(Sound sound);
bool SndPlayGain(Sound sound, float gain);
/// As loud from all sides.
bool SndPlayFixedGains(Sound sound);
void SndStop(Sound sound);
/// New sounds are refused; those that play go on.
void SndPause(bool paused);
bool SndIsPaused();
void SndPlayWhilePaused(Sound sound);

/// A sound that its owner keeps, to change it while it plays.
struct SndRequest;
/// Null when it can't be played. The owner gives it back with SndRelease.
SndRequest* SndPlayNoCheck(Sound sound);
SndRequest* SndPlayHandle(Sound sound, float gain);
/// Ends the sound. Null: nothing.
void SndRelease(Ptr<SndRequest>& sound);
using HeldSound = Held<SndRequest, SndRelease>;

// False while it doesn't play.
bool SndSetVolume(SndRequest* sound, float gain);
bool SndSetParam(SndRequest* sound, uint32_t value);
/// To the right, and to the back: -1 to 1.
bool SndSetPan(SndRequest* sound, float right, float back);
/// From where it comes, in camera space.
bool SndSetPanFromPosition(SndRequest* sound, const Vec3& position);

constexpr int32_t kNoMusic = -1;
void SndMusicPlay(int32_t music);
void SndMusicPlayIfNew(int32_t music);
/// Within so many frames; 0: at once.
void SndMusicStop(int32_t fadeFrames);
/// In frames.
struct MusicFade {
  int32_t fadeOut = 0, fadeOutDelay = 0;  ///< of what is played now
  int32_t fadeIn = 0, fadeInDelay = 0;
};
/// Goes over to other music, or to none.
void SndMusicCrossfade(int32_t music, const MusicFade& fade);
/// From 0 to 1.
void SndMusicSetVolume(float volume);
int32_t SndMusicGetNumber();
void SndStreamPlay(int32_t stream);
/// Plays a piece of music or speech from its file.
bool SndStreamPlayCode(uint32_t code);
/// Ends the voices of scenes and messages.
void SndStreamStopMarked();
/// The frames that a stream takes; 0 when that isn't known.
int32_t SndCueGetLength(uint32_t code);

/// The sound that the scenes know by a name, or kNoSound.
Sound SndDataFindId(const char* name);
constexpr size_t kCueTextLength = 7;
/// The code of a message from its text: a letter, two digits, a letter that tells who speaks, and three digits.
constexpr int32_t CueCodeOf(const char* text) {
  const auto digit = [text](int place) { return static_cast<uint8_t>(text[place] - '0'); };
  const uint8_t first = 10 * digit(1) + digit(2), second = 100 * digit(4) + 10 * digit(5) + digit(6);
  return static_cast<int32_t>(uint32_t{static_cast<uint8_t>(text[0])} << 24 | uint32_t{first} << 16 |
                              uint32_t{static_cast<uint8_t>(text[3])} << 8 | second);
}
/// `Cue("U002014")`, for messages that the code names.
consteval int32_t Cue(const char (&text)[kCueTextLength + 1]) {
  if (std::string_view(text + 4) > "255") throw "a cue's last number is at most 255: a greater one is another cue";
  return CueCodeOf(text);
}
/// -1 for a text that is too short.
int32_t SndCueCodeParse(const char* text);
String SndCueCodeFormat(uint32_t code);

}  // namespace title
