// A sound that is made of others: all together, or one of them each time.
#pragma once

#include "title/engine/mixer/sound_node.h"

namespace title {

class SoundGroup : public SoundNode {
 public:
  SoundGroup(const SoundBank::Sound& sound, const Vector<const CurveSet*>& curves,
             Vector<UniquePtr<SoundNode>> children, Instances& instances);

  void Play(const PlayRequest& request) override;
  void Update(const PlayRequest& request) override;
  void Stop(const SoundPlayer* player) override;
  bool IsPlaying(const SoundPlayer* player) const override;
  bool IsPlaying(uint32_t play) const override;
  SoundTime Length() const override;
  void ResetSelection() override;

  void VisitCurves(const CurveVisitor& visit) const override;

 private:
  bool PlaysAll() const;
  /// Which child's turn it is; nothing when each has had its own.
  std::optional<size_t> Choose();
  std::optional<size_t> NextOfShuffle();
  /// Ends the oldest play when there are too many.
  void MakeRoom(uint32_t play);
  /// Calls `act` for the children that the last play went to.
  template <class Act>
  void ForPlayed(const Act& act);

  Instances& instances_;
  Vector<UniquePtr<SoundNode>> children_;
  std::optional<size_t> current_;
  size_t dealt_ = 0;       // children of this round of a shuffle that have had their turn
  Deque<uint32_t> plays_;  // the latest at the end
};

}  // namespace title
