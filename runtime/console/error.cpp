/*
 * Keeps one error number for each thread, so a failure on one thread doesn't disturb another, and
 * translates the host's errno values into the console's numbers.
 */
#include "runtime/console/error.h"

#include <cerrno>

namespace console {
namespace {

thread_local uint32_t lastError = kSuccess;

}  // namespace

uint32_t GetLastError() { return lastError; }
void SetLastError(uint32_t error) { lastError = error; }

uint32_t ErrorFromHost(int error) {
  switch (error) {
    case ENOENT:
      return kErrorFileNotFound;
    case ENOTDIR:
    case ENAMETOOLONG:
      return kErrorPathNotFound;
    case EEXIST:
      return kErrorFileExists;
    case EINVAL:
      return kErrorInvalidParameter;
    case ENOMEM:
    case EMFILE:
    case ENFILE:
      return kErrorNotEnoughMemory;
    case ENOSPC:
    case EDQUOT:
    case EFBIG:
      return kErrorDiskFull;
    case EUCLEAN:
    case EBADMSG:
      return kErrorFileCorrupt;
    case EIO:
      return kErrorReadFault;
    default:
      // Takes in whatever has no closer match, for example ELOOP, which open() gives for a link
      // under O_NOFOLLOW.
      return kErrorAccessDenied;
  }
}

}  // namespace console
