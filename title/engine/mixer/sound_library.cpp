/*
 * Ties the parts of the effects library together: the context draws its sound from the mixer, and
 * the players share the voices and instances that feed it. Changes to what sounds are made under
 * the context's lock, so several of them take effect together. Cues played without a player of
 * their own go to one that is made on first use.
 */
#include "title/engine/mixer/sound_library.h"

#include <algorithm>

#include "title/engine/mixer/sound_player.h"

namespace title {

SoundLibrary::SoundLibrary(SoundContext& context) : context_(context) {
  mixer_.SetEffect(&effects_);
  context_.SetSource(&mixer_);
}

// The context must let go of the mixer before the members are destroyed.
SoundLibrary::~SoundLibrary() { context_.SetSource(nullptr); }

bool SoundLibrary::AddBank(const SoundBank& bank) {
  constexpr size_t kMostBanks = 16;
  if (banks_.size() == kMostBanks || std::ranges::count(banks_, &bank)) return false;
  banks_.insert(banks_.begin(), &bank);
  return true;
}

void SoundLibrary::RemoveBank(const SoundBank& bank) {
  const auto lock = Lock();
  std::erase(banks_, &bank);
  // Instances refer to the bank and its waves, so they are ended while the bank still exists, and
  // under the same lock that removes it from the list.
  instances_.StopBank(bank);
  for (SoundPlayer* player : players_) player->ForgetBank(bank);
}

SoundPlayer& SoundLibrary::OwnPlayer() {
  if (!ownPlayer_) ownPlayer_.reset(MemNew<SoundPlayer>(*this));
  return *ownPlayer_;
}

bool SoundLibrary::Play(uint32_t cue) { return OwnPlayer().Select(cue) && ownPlayer_->Start(); }
bool SoundLibrary::PlayRow(uint32_t row) { return OwnPlayer().SelectRow(row) && ownPlayer_->Start(); }

void SoundLibrary::SetPaused(bool isPaused) {
  const auto lock = Lock();
  for (SoundPlayer* player : players_) player->SetPaused(isPaused);
}

void SoundLibrary::StopAll(bool isAtOnce) {
  const auto lock = Lock();
  for (SoundPlayer* player : players_) player->Fade();
  // Fading alone would leave sounds that were already on their way out; this ends them as well.
  if (isAtOnce) instances_.StopAll();
}

bool SoundLibrary::IsBusy() const {
  return std::ranges::any_of(players_, [](const SoundPlayer* player) {
    const SoundPlayer::Status status = player->GetStatus();
    return status == SoundPlayer::Status::Preparing || status == SoundPlayer::Status::Playing;
  });
}

uint32_t SoundLibrary::CountSounds() const {
  const auto lock = Lock();
  return VoicePool::kVoices - voices_.FreeCount();
}

void SoundLibrary::SetGivesWayHook(const GivesWayHook& hook) {
  const auto lock = Lock();
  voices_.SetGivesWayHook(hook);
  instances_.SetGivesWayHook(hook);
}

void SoundLibrary::Step() {
  const auto lock = Lock();
  instances_.Step();
}

}  // namespace title
