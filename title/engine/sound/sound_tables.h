// What the title's data says about its sounds: which files hold them, how long each lasts, how loud it is in front and
// behind.
#pragma once

#include <cstdint>

#include "title/engine/core/containers.h"
#include "title/engine/sound/sound_rows.h"

namespace title {

/// Music, or a line of speech.
struct SoundCue {
  int32_t code;         ///< the number of the music, or what SndCueCodeParse makes of the line's name
  int32_t speechEntry;  ///< where the speech bank has the line; -1: nowhere, it is music
  bool isMono;
  float seconds;
};

/// How loud a sound is from the front, and from behind.
struct SoundBalance {
  float front = 1, rear = 1;
};

/// Files are named as the file loader takes them (`FileRequest::Load`, `FileResolvePath`). A name is empty when the
/// game hasn't got the file: then all that it would hold is silent.
struct SoundTables {
  String bankFiles[kSoundBankFiles];  ///< by the upper half of a sound's id
  String soundNamesFile;              ///< a data block of the sounds that scenes know by a name
  String musicFiles[kMusicFiles];
  String speechFile;

  Vector<SoundCue> cues;  ///< by their codes
  Map<uint32_t, SoundBalance> balances;

  /// Null when nothing is known of it.
  const SoundCue* FindCue(int32_t code) const;
  SoundBalance BalanceOf(uint32_t sound) const;
};

/// Those of the game that is played; the first call reads them. Tests may change them.
SoundTables& SoundTablesGet();

}  // namespace title
