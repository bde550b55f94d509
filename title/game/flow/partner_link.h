// What the machines of two players tell each other. Whoever connects them carries a message each way after each frame,
// and tells PartnerLeave when there is no connection any more. Messages may come late, twice, or never. One machine is
// that of the second player, and calls PlayerRecordsInit(1) before the game.
#pragma once

#include <cstdint>

#include "title/game/enemies/partner_damage.h"
#include "title/game/events/event_slots.h"
#include "title/game/session/partner_session.h"

namespace title {

/// What is counted on a player's own machine alone, and shown on both.
struct PartnerScores {
  uint32_t total = 0, stageScore = 0;
  uint32_t kills = 0, stageKills = 0;
  uint32_t bestChain = 0, stageTargets = 0;
};

struct PartnerMessage {
  uint32_t announced = 0;             ///< PartnerAnnouncement bits
  int32_t mode = 0;                   ///< FlowMode
  int32_t aircraft = 0, variant = 0;  ///< that the player has chosen
  char name[8] = {};
  PartnerFlight flight;
  SharedProgress progress;
  PartnerScores scores;
  EventStatus event;
  PartnerHits hits;

  uint32_t records = 0;  ///< of the exchange of records; 0: nothing
  // Counters that the machines ask each other for at the end; -1: none.
  int32_t question = -1, answered = -1;
  uint32_t answer = 0;
};

// For the console's network. So far only tests connect two machines.

PartnerMessage PartnerLinkTell();
/// `leads`: this machine decides for both.
void PartnerLinkTake(const PartnerMessage& partners, bool leads);

}  // namespace title
