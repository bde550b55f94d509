// A cue that is set to be played: a tree with waves at the ends of its branches, and groups that choose among what
// hangs on them. A player keeps the tree for as long as the cue stays set, so that groups remember their last choice.
#pragma once

#include <cstdint>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/play_request.h"

namespace title {

class InstanceSet;

/// Its operations take the library's lock for granted, so all that starts together begins in the same sample. The bank
/// has to outlive it.
class SoundNode {
 public:
  virtual ~SoundNode() = default;
  SoundNode(const SoundNode&) = delete;

  virtual void Play(const PlayRequest& request) = 0;
  /// Changes what sounds. Not for a player that is idle, because sounds whose presence returns start again.
  virtual void Update(const PlayRequest& request) = 0;
  /// At once, without the release of their envelopes.
  virtual void Stop(const PlayRequest& request) = 0;
  virtual bool IsPlaying() const = 0;

  /// Each control that curves in the tree are over, once.
  Set<std::string_view> Controls() const;

 protected:
  SoundNode() = default;
  virtual void ListControls(Set<std::string_view>& names) const = 0;
};

/// Null, with a line in the log, when the bank lacks the sound, or a part of it.
UniquePtr<SoundNode> MakeNode(const SoundBank& bank, std::string_view sound, InstanceSet& instances);

}  // namespace title
