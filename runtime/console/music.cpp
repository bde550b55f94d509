/*
 * Keeps the player's state, stored before the broadcast so that a title that asks on hearing it
 * finds the new one.
 */
#include "runtime/console/music.h"

#include <atomic>

#include "runtime/console/notify.h"

namespace console {
namespace {

std::atomic<MusicState> current = MusicState::Stopped;

}  // namespace

MusicState XMPGetStatus() { return current; }

void SetMusicState(MusicState state) {
  current = state;
  XNotifyBroadcast(kNotifyMusicChanged, state != MusicState::Stopped);
}

}  // namespace console
