/*
 * Plays music, jingles and speech in four channels that they share. A request looks up its file,
 * or its place in the speech bank, and takes the first channel that isn't in use; with none left
 * it is dropped. StreamService then moves the streams on and lets go of music that has ended.
 * StreamSetup has to come before any request, while the volumes are kept apart from the channels
 * and outlive them.
 */
#include "title/engine/sound/stream_channels.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/files/file.h"
#include "title/engine/music/speech_bank.h"
#include "title/engine/music/stream_player.h"
#include "title/engine/sound/played_stream.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sound/sound_tables.h"

namespace title {
namespace {

enum class Kind { Music, Jingle, Speech };

struct Channel {
  PlayedStream stream;
  Kind kind = Kind::Music;
  float volume = 1;  // of music: what the game wanted when it was the chosen one
};

// The pointer to the chosen music leads into the array of the same object, so this must not be
// copied or moved; StreamSetup builds it in place.
struct Channels {
  explicit Channels(StreamPlayer& player)
      : all{Channel{PlayedStream(player)}, Channel{PlayedStream(player)}, Channel{PlayedStream(player)},
            Channel{PlayedStream(player)}} {}

  std::array<Channel, 4> all;
  SpeechBank speech;
  uint32_t lastService = FrameClockNow();

  Channel* music = nullptr;  // what the game has chosen; music that fades out isn't it any more
  int32_t musicNumber = kNoMusic;
};

constexpr int32_t kFull = 0, kSilence = kSilentLevel;
// As a factor this is 10^(-30/200), about 0.71; the squares of two such speakers add up to about
// 1.
constexpr int32_t kMono = -30;  // two speakers together are as loud as one

std::optional<Channels> channels;

// They can be set before there are channels.
float musicVolume = 1, musicMaster = 1, speechVolume = 1;
bool isSpeechInCenter = false;

// Music that fades out keeps the volume it had when it was let go, but follows the master. A music
// volume of 0.7 with a master of 0.5 gives 0.35; jingles take the master alone.
float VolumeOf(const Channel& channel) {
  if (channel.kind == Kind::Music) return channel.volume * musicMaster;
  return channel.kind == Kind::Jingle ? musicMaster : speechVolume;
}

StreamLevels::BySpeaker LevelsOf(Kind kind, bool isMono) {
  // One speaker has the whole line here, so mono needs no lowering.
  if (kind == Kind::Speech && isSpeechInCenter) return {kSilence, kSilence, kSilence, kSilence, kFull};
  const int32_t front = isMono ? kMono : kFull;
  return {front, front, kSilence, kSilence, kSilence};
}

/// Null when no channel is free.
Channel* Play(Kind kind, const StreamPlace& place, bool isMono = false) {
  if (!channels) return nullptr;
  const auto free = std::ranges::find_if_not(channels->all, [](Channel& channel) { return channel.stream.IsInUse(); });
  if (free == channels->all.end()) return nullptr;
  // Kind and volume still belong to the channel's last stream, and VolumeOf reads both, so they
  // are set before Play.
  free->kind = kind;
  free->volume = musicVolume;
  free->stream.Play(place, LevelsOf(kind, isMono), VolumeOf(*free), kind != Kind::Music);
  return &*free;
}

/// Empty when there is none.
String FindFile(const String& name) { return name.empty() ? String() : FileResolvePath(name); }

// A negative number asks for nothing and gives no warning. The upper end isn't checked here
// although the number is an index: callers pass it through Bounded first.
Channel* PlayNumber(Kind kind, int32_t number) {
  if (number < 0) return nullptr;
  const StreamPlace place{FindFile(SoundTablesGet().musicFiles[number])};
  if (!place.path.empty()) return Play(kind, place);
  rex::Log("music").warn("There is no file of music {}", number);
  return nullptr;
}

// Too high a number means the last music; negative ones stay as they are, for PlayNumber to turn
// down.
int32_t Bounded(int32_t number) { return std::min(number, kMusicFiles - 1); }

// Needs channels, and doesn't stop what plays: callers let go of the old music first. If nothing
// starts, no music is chosen.
void StartMusic(int32_t number) {
  channels->music = PlayNumber(Kind::Music, Bounded(number));
  channels->musicNumber = channels->music ? Bounded(number) : kNoMusic;
}

/// A line that the speech bank lacks may have a file of its own beside the music.
String FileOfLine(uint32_t code) {
  const String& music = SoundTablesGet().musicFiles[0];
  // The folder and ending of music 0 are borrowed: with "music/tone.wav", code 0x55014351 gives
  // "music/U01C081.wav". Without a folder npos + 1 is 0, the start of the name; searching from
  // there keeps a dot in a folder from passing for the ending.
  const size_t name = music.find_last_of("/\\") + 1, ending = music.find('.', name);
  return FileResolvePath(music.substr(0, name) + SndCueCodeFormat(code) +
                         (ending == String::npos ? String() : music.substr(ending)));
}

/// Without a path when it isn't there.
StreamPlace FindSpeech(uint32_t code, const SoundCue* cue) {
  if (!cue || cue->speechEntry < 0) return {FileOfLine(code)};
  const auto line = channels->speech.Find(cue->speechEntry);
  // A line that should be in the bank but isn't found there gets an empty place; no file of its
  // own is tried.
  return line ? StreamPlace{channels->speech.Path(), line->firstSector, line->sectors} : StreamPlace{};
}

void ApplyVolumes() {
  if (!channels) return;
  // Only the chosen music takes the new volume. The loop still goes over all channels, since the
  // master and the speech volume reach the others.
  if (channels->music) channels->music->volume = musicVolume;
  for (Channel& channel : channels->all) channel.stream.SetVolume(VolumeOf(channel));
}

void SetVolume(float& volume, float wanted) {
  // Kept even without channels; a wanted volume of 2 counts as 1.
  volume = std::clamp(wanted, 0.f, 1.f);
  ApplyVolumes();
}

}  // namespace

void StreamSetup() {
  StreamShutdown();
  StreamPlayer* const player = StreamPlayerGet();
  // Without a player there are no channels, and requests to play do nothing.
  if (!player) return;
  channels.emplace(*player);
  const String speech = FindFile(SoundTablesGet().speechFile);
  if (!speech.empty()) channels->speech.Open(speech);
}

void StreamShutdown() { channels.reset(); }

void StreamService() {
  if (!channels) return;
  channels->speech.Step();
  // Measured once for all channels, so that both sides of a crossfade move by the same time.
  const uint32_t time = FrameLapTime(channels->lastService);
  for (Channel& channel : channels->all) channel.stream.Step(time);
  // Otherwise the pointer would stay on a channel that a jingle or a line may take next, and
  // stopping the music would stop that instead.
  if (channels->music && !channels->music->stream.IsInUse()) channels->music = nullptr;
}

void StreamChannelStopAll() {
  if (!channels) return;
  for (Channel& channel : channels->all) channel.stream.Stop();
  channels->music = nullptr;
}

void SndMusicPlay(int32_t music) {
  if (SndIsPaused() || !channels) return;
  // Cuts the old music off before the new one looks for a channel. In a pause this isn't reached,
  // so the old music plays on.
  SndMusicStop(0);
  StartMusic(music);
}

void SndMusicPlayIfNew(int32_t music) {
  if (music != SndMusicGetNumber()) SndMusicPlay(music);
}

void SndMusicStop(int32_t fadeFrames) {
  if (!channels || !channels->music) return;
  // Let go at once, even if it is still to be heard for a while: from here on its number is
  // kNoMusic and SndMusicSetVolume passes it by.
  PlayedStream& stream = std::exchange(channels->music, nullptr)->stream;
  if (fadeFrames > 0) {
    stream.FadeOut(fadeFrames, 0);
  } else {
    stream.Stop();
  }
}

void SndMusicCrossfade(int32_t music, const MusicFade& fade) {
  if (!channels) return;
  if (channels->music) std::exchange(channels->music, nullptr)->stream.FadeOut(fade.fadeOut, fade.fadeOutDelay);
  // Checked only after the fade has begun: in a pause the old music still goes, but no new one
  // comes.
  if (SndIsPaused()) return;
  StartMusic(music);
  if (channels->music) channels->music->stream.FadeIn(fade.fadeIn, fade.fadeInDelay);
}

int32_t SndMusicGetNumber() { return channels && channels->music ? channels->musicNumber : kNoMusic; }

void SndMusicSetVolume(float volume) { SetVolume(musicVolume, volume); }
void SndSetMusicMasterVolume(float volume) { SetVolume(musicMaster, volume); }
void SndSetCodedStreamVolume(float volume) { SetVolume(speechVolume, volume); }
// Read when a line starts; one that already plays stays where it is.
void SndSetSpeechInCenter(bool isInCenter) { isSpeechInCenter = isInCenter; }

void SndStreamPlay(int32_t stream) {
  if (!SndIsPaused()) PlayNumber(Kind::Jingle, Bounded(stream));
}

// False only in a pause or for the code ~0u. A missing line, a lack of channels or of any sound
// still gives true.
bool SndStreamPlayCode(uint32_t code) {
  if (SndIsPaused() || code == ~0u) return false;
  if (!channels) return true;
  const SoundCue* const cue = SoundTablesGet().FindCue(static_cast<int32_t>(code));
  const StreamPlace place = FindSpeech(code, cue);
  if (place.path.empty()) {
    rex::Log("music").warn("There is no speech {}", SndCueCodeFormat(code));
  } else {
    Play(Kind::Speech, place, cue && cue->isMono);
  }
  return true;
}

void SndStreamStopMarked() {
  if (!channels) return;
  for (Channel& channel : channels->all) {
    if (channel.kind == Kind::Speech) channel.stream.Stop();
  }
}

int32_t SndCueGetLength(uint32_t code) {
  const SoundCue* const cue = SoundTablesGet().FindCue(static_cast<int32_t>(code));
  // Turns seconds into frames: 1.5 seconds are 90. An unknown code has the length 0.
  return cue ? FrameScale(cue->seconds) : 0;
}

}  // namespace title
