/*
 * Turns the stored numbers of the bonus options into answers for the game. All but those for
 * option 0 go through Option, which gives 0 outside of normal games, and 0 stands for ordinary
 * play in each of them. The record is read at every call, so a change holds from the next call on.
 */
#include "title/game/awards/option_queries.h"

#include "title/game/saves/options_record.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

const Constant<float> kSlowGauge{0x82001774, 0.25}, kFastGauge{0x82001400, 3};
const Constant<float> kWeakShield{0x82001778, 0.05f};

/// An option that holds in normal games only.
int Option(int number) { return ModeIs7Kind0() ? +OptGetRecord().options[number] : 0; }

}  // namespace

bool OptIsByte0Eq4() { return OptGetRecord().options[0] == 4; }

int OptGetByte0Mapped() {
  const int option = OptGetRecord().options[0];
  // Values 0 to 3 give 3, 5, 7 and 9 credits. Free play, value 4, starts with 3 like the default.
  return option < 4 ? 3 + 2 * option : 3;
}

int OptGetByte1Mapped() {
  switch (Option(1)) {
    case 1:
      return 5;
    case 2:
      return 9;
    case 3:
      return 1;
    default:
      return 3;
  }
}

bool OptIsByte2Eq1() { return Option(2) == 1; }
bool OptIsByte2Eq2() { return Option(2) == 2; }
bool OptIsByte2Eq3() { return Option(2) == 3; }

bool OptIsByte3Eq1() { return Option(3) == 1; }
bool OptIsByte3Eq2() { return Option(3) == 2; }
bool OptIsByte4Eq1() { return Option(4) == 1; }
bool OptIsByte5Eq1() { return Option(5) == 1; }
bool OptIsByte5Eq2() { return Option(5) == 2; }
bool OptIsByte6Eq1() { return Option(6) == 1; }

float OptGetByte7Factor() {
  // Value 3 keeps the factor 1 here, since OptIsByte7Eq3 answers for it.
  switch (Option(7)) {
    case 1:
      return kFastGauge;
    case 2:
      return kSlowGauge;
    default:
      return 1;
  }
}
bool OptIsByte7Eq3() { return Option(7) == 3; }

bool OptIsByte8Eq1() { return Option(8) == 1; }
float OptGetByte8Mapped() { return Option(8) == 2 ? +kWeakShield : 1; }
bool OptIsByte8Eq3() { return Option(8) == 3; }

// These four are nested: value 3 makes the first three true and the last one false.
bool OptIsByte9In1To5() { return Option(9) >= 1 && Option(9) <= 5; }
bool OptIsByte9In2To5() { return Option(9) >= 2 && Option(9) <= 5; }
bool OptIsByte9In3To5() { return Option(9) >= 3 && Option(9) <= 5; }
bool OptIsByte9In4To5() { return Option(9) >= 4 && Option(9) <= 5; }

// Value 3 joins what 1 and 2 hide, while 4 stands apart and is false for all three queries before
// its own.
bool OptIsByte10Is1Or3() { return Option(10) == 1 || Option(10) == 3; }
bool OptIsByte10Is2Or3() { return Option(10) == 2 || Option(10) == 3; }
bool OptIsByte10Eq3() { return Option(10) == 3; }
bool OptIsByte10Eq4() { return Option(10) == 4; }

bool OptIsByte11Eq1() { return Option(11) == 1; }
bool OptIsByte11Eq2() { return Option(11) == 2; }

bool OptIsByte12Eq1() { return Option(12) == 1; }
bool OptIsByte12Eq2() { return Option(12) == 2; }

bool OptIsByte13Eq1() { return Option(13) == 1; }

}  // namespace title
