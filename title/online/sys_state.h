// What the title knows about its console.
#pragma once

#include <cstdint>

namespace title {

struct SysState {
  int32_t regionClass = 0;
  int32_t languageClass = 1;  ///< 0: the language that the title was written in
  int32_t startCount = 12;
  bool hasSwappedButtons = false;  ///< B confirms, A cancels
  bool isStarted = false;
};
extern SysState sysState;

}  // namespace title
