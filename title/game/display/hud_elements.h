// Elements of the player's display: his gauge, his shield, and what tells him of a partner. They are for hud.cpp.
#pragma once

#include "title/game/player/player_record.h"

namespace title {

void PlayerHudGaugePrompt(PlayerRecord& player, HudElement& element);
void PlayerHudGaugeFrame(PlayerRecord& player, HudElement& element);
void PlayerHudGaugeBar(PlayerRecord& player, HudElement& element);
void PlayerHudShieldMeter(PlayerRecord& player, HudElement& element);
void PlayerHudShieldWarning(PlayerRecord& player, HudElement& element);
/// Tells the players of a game for two apart.
void PlayerHudNumberBadge(PlayerRecord& player, HudElement& element);

// Of a partner, in this order.

/// What has happened to him.
void PartnerHudStatus(PlayerRecord& partner);
/// Shows where he is, unless something hides him.
void PartnerHudMarker(PlayerRecord& partner);
void PartnerHudArrow(PlayerRecord& partner);

}  // namespace title
