/*
 * Counts a game's credits down from the number set in the options: a start loads the counter and
 * takes one at once, a continue takes another, and free play leaves the counter alone.
 */
#include "title/game/session/credits.h"

#include "title/game/awards/option_queries.h"
#include "title/game/session/game_state.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

int creditsLeft = 0;

}  // namespace

bool CreditTake(CreditUse use) {
  if (!OptModeIsTwo(use)) return false;
  if (OptIsByte0Eq4()) return true;
  // With 3 credits in the options, a start leaves 2, so two continues can follow.
  creditsLeft = (use == CreditUse::StartGame ? OptGetByte0Mapped() : creditsLeft) - 1;
  return true;
}

bool OptModeIsTwo(CreditUse use) { return OptIsByte0Eq4() || use == CreditUse::StartGame || creditsLeft > 0; }

int CreditsShown() {
  const bool playing = FlowGetMode() == kFlowPlay && GameStateGetStep() == kStepContinue;
  return playing ? creditsLeft : OptGetByte0Mapped();
}

}  // namespace title
