// A cue that is set to be played: a tree with waves at the ends of its branches, and groups that choose among what
// hangs on them. A player keeps the tree for as long as the cue stays set, so that groups remember their last choice.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

#include "title/engine/core/containers.h"
#include "title/engine/mixer/play_request.h"

namespace title {

/// Who makes the waves of the trees heard. Each start of a wave is an instance.
class Instances {
 public:
  /// False when it gives way to others.
  virtual bool Start(const PlayRequest& request) = 0;
  /// Changes the instances of `request.node`.
  virtual void Update(const PlayRequest& request) = 0;
  // Ends what a player plays of a node. The node can start again at once.
  virtual void Release(uint32_t node, const SoundPlayer* player) = 0;  ///< by the envelope
  virtual void Stop(uint32_t node, const SoundPlayer* player) = 0;     ///< at once
  virtual void StopPlay(uint32_t play) = 0;
  // Also while it waits for its start, and until it has faded.
  virtual bool IsPlaying(uint32_t node, const SoundPlayer* player) const = 0;
  virtual bool IsPlaying(uint32_t node, uint32_t play) const = 0;

 protected:
  ~Instances() = default;
};

/// Its operations take the library's lock for granted, so all that starts together begins in the same sample. The bank
/// has to outlive it; what it started doesn't need it any more.
class SoundNode {
 public:
  virtual ~SoundNode() = default;
  SoundNode(const SoundNode&) = delete;

  virtual void Play(const PlayRequest& request) = 0;
  /// Changes what sounds. Not for a player that is idle, because sounds whose presence returns start again.
  virtual void Update(const PlayRequest& request) = 0;
  /// At once, without the release of their envelopes.
  virtual void Stop(const SoundPlayer* player) = 0;
  virtual bool IsPlaying(const SoundPlayer* player) const = 0;
  virtual bool IsPlaying(uint32_t play) const = 0;

  /// Of a group it is that of the chosen child; where all play together, of the longest one.
  virtual SoundTime Length() const = 0;
  /// A group chooses as if it had never played.
  virtual void ResetSelection() {}

  /// Calls `visit` for all curves in the tree.
  using CurveVisitor = std::function<void(const CurveSet&)>;
  virtual void VisitCurves(const CurveVisitor& visit) const;
  /// A random number for a sound that starts: where in their spread its curves are read.
  static float DrawChance();

 protected:
  SoundNode(const SoundBank::Sound& sound, const Vector<const CurveSet*>& curves);
  /// A number below `count`. Sounds draw from a sequence of their own: the game is the same without them.
  static uint32_t Draw(uint32_t count);

  /// What the request is from here on.
  PlayRequest Refine(const PlayRequest& request) const;
  /// The same for a new start; nothing when chance or a curve is against it.
  std::optional<PlayRequest> Prepare(const PlayRequest& request);

  const SoundBank::Sound& sound_;

 private:
  struct BoundCurves {
    const CurveSet* curves;
    float chance;  // where in the spread of their control they are read
  };
  Vector<BoundCurves> curves_;
};

/// Null, with a line in the log, when the bank lacks the sound, or a part of it.
UniquePtr<SoundNode> MakeNode(const SoundBank& bank, std::string_view sound, Instances& instances);

}  // namespace title
