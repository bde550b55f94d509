// Who comes towards the player in the stages, and when.
#pragma once

#include <vector>

#include "sample/sample.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/stages/stage_placement.h"

namespace sample {

using Enemy = title::EntryKind;
using enum title::EntryKind;

/// Where an enemy flies from the place where it appears.
enum Way : int {
  kStands = -1,
  kPastOnLeft = 230,  ///< towards the player, and past him
  kPastOnRight,
  kPastAbove,
  kAttacksFromLeft,  ///< aims at him on its way
  kAttacksFromRight,
  kAcrossToRight,  ///< from one side of the picture to the other, then past him
  kAcrossToLeft,
  kOvertakesOnLeft,  ///< from behind him, then it climbs away
  kOvertakesOnRight,
  kFlees,           ///< ahead of him, from side to side
  kLeads,           ///< the same, without getting away
  kWithdraws,       ///< the same for half a minute, then away from him
  kFallsBack,       ///< the same, nearer and nearer for ten seconds
  kWatches,         ///< up and down, where it hovers
  kSweeps,          ///< the light of one that stands, from side to side
  kWeavesFromLeft,  ///< from behind him, then ahead of him for a while
  kWeavesFromRight,
  kDives,           ///< from high above
  kSails,           ///< slowly towards him, and over him
  kDriftsPastLeft,  ///< towards him and past him, without hurry
  kDriftsPastRight,
  kDashesPastLeft,  ///< the same, and over in three seconds
  kDashesPastRight,
};

/// What an enemy does on its way, so many seconds after it has appeared.
struct Act {
  float seconds;
  title::EntryOpcode what;
  uint32_t argument = 0;
};

struct Appearance {
  Enemy enemy;
  /// Pixels to the right and up from the middle of the picture, and the distance; below 0: behind him. Of those that
  /// fly with the player: metres from him. Of those that stand: metres along the stage.
  title::Vec3 from;
  Way way;
  float delay = 0;  ///< seconds after its wave has begun
  std::vector<Act> acts = {};
  uint32_t flags = 0;          ///< PlacementFlag bits
  int pair = 0;                ///< the same number: one that gives no credit, and his hunter
  title::Vec3 beam = {};       ///< as `from`: how far it is to the post where its beam ends
  int leads = 0, follows = 0;  ///< the same number: those who follow are caught in the blast of him who leads
};
struct Wave {
  float seconds;  ///< until the next one begins, whatever has become of this one
  std::vector<Appearance> enemies;
  int32_t event = 0;           ///< title::EventKind of one that begins with it
  uint32_t eventVariants = 0;  ///< kPlacementVariants
};
/// The player's, in metres a second, when he neither accelerates nor brakes.
constexpr float kFlightSpeed = 290;

/// The waves of a stage.
using Encounters = Parts<std::vector<Wave>>;

}  // namespace sample
