/*
 * Builds the tree of nodes for a sound of a bank and holds what all nodes share. TreeMaker follows
 * the names in the bank downwards: groups become SoundGroup nodes, the rest WaveNode leaves, which
 * pass requests on to the instances under a number of their own. On the way down each node refines
 * the request with its curves and settings. Prepare does this for a new play and may decide
 * against it, while Refine alone serves updates. Nodes keep references into the bank, so it has to
 * outlive them.
 */
#include "title/engine/mixer/sound_node.h"

#include <utility>

#include "runtime/app/log.h"
#include "title/engine/math/random.h"
#include "title/engine/mixer/sound_group.h"

namespace title {
namespace {

class WaveNode : public SoundNode {
 public:
  WaveNode(const SoundBank::Sound& sound, const Vector<const CurveSet*>& curves, const SoundBank& bank,
           const SoundBank::Wave& wave, Instances& instances)
      : SoundNode(sound, curves), bank_(bank), wave_(wave), instances_(instances) {
    static uint32_t lastNumber = 0;
    // No two nodes share a number, by which instances tell what belongs to which node. The same
    // wave in two places of a tree is thus stopped and updated separately.
    number_ = ++lastNumber;
  }

  void Play(const PlayRequest& request) override {
    if (auto own = Prepare(request)) instances_.Start(Address(*own));
  }

  void Update(const PlayRequest& request) override {
    PlayRequest own = Refine(request);
    // A presence that has risen from 0 starts the sound again. Play gets the request as it came,
    // because it refines it itself.
    if (own.presence && *own.presence != 0 && !IsPlaying(own.player)) return Play(request);
    instances_.Update(Address(own));
    // Comes after the update, so that the instance has the latest values when it is released.
    if (own.presence && *own.presence == 0) instances_.Release(number_, own.player);
  }

  void Stop(const SoundPlayer* player) override { instances_.Stop(number_, player); }
  bool IsPlaying(const SoundPlayer* player) const override { return instances_.IsPlaying(number_, player); }
  bool IsPlaying(uint32_t play) const override { return instances_.IsPlaying(number_, play); }
  SoundTime Length() const override { return wave_.Length(); }

 private:
  const PlayRequest& Address(PlayRequest& request) const {
    request.node = number_;
    request.bank = &bank_;
    request.wave = &wave_;
    request.sound = sound_.name;
    return request;
  }

  const SoundBank& bank_;
  const SoundBank::Wave& wave_;
  Instances& instances_;
  uint32_t number_;
};

/// Grows a tree from the rows of a bank.
class TreeMaker {
 public:
  TreeMaker(const SoundBank& bank, Instances& instances) : bank_(bank), instances_(instances) {}

  UniquePtr<SoundNode> Make(std::string_view name, uint32_t depth = 0) {
    constexpr uint32_t kMostCurves = 8;
    constexpr uint32_t kMostDepth = 32, kMostNodes = 4096;  // a sound may be part of itself
    const SoundBank::Sound* sound = bank_.FindSound(name);
    if (!sound) return Refuse("isn't there", name);
    // The depth alone wouldn't do: twenty levels of groups with two children each would stay below
    // it and still make a million nodes.
    if (depth > kMostDepth || ++nodes_ > kMostNodes) return Refuse("has too many parts", name);

    if (sound->curves.size() > kMostCurves) return Refuse("has too many curves", name);
    Vector<const CurveSet*> curves;
    for (const std::string_view curve : sound->curves) {
      curves.push_back(bank_.FindCurves(curve));
      if (!curves.back()) return Refuse("lacks a curve", name);
    }
    if (!sound->isGroup) {
      const SoundBank::Wave* wave = bank_.FindWave(sound->wave);
      if (!wave) return Refuse("lacks its wave", name);
      return UniquePtr<SoundNode>(MemNew<WaveNode>(*sound, curves, bank_, *wave, instances_));
    }
    Vector<UniquePtr<SoundNode>> children;
    for (const std::string_view child : sound->children) {
      children.push_back(Make(child, depth + 1));
      // One bad part refuses the whole tree. The warning has already been given, with the name of
      // that part.
      if (!children.back()) return {};
    }
    return UniquePtr<SoundNode>(MemNew<SoundGroup>(*sound, curves, std::move(children), instances_));
  }

 private:
  static UniquePtr<SoundNode> Refuse(const char* problem, std::string_view name) {
    rex::Log("sound").warn("The sound \"{}\" {}", name, problem);
    return {};
  }

  const SoundBank& bank_;
  Instances& instances_;
  uint32_t nodes_ = 0;
};

}  // namespace

SoundNode::SoundNode(const SoundBank::Sound& sound, const Vector<const CurveSet*>& curves) : sound_(sound) {
  for (const CurveSet* set : curves) curves_.push_back({set, 0});
}

// Draws from a sequence of its own and then puts the game's back, so that sounds don't change the
// random numbers the game gets. The count must not be 0.
uint32_t SoundNode::Draw(uint32_t count) {
  static uint32_t sequence = 1;
  const uint32_t sequenceOfGame = RandSeed(sequence);
  const uint32_t number = static_cast<uint32_t>(RandInt()) % count;
  sequence = RandSeed(sequenceOfGame);
  return number;
}

float SoundNode::DrawChance() {
  constexpr uint32_t kSteps = 32768;
  // Dividing by one less than the number of steps makes both 0 and 1 possible.
  return static_cast<float>(Draw(kSteps)) / (kSteps - 1);
}

PlayRequest SoundNode::Refine(const PlayRequest& request) const {
  PlayRequest own = request;
  // Uses the chances drawn for the last play, so updates don't make a sound jump about at random.
  for (const BoundCurves& bound : curves_) bound.curves->Apply(own, bound.chance);
  // Only ever switched on, so a request staggered by an outer group stays so further down.
  own.isStaggered |= sound_.isGroup && sound_.mode == SoundBank::GroupMode::AllStaggered;
  own.Merge(sound_);
  return own;
}

std::optional<PlayRequest> SoundNode::Prepare(const PlayRequest& request) {
  // New chances have to be drawn before refining, which reads them.
  for (BoundCurves& bound : curves_) bound.chance = DrawChance();
  const PlayRequest own = Refine(request);
  if (own.presence && *own.presence == 0) return {};
  // Draw gives 0 to 99: with a chance of 30, the numbers 0 to 29 play and the rest don't. At 100
  // nothing is drawn.
  if (own.chance != 100 && Draw(100) >= own.chance) return {};
  return own;
}

void SoundNode::VisitCurves(const CurveVisitor& visit) const {
  for (const BoundCurves& bound : curves_) visit(*bound.curves);
}

UniquePtr<SoundNode> MakeNode(const SoundBank& bank, std::string_view sound, Instances& instances) {
  return TreeMaker(bank, instances).Make(sound);
}

}  // namespace title
