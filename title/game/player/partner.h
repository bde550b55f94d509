// The aircraft of a partner on another machine, which flies beside the player's own.
#pragma once

#include "title/game/player/player_record.h"
#include "title/game/session/partner_session.h"

namespace title {

/// Lets the partner join and leave, and notes what his machine tells of him.
void PlayerPartnerStep(PlayerRecord& partner, const PartnerSession& session, const PartnerFlight& flight);

/// He comes from the player's side, and flies from there to the first place that is told from now on.
void PlayerStartFollowing(PlayerRecord& partner);
/// Moves the partner's aircraft as his machine tells it: smoothly, within the player's view and clear of him.
void PlayerFollowParticipant(PlayerRecord& partner, const PartnerFlight& flight);

/// The player joins the partner's game where that has come to.
void PlayerTakePartnersPlace(PlayerRecord& player, const PartnerFlight& partner);
/// Works out how the player's move would have to change to keep clear of the partner: see `separationCorrection`.
void PlayerSeparateFromPartner(PlayerRecord& player, const Vec3& move, const Vec3& anchor);

}  // namespace title
