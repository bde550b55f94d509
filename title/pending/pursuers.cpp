/*
 * Answers false to each pursuer update and leaves the entry untouched.
 */
#include "title/stage/entry_steps.h"

namespace title {

bool PursuerUpdate(StageWorldEntry&) { return false; }

}  // namespace title
