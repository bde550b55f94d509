// The elements of the player's display that show his gauge and his shield. They are for hud.cpp.
#pragma once

#include "title/player/player_record.h"

namespace title {

constexpr uint32_t kGaugeLayout = 0x20023;

void PlayerHudGaugePrompt(PlayerRecord& player, HudElement& element);
void PlayerHudGaugeFrame(PlayerRecord& player, HudElement& element);
void PlayerHudGaugeBar(PlayerRecord& player, HudElement& element);
void PlayerHudShieldMeter(PlayerRecord& player, HudElement& element);
void PlayerHudShieldWarning(PlayerRecord& player, HudElement& element);

}  // namespace title
