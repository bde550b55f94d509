/*
 * Plays a sound made of child nodes, either all of them or one chosen anew for each play. Play
 * refines the request, chooses if the mode asks for it, and hands the refined request down; Stop
 * and most updates go to the same children through ForPlayed. The current child and the count of
 * those dealt carry the choice from one play to the next, until ResetSelection clears them.
 */
#include "title/engine/mixer/sound_group.h"

#include <algorithm>
#include <utility>

namespace title {

using GroupMode = SoundBank::GroupMode;

SoundGroup::SoundGroup(const SoundBank::Sound& sound, const Vector<const CurveSet*>& curves,
                       Vector<UniquePtr<SoundNode>> children, Instances& instances)
    : SoundNode(sound, curves), instances_(instances), children_(std::move(children)) {}

bool SoundGroup::PlaysAll() const { return sound_.mode == GroupMode::All || sound_.mode == GroupMode::AllStaggered; }

template <class Act>
void SoundGroup::ForPlayed(const Act& act) {
  if (PlaysAll()) {
    for (const auto& child : children_) act(*child);
  } else if (current_) {
    act(*children_[*current_]);
  }
}

void SoundGroup::Play(const PlayRequest& request) {
  const auto own = Prepare(request);
  if (!own || children_.empty()) return;
  if (!PlaysAll()) {
    const auto next = Choose();
    if (!next) return;
    current_ = next;
    MakeRoom(own->play);
  }
  ForPlayed([&](SoundNode& child) { child.Play(*own); });
}

void SoundGroup::Update(const PlayRequest& request) {
  const PlayRequest own = Refine(request);
  // Without a presence the group itself neither starts nor ends anything, so each child gets the
  // update, also those chosen by earlier plays.
  if (!own.presence) {
    for (const auto& child : children_) child->Update(own);
  } else if (*own.presence == 0) {
    Stop(own.player);
  } else if (IsPlaying(own.player)) {
    ForPlayed([&](SoundNode& child) { child.Update(own); });
  } else {
    // Passes on the request as it came, since Play refines it itself; with the refined one, curves
    // and settings would count twice.
    Play(request);
  }
}

void SoundGroup::Stop(const SoundPlayer* player) {
  ForPlayed([=](SoundNode& child) { child.Stop(player); });
}

bool SoundGroup::IsPlaying(const SoundPlayer* player) const {
  return std::ranges::any_of(children_, [&](const auto& child) { return child->IsPlaying(player); });
}

bool SoundGroup::IsPlaying(uint32_t play) const {
  return std::ranges::any_of(children_, [&](const auto& child) { return child->IsPlaying(play); });
}

SoundTime SoundGroup::Length() const {
  if (sound_.mode != GroupMode::All) return current_ ? children_[*current_]->Length() : SoundTime{};
  SoundTime longest;
  for (const auto& child : children_) longest = std::max(longest, child->Length());
  return longest;
}

void SoundGroup::ResetSelection() {
  current_.reset();
  dealt_ = 0;
}

std::optional<size_t> SoundGroup::Choose() {
  const uint32_t count = static_cast<uint32_t>(children_.size());
  const size_t next = current_ ? *current_ + 1 : 0;
  switch (sound_.mode) {
    case GroupMode::Random:
      return Draw(count);
    case GroupMode::Sequence:
      return next % count;
    case GroupMode::RandomNoRepeat:
      // Steps on from the last child by less than a full round, so it can't come twice in a row.
      // With four children and 1 the last, Draw(3) leads to 2, 3 or 0. Two children simply
      // alternate.
      return (next + (count > 2 ? Draw(count - 1) : 0)) % count;
    case GroupMode::Shuffle:
      return NextOfShuffle();
    default:
      return {};
  }
}

std::optional<size_t> SoundGroup::NextOfShuffle() {
  if (dealt_ == children_.size()) {
    if (!sound_.shufflesAgain) return {};
    dealt_ = 0;
  }
  if (dealt_ == 0) {
    // Swaps the children themselves, so their order is the shuffle and dealt_ is the place in it.
    for (uint32_t left = static_cast<uint32_t>(children_.size()); left > 1; --left) {
      std::swap(children_[left - 1], children_[Draw(left)]);
    }
  }
  return dealt_++;
}

void SoundGroup::MakeRoom(uint32_t play) {
  if (!sound_.mostPlays) return;
  // Plays that have ended must go first, or they would count towards the limit and a sounding one
  // would be stopped for nothing.
  std::erase_if(plays_, [&](uint32_t other) { return !IsPlaying(other); });
  if (plays_.size() >= sound_.mostPlays) {
    instances_.StopPlay(plays_.front());
    plays_.pop_front();
  }
  plays_.push_back(play);
}

void SoundGroup::VisitCurves(const CurveVisitor& visit) const {
  SoundNode::VisitCurves(visit);
  for (const auto& child : children_) child->VisitCurves(visit);
}

}  // namespace title
