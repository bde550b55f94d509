// The session of two machines that share a game: task 31. Each tells the other how far its game is. Without a session
// all questions are answered as for a player on his own, and nothing that is told leads anywhere.
#pragma once

#include <cstdint>

namespace title {

/// How far a machine's game is.
enum SessionMark : uint32_t {
  kSessionInGame = 0x1,
  kSessionStageLoaded = 0x4,
  kSessionCanPlay = 0x8,
  kSessionSelecting = 0x10,
  kSessionPlaying = 0x20,
  kSessionSelected = 0x80,
  kSessionGameOver = 0x100,
  kSessionNameEntry = 0x200,
  kSessionJoined = 0x800,
  kSessionStarting = 0x1000,
  kSessionTakesPart = 0x4000,
  kSessionSelectOpen = 0x8000,
  kSessionEnding = 0x100000,
};

/// Sets some of this machine's marks; 0 clears all.
void FlowSetTask31Flags(uint32_t marks);
void FlowClearTask31Flags(uint32_t marks);
/// Whether this machine has set one of these marks.
bool FlowTestTask31Flags(uint32_t marks);
/// Whether every other machine has set one of these marks.
bool FlowTask31AllHave(uint32_t marks);

bool FlowTask31IsActive();
/// Whether everybody is connected.
bool FlowTask31Ready();
bool FlowTask31CheckFlag8();

}  // namespace title
