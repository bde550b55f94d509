/*
 * Translates raw bytes of the options record into answers for the game, reading the record anew at
 * each call.
 */
#include "title/screens/option_queries.h"

#include "title/online/options_record.h"

namespace title {

bool OptIsByte0Eq4() { return OptGetRecord().options[0] == 4; }

// Options 0 to 3 give 3, 5, 7 and 9; from 4 up it is 3 again.
int OptGetByte0Mapped() {
  const int option = OptGetRecord().options[0];
  return option < 4 ? 3 + 2 * option : 3;
}

bool OptIsByte12Eq1() { return OptGetRecord().options[12] == 1; }
bool OptIsByte12Eq2() { return OptGetRecord().options[12] == 2; }

bool OptIsByte13Eq1() { return OptGetRecord().options[13] == 1; }

}  // namespace title
