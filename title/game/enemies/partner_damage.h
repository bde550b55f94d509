// Damage that entries of the stage have taken on the partner's machine.
#pragma once

#include <array>
#include <cstdint>

namespace title {

struct StageTaskWork;
struct StageWorldEntry;

/// What a player has done to an entry.
struct EntryHit {
  int32_t entry = 0;  ///< its id
  int32_t damage = 0;
  uint32_t stamp = 0;  ///< the frame
};
using EntryHits = std::array<EntryHit, 32>;  ///< the latest first

/// What the machines of two players tell each other: then what wears an entry down on one does so on both.
struct PartnerHits {
  EntryHits hits, kills;
};
// For the console's network.
PartnerHits StageHitsTell();
/// `since`: the frame from which on the partner's hits are new.
void StageHitsTake(const PartnerHits& partners, uint32_t since);

/// Tells the partner's machine what the player has done.
void StageEventPost(const StageWorldEntry& entry, int32_t damage);
void StageKillPost(const StageWorldEntry& entry);

/// Asks the partner's machine about one entry after the other, until it replies, and applies what it says.
void StageMsgSequencer(StageTaskWork& work);

}  // namespace title
