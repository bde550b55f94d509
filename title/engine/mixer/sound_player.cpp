/*
 * Plays a cue by sending requests through its tree of nodes to the library's instances. Setters
 * change `request_` or `controls_` and set `hasChanged_`; Start and Update then pass the settings
 * on under the library's lock. `hasStarted_` is set only while there is a tree, and what takes the
 * tree away clears it, so code that has checked it may use `tree_`. Methods call each other with
 * the lock held, as SetCue does with Fade, so a thread must be able to take it twice.
 */
#include "title/engine/mixer/sound_player.h"

#include <algorithm>
#include <functional>
#include <map>
#include <string>

#include "title/engine/found/title_data.h"
#include "title/engine/mixer/sound_library.h"

namespace title {
namespace {

/// Whether the title's data has the control's name.
bool IsNamedByTitle(std::string_view control) {
  // A name is looked up in the title's data once, and the answer holds for the rest of the run.
  // Text that gets there later doesn't change it.
  static std::map<std::string, bool, std::less<>> known;
  auto found = known.find(control);
  if (found == known.end()) found = known.emplace(control, HasText(control)).first;
  return found->second;
}

}  // namespace

SoundPlayer::SoundPlayer(SoundLibrary& library) : library_(library) { library_.AddPlayer(*this); }

SoundPlayer::~SoundPlayer() {
  Stop();
  library_.RemovePlayer(*this);
}

bool SoundPlayer::SetCue(const SoundBank* bank, const SoundBank::Cue* cue) {
  const auto lock = library_.Lock();
  Fade();
  // The same sound keeps its tree, and with it the place its groups have got to. `tree_` is tested
  // first because `cue_` may be null or out of date without one.
  if (!tree_ || !cue || bank_ != bank || cue_->sound != cue->sound) {
    tree_ = cue ? MakeNode(*bank, cue->sound, library_.GetInstances()) : nullptr;
  }
  bank_ = bank;
  cue_ = cue;
  // Comes after Fade, so what still fades keeps the settings it had.
  request_ = {.player = this, .controls = &controls_};
  // Values stay for controls that attached curves follow; others begin anew with the cue.
  controls_.Clear([this](std::string_view name) {
    return std::ranges::any_of(attached_,
                               [&](const Attached& at) { return at.curves && at.curves->Control() == name; });
  });
  return tree_ != nullptr;
}

bool SoundPlayer::Select(const SoundPlayer& other) {
  if (!other.tree_) return false;
  Fade();
  tree_ = other.tree_;
  bank_ = other.bank_;
  cue_ = other.cue_;
  // Bank and sound now agree with the other's, so SetCue keeps the shared tree and only resets the
  // settings.
  return SetCue(bank_, cue_);
}

template <class Key>
bool SoundPlayer::SelectAnywhere(Key key) {
  // The first bank with the cue decides, even if the cue's tree can't be built.
  for (const SoundBank* bank : library_.Banks()) {
    if (const SoundBank::Cue* cue = bank->FindCue(key)) return SetCue(bank, cue);
  }
  return SetCue(nullptr, nullptr);
}
bool SoundPlayer::Select(uint32_t number) { return SelectAnywhere(number); }
bool SoundPlayer::Select(std::string_view name) { return SelectAnywhere(name); }

bool SoundPlayer::SelectRow(uint32_t row) {
  const auto& banks = library_.Banks();
  return banks.empty() ? SetCue(nullptr, nullptr) : SelectRow(*banks.front(), row);
}

void SoundPlayer::SetVolume(float volume) {
  request_.volume = {.offset = 0, .gain = volume};
  hasChanged_ = true;
}

void SoundPlayer::SetLevels(std::span<const float, SoundSettings::kSpeakers> levels) {
  // In place of those that the sound has itself.
  for (uint32_t i = 0; i < levels.size(); ++i) request_.speakers[i] = {.offset = levels[i], .gain = 0};
  hasChanged_ = true;
}

void SoundPlayer::SetControl(float value) {
  Set<std::string_view> names;
  VisitCurves([&](const CurveSet& curves) { names.insert(curves.Control()); });
  // With curves for Distance and Speed and only "Speed" in the title's data, Speed alone is set.
  // If both or neither were there, both would be.
  const bool hasOwn = names.size() > 1 && std::ranges::count_if(names, IsNamedByTitle) == 1;
  for (const std::string_view name : names) {
    if (!hasOwn || IsNamedByTitle(name)) controls_.Set(name, value);
  }
  hasChanged_ = true;
}

void SoundPlayer::VisitCurves(const SoundNode::CurveVisitor& visit) const {
  for (const Attached& attached : attached_) {
    if (attached.curves) visit(*attached.curves);
  }
  if (tree_) tree_->VisitCurves(visit);
}

bool SoundPlayer::HasControl(std::string_view name) const {
  bool isThere = false;
  VisitCurves([&](const CurveSet& curves) { isThere |= curves.Control() == name; });
  return isThere;
}

bool SoundPlayer::SetControl(std::string_view name, float value) {
  if (!HasControl(name)) return false;
  controls_.Set(name, value);
  hasChanged_ = true;
  return true;
}

bool SoundPlayer::SetSpread(std::string_view name, float offset, float factor) {
  if (!HasControl(name)) return false;
  controls_.SetSpread(name, offset, factor);
  hasChanged_ = true;
  return true;
}

float SoundPlayer::GetControl(std::string_view name, CurveTarget target) const {
  if (!HasControl(name)) return 0;
  const bool multiplies = target == CurveTarget::Volume;
  // The neutral start for each way to combine: two curves that give 0.5 make 0.25 for the volume,
  // but 1 for a target that adds.
  float result = multiplies ? 1 : 0;
  VisitCurves([&](const CurveSet& curves) {
    if (curves.Control() != name) return;
    const float value = curves.ValueAt(target, controls_.Value(name));
    result = multiplies ? result * value : result + value;
  });
  return result;
}

bool SoundPlayer::Attach(uint32_t place, const SoundBank& bank, std::string_view curves) {
  const CurveSet* found = bank.FindCurves(curves);
  if (!found || place >= kPlaces || attached_[place].curves) return false;
  attached_[place] = {&bank, found, SoundNode::DrawChance()};
  hasChanged_ = true;
  return true;
}

bool SoundPlayer::Attach(uint32_t place, std::string_view curves) {
  const auto bank = std::ranges::find_if(library_.Banks(), [=](auto* bank) { return bank->FindCurves(curves); });
  return bank != library_.Banks().end() && Attach(place, **bank, curves);
}

void SoundPlayer::Detach(uint32_t place) {
  if (place >= kPlaces) return;
  attached_[place] = {};
  // The place is empty by now, so a control keeps its value only if the cue or another place still
  // follows it.
  controls_.Clear([this](std::string_view name) { return HasControl(name); });
  hasChanged_ = true;
}

PlayRequest SoundPlayer::WithAttached() const {
  // A copy, because curves applied to `request_` itself would pile up with each update.
  PlayRequest request = request_;
  for (const Attached& attached : attached_) {
    if (attached.curves) attached.curves->Apply(request, attached.chance);
  }
  return request;
}

void SoundPlayer::SetPaused(bool isPaused) {
  const auto lock = library_.Lock();
  request_.isPaused = isPaused;
  library_.GetInstances().SetPaused(*this, isPaused);
}

bool SoundPlayer::Start() {
  if (!tree_) return false;
  const auto lock = library_.Lock();
  // Shared by all players, since two of them may use one tree, where a play is known by its
  // number. Changed only under the lock.
  static uint32_t lastPlay = 0;
  request_.play = ++lastPlay;
  request_.isStart = true;
  for (Attached& attached : attached_) {
    // Drawn once for a start; later updates read the curves at the same place in their spread.
    if (attached.curves) attached.chance = SoundNode::DrawChance();
  }
  tree_->Play(WithAttached());
  library_.GetInstances().BeginWaiting();
  controls_.Settle();
  length_ = library_.GetInstances().LongestOf(*this);
  hasFailed_ = false;
  hasStarted_ = true;
  hasChanged_ = false;
  return true;
}

void SoundPlayer::Update() {
  if (!hasStarted_ || !hasChanged_) return;
  const auto lock = library_.Lock();
  request_.isStart = false;
  tree_->Update(WithAttached());
  library_.GetInstances().BeginWaiting();
  controls_.Settle();
  hasChanged_ = false;
}

void SoundPlayer::Stop() {
  Fade();
  tree_ = nullptr;
}

void SoundPlayer::End(bool isAtOnce) {
  // So Cut after Fade does nothing: the sound that fades is no longer the player's.
  if (!hasStarted_) return;
  const auto lock = library_.Lock();
  library_.GetInstances().ReleasePlayer(*this, isAtOnce);
  hasStarted_ = false;
}

void SoundPlayer::ResetSelection() {
  const auto lock = library_.Lock();
  if (tree_) tree_->ResetSelection();
}

SoundPlayer::Status SoundPlayer::GetStatus() const {
  if (!hasStarted_) return Status::Idle;
  if (hasFailed_) return Status::Failed;
  const auto lock = library_.Lock();
  switch (library_.GetInstances().PhaseOf(*this)) {
    case InstanceSet::Phase::Starting:
      return Status::Preparing;
    case InstanceSet::Phase::Sounding:
      return Status::Playing;
    default:
      return Status::Ended;
  }
}

SoundTime SoundPlayer::Position() const {
  if (!hasStarted_) return {};
  const auto lock = library_.Lock();
  const InstanceSet& instances = library_.GetInstances();
  if (const Voice* voice = instances.NewestOf(*this)) return voice->Position();
  // Without a voice the sounds either still wait, which gives zero, or have all ended.
  return instances.PhaseOf(*this) == InstanceSet::Phase::Silent ? tree_->Length() : SoundTime{};
}

SoundTime SoundPlayer::LoopPosition() const {
  const auto lock = library_.Lock();
  const Voice* voice = library_.GetInstances().NewestOf(*this);
  return voice ? voice->LoopPosition() : SoundTime{};
}

SoundTime SoundPlayer::Length() const { return hasStarted_ ? length_ : SoundTime{}; }

float SoundPlayer::SecondsReadAhead() const {
  const auto lock = library_.Lock();
  const Voice* voice = library_.GetInstances().OldestOf(*this);
  return voice ? voice->SecondsReadAhead() : 0;
}

void SoundPlayer::ForgetBank(const SoundBank& bank) {
  for (uint32_t place = 0; place < kPlaces; ++place) {
    if (attached_[place].bank == &bank) Detach(place);
  }
  if (bank_ != &bank) return;
  // `cue_` may still point into the bank, but without a tree nothing reads it.
  tree_ = nullptr;
  bank_ = nullptr;
  hasStarted_ = false;
}

}  // namespace title
