// How the title's data list its sounds. The addresses of these tables aren't known.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int kSoundBankFiles = 2, kMusicFiles = 23, kSpokenLines = 942, kSpeakerRows = 145;

struct SoundBankRow {
  Ptr<const char> name;
  s32 slot;  ///< the upper half of its sounds' ids
  u32 unused;
};

/// The file's name in the folder that all music lies in.
using MusicRow = Ptr<const char>;

/// Those of the music come first, then those of the spoken lines, by their codes' places in the list.
struct CueRow {
  s32 kind;  ///< up to 1: mono
  f32 seconds;
};
constexpr int kCueRows = kMusicFiles + kSpokenLines;

struct SpeakerRow {
  u32 sound;
  f32 front, rear;
  u32 unused;
};

}  // namespace title
