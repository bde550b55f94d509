/*
 * Writes what was found to the log as information, and what was missed as a warning.
 */
#include "title/engine/found/guess.h"

#include "runtime/app/log.h"

namespace title {

void LogFound(std::string_view what, std::string_view answer) { rex::Log("found").info("{}: {}", what, answer); }
void LogMissing(std::string_view what, std::string_view reason) {
  rex::Log("found").warn("{}: not found; {}", what, reason);
}

}  // namespace title
