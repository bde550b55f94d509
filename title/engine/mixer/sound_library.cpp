#include "title/engine/mixer/sound_library.h"

#include "title/engine/mixer/sound_player.h"

namespace title {

SoundLibrary::SoundLibrary(SoundContext& context) : context_(context) {
  mixer_.SetEffect(&effects_);
  context_.SetSource(&mixer_);
}

SoundLibrary::~SoundLibrary() { context_.SetSource(nullptr); }

void SoundLibrary::RemoveBank(const SoundBank& bank) {
  const auto lock = Lock();
  instances_.StopBank(bank);
  for (SoundPlayer* player : players_) player->ForgetBank(bank);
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
