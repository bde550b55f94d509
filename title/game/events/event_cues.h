// What is said in the events of the stages.
#pragma once

#include "title/game/events/event_slots.h"

namespace title {

template <int kCount>
struct EventCues {
  Task8CueEntry entries[kCount + 1];

  operator const Task8CueEntry*() const { return entries; }
};

/// For the pursuit of one target (kind 1).
struct PursuitCues {
  EventCues<3> start;
  EventCues<1> won, lost, escaped;
  EventCues<1> inSight[2], outOfSight;  ///< in the first stage
  EventCues<1> nextStage[3], lastStage;
};
inline const Static<PursuitCues> pursuitCues{0x825364A0};

/// For a target that flees (kind 2).
struct FleeingCues {
  EventCues<2> start;
  EventCues<1> best, won, lost;
  EventCues<1> warning, behind[2];
};
inline const Static<FleeingCues> fleeingCues{0x82536560};

/// For a target that passes by (kinds 3 and 5).
struct PassingCues {
  EventCues<1> start, best, won, lost, found;
};
inline const Static<PassingCues> passingCues{0x825365D8}, otherPassingCues{0x82536704};

/// For the pursuit of three targets (kind 4).
struct EscortCues {
  EventCues<2> start;
  EventCues<1> won, lost;
  EventCues<1> twoLeft[2], oneLeft[2];
  EventCues<1> late[2];  ///< the second one for who flies the third aircraft
  EventCues<1> fleeing, lastSeconds;
};
inline const Static<EscortCues> escortCues{0x82536628};

/// For targets that are counted (kind 6).
struct CountCues {
  EventCues<2> start;
  EventCues<1> best, won, lost;
  EventCues<1> some, many;
};
inline const Static<CountCues> countCues{0x82536754};

/// For the way that has to be flown without a touch (kind 7).
struct HazardCues {
  EventCues<2> start;
  EventCues<1> best, won, lost;
};
inline const Static<HazardCues> hazardCues{0x825367BC};

/// For targets that are counted beside others that had better live (kind 8).
struct SortedCountCues {
  EventCues<3> start;
  EventCues<2> best, won;
  EventCues<1> lost, half[2], wrongOnes;
};
inline const Static<SortedCountCues> sortedCountCues{0x82536804};

static_assert(sizeof(PursuitCues) == 192 && sizeof(FleeingCues) == 120 && sizeof(PassingCues) == 80 &&
              sizeof(EscortCues) == 184 && sizeof(CountCues) == 104 && sizeof(HazardCues) == 72 &&
              sizeof(SortedCountCues) == 144);

}  // namespace title
