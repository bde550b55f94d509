// Error numbers of the system services, and the last one of each thread.
#pragma once

#include <cstdint>

namespace console {

enum Error : uint32_t {
  kSuccess = 0,
  kErrorFileNotFound = 2,
  kErrorPathNotFound = 3,
  kErrorAccessDenied = 5,
  kErrorInvalidHandle = 6,
  kErrorNotEnoughMemory = 8,
  kErrorNoMoreFiles = 18,
  kErrorReadFault = 30,
  kErrorHandleEof = 38,
  kErrorFileExists = 80,
  kErrorInvalidParameter = 87,
  kErrorDiskFull = 112,
  kErrorOperationAborted = 995,
  kErrorIoIncomplete = 996,
  kErrorIoPending = 997,
  kErrorDeviceNotConnected = 1167,
  kErrorNotLoggedOn = 1245,
  kErrorNoSuchUser = 1317,
  kErrorFileCorrupt = 1392,
  kErrorFunctionFailed = 1627,
};

uint32_t GetLastError();
void SetLastError(uint32_t error);

uint32_t ErrorFromHost(int error);  ///< for an `errno`

}  // namespace console
