// The choice between two ways to go on from a stage, and its display. In a game for two one player chooses, and the
// other one looks on.
#pragma once

#include <cstdint>

#include "title/engine/sprites/sprite_anim.h"

namespace title {

struct StageRecord;

struct WayChoice {
  struct Element {
    Sprite sprite;
    bool isClosing;
  };
  Element elements[6];  ///< 0 and 1 mark the ways, 2 and 3 name them; the timer; the title
  bool isOpen;
  bool isMade;           ///< also without the player, when the way follows from something else
  bool isPlayers;        ///< and not his partner's
  int32_t stages[2];     ///< where the ways lead
  int32_t way, lastWay;  ///< 0 or 1; lastWay is -1 at first
  int32_t framesLeft;
  bool isDecided;  ///< by the player, who still sees the choice for a moment
  bool isFinal;
};

/// The display opens with the next StageRecHudStep.
void WayChoiceOpen(WayChoice& choice);
/// Both players go the same way, however it was found. False while the partner's machine has yet to find it.
bool WayIsAgreed(StageRecord& record);
/// Lets the player choose the way. Once in each update while he flies.
void StageRecHudStep(StageRecord& record);

void ChoiceDisplaySetup(WayChoice& choice);
/// Once in each update: element 0 or 1, which marks a way, and 2 or 3, which names one.
void ChoiceMarkerUpdate(WayChoice& choice, int element);
void ChoiceLabelUpdate(WayChoice& choice, int element);

}  // namespace title
