// How a sound is to be played. A request starts with what its player sets and goes down the tree of the cue: each node
// works on its own copy, in which curves and the node's own settings change it, until a wave at the end of a branch is
// heard as the copy says.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "title/engine/mixer/sound_bank.h"

namespace title {

class Controls;
class SoundPlayer;

/// What a player can set for all that its cue plays.
struct PlayerSettings : SoundSettings {
  /// How loud each channel of a sound is on each speaker, on top of the speakers' levels.
  std::array<std::array<float, kSpeakers>, kSpeakers> channelLevels{};
  bool swapsSides = false;       ///< left and right change places
  bool loopsFirstChunk = false;  ///< a sound without a loop repeats its first chunk, a streamed one always does
};

struct PlayRequest : PlayerSettings {
  SoundPlayer* player = nullptr;       ///< who asks, and hears how it goes
  uint32_t play = 0;                   ///< counts the starts of all players
  const Controls* controls = nullptr;  ///< the player's; null: all are at zero
  bool isStart = true;                 ///< or it changes what plays already
  bool isPaused = false;

  /// A curve has decided whether the sound is there at all: not while this is zero.
  std::optional<float> presence;
  /// The start delays below a group that staggers its children pass before a voice is taken, in `delayBeforeVoice`
  /// (ms), and not in the voice.
  bool isStaggered = false;
  float delayBeforeVoice = 0;

  // What sounds; known at the end of a branch.
  uint32_t node = 0;  ///< no two nodes have the same number, not even one after the other
  const SoundBank* bank = nullptr;
  const SoundBank::Wave* wave = nullptr;
  std::string_view sound;  ///< its name

  /// Applies the settings of a node that the request has reached. A group has a say in volume, pitch, delay and
  /// direction only.
  void Merge(const SoundBank::Sound& own);
};

}  // namespace title
