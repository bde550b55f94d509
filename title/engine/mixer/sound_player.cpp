#include "title/engine/mixer/sound_player.h"

#include <algorithm>
#include <functional>
#include <map>
#include <string>

#include "title/engine/files/image_search.h"
#include "title/engine/mixer/sound_library.h"

namespace title {
namespace {

/// Whether the title's data has the control's name.
bool IsNamedByTitle(std::string_view control) {
  static std::map<std::string, bool, std::less<>> known;
  auto found = known.find(control);
  if (found == known.end()) found = known.emplace(control, IsTextInImage(control)).first;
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
  if (!tree_ || !cue || bank_ != bank || cue_->sound != cue->sound) {
    tree_ = cue ? MakeNode(*bank, cue->sound, library_.GetInstances()) : nullptr;
  }
  bank_ = bank;
  cue_ = cue;
  request_ = {.player = this, .controls = &controls_};
  controls_.Clear();
  return tree_ != nullptr;
}

template <class Key>
bool SoundPlayer::SelectAnywhere(Key key) {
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
  if (!tree_) return;
  Set<std::string_view> names;
  tree_->ListControls(names);
  const bool hasOwn = names.size() > 1 && std::ranges::count_if(names, IsNamedByTitle) == 1;
  for (const std::string_view name : names) {
    if (!hasOwn || IsNamedByTitle(name)) controls_.Set(name, value);
  }
  hasChanged_ = true;
}

void SoundPlayer::SetPaused(bool isPaused) {
  const auto lock = library_.Lock();
  request_.isPaused = isPaused;
  library_.GetInstances().SetPaused(*this, isPaused);
}

void SoundPlayer::Start() {
  if (!tree_) return;
  const auto lock = library_.Lock();
  static uint32_t lastPlay = 0;
  request_.play = ++lastPlay;
  request_.isStart = true;
  tree_->Play(request_);
  library_.GetInstances().BeginWaiting();
  controls_.Settle();
  length_ = library_.GetInstances().LongestOf(*this);
  hasFailed_ = false;
  hasStarted_ = true;
  hasChanged_ = false;
}

void SoundPlayer::Update() {
  if (!hasStarted_ || !hasChanged_) return;
  const auto lock = library_.Lock();
  request_.isStart = false;
  tree_->Update(request_);
  library_.GetInstances().BeginWaiting();
  controls_.Settle();
  hasChanged_ = false;
}

void SoundPlayer::Stop() {
  Fade();
  tree_ = nullptr;
}

void SoundPlayer::End(bool isAtOnce) {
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
  if (bank_ != &bank) return;
  tree_ = nullptr;
  bank_ = nullptr;
  hasStarted_ = false;
}

}  // namespace title
